#include "src/game/pops.h"

#include "engine/canvas/canvas.h"

static constexpr double OUTLINE = 12;
static constexpr Color EDGE{0.05, 0.03, 0.1};

Pops::Pops() : Control("Pops") {
	fill();
	set_frames(false);
}

void Pops::say(const Vec2& at, const std::string& text, double size, const Color& color) {
	Pop pop{at, text, size, color};
	if (apart) pop.at.y += way_clear(pop.place());
	pops_.push_back(std::move(pop));
	set_frames(true);
	redraw();
}

Rect Pops::Pop::place() const {
	constexpr double HIGH = 0.75;  // capitals and figures, of their size
	const double wide = Font::display().width(text, size);
	return Rect(now() - Vec2(wide / 2, HIGH * size), Vec2(wide, HIGH * size)).grown(OUTLINE / 2);
}

std::vector<Rect> Pops::places() const {
	std::vector<Rect> all;
	for (const Pop& pop : pops_) all.push_back(pop.place());
	return all;
}

// The shortest way up or down to where nothing else is. All rise alike, so that they stay apart.
double Pops::way_clear(const Rect& place) const {
	constexpr double GAP = 1;
	const std::vector<Rect> others = places();
	std::vector<double> ways = {0};
	for (const Rect& other : others) {
		ways.push_back(other.position.y - place.end().y - GAP);
		ways.push_back(other.end().y - place.position.y + GAP);
	}
	std::ranges::sort(ways, {}, [](double way) { return std::abs(way); });
	return *std::ranges::find_if(ways, [&](double way) {
		const Rect there(place.position + Vec2(0, way), place.size);
		return std::ranges::none_of(others, [&](const Rect& other) { return other.meets(there); });
	});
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
		canvas.text(pop.text, pop.now(), style, Across::CENTER);
	}
}
