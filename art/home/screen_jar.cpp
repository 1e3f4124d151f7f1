#include "beasts.h"
#include "home.h"

#include "art/paint/noise.h"

// A glass jar full of round beasts on a shelf, and one more on its twine.
namespace {

constexpr float WIDE = 2.45f, HIGH = 2.6f, NECK = 2.0f;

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
	auto put = [&](const Felt& beast, const Vec3& at, double size, const Vec3& angles = {0, 0, 0}) {
		beast.put(scene, {turned(angles) * float(size), at});
	};
	put(Beasts::fox(), {-0.95, 0.55, 0.7}, 0.98, {0.05, 0.15, 0.12});
	put(Beasts::tabby(), {1.05, 0.75, 0.5}, 0.9, {0.05, -0.2, -0.16});
	put(Beasts::narwhal(), {0.1, -1.35, 0.75}, 1.15, {-0.1, 0, 0.05});
	put(Beasts::hedgehog(), {-1.75, -1.0, 0.6}, 0.62, {0, 0.3, 0.4});
	put(Beasts::cardinal(), {1.68, -0.85, 0.8}, 0.6, {0, -0.3, -0.3});
	put(Beasts::capybara(), {-1.1, -1.0, -1.1}, 0.95, {0, 0.2, 0.1});
	put(Beasts::sea_turtle(), {1.1, -0.8, -1.2}, 0.95, {0, -0.2, -0.1});
	put(Beasts::corgi(), {0.1, 0.85, -1.1}, 0.85, {0, 0, 0.1});
	put(Beasts::honeybee(), {-0.15, 3.35, 0.4}, 0.52, {0.1, 0.1, 0.12});
	scene.put(Form::can(0.025, 1.5), Stuff::felt({0.85, 0.7, 0.45}), Transform::at({-0.15, 5.3, 0.4}));

	scene.put(jar_form(), Stuff::pane({0.82, 0.98, 0.97}, 0.97), Transform::at({0, -0.3, 0}));
	// Brass around the rim.
	auto ring = Form::make({-2.2, -0.1, -2.2}, {2.2, 0.1, 2.2}, [](const Vec3& p) { return Distance::ring(p, NECK + 0.06f, 0.08f); });
	scene.put(ring, Stuff::metal_of({0.95, 0.72, 0.34}, 0.2), Transform::at({0, HIGH + 0.12, 0}));

	auto planks = [](Stuff& stuff, const Vec3& at) {
		float grain = Noise::clouds(Vec3(at.x * 0.7f, at.y * 3, at.z * 7), 4);
		stuff.color = stuff.color * (1 + grain * 0.5);
	};
	scene.put(Form::box({8, 0.3, 3}, 0.08), Stuff::paint({0.5, 0.28, 0.14}, 0.4), Transform::at({0, -3.2, 0}), planks);
	scene.put(Form::box({9, 7, 0.2}), Stuff::paint({0.03, 0.34, 0.37}, 0.6), Transform::at({0, 2, -5}));
	scene.lamp_panel({-4, 6, 6}, {0, 0, 0}, 3, 4, {1, 0.9, 0.74}, 9);
	scene.lamp_panel({5, 3, -3}, {0, 0.5, 0}, 2, 5, {0.3, 1, 0.95}, 8);
	scene.lamp_panel({-5, 2, -3}, {0, 0.5, 0}, 2, 5, {1, 0.6, 0.25}, 6);
	scene.lamp_ball({0, 1.6, -4.2}, 0.8, {1, 0.72, 0.36}, 5);
	scene.sky = [](const Vec3& way) { return Vec3(0.1f, 0.18f, 0.18f) * (way.y + 1.3f); };

	Viewpoint view{{0, 1.3, 14}, {0, 0.35, 0}};
	view.field = 29;
	return screen(scene, view);
}
