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
		row(i * ROW, (LEFT[i] - 3.5) * BLOCK, RIGHT[i] - LEFT[i], std::max(0.0, (i - 4) / double(ROWS - 4)), 0.5);
	row(ROWS * ROW, -0.1 * BLOCK, 3, 1, 0.95);
	// What was cut off tumbles down.
	row(0, 0, 1, 0.86, 0.9, {2.0, 5.6, 0.9}, {0.5, 0.6, 0.7});
	row(0, 0, 1, 0.5, 0.9, {-2.3, 5.2, 1.1}, {0.2, 0.5, -0.9});

	// The board behind mirrors the tower and shows how high the prizes hang.
	scene.put(Form::box({12, 14, 0.2}), Stuff::paint({0.2, 0.08, 0.42}, 0.2), Transform::at({0, 6, -2.2}), [](Stuff& stuff, const Vec3& at) {
		Vec2 cell = glm::abs(Vec2(at.x, at.y) / Vec2(BLOCK, ROW) - glm::round(Vec2(at.x, at.y) / Vec2(BLOCK, ROW)));
		bool line = std::min(cell.x, cell.y) < 0.035f;
		double high = smoothstep(-4, 5, at.y);
		stuff.color = lerp(Color(0.05, 0.25, 0.5), Color(0.42, 0.06, 0.4), high) * (line ? 1.4 : 0.8);
		stuff.glow = line ? 0.42f : 0.14f;
	});
	scene.lamp_tube({-5, 6.3, -1.9}, {5, 6.3, -1.9}, 0.05, MINOR, 9);
	scene.lamp_tube({-5, 9.4, -1.9}, {5, 9.4, -1.9}, 0.05, HIGH, 9);
	scene.lamp_panel({-4, 8, 6}, {0, 5, 0}, 3, 3, {0.9, 0.85, 1}, 6);
	scene.sky = [](const Vec3& way) { return Vec3(0.16f, 0.09f, 0.3f) * (way.y + 1.2f); };

	Viewpoint view{{-2.7, 3.2, 8.4}, {0.35, 5.55, 0}};
	view.field = 37;
	view.roll = 4;
	return screen(scene, view, {.bloom = 0.2});
}
