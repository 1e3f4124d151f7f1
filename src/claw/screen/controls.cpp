#include "src/claw/screen/controls.h"

#include "src/claw/cabinet/butter_plan.h"
#include "src/ui/ball.h"
#include "src/ui/ui_kit.h"

using ButterPlan::BERRY;

static constexpr Color STEEL{0.78, 0.8, 0.84}, BUTTER{1.0, 0.8, 0.3}, SOOT{0.05, 0.035, 0.03};

// ---- Tries

Pips::Pips() : Control("Pips") { set_least({260, 44}); }

void Pips::set_left(int tries) {
	if (std::exchange(left_, tries) != tries) redraw();
}

void Pips::draw(Canvas& canvas) {
	for (int i = 0; i < ButterPlan::Machine::TRIES; ++i) {
		const Vec2 middle(22 + 52 * i, 14);
		const Color color = i < left_ ? BUTTER : Color(0.35, 0.32, 0.4);
		for (int k : {-1, 0, 1}) {
			const Vec2 knee = middle + Vec2(14 * k, 13), toe = middle + Vec2(9 * k, 27);
			const Vec2 prong[] = {middle, knee, toe};
			canvas.polyline(prong, color, 5);
		}
		canvas.circle(middle, 10, color);
	}
}

// ---- The board

void Veneer::draw(Canvas& canvas) {
	constexpr double EDGE = 2, ROUND = 38, GROOVE = 7, WOOD = 1100;  // pixels; the last: the picture's width
	constexpr int TURNS = 8;
	static const TextureRef wood = Surface::tiled(Surface::WOOD_ART);
	const Vec2 middle = size() / 2.0f, corner = middle - Vec2(EDGE + ROUND);
	std::vector<Vec2> edge, grain;
	for (const Vec2& side : {Vec2(1, 1), Vec2(-1, 1), Vec2(-1, -1), Vec2(1, -1)})
		for (int i = 0; i <= TURNS; ++i) {
			const double turn = std::atan2(side.y, side.x) + PI / 2 * (i / double(TURNS) - 0.5);
			edge.push_back(middle + side * corner + Vec2(std::cos(turn), std::sin(turn)) * float(ROUND));
			grain.push_back(edge.back() / Vec2(WOOD, WOOD / 2));
		}
	canvas.polygon(edge, grain, wood, {0.38, 0.24, 0.14});
	// A lamp above, in the lacquer.
	canvas.box({.radius = 20, .shadow_color = {1.0, 0.74, 0.56, 0.3}, .shadow_size = 70}, Rect(size() * Vec2(0.2, 0.17), size() * Vec2(0.6, 0.1)));
	canvas.box({.border = {GROOVE, GROOVE, GROOVE, GROOVE}, .border_color = {0.07, 0.015, 0.015}, .radius = ROUND},
	           Rect(Vec2(EDGE), size() - Vec2(2 * EDGE)));
}

// ---- The stick

static constexpr double BASE = 170, KNOB = 74, THROW = BASE - 37;  // pixels
static constexpr double DEAD = 0.12, FOLLOWS = 22;
static constexpr double TAKES_WITHIN = 1.4 * BASE;

Stick::Stick() : Control("Stick") {
	set_least(Vec2(SIZE));
	set_touch_manner(TouchManner::TAKES);
}

bool Stick::hit(const Vec2& at) const { return glm::length(at - size() / 2.0f) < TAKES_WITHIN; }

void Stick::finger(const Finger& finger) {
	if (finger.phase == Touch::PRESS && finger_ < 0) finger_ = finger.index;
	if (finger.index != finger_) return;
	if (finger.phase == Touch::LIFT || finger.phase == Touch::CANCEL) return release();
	const Vec2 to = (finger.at - size() / 2.0f) / float(BASE);
	push(to / std::max(1.0f, glm::length(to)));
}

void Stick::release() {
	finger_ = -1;
	push({0, 0});
}

void Stick::push(const Vec2& to) {
	push_ = to;
	steered(glm::length(to) > DEAD ? Vec2(to.x, -to.y) : Vec2(0));
}

void Stick::frame(double delta) {
	const Vec2 pushed = lerp(shown_push_, push_, 1 - std::exp(-FOLLOWS * delta)), swing = swing_ / std::max(1.0f, glm::length(swing_));
	if (glm::length(pushed - shown_push_) < 0.002f && glm::length(swing - shown_swing_) < 0.004f) return;
	shown_push_ = pushed;
	shown_swing_ = swing;
	redraw();
}

void Stick::draw(Canvas& canvas) {
	const Vec2 middle = size() / 2.0f, knob = middle + shown_push_ * float(THROW);
	canvas.circle(middle, BASE + 14, SOOT);
	canvas.ring(middle, BASE + 8, BUTTER.darkened(0.25), 7);
	draw_ball(canvas, middle, BASE + 2, {0.17, 0.12, 0.1}, -0.55);
	for (int i = 0; i < 4; ++i) {
		const Vec2 way(std::cos(i * PI / 2), std::sin(i * PI / 2)), aside(-way.y, way.x);
		const Vec2 arrow[] = {middle + way * float(BASE - 12), middle + way * float(BASE - 32) + aside * 13.0f,
		                      middle + way * float(BASE - 32) - aside * 13.0f};
		canvas.polygon(arrow, WHITE.with_alpha(0.22));
	}
	draw_ball(canvas, middle, 36, {0.3, 0.3, 0.33}, 0.6);
	canvas.line(middle, knob, STEEL.darkened(0.45), 28);
	canvas.line(middle - Vec2(4, 0), knob - Vec2(4, 0), STEEL, 12);
	canvas.circle(knob + Vec2(0, 14), KNOB + 2, BLACK.with_alpha(0.35));
	draw_ball(canvas, knob, KNOB, BERRY);
	canvas.ring(middle + shown_swing_ * 70.0f, KNOB + 10, UiKit::CYAN.with_alpha(0.75), 5);
}

// ---- The button

static constexpr double CAP = 150;

DropButton::DropButton() : Control("Drop") {
	set_least(Vec2(SIZE));
	set_touch_manner(TouchManner::TAKES);
}

bool DropButton::hit(const Vec2& at) const { return glm::length(at - size() / 2.0f) < 1.25 * CAP; }

void DropButton::set_lit(bool lit) {
	if (std::exchange(lit_, lit) != lit) redraw();
}

void DropButton::finger(const Finger& finger) {
	const bool held = finger.phase == Touch::PRESS || finger.phase == Touch::MOVE;
	if (std::exchange(held_, held) != held) redraw();
	if (finger.phase == Touch::PRESS) pressed();
}

void DropButton::draw(Canvas& canvas) {
	const Vec2 middle = size() / 2.0f, cap = middle + Vec2(0, held_ ? 8 : -4);
	const Color color = lit_ ? BERRY : Color(0.36, 0.14, 0.21);
	canvas.circle(middle, CAP + 20, SOOT);
	draw_ball(canvas, middle, CAP + 16, STEEL, 0.9);
	canvas.circle(middle, CAP + 3, {0.12, 0.08, 0.1});
	canvas.circle(cap + Vec2(0, 12), CAP - 4, color.darkened(0.55));
	draw_ball(canvas, cap, CAP - 4, color, 0.55, lit_ ? 0.5 : 0);
	canvas.text("DROP", cap + Vec2(0, 24),
	            {.size = 66, .color = lit_ ? UiKit::CREAM : WHITE.with_alpha(0.3), .shadow_color = color.darkened(0.6).with_alpha(0.6),
	             .shadow_size = 6},
	            Across::CENTER);
}
