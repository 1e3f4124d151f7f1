/*
 * Paints what lies above the ground, back to front: sky, clouds, hills, yard. Backdrop places all
 * of it from the view's corner in each frame, and shifts hills and clouds by less than the ground
 * to give depth. GrassLine keeps no state and draws its tufts from the column numbers alone.
 */
#include "src/dig/view/backdrop.h"

#include "src/dig/view/dig_camera.h"
#include "src/dig/view/dig_view.h"

namespace {

constexpr double T = DigView::T;

// How high a picture is at this width.
double height_at(double width, const TextureRef& picture) {
	return picture ? width * picture->height() / picture->width() : 0;
}

}  // namespace

void Backdrop::frame(double delta) {
	// Time runs on while the sky is out of sight, so the clouds have moved when the rig comes back
	// up.
	t_ += delta;
	const bool seen = view_.corner().y < 2 * T;
	set_visible(seen);
	if (seen) redraw();
}

// Their left end meets the screen's at the claim's left end, and the right ones at its right end.
Rect Backdrop::hills() const {
	const double screen = view_.screen().x, x = view_.corner().x;
	const double width = 1.8 * screen, height = height_at(width, DigArt::surface("hills"));
	// At 0 the hills start at the screen's left edge; at 1 they are moved left by the 0.8 screens
	// they are too wide, so their right ends meet. The lower bound of 1 avoids dividing by zero
	// when the claim is just as wide as the screen.
	const double way = clamped(x / std::max(1.0, DigData::COLS * T - screen), 0, 1);
	return {x - way * (width - screen), 0.25 * T - height, width, height};
}

void Backdrop::draw(Canvas& canvas) {
	const int look = DigData::claim_look(view_.game.claim);
	const Rect far = hills();
	const double top = -DigCamera::SKY_ROWS * T - view_.screen().y;
	// The sky reaches down 0.3 of the hills' height behind them, so no gap shows along their
	// outline.
	canvas.picture(DigArt::claim_sky(look), {-2 * T, top, 34 * T, far.position.y + 0.3 * far.size.y - top});
	clouds(canvas);
	canvas.picture(DigArt::surface("hills"), far, DigArt::claim_hills(look));

	const TextureRef yard = DigArt::yard(view_.yard_stage());
	const double width = 3.7 * T, height = height_at(width, yard);
	canvas.picture(yard, {DigData::SHOP_COL * T - width / 2, 0.16 * T - height, width, height});
}

void Backdrop::clouds(Canvas& canvas) const {
	struct Cloud {
		double phase, up, size;
	};
	constexpr Cloud CLOUDS[] = {{0.1, 0.36, 0.9}, {0.45, 0.2, 1.2}, {0.7, 0.5, 0.75}, {0.95, 0.3, 1}};
	constexpr double SIDE = 512;
	const Vec2 screen = view_.screen(), corner = view_.corner();
	for (int i = 0; i < 4; ++i) {
		const Cloud& cloud = CLOUDS[i];
		const double side = 0.55 * screen.x * cloud.size, lap = screen.x + 2 * side;
		// A lap is the screen and a cloud's width on both sides, so a cloud wraps around outside
		// the screen, not within it. They drift at 9, 14, 19 and 24 pixels a second.
		const double x = 0.8 * corner.x + floor_mod(cloud.phase * lap + t_ * (9 + 5 * i), lap) - side;
		const double y = 0.75 * corner.y - 0.1 * screen.y - cloud.up * 0.5 * screen.y;
		canvas.picture(DigArt::surface("clouds"), {x, y, side, side}, {i * SIDE, 0, SIDE, SIDE}, WHITE.with_alpha(0.85));
	}
}

void GrassLine::draw(Canvas& canvas) {
	constexpr double BLADES = 144;  // the lower part of its cell
	Rect part = DigArt::misc(DigArt::GRASS);
	part = {part.position + Vec2(0, part.size.y - BLADES), {part.size.x, BLADES}};
	for (int c = -DigCamera::SIDE_COLS; c < DigData::COLS + DigCamera::SIDE_COLS; ++c) {
		if (!view_.game.world->solid(c, 0)) continue;
		// Height and tint follow from the column, so a tuft looks the same at each draw. Column 2
		// gives 14 % 3 = 2, thus 0.58 tiles, and a tint halfway.
		const double height = T * (0.42 + 0.08 * (7 * c % 3));
		const Color tint = lerp(Color(0.9, 0.95, 0.85), Color(1, 0.92, 0.7), (5 * c % 4) / 4.0);
		canvas.picture(DigArt::atlas(), {c * T - 6, 0.06 * T - height, T + 12, height}, part, tint);
	}
}
