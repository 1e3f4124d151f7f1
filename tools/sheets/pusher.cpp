// The coin pusher in its room: a settled pile, from the player's camera and from near by.
#include "engine/base/switches.h"
#include "engine/geometry/drawn.h"
#include "src/look/dresser.h"
#include "src/machines/machines.h"
#include "src/stage.h"
#include "tools/sheets/sheet.h"

namespace {

// Nearer, but from where the player stands.
void look_at(Stage& stage, const Vec3& target, double height) {
	double far = glm::distance(stage.camera->position(), target);
	stage.camera->look_at(target);
	stage.camera->angle = degrees(2 * std::atan(height / 2 / far));
}

void show_coins(World& world, Table& table) {
	MeshRef mesh = Kit::lathe_mesh({{0, -0.07}, {0.44, -0.07}, {0.478, -0.07}, {0.5, -0.048}, {0.5, 0.048}, {0.478, 0.07}, {0.44, 0.07}, {0.42, 0.055}, {0, 0.055}}, 36);
	Instances& coins = world.make<Instances>("Coins", mesh, Material::plain(Color(1.0, 0.73, 0.27), 0.26, 1));
	coins.set_count(static_cast<int>(table.coins.size()));
	for (int i = 0; i < coins.count(); ++i) coins.set_placement(i, table.coins[i]->global_transform());
}

void take_all(Booth& booth) {
	set_has_display(true);
	Dresser::hang_in();
	World& world = booth.fresh().make<World>("Scene");
	World::set_page({1080, 2400});
	Stage& stage = world.make<Stage>();
	Table& table = world.make<Table>();
	table.start_fresh();
	for (int i = 0; i < 60; ++i) {
		booth.wait(0.35);
		table.drop_coin(i * 2.4 - i / 3 * 6.9);
	}
	booth.wait(2);
	show_coins(world, table);

	booth.take("player", {1080, 2400});
	const struct {
		const char* name;
		Vec3 target;
		double height;
	} NEAR[] = {{"marquee", {0, 6.4, -4}, 5}, {"shelf", {0, 1, -3}, 5}, {"bed", {1.5, 0, 2.5}, 4.5}, {"corner", {-3.6, 0, 5}, 4}};
	for (const auto& [name, target, height] : NEAR) {
		Transform rest = stage.camera->transform();
		look_at(stage, target, height);
		booth.take(name, {1600, 1200}, 1600);
		stage.camera->set_transform(rest);
	}
}

static Sheet sheet("pusher", take_all);

}  // namespace
