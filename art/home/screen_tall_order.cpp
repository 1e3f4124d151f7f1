/*
 * Stacks rows of blocks that narrow and change colour toward the top, adds the sliding row and two
 * tumbling pieces, and sets a lit grid behind them. One share from 0 to 1 gives a row its colour
 * through row_color, while the board works out its own colours from the surface point.
 */
#include "home.h"
#include "pieces.h"

using namespace Pieces;

// The tower from below: rows of glowing blocks, and the next one sliding in.
namespace {

const Color LOW(0.08, 0.72, 1.0), MID(0.5, 0.22, 1.0), MINOR(1.0, 0.16, 0.56), HIGH(1.0, 0.7, 0.14);

// From the foot (0) to the top (1).
Color row_color(double height) {
	// The colours meet at 0.4 and 0.7, so 0.55 is halfway from MID to MINOR. Only the top end is
	// clamped here; callers must pass zero or more.
	if (height < 0.4) return lerp(LOW, MID, height / 0.4);
	return height < 0.7 ? lerp(MID, MINOR, (height - 0.4) / 0.3) : lerp(MINOR, HIGH, std::min(1.0, (height - 0.7) / 0.3));
}

// The board behind mirrors the tower's light in its grid.
void board(Stuff& stuff, const Vec3& at) {
	// Off is the distance to the nearest whole cell line, 0 to 0.5 each way. A cell of (2.02, 5.4)
	// gives (0.02, 0.4), which counts as line.
	Vec2 cell = Vec2(at.x, at.y) / Vec2(BLOCK, ROW), off = glm::abs(cell - glm::round(cell));
	bool line = std::min(off.x, off.y) < 0.035f;
	stuff.color = lerp(Color(0.05, 0.25, 0.5), Color(0.42, 0.06, 0.4), smoothstep(-4, 5, at.y)) * (line ? 1.4 : 0.8);
	stuff.glow = line ? 0.42f : 0.14f;
}

}  // namespace

Picture Home::screen_tall_order() {
	Diorama scene;
	// Columns run from from up to but not including to, with column 3 at x 0; shift is in block
	// widths.
	auto row = [&](int number, int from, int to, double share, double shift = 0) {
		for (int i = from; i < to; ++i)
			block(scene, row_color(share), 0.7, Transform::at({(i - 3 + shift) * BLOCK, number * ROW, 0}));
	};
	const int ROWS = 13;
	// Each row must lie within the one below: LEFT may not fall nor RIGHT rise. The widths go from
	// 7 down to 3.
	const int LEFT[ROWS] = {0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2}, RIGHT[ROWS] = {7, 7, 7, 7, 7, 6, 6, 6, 6, 6, 6, 5, 5};
	// The lowest five rows share 0, and row 12 gets 8/9, which leaves 1 for the sliding row.
	for (int i = 0; i < ROWS; ++i) row(i, LEFT[i], RIGHT[i], std::max(0.0, (i - 4) / double(ROWS - 4)));
	row(ROWS, 3, 6, 1, 0.4);
	// What was cut off tumbles down.
	block(scene, row_color(0.8), 0.8, {turned(Vec3(0.5, 0.6, 0.7)), {2.3, 5.6, 0.9}});
	block(scene, row_color(0.45), 0.8, {turned(Vec3(0.2, 0.5, -0.9)), {-2.0, 5.2, 1.1}});

	scene.put(Form::box({12, 14, 0.2}), Stuff::paint(BLACK, 0.2), Transform::at({0, 6, -2.2}), board);
	scene.lamp_tube({-5, 6.3, -1.9}, {5, 6.3, -1.9}, 0.05, MINOR, 9);
	scene.lamp_tube({-5, 9.4, -1.9}, {5, 9.4, -1.9}, 0.05, HIGH, 9);
	scene.lamp_panel({-4, 8, 6}, {0, 5, 0}, 3, 3, {0.9, 0.85, 1}, 3);
	scene.sky = [](const Vec3& way) { return Vec3(0.16f, 0.09f, 0.3f) * (way.y + 1.2f); };

	Viewpoint view{{-2.7, 3.2, 8.4}, {0.35, 5.55, 0}};
	view.field = 37;
	view.roll = 4;
	return screen(scene, view, {.bloom = 0.2});
}
