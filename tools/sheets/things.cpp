// The prize objects of each set: on the pile as the player meets them, and each alone as the album shows it.
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "src/looks/coin_look.h"
#include "src/prizes/album_sets.h"
#include "src/prizes/things/things.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/looks/stage.h"
#include "src/pusher/rules/table.h"
#include "tools/sheets/sheet.h"

#include <cstdio>
#include <cstring>
#include <map>

namespace {

constexpr int COLUMNS = 5;

// Modelled anew: those that the build baked may be older than the code.
MeshRef mesh_of(int thing) {
	static std::map<int, MeshRef> made;
	MeshRef& mesh = made[thing];
	if (!mesh) mesh = Things::build_mesh(*Things::def(thing));
	return mesh;
}

World& open_room(Booth& booth) {
	set_has_display(true);
	Dresser::hang_in();
	World::set_page({1080, 2400});
	return booth.fresh().make<World>("Scene");
}

// As they come to lie: upright, some turned, on a bed of coins, seen as from the player's seat.
void on_the_pile(Booth& booth, const AlbumSets::Set& set) {
	World& world = open_room(booth);
	Stage& stage = world.make<Stage>();
	world.make<Table>();
	Random random(3);
	for (int i = 0; i < 420; ++i) {
		MeshNode& coin = world.make<MeshNode>("Coin", CoinLook::mesh(), CoinLook::material(Coin::GOLD));
		coin.set("wear", random.real());
		double x = random.real(-3.3, 3.3), z = random.real(-0.4, 5.2);
		coin.set_transform({turned(Vec3(random.real(-0.15, 0.15), random.real(0, TAU), random.real(-0.15, 0.15))), {x, random.real(0.05, 0.25), z}});
	}
	int place = 0;
	for (Id id : set.members) {
		const int thing = Things::index_of(id), at = place++;
		if (thing == Things::NONE) continue;
		// What is flat lies on a slope, what is slender or thin on its back, and no egg stands.
		const Vec3 extent = glm::abs(Things::def(thing)->facing() * Things::def(thing)->box.size);
		const bool flat = extent.y < 0.5 * std::max(extent.x, extent.z);
		const bool toppled = extent.y > 1.8 * std::max(extent.x, extent.z) || extent.z < 0.4 * std::min(extent.x, extent.y);
		const double leaning = flat ? 0.35 : toppled ? -1.1 : id == "golden_egg" ? -0.77 : 0;
		const Basis turn = turned(Vec3(1, 0, 0), leaning) * turned(Vec3(0, 0.3 - 0.2 * (at % 4), 0)) * Things::def(thing)->facing();
		const double size = std::min(Things::size_of(thing), 2.1) * 0.6;  // so that ten find room
		MeshNode& node = world.make<MeshNode>("Thing", mesh_of(thing), Things::material());
		node.set_transform({scaled(turn, Vec3(Things::scale_on(thing, size))),
		                    {-2.6 + 1.3 * (at % COLUMNS), 0.4 - Things::bottom(thing, turn, size), 1.2 + 2.0 * (at / COLUMNS)}});
	}
	double far = glm::distance(stage.camera->position(), Vec3(0, 0.4, 2.2));
	stage.camera->look_at({0, 0.4, 2.2});
	stage.camera->angle = degrees(2 * std::atan(5.2 / 2 / far));
	booth.take(set.id.text() + "_pile", {1080, 860}, 1080);
}

// Side by side, each as large as the next, from the front and above, and once more from behind.
void alone(Booth& booth, const AlbumSets::Set& set) {
	World& world = open_room(booth);
	world.air.sky = Stage::room_sky();
	world.air.background = {0.2, 0.24, 0.3};
	Camera& camera = world.make<Camera>();
	camera.orthographic = true;
	camera.extent = 5.4;
	camera.set_position({0, 0, 20});
	Light& key = world.make<Light>("Key", Light::SUN);
	key.set_angles({radians(-50), radians(28), 0});
	int place = 0;
	for (Id id : set.members) {
		const int thing = Things::index_of(id), at = place++;
		if (thing == Things::NONE) continue;
		MeshRef mesh = mesh_of(thing);
		std::printf("%-18s %6zu triangles\n", id.text().c_str(), mesh->indices.size() / 3);
		const ThingDef::Box& box = Things::def(thing)->box;
		const double scale = 1.15 / std::max({box.size.x, box.size.y, box.size.z});
		for (int side = 0; side < 2; ++side) {
			Basis turn = turned(Vec3(0.45, 0, 0)) * turned(Vec3(0, side == 0 ? -0.5 : 2.4, 0)) * Things::def(thing)->facing() * static_cast<float>(scale);
			Vec3 middle(-2.7 + 1.35 * (at % COLUMNS), 2.0 - 1.35 * (2 * (at / COLUMNS) + side), 0);
			world.make<MeshNode>("Thing", mesh, Things::material()).set_transform({turn, middle - turn * (box.corner + box.size * 0.5)});
		}
	}
	booth.take(set.id.text(), {2000, 1600}, 2000);
}

// SHEET_ONLY=toy_box takes only that set.
Sheet sheet("things", [](Booth& booth) {
	const char* only = std::getenv("SHEET_ONLY");
	for (const AlbumSets::Set& set : AlbumSets::FAMILIES) {
		if (!set.objects || (only && !std::strstr(only, set.id.text().c_str()))) continue;
		on_the_pile(booth, set);
		alone(booth, set);
	}
});

}  // namespace
