/*
 * Checks text from the typeface file to the drawn quads: which glyphs a font picks, their order
 * and width, the outlines they are made of, and the distance fields they are drawn from. Shaping
 * gives glyphs with an index and their byte offset in the text; a field gives a place in a page,
 * or none if the glyph does not fit. Most tests go through the same four fonts, since each has to
 * cope with signs, foreign scripts and missing letters. One typeface is set up for the whole
 * process before any test runs, through the environment.
 */
#include "engine/base/files.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/face.h"
#include "engine/canvas/outline.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

Rect around(const std::vector<Vec2>& points) {
	Vec2 low(1e9f), high(-1e9f);
	for (const Vec2& p : points) low = glm::min(low, p), high = glm::max(high, p);
	return {low, high - low};
}

double area(const Contours& contours) {
	double sum = 0;
	for (const auto& contour : contours)
		for (size_t i = 0; i < contour.size(); ++i) {
			const Vec2 &a = contour[i], &b = contour[(i + 1) % contour.size()];
			// Signed area by the shoelace formula: a contour that winds the other way, as a hole
			// does, is taken off. The remainder closes the contour from its last point to its
			// first.
			sum += (double(a.x) * b.y - double(a.y) * b.x) / 2;
		}
	return std::abs(sum);
}

// Filled before main runs, so these fonts are asked for before any test. The pointers rely on a
// font staying where it is.
const std::pair<const char*, const Font*> FONTS[] = {
	{"display", &Font::display()}, {"body", &Font::body()}, {"heavy body", &Font::body(700)}, {"plain", &Font::plain()}};

}  // namespace

TEST(Font, DrawsAsWideAsItMeasures) {
	for (auto [name, font] : FONTS)
		for (const char* text : {"QUORVALE ARCADE", "Hot", "1,234,567", "Tap to play"})
			for (double size : {14.0, 54.0, 200.0}) {
				// Edges come from the exact outlines, corners from the quads that are drawn, which
				// include the margin of the field.
				std::vector<Vec2> edges, corners;
				for (const auto& contour : font->outlines(text, size)) edges.insert(edges.end(), contour.begin(), contour.end());
				DrawList list;
				Canvas(list).text(text, {0, 0}, {.font = font, .size = size});
				for (const DrawList::Vertex& v : list.vertices) corners.push_back(v.position);

				// Letters keep a little room on both sides, and their fields some more.
				Rect ink = around(edges), drawn = around(corners);
				double width = font->width(text, size);
				EXPECT_NEAR(ink.center().x, width / 2, size * 0.06) << name << text;
				EXPECT_NEAR(ink.size.x, width, size * 0.2) << name << text;
				EXPECT_NEAR(drawn.center().x, ink.center().x, size * 0.02) << name << text;
				EXPECT_NEAR(drawn.size.x, ink.size.x, size * 0.25) << name << text;
				// Width grows in step with size: there is no rounding to whole pixels.
				EXPECT_NEAR(width, font->width(text, 1) * size, 1e-6 * size);
			}
}

TEST(Font, ShowsSignsAndForeignNamesInEveryFace) {
	for (auto [name, font] : FONTS)
		for (const char* text : {"▲", "▼", "→", "×", "·", "—", "–", "…", "“", "é", "ć", "Š", "ě", "ß", "Ω", "Ж"}) {
			const auto& glyphs = font->shape(text);
			ASSERT_FALSE(glyphs.empty()) << name << text;
			for (const Font::Glyph& glyph : glyphs) {
				EXPECT_NE(glyph.index, 0u) << name << text;  // 0 is the box for what is missing
				EXPECT_TRUE(Font::field(glyph, Font::LETTERS).page) << name << text;
			}
			EXPECT_GT(font->width(text, 100), 10) << name << text;
		}
}

// Names run their own way, whether or not one face has all of them; what stands around them runs ours.
TEST(Font, ScriptsRunTheirOwnWayWithinALine) {
	using Order = std::vector<uint32_t>;
	// Lists the byte offset of each glyph from left to right. In the first row Ж takes bytes 0 and
	// 1, and the name starts at 4 with two bytes a letter, so it is seen as 8, 6, 4 while the 12
	// after it keeps its order. In the third row the brackets stay ours and just the name turns.
	const std::pair<const char*, Order> rows[] = {
		{"Жa דוד 12", {0, 2, 3, 8, 6, 4, 10, 11, 12}},
		{"דוד 1,2 דן", {13, 11, 10, 7, 8, 9, 6, 4, 2, 0}},  // numbers within a name stay as they are
		{"(דן): a", {0, 3, 1, 5, 6, 7, 8}},
		{"דן…", {4, 2, 0}},
	};
	for (auto [name, font] : FONTS)
		for (const auto& [text, order] : rows) {
			Order seen;
			for (const Font::Glyph& glyph : font->shape(text)) seen.push_back(glyph.at);
			EXPECT_EQ(seen, order) << name << text;
		}
}

// Read when the first letter is missing. Compilers name this file from the build folder, where the assets are.
const std::filesystem::path HERE = std::filesystem::path(Files::asset_path("")) / __FILE__;
// The constant is there to run setenv before main. The last argument replaces a value that is
// already set, and the path is copied because replace_filename changes it in place.
const int MACHINE = setenv("FONTCONFIG_FILE", std::filesystem::path(HERE).replace_filename("machine.conf").c_str(), 1);

// The library that finds the machine's typefaces keeps something of its settings for good.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }

// On a machine whose only typeface has ornaments that ours lack.
TEST(Font, TakesWhatItLacksFromTheMachine) {
	// A code point from Unicode's private use area, which has no standard letter to fall back on.
	const char* const ORNAMENT = "\uE100";
	for (const Font* font : {&Font::plain(), &Font::body()}) {
		const Font::Glyph glyph = font->shape(ORNAMENT).at(0);
		EXPECT_NE(glyph.index, 0u);
		EXPECT_TRUE(Font::field(glyph, Font::LETTERS).page);
	}
	// Index 0 shows that the machine's typeface is not taken to have everything.
	EXPECT_EQ(Font::plain().shape("龍").at(0).index, 0u);
}

TEST(Face, StandsInForABolderOne) {
	const std::string file = Files::asset_path("assets/ui/DejaVuSans.ttf");
	const uint32_t letter = Font::plain().shape("O")[0].index;
	const Contours plain = Face::in_file(file, 0, false)->outline(letter, 0.01), bolder = Face::in_file(file, 0, true)->outline(letter, 0.01);
	EXPECT_GT(area(bolder), area(plain) * 1.2);
	// The strokes must grow evenly to all sides, or bold letters would sit off their place.
	EXPECT_NEAR(glm::distance(around(bolder[0]).center(), around(plain[0]).center()), 0, 0.002);
}

TEST(Font, WhatNoFaceHasIsOneBox) {
	// Joined or combined characters count as one box: the family of three is a single one, while
	// two separate characters give two. The tab and the control character add none.
	for (auto [name, font] : FONTS)
		for (auto [text, glyphs] : {std::pair("👨\u200D👩\u200D👧", 1), {"👍🏽", 1}, {"李龍", 2}, {"o\u0338", 1}, {"a\tb\x01", 2}}) {
			const auto& shaped = font->shape(text);
			// The plain font may draw the combining stroke as a glyph of its own, so it is allowed
			// one more.
			EXPECT_LE(std::ssize(shaped), glyphs + (font == &Font::plain() && text[0] == 'o')) << name << text;
			EXPECT_GE(std::ssize(shaped), glyphs) << name << text;
		}
}

TEST(Font, JoinersAndNoBreakSpacesDrawNothing) {
	for (auto [name, font] : FONTS) {
		// U+2060 has no width at all, whereas U+00A0 is as wide as a common space.
		EXPECT_DOUBLE_EQ(font->width("5\u2060%", 40), font->width("5%", 40)) << name;
		EXPECT_DOUBLE_EQ(font->width("5\u00A0%", 40), font->width("5 %", 40)) << name;
		DrawList list;
		Canvas(list).text("\u2060\u00A0 ", {0, 0}, {.font = font});
		EXPECT_TRUE(list.empty()) << name;
	}
}

TEST(Font, BodyWeightsAreMadeOnceAndHeldToTheirRange) {
	// 800 is held to 700 and must give the very same object, not an equal one.
	EXPECT_EQ(&Font::body(800), &Font::body(700));
	EXPECT_NE(&Font::body(600), &Font::body(500));
	double last = 0;
	for (double weight : {300, 500, 560, 700}) {
		double ink = area(Font::body(weight).outlines("lI", 100, 0, 1));
		// Strict, so a weight that was rounded to its lighter neighbour would fail.
		EXPECT_GT(ink, last) << weight;
		last = ink;
	}
}

// Variable typefaces build a letter from parts that lie over each other.
TEST(Outline, PartsThatOverlapBecomeOne) {
	EXPECT_EQ(Font::body().outlines("t", 100).size(), 1u);
	// The 8 has its outer edge and two holes.
	EXPECT_EQ(Font::body().outlines("8", 100).size(), 3u);

	auto square = [](float x, float y, float size) { return std::vector<Vec2>{{x, y}, {x + size, y}, {x + size, y + size}, {x, y + size}}; };
	struct Row {
		Contours parts;
		size_t edges;
		double area;
	};
	// The first pair shares 5 x 5, so 200 - 25 leaves 175; the last shares 6 x 10, which leaves
	// 140. Squares that stand apart keep two edges.
	for (const Row& row : {Row{{square(0, 0, 10), square(5, 5, 10)}, 1, 175}, Row{{square(0, 0, 10), square(20, 0, 10)}, 2, 200},
	                       Row{{square(0, 0, 10), square(4, 0, 10)}, 1, 140}}) {
		Contours merged = Outline::merged(row.parts);
		EXPECT_EQ(merged.size(), row.edges);
		EXPECT_NEAR(area(merged), row.area, 0.01);
	}
}

TEST(Outline, FieldsTellTheDistanceToTheEdge) {
	Picture field = Outline::distances({{{10, 10}, {30, 10}, {30, 30}, {10, 30}}}, 40, 40, 8);
	// Pixels are measured at their centres: 20, 12 means y = 12.5, which is 2.5 inside the edge at
	// 10. Off a corner the distance runs aslant: 7, 6 is 2.5 and 3.5 away, so about 4.3. Beyond 8
	// the value stays at its limit. The range from -8 to 8 is spread over one byte, so a step is
	// about 0.06 and rounding stays within 0.05.
	for (auto [x, y, inside] : {std::tuple(20, 12, 2.5), {20, 10, 0.5}, {20, 9, -0.5}, {33, 20, -3.5}, {20, 20, 8.0}, {2, 2, -8.0}, {7, 6, -4.3}})
		EXPECT_NEAR((*field.at(x, y) / 255.0 - 0.5) * 2 * 8, inside, 0.05) << x << " " << y;
}

// Letters far larger than their size, as a damaged file may say, have no place in a page of glyphs.
TEST(Face, LeavesOutLettersThatNoPageCanHold) {
	std::string bytes = *Files::read_asset("assets/ui/Bungee-Regular.ttf");
	// A table's entry has four bytes of name, four of checksum and then its offset, highest byte
	// first. The highest byte is passed over, which is right for files under 16 MB.
	const size_t entry = bytes.find("head"), head = static_cast<uint8_t>(bytes[entry + 9]) << 16 |
	             static_cast<uint8_t>(bytes[entry + 10]) << 8 | static_cast<uint8_t>(bytes[entry + 11]);
	bytes[head + 18] = 0;  // of the units that make size 1, only 16 are left
	bytes[head + 19] = 16;
	UserFolder folder;
	ASSERT_TRUE(Files::write_whole("broken.ttf", bytes));
	Face broken(Files::user_path("broken.ttf")), whole("assets/ui/Bungee-Regular.ttf");
	const uint32_t glyph = Font::display().shape("W")[0].index;
	for (Font::Use use : {Font::LETTERS, Font::OUTLINES}) {
		// The whole typeface has a place for the same glyph, so a missing page below is due to the
		// changed units.
		EXPECT_TRUE(whole.field(glyph, use).page);
		EXPECT_FALSE(broken.field(glyph, use).page);
	}
}
