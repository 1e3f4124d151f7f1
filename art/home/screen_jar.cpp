/*
 * Arranges felt beasts by hand inside a glass jar and hangs one more above it. Jar, brass ring and
 * shelf are placed by numbers that fit together, so a change to the jar's size means checking the
 * beasts, the ring and the shelf. Lamps and blurred bulbs fill the background before the scene is
 * shot.
 */
#include "art/paint/jar_beasts.h"
#include "home.h"
#include "pieces.h"

// A glass jar full of round beasts on a shelf, and one more on its twine.
namespace {

// WIDE and NECK are radii and HIGH is half the body's height, so the body spans -2.35 to 2.35 and
// the neck ends at 2.8.
constexpr float WIDE = 2.45f, HIGH = 2.35f, NECK = 2.0f;

FormRef jar_form() {
	return Form::make({-WIDE - 0.1f, -HIGH, -WIDE - 0.1f}, {WIDE + 0.1f, HIGH + 0.6f, WIDE + 0.1f}, [](const Vec3& p) {
		float body = Distance::can(p, WIDE, HIGH, 0.6f);
		float neck = Distance::can(p - Vec3(0, HIGH, 0), NECK, 0.45f, 0.05f);
		return Distance::join(body, neck, 0.35f);
	});
}

}  // namespace

Picture Home::screen_jar() {
	Diorama scene;
	// Angles are in radians, and size scales the beast about its own origin.
	auto put = [&](const Felt& beast, const Vec3& at, double size, const Vec3& angles = {0, 0, 0}) {
		beast.put(scene, {turned(angles) * float(size), at});
	};
	put(JarBeasts::tabby(), {-1.02, 0.86, 0.75}, 1.04, {0.0, 0.18, 0.14});
	put(JarBeasts::capybara(), {1.08, 0.78, 0.6}, 0.98, {0.0, -0.2, -0.14});
	put(JarBeasts::narwhal(), {0.0, -1.14, 0.9}, 1.16, {-0.1, 0, 0.05});
	put(Beasts::hedgehog(), {-1.72, -0.89, 0.6}, 0.66, {0, 0.3, 0.4});
	put(Beasts::cardinal(), {1.7, -0.76, 0.8}, 0.62, {0, -0.3, -0.3});
	put(Beasts::octopus(), {-1.1, -1.04, -1.1}, 0.95, {0, 0.2, 0.1});
	put(JarBeasts::sea_turtle(), {1.1, -0.84, -1.2}, 0.95, {0, -0.2, -0.1});
	put(Beasts::axolotl(), {0.05, 1.21, -1.1}, 0.85, {0, 0, 0.1});
	put(Beasts::honeybee(), {-0.1, 3.72, 0.5}, 0.6, {0.15, 0.1, 0.12});
	// The twine runs from 4.2 to 7.2, above the bee.
	scene.put(Form::can(0.025, 1.5), Stuff::felt({0.85, 0.7, 0.45}), Transform::at({-0.1, 5.7, 0.5}));

	scene.put(jar_form(), Stuff::pane({0.9, 1, 0.99}, 0.99), Transform::at({0, 0, 0}));
	// Brass around the rim.
	auto ring = Form::make({-2.2, -0.1, -2.2}, {2.2, 0.1, 2.2}, [](const Vec3& p) {
		return Distance::ring(p, NECK + 0.06f, 0.08f);
	});
	scene.put(ring, Stuff::metal_of({1, 0.76, 0.38}, 0.2), Transform::at({0, HIGH + 0.42, 0}));

	// The shelf's top is at -2.36, just under the jar's bottom at -2.35.
	scene.put(Form::box({8, 0.3, 3}, 0.08), Stuff::paint({0.62, 0.36, 0.18}, 0.35), Transform::at({0, -2.66, 0}), Pieces::wood);
	scene.put(Form::box({9, 7, 0.2}), Stuff::paint({0.05, 0.5, 0.54}, 0.6), Transform::at({0, 2, -5}));
	// A string of bulbs behind, out of focus.
	for (int i = 0; i < 8; ++i)
		scene.lamp_ball({-5.6 + 1.6 * i, 3.9 - 0.5 * std::sin(i * 0.9 + 0.4), -3.8}, 0.12, {1, 0.76, 0.42}, 26, Diorama::SEEN);
	scene.lamp_panel({-4, 7, 7}, {0, 0.8, 0}, 3, 4, {1, 0.92, 0.78}, 15);
	scene.lamp_panel({6, 3, -2}, {0, 1, 0}, 2, 5, {0.3, 1, 0.95}, 10);
	scene.lamp_panel({-6, 2, -2}, {0, 1, 0}, 2, 5, {1, 0.6, 0.25}, 8);
	scene.lamp_ball({0, 1.6, -3.4}, 0.6, {0.4, 1, 0.95}, 9, Diorama::SOFT);
	// For a unit direction the factor stays between 0.3 and 2.3, so the sky never turns negative.
	scene.sky = [](const Vec3& way) { return Vec3(0.16f, 0.26f, 0.27f) * (way.y + 1.3f); };

	Viewpoint view{{0, 1.6, 14}, {0, 0.45, 0}};
	view.field = 29;
	view.lens = 0.12;
	// Puts the sharpest plane near the beasts at the front of the jar, while the bulbs, almost 18
	// away, blur.
	view.focus = 13.2;
	return screen(scene, view).with_channels(3);  // where the glass mirrors nothing, one would look through the picture
}
