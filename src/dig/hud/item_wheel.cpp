#include "src/dig/hud/item_wheel.h"

#include "engine/ui/page.h"
#include "src/dig/art/dig_art.h"
#include "src/dig/hud/shapes.h"
#include "src/ui/ball.h"
#include "src/ui/safe_area.h"

using namespace UiKit;

namespace DigWidgets {

// By DigRecord::Item.
static constexpr Color ITEM_COL[] = {{0.86, 0.13, 0.17}, {0.2, 0.55, 0.9}, {0.7, 0.2, 0.5}, {0.1, 0.55, 0.45}, {0.8, 0.5, 0.1}, {0.5, 0.35, 0.85}};
static_assert(std::size(ITEM_COL) == DigRecord::ITEM_KINDS);
static constexpr double RADIUS = ItemWheel::DISC / 2;
static constexpr double PICKED = 1.2;  // the picked one is so much larger

ItemWheel::ItemWheel() : Control("ItemWheel") {
	fill();
	set_touch_manner(TouchManner::TAKES);
}

void ItemWheel::setup(double row, double inner, bool left) {
	row_ = row;
	inner_ = inner;
	left_ = left;
	lay_out();
	for (Shown& shown : shown_) hold_back(shown);
}

// While it drills, the rules refuse everything; but whoever drives stops the drill for it.
static bool usable(const DigMine& game, DigRecord::Item item) {
	if (game.state != DigMine::DIG) return game.can_use(item);
	return item == DigRecord::PATCH ? game.hull < game.max_hull() : item != DigRecord::FUEL_CAN || game.fuel < game.tank();
}

void ItemWheel::track(const DigMine& game) {
	std::vector<Shown> shown;
	if (game.underground() && game.state != DigMine::WRECK)
		for (size_t i = 0; i < game.items.size(); ++i) {
			const DigRecord::Item item = DigRecord::Item(i);
			if (game.items[i] > 0) shown.push_back({item, game.items[i], usable(game, item), moved_[i].on()});
		}
	if (shown == shown_) return;
	const std::vector<Shown> before = std::exchange(shown_, std::move(shown));
	const std::vector<Vec2> places = discs_;
	lay_out();
	for (size_t i = 0; i < discs_.size(); ++i) {
		const auto place = std::ranges::find(places, discs_[i]);
		if (place != places.end() && before[place - places.begin()].item != shown_[i].item) hold_back(shown_[i]);
	}
}

void ItemWheel::hold_back(Shown& shown) {
	moved_[shown.item].begin();
	shown.waits = true;
}

// From the outer edge inward, then upward.
void ItemWheel::lay_out() {
	const double outer = left_ ? EDGE + RADIUS : Page::WIDTH - EDGE - RADIUS;
	const double room = (left_ ? inner_ - outer : outer - inner_) - RADIUS;
	const int per_row = std::max(1, int(std::floor(room / SPACING)) + 1), count = int(shown_.size());
	discs_.clear();
	for (int i = 0; i < count; ++i) {
		const int row = i / per_row, place = i % per_row, in_row = std::min(per_row, count - row * per_row);
		const double along = left_ ? place : place - (in_row - 1);  // they read from left to right on either side
		discs_.push_back({outer + along * SPACING, row_ - row * SPACING});
	}
	redraw();
}

int ItemWheel::disc_at(const Vec2& at) const {
	for (size_t i = 0; i < discs_.size(); ++i)
		if (glm::distance(discs_[i], at) <= RADIUS) return int(i);
	return -1;
}

void ItemWheel::finger(const Finger& finger) {
	const int disc = finger.phase == Touch::PRESS ? disc_at(finger.at) : -1;
	if (disc < 0) return;
	if (moved_[shown_[disc].item].on()) refused();
	else chosen(shown_[disc].item);
}

// ---- Around a finger

bool ItemWheel::radial_begin(const Vec2& at) {
	if (shown_.empty()) return false;
	const double room = WHEEL_R + PICKED * RADIUS + 10;
	const SafeArea::Insets insets = SafeArea::insets();
	radial_ = {.on = true, .center = {clamped(at.x, room, Page::WIDTH - room), clamped(at.y, insets.top + room, Page::size().y - insets.bottom - room)}};
	for (size_t i = 0; i < shown_.size(); ++i) {
		const double angle = TAU * double(i) / double(shown_.size()) - PI / 2;
		radial_.discs.push_back(radial_.center + Vec2(std::cos(angle), std::sin(angle)) * WHEEL_R);
	}
	redraw();
	return true;
}

void ItemWheel::radial_move(const Vec2& at) {
	int picked = -1;
	double nearest = PICK_NEAR;
	for (size_t i = 0; i < radial_.discs.size(); ++i) {
		const double away = glm::distance(radial_.discs[i], at);
		if (away >= nearest) continue;
		nearest = away;
		picked = int(i);
	}
	if (std::exchange(radial_.picked, picked) != picked) redraw();
}

std::optional<DigRecord::Item> ItemWheel::radial_end() {
	const int picked = std::exchange(radial_, {}).picked;
	redraw();
	if (picked < 0 || picked >= int(shown_.size())) return {};
	return shown_[picked].item;
}

// ---- Drawing

void ItemWheel::draw(Canvas& canvas) {
	for (size_t i = 0; i < shown_.size(); ++i) draw_disc(canvas, discs_[i], shown_[i], shown_[i].usable && !shown_[i].waits);
	if (radial_.on) draw_radial(canvas);
}

void ItemWheel::draw_radial(Canvas& canvas) const {
	canvas.circle(radial_.center, WHEEL_R + 110, Color(0.02, 0.02, 0.06, 0.55));
	canvas.ring(radial_.center, WHEEL_R, WHITE.with_alpha(0.15), 4);
	for (size_t i = 0; i < std::min(shown_.size(), radial_.discs.size()); ++i)
		draw_disc(canvas, radial_.discs[i], shown_[i], shown_[i].usable, int(i) == radial_.picked);
}

void ItemWheel::draw_disc(Canvas& canvas, const Vec2& at, const Shown& shown, bool live, bool picked) const {
	const double r = RADIUS * (picked ? PICKED : 1);
	const Color trim = live ? CREAM : CREAM_DIM, body = ITEM_COL[shown.item];
	canvas.circle(at + Vec2(0, 6), r, BLACK.with_alpha(0.45));
	draw_ball(canvas, at, r, live ? body : body.darkened(0.6), 0.45, picked ? 0.5 : 0);
	canvas.ring(at, r - 2, trim, picked ? 5 : 3.5);
	const Vec2 window = at - Vec2(0, 0.22 * r);
	draw_ball(canvas, window, 0.6 * r, Color(0.06, 0.06, 0.1, 0.75), -0.5);
	const DigData::Item& item = DigData::ITEMS[shown.item];
	canvas.picture(DigArt::item_texture(item.id), {window - Vec2(0.56 * r), Vec2(1.12 * r)}, WHITE.with_alpha(live ? 1 : 0.4));

	const double size = fit(display(), item.name, 22, 2 * RADIUS - 20), width = display().width(item.name, size) + 18;
	pill(canvas, {at + Vec2(-width / 2, 0.66 * r - 15), {width, 30}}, {.fill = INK.with_alpha(0.88), .border = 2, .border_color = trim.with_alpha(0.5)});
	canvas.text(item.name, at + Vec2(0, 0.66 * r + size * 0.36), {.size = size, .color = trim}, Across::CENTER);
	const Vec2 badge = at + Vec2(0.72 * r, -0.72 * r);
	disc(canvas, badge, 25, {.fill = live ? GOLD : CREAM.darkened(0.4), .gloss = 0.15, .border = 3, .border_color = INK});
	canvas.text(std::to_string(shown.count), badge + Vec2(0, 11), {.size = 30, .color = INK}, Across::CENTER);
}

}  // namespace DigWidgets
