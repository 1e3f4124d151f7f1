/*
 * Runs two rings of twelve slots, one for rising figures and one for pictures in flight. Adding to
 * either overwrites the slot whose turn it is and switches frames on; each frame ages all slots
 * and switches frames off once none is live. A slot at its full age is idle, which is also how all
 * of them start out, so nothing is ever removed.
 */
#include "src/dig/hud/flying.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/dig/hud/shapes.h"

namespace DigWidgets {

static constexpr double OUTLINE = 12, MARGIN = 24;

Pops::Pops() : Control("Pops") {
	fill();
	set_frames(false);
}

void Pops::add(const Vec2& at, const std::string& text, double size, const Color& color) {
	Figure& figure = figures_[next_figure_];
	next_figure_ = (next_figure_ + 1) % figures_.size();
	figure = {.text = text, .size = size, .width = UiKit::display().width(text, size), .color = color};
	// The age still stands at LIFE here and is reset only once the place is found.
	figure.at = clear_of_others(at, figure);
	figure.age = 0;
	const double half = figure.width / 2 + MARGIN;
	// Keeps the whole figure and its margin on the page; one too wide for that is centred.
	figure.at.x = static_cast<float>(2 * half >= Page::WIDTH ? Page::WIDTH / 2 : clamped(figure.at.x, half, Page::WIDTH - half));
	set_frames(true);
	redraw();
}

static double letters(const std::string& text) { return double(std::ranges::count_if(text, Text::starts_character)); }

Vec2 Pops::clear_of_others(Vec2 at, const Figure& figure) const {
	constexpr int TRIES = 6;
	const auto meets = [&](const Figure& other) {
		// Figures past 0.6 of their life are faint and high enough to be ignored.
		if (&other == &figure || other.age >= 0.6 * LIFE) return false;
		// Width is estimated from the longer text. Two figures of size 40 with up to 4 letters
		// meet when less than 88 pixels apart sideways and less than 38 in height, measured from
		// where the other has risen to.
		return std::abs(other.at.x - at.x) < 0.55 * figure.size * std::max(letters(figure.text), letters(other.text)) &&
		       std::abs(other.now().y - at.y) < 0.95 * std::max(figure.size, other.size);
	};
	// Each try moves up by the figure's own size. After six it stays where it is, even if it still
	// meets another.
	for (int i = 0; i < TRIES && std::ranges::any_of(figures_, meets); ++i) at.y -= static_cast<float>(figure.size);
	return at;
}

void Pops::fly(const Vec2& from, const Vec2& to, TextureRef picture) {
	flights_[next_flight_] = {std::move(picture), from, to, 0};
	next_flight_ = (next_flight_ + 1) % flights_.size();
	set_frames(true);
	redraw();
}

void Pops::frame(double delta) {
	bool live = false;
	// Ages stop at the full life, so an idle slot stays idle and does not count as live.
	const auto age = [&](double& of, double life) {
		of = std::min(life, of + delta);
		live |= of < life;
	};
	for (Figure& figure : figures_) age(figure.age, LIFE);
	for (Flight& flight : flights_) age(flight.age, FLY);
	set_frames(live);
	redraw();
}

// ---- Drawing

void Pops::draw(Canvas& canvas) {
	for (const Flight& flight : flights_)
		if (flight.age < FLY) draw_flight(canvas, flight);
	for (const Figure& figure : figures_)
		if (figure.age < LIFE && !covered(figure)) draw_figure(canvas, figure);
}

bool Pops::covered(const Figure& figure) const {
	if (!cover || !cover->visible_in_tree()) return false;
	// The box starts one text size above the figure's point and reaches a fifth of it below.
	return cover->page_rect().meets({figure.now() - Vec2(figure.width / 2, figure.size), {figure.width, 1.2 * figure.size}});
}

// It swells, then dives into the bay on an arc, faster and faster.
void Pops::draw_flight(Canvas& canvas, const Flight& flight) const {
	// Squaring makes it speed up: at half time it has come a quarter of the way, while the arc is
	// at its highest, 160 pixels up.
	const double u = flight.age / FLY, way = u * u;
	const Vec2 at = lerp(flight.from, flight.to, way) - Vec2(0, 160 * std::sin(PI * u));
	// Swells by about a third within the first sixth of the flight, is back by the first third,
	// and shrinks from 130 pixels to 58.5 at the end.
	const double side = 130 * (1 + 0.35 * std::sin(PI * std::min(3 * u, 1.0))) * (1 - 0.55 * way);
	canvas.picture(flight.picture, {at - Vec2(side / 2), Vec2(side)});
}

void Pops::draw_figure(Canvas& canvas, const Figure& figure) const {
	// Fades late: at half its life a figure still has 0.75 of its opacity.
	const double u = figure.age / LIFE, seen = 1 - u * u;
	const TextStyle style{.size = figure.size, .color = figure.color.with_alpha(seen), .outline = OUTLINE, .outline_color = EDGE_INK.with_alpha(seen)};
	canvas.text(figure.text, figure.now(), style, Across::CENTER);
}

}  // namespace DigWidgets
