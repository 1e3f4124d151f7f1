#include "src/dig/view/tile_looks.h"

#include "src/dig/view/dig_view.h"

static constexpr double T = DigView::T;

void TileLook::frame(double delta) {
	t_ += delta;
	set_visible(any());
	if (visible()) redraw();
}

bool CrackLook::any() const { return view_.game.state == DigGame::DIG; }

void CrackLook::draw(Canvas& canvas) {
	const DigGame& game = view_.game;
	const Vec2i& crack = game.dig_t < 0.55 ? DigArt::CRACK : DigArt::CRACK_HEAVY;
	DigArt::effect(canvas, crack, view_.middle(game.dig_tile.x, game.dig_tile.y), Vec2(0.84 * T), WHITE.with_alpha(clamped(1.6 * game.dig_t, 0, 0.9)));
}

bool RockLook::any() const { return view_.game.rocks_live > 0; }

void RockLook::draw(Canvas& canvas) {
	for (int i = 0; i < DigGame::ROCKS; ++i) {
		const DigTrip::Rock& rock = view_.game.rocks[i];
		if (!rock.live) continue;
		const Vec2 at = rock.at * T;
		const bool loose = rock.wait > 0;
		const Vec2 tremble = loose ? Vec2(std::sin(80 * t_ + i), std::cos(67 * t_ + i)) * 4 : Vec2(0);
		canvas.push(Transform2D::of(at + tremble, loose ? 0 : 3 * t_ + i));
		const Vec2 size((loose ? 1 : 0.92) * T);
		canvas.picture(DigArt::fills(), {size * -0.5, size}, DigArt::loose_rock());
		canvas.pop();
	}
}

bool BeaconLook::any() const { return view_.game.beacon.x >= 0; }

void BeaconLook::draw(Canvas& canvas) {
	const Vec2i tile = view_.game.beacon;
	const TextureRef picture = DigArt::surface("beacon");
	if (!picture) return;
	const Vec2 foot = Vec2(tile.x + 0.5, tile.y + 1) * T;
	const double height = 1.1 * T, width = height * picture->width() / picture->height();
	canvas.picture(picture, {foot.x - width / 2, foot.y - height, width, height});
	const Color light(1, 0.25, 0.2, 0.6 * (0.5 + 0.5 * std::sin(5 * t_)));
	DigArt::effect(canvas, DigArt::GLOW, foot - Vec2(0, 1.05 * T), Vec2(0.7 * T), light);
}
