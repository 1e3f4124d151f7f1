#include "home.h"

// The tower from below: rows of glowing blocks, and the next one sliding in.
namespace {

const Color LOW(0.16, 0.86, 1.0), MID(0.62, 0.38, 1.0), MINOR(1.0, 0.3, 0.68), HIGH(1.0, 0.78, 0.28);
constexpr double BLOCK = 0.62, ROW = 0.56;

Color row_color(double height) {
	if (height < 0.4) return lerp(LOW, MID, height / 0.4);
	return height < 0.7 ? lerp(MID, MINOR, (height - 0.4) / 0.3) : lerp(MINOR, HIGH, std::min(1.0, (height - 0.7) / 0.3));
}

// Light gathers in a block's middle and along its edges.
void lit(Stuff& stuff, const Vec3& at) {
	Vec3 edge = glm::abs(at) / Vec3(BLOCK * 0.5, ROW * 0.5, 0.3);
	float rim = std::max(edge.x, edge.y);
	stuff.glow *= 0.55f + 0.9f * std::pow(rim, 8.0f);
}

}  // namespace

Picture Home::screen_tall_order() {
	Diorama scene;
	FormRef block = Form::box({BLOCK * 0.48, ROW * 0.47, 0.3}, 0.07);
	auto row = [&](double y, double from, int count, double share, double glow, const Vec3& shift = {0, 0, 0}, const Vec3& angles = {0, 0, 0}) {
		for (int i = 0; i < count; ++i) {
			Stuff stuff = Stuff::paint(row_color(share), 0.12);
			stuff.glow = float(glow);
			scene.put(block, stuff, Transform{turned(angles), shift + Vec3(from + (i + 0.5) * BLOCK, y, 0)}, lit);
		}
	};
	const int ROWS = 13;
	const int LEFT[ROWS] = {0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2}, RIGHT[ROWS] = {7, 7, 7, 7, 7, 6, 6, 6, 6, 6, 6, 5, 5};
	for (int i = 0; i < ROWS; ++i)
		row(i * ROW, (LEFT[i] - 3.5) * BLOCK, RIGHT[i] - LEFT[i], double(i) / ROWS, 0.75);
	row(ROWS * ROW, -0.1 * BLOCK, 3, 1, 1.5);
	// What was cut off tumbles down.
	row(0, 0, 1, 0.86, 0.9, {1.75, 5.1, 0.9}, {0.5, 0.6, 0.7});
	row(0, 0, 1, 0.5, 0.9, {-2.6, 4.0, 1.1}, {0.2, 0.5, -0.9});

	scene.put(Form::box({12, 14, 0.2}), Stuff::paint({0.1, 0.04, 0.22}, 0.25), Transform::at({0, 6, -2.2}));
	scene.lamp_tube({-4, 6.2, -1.9}, {4, 6.2, -1.9}, 0.05, MINOR, 12);
	scene.lamp_tube({-4, 9.6, -1.9}, {4, 9.6, -1.9}, 0.05, HIGH, 12);
	for (double side : {-1.0, 1.0}) {
		scene.lamp_tube({3.2 * side, -1, -1.4}, {3.2 * side, 4, -1.4}, 0.05, LOW, 9);
		scene.lamp_tube({3.2 * side, 4.1, -1.4}, {3.2 * side, 12, -1.4}, 0.05, MINOR, 9);
	}
	scene.lamp_panel({-4, 8, 6}, {0, 5, 0}, 3, 3, {0.8, 0.8, 1}, 4);
	scene.sky = [](const Vec3& way) { return Vec3(0.09f, 0.05f, 0.18f) * (way.y + 1.2f); };

	Viewpoint view{{-2.6, 3.6, 9.5}, {0.15, 5.9, 0}};
	view.field = 40;
	view.roll = 3;
	return screen(scene, view);
}
