/*
 * Moves the view after the rig in two eased stages: first the lead, in tiles, then the corner, in
 * pixels. The goal is worked out from the lead, so the lead is eased first. Shaking is added to
 * the shown position alone and never enters the eased one.
 */
#include "src/dig/view/dig_camera.h"

#include "src/dig/view/dig_view.h"

DigCamera::DigCamera(const DigView& view) : Camera2D("DigCamera"), view_(view) { make_current(); }

void DigCamera::snap() {
	lead_ = {0, 0};
	eased_ = goal();
	set_position(glm::round(eased_));
}

// Its middle: the next process may have another screen.
Map DigCamera::sight() const { return {{"middle", position() + view_.screen() / 2.0f}, {"lead", lead_}}; }

void DigCamera::show_again(const Map& sight) {
	const Vec2 *middle = sight["middle"].as<Vec2>(), *lead = sight["lead"].as<Vec2>();
	if (!middle || !lead) return;  // kept by an older version
	lead_ = *lead;
	// Worked out from the middle with the present screen's size and clamped again, since another
	// screen may reach beyond the claim.
	eased_ = within_claim(*middle - view_.screen() / 2.0f);
	set_position(glm::round(eased_));
}

void DigCamera::follow(double delta) {
	// The share of the way to go in this frame, independent of the frame rate: at a rate of 6 and
	// 1/60 s it is about 0.095. A delta of 0 gives 1, the whole way.
	auto ease = [&](double rate) { return delta > 0 ? 1 - std::exp(-rate * delta) : 1; };
	lead_ += (wanted_lead() - lead_) * ease(2.5);
	const Vec2 to = goal();
	// More than a screen's height away it jumps, as easing would sweep across the claim.
	const bool lost = glm::distance(eased_, to) > view_.screen().y;
	const bool lifted = view_.game.state == DigGame::LIFT;
	eased_ = lost ? to : eased_ + (to - eased_) * ease(lifted ? LIFT_RATE : RATE);
	set_position(glm::round(eased_ + tremble(delta)));
}

Vec2 DigCamera::wanted_lead() const {
	const DigGame& game = view_.game;
	if (game.state == DigGame::DIG) return Vec2(game.dig_dir) * Vec2(0.5 * LEAD_X, 0.6 * LEAD_Y);
	return {clamped(game.vel.x * 0.4, -LEAD_X, LEAD_X), clamped(game.vel.y * 0.35, -0.6 * LEAD_Y, LEAD_Y)};
}

Vec2 DigCamera::goal() const {
	// Underground the rig sits above the middle, which shows more of what lies below it; on the
	// ground it sits lower and leaves room for the sky.
	return within_claim(view_.rig_px() + lead_ * DigView::T - view_.screen() * Vec2(0.5, view_.game.underground() ? 0.44 : 0.6));
}

Vec2 DigCamera::within_claim(const Vec2& corner) const {
	const Vec2 screen = view_.screen();
	return {clamped(corner.x, -SIDE_COLS * DigView::T, (DigData::COLS + SIDE_COLS) * DigView::T - screen.x),
	        clamped(corner.y, -SKY_ROWS * DigView::T, (DigData::ROWS + FOOT_ROWS) * DigView::T - screen.y)};
}

Vec2 DigCamera::tremble(double delta) {
	if (shake_ <= 0) return {0, 0};
	// The square lets a shake die away softly: 0.5 gives 10 pixels, 0.25 only 2.5. At 1.8 a
	// second, 0.5 is gone after 0.28 s.
	const double t = shaken_ += delta, far = shake_ * shake_ * 40;
	shake_ = std::max(0.0, shake_ - 1.8 * delta);
	return Vec2(std::sin(47 * t) + 0.5 * std::sin(91 * t + 1.3), std::cos(53 * t) + 0.5 * std::sin(79 * t + 0.4)) * far;
}
