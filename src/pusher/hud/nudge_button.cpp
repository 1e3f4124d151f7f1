#include "src/pusher/hud/nudge_button.h"

#include "src/ui/dots.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

void NudgeButton::set_charges(int charges) {
	if (charges > this->charges() || !visible()) lamps_ = static_cast<int>(clamped(charges, 1, MOST_LAMPS));
	refill(charges);
}

void NudgeButton::draw(Canvas& canvas) {
	draw_face(canvas, RED, charges() ? "NUDGE" : "EMPTY", charges() ? "" : "NEXT ROUND");
	if (!charges()) return;
	Dots dots;
	auto place = [](int lamp) { return Vec2(106 + 24 * lamp, 68); };
	for (int i = 0; i < lamps_; ++i) {
		const bool lit = i < charges();
		if (lit) dots.circle(place(i), 10, GOLD.with_alpha(0.35));
		dots.circle(place(i), 6.5, lit ? GOLD : Color(0.38, 0.33, 0.3));
	}
	dots.draw(canvas);
	for (int i = 0; i < lamps_; ++i) canvas.ring(place(i), 6.5, INK_SOFT, 1.5);
}
