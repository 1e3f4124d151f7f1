#pragma once

#include "engine/geometry/letters.h"
#include "engine/geometry/texture.h"

#include <string_view>

class Face;

// A typeface as people read it: one face with others behind it, so that arrows, accented names
// and signs that it lacks still show. Fonts live as long as the process. Everything scales
// exactly with the size, which may change every frame. For the main loop only.
class Font {
public:
	static const Font& display();                 // titles, buttons, figures
	static const Font& body(double weight = 500); // prose; 300 to 700, more is held to that
	static const Font& plain(bool bold = false);  // signs in the games' rooms

	double ascent(double size) const;   // above the baseline
	double descent(double size) const;  // below it
	double line_height(double size) const { return ascent(size) + descent(size); }
	// Of the widest line.
	double width(std::string_view text, double size) const;

	// One glyph of a shaped line; lengths are for size 1.
	struct Glyph {
		const Face* face;
		uint32_t index;
		uint32_t at;      // the byte of the text it stands for
		float x, y;       // from the start of the line, y down
		float advance;
	};
	// The text on one endless line (no line ends in it). Kept for the next time; the list is good
	// until thousands of other texts were shaped.
	const std::vector<Glyph>& shape(std::string_view text) const;

	// The letters' edges, y up, from the start of the baseline; curves are cut into pieces of at most
	// `step`, and `spacing` is added behind each letter.
	Contours outlines(std::string_view text, double size, double spacing = 0, double step = 1) const;

	// Where a glyph's distance field lies. There is one for each use: fine, wide, or wide and smooth.
	struct Field {
		TextureRef page;  // null for blanks
		Rect uv;
		Rect box;         // around the glyph's origin, y down, for size 1
		float reach = 0;  // texels, see DrawList
		float texels = 0; // of the field in one unit of size 1
	};
	enum Use { LETTERS, OUTLINES, GLOWS, USES };
	static const Field& field(const Glyph& glyph, Use use);

private:
	std::vector<const Face*> faces_;  // the first that shows a character draws it
	struct Shaped;
	std::unique_ptr<Shaped> shaped_;
	struct Part {
		const Face* face;
		bool leftward;
		size_t from, to;
	};

	explicit Font(std::vector<const Face*> faces);
	~Font() = delete;
	const Face& face_for(char32_t character) const;
	std::vector<Part> parts_of(std::string_view text) const;
};
