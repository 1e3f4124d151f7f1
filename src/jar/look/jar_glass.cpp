/*
 * Paints the jar's glass around a table whose floor lies at `depth_` and whose rim lies above
 * zero, at a negative y. One class serves both halves, and `draw` picks the layers by `half_`.
 * Every contour comes from `side`, which traces the left face at a chosen distance from the inner
 * one, and `outline`, which adds its mirror image. Setters store a value and ask for a redraw, and
 * the danger shows only in the back half's fill line.
 */
#include "src/jar/look/jar_glass.h"

#include "src/jar/look/jar_paint.h"
#include "src/jar/rules/jar_table.h"

static constexpr Color TINT{0.66, 0.9, 0.9}, EDGE{0.84, 0.97, 0.98}, WARN{1.0, 0.25, 0.2};
// White without opacity, so that a fade toward it loses strength but not its colour.
static constexpr Color CLEAR_WHITE{1, 1, 1, 0};
static constexpr double W = JarTable::W, LINE_Y = JarTable::LINE_Y;
static constexpr double CORNER = 54, SHOULDER_Y = 70, NECK_IN = 34, NECK_Y = -12;
static constexpr int ROUND = 12;  // points of a corner

JarGlass::JarGlass(Half half, double depth) : CanvasItem(half == BACK ? "BackGlass" : "FrontGlass"), half_(half), depth_(depth) {}

void JarGlass::set_depth(double depth) {
	if (std::exchange(depth_, depth) != depth) redraw();
}

void JarGlass::warn(double danger, double beat) {
	// Only a calm that lasts is skipped: with any danger the beat changes the picture at each
	// call, and the first zero after it must still repaint the line in brass. At zero the stale
	// `beat_` does no harm, since each use of it is multiplied by the danger.
	if (danger == danger_ && danger == 0) return;
	danger_ = danger;
	beat_ = beat;
	redraw();
}

// From the rim down the left side to the floor; `growth` is how far outside of the inner face.
std::vector<Vec2> JarGlass::side(double growth) const {
	// The neck widens less than the sides do: for growth 28 it is 34 - 5.6 = 28.4, which puts the
	// outer face at x = 0.4, while below the shoulder it stands at -28.
	const double neck = NECK_IN - 0.2 * growth;
	std::vector<Vec2> points = {{neck - growth, RIM_Y}, {neck - growth, NECK_Y}};
	// A quarter of an ellipse from the neck out to the side at SHOULDER_Y. It starts at 1 because
	// point 0 would repeat the end of the neck.
	for (int i = 1; i <= ROUND; ++i) {
		const double turn = PI / 2 * i / ROUND;
		points.emplace_back(neck * (1 - std::sin(turn)) - growth, NECK_Y + (SHOULDER_Y - NECK_Y) * (1 - std::cos(turn)));
	}
	// The corner turns from due left to straight down around one center, whatever the growth, so
	// the wall is equally thick all along the bend. It ends on the floor at x = 54, y = depth_ +
	// growth. The number of points never depends on the growth: 2 + 12 + 13 = 27, and `draw_wall`
	// relies on that.
	for (int i = 0; i <= ROUND; ++i) {
		const double turn = PI - PI / 2 * i / ROUND;
		points.push_back(Vec2(CORNER, depth_ - CORNER) + Vec2(std::cos(turn), std::sin(turn)) * float(CORNER + growth));
	}
	return points;
}

static Vec2 mirrored(const Vec2& at) { return {W - at.x, at.y}; }

std::vector<Vec2> JarGlass::outline(double growth) const {
	std::vector<Vec2> points = side(growth);
	// Backward, so that the line runs on from the left end of the floor to the right one and up to
	// the right rim. The floor itself is just the step between the two middle points.
	for (size_t i = points.size(); i-- > 0;) points.push_back(mirrored(points[i]));
	return points;
}

void JarGlass::draw(Canvas& canvas) {
	if (half_ == BACK) {
		fill_back(canvas);
		draw_marks(canvas);
		draw_fill_line(canvas);
		return;
	}
	// From here on later layers lie over earlier ones: the rim covers the open ends of the wall,
	// and the lights and smudges come last.
	draw_wall(canvas);
	draw_foot(canvas);
	draw_neck(canvas);
	draw_gloss(canvas);
	draw_smudge(canvas, {0.74 * W, 0.72 * depth_}, 1);
	draw_smudge(canvas, {0.2 * W, 0.36 * depth_}, 0.7);
}

// ---- The back

// Denser toward the sides, where one looks along the glass.
void JarGlass::fill_back(Canvas& canvas) const {
	// The strips lie edge to edge; softened edges would show as seams between them.
	canvas.set_soft_edges(false);
	const std::vector<Vec2> left = side(0);
	// Opacity grows from 0.05 at the rim to 0.12 at the floor, and `share` adds up to 0.16 at the
	// side: 0.28 in all at the bottom edge.
	auto tone = [this](const Vec2& at, double share) { return TINT.with_alpha(lerp(0.05, 0.12, (at.y - RIM_Y) / (depth_ - RIM_Y)) + 0.16 * share); };
	for (size_t i = 0; i + 1 < left.size(); ++i) {
		const Vec2 up = left[i], down = left[i + 1];
		// Shares of the way from the left face to the right one. They stop at 0.5, the middle,
		// because the mirrored polygons fill the other half with the same colors.
		const double bands[] = {0, 0.04, 0.12, 0.5}, dense[] = {1, 0.4, 0, 0};
		for (int band = 0; band < 3; ++band) {
			auto at = [&](const Vec2& from, int b) { return Vec2(lerp(double(from.x), W - from.x, bands[b]), from.y); };
			const Vec2 corners[] = {at(up, band), at(up, band + 1), at(down, band + 1), at(down, band)};
			const Color colors[] = {tone(up, dense[band]), tone(up, dense[band + 1]), tone(down, dense[band + 1]), tone(down, dense[band])};
			canvas.polygon(corners, colors);
			const Vec2 others[] = {mirrored(corners[0]), mirrored(corners[1]), mirrored(corners[2]), mirrored(corners[3])};
			canvas.polygon(others, colors);
		}
	}
	canvas.set_soft_edges(true);
	canvas.polyline(outline(-6), EDGE.with_alpha(0.1), 2);
	// The far rim, seen through the mouth.
	canvas.line({NECK_IN, RIM_Y - 6}, {W - NECK_IN, RIM_Y - 6}, EDGE.with_alpha(0.35), 3);
}

void JarGlass::draw_marks(Canvas& canvas) const {
	bool far = false;
	// Counted up from the floor, so the marks move with the depth, and stopped short of the fill
	// line. Short and long ones take turns, the lowest being short: 26 pixels, then 50.
	for (double y = depth_ - 200; y > LINE_Y + 80; y -= 200, far = !far)
		canvas.line({far ? 858.0 : 882.0, y}, {908, y}, EDGE.with_alpha(0.25), 3);
}

void JarGlass::draw_fill_line(Canvas& canvas) const {
	// Full heat comes before full danger, at about 0.71. Danger 0.5 gives 0.7: the line is then
	// 7.5 wide between beats and 9.2 on the beat.
	const double hot = std::clamp(1.4 * danger_, 0.0, 1.0);
	const Color color = lerp(BRASS, WARN, hot * (0.55 + 0.45 * beat_)).with_alpha(0.85);
	const double width = 5 + 6 * hot * (0.6 + 0.4 * beat_);
	// The glow goes first, so that the dashes and the words lie on top of it.
	if (hot > 0) canvas.line({6, LINE_Y}, {W - 6, LINE_Y}, WARN.with_alpha(0.16 * hot * (0.5 + 0.5 * beat_)), 5 * width);
	JarPaint::dashes(canvas, {10, LINE_Y}, {W - 10, LINE_Y}, color, width, 30);
	canvas.text("FILL LINE", {20, LINE_Y - 16}, {.size = 30, .color = color});
}

// ---- The front

// What lies between the inner and the outer face catches light along both.
void JarGlass::draw_wall(Canvas& canvas) const {
	// Three contours with equally many points, so the same index means the same place on each and
	// quads can be spanned between neighbours. The middle one lies 15.4 pixels out.
	const std::vector<Vec2> inner = outline(0), middle = outline(WALL * 0.55), outer = outline(WALL);
	canvas.set_soft_edges(false);
	for (size_t i = 0; i + 1 < inner.size(); ++i) {
		const Color dark = TINT.darkened(0.45).with_alpha(0.34), light = TINT.with_alpha(0.16), bright = EDGE.with_alpha(0.42);
		const Vec2 in[] = {inner[i], inner[i + 1], middle[i + 1], middle[i]}, out[] = {middle[i], middle[i + 1], outer[i + 1], outer[i]};
		const Color from_in[] = {dark, dark, light, light}, to_out[] = {light, light, bright, bright};
		canvas.polygon(in, from_in);
		canvas.polygon(out, to_out);
	}
	canvas.set_soft_edges(true);
	// The lamp stands to the left.
	const std::span<const Vec2> in(inner), out(outer);
	// The first point of the right side, 27 of 54. The left strokes take one point more and so
	// carry the floor; the right ones begin where it ends.
	const size_t half = inner.size() / 2;
	canvas.polyline(in.first(half + 1), EDGE.with_alpha(0.5), 2.5);
	canvas.polyline(in.subspan(half), EDGE.with_alpha(0.34), 2.5);
	canvas.polyline(out.first(half + 1), EDGE.with_alpha(0.95), 3.5);
	canvas.polyline(out.subspan(half), EDGE.with_alpha(0.6), 2.5);
}

// A thick bottom, with the shelf's light in it.
void JarGlass::draw_foot(Canvas& canvas) const {
	// Wider at the bottom than at the top. The colors below follow the corners: deep for the upper
	// two, lit for the lower two.
	const Vec2 foot[] = {{32, depth_ + 6}, {W - 32, depth_ + 6}, {W - 12, depth_ + FOOT}, {12, depth_ + FOOT}};
	const Color deep = TINT.darkened(0.3).with_alpha(0.3), lit = Color(1, 0.86, 0.62, 0.34);
	const Color colors[] = {deep, deep, lit, lit};
	canvas.polygon(foot, colors);
	canvas.line({14, depth_ + FOOT - 2}, {W - 14, depth_ + FOOT - 2}, EDGE.with_alpha(0.6), 3);
	canvas.gradient({60, depth_ - 34, W - 120, 34}, WHITE.with_alpha(0), Color(1, 0.9, 0.72, 0.13));
}

void JarGlass::draw_neck(Canvas& canvas) const {
	for (double y : {-60.0, -40.0, -20.0}) {
		// Each thread rises 10 pixels from left to right, and its highlight runs 3 above it at the
		// same slant.
		canvas.line({NECK_IN - 6, y + 10}, {W - NECK_IN + 6, y}, EDGE.with_alpha(0.22), 6);
		canvas.line({NECK_IN - 6, y + 7}, {W - NECK_IN + 6, y - 3}, WHITE.with_alpha(0.16), 2);
	}
	// Reaches from y = -98 to -76 and so hides the wall's cut ends at -78. It juts out about 4
	// pixels beyond the outer face of the neck on either side.
	const Rect rim(-4, RIM_Y - 20, W + 8, 22);
	canvas.box({.fill = TINT.with_alpha(0.35), .border = 3, .border_color = EDGE.with_alpha(0.8), .radius = 10}, rim);
	canvas.rect({rim.position + Vec2(10, 4), {rim.size.x - 20, 5}}, WHITE.with_alpha(0.35));
}

// An upright streak of light that fades to all sides.
static void streak(Canvas& canvas, const Rect& at, double strength) {
	constexpr int ROWS = 12;
	canvas.set_soft_edges(false);
	for (int row = 0; row < ROWS; ++row) {
		const auto y = [&](int i) { return at.position.y + at.size.y * i / ROWS; };
		// The root moves the brightest place up to a quarter of the height: at row 3 of 12 it is
		// sin(PI / 2), full strength. Both ends come to zero.
		const auto light = [&](int i) { return WHITE.with_alpha(strength * std::pow(std::sin(PI * std::sqrt(double(i) / ROWS)), 2)); };
		const double middle = at.center().x;
		// Two quads to a row, each clear at its outer edge, since one quad across could not be
		// brightest in the middle.
		for (double side : {double(at.position.x), double(at.end().x)}) {
			const Vec2 corners[] = {{middle, y(row)}, {side, y(row)}, {side, y(row + 1)}, {middle, y(row + 1)}};
			const Color colors[] = {light(row), CLEAR_WHITE, CLEAR_WHITE, light(row + 1)};
			canvas.polygon(corners, colors);
		}
	}
	canvas.set_soft_edges(true);
}

// A bent one, thin at its ends.
static void glint(Canvas& canvas, const Vec2& center, double radius, double from, double to, double strength) {
	constexpr int PARTS = 16;
	std::vector<Vec2> line;
	// Out along the outer edge and back along the inner one. The two are 10 pixels apart halfway
	// and meet at both ends.
	for (int i = 0; i <= 2 * PARTS; ++i) {
		const double share = double(i <= PARTS ? i : 2 * PARTS - i) / PARTS, angle = lerp(from, to, share);
		const double far = radius + (i <= PARTS ? 1 : -1) * 5 * std::sin(PI * share);
		line.push_back(center + Vec2(std::cos(angle), std::sin(angle)) * float(far));
	}
	// The last point has come back to the first, and a polygon closes by itself.
	line.pop_back();
	canvas.polygon(line, WHITE.with_alpha(strength));
}

void JarGlass::draw_gloss(Canvas& canvas) const {
	// Heights are taken from the depth, so each streak ends at a fixed distance above the floor,
	// the first one 170 pixels. The last needs a depth above 520 to have any height.
	streak(canvas, {18, 90, 74, depth_ - 260}, 0.26);
	streak(canvas, {92, 170, 22, depth_ - 460}, 0.2);
	streak(canvas, {862, 200, 34, depth_ - 520}, 0.16);
	// Angles run clockwise from the right, as y points down: these four sit in the upper left,
	// upper right, lower left and lower right bends.
	glint(canvas, {64, 92}, 48, 1.02 * PI, 1.48 * PI, 0.6);
	glint(canvas, {W - 64, 92}, 48, 1.62 * PI, 1.92 * PI, 0.35);
	glint(canvas, {60, depth_ - 60}, 42, 0.55 * PI, 0.95 * PI, 0.3);
	glint(canvas, {W - 60, depth_ - 60}, 42, 0.1 * PI, 0.42 * PI, 0.2);
}

// Somebody's thumb.
void JarGlass::draw_smudge(Canvas& canvas, const Vec2& at, double size) const {
	// Stretches the round print into a slanted oval. The pop at the end must match, or whatever is
	// drawn next would be tilted too.
	canvas.push(Transform2D::of(at, -0.4, {size, 1.35 * size}));
	canvas.circle({0, 0}, 46, WHITE.with_alpha(0.03));
	for (int i = 0; i < 5; ++i)
		canvas.arc({2.0 * i, -1.5 * i}, 12 + 7 * i, 0.3 + 0.2 * i, TAU - 0.6 + 0.1 * i, WHITE.with_alpha(0.045), 2);
	canvas.pop();
}
