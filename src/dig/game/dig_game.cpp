#include "src/dig/game/dig_pieces.h"

DigGame::DigGame(int64_t seed, int claim_number, int twist_row)
	: DigMine("DigGame"), pieces_(new Pieces{*this}), pad(pieces_->pad), kit(pieces_->kit), post(pieces_->post), counter(pieces_->counter) {
	claim = std::max(1, claim_number);
	twist = DigData::twist_valid(twist_row);
	cut(seed);
	park_home();
	pieces_->jobs.post();
}

DigGame::~DigGame() = default;

// ---- One step. Its order is part of the rules.

void DigGame::advance(double dt) {
	prev_pos = pos;
	++ticks;
	claim_time += dt;
	pieces_->finds.step(dt);
	kit.step(dt);
	world->flow(dt);
	shave_t += dt;
	pieces_->rockfall.step(dt);
	pieces_->gas.step(dt);
	pieces_->creatures.step(dt);
	pieces_->traps.step(dt);
	pieces_->hollows.step(dt);
	if (padded) pad.step(dt);
	switch (state) {
	case DRIVE: pieces_->rig.drive(dt); break;
	case DIG: pieces_->rig.drill(dt); break;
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
	stood = pieces_->rig.stood();
	pieces_->elements.watch_layer();
	if (underground() && state != TOPSIDE) {
		watch_depth();
		pieces_->elements.watch_water();
		pieces_->traps.watch();
		pieces_->creatures.watch(dt);
		pieces_->elements.wear(dt);
		pieces_->quakes.step(dt);
	}
	pieces_->hull.tell_wear(dt);
	if (!underground()) return;
	if (hull <= 0) wreck(Wreck::HULL);
	else if (fuel <= 0) wreck(Wreck::FUEL);
}

void DigGame::watch_depth() {
	const int r = tile(stood.y);
	trip_deepest = std::max(trip_deepest, r);
	claim_deepest = std::max(claim_deepest, r);
	if (r <= deepest) return;
	deepest = r;
	deeper(r);
}

void DigGame::on_flowed(int c, int r, int k) {
	if (k == DigData::WATER) return water_reached(c, r);
	lava_reached(c, r);
	pieces_->gas.light_around(Vec2(c + 0.5, r + 0.5), 0.5);
}

// ---- For benches and tests

int DigGame::spawn_creature(int kind, const Vec2& at) { return pieces_->creatures.spawn(kind, at); }
bool DigGame::arm_trap(int c, int r) { return pieces_->traps.arm(c, r); }
void DigGame::release_gas(int c, int r) { pieces_->gas.release(c, r); }
void DigGame::loosen(int c, int r, int from) { pieces_->rockfall.loosen(c, r, from); }
