#include "src/dig/screen/lift_ride.h"

#include "engine/base/text.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr Color DARK{0.02, 0.02, 0.045}, IRON{0.2, 0.17, 0.15};

LiftRide::LiftRide() : Control("LiftRide") {
	fill();
	set_touch_manner(TouchManner::TAKES);
	set_visible(false);
	set_frames(false);
}

void LiftRide::go(const DigGame& game) {
	game_ = &game;
	metres_ = game.row() * DigData::METRES;
	t_ = 0;
	set_alpha(1);
	set_visible(true);
	set_frames(true);
}

void LiftRide::frame(double delta) {
	t_ += delta;
	motion_.step(*game_, delta);
	set_alpha(1 - smoothstep(LENGTH - OPENS, LENGTH, t_));
	set_visible(t_ < LENGTH);
	set_frames(t_ < LENGTH);
	redraw();
}

double LiftRide::way() const { return smoothstep(0, LENGTH - OPENS, t_); }

void LiftRide::draw(Canvas& canvas) {
	const Vec2 rig = size() * Vec2(0.5, 0.52) + Vec2(3 * std::sin(3 * t_), 6.6 * std::sin(5 * t_));
	canvas.rect(own_rect(), DARK);
	draw_shaft(canvas);
	canvas.line({rig.x, 0}, rig - Vec2(0, 120), IRON.lightened(0.25), 6);
	draw_rig(canvas, rig);
	const std::string depth = Text::grouped(rounded(metres_ * way())) + " M";
	canvas.text(depth, size() * Vec2(0.5, 0.26), {.size = 120, .color = CYAN, .outline = 18, .outline_color = DARK}, Across::CENTER);
}

void LiftRide::draw_shaft(Canvas& canvas) const {
	constexpr Color LAMP{1, 0.72, 0.3};
	constexpr double RAIL = 26, STEP = 420, STEPS_BY = 16;  // girders, and how many of them go past
	const Vec2 page = size();
	const double speed = 4 * way() * (1 - way()), middle = page.x / 2, half = 0.31 * page.x;
	const double gone = floor_mod(-way() * STEPS_BY * STEP, STEP);
	for (double y = gone - 2 * STEP; y < page.y + STEP; y += STEP) {
		const double smear = 20 + 150 * speed;  // what is fast is long
		canvas.gradient({middle - half, y, 2 * half, smear}, IRON.with_alpha(0.9 - 0.5 * speed), IRON.with_alpha(0));
		for (double side : {-1.0, 1.0}) {
			const Rect lamp(middle + side * (half + 0.5 * RAIL) - 7, y + 0.5 * STEP, 14, 14 + smear);
			canvas.gradient({lamp.position - Vec2(26, 0), lamp.size + Vec2(52, 40)}, LAMP.with_alpha(0.16), LAMP.with_alpha(0));
			canvas.gradient(lamp, LAMP, LAMP.with_alpha(0));
		}
	}
	for (double side : {-1.0, 1.0}) canvas.rect({middle + side * (half + 0.5 * RAIL) - RAIL / 2, 0, RAIL, page.y}, IRON.with_alpha(0.6));
}

void LiftRide::draw_rig(Canvas& canvas, const Vec2& at) const {
	constexpr double ZOOM = 1.5;
	canvas.push(Transform2D::of(at, 0.02 * std::sin(4 * t_), motion_.scale(1) * ZOOM));
	RigDrawing(canvas, *game_, motion_, gears_).draw();
	canvas.pop();
}
