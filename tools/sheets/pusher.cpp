// The coin pusher in its room: a pile that was played with, from the player's camera and from near by,
// and how the cabinet answers play.
#include "engine/base/switches.h"
#include "src/look/dresser.h"
#include "src/machines/machines.h"
#include "src/machines/pegs.h"
#include "src/picks.h"
#include "src/run.h"
#include "src/stage.h"
#include "tools/sheets/sheet.h"

namespace {

struct Scene {
	Stage& stage;
	Table& table;
};

Scene build(Booth& booth, Id machine) {
	set_has_display(true);
	Dresser::hang_in();
	Machines::playing = machine;
	World& world = booth.fresh().make<World>("Scene");
	World::set_page({1080, 2400});
	Stage& stage = world.make<Stage>();
	auto table = std::make_unique<Table>();
	table->layout = Machines::make(machine);
	Scene scene{stage, world.add(std::move(table))};
	scene.table.start_fresh();
	return scene;
}

void play(Booth& booth, Table& table, int drops) {
	for (int i = 0; i < drops; ++i) {
		booth.wait(0.35);
		table.drop_coin(2.2 * std::sin(i * 2.4), i % 5 == 4 ? Coin::Kind(1 + i / 5 % 8) : Coin::GOLD);
	}
	booth.wait(1.5);
}

// Nearer, but from where the player stands.
void take_near(Booth& booth, Stage& stage, const std::string& name, const Vec3& target, double height) {
	Camera& camera = *stage.camera;
	const Transform rest = camera.transform();
	camera.angle = degrees(2 * std::atan(height / 2 / glm::distance(camera.position(), target)));
	camera.look_at(target);
	booth.take(name, {1600, 1200}, 1600);
	World::set_page({1080, 2400});
	camera.set_transform(rest);
	camera.angle = Stage::CAMERA_FOV;
}

struct Near {
	const char* name;
	Vec3 target;
	double height;
};

void take_machine(Booth& booth, Id machine, const std::vector<Near>& parts) {
	auto [stage, table] = build(booth, machine);
	play(booth, table, 60);
	if (auto* pegs = dynamic_cast<PegWorks*>(table.layout.get())) pegs->relight();
	// Some more are still falling.
	for (double x : {-1.6, 0.4, 2.2}) {
		table.drop_coin(x);
		booth.wait(0.25);
	}
	const std::string name = machine.text();
	booth.take(name, {1080, 2400});
	for (const Near& part : parts) take_near(booth, stage, name + "_" + part.name, part.target, part.height);
	World::set_page({1080, 608});
	booth.wait(0.1);
	booth.take(name + "_wide", {1920, 1080});
}

// Bumpers, catchers, a house rule; then a frenzy, and the lights after a run.
void take_play(Booth& booth) {
	auto [stage, table] = build(booth, Machines::DEFAULT);
	Run run(7);
	for (Id card : {"bumpers", "catcher", "glass"}) run.levels[card] = 1;
	run.caught = 7;
	Picks::attach(table, run);
	table.set_house_rule(HouseRules::LISTING, -1);
	LightShow* show = TableLook::light_show(table);
	play(booth, table, 10);
	show->win(1);
	show->lose(-1);
	booth.wait(0.05);
	booth.take("hardware", {1080, 2400});
	take_near(booth, stage, "hardware_near", {-3.9, 0, 3.5}, 5);
	show->set_frenzy(true);
	stage.set_frenzy(true);
	booth.wait(1);
	booth.take("frenzy", {1080, 2400});
	show->set_frenzy(false);
	stage.set_frenzy(false);
	show->set_dim(true);
	stage.set_dim(true);
	booth.wait(1);
	booth.take("over", {1080, 2400});
}

static Sheet sheet("pusher", [](Booth& booth) {
	const Near bed{"bed", {1.5, 0, 2.5}, 4.5}, corner{"corner", {-3.6, 0, 5}, 4};
	take_machine(booth, "pusher", {{"marquee", {0, 6.4, -4}, 5}, {"shelf", {0, 1, -3}, 5}, bed, corner});
	take_machine(booth, "tower", {{"crown", {0, 6.4, -4}, 6}, {"side", {-3.6, 3, -2}, 6}, {"deck", {0, 1.6, -2}, 5}, corner});
	take_machine(booth, "pegs", {{"sign", {0, 8.4, -4.5}, 4}, {"field", {0, 5, -3.5}, 7}, {"wedges", {2.4, 4, -3.5}, 3}, bed});
	take_play(booth);
});

}  // namespace
