/*
 * Turns arrow presses into steps of one tile. press and release keep the arrow and at most one
 * owed step; step_pad ages their timers, lets steps choose a dig, a glide or a drop, and then has
 * pad_stick write the stick for this tick. A glide is just a target x: extend_glide pushes it
 * onward while the arrow is held, let_go may pull it nearer, and glide_watch ends it and asks
 * steps for the next one.
 */
#include "src/dig/game/dig_game.h"

// Four arrows as whole-tile steps: into a solid tile a dig, into an open one a glide or a drop. A tap owes one step;
// an arrow held goes on. Letting go never spoils the first step of a press, but undoes what came by holding.

using Dig = DigData;
using Line = DigData::Line;

namespace {
constexpr Vec2i NONE(0, 0), UP(0, -1), DOWN(0, 1);
}

// With held set, the arrow starts at HOLD_PAUSE, so it repeats at once and owes no step. A tap
// owes one only if the rig is free or busy with a step in another direction; a tap along the step
// already under way adds nothing.
void DigGame::press(const Vec2i& dir, bool held) {
	padded = true;
	if (dir == arrow || dir == NONE) return;
	if (arrow != NONE) let_go();
	arrow = dir;
	arrow_t = held ? HOLD_PAUSE : 0;
	owed_t = linger = 0;
	const bool free = state == DRIVE && !glide;
	owed = !held && dir != UP && (free || busy_other(dir)) ? dir : NONE;
	if (held || state != DIG || !dig_undo || dir != dig_dir) return;
	dig_undo = false;  // it goes on where it stands, and will be finished
	dig_first = true;
	owed = NONE;
}

void DigGame::release() {
	if (arrow == NONE) return;
	let_go();
	arrow = NONE;
	steer = linger = 0;
}

bool DigGame::busy_other(const Vec2i& dir) const {
	if (state == DIG) return dir != dig_dir;
	return state == DRIVE && glide && dir != (glide_down ? DOWN : Vec2i(glide_dir, 0));
}

void DigGame::let_go() {
	if (state == DIG && !dig_first) dig_undo = true;
	if (!glide || glide_first) return;
	if (!grounded) return glide.reset();
	// Shortens the glide to the nearest tile centre ahead, never past the old target. Going right
	// from 3.2 towards 6.5, ceil(2.7) + 0.5 gives 3.5; going left from 3.2, the limit is 2.5.
	glide = glide_dir > 0 ? std::min(*glide, std::ceil(pos.x - 0.5) + 0.5) : std::max(*glide, std::floor(pos.x - 0.5) + 0.5);
	glide_t = 0;
	glide_stop = true;
}

void DigGame::forget_steps() {
	glide.reset();
	owed = NONE;
	linger = hover = drop = 0;
	level_at = {-1, -1};
	fell = flying = false;
}

void DigGame::step_pad(double dt) {
	// An owed step ages only while no arrow is down, and it does not expire while the rig is free
	// to take it.
	if (arrow != NONE) arrow_t += dt;
	else if (owed != NONE && (owed_t += dt) >= OWED_AIR && !(state == DRIVE && !glide)) owed = NONE;
	const Vec2i here(col(), row());
	// The pause holds only on the tile it was given for; leaving that tile or the ground ends it.
	linger = grounded && here == level_at ? linger - dt : 0;
	if (!working()) return forget_steps();
	if (state == DIG) return;
	if (!grounded || here != level_at) level_at = {-1, -1};
	if (!grounded) fell = true;
	steps();
	if (state == DRIVE) pad_stick(dt);
}

// ---- Choosing a step

void DigGame::steps() {
	if (glide) return extend_glide();
	const bool first = owed != NONE;
	const Vec2i dir = first ? owed : arrow_t >= HOLD_PAUSE ? arrow : NONE;
	if (dir == NONE || dir == UP) return;
	if (!grounded) {
		const bool late = arrow == NONE ? owed_t >= OWED_AIR : arrow_t >= HOLD_PAUSE;
		// In the air only a fresh tap down is kept for the landing; sideways steps and late ones
		// are dropped.
		if (dir != DOWN || late) owed = NONE;
		return;
	}
	const bool dropped = std::exchange(fell, false);
	const Vec2i here(col(), row()), next = here + dir;
	const bool solid = world->solid(next.x, next.y);
	if (dir == DOWN && !first) {
		if (dropped && here != level_at && solid) stand_level();
		// Half a tick of slack, because repeated subtraction of dt may leave a hair above zero.
		if (linger > DT / 2) return;
	}
	owed = NONE;
	if (dir != DOWN) facing = dir.x;
	if (solid) {
		if (start_dig(next, dir)) dig_first = first;
	} else if (dir != DOWN) {
		glide_to(next.x + 0.5, first);
	} else {
		// Asks pad_stick for half a second of downward stick. If the rig is off centre it first
		// glides to the middle of its own column, and the half second does not run down meanwhile.
		drop = 0.5;
		if (std::abs(pos.x - (next.x + 0.5)) <= 0.01) return;
		glide_to(next.x + 0.5, first);
		glide_down = true;
	}
}

void DigGame::glide_to(double x, bool first) {
	glide = x;
	glide_dir = x > pos.x ? 1 : -1;
	glide_t = 0;
	glide_first = first;
	glide_stop = glide_down = false;
}

// A held arrow carries on across open tiles without a stop.
void DigGame::extend_glide() {
	if (glide_down || arrow != Vec2i(glide_dir, 0) || arrow_t < HOLD_PAUSE || !grounded) return;
	// Inverts the easing in pad_stick, where speed is sqrt(GLIDE_EASE * distance): v * v /
	// GLIDE_EASE is where slowing would begin. Extending before that point keeps the speed up
	// across the tile border.
	const double braking = double(vel.x) * vel.x / GLIDE_EASE + 0.15;
	if (std::abs(*glide - pos.x) >= std::max(RUN_ON, braking)) return;
	const int next = static_cast<int>(std::floor(*glide)) + glide_dir;
	if (!world->solid(next, row())) {
		glide = next + 0.5;
		glide_t = 0;
		glide_first = glide_stop = false;
	}
}

void DigGame::glide_watch(int blocked, double dt) {
	glide_t += dt;
	// A glide ends on a block, after two seconds, or once the target is reached or overshot, so it
	// can't hang.
	if (blocked == 0 && glide_t < 2 && (*glide - pos.x) * glide_dir > 0.003) return;
	const Vec2 there(*glide, pos.y);
	if (blocked == 0 && std::abs(*glide - pos.x) < 0.2 && !box_hits(there)) pos = there;
	vel.x = 0;
	glide.reset();
	// Choosing again in the same tick leaves no idle tick between steps.
	steps();
}

// ---- The stick that the arrows stand for

void DigGame::pad_stick(double dt) {
	Vec2 s(0);
	const bool up = arrow == UP;
	if (glide) {
		const double left = *glide - pos.x, speed = std::sqrt(GLIDE_EASE * std::abs(left));
		s.x = static_cast<float>((left > 0 ? 1 : left < 0 ? -1 : 0) * clamped(speed / Dig::DRIVE[tier(Line::ENGINE)], 0.25, 1));
		// After letting go the speed is capped to the easing curve as well, or the rig would run
		// past the shortened target.
		if (glide_stop && grounded) vel.x = static_cast<float>(clamped(vel.x, -speed - 0.5, speed + 0.5));
		if (up) s.y = -1;
	} else if (arrow.y != 0) {
		s = Vec2(up ? clamped(steer, -1, 1) : 0, arrow.y);
	} else if (!grounded) {
		s.x = static_cast<float>(arrow.x);
	}

	if (drop > 0) {
		if (!glide) drop -= dt;
		if (up || (arrow.x != 0 && !glide) || underground()) drop = 0;
		else if (std::abs(s.x) < 0.9) s.y = 1;
	}

	if (up) {
		flying = !grounded;
		hover = HOVER;
	} else if (grounded) {
		flying = false;
		// Hovering outlasts the up arrow only if the rig was flying: sideways arrows renew it, and
		// with no arrow it runs out after HOVER.
		hover = 0;
	} else if (flying && arrow.x != 0) {
		hover = HOVER;
		s += hover_stick();
	} else if (flying && arrow == NONE && hover > 0) {
		hover -= dt;
		s = hover_stick();
	} else {
		flying = false;
	}
	stick = s;
}

// ---- A pause where something beside the rig is worth a turn

void DigGame::stand_level() {
	const int c = col(), r = row();
	linger = 0;
	level_at = {c, r};
	const bool left = worth_a_stop(c - 1, r), right = worth_a_stop(c + 1, r);
	if (!left && !right) return;
	if (can_dig(c, r + 1)) {
		const double next = std::ceil(world->hardness(c, r + 1) / drill_speed() / DT - 0.001);  // ticks that it takes by itself
		// The dig below already gives some time to turn, so only the rest is waited. If LINGER is
		// 30 ticks and the dig takes 12, the pause is 30 + 2 - 12 = 20 ticks; a dig of 32 or more
		// needs none.
		linger = std::max(0.0, std::round(LINGER / DT) + 2 - next) * DT;
	}
	if (left) lingered(c - 1, r);
	if (right) lingered(c + 1, r);
}

bool DigGame::worth_a_stop(int c, int r) const {
	if (!can_dig(c, r) || hollow_hidden(c, r)) return false;
	if (world->kind_at(c, r) == Dig::CACHE) return true;
	const int find = world->find_at(c, r);
	// Relics are judged before has_room, so a full bay doesn't hide a new one.
	if (Dig::is_relic(find)) return !relics[find - Dig::RELIC_BASE];
	if (find == 0 || !has_room(find)) return false;
	if (Dig::is_geode(find)) return true;
	if (!Dig::is_mineral(find)) return false;
	const int mineral = Dig::base_find(find);
	for (const Job& job : jobs) {
		if (job.kind == JobKind::HAUL && job.target == mineral && cargo[mineral] < job.count) return true;
		if (job.kind == JobKind::FLAWLESS && Dig::is_flawless(find)) return true;
	}
	// Half the value of the common mineral is enough: against a worth of 50, a find of 25 stops
	// the rig and one of 24 doesn't.
	return 2 * Dig::find_value(find) >= stop_worth();
}

// What is common at the deepest that the drill can cut, or that the rig has seen.
int DigGame::stop_worth() const {
	int top = 0;
	for (const Dig::Stratum& stratum : Dig::STRATA)
		if (stratum.need <= tier(Line::DRILL)) top = stratum.top;
	return Dig::find_value(DigWorld::common_mineral(std::clamp(std::min(top, deepest), 1, Dig::FLOOR_ROW - 1)));
}
