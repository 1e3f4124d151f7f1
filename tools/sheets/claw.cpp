// The claw's cabinet: a full heap, from the player's place and from near by, a try, and each of its shows.
#include "engine/ui/page.h"
#include "src/claw/rules/butter_chase.h"
#include "src/claw/screen/vuzaredadarod.h"
#include "tests/support/user_folder.h"
#include "tools/sheets/sheet.h"

namespace {

// Plays the machine with a ButterBot in steps of a sixtieth of a second and takes pictures when it
// reaches a wanted state. Hall sets up just the world, the machine and its look, for views of the
// cabinet and close ones; take_pages() makes the whole scene and goes through a run to its end.
constexpr Vec2i PAGE{1080, 2400};

struct Hall {
	Booth& booth;
	World& world;
	ButterMachine& machine;
	ButterLook& look;

	// The members are set in the order they are declared, and each needs the one before: keep
	// world, machine, look.
	explicit Hall(Booth& booth)
		: booth(booth), world(booth.fresh().make<World>()), machine(world.make<ButterMachine>()), look(world.make<ButterLook>(machine)) {
		World::set_page(PAGE);
		look.fit_camera(0.125, 0.215);
		// Seed, chase and finishes have to be in place before new_run(), and the chase before the
		// finishes that are worked out from it.
		machine.rng = Random(4);
		machine.chase = "octopus";
		machine.set_finishes(ButterChase::finishes({{"fox", 2}, {"owl", 8}}, machine.chase));
		machine.new_run();
		while (machine.state != ButterMachine::AIM) booth.wait(1 / 60.0);
	}
	void near(const std::string& name, const Vec3& target, double height, double away = 9) {
		Camera& camera = *look.camera;
		const Transform rest = camera.transform();
		const double angle = camera.angle;
		camera.set_transform({rest.basis, target + rest.basis[2] * float(away)});
		// Opens the camera just enough to show this height at the target: 3 high from 9 away gives
		// 2 * atan(1.5 / 9), about 19 degrees. The direction of view stays that of the player.
		camera.angle = 2 * degrees(std::atan(height / 2 / away));
		booth.take(name, {1600, 1200}, 1600);
		// Page, angle and place all go back, because the next close view starts from the camera as
		// it finds it.
		World::set_page(PAGE);
		camera.angle = angle;
		camera.set_transform(rest);
	}
	void until(ButterMachine::State state) {
		ButterBot bot(machine);
		// Returns at once if the state is already there. Otherwise the bot acts before time moves
		// on, so ask only for states its play leads to.
		while (machine.state != state) {
			bot.step(1 / 60.0);
			booth.wait(1 / 60.0);
		}
	}
};

// The whole page, as it is played.
void take_pages(Booth& booth, const Vec2i& size, const std::string& name) {
	UserFolder folder;
	Page::follow(Vec2(size));
	Vuzaredadarod& scene = booth.fresh().make<Vuzaredadarod>();
	const auto take = [&](const char* part) { booth.take(name + part, size); };
	ButterBot bot(*scene.machine);
	booth.wait(1.5);
	take("first");
	// Gone after the first picture so that the later ones show the game. It is used without a
	// check, so it must be on the page in both sizes.
	booth.tree().root().find("FirstVisit")->free_now();
	const auto until = [&](ButterMachine::State state) {
		while (scene.machine->state != state) {
			bot.step(1 / 60.0);
			booth.wait(1 / 60.0);
		}
	};
	until(ButterMachine::DROP);
	booth.wait(0.3);
	take("drop");
	until(ButterMachine::LIFT);
	booth.wait(0.2);
	take("lift");
	// Tells the win directly, so the picture doesn't depend on what the bot catches.
	scene.machine->won("fox", 1);
	booth.wait(1.1);
	take("won");
	until(ButterMachine::OVER);
	booth.wait(1.5);
	take("over");
}

static Sheet sheet("claw", [](Booth& booth) {
	// Unset, all parts are made; "near" makes only the close views, and a name that matches
	// nothing makes none.
	const char* only = std::getenv("SHEET_ONLY");
	const auto wanted = [&](const char* part) { return !only || std::string(only) == part; };
	if (wanted("cabinet")) {
		Hall hall(booth);
		booth.wait(0.5);
		booth.take("cabinet", PAGE);
	}
	if (wanted("near")) {
		Hall hall(booth);
		booth.wait(0.5);
		hall.near("near_heap", {0, 0.9, 0}, 3);
		hall.near("near_sign", {0, 6.1, 2}, 2.6);
		hall.near("near_claw", {-1.6, 4, 0.9}, 2.4);
		hall.near("near_ledge", {0.6, -0.8, 2.4}, 2.6);
		hall.near("near_chute", {-1.6, -0.3, 1.6}, 3.2);
		while (!hall.machine.steer_toward({0.4, 0.3})) booth.wait(1 / 60.0);
		hall.near("near_aim", {0.4, 2, 0.3}, 3.4);
		hall.until(ButterMachine::LIFT);
		booth.wait(0.5);
		// The hub is read after the half second of lifting, so the camera aims at where the claw
		// is now.
		hall.near("near_catch", hall.machine.claw.hub(), 2.4);
		World::set_page({1080, 1920});
		booth.wait(0.1);
		booth.take("short", {1080, 1920});
	}
	if (wanted("pages")) {
		take_pages(booth, PAGE, "page_");
		take_pages(booth, {1080, 1920}, "short_");
	}
});

}  // namespace
