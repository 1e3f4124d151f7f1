#include "src/dig/screen/lift_ride.h"

#include "engine/base/text.h"
#include "src/dig/view/dig_view.h"
#include "src/dig/view/rig/rig_look.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr Color DARK{0.02, 0.02, 0.045}, IRON{0.2, 0.17, 0.15};
static constexpr double STEP = 420, STEPS = 16;  // from girder to girder, and how many of them go past

LiftRide::LiftRide() : Control("LiftRide") {
	fill();
	set_touch_manner(TouchManner::TAKES);
	set_visible(false);
	set_frames(false);
}

void LiftRide::go(const DigView& view) {
	view_ = &view;
	metres_ = view.game.depth_m();
	motion_.settle(view.game);
	t_ = 0;
	set_alpha(1);
	set_visible(true);
	set_frames(true);
}

void LiftRide::frame(double delta) {
	t_ += delta;
	motion_.step(view_->game, delta);
	set_alpha(1 - smoothstep(LENGTH - OPENS, LENGTH, t_));
	set_visible(t_ < LENGTH);
	set_frames(t_ < LENGTH);
	redraw();
	if (t_ >= LENGTH) over();
}

double LiftRide::way() const { return smoothstep(0, LENGTH - OPENS, t_); }
double LiftRide::speed() const { return 4 * way() * (1 - way()); }

void LiftRide::draw(Canvas& canvas) {
	const double left = 1 - way();
	const Vec2 sway(3 * std::sin(3 * t_), 6.6 * std::sin(5 * t_)), there = view_->rig.position() - view_->corner();
	const Vec2 rig = lerp(there, size() * Vec2(0.5, 0.52) + sway, left);
	draw_rock(canvas);
	draw_shaft(canvas);
	canvas.line({rig.x, 0}, rig - Vec2(0, 120), IRON.lightened(0.25), 6);
	draw_rig(canvas, rig, left);
	const std::string depth = Text::grouped(rounded(metres_ * way())) + " M";
	canvas.text(depth, size() * Vec2(0.5, 0.7), {.size = 120, .color = CYAN, .outline = 18, .outline_color = DARK}, Across::CENTER);
}

double LiftRide::gone() const { return floor_mod(-way() * STEPS * STEP, STEP) - STEP; }

// Of the strata that it passes. What is fast is long; the girders lie over the seams.
void LiftRide::draw_rock(Canvas& canvas) const {
	const DigGame& game = view_->game;
	const Color rock = DigArt::wall_tint(game.world->layer_at(game.col(), static_cast<int>(way() * game.row())));
	Rect seen = DigArt::fill(DigArt::WALL).grown(-2);
	seen.size.y *= 1 - 0.85 * speed();
	for (double y = gone(); y < size().y; y += STEP)
		for (double x = 0; x < size().x; x += STEP) canvas.picture(DigArt::fills(), {x, y, STEP, STEP}, seen, rock);
	const Canvas::Stop shade[] = {{0, DARK}, {0.3, DARK.with_alpha(0.35)}, {0.7, DARK.with_alpha(0.35)}, {1, DARK}};
	canvas.gradient(own_rect(), shade, {0, 0}, {1, 0});
}

void LiftRide::draw_shaft(Canvas& canvas) const {
	constexpr Color LAMP{1, 0.66, 0.28};
	constexpr double RAIL = 26, GIRDER = 34;
	const double middle = size().x / 2, half = 0.39 * size().x, smear = 200 * speed();
	const Color iron = IRON.with_alpha(1 - 0.6 * speed());
	const Canvas::Stop girder[] = {{0, iron.lightened(0.3).with_alpha(1 - speed())}, {0.2, iron}, {1, iron.darkened(0.5).with_alpha(1 - speed())}};
	for (double y = gone(); y < size().y + STEP; y += STEP)
		canvas.gradient({middle - half, y - (GIRDER + smear) / 2, 2 * half, GIRDER + smear}, girder);
	for (double side : {-1.0, 1.0}) canvas.rect({middle + side * half - RAIL / 2, 0, RAIL, size().y}, IRON);
	canvas.set_blend(Material::ADD);
	for (double y = gone() + STEP / 2; y < size().y + STEP; y += STEP)
		for (double side : {-1.0, 1.0}) {
			const Vec2 lamp(middle + side * half, y);
			DigArt::effect(canvas, DigArt::GLOW, lamp, Vec2(420, 420 + smear), LAMP.with_alpha(0.4));
			DigArt::effect(canvas, DigArt::GLOW, lamp, Vec2(60, 60 + smear), LAMP.lightened(0.5));
		}
	canvas.set_blend(Material::MIX);
}

// It ends as large as it is, where it is.
void LiftRide::draw_rig(Canvas& canvas, const Vec2& at, double left) const {
	canvas.push(Transform2D::of(at, 0.02 * std::sin(4 * t_) * left, motion_.scale(motion_.facing()) * lerp(1.0, 1.5, left)));
	RigDrawing(canvas, view_->game, motion_, gears_).draw();
	canvas.pop();
}
