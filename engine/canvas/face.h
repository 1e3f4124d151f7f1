#pragma once

#include "engine/canvas/font.h"

#include <map>

struct hb_font_t;
struct FT_FaceRec_;

// One typeface file, at one weight where it has a choice of them. It is opened when it is first
// needed. All lengths are for size 1. For the main loop only.
class Face {
public:
	explicit Face(std::string asset, double weight = 0) : file_(std::move(asset)), weight_(weight) {}
	// One of the machine's own, of those in this file; `bolder` where it stands in for a bold one. Null when it can't be read.
	static std::unique_ptr<Face> in_file(const std::string& path, int number, bool bolder);
	Face(const Face&) = delete;

	double ascent() const;
	double descent() const;
	// Whether it can show a character, be it from a letter and its accent.
	bool shows(char32_t character) const;
	hb_font_t* shaper() const;  // lengths in 1/SHAPER of size 1
	static constexpr double SHAPER = 65536;

	// Edges of a glyph, y up; curves are cut into pieces of about `step`.
	Contours outline(uint32_t glyph, double step) const;
	// Where its signed distance field lies. That is drawn when it is first asked for.
	const Font::Field& field(uint32_t glyph, Font::Use use) const;

private:
	std::string file_;  // an asset, unless it has a number
	double weight_;
	std::optional<int> number_;
	bool bolder_ = false;

	// A texture that many glyphs' fields share (an atlas). Rows of them fill it from the top.
	struct Page {
		TextureRef texture;
		int x = 0, y = 0, row = 0;  // where the next one comes, and the present row's height
	};
	struct Open {
		~Open();
		std::string bytes;
		FT_FaceRec_* face = nullptr;
		hb_font_t* shaper = nullptr;
		std::map<uint32_t, Font::Field> fields[Font::USES];
		Page pages[Font::USES];
	};
	mutable std::unique_ptr<Open> open_;

	bool read() const;
	Open& open() const;
	Contours contours(uint32_t glyph, double step) const;  // as the file has them: they may overlap
	Font::Field keep(const Picture& field, const Rect& box, Font::Use use) const;
	static Rect place(Page& page, const Picture& field);
};
