/*
 * Draws the beast waiting over the jar, its twine, and a guide to the place where it would land.
 * Setters store what the game tells them and ask for a redraw only on a change. `frame` turns the
 * movement of the aim into a damped swing, which `draw` uses to shift the twine's upper end and
 * tilt the beast.
 */
#include "src/jar/look/jar_hand.h"

#include "src/jar/rules/jar_table.h"

static constexpr Color TWINE{0.82, 0.7, 0.5, 0.9}, GHOST{1.0, 0.96, 0.85};
static constexpr double HOOK_Y = -68, MOST_SWING = 0.35;

JarHand::JarHand(double depth) : CanvasItem("Hand"), depth_(depth), aim_(JarTable::W / 2) {}

void JarHand::set_depth(double depth) {
	if (std::exchange(depth_, depth) != depth) redraw();
}

void JarHand::hold(int tier, double aim) {
	if (tier == tier_ && aim == aim_) return;
	tier_ = tier;
	aim_ = aim;
	redraw();
}

void JarHand::set_showing(bool on) {
	if (std::exchange(showing_, on) != on) redraw();
}

void JarHand::set_landing(const std::optional<Vec2>& at) {
	// Measured from the landing last stored, not the last one offered, so a slow drift still shows
	// once it adds up to more than a pixel.
	if (at && landing_ && glm::length(*at - *landing_) <= 1) return;
	if (std::exchange(landing_, at) != at) redraw();
}

void JarHand::set_worried(bool on) {
	if (std::exchange(worried_, on) != on) redraw();
}

// It swings after the finger.
void JarHand::frame(double delta) {
	// The first frame has no earlier aim and counts as standing still.
	const double time = std::clamp(delta, 0.001, 0.05), speed = (aim_ - std::exchange(seen_, aim_).value_or(aim_)) / time;
	if (speed == 0 && swing_ == 0 && swing_speed_ == 0) return;
	for (double left = time; left > 0; left -= 1 / 120.0) {
		const double step = std::min(left, 1 / 120.0);
		// At a steady 1000 pixels a second the swing settles at -30 / 400 = -0.075, which puts the
		// hook 16.5 pixels ahead of the beast. Short steps keep so stiff a spring stable in long
		// frames.
		swing_speed_ += (-0.03 * speed - 400 * swing_ - 14 * swing_speed_) * step;
		swing_ = std::clamp(swing_ + swing_speed_ * step, -MOST_SWING, MOST_SWING);
	}
	// Brought to exact zero, or the test above would never stop the redrawing.
	if (std::abs(swing_) < 0.002 && std::abs(swing_speed_) < 0.01 && std::abs(speed) < 1) swing_ = swing_speed_ = 0;
	redraw();
}

void JarHand::draw(Canvas& canvas) {
	if (!showing_) return;
	const double radius = JarLadder::radius(tier_);
	const Vec2 at(aim_, JarTable::HANG_Y), knot = at - Vec2(0, 0.92 * radius);
	draw_guide(canvas, at, radius);
	canvas.line({aim_ - 220 * swing_, HOOK_Y}, knot, TWINE.darkened(0.5), 6);
	canvas.line({aim_ - 220 * swing_, HOOK_Y}, knot, TWINE, 3);
	canvas.circle(knot, 5, TWINE);
	canvas.push(Transform2D::of(at, 0.8 * swing_));
	JarPaint::beast(canvas, {0, 0}, radius, tier_);
	// The canvas is already turned by the swing, so that turn is taken off again, or the eyes
	// would miss the landing.
	const double down = landing_ ? std::atan2(landing_->y - at.y, landing_->x - at.x) - 0.8 * swing_ : PI / 2;
	const Vec2 gaze = JarPaint::gaze({0, 0}, Vec2(std::cos(down), std::sin(down)) * 10.0f);
	JarPaint::face(canvas, {0, 0}, radius, tier_, worried_ ? Mood::WORRY : Mood::GLANCE, gaze);
	canvas.pop();
}

void JarHand::draw_guide(Canvas& canvas, const Vec2& at, double radius) const {
	const Vec2 from = at + Vec2(0, radius + 8);
	if (!landing_) return JarPaint::dashes(canvas, from, {aim_, depth_}, WHITE.with_alpha(0.16), 4, 18);
	const Vec2 to = *landing_ - Vec2(0, radius + 6);
	// No dashes unless the landing is more than two radii and 14 pixels lower; otherwise they
	// would run upward.
	if (to.y > from.y) JarPaint::dashes(canvas, from, to, GHOST.with_alpha(0.22), 4, 18);
	JarPaint::beast(canvas, *landing_, radius, tier_, WHITE.with_alpha(0.16));
	canvas.ring(*landing_, radius, GHOST.with_alpha(0.55), 4);
	canvas.ring(*landing_, radius + 7, GHOST.with_alpha(0.14), 6);
}
