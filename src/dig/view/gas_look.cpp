/*
 * Keeps one cloud for each slot and a haze over the whole view, and lets both glide toward what
 * the callers last asked for. The setters store goals and flags, frame() moves place and strength
 * toward them, and draw() shows what has strength left. Frames run while there is something to
 * see: released() and dust() switch them on, frame() switches them off.
 */
#include "src/dig/view/gas_look.h"

#include "src/dig/view/dig_view.h"

void GasLook::released(int i, const Vec2& at) {
	if (!has(i)) return;
	// A strength just above 0, since frame() passes over a slot at 0 and the cloud would not grow.
	clouds_[i] = {at, at, 1, 0.01, false};
	set_frames(true);
}

void GasLook::moved(int i, const Vec2& at, double size) {
	if (!has(i)) return;
	if (clouds_[i].alpha <= 0) released(i, at);
	clouds_[i].goal = at;
	clouds_[i].size = size;
}

void GasLook::faded(int i) {
	if (has(i)) clouds_[i].fading = true;
}

void GasLook::lit(int i) {
	if (has(i)) clouds_[i].alpha = 0;
}

void GasLook::dust(double amount) {
	dust_ = std::max(dust_, amount);
	set_frames(true);
}

void GasLook::clear() {
	for (Cloud& cloud : clouds_) cloud.alpha = 0;
}

void GasLook::at_once() {
	for (Cloud& cloud : clouds_)
		if (cloud.alpha > 0 && !cloud.fading) cloud.at = cloud.goal, cloud.alpha = 1;
}

void GasLook::frame(double delta) {
	t_ += delta;
	// At 0.12 a second, dust of 0.6 is gone after 5 seconds.
	dust_ = std::max(0.0, dust_ - 0.12 * delta);
	haze_ = move_toward(haze_, dust_, 2 * delta);  // from one frame to the next it would be a flash
	bool any = haze_ > 0 || dust_ > 0;
	for (Cloud& cloud : clouds_) {
		if (cloud.alpha <= 0) continue;
		cloud.at += (cloud.goal - cloud.at) * (1 - std::exp(-2 * delta));
		cloud.alpha = move_toward(cloud.alpha, !cloud.fading, (cloud.fading ? 0.6 : 1.5) * delta);
		any |= cloud.alpha > 0;
	}
	// The redraw still has to follow, or the last faint picture would stay.
	if (!any) set_frames(false);
	redraw();
}

void GasLook::draw(Canvas& canvas) {
	const Vec2 screen = view_.screen();
	if (haze_ > 0) canvas.rect({view_.corner() - screen, screen * 3}, Color(0.55, 0.48, 0.38, haze_));
	for (const Cloud& cloud : clouds_)
		if (cloud.alpha > 0) show(canvas, cloud);
}

void GasLook::show(Canvas& canvas, const Cloud& cloud) const {
	const Vec2 middle = cloud.at * DigView::T;
	const double r = DigView::T * (0.9 + 0.5 * cloud.size);
	DigArt::effect(canvas, DigArt::GLOW, middle, Vec2(2.8 * r), {0.45, 0.85, 0.2, 0.22 * cloud.alpha});
	for (int k = 0; k < PUFFS; ++k) {
		// Each puff has its own pace, from 0.25 to 0.55 radians a second.
		const double a = TAU * k / PUFFS + t_ * (0.25 + 0.05 * k);
		const Vec2 aside = Vec2(std::cos(a), std::sin(1.3 * a)) * (r * (0.45 + 0.2 * std::sin(0.7 * t_ + k)));
		const Vec2 size(r * (1.5 + 0.3 * std::sin(0.9 * t_ + 1.7 * k)));
		DigArt::effect(canvas, DigArt::PUFF, middle + aside, size, {0.5, 0.8, 0.25, 0.3 * cloud.alpha});
	}
}
