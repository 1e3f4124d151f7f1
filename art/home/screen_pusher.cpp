/*
 * Fills a Pile with randomly chosen coins, then sets the machine around it: floor, pusher's plate,
 * back wall, an arch of bulbs and coloured lamps. The falling coins are placed by hand and don't
 * go through the Pile, so moving them leaves the heap as it is.
 */
#include "home.h"
#include "pieces.h"

#include "art/paint/pile.h"

using namespace Pieces;

// A heap of coins under the lamps of the machine, and a few more that are just falling.
Picture Home::screen_pusher() {
	Diorama scene;
	Random random(12);

	// The heap slopes down toward the player.
	Pile pile({-5, -4}, {5, 5}, [](const Vec2& p) {
		return 0.5 * std::exp(-(p.x * p.x / 9 + (p.y + 1.2) * (p.y + 1.2) / 4));
	}, 3);
	for (int i = 0; i < 330; ++i) {
		// One throw picks the metal: 80 in 100 gold, 12 copper and 8 silver. A throw of 0.85 gives
		// copper.
		double dice = random.real();
		const Color& metal = dice < 0.8 ? GOLD : dice < 0.92 ? COPPER : SILVER;
		coin(scene, metal, pile.drop({random.real(-4.6, 4.6), random.real(-3.0, 4.6)}, 0.5, COIN_THICK, 0.9));
	}

	scene.put(Form::box({6, 0.2, 6}), Stuff::felt({0.5, 0.04, 0.08}), Transform::at({0, -0.2, 0}));
	// The pusher's plate, with a lit lip.
	scene.put(Form::box({5.6, 0.6, 2}, 0.1), Stuff::paint({0.8, 0.06, 0.12}, 0.2), Transform::at({0, 0.6, -5.2}));
	// The plate's top is at y 1.2 and its front at z -3.2, so the tube lies just above that edge.
	// Move both together.
	scene.lamp_tube({-5.6, 1.28, -3.25}, {5.6, 1.28, -3.25}, 0.05, {1, 0.8, 0.4}, 14);
	scene.put(Form::box({9, 6, 0.2}), Stuff::paint({0.42, 0.04, 0.2}, 0.35), Transform::at({0, 4, -8}));
	for (int i = 0; i < 9; ++i) {
		// The half step spreads the bulbs from 10 to 170 degrees in steps of 20, with the fifth at
		// the very top, x 0 and y 6.
		double angle = PI * (i + 0.5) / 9;
		scene.lamp_ball({-4.3 * std::cos(angle), 1.6 + 4.4 * std::sin(angle), -7.5}, 0.16, {1, 0.72, 0.35}, 22, Diorama::SEEN);
	}

	coin(scene, GOLD, {turned(Vec3(1.02, 0.35, 0.3)) * 2.2f, {-0.75, 3.0, 2.2}});
	coin(scene, GOLD, {turned(Vec3(0.7, 0.2, -0.6)) * 1.15f, {1.75, 4.0, 0.2}});
	coin(scene, SILVER, {turned(Vec3(1.9, 0.3, 0.4)) * 1.15f, {-2.75, 4.5, -0.6}});
	coin(scene, COPPER, {turned(Vec3(1.0, 0.2, 0.9)) * 1.15f, {2.7, 2.6, 1.2}});

	scene.lamp_panel({-3, 8, 6}, {0, 1, 0}, 6, 3, {1, 0.9, 0.72}, 7);
	scene.lamp_panel({7, 4, 3}, {0, 1.5, 0}, 2, 5, {1, 0.3, 0.5}, 6);
	scene.lamp_panel({-7, 3, 1}, {0, 1.5, 0}, 2, 5, {0.7, 0.35, 1}, 4);
	scene.sky = [](const Vec3& way) {
		// Cubing keeps the sky dark until far up: a level look gets only an eighth of the bright
		// colour.
		float up = glm::clamp(way.y * 0.5f + 0.5f, 0.0f, 1.0f);
		return glm::mix(Vec3(0.16f, 0.03f, 0.03f), Vec3(1.5f, 1.0f, 0.55f), up * up * up);
	};

	Viewpoint view{{0, 6.2, 10.5}, {0, 1.75, 0}};
	view.field = 34;
	view.lens = 0.09;
	// This is the distance of the large falling coin, about 8.9 along the view.
	view.focus = 9;
	return screen(scene, view);
}
