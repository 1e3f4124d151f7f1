// Every way to draw on the page.
#include "engine/canvas/sketch.h"
#include "tools/sheets/sheet.h"

namespace {

// Builds one page of samples and takes it at two sizes. Each sample goes through cell(), which
// wraps it in a Sketch that draws a panel, then the sample in the panel's own coordinates, then
// the name, so whatever a sample leaves set on the canvas also reaches its name. Cells are placed
// by a running number, and the page below them is laid out by hand: six badges that share one
// drawing but differ in their node settings, then a line of large letters.
const Color INK(0.07, 0.05, 0.12), GOLD(1, 0.78, 0.3), PINK(1, 0.3, 0.55), BLUE(0.3, 0.75, 1), MINT(0.45, 0.95, 0.7);

// A cell of the sheet with its name below.
void cell(Node& page, int number, const char* name, std::function<void(Canvas&)> paint) {
	// Five cells to a row, filled from the left: number 7 lands at x = 20 + 2 * 210 = 440 and y =
	// 30 + 1 * 250 = 280. Three rows fit, for number 15 would start at y = 780 and run into the
	// badges at 820.
	Vec2 at(20 + number % 5 * 210, 30 + number / 5 * 250);
	page.make<Sketch>([name, paint = std::move(paint)](Canvas& c) {
		c.box({.fill = Color(1, 1, 1, 0.05), .radius = 18}, {0, 0, 200, 236});
		paint(c);
		c.text(name, {100, 222}, {.font = &Font::body(), .size = 20, .color = Color(1, 1, 1, 0.7)}, Across::CENTER);
	}).set_position(at);
}

TextureRef checks() {
	Picture picture(64, 64);
	for (int y = 0; y < 64; ++y)
		for (int x = 0; x < 64; ++x) {
			// The border is 12 pixels wide on every side, 0 to 11 and 52 to 63. The nine patch
			// cell passes the same 12, so change both together, else its corners take in some of
			// the middle.
			bool border = x < 12 || y < 12 || x >= 52 || y >= 52;
			// Whole-number division makes the checks: 4 pixels wide in the border, 8 inside. Pixel
			// (0, 0) gives 0 and is pink, (4, 0) gives 1 and is gold.
			picture.set(x, y, border ? ((x / 4 + y / 4) % 2 ? GOLD : PINK) : ((x / 8 + y / 8) % 2 ? BLUE : INK));
		}
	return std::make_shared<Texture>(std::move(picture));
}

// Corners alternate between the two radii, even ones outside, odd ones inside. Five points make
// ten corners, 36 degrees apart; the quarter turn taken off puts the first straight up, as y grows
// downwards.
std::vector<Vec2> star(const Vec2& middle, double outer, double inner, int points) {
	std::vector<Vec2> all;
	for (int i = 0; i < points * 2; ++i) {
		double angle = i * PI / points - PI / 2;
		all.push_back(middle + Vec2(std::cos(angle), std::sin(angle)) * (i % 2 ? inner : outer));
	}
	return all;
}

Sheet sheet("canvas", [](Booth& booth) {
	Node& root = booth.fresh();
	root.make<Sketch>([](Canvas& c) { c.gradient({0, 0, 1080, 1800}, Color(0.16, 0.1, 0.26), INK); });
	TextureRef picture = checks();
	int n = 0;
	cell(root, n++, "rect, outline", [](Canvas& c) {
		c.rect({25, 30, 90, 90}, PINK);
		c.outline({85, 80, 90, 90}, BLUE, 6);
	});
	cell(root, n++, "box", [](Canvas& c) {
		c.box({.fill = GOLD,
			   .border = 5,
			   .border_color = WHITE,
			   .radius = 26,
			   .shadow_color = Color(0, 0, 0, 0.7),
			   .shadow_size = 18,
			   .shadow_offset = {0, 8}},
			  {30, 30, 140, 62});
		c.box({.fill = Color(0.2, 0.15, 0.35), .border = Sides(0, 0, 0, 8), .border_color = PINK, .radius = 14},
			  {30, 118, 140, 58});
	});
	cell(root, n++, "line", [](Canvas& c) {
		// Nine spokes from 0 to 180 degrees, 22.5 apart, with widths from 1 to 7. The minus before
		// the sine turns the fan upwards.
		for (int i = 0; i < 9; ++i)
			c.line({100, 100}, Vec2(100, 100) + Vec2(std::cos(i * PI / 8), -std::sin(i * PI / 8)) * 80.0f, MINT,
				   1 + i * 0.75);
		c.line({20, 130}, {180, 130}, GOLD, 1);
		c.line({20, 150}, {180, 158}, GOLD, 10);
	});
	cell(root, n++, "polyline", [](Canvas& c) {
		std::vector<Vec2> wave;
		for (int i = 0; i < 40; ++i) wave.emplace_back(20 + i * 4.1, 60 + 30 * std::sin(i * 0.45));
		c.polyline(wave, BLUE, 8);
		c.polyline(std::vector<Vec2>{{40, 180}, {100, 110}, {160, 180}}, PINK, 12, true);
	});
	cell(root, n++, "circle, ellipse", [](Canvas& c) {
		c.circle({70, 75}, 48, GOLD);
		c.circle({150, 50}, 12, PINK);
		c.circle({150, 90}, 4, PINK);
		c.ellipse({100, 160}, {76, 22}, BLUE);
	});
	cell(root, n++, "ring, arc", [](Canvas& c) {
		c.ring({100, 100}, 74, Color(1, 1, 1, 0.2), 14);
		c.arc({100, 100}, 74, -PI / 2, PI * 0.9, MINT, 14);
		c.ring({100, 100}, 42, PINK, 2);
	});
	cell(root, n++, "polygon", [](Canvas& c) {
		c.polygon(star({75, 80}, 62, 26, 5), GOLD);
		// One colour for each corner, in the same order, so both lists must stay equally long.
		c.polygon(std::vector<Vec2>{{110, 120}, {180, 110}, {170, 185}, {100, 180}},
				  std::vector<Color>{PINK, GOLD, MINT, BLUE});
	});
	cell(root, n++, "gradient", [](Canvas& c) {
		std::vector<Canvas::Stop> stops{{0, PINK}, {0.5, GOLD}, {1, BLUE}};
		c.gradient({20, 24, 160, 70}, stops, {0, 0}, {1, 0});
		c.gradient({20, 108, 160, 80}, WHITE, Color(1, 1, 1, 0));
	});
	// The capture is a copy of the reference, so the sketch keeps the texture alive by itself.
	cell(root, n++, "picture, nine patch", [picture](Canvas& c) {
		c.picture(picture, {20, 20, 64, 64});
		// A negative width asks for the mirrored picture, and the second Rect takes only the upper
		// left quarter of the 64 by 64 pixels.
		c.picture(picture, {116, 20, -64, 64}, Rect(0, 0, 32, 32), MINT);
		c.nine_patch(picture, {20, 100, 160, 90}, 12, 1.5);
	});
	cell(root, n++, "blend: add", [](Canvas& c) {
		c.rect({20, 20, 160, 80}, Color(0.3, 0.15, 0.5));
		c.set_blend(Material::ADD);
		// Red, green and blue in turn, 40 apart with a radius of 46, so that neighbours overlap
		// and their sums show.
		for (int i = 0; i < 3; ++i)
			c.circle({60 + i * 40, 70 + i % 2 * 50}, 46, Color(i == 0 ? 0.9 : 0.1, i == 1 ? 0.8 : 0.1, i == 2 ? 0.9 : 0.1));
		// Has to go back before the lambda ends, since cell() writes the name on this canvas
		// afterwards and would add it to the panel.
		c.set_blend(Material::MIX);
	});
	cell(root, n++, "letters", [](Canvas& c) {
		double y = 34;
		// The baseline moves down by 0.92 of each size before its word is drawn: 34 becomes 44.1
		// for size 11, and 172.9 for size 50, which stays clear of the name at 222.
		for (double size : {11, 14, 18, 24, 34, 50}) c.text("Coins", {14, y += size * 0.92}, {.size = size});
	});
	cell(root, n++, "outline", [](Canvas& c) {
		c.text("GO!", {100, 100}, {.size = 84, .color = GOLD, .outline = 14, .outline_color = Color(0.35, 0.05, 0.2)},
			   Across::CENTER);
		c.text("Tilt", {100, 180}, {.font = &Font::body(700), .size = 64, .outline = 6, .outline_color = PINK}, Across::CENTER);
	});
	cell(root, n++, "glow, shadow", [](Canvas& c) {
		c.text("NEON", {100, 90}, {.size = 54, .color = Color(1, 0.85, 0.95), .shadow_color = PINK, .shadow_size = 22},
			   Across::CENTER);
		c.text("drop", {100, 170},
			   {.font = &Font::body(600),
				.size = 60,
				.shadow_color = Color(0, 0, 0, 0.8),
				.shadow_size = 8,
				.shadow_offset = {4, 6}},
			   Across::CENTER);
	});
	cell(root, n++, "placed inside", [](Canvas& c) {
		for (int i = 0; i < 6; ++i) {
			// Six turns of 60 degrees around the panel's middle, squeezed across from 0.6 up to 1.
			// The box starts 26 away from that middle. Each push needs its pop, or the next turn
			// and the cell's name would be placed inside this one.
			c.push(Transform2D::of({100, 100}, i * PI / 3, {1, 0.6 + i * 0.08}));
			c.box({.fill = Color(0.4 + i * 0.1, 0.3, 0.9 - i * 0.1, 0.8), .radius = 8}, {26, -12, 52, 24});
			c.text("A", {46, 9}, {.size = 24});
			c.pop();
		}
	});

	// The same drawing, replayed under other placements and tints.
	auto badge = [](Canvas& c) {
		c.box({.fill = GOLD, .border = 4, .border_color = WHITE, .radius = 20}, {0, 0, 150, 60});
		c.text("8,960", {75, 42}, {.size = 34, .color = INK}, Across::CENTER);
	};
	Vec2 at(60, 820);
	for (int i = 0; i < 6; ++i) {
		Sketch& item = root.make<Sketch>(badge);
		item.set_position(at + Vec2(i * 165, i % 2 * 30));
		// The middle of the 150 by 60 badge, so turning and scaling leave its centre where the
		// position put it.
		item.set_pivot({75, 30});
		// From -0.3 to 0.3 radians in even steps, while the scale goes from 0.7 to 1.2. The first
		// and last badge get nothing else, for comparison with the four between.
		item.set_angle((i - 2.5) * 0.12);
		item.set_scale(0.7 + i * 0.1);
		if (i == 1) item.set_tint(Color(0.6, 0.8, 1));
		if (i == 2) item.set_alpha(0.4);
		// Above 1 on purpose: this tint brightens, where the one on badge 1 can only darken.
		if (i == 3) item.set_tint(Color(1.5, 1.5, 1.5));
		if (i == 4) item.set_clip(Rect(0, 0, 100, 60));
	}
	root.make<Sketch>([](Canvas& c) {
		// Centred on 500 inside a sketch that stands at 40, which makes 540, the middle of the
		// page.
		c.text("QUORVALE ARCADE", {500, 100},
			   {.size = 92, .color = WHITE, .outline = 10, .outline_color = PINK, .shadow_color = PINK, .shadow_size = 40},
			   Across::CENTER);
		c.text("ÄÖÜ éñ ▲ ◀ ● “quotes” & more…", {500, 170}, {.font = &Font::body(500), .size = 38}, Across::CENTER);
	}).set_position({40, 960});
	booth.take("canvas", {1080, 1180});
	// Twice the size both ways, so the proportions stay the same and edges and letters can be
	// compared at a finer scale.
	booth.take("canvas_large", {2160, 2360});
});

}  // namespace
