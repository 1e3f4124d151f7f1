// All faces in the sizes that people read, with outlines and glows, and how texts break into lines.
#include "engine/canvas/item.h"
#include "tools/sheets/sheet.h"

namespace {

const Color CREAM(0.98, 0.93, 0.82), GOLD(1, 0.8, 0.3), CYAN(0.45, 0.95, 1), PINK(1, 0.32, 0.68);

// Draws the whole page as one item at fixed places: the sizes at the top, the signs from 850 on,
// the paragraphs from 1260 on. A text that is added or enlarged moves nothing else, so the places
// have to be kept apart by hand.
class Letters : public CanvasItem {
protected:
	void draw(Canvas& c) override {
		c.gradient({0, 0, 1080, 1600}, Color::hex(0x2A2150), Color::hex(0x120C22));
		sizes(c);
		signs(c);
		paragraphs(c);
	}

private:
	void sizes(Canvas& c) {
		// Goes down by 1.35 times the size before each line. Four faces in five sizes end at 10 +
		// 4 * 1.35 * 136 = 744.4, which is above the signs.
		double y = 10;
		for (double size : {14, 18, 24, 32, 48})
			for (const Font* face : {&Font::display(), &Font::body(), &Font::body(700), &Font::plain()})
				c.text("Quorvale ×12 · “Jović” ▲▼ — né…", {30, y += size * 1.35}, {.font = face, .size = size, .color = CREAM});
	}

	void signs(Canvas& c) {
		c.text("JAR OF BEASTS", {30, 850}, {.size = 70, .color = CREAM, .outline = 11, .outline_color = {0.08, 0.02, 0.06, 0.85},
		                                   .shadow_color = BLACK.with_alpha(0.5), .shadow_size = 8, .shadow_offset = {0, 5}});
		c.text("+250", {690, 850}, {.size = 90, .color = GOLD, .outline = 16, .outline_color = {0.12, 0.06, 0.03}});
		// The glow is a shadow in the text's own colour, at 0.4 of its strength.
		auto lit = [&](const char* text, const Vec2& at, const Font& font, const Color& color) {
			c.text(text, at, {.font = &font, .size = 54, .color = color, .shadow_color = color.with_alpha(0.4), .shadow_size = 10});
		};
		lit("1,234,567", {30, 950}, Font::display(), CYAN);
		lit("NEW BEST", {400, 950}, Font::display(), PINK);
		lit("Tap to play", {750, 950}, Font::body(600), GOLD);
		c.text("R&8", {30, 1150}, {.size = 200});
		c.text("Rag8", {540, 1150}, {.font = &Font::body(600), .size = 200});
	}

	void paragraphs(Canvas& c) {
		// The text is laid out first, because the frame takes its height from the lines that came
		// out. So the rooms below are given with a height of 0.
		auto framed = [&](const char* text, const Rect& room, const TextFlow& flow, const TextStyle& style, Across across) {
			TextLayout lines(text, *style.font, style.size, flow);
			c.outline({room.position, {flow.width, lines.size().y}}, CREAM.with_alpha(0.3));
			c.text(lines, room, style, across);
		};
		const TextStyle prose{.font = &Font::body(), .size = 34, .color = CREAM};
		// Wraps with no limit on the lines, and has a long word without a space to break at.
		framed("Drop coins on the pile; what falls over the front is yours. Shove-and-nudge, but carefully! Anincrediblylongwordthatfitsnowhere breaks.",
		       {40, 1260, 480, 0}, {.width = 480, .wrap = true}, prose, Across::LEFT);
		// Wraps too, but stops after two lines with an ellipsis, and the negative spacing draws
		// the lines closer together.
		framed("Drop coins on the pile; what falls over the front is yours. Then come more.", {560, 1260, 480, 0},
		       {.width = 480, .wrap = true, .most_lines = 2, .ellipsis = true, .line_spacing = -6}, prose, Across::CENTER);
		// No wrapping here: one line that may be 320 wide, with an ellipsis if it is longer.
		framed("WINNER OF LAST WEEK", {560, 1390, 320, 0}, {.width = 320, .ellipsis = true},
		       {.size = 40, .color = CREAM, .outline = 8, .outline_color = {0.5, 0.06, 0.1}}, Across::LEFT);
	}
};

Sheet sheet("letters", [](Booth& booth) {
	booth.fresh().make<Letters>();
	booth.take("letters", {1080, 1600});
});

}  // namespace
