#include "src/game/pops.h"

#include "engine/canvas/canvas.h"

static constexpr double OUTLINE = 12;
static constexpr Color EDGE{0.05, 0.03, 0.1};

Pops::Pops() : Control("Pops") {
	fill();
	set_frames(false);
}

void Pops::say(const Vec2& at, const std::string& text, double size, const Color& color) {
	pops_.push_back({at, text, size, color});
	set_frames(true);
	redraw();
}

void Pops::clear() {
	pops_.clear();
	set_frames(false);
	redraw();
}

void Pops::frame(double delta) {
	for (Pop& pop : pops_) pop.age += delta;
	std::erase_if(pops_, [](const Pop& pop) { return pop.age >= LIFE; });
	set_frames(!pops_.empty());
	redraw();
}

void Pops::draw(Canvas& canvas) {
	for (const Pop& pop : pops_) {
		const double u = pop.age / LIFE, seen = 1 - u * u;
		TextStyle style{.size = pop.size, .color = pop.color.with_alpha(seen), .outline = OUTLINE, .outline_color = EDGE.with_alpha(seen)};
		canvas.text(pop.text, pop.at - Vec2(0, RISE * u), style, Across::CENTER);
	}
}
