#include "src/dig/game/dig_game.h"

using Line = DigData::Line;

DigGame::DigGame(int64_t seed, int claim_number, int twist_row) : Node("DigGame") {
	claim = std::max(1, claim_number);
	twist = DigData::twist_valid(twist_row);
	cut(seed);
	park_home();
	post_jobs();
}

void DigGame::cut(int64_t seed) {
	world = std::make_unique<DigWorld>(seed, claim, twist);
	world->flowed.connect(*this, &DigGame::on_flowed);
	rng.set_seed(static_cast<uint64_t>(seed) * 7349 + int64_t{claim} * 131 + 17);
	roofs.assign(world->hollows.size(), {});
	old_text_.clear();
}

// ---- One step. Its order is part of the rules.

void DigGame::advance(double dt) {
	prev_pos = pos;
	++ticks;
	claim_time += dt;
	if (streak_left > 0 && (streak_left -= dt) <= 0.0001) {
		streak_left = 0;
		streak = 0;
	}
	honk_t_ = std::max(0.0, honk_t_ - dt);
	world->flow(dt);
	shave_t += dt;
	step_rocks(dt);
	step_gas(dt);
	step_creatures(dt);
	step_traps(dt);
	step_hollows(dt);
	if (padded) step_pad(dt);
	switch (state) {
	case DRIVE: drive(dt); break;
	case DIG: drill(dt); break;
	case LIFT: lift(dt); break;
	default: thrusting = 0;
	}
	if (working()) watch(dt);
}

void DigGame::lift(double dt) {
	lift_t += dt;
	pos.y = static_cast<float>(std::max(CEILING + RIG_H, pos.y - dt * (2.0 + lift_t * 30.0)));
	if (lift_t >= SKYHOOK_TIME) come_up();
}

// What follows the rig while it drives or drills.
void DigGame::watch(double dt) {
	constexpr double TRIP_FROM = 1.2;
	if (state == DRIVE) {
		const bool near = at_store();
		if (near && !by_store) come_up();
		by_store = near;
	}
	if (!on_trip && pos.y > TRIP_FROM) trip_begins(0);
	stood = padded && state == DIG && !dig_first ? dig_from : pos;
	layer_watch();
	if (underground() && state != TOPSIDE) {
		const int r = static_cast<int>(std::floor(stood.y));
		trip_deepest = std::max(trip_deepest, r);
		claim_deepest = std::max(claim_deepest, r);
		if (r > deepest) {
			deepest = r;
			deeper(r);
		}
		water_watch();
		trap_watch();
		creature_spawn(dt);
		lava_touch(dt);
		strain_watch(dt);
		quake(dt);
	}
	wear_report(dt);
	if (!underground()) return;
	if (hull <= 0) wreck(Wreck::HULL);
	else if (fuel <= 0) wreck(Wreck::FUEL);
}

void DigGame::burn(double litres) {
	if (underground()) fuel = std::max(0.0, fuel - litres * (under_water ? DigData::WATER_BURN : 1));
}

void DigGame::earn(int64_t bonus) {
	money += bonus;
	earned += bonus;
	bonuses += bonus;
}

// ---- The rig

int DigGame::capacity() const {
	return static_cast<int>(DigData::CARGO[tier(Line::CARGO)]) + (has_mark(PACKER) ? DigData::PACKER_SLOTS : 0);
}

double DigGame::lamp() const {
	const DigData::Twist& rules = world->twist_rules();
	double dark = DigData::STRATA[std::max(0, layer_now)].dark;
	if (row() >= rules.dark_row) dark = std::min(dark, rules.dark);
	return DigData::LAMP[tier(Line::LAMP)] * dark * (1 - lamp_dim);
}

bool DigGame::can_dig(int c, int r) const { return world->solid(c, r) && world->need_at(c, r) <= tier(Line::DRILL); }

int64_t DigGame::cargo_value() const {
	int64_t sum = cargo_streak;
	for (int m = 1; m < int(cargo.size()); ++m)
		if (cargo[m]) sum += world->sale_value(m) * (cargo[m] + cargo_flawless[m] * (DigData::FLAWLESS_MULT - 1));
	return sum;
}

Vec2 DigGame::hover_stick() const {
	const double push = DigData::THRUST[tier(Line::ENGINE)] * (under_water ? DigData::WATER_THRUST : 1);
	const double want = clamped((GRAVITY * (under_water ? 0.55 : 1) + vel.y * 6.0) / push, 0, 1);
	return want <= 0 ? Vec2(0) : Vec2(0, -(THRUST_AT + want * (1 - THRUST_AT) / 1.6));
}

bool DigGame::at_store() const {
	return pos.y > STORE_HIGH && pos.y < -0.25 && std::abs(pos.x - DigData::SHOP_COL) <= STORE_REACH;
}

bool DigGame::bank() {
	if (state != DRIVE || underground()) return false;
	come_up();
	return true;
}
