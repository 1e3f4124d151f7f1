/*
 * Lays text out in one font at one size and checks where lines break, what is cut off and how
 * large the result is. Room is mostly given as the measured width of a sample text, so the
 * expectations don't depend on the font's actual numbers. Wrapping, the limit on lines and the
 * ellipsis are separate choices in the flow, and the rows try them alone and together.
 */
#include "engine/canvas/text.h"

#include <gmock/gmock.h>

using testing::ElementsAreArray;

namespace {
const Font& FONT = Font::body();
constexpr double SIZE = 40;

std::vector<std::string> lines_of(std::string_view text, const TextFlow& flow) {
	TextLayout laid(text, FONT, SIZE, flow);
	std::vector<std::string> lines;
	for (const auto& line : laid.lines()) lines.push_back(line.text);
	return lines;
}
}  // namespace

TEST(TextLayout, BreaksBetweenWordsAndOnlyThere) {
	struct Row {
		const char *text, *as_wide_as;
		std::vector<std::string> lines;
	};
	// A word wider than the room is split inside, as "unbeliev" and "able". A hyphen allows a
	// break after it within a word, but one that starts a number stays with it: "-5". U+00A0 and
	// U+2060 forbid the break. Blanks at the end are dropped, those in front stay, and empty text
	// still has one line.
	for (const Row& row : std::vector<Row>{
			 {"Drop a coin now", "Drop a coin", {"Drop a coin", "now"}},
			 {"Drop a coin now", "Drop a", {"Drop a", "coin", "now"}},
			 {"ONE\nTWO\n", "ONE TWO", {"ONE", "TWO", ""}},
			 {"", "a", {""}},
			 {"  two  blanks  ", "  two  blanks", {"  two  blanks"}},
			 {"so unbelievable it is", "unbeliev", {"so", "unbeliev", "able it is"}},
			 {"a well-known word", "a well-", {"a well-", "known", "word"}},
			 {"from -5 to 4–10", "from -", {"from", "-5 to", "4–10"}},
			 {"just 5\u00A0coins", "just 5 coi", {"just", "5\u00A0coins"}},
			 {"just well-\u2060known", "just well-kno", {"just", "well-\u2060known"}},
		 })
		EXPECT_THAT(lines_of(row.text, {.width = FONT.width(row.as_wide_as, SIZE), .wrap = true}), ElementsAreArray(row.lines)) << row.text;
}

TEST(TextLayout, CutsWhatIsTooMuchWithAnEllipsis) {
	// The ellipsis is part of the measured room, so "Drop a coin…" just fits.
	double width = FONT.width("Drop a coin…", SIZE);
	struct Row {
		const char* text;
		TextFlow flow;
		std::vector<std::string> lines;
		bool cut;
	};
	// Without wrapping or an ellipsis the line keeps its whole text though it is too wide, and
	// still counts as cut.
	for (const Row& row : std::vector<Row>{
			 {"Drop a coin or two", {.width = width, .ellipsis = true}, {"Drop a coin…"}, true},
			 {"Drop a coin", {.width = width, .ellipsis = true}, {"Drop a coin"}, false},
			 {"Drop a coin or two", {.width = width}, {"Drop a coin or two"}, true},
			 {"Drop a coin and drop a coin or two", {.width = width, .wrap = true, .most_lines = 2, .ellipsis = true}, {"Drop a coin", "and drop a…"}, true},
			 {"Drop a coin and two", {.width = width, .wrap = true, .most_lines = 2, .ellipsis = true}, {"Drop a coin", "and two"}, false},
			 {"ONE\nTWO\nTHREE", {.most_lines = 2}, {"ONE", "TWO"}, true},
		 }) {
		EXPECT_THAT(lines_of(row.text, row.flow), ElementsAreArray(row.lines)) << row.text;
		EXPECT_EQ(TextLayout(row.text, FONT, SIZE, row.flow).cut(), row.cut) << row.text;
	}
}

TEST(TextLayout, NoLineIsWiderThanItsRoom) {
	const char* text = "Fifty-one pigeons took the pier by surprise, and WAVE after wave of AVIATORS followed: “To Yvonne!”";
	for (double width = 60; width < 1500; width += 13) {
		TextLayout laid(text, FONT, SIZE, {.width = width, .wrap = true});
		for (const auto& line : laid.lines()) {
			EXPECT_LE(line.width, width + 0.01) << line.text;
			// The width must be that of the line measured alone, with nothing left over from the
			// words it was parted from.
			EXPECT_DOUBLE_EQ(line.width, FONT.width(line.text, SIZE));
		}
		EXPECT_LE(laid.size().x, width + 0.01);
		EXPECT_NEAR(laid.size().y, laid.lines().size() * FONT.line_height(SIZE), 0.01);
	}
}

TEST(TextLayout, LineSpacingMayPullLinesTogether) {
	for (double spacing : {-6.0, 0.0, 10.0}) {
		TextLayout laid("ONE\nTWO\nTHREE", FONT, SIZE, {.line_spacing = spacing});
		// Three lines have two gaps: a spacing of -6 takes 12 off the height.
		EXPECT_NEAR(laid.size().y, 3 * FONT.line_height(SIZE) + 2 * spacing, 0.01);
		EXPECT_NEAR(laid.lines()[1].baseline - laid.lines()[0].baseline, FONT.line_height(SIZE) + spacing, 0.01);
	}
}
