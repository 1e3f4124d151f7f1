#pragma once

#include "engine/canvas/font.h"

// How letters look. Lengths are in pixels of the page.
struct TextStyle {
	const Font* font = &Font::display();
	double size = 32;
	Color color = WHITE;
	// A pen of this width drawn along the letters' edges, under them: half of it shows.
	double outline = 0;
	Color outline_color = BLACK;
	// A copy below everything, softly grown by about `shadow_size`; without an offset it is a glow.
	Color shadow_color = CLEAR;
	double shadow_size = 0;
	Vec2 shadow_offset{0, 0};
};

enum class Across { LEFT, CENTER, RIGHT };
enum class Down { TOP, CENTER, BOTTOM };

// How a text is laid out.
struct TextFlow {
	double width = 0;          // 0: as wide as it likes
	bool wrap = false;         // at words; a word is only broken when it is longer than a line
	int most_lines = 0;        // 0: all
	bool ellipsis = false;     // ends what had to be cut, in width or in lines, with "…"
	double line_spacing = 0;   // added between lines; may be negative
};

// A text broken into lines. What it measures is what is drawn.
class TextLayout {
public:
	TextLayout() = default;
	TextLayout(std::string_view text, const Font& font, double size, const TextFlow& flow = {});

	struct Line {
		std::string text;
		double width = 0;
		double baseline = 0;  // from the top of the first line
	};
	const std::vector<Line>& lines() const { return lines_; }  // those that show
	Vec2 size() const { return size_; }
	bool cut() const { return cut_; }
	const Font* font() const { return font_; }
	double font_size() const { return font_size_; }

private:
	const Font* font_ = nullptr;
	double font_size_ = 0;
	std::vector<Line> lines_;
	Vec2 size_{0, 0};
	bool cut_ = false;
};
