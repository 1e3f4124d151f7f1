/*
 * Sets a pantry shelf with letter biscuits, a corgi and crumbs, then the shelves above and below,
 * tins, a string of bulbs and the lamps. The main shelf's top is y 0, and the heights of biscuits,
 * crumbs and tins count from it. The beasts on the lower shelf are placed against its own top, at
 * y -3.4.
 */
#include "art/paint/beasts.h"
#include "home.h"
#include "pieces.h"

#include "engine/base/random.h"

using namespace Pieces;

// Letter biscuits on the pantry shelf, and who is after them.
Picture Home::screen_words() {
	Diorama scene;
	// One height and scale for the three upright letters keeps them in line; callers vary only
	// place and tilt.
	auto stand = [](double x, double z, double turn, double lean = -0.06, double roll = 0) {
		return Transform{turned(Vec3(lean, turn, roll)) * 1.3f, {x, 0.72, z}};
	};
	biscuit(scene, "Y", PALE, stand(-2.15, 0.5, 0.2, -0.06, 0.05));
	biscuit(scene, "U", DARK, stand(-0.78, 0.6, 0.1, -0.08, -0.04));
	biscuit(scene, "M", GOLDEN, stand(0.6, 0.7, -0.02, -0.05, 0.06));

	Beasts::corgi().put(scene, {turned(Vec3(0.08, -0.5, 0.1)) * 1.2f, {2.25, 1.1, 0.0}});
	biscuit(scene, "", PALE, {turned(Vec3(-0.9, 0.5, 0.4)) * 0.8f, {1.4, 0.1, 1.5}}, true);
	// The shelf below has its own tenants.
	Beasts::cardinal().put(scene, {turned(Vec3(-0.1, 0.3, 0)) * 0.95f, {-2.2, -2.5, -0.2}});
	Beasts::narwhal().put(scene, {turned(Vec3(-0.1, -0.1, 0)) * 0.95f, {0.2, -2.6, 0.0}});
	Beasts::sea_turtle().put(scene, {turned(Vec3(-0.1, -0.3, 0)) * 0.95f, {2.6, -2.6, -0.2}});
	Random random(5);
	for (int i = 0; i < 26; ++i) {
		float size = float(random.real(0.02, 0.06));
		Basis turn = turned(Vec3(random.real(0, 3), random.real(0, 3), 0));
		// Crumbs scatter around the small biscuit at x 1.4, z 1.5 and stop short of the shelf's
		// front edge at 2.1. Their height follows their size, so they stay close to the wood.
		Vec3 at(random.real(0.3, 2.4), size * 0.6, random.real(1.1, 2.0));
		scene.put(Form::box(Vec3(size, size * 0.7f, size), size * 0.3f), Stuff::paint(PALE.dough, 0.8), {turn, at});
	}

	scene.put(Form::box({7, 0.2, 2.1}, 0.06), Stuff::paint({0.62, 0.34, 0.17}, 0.3), Transform::at({0, -0.2, 0}), wood);
	for (double y : {3.95, -3.6})
		scene.put(Form::box({7, 0.2, 1.6}, 0.06), Stuff::paint({0.5, 0.26, 0.14}, 0.4), Transform::at({0, y, -0.6}), wood);
	scene.put(Form::box({8, 6, 0.2}), Stuff::paint({0.5, 0.3, 0.8}, 0.7), Transform::at({0, 0, -2.6}));
	// What else a pantry holds.
	auto tin = [&](double x, double height, const Color& color) {
		// Height is half the tin's height: centred there, it has its foot on the shelf and its lid
		// at twice that. A height of 1.2 makes a tin 2.4 tall.
		scene.put(Form::can(0.55, height, 0.08), Stuff::paint(color, 0.25), Transform::at({x, height, -1.5}));
		scene.put(Form::can(0.58, 0.1, 0.04), Stuff::metal_of({0.95, 0.75, 0.4}, 0.25), Transform::at({x, height * 2, -1.5}));
	};
	tin(-2.5, 1.1, {0.12, 0.25, 0.62});
	tin(-1.1, 0.95, {0.85, 0.3, 0.5});
	tin(0.3, 1.2, {0.1, 0.5, 0.5});
	// The bulbs hang one unit apart, between y 3.31 and 3.59, under the upper shelf's lower side
	// at 3.75.
	for (int i = 0; i < 8; ++i)
		scene.lamp_ball({-3.4 + i, 3.45 - 0.14 * std::sin((i + 0.5) * 1.4), 0.5}, 0.07, {1, 0.76, 0.4}, 40, Diorama::SEEN);

	scene.lamp_panel({-3, 5, 7}, {0, 0.5, 0}, 3, 3, {1, 0.9, 0.78}, 16);
	scene.lamp_panel({6, 3, -0.5}, {1, 1, 0}, 2, 3, {0.75, 0.4, 1}, 9);
	scene.sky = [](const Vec3& way) { return Vec3(0.24f, 0.17f, 0.32f) * (way.y + 1.3f); };

	Viewpoint view{{0.12, 1.5, 10.2}, {0.12, 0.05, 0}};
	view.field = 37;
	// Lifts the point looked at above the picture's middle by 0.11 of its height, which leaves
	// more room for the lower shelf.
	view.shift = {0.0, 0.11};
	view.lens = 0.07;
	// The upright letters are about this far away along the view, so they are the sharp ones.
	view.focus = 9.6;
	return screen(scene, view);
}
