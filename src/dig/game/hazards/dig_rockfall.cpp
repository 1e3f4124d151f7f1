#include "src/dig/game/hazards/dig_rockfall.h"

#include "src/dig/game/hazards/dig_hull.h"

using Dig = DigData;
using enum DigTrip::State;
using Rock = DigTrip::Rock;

void DigRockfall::loosen(int c, int r, int from) {
	if (!comes_loose(world().kind_at(c, r)) || world().solid(c, r + 1)) return;
	auto waits_here = [&](const Rock& rock) { return rock.live && rock.wait > 0 && DigTrip::tile(rock.at) == Vec2i(c, r); };
	const auto slot = std::ranges::find(mine_.rocks, false, &Rock::live);
	if (slot == mine_.rocks.end() || std::ranges::any_of(mine_.rocks, waits_here)) return;
	*slot = {.live = true, .at = Vec2(c + 0.5, r + 0.5), .wait = LOOSE_WAIT, .layer = uint8_t(world().layer_at(c, r)), .from = uint8_t(from)};
	++mine_.rocks_live;
	mine_.rock_loose(c, r);
}

void DigRockfall::gone(Rock& rock) {
	if (std::exchange(rock, {}).live) --mine_.rocks_live;
}

void DigRockfall::clear() {
	for (Rock& rock : mine_.rocks) gone(rock);
}

void DigRockfall::clear_tile(int c, int r) {
	if (!comes_loose(world().kind_at(c, r))) return;
	for (Rock& rock : mine_.rocks)
		if (rock.live && DigTrip::tile(rock.at) == Vec2i(c, r)) gone(rock);
}

void DigRockfall::step(double dt) {
	if (mine_.rocks_live == 0) return;
	for (Rock& rock : mine_.rocks) {
		if (!rock.live) continue;
		if (rock.wait > 0) wait(rock, dt);
		else fall(rock, dt);
	}
}

void DigRockfall::wait(Rock& rock, double dt) {
	rock.wait = static_cast<float>(rock.wait - dt);
	const Vec2i at = DigTrip::tile(rock.at);
	if (!comes_loose(world().kind_at(at.x, at.y))) return gone(rock);
	if (rock.wait > 0) return;
	world().clear(at.x, at.y);
	loosen(at.x, at.y - 1, rock.from);
}

void DigRockfall::fall(Rock& rock, double dt) {
	constexpr double HALF = 0.45, SINKS = 0.4;
	const Vec2& rig = mine_.pos;
	rock.speed = static_cast<float>(std::min(rock.speed + GRAVITY * dt, MAX_FALL));
	const double y = rock.at.y + rock.speed * dt, bottom = y + 0.5;
	const int c = DigTrip::tile(rock.at.x), below = DigTrip::tile(bottom);
	const bool meets = std::abs(rock.at.x - rig.x) < ROCK_REACH && y + HALF > rig.y - RIG_H / 2 && y - HALF < rig.y + RIG_H / 2;
	if (meets && mine_.state != TOPSIDE && mine_.state != LIFT) return strike(rock, c, DigTrip::tile(y));

	const bool solid = world().solid(c, below);
	const bool sunk = DigWorld::is_fluid(world().kind_at(c, below)) && bottom >= below + SINKS;
	if (!solid && !sunk) {
		rock.at.y = static_cast<float>(y);
		return;
	}
	const int r = solid ? below - 1 : below;
	if (r >= 0 && !world().solid(c, r)) world().set_kind(c, r, Dig::GRAVEL);
	mine_.rock_landed(c, r, false);
	miss(rock, r);
	gone(rock);
}

void DigRockfall::strike(Rock& rock, int c, int r) {
	double hit = Dig::ROCK_HIT[rock.layer] * mine_.danger();
	if (rock.from == ROCK_ROOF) hit = std::min(hit, std::max(0.0, mine_.hull - std::max(1.0, mine_.max_hull() * Dig::HOLLOW_ROOF_KEEP)));
	mine_.shave_t = 0;
	hull_.hit(hit, DigTrip::Hurt::ROCK);
	mine_.rock_landed(c, r, true);
	gone(rock);
}

// It came down right beside the rig, and nothing of the same fall is still above.
void DigRockfall::miss(const Rock& rock, int r) {
	using enum DigTrip::Shave;
	const Vec2& rig = mine_.pos;
	if (rock.from == ROCK_NOBODY || rock.from == ROCK_ROOF || std::abs(r - mine_.row()) > 1) return;
	const double gap = std::abs(rock.at.x - rig.x) - ROCK_REACH;
	if (gap < 0 || gap > Dig::SHAVE_NEAR) return;
	for (const Rock& other : mine_.rocks)
		if (&other != &rock && other.live && other.from == rock.from && std::abs(other.at.x - rig.x) < ROCK_REACH && other.at.y < rig.y) return;
	hull_.miss(rock.from == ROCK_TRAP ? TRAP : rock.from == ROCK_QUAKE ? QUAKE : ROCK, gap);
}
