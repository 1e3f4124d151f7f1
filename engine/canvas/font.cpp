#include "engine/canvas/font.h"

#include "engine/base/text.h"
#include "engine/canvas/face.h"
#include "engine/canvas/machine_faces.h"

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
bool is_blank(char32_t c) { return c == ' ' || c == 0xA0; }

enum Way { RIGHTWARD, LEFTWARD, NUMBER, EITHER };
Way way_of(char32_t c) {
	hb_unicode_funcs_t* about = hb_unicode_funcs_get_default();
	if (hb_unicode_general_category(about, c) == HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER) return NUMBER;
	const hb_script_t script = hb_unicode_script(about, c);
	if (script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED) return EITHER;
	return hb_script_get_horizontal_direction(script) == HB_DIRECTION_RTL ? LEFTWARD : RIGHTWARD;
}

// 0 where a line runs to the right, 1 where it runs to the left, 2 for numbers within that. Signs, blanks and numbers
// run to the left only between letters that do: names stand in sentences of ours, and what follows them is ours again.
std::vector<int> levels_of(const std::vector<char32_t>& line) {
	constexpr size_t NONE = SIZE_MAX;
	std::vector<int> levels(line.size());
	size_t last = NONE;  // letter that ran to the left
	for (size_t i = 0; i < line.size(); ++i) {
		const Way way = way_of(line[i]);
		if (way == RIGHTWARD) last = NONE;
		if (i > 0 && way == EITHER && (clings(line[i]) || line[i] == U'…')) levels[i] = levels[i - 1];
		if (way != LEFTWARD) continue;
		for (size_t between = last == NONE ? i : last + 1; between < i; ++between) {
			const auto is_figure = [&](size_t at) { return way_of(line[at]) == NUMBER; };
			const bool joins = !is_blank(line[between]) && is_figure(between - 1) && is_figure(between + 1);  // a comma or a colon
			levels[between] = is_figure(between) || joins ? 2 : 1;
		}
		levels[i] = 1;
		last = i;
	}
	return levels;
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
	const Face* other = MachineFaces::showing(c, faces_.back() == &dejavu(true));
	return other ? *other : *faces_[0];
}

std::vector<Font::Part> Font::parts_of(std::string_view text) const {
	std::vector<char32_t> line;
	std::vector<size_t> from;
	for (size_t at = 0; at < text.size();) {
		from.push_back(at);
		line.push_back(Text::next_character(text, at));
	}
	from.push_back(text.size());

	std::vector<const Face*> faces(line.size());
	for (size_t i = 0; i < line.size(); ++i) faces[i] = i > 0 && clings(line[i]) ? faces[i - 1] : is_blank(line[i]) ? nullptr : &face_for(line[i]);
	// Blanks between two faces are the first face's own.
	for (size_t i = 0; i < line.size(); ++i) {
		if (faces[i]) continue;
		const size_t end = std::find_if(faces.begin() + i, faces.end(), [](const Face* face) { return face; }) - faces.begin();
		const Face* before = i > 0 ? faces[i - 1] : faces_[0];
		std::fill(faces.begin() + i, faces.begin() + end, end == line.size() || faces[end] == before ? before : faces_[0]);
	}

	const std::vector<int> levels = levels_of(line);
	std::vector<Part> parts;
	std::vector<int> depths;  // of the parts
	for (size_t i = 0; i < line.size(); ++i) {
		if (parts.empty() || parts.back().face != faces[i] || depths.back() != levels[i]) {
			parts.push_back({faces[i], levels[i] == 1, from[i], 0});
			depths.push_back(levels[i]);
		}
		parts.back().to = from[i + 1];
	}
	// From left to right: what runs to the left is turned around, and the numbers in it back again.
	for (int level : {1, 2})
		for (size_t at = 0, end; at < parts.size(); at = end + 1) {
			for (end = at; end < parts.size() && depths[end] >= level;) ++end;
			std::reverse(parts.begin() + at, parts.begin() + end);
			std::reverse(depths.begin() + at, depths.begin() + end);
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
		hb_buffer_set_direction(buffer, part.leftward ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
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
