// The coin pusher in its room: a pile that was played with, from the player's camera and from near by,
// and how the cabinet answers play.
#include "art/studio/studio.h"
#include "src/pusher/looks/table_look.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run.h"
#include "tools/sheets/sheet.h"

namespace {

constexpr Vec2i PAGE{1080, 2400};

// Nearer, but from where the player stands.
void take_near(Booth& booth, Studio& studio, const std::string& name, const Vec3& target, double height) {
	Camera& camera = *studio.stage.camera;
	const Transform rest = camera.transform();
	studio.look_at(target, height);
	booth.take(name, {1600, 1200}, 1600);
	World::set_page(PAGE);
	camera.set_transform(rest);
	camera.angle = Stage::CAMERA_FOV;
}

struct Near {
	const char* name;
	Vec3 target;
	double height;
};

void take_machine(Booth& booth, Id machine, const std::vector<Near>& parts) {
	booth.fresh();
	Studio studio(booth.tree(), machine, PAGE);
	studio.play(60);
	// Some more are still falling.
	for (double x : {-1.6, 0.4, 2.2}) {
		studio.table.drop_coin(x);
		studio.wait(0.25);
	}
	const std::string name = machine.text();
	booth.take(name, PAGE);
	for (const Near& part : parts) take_near(booth, studio, name + "_" + part.name, part.target, part.height);
	World::set_page({1080, 608});
	booth.wait(0.1);
	booth.take(name + "_wide", {1920, 1080});
}

// Bumpers, catchers, a house rule; then a frenzy, and the lights after a run.
void take_play(Booth& booth) {
	booth.fresh();
	Studio studio(booth.tree(), Machines::DEFAULT, PAGE);
	Stage& stage = studio.stage;
	Table& table = studio.table;
	Run run(7);
	for (Id card : {"bumpers", "catcher", "glass"}) run.levels[card] = 1;
	run.caught = 7;
	Picks::attach(table, run);
	table.set_house_rule(HouseRules::LISTING, -1);
	LightShow* show = TableLook::light_show(table);
	studio.play(10);
	show->win(1);
	show->lose(-1);
	booth.wait(0.05);
	booth.take("hardware", PAGE);
	take_near(booth, studio, "hardware_near", {-3.9, 0, 3.5}, 5);
	show->set_frenzy(true);
	stage.set_frenzy(true);
	booth.wait(1);
	booth.take("frenzy", PAGE);
	show->set_frenzy(false);
	stage.set_frenzy(false);
	show->set_dim(true);
	stage.set_dim(true);
	booth.wait(1);
	booth.take("over", PAGE);
}

static Sheet sheet("pusher", [](Booth& booth) {
	const Near bed{"bed", {1.5, 0, 2.5}, 4.5}, corner{"corner", {-3.6, 0, 5}, 4};
	take_machine(booth, "pusher", {{"marquee", {0, 6.4, -4}, 5}, {"shelf", {0, 1, -3}, 5}, bed, corner});
	take_machine(booth, "tower", {{"crown", {0, 6.4, -4}, 6}, {"side", {-3.6, 3, -2}, 6}, {"deck", {0, 1.6, -2}, 5}, corner});
	take_machine(booth, "pegs", {{"sign", {0, 8.4, -4.5}, 4}, {"field", {0, 5, -3.5}, 7}, {"wedges", {2.4, 4, -3.5}, 3}, bed});
	take_play(booth);
});

}  // namespace
