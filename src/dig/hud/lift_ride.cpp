#include "src/dig/hud/lift_ride.h"

#include "engine/base/text.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

namespace DigWidgets {

LiftRide::LiftRide() : Control("LiftRide") {
	fill();
	set_touch_manner(TouchManner::TAKES);
	set_visible(false);
	set_frames(false);
}

void LiftRide::go(int metres) {
	metres_ = metres;
	t_ = 0;
	set_alpha(1);
	set_visible(true);
	set_frames(true);
}

void LiftRide::frame(double delta) {
	t_ += delta;
	set_alpha(1 - smoothstep(LENGTH - OPENS, LENGTH, t_));
	set_visible(t_ < LENGTH);
	set_frames(t_ < LENGTH);
	redraw();
}

void LiftRide::draw(Canvas& canvas) {
	constexpr Color NIGHT{0.02, 0.02, 0.045}, IRON{0.2, 0.17, 0.15}, LAMP{1, 0.72, 0.3};
	constexpr double RAIL = 26, STEP = 420, STEPS_BY = 16;  // girders, and how many of them go past
	const Vec2 page = size();
	const double way = smoothstep(0, LENGTH - OPENS, t_), speed = 4 * way * (1 - way), middle = page.x / 2, half = 0.31 * page.x;
	canvas.rect(own_rect(), NIGHT);
	const double first = -floor_mod(way * STEPS_BY * STEP, STEP);
	for (double y = first - STEP; y < page.y + STEP; y += STEP) {
		const double smear = 20 + 150 * speed;  // what is fast is long
		canvas.gradient({middle - half, y, 2 * half, smear}, IRON.with_alpha(0.9 - 0.5 * speed), IRON.with_alpha(0));
		for (double side : {-1.0, 1.0}) {
			const Rect lamp(middle + side * (half + 0.5 * RAIL) - 7, y + 0.5 * STEP, 14, 14 + smear);
			canvas.gradient({lamp.position - Vec2(26, 0), lamp.size + Vec2(52, 40)}, LAMP.with_alpha(0.16), LAMP.with_alpha(0));
			canvas.gradient(lamp, LAMP, LAMP.with_alpha(0));
		}
	}
	for (double side : {-1.0, 1.0}) canvas.rect({middle + side * (half + 0.5 * RAIL) - RAIL / 2, 0, RAIL, page.y}, IRON.with_alpha(0.6));
	canvas.line({middle, 0}, {middle, page.y}, IRON.lightened(0.25), 6);

	const std::string depth = Text::grouped(rounded(metres_ * way)) + " M";
	const TextStyle style{.size = 120, .color = CYAN, .outline = 18, .outline_color = NIGHT};
	canvas.text(depth, {middle, 0.46 * page.y}, style, Across::CENTER);
}

}  // namespace DigWidgets
