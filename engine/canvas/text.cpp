#include "engine/canvas/text.h"

#include "engine/base/text.h"

namespace {

constexpr std::string_view ELLIPSIS = "…", WORD_JOINER = "\u2060";
// Sizes are worked out in doubles from 32-bit advances; a text exactly as wide as its line fits.
constexpr double SLACK = 1e-3;

bool starts_character(std::string_view text, size_t at) { return at >= text.size() || Text::starts_character(text[at]); }

std::string_view without_blanks_behind(std::string_view text) {
	while (text.ends_with(' ')) text.remove_suffix(1);
	return text;
}

// One line end to the next, broken into lines that fit.
class Paragraph {
public:
	Paragraph(std::string_view text, const Font& font, double size) : text_(text), font_(font), size_(size), until_(text.size() + 1) {
		std::vector<double> at(text.size() + 1);
		for (const Font::Glyph& glyph : font.shape(text)) at[glyph.at] += glyph.advance * size;
		for (size_t i = 0; i < text.size(); ++i) until_[i + 1] = until_[i] + at[i];
	}

	// Where the line that starts at `from` ends.
	size_t end_of_line(size_t from, double width) const {
		size_t end = 0;
		for (size_t at = from + 1; at <= text_.size(); ++at) {
			if (!may_break(at)) continue;
			if (!fits(from, at, width)) break;
			end = at;
		}
		return end ? end : longest(from, width, "");
	}

	// As many characters as fit with `tail` behind them, at least one.
	size_t longest(size_t from, double width, std::string_view tail) const {
		size_t end = 0;
		for (size_t at = from + 1; at <= text_.size(); ++at) {
			if (!starts_character(text_, at) || (at < text_.size() && until_[at] == until_[at + 1] && !blank(at))) continue;
			if (end && font_.width(std::string(text_.substr(from, at - from)) + std::string(tail), size_) > width + SLACK) break;
			end = at;
		}
		return end;
	}

private:
	std::string_view text_;
	const Font& font_;
	double size_;
	std::vector<double> until_;  // the width of everything before a byte

	bool blank(size_t at) const { return text_[at] == ' '; }
	// Between words, and behind a hyphen or dash within one. The no-break space is no blank here,
	// and a word joiner holds together what stands around it.
	bool may_break(size_t at) const {
		if (at == text_.size()) return true;
		if (!starts_character(text_, at) || blank(at) || text_.substr(at).starts_with(WORD_JOINER)) return false;
		std::string_view before = text_.substr(0, at);
		if (before.ends_with(' ')) return true;
		bool minus = before == "-" || before.ends_with(" -"), figure = text_[at] >= '0' && text_[at] <= '9';
		return !minus && !figure && (before.ends_with('-') || before.ends_with("–") || before.ends_with("—"));
	}
	bool fits(size_t from, size_t to, double width) const {
		std::string_view line = without_blanks_behind(text_.substr(from, to - from));
		// The sum is quick and nearly right: letters at the ends may have leant on their neighbours.
		double sum = until_[from + line.size()] - until_[from];
		if (sum < width - size_) return true;
		return sum < width + size_ && font_.width(line, size_) <= width + SLACK;
	}
};

}  // namespace

TextLayout::TextLayout(std::string_view text, const Font& font, double size, const TextFlow& flow) : font_(&font), font_size_(size) {
	const double width = flow.width > 0 ? flow.width : 1e18;
	auto add = [&](std::string_view line, std::string_view tail = "") {
		std::string whole = std::string(line) + std::string(tail);
		double wide = font.width(whole, size);
		lines_.push_back({std::move(whole), wide, 0});
	};
	for (size_t from = 0; from <= text.size();) {
		size_t end = std::min(text.find('\n', from), text.size());
		std::string_view part = text.substr(from, end - from);
		from = end + 1;
		Paragraph paragraph(part, font, size);
		size_t at = 0;
		do {
			bool last = flow.most_lines > 0 && static_cast<int>(lines_.size()) + 1 == flow.most_lines;
			size_t to = flow.wrap && !part.empty() ? paragraph.end_of_line(at, width) : part.size();
			std::string_view line = part.substr(at, to - at);
			if (flow.wrap) line = without_blanks_behind(line);
			bool more = last && (to < part.size() || from <= text.size());
			bool too_wide = !flow.wrap && font.width(line, size) > width + SLACK;
			cut_ = cut_ || more || too_wide;
			if (flow.ellipsis && (more || too_wide)) {
				// The last line takes what fits of the rest, not only whole words.
				size_t fitting = part.empty() ? 0 : paragraph.longest(at, width, ELLIPSIS);
				add(without_blanks_behind(part.substr(at, fitting - at)), ELLIPSIS);
			} else {
				add(line);
			}
			at = to;
			if (last) from = text.size() + 1, at = part.size();
		} while (at < part.size());
	}

	double step = font.line_height(size) + flow.line_spacing, baseline = font.ascent(size), widest = 0;
	for (Line& line : lines_) {
		line.baseline = baseline;
		baseline += step;
		widest = std::max(widest, line.width);
	}
	size_ = {widest, font.line_height(size) + step * (lines_.size() - 1.0)};
}
