#include "src/city/screen/demand_bars.h"

static constexpr Color PAINT[] = {{0.5, 0.86, 0.36}, {0.4, 0.7, 1.0}, {1.0, 0.78, 0.3}};
static constexpr const char* LETTERS[] = {"H", "S", "W"};
static constexpr double FOOT = 26;  // where the letters stand

void DemandBars::show(const Want& want) {
	if (want == want_) return;
	want_ = want;
	redraw();
}

void DemandBars::draw(Canvas& canvas) {
	const double middle = (size().y - FOOT) / 2, each = size().x / 3;
	for (int i = 0; i < 3; ++i) {
		const double x = i * each + 5, width = each - 10, high = std::sqrt(std::abs(want_[i])) * (middle - 2);
		const bool wanted = want_[i] >= 0;
		canvas.rect({x, 0, width, 2 * middle}, WHITE.with_alpha(0.07));
		canvas.rect({x, wanted ? middle - high : middle, width, high}, wanted ? PAINT[i] : PAINT[i].darkened(0.45));
		canvas.text(LETTERS[i], {x + width / 2, size().y - 3}, {.size = 22, .color = PAINT[i]}, Across::CENTER);
	}
	canvas.line({0, middle}, {size().x, middle}, WHITE.with_alpha(0.4), 2);
}
