/*
 * Draws shapes, boxes, pictures and text through a canvas into a list of triangles and checks that
 * list, with no screen involved. The canvas appends vertices, indices and batches to the list it
 * was given, so each case takes a fresh list. Areas are worked out by geometry and compared with
 * the sum over the triangles, weighted by alpha, while other tests look at extents, texture
 * coordinates or batches. Batches matter because their order is the order of drawing, from the
 * bottom up.
 */
#include "engine/canvas/canvas.h"

#include <gtest/gtest.h>

namespace {

// What a list covers: its triangles by their alpha. Soft edges take away as much as they add.
double cover(const DrawList& list) {
	double sum = 0;
	for (size_t i = 0; i < list.indices.size(); i += 3) {
		const auto &a = list.vertices[list.indices[i]], &b = list.vertices[list.indices[i + 1]], &c = list.vertices[list.indices[i + 2]];
		Vec2 ab = b.position - a.position, ac = c.position - a.position;
		// Half the cross product is the triangle's area, whichever way it winds. Alpha runs evenly
		// between corners, so their mean is right for the whole triangle: corners of 1, 1 and 0
		// count for two thirds.
		sum += std::abs(double(ab.x) * ac.y - double(ab.y) * ac.x) / 2 * (a.color.a + b.color.a + c.color.a) / 3;
	}
	return sum;
}

Rect extent(const DrawList& list) {
	// Starts inside out so that the first vertex sets both corners. An empty list would give a
	// huge negative size.
	Vec2 low(1e9f), high(-1e9f);
	for (const auto& v : list.vertices) low = glm::min(low, v.position), high = glm::max(high, v.position);
	return {low, high - low};
}

TextureRef texture(int width, int height) { return std::make_shared<Texture>(Picture(width, height)); }

}  // namespace

TEST(Canvas, EveryShapeCoversItsArea) {
	// The L is 60 x 20 plus 20 x 40, which makes 2000.
	const std::vector<Vec2> l_shape{{0, 0}, {60, 0}, {60, 20}, {20, 20}, {20, 60}, {0, 60}}, triangle{{0, 0}, {60, 0}, {0, 60}};
	BoxStyle lip{.fill = WHITE, .border = {3, 3, 3, 10}, .border_color = WHITE, .radius = 20};
	// What rounding takes from the four corners: a square of side 40 less its circle, about 343.
	const double corners = (4 - PI) * 20 * 20;
	struct Row {
		const char* name;
		std::function<void(Canvas&)> draw;
		double area;
	};
	// Expected areas follow from the shape. The outline lies inside its rectangle, so 4 pixels on
	// each side leave a hole of 72 x 42. The line from 0, 0 to 60, 80 is 100 long; at a width of
	// 0.3 it must still add up to 30 rather than vanish. The early gradient is full for 0.2 and
	// fades over 0.4, so it averages 0.4. The scale of 3 and -1 makes 400 into 1200, and a radius
	// of 90 is cut to half the height, 20.
	for (const Row& row : std::vector<Row>{
			 {"rect", [](Canvas& c) { c.rect({10, 10, 80, 50}, WHITE); }, 4000},
			 {"faint rect", [](Canvas& c) { c.rect({10, 10, 80, 50}, WHITE.with_alpha(0.5)); }, 2000},
			 {"sliver of a bar", [](Canvas& c) { c.rect({10, 10, 0.4, 50}, WHITE); }, 20},
			 {"no rect", [](Canvas& c) { c.rect({10, 10, -5, 50}, WHITE); }, 0},
			 {"outline", [](Canvas& c) { c.outline({10, 10, 80, 50}, WHITE, 4); }, 4000 - 72 * 42},
			 {"line", [](Canvas& c) { c.line({0, 0}, {60, 80}, WHITE, 6); }, 600},
			 {"hairline", [](Canvas& c) { c.line({0, 0}, {60, 80}, WHITE, 0.3); }, 30},
			 {"polyline", [](Canvas& c) { c.polyline(std::vector<Vec2>{{0, 0}, {100, 0}, {100, 100}}, WHITE, 4); }, 800},
			 {"circle", [](Canvas& c) { c.circle({50, 50}, 40, WHITE); }, PI * 1600},
			 {"speck", [](Canvas& c) { c.circle({50, 50}, 0.2, WHITE); }, PI * 0.04},
			 {"ellipse", [](Canvas& c) { c.ellipse({50, 50}, {40, 10}, WHITE); }, PI * 400},
			 {"ring", [](Canvas& c) { c.ring({50, 50}, 40, WHITE, 6); }, TAU * 40 * 6},
			 {"arc", [](Canvas& c) { c.arc({50, 50}, 40, 1, 2.5, WHITE, 6); }, 1.5 * 40 * 6},
			 {"backward arc", [](Canvas& c) { c.arc({50, 50}, 40, 1, -0.5, WHITE, 6); }, 1.5 * 40 * 6},
			 {"concave polygon", [&](Canvas& c) { c.polygon(l_shape, WHITE); }, 2000},
			 {"corners that fade", [&](Canvas& c) { c.polygon(triangle, std::vector<Color>{WHITE, WHITE, CLEAR}); }, 1800 * 2 / 3.0},
			 {"turned gradient", [](Canvas& c) { c.gradient({0, 0, 100, 100}, std::vector<Canvas::Stop>{{0, WHITE}, {1, CLEAR}}, {0, 0}, {1, 1}); }, 5000},
			 {"gradient that ends early", [](Canvas& c) { c.gradient({0, 0, 100, 100}, std::vector<Canvas::Stop>{{0.2, WHITE}, {0.6, CLEAR}}); }, 4000},
			 {"grown by a transform", [](Canvas& c) { c.push(Transform2D::of({9, 9}, 0.3, {3, -1})); c.rect({0, 0, 20, 20}, WHITE); c.pop(); }, 1200},
			 {"box", [&](Canvas& c) { c.box({.fill = WHITE, .radius = 20}, {0, 0, 200, 100}); }, 20000 - corners},
			 {"box rounder than it is high", [&](Canvas& c) { c.box({.fill = WHITE, .radius = 90}, {0, 0, 200, 40}); }, 160 * 40 + PI * 400},
			 {"box without room", [&](Canvas& c) { c.box({.fill = WHITE, .shadow_color = WHITE, .shadow_size = 9}, {0, 0, 0, 40}); }, 0},
			 {"border alone", [&](Canvas& c) { BoxStyle b = lip; b.fill = CLEAR; b.radius = 0; c.box(b, {0, 0, 200, 100}); }, 20000 - 194 * 87},
		 }) {
		DrawList list;
		Canvas canvas(list);
		row.draw(canvas);
		// The share of 1% leaves room for curves made of straight pieces; the fixed 1.5 lets rows
		// that expect 0 or a speck pass.
		EXPECT_NEAR(cover(list), row.area, row.area * 0.01 + 1.5) << row.name;
	}
}

TEST(Canvas, BordersAndOutlinesStayInside) {
	const Rect r(10, 10, 80, 50);
	for (double width : {1.0, 3.0, 12.0}) {
		DrawList list;
		Canvas canvas(list);
		canvas.outline(r, WHITE, width);
		canvas.box({.fill = WHITE, .border = width, .border_color = WHITE, .radius = 14}, r);
		// Both shapes share one list, so this is the extent of the two together. It must not grow
		// with the border's width.
		EXPECT_NEAR(extent(list).size.x, 81, 0.3) << width;  // half a pixel of soft edge
		EXPECT_NEAR(extent(list).size.y, 51, 0.3) << width;
	}
}

TEST(Canvas, GlossIsLightAtTheTopAndDarkAtTheFootHoweverTheBoxIsPlaced) {
	DrawList list;
	Canvas canvas(list);
	canvas.push(Transform2D::of({0, 0}, PI));  // on its head: the foot is up
	canvas.box({.fill = Color(0.5, 0.5, 0.5), .gloss = 0.2, .radius = 10}, {0, 0, 100, 80});
	// The half turn sends y to -y, so the page runs from 0 at the box's own top to -80 at its
	// foot. Halfway, at -40, the grey is the plain 0.5, and the gloss of 0.2 is the whole span
	// from 0.6 to 0.4.
	for (const DrawList::Vertex& v : list.vertices) EXPECT_NEAR(v.color.r, lerp(0.6, 0.4, -v.position.y / 80.0), 0.003);
}

TEST(Canvas, PicturesTakeTheirPartMirroredByANegativeWidth) {
	// The part is the right half of the sheet, so its own left edge lies at 0.5 across.
	TextureRef sheet = texture(100, 50), part = std::make_shared<Texture>(sheet, Rect(50, 0, 50, 50));
	struct Row {
		TextureRef texture;
		Rect to, from, uv;  // uv at the left top and right bottom of what is seen
	};
	// In the last row, 25 to 50 within the part is 75 to 100 on the sheet, or 0.75 to 1. Mirrored,
	// it starts at 1 and runs back by 0.25.
	for (const Row& row : {Row{sheet, {0, 0, 10, 10}, {0, 0, 100, 50}, {0, 0, 1, 1}}, Row{sheet, {0, 0, -10, 10}, {0, 0, 100, 50}, {1, 0, -1, 1}},
	                       Row{part, {0, 0, 10, 10}, {0, 0, 50, 50}, {0.5, 0, 0.5, 1}}, Row{part, {0, 0, -10, 10}, {25, 25, 25, 25}, {1, 0.5, -0.25, 0.5}}}) {
		DrawList list;
		Canvas(list).picture(row.texture, row.to, row.from);
		ASSERT_EQ(list.vertices.size(), 4u);
		// The batch names the whole sheet even for a part, so parts of one sheet do not need a
		// texture each.
		EXPECT_EQ(list.batches[0].texture, sheet);
		// A negative width mirrors the picture but does not move it to the left.
		EXPECT_EQ(extent(list), Rect(0, 0, 10, 10));
		EXPECT_EQ(list.vertices[0].uv, row.uv.position);
		EXPECT_EQ(list.vertices[2].uv, row.uv.end());
	}
	DrawList none;
	Canvas(none).picture(nullptr, {0, 0, 10, 10});
	EXPECT_TRUE(none.empty());
}

TEST(Canvas, NinePatchesKeepTheirCornersAndSkipWhatHasNoRoom) {
	// Margins of 25 at a scale of 0.8 make corners of 20. At 40 the corners fill the side and the
	// middle patches drop out; at 10 the corners still keep their 20.
	for (auto [size, patches] : {std::pair(100, 9), {40, 4}, {10, 4}}) {
		DrawList list;
		Canvas(list).nine_patch(texture(64, 64), Rect(0, 0, size, size), 25, 0.8);
		EXPECT_EQ(list.vertices.size(), patches * 4u) << size;
		EXPECT_EQ(list.vertices[2].position, Vec2(20, 20)) << size;
	}
}

// The drawing side pays by the batch.
TEST(Canvas, ThingsDrawnAlikeShareABatch) {
	DrawList list;
	Canvas canvas(list);
	for (int i = 0; i < 100; ++i) canvas.circle({i, i}, 5, WHITE);
	canvas.text("SCORE 12", {0, 0}, {});
	canvas.text("BEST 34", {0, 50}, {});
	// One batch for the hundred circles and one for both texts. A new blend opens another, even
	// though the circle is like those before.
	EXPECT_EQ(list.batches.size(), 2u);
	canvas.set_blend(Material::ADD);
	canvas.circle({0, 0}, 5, WHITE);
	EXPECT_EQ(list.batches.size(), 3u);
	uint32_t next = 0;
	for (const DrawList::Batch& batch : list.batches) {
		// Batches follow one another without gap or overlap: each starts at the sum of the counts
		// before it.
		EXPECT_EQ(batch.first, next);
		next += batch.count;
	}
	EXPECT_EQ(next, list.indices.size());
}

TEST(Canvas, OutlinesAndGlowsLieUnderTheLettersAndReachAround) {
	DrawList list;
	Canvas(list).text("GO", {0, 0}, {.size = 60, .outline = 12, .shadow_color = WHITE, .shadow_size = 10});
	ASSERT_EQ(list.batches.size(), 3u);
	const auto &glow = list.batches[0], &outline = list.batches[1], &letters = list.batches[2];
	// Turns pixels at size 60 into texels of the glyph's field, which has its own resolution for
	// each use.
	auto texels = [](double pixels, Font::Use use) { return pixels / 60 * Font::field(Font::display().shape("G")[0], use).texels; };
	// An outline of 12 is centred on the letter's edge, so 6 of it reaches outside. The glow
	// starts from there and fades over 10 more.
	EXPECT_NEAR(outline.spread, texels(6, Font::OUTLINES), 0.01);
	EXPECT_EQ(outline.soft, 0);
	EXPECT_NEAR(glow.spread, texels(6, Font::GLOWS), 0.01);
	EXPECT_GE(glow.soft, texels(10, Font::GLOWS));
	// Past its reach the field has no distances left to tell, and a wider glow would be cut off.
	EXPECT_LE(glow.spread + glow.soft, glow.reach);
	EXPECT_EQ(letters.spread + letters.soft, 0);
}
