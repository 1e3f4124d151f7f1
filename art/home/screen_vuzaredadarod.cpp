/*
 * Hangs a fox in a three-pronged claw over seven other beasts, inside a cabinet with lit pillars.
 * The claw is built from metal and painted shapes around one point, and the beasts go through a
 * small helper that turns, scales and places them. Claw and fox have separate positions that only
 * fit each other by their numbers.
 */
#include "art/paint/beasts.h"
#include "home.h"

// The claw has got hold of a fox, above the heap of plush.
namespace {

const Color BUTTER(1.0, 0.66, 0.14), TEAL(0.04, 0.4, 0.46), BERRY(0.95, 0.2, 0.42), LED(0.4, 1.0, 0.88), CHROME(0.9, 0.92, 0.96);

void claw(Diorama& scene, const Vec3& at) {
	Stuff chrome = Stuff::metal_of(CHROME, 0.13);
	auto place = [&](double y) { return Transform::at(at + Vec3(0, y, 0)); };
	scene.put(Form::can(0.045, 2), Stuff::metal_of(CHROME, 0.3), place(3));
	scene.put(Form::can(0.42, 0.3, 0.08), Stuff::paint(BERRY, 0.15), place(0.85));
	scene.put(Form::can(0.46, 0.06, 0.03), chrome, place(0.52));
	scene.put(Form::can(0.3, 0.22, 0.08), chrome, place(0.32));
	// Two prongs point left and right and slightly to the front; the third points straight back.
	for (double angle : {0.35, PI - 0.35, PI * 1.5}) {
		Vec3 out(std::cos(angle), 0, std::sin(angle));
		std::vector<Vec3> prong;
		for (int i = 0; i <= 14; ++i) {
			// The bend goes from 45 degrees to -94.5. The prong starts about 1.03 out, swells to
			// 1.35, and curls in to 0.16 at the tip, 1.7 below the claw's point.
			double bend = lerp(0.5, -1.05, i / 14.0) * PI / 2;
			prong.push_back(out * (0.25 + 1.1 * std::cos(bend)) + Vec3(0, 0.95 * std::sin(bend) - 0.75, 0));
		}
		// The root goes in front of the finished arc, so prong[1] below is the arc's first point,
		// where the knuckle ball sits. Without this step the ball would slip one point down.
		prong.insert(prong.begin(), out * 0.25 + Vec3(0, 0.3, 0));
		scene.put(Form::tube(prong, 0.095), chrome, Transform::at(at));
		scene.put(Form::ball(0.15), Stuff::paint(BERRY, 0.3), Transform::at(at + prong.back()));
		scene.put(Form::ball(0.14), chrome, Transform::at(at + prong[1]));
	}
}

}  // namespace

Picture Home::screen_vuzaredadarod() {
	Diorama scene;
	auto put = [&](const Felt& beast, const Vec3& at, const Vec3& angles = {0, 0, 0}, double size = 1) {
		beast.put(scene, {turned(angles) * float(size), at});
	};
	// With the claw at y 1.5, its prongs are widest at 0.75 and end near -0.2, on either side of
	// the fox's 0.3. Move the two together.
	put(Beasts::fox(), {0, 0.3, 0.2}, {0.1, 0, -0.07});
	claw(scene, {0, 1.5, 0});

	put(Beasts::octopus(), {-2.1, -2.05, 0.6}, {-0.2, 0.35, 0.15});
	put(Beasts::axolotl(), {-0.1, -2.4, 1.1}, {-0.35, 0, -0.1}, 0.95);
	put(Beasts::honeybee(), {1.95, -2.0, 0.6}, {-0.2, -0.35, -0.2});
	// These four stand farther back but higher than the three before them, so that they show over
	// the front row.
	put(Beasts::capybara(), {-1.2, -1.9, -1.5}, {0, 0.2, 0.1});
	put(Beasts::raccoon(), {1.05, -1.75, -1.5}, {0, -0.15, -0.15});
	put(Beasts::sea_turtle(), {-3.2, -1.6, -1.4}, {0, 0.5, 0.2});
	put(Beasts::cardinal(), {3.2, -1.55, -1.5}, {0, -0.4, -0.2});

	scene.put(Form::box({6, 5, 0.2}), Stuff::paint(TEAL, 0.35), Transform::at({0, 0, -4}));
	for (double side : {-1.0, 1.0}) {
		scene.put(Form::box({0.35, 5, 0.5}, 0.12), Stuff::paint(BUTTER, 0.2), Transform::at({3.35 * side, 0, -2.9}));
		// The pillar's inner face is at 3.0, so the tube hangs free just inside it.
		scene.lamp_tube({2.85 * side, -4, -3}, {2.85 * side, 4, -3}, 0.05, LED, 9);
	}
	scene.lamp_panel({-3, 5, 6}, {0, 0, 0}, 4, 3, {1, 0.9, 0.76}, 7);
	scene.lamp_panel({0, 4.4, -1.5}, {0, 0, -0.5}, 5, 1.5, {1, 0.75, 0.4}, 9);
	scene.lamp_panel({6, 1, 1}, {0, 0, 0}, 2, 5, {0.35, 0.9, 1}, 5);
	scene.sky = [](const Vec3& way) { return Vec3(0.1f, 0.16f, 0.2f) * (way.y + 1.3f); };

	Viewpoint view{{0, 0.2, 11}, {0, 0.05, 0}};
	view.field = 27.5;
	return screen(scene, view);
}
