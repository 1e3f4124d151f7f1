#include "src/dig/yard/rig_stand.h"

#include "engine/base/text.h"
#include "src/ui/ui_kit.h"

RigStand::RigStand(const Yard& yard) : Button("", {}, "RigStand"), yard_(yard) {
	set_least({0, HEIGHT});
	set_frames(false);
	pressed.connect(*this, [this] {
		yard_.feel("horn" + Text::of(yard_.game.look.horn), "tap");
		bounce();
	});
}

void RigStand::bounce() {
	constexpr double SPEED = 9, SECONDS = 1.2;
	motion_.landed(SPEED);
	bouncing_ = SECONDS;
	set_frames(true);
}

void RigStand::frame(double delta) {
	motion_.step(yard_.game, delta);
	bouncing_ -= delta;
	set_frames(bouncing_ > 0);
	redraw();
}

void RigStand::draw(Canvas& canvas) {
	constexpr double FLOOR = 40, ZOOM = 1.0;  // from the foot; of its size below ground
	const Rect room = own_rect();
	canvas.picture(DigArt::look("garage"), room);
	canvas.box({.border = 3, .border_color = UiKit::CREAM, .radius = 22}, room);
	const Vec2 at(size().x * 0.48, size().y - FLOOR);
	canvas.ellipse(at, {170, 13}, BLACK.with_alpha(0.5));
	canvas.push(Transform2D::of(at, 0, motion_.scale(1) * ZOOM));
	RigDrawing(canvas, yard_.game, motion_, gears_).draw();
	canvas.pop();
}
