#include "src/jar/screen/jar_beast_book.h"

#include "engine/base/text.h"
#include "src/jar/look/jar_paint.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr int COLUMNS = 4, ROWS = 3;
static constexpr double SIDE = 48, ROW = 1.18, HEAD = 130, FOOT = 18;  // rows count in cells

JarBeastBook::JarBeastBook(const JarSave& save) : Control("JarBeastBook"), save_(save) {
	fill();
	set_touch_manner(TouchManner::TAKES);
}

void JarBeastBook::finger(const Finger& finger) {
	if (finger.phase == Touch::LIFT) closed();
}

void JarBeastBook::draw(Canvas& canvas) {
	canvas.rect(own_rect(), Color(0.02, 0.02, 0.06, 0.86));
	const double width = size().x - 2 * SIDE, cell = width / COLUMNS, height = HEAD + ROWS * ROW * cell + FOOT;
	const Rect page(SIDE, (size().y - height) / 2, width, height);
	canvas.box(glass(26, 0), page);
	canvas.text("Tap to close", {size().x / 2, page.end().y + 64}, {.font = &body(600), .size = 38, .color = CREAM}, Across::CENTER);
	canvas.text("BEAST BOOK", {size().x / 2, page.position.y + 92}, {.size = 64, .color = GOLD}, Across::CENTER);
	for (int tier = 0; tier < JarLadder::COUNT; ++tier) {
		const int row = tier / COLUMNS, in_row = std::min(COLUMNS, JarLadder::COUNT - row * COLUMNS);
		const double x = size().x / 2 + (tier % COLUMNS - (in_row - 1) / 2.0) * cell;
		draw_beast(canvas, tier, {x, page.position.y + HEAD + (row * ROW + 0.44) * cell}, cell);
	}
}

void JarBeastBook::draw_beast(Canvas& canvas, int tier, const Vec2& at, double cell) const {
	const int64_t made = save_.made(tier);
	const double radius = 0.3 * cell;
	canvas.circle(at, 0.42 * cell, Color(0.32, 0.36, 0.6, made > 0 ? 0.34 : 0.6));
	auto say = [&](const std::string& text, double down, double height, const Color& color) {
		canvas.text(text, at + Vec2(0, down * cell), {.size = fit(display(), text, height * cell, cell - 8), .color = color}, Across::CENTER);
	};
	if (made > 0) {
		JarPaint::beast(canvas, at, radius, tier);
		say(Text::upper(JarLadder::title(tier)), 0.55, 0.13, CREAM);
		say("x" + Text::grouped(made), 0.68, 0.12, GOLD);
	} else {
		JarPaint::unmade(canvas, at, radius, tier);
		say("?", 0.08, 0.3, CREAM.with_alpha(0.6));
		say("???", 0.55, 0.13, CREAM_DIM);
	}
}
