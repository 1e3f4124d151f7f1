#include "engine/canvas/font.h"

#include "engine/base/text.h"
#include "engine/canvas/face.h"

#include <hb.h>

#include <map>
#include <unordered_map>

namespace {

const Face& bungee() {
	static const Face& face = *new Face("assets/ui/Bungee-Regular.ttf");
	return face;
}
const Face& dejavu(bool bold) {
	static const Face& regular = *new Face("assets/ui/DejaVuSans.ttf");
	static const Face& heavy = *new Face("assets/ui/DejaVuSans-Bold.ttf");
	return bold ? heavy : regular;
}

// Draws nothing of its own or belongs to the letter before it.
bool clings(char32_t c) {
	switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), c)) {
		case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
		case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
		case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
		case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
		case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK: return true;
		default: return false;
	}
}
// Whether it runs from right to left, as the letter before it did if it belongs to no script.
bool runs_leftward(char32_t c, bool before) {
	hb_unicode_funcs_t* about = hb_unicode_funcs_get_default();
	const hb_script_t script = hb_unicode_script(about, c);
	const bool any = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED;
	if (any && hb_unicode_general_category(about, c) != HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER) return before;
	return hb_script_get_horizontal_direction(script) == HB_DIRECTION_RTL;
}
bool is_arrow_or_shape(char32_t c) { return c >= 0x2190 && c < 0x2C00; }

}  // namespace

// Texts that were shaped before. Those not asked for while thousands of others were are let go.
struct Font::Shaped {
	using Known = std::unordered_map<std::string, std::vector<Glyph>>;
	Known fresh, older;
};

Font::Font(std::vector<const Face*> faces) : faces_(std::move(faces)), shaped_(std::make_unique<Shaped>()) {}

const Font& Font::display() {
	static const Font& font = *new Font({&bungee(), &dejavu(true)});
	return font;
}

const Font& Font::body(double weight) {
	static auto& made = *new std::map<int, const Font*>;
	int held = static_cast<int>(rounded(clamped(weight, 300, 700)));
	const Font*& font = made[held];
	if (!font)
		font = new Font({new Face("assets/ui/Fredoka.woff2", held), new Face("assets/ui/Fredoka-more.woff2", held), &dejavu(held >= 600)});
	return *font;
}

const Font& Font::plain(bool bold) {
	static const Font &regular = *new Font({&dejavu(false)}), &heavy = *new Font({&dejavu(true)});
	return bold ? heavy : regular;
}

double Font::ascent(double size) const { return faces_[0]->ascent() * size; }
double Font::descent(double size) const { return faces_[0]->descent() * size; }

double Font::width(std::string_view text, double size) const {
	double widest = 0;
	for (size_t from = 0; from <= text.size();) {
		size_t to = std::min(text.find('\n', from), text.size());
		double width = 0;
		for (const Glyph& glyph : shape(text.substr(from, to - from))) width += glyph.advance;
		widest = std::max(widest, width);
		from = to + 1;
	}
	return widest * size;
}

const Face& Font::face_for(char32_t c) const {
	if (faces_[0]->shows(c)) return *faces_[0];
	if (is_arrow_or_shape(c) && bungee().shows(c)) return bungee();
	for (const Face* face : faces_)
		if (face->shows(c)) return *face;
	return *faces_[0];
}

std::vector<Font::Part> Font::parts_of(std::string_view text) const {
	std::vector<Part> parts;
	size_t blanks = 0;  // how many bytes of them end the last part
	for (size_t at = 0; at < text.size();) {
		size_t from = at;
		char32_t c = Text::next_character(text, at);
		bool blank = c == ' ' || c == 0xA0;
		const Face* face = !parts.empty() && (blank || clings(c)) ? parts.back().face : &face_for(c);
		const bool leftward = runs_leftward(c, !parts.empty() && parts.back().leftward);
		auto goes_on = [&] { return !parts.empty() && parts.back().face == face && parts.back().leftward == leftward; };
		if (!goes_on()) {
			// Blanks between two parts are the first face's own.
			if (!parts.empty() && blanks && (parts.back().face != faces_[0] || parts.back().leftward)) {
				parts.back().to = from - blanks;
				parts.push_back({faces_[0], false, from - blanks, from});
			}
			if (!goes_on()) parts.push_back({face, leftward, from, at});
		}
		parts.back().to = at;
		blanks = blank ? blanks + at - from : 0;
	}
	return parts;
}

const std::vector<Font::Glyph>& Font::shape(std::string_view text) const {
	auto& [fresh, older] = *shaped_;
	std::string key(text);
	if (auto at = fresh.find(key); at != fresh.end()) return at->second;
	if (fresh.size() >= 4000) older = std::exchange(fresh, {});
	if (auto known = older.extract(key)) return fresh.insert(std::move(known)).position->second;

	std::vector<Glyph>& glyphs = fresh[key];
	double x = 0;
	hb_buffer_t* buffer = hb_buffer_create();
	for (const Part& part : parts_of(text)) {
		hb_buffer_clear_contents(buffer);
		hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(part.from), static_cast<int>(part.to - part.from));
		hb_buffer_guess_segment_properties(buffer);
		hb_buffer_set_flags(buffer, HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
		hb_shape(part.face->shaper(), buffer, nullptr, 0);
		unsigned count = 0;
		const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
		const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
		for (unsigned i = 0; i < count; ++i) {
			// A letter that no face has is one box, without its accents and what only steers it.
			if (size_t at = infos[i].cluster; !infos[i].codepoint)
				if ((!glyphs.empty() && glyphs.back().at == at) || clings(Text::next_character(text, at))) continue;
			double advance = places[i].x_advance / Face::SHAPER;
			glyphs.push_back({part.face, infos[i].codepoint, infos[i].cluster, static_cast<float>(x + places[i].x_offset / Face::SHAPER),
			                  static_cast<float>(-places[i].y_offset / Face::SHAPER), static_cast<float>(advance)});
			x += advance;
		}
	}
	hb_buffer_destroy(buffer);
	return glyphs;
}

Contours Font::outlines(std::string_view text, double size, double spacing, double step) const {
	Contours all;
	double moved = 0;
	for (const Glyph& glyph : shape(text)) {
		Vec2 at(glyph.x * size + moved, -glyph.y * size);
		for (auto& contour : glyph.face->outline(glyph.index, step / size)) {
			for (Vec2& p : contour) p = p * size + at;
			all.push_back(std::move(contour));
		}
		moved += spacing;
	}
	return all;
}

const Font::Field& Font::field(const Glyph& glyph, Use use) { return glyph.face->field(glyph.index, use); }
