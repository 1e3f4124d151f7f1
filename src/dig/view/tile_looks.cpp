#include "src/dig/view/tile_looks.h"

#include "src/dig/view/dig_view.h"

static constexpr double T = DigView::T;
static Rect square(const Vec2& middle, double side) { return Rect(middle, {0, 0}).grown(side / 2); }

void CrackLook::frame(double) {
	const bool digs = view_.game.state == DigGame::DIG;
	if (digs || drew_) redraw();
	drew_ = digs;
}

void CrackLook::draw(Canvas& canvas) {
	const DigGame& game = view_.game;
	if (game.state != DigGame::DIG) return;
	const Rect crack = DigArt::misc(game.dig_t < 0.55 ? DigArt::CRACK : DigArt::CRACK_HEAVY);
	canvas.picture(DigArt::atlas(), square(view_.middle(game.dig_tile.x, game.dig_tile.y), 0.84 * T), crack,
	               WHITE.with_alpha(clamped(1.6 * game.dig_t, 0, 0.9)));
}

void RockLook::frame(double delta) {
	t_ += delta;
	const bool any = view_.game.rocks_live > 0;
	if (any || drew_) redraw();
	drew_ = any;
}

void RockLook::draw(Canvas& canvas) {
	for (int i = 0; i < DigGame::ROCKS; ++i) {
		const DigTrip::Rock& rock = view_.game.rocks[i];
		if (!rock.live) continue;
		const Vec2 at = rock.at * T;
		const bool loose = rock.wait > 0;
		const Vec2 tremble = loose ? Vec2(std::sin(80 * t_ + i), std::cos(67 * t_ + i)) * 4 : Vec2(0);
		canvas.push(Transform2D::of(at + tremble, loose ? 0 : 3 * t_ + i));
		canvas.picture(DigArt::fills(), square({0, 0}, loose ? T : 0.92 * T), DigArt::loose_rock());
		canvas.pop();
	}
}

void BeaconLook::frame(double delta) {
	t_ += delta;
	const bool planted = view_.game.beacon.x >= 0;
	set_visible(planted);
	if (planted) redraw();
}

void BeaconLook::draw(Canvas& canvas) {
	const Vec2i tile = view_.game.beacon;
	const TextureRef picture = DigArt::surface("beacon");
	if (tile.x < 0 || !picture) return;
	const Vec2 foot = Vec2(tile.x + 0.5, tile.y + 1) * T;
	const double height = 1.1 * T, width = height * picture->width() / picture->height();
	canvas.picture(picture, {foot.x - width / 2, foot.y - height, width, height});
	canvas.picture(DigArt::atlas(), square(foot - Vec2(0, 1.05 * T), 0.7 * T), DigArt::misc(DigArt::GLOW),
	               Color(1, 0.25, 0.2, 0.6 * (0.5 + 0.5 * std::sin(5 * t_))));
}
