/*
 * Turns arrow presses into whole-tile steps and writes the stick that the rig drives by. press()
 * and release() note what is held and what a tap still owes; step() ages those timers, lets
 * take_step() choose a dig, glide or drop, and then has move_stick() shape the stick. The rig
 * answers in the middle of its own tick: its moved signal ends a glide and cut_through follows a
 * finished dig, and both go back into take_step(), so steps join without an idle tick.
 */
#include "src/dig/game/rig/dig_pad.h"

#include "src/dig/game/rig/dig_rig.h"

using Dig = DigData;
using Line = DigData::Line;
using JobKind = DigRecord::JobKind;
using enum DigTrip::State;

static constexpr Vec2i NONE(0, 0), UP(0, -1), DOWN(0, 1);

DigPad::DigPad(DigMine& mine, DigRig& rig) : DigPiece(mine), rig_(rig) {
	rig_.moved.connect([this](int blocked, double dt) { watch_glide(blocked, dt); });
	rig_.cut_through.connect([this] { cut_through(); });
}

void DigPad::press(const Vec2i& dir, bool held) {
	mine_.padded = true;
	if (dir == arrow_ || dir == NONE) return;
	// The old arrow is let go before the new one counts, so a dig begun by holding it runs back
	// and its glide is cut short.
	if (arrow_ != NONE) let_go();
	arrow_ = dir;
	// An arrow that was down already starts at the full pause: it goes on at once as a held one
	// and owes no tap.
	arrow_t_ = held ? HOLD_PAUSE : 0;
	owed_t_ = linger_ = 0;
	const bool free = mine_.state == DRIVE && !glide_;
	// Up owes nothing, as it is thrust and no step. A tap toward the step under way adds no second
	// one; a tap another way waits for its turn.
	owed_ = !held && dir != UP && (free || busy_other(dir)) ? dir : NONE;
	if (!held && dir == mine_.dig_dir && rig_.finish_dig()) owed_ = NONE;
}

void DigPad::release() {
	if (arrow_ == NONE) return;
	let_go();
	arrow_ = NONE;
	steer = linger_ = 0;
}

bool DigPad::busy_other(const Vec2i& dir) const {
	if (mine_.state == DIG) return dir != mine_.dig_dir;
	return mine_.state == DRIVE && glide_ && dir != (glide_->down ? DOWN : Vec2i(glide_->dir, 0));
}

void DigPad::let_go() {
	rig_.let_go();
	if (!glide_ || glide_->first) return;
	// In the air there is no tile to brake on, so the glide just ends.
	if (!mine_.grounded) return glide_.reset();
	const double x = mine_.pos.x - 0.5;
	// Stops at the next tile centre ahead, never beyond the old goal. Moving right at 4.7 toward
	// 6.5: x is 4.2, rounded up 5, so the new goal is 5.5.
	glide_->to = glide_->dir > 0 ? std::min(glide_->to, std::ceil(x) + 0.5) : std::max(glide_->to, std::floor(x) + 0.5);
	glide_->t = 0;
	glide_->stop = true;
}

void DigPad::forget_steps() {
	glide_.reset();
	owed_ = NONE;
	linger_ = hover_ = drop_ = 0;
	level_at_ = {-1, -1};
	fell_ = flying_ = false;
}

void DigPad::forget() {
	forget_steps();
	arrow_ = NONE;
	steer = arrow_t_ = 0;
}

void DigPad::step(double dt) {
	// With no arrow held, a tap that has waited a second behind a dig or glide lapses. When the
	// rig is free it is left for take_step() to judge.
	if (arrow_ != NONE) arrow_t_ += dt;
	else if (owed_ != NONE && (owed_t_ += dt) >= OWED_AIR && !(mine_.state == DRIVE && !glide_)) owed_ = NONE;
	const Vec2i here(mine_.col(), mine_.row());
	linger_ = mine_.grounded && here == level_at_ ? linger_ - dt : 0;
	if (!mine_.working()) return forget_steps();
	if (mine_.state == DIG) return;
	if (!mine_.grounded || here != level_at_) level_at_ = {-1, -1};
	if (!mine_.grounded) fell_ = true;
	take_step();
	if (mine_.state == DRIVE) move_stick(dt);
}

// ---- Choosing a step

void DigPad::take_step() {
	if (glide_) return extend_glide();
	const bool first = owed_ != NONE;
	const Vec2i dir = first ? owed_ : arrow_t_ >= HOLD_PAUSE ? arrow_ : NONE;
	if (dir == NONE || dir == UP) return;
	if (!mine_.grounded) {
		// Off the ground a tap down is kept for the landing, for a second after the arrow is
		// released or until a held one reaches its pause. A tap aside is dropped at once.
		const bool late = arrow_ == NONE ? owed_t_ >= OWED_AIR : arrow_t_ >= HOLD_PAUSE;
		if (dir != DOWN || late) owed_ = NONE;
		return;
	}
	const bool dropped = std::exchange(fell_, false);
	const Vec2i here(mine_.col(), mine_.row()), next = here + dir;
	const bool solid = world().solid(next.x, next.y);
	if (dir == DOWN && !first) {
		if (dropped && here != level_at_ && solid) stand_level();
		// Half a tick of slack keeps a rounding remainder from costing one more tick of pause.
		if (linger_ > DT / 2) return;
	}
	owed_ = NONE;
	if (dir != DOWN) mine_.facing = dir.x;
	if (solid) {
		rig_.start_dig(next, dir, first);
	} else if (dir != DOWN) {
		glide_to(next.x + 0.5, first);
	} else {
		// For up to half a second move_stick() pushes down, since the ground line lets the rig
		// into a hole only under a downward push. Being underground ends it.
		drop_ = 0.5;
		if (std::abs(mine_.pos.x - (next.x + 0.5)) > 0.01) glide_to(next.x + 0.5, first, true);
	}
}

void DigPad::cut_through() {
	linger_ = 0;
	if (mine_.dig_dir.y > 0 && arrow_.y > 0 && mine_.grounded) stand_level();
	take_step();
}

void DigPad::glide_to(double x, bool first, bool down) { glide_ = {.to = x, .dir = x > mine_.pos.x ? 1 : -1, .first = first, .down = down}; }

// A held arrow carries on across open tiles without a stop.
void DigPad::extend_glide() {
	if (glide_->down || arrow_ != Vec2i(glide_->dir, 0) || arrow_t_ < HOLD_PAUSE || !mine_.grounded) return;
	// Braking distance at the present speed, plus a margin. At 6 tiles/s it is 36 / 54 + 0.15,
	// about 0.82, so the goal moves on before the rig slows; at 3 it is 0.32 and RUN_ON's 0.45
	// holds instead.
	const double braking = double(mine_.vel.x) * mine_.vel.x / GLIDE_EASE + 0.15;
	if (std::abs(glide_->to - mine_.pos.x) >= std::max(RUN_ON, braking)) return;
	const int next = DigTrip::tile(glide_->to) + glide_->dir;
	if (!world().solid(next, mine_.row())) glide_ = {.to = next + 0.5, .dir = glide_->dir, .first = false};
}

void DigPad::watch_glide(int blocked, double dt) {
	if (!glide_) return;
	glide_->t += dt;
	const double to = glide_->to;
	// A glide ends when it is blocked, has lasted two seconds or is within 0.003 of its goal. The
	// time limit frees a rig that can't get there.
	if (blocked == 0 && glide_->t < 2 && (to - mine_.pos.x) * glide_->dir > 0.003) return;
	const Vec2 there(to, mine_.pos.y);
	// Snaps to the exact centre if it is close and the box fits, so small errors don't add up from
	// step to step.
	if (blocked == 0 && std::abs(to - mine_.pos.x) < 0.2 && !mine_.box_hits(there)) mine_.pos = there;
	mine_.vel.x = 0;
	glide_.reset();
	take_step();
}

// ---- The stick that the arrows stand for

void DigPad::move_stick(double dt) {
	Vec2 stick = pushed();
	if (drop_ > 0) {
		if (!glide_) drop_ -= dt;
		if (arrow_ == UP || (arrow_.x != 0 && !glide_) || mine_.underground()) drop_ = 0;
		else if (std::abs(stick.x) < 0.9) stick.y = 1;
	}
	mine_.stick = hover(stick, dt);
}

Vec2 DigPad::pushed() {
	const bool up = arrow_ == UP;
	if (!glide_) {
		if (arrow_.y != 0) return Vec2(up ? clamped(steer, -1, 1) : 0, arrow_.y);
		return Vec2(mine_.grounded ? 0 : arrow_.x, 0);
	}
	// The speed from which the rig can still stop at the goal: v² = 54 * left means slowing by 27
	// tiles/s², under the 34 that speed_up() allows on the ground. With half a tile left it is
	// about 5.2.
	const double left = glide_->to - mine_.pos.x, speed = std::sqrt(GLIDE_EASE * std::abs(left));
	if (glide_->stop && mine_.grounded) mine_.vel.x = static_cast<float>(clamped(mine_.vel.x, -speed - 0.5, speed + 0.5));
	// As a share of the engine's top speed. The least push, 0.25, stays above the stick's dead
	// zone of 0.18, or the rig would stall short of the goal.
	const double push = clamped(speed / Dig::DRIVE[mine_.tier(Line::ENGINE)], 0.25, 1);
	return Vec2((left > 0 ? 1 : left < 0 ? -1 : 0) * push, up ? -1 : 0);
}

// Who flew keeps the height for a moment.
Vec2 DigPad::hover(const Vec2& stick, double dt) {
	if (arrow_ == UP) {
		flying_ = !mine_.grounded;
		hover_ = HOVER;
	} else if (mine_.grounded) {
		flying_ = false;
		hover_ = 0;
	} else if (flying_ && arrow_.x != 0) {
		// Going aside after a climb renews the moment, so the height holds as long as the arrow
		// does and for 0.6 s after.
		hover_ = HOVER;
		return stick + mine_.hover_stick();
	} else if (flying_ && arrow_ == NONE && hover_ > 0) {
		hover_ -= dt;
		return mine_.hover_stick();
	} else {
		flying_ = false;
	}
	return stick;
}

// ---- A pause where something beside the rig is worth a turn

void DigPad::stand_level() {
	const int c = mine_.col(), r = mine_.row();
	linger_ = 0;
	level_at_ = {c, r};
	const bool left = worth_a_stop(c - 1, r), right = worth_a_stop(c + 1, r);
	if (!left && !right) return;
	if (mine_.can_dig(c, r + 1)) {
		const double next = std::ceil(world().hardness(c, r + 1) / mine_.drill_speed() / DT - 0.001);  // ticks that it takes by itself
		// Pause and dig together last about 50 ticks. A tile that takes 0.25 s needs 15 by itself,
		// so the pause is 48 + 2 - 15 = 35 ticks; one that takes 50 or more gets none.
		linger_ = std::max(0.0, std::round(LINGER / DT) + 2 - next) * DT;
	}
	if (left) mine_.lingered(c - 1, r);
	if (right) mine_.lingered(c + 1, r);
}

bool DigPad::worth_a_stop(int c, int r) const {
	// A sealed hollow gets no pause, even if there is something in it.
	if (!mine_.can_dig(c, r) || mine_.hollow_hidden(c, r)) return false;
	if (world().kind_at(c, r) == Dig::CACHE) return true;
	const int find = world().find_at(c, r);
	if (Dig::is_relic(find)) return !mine_.relics[find - Dig::RELIC_BASE];
	if (find == 0 || !mine_.has_room(find)) return false;
	if (Dig::is_geode(find)) return true;
	if (!Dig::is_mineral(find)) return false;
	const int mineral = Dig::base_find(find);
	for (const DigRecord::Job& job : mine_.jobs) {
		if (job.kind == JobKind::HAUL && job.target == mineral && mine_.cargo[mineral] < job.count) return true;
		if (job.kind == JobKind::FLAWLESS && Dig::is_flawless(find)) return true;
	}
	// Half the common value is enough: where that is 40, a find worth 20 earns a stop.
	return 2 * Dig::find_value(find) >= stop_worth();
}

// What is common at the deepest that the drill can cut, or that the rig has seen.
int DigPad::stop_worth() const {
	int top = 0;
	// The last stratum in the table that the drill can cut sets the depth, but no deeper than the
	// rig has been.
	for (const Dig::Stratum& stratum : Dig::STRATA)
		if (stratum.need <= mine_.tier(Line::DRILL)) top = stratum.top;
	return Dig::find_value(DigWorld::common_mineral(std::clamp(std::min(top, mine_.deepest), 1, Dig::FLOOR_ROW - 1)));
}
