/*
 * Moves the rig's box through the tile grid and turns a held stick into drilling. `drive` sets the
 * speed from stick, engine and water, then moves sideways and upright apart, each move stopping at
 * solid tiles or slipping into an opening nearby. Pushing against solid ground calls `start_dig`,
 * which hands the rig to `drill` until the tile breaks or the cut is undone. After that `chain`
 * may start the next tile, or on the pad `steps` takes over. Rows grow downward, so a negative
 * `vel.y` is a climb.
 */
#include "src/dig/game/dig_game.h"

// The rig's box among the tiles: driving, flying, falling, sliding round corners, and drilling.

using Dig = DigData;
using Line = DigData::Line;

namespace {

constexpr double HALF_W = DigGame::RIG_W / 2, HALF_H = DigGame::RIG_H / 2;
constexpr double GAP = 0.0005;  // between the rig and what it rests on

int tile(double at) { return static_cast<int>(std::floor(at)); }

struct Covered {
	int left, right, top, bottom;
	// The right and bottom edges are drawn in a hair, so a box that ends exactly on a line, say at
	// 5.0, covers tile 4 and not 5.
	explicit Covered(const Vec2& at)
		: left(tile(at.x - HALF_W)), right(tile(at.x + HALF_W - 0.0001)), top(tile(at.y - HALF_H)), bottom(tile(at.y + HALF_H - 0.0001)) {}
};

}  // namespace

bool DigGame::box_hits(const Vec2& at) const {
	const Covered box(at);
	// Above the ceiling counts as solid, which keeps the rig from flying off the top.
	if (box.top < CEILING) return true;
	for (int r = box.top; r <= box.bottom; ++r)
		for (int c = box.left; c <= box.right; ++c)
			if (world->solid(c, r)) return true;
	return false;
}

bool DigGame::in_lava() const {
	const Covered box(pos);
	for (int r = box.top; r <= box.bottom; ++r)
		for (int c = box.left; c <= box.right; ++c)
			if (world->kind_at(c, r) == Dig::LAVA) return true;
	return false;
}

bool DigGame::touching(int dir) const {
	// Feels just beyond the side, near the top and the bottom of the box, so a tile beside either
	// part counts.
	const int c = tile(pos.x + dir * (HALF_W + 0.02));
	return world->solid(c, tile(pos.y - 0.4 * RIG_H)) || world->solid(c, tile(pos.y + 0.4 * RIG_H));
}

int DigGame::pushing_aside() const {
	// The sideways lean has to be the greater: an even diagonal such as (0.7, 0.7) digs to neither
	// side.
	if (std::abs(stick.x) <= DIG_AT || std::abs(stick.x) <= std::abs(stick.y)) return 0;
	return stick.x > 0 ? 1 : -1;
}

// ---- Driving

void DigGame::drive(double dt) {
	const double x = std::abs(stick.x) > DEAD ? stick.x : 0;
	if (x != 0) facing = x > 0 ? 1 : -1;
	// The factor 1.6 gives full thrust at 1 / 1.6, or 62.5%, of the way from `THRUST_AT` to a full
	// push.
	thrusting = fuel > 0 ? clamped((-stick.y - THRUST_AT) / (1 - THRUST_AT) * 1.6, 0, 1) : 0;
	const bool digs = !padded && thrusting == 0;  // the pad has steps for that
	// Digging down comes before moving: once it starts, the rest of the tick's driving, with its
	// fuel, is left out.
	if (digs && grounded && pushing_down() && world->solid(col(), row() + 1) && start_dig({col(), row() + 1}, {0, 1})) return;

	make_room(dt);
	const int engine = tier(Line::ENGINE);
	const bool wet = under_water || in_lava();
	const double accel = grounded ? 34.0 : x != 0 ? 16.0 : AIR_BRAKE;
	vel.x = static_cast<float>(move_toward(vel.x, x * Dig::DRIVE[engine] * (wet ? 0.6 : 1), accel * dt));
	vel.y = static_cast<float>(vel.y + GRAVITY * (wet ? 0.55 : 1) * dt);
	if (thrusting > 0) {
		const double push = wet ? Dig::WATER_THRUST : 1;
		vel.y = static_cast<float>(vel.y - Dig::THRUST[engine] * push * thrusting * dt);
		// The climb is capped here, inside the thrust branch, and the fall for all cases further
		// down.
		vel.y = std::max(vel.y, static_cast<float>(-Dig::RISE[engine] * push));
	}
	if (wet) vel = vel * std::max(0.0, 1 - Dig::WATER_DRAG * dt * 4);
	vel.y = std::min(vel.y, static_cast<float>(MAX_FALL));
	burn((BURN_IDLE + (x != 0 && grounded ? BURN_DRIVE : 0) + BURN_THRUST * thrusting) * dt);

	// Sideways first, so `slip_side` still reads `grounded` from before this tick's upright move.
	const int blocked = move_x(vel.x * dt, dt);
	const double hit = move_y(vel.y * dt, dt);
	if (glide) glide_watch(blocked, dt);
	// Climbing a shaft one tile wide with the stick not held aside, the rig is drawn to the
	// middle, clear of the edges.
	if (!grounded && x == 0 && thrusting > 0 && world->solid(col() - 1, row()) && world->solid(col() + 1, row())) {
		const Vec2 centred(move_toward(pos.x, col() + 0.5, CENTRE * dt), pos.y);
		if (!box_hits(centred)) pos = centred;
	}
	if (const int dir = pushing_aside(); digs && grounded && dir != 0) {
		const Vec2i side(tile(pos.x + dir * (HALF_W + 0.06)), row());
		// Needs contact as well as the push, so the rig drives up to a wall before it cuts.
		if ((blocked == dir || touching(dir)) && world->solid(side.x, side.y)) start_dig(side, {dir, 0});
	}
	// Only the speed above `SAFE_LAND` hurts, and a landing on the ground line never does.
	if (hit > SAFE_LAND && pos.y > SURFACE + 0.01) damage((hit - SAFE_LAND) * LAND_HIT, Hurt::FALL);
	if (hit > 1) landed(hit);
}

// Rock that came down beside the rig, or lava that turned to it, may reach into its box: it draws in to its own tile.
void DigGame::make_room(double dt) {
	if (!box_hits(pos)) return;
	const double x = clamped(pos.x, col() + HALF_W + 0.001, col() + 1 - HALF_W - 0.001);
	const double y = clamped(pos.y, row() + HALF_H + 0.001, row() + 1 - HALF_H - 0.001);
	pos = Vec2(move_toward(pos.x, x, SLIP * dt), move_toward(pos.y, y, SLIP * dt));
}

// Answers the side on which the rig was stopped, or 0 if it moved or slipped past.
int DigGame::move_x(double dx, double dt) {
	const Vec2 to = pos + Vec2(dx, 0);
	if (dx == 0) return 0;
	if (!box_hits(to)) {
		pos = to;
		return 0;
	}
	const int dir = dx > 0 ? 1 : -1;
	if (slip_side(to, dir, dt)) return 0;
	if (!box_hits(pos))  // else it is wedged, and stays until it digs
		pos.x = static_cast<float>(dir > 0 ? std::floor(to.x + HALF_W) - HALF_W - GAP : std::ceil(to.x - HALF_W) + HALF_W + GAP);
	vel.x = 0;
	return dir;
}

// In the air, a little too high or too low for the opening ahead.
bool DigGame::slip_side(const Vec2& to, int dir, double dt) {
	// Only off the ground, and only if the tile ahead in the rig's own row is open.
	if (grounded || world->solid(tile(to.x + dir * HALF_W), row())) return false;
	const double fits = clamped(pos.y, row() + HALF_H + 0.001, row() + 1 - HALF_H - 0.001);
	const Vec2 level(pos.x, move_toward(pos.y, fits, SLIP * dt));
	if (level.y == pos.y || box_hits(level)) return false;
	if (level.y < pos.y) vel.y = std::min(vel.y, 0.0f);
	pos = level;
	if (const Vec2 on(to.x, level.y); !box_hits(on)) pos = on;
	return true;
}

double DigGame::move_y(double dy, double dt) {
	const Vec2 to = pos + Vec2(0, dy);
	// Kept before `vel.y` is zeroed, as the landing speed is the answer.
	const double speed = vel.y;
	// The ground line holds the rig whether or not there is a hole in it; only pushing down lets it in.
	if (dy > 0 && pos.y <= MOUTH && to.y > SURFACE && !pushing_down() && state == DRIVE) {
		pos.y = static_cast<float>(SURFACE);
		vel.y = 0;
		grounded = true;
		// Capped at the safe speed, so that coming down on the ground line costs no hull.
		return std::min(speed, SAFE_LAND);
	}
	if (!box_hits(to)) {
		pos = to;
		grounded = stands();
		return 0;
	}
	if (dy < 0 && slip_up(to, dt)) {
		grounded = false;
		return 0;
	}
	if (dy > 0) grounded = true;
	// A box already stuck in a tile isn't moved; `make_room` eases it out over the next ticks.
	if (!box_hits(pos)) pos.y = static_cast<float>(dy > 0 ? std::floor(to.y + HALF_H) - HALF_H - GAP : std::ceil(to.y - HALF_H) + HALF_H + GAP);
	vel.y = 0;
	return dy > 0 ? speed : 0;
}

// After a bump of the head: toward an opening nearby.
bool DigGame::slip_up(const Vec2& to, double dt) {
	const int top = tile(to.y - HALF_H), c = col();
	if (top < CEILING) return false;
	auto slips = [&](int column) {
		if (world->solid(column, top)) return false;
		const Vec2 aside(move_toward(pos.x, column + 0.5, SLIP * dt), pos.y);
		// A column counts only if the rig can really move toward it; a wall between rules it out.
		if (box_hits(aside)) return false;
		pos = aside;
		if (const Vec2 up(aside.x, to.y); !box_hits(up)) pos = up;
		return true;
	};
	// With the stick held aside only that side and the rig's own column are tried, so it isn't
	// pulled against the player's wish.
	if (std::abs(stick.x) > DEAD) return slips(c + (stick.x > 0 ? 1 : -1)) || slips(c);
	const double off = pos.x - (c + 0.5);
	// The nearer side goes first; from the exact middle it is the side the rig faces.
	const int near = off > 0 ? 1 : off < 0 ? -1 : facing;
	if (slips(c)) return true;
	for (int n = 1; n <= SEEK; ++n)
		if (slips(c + near * n) || slips(c - near * n)) return true;
	return false;
}

// ---- Drilling

bool DigGame::start_dig(const Vec2i& at, const Vec2i& dir) {
	const int need = world->need_at(at.x, at.y);
	// Refused with the state untouched, so `drive` carries on with its tick.
	if (need > tier(Line::DRILL)) {
		too_hard(at.x, at.y, need);
		return false;
	}
	state = DIG;
	dig_tile = at;
	dig_dir = dir;
	dig_t = 0;
	dig_time = world->hardness(at.x, at.y) / drill_speed();
	dig_from = pos;
	// Ends centred in the tile and resting a gap above its bottom edge.
	dig_to = Vec2(at.x + 0.5, at.y + 1 - HALF_H - GAP);
	vel = Vec2(0);
	glide.reset();
	dig_first = true;
	dig_undo = false;
	if (dir.x != 0) facing = dir.x;
	return true;
}

void DigGame::drill(double dt) {
	constexpr double WAY = 0.85;  // eased while it cuts; the rest once the tile breaks
	thrusting = 0;
	// If undoing is no longer allowed midway, the cut goes on from where it had got to.
	if (dig_undo && !can_undo()) {
		dig_undo = false;
		dig_first = true;
	}
	if (!dig_undo) burn(BURN_DIG * dt);
	dig_t = dig_undo ? std::max(0.0, dig_t - dt / dig_time * UNDO) : std::min(1.0, dig_t + dt / dig_time);
	// Slow at both ends: half the time gives half the eased way, 0.425 of the distance, and the
	// end of the cut 0.85.
	pos = lerp(dig_from, dig_to, dig_t * dig_t * (3 - 2 * dig_t) * WAY);
	if (dig_undo) {
		if (dig_t > 0) return;
		dig_undo = false;
		pos = dig_from;
		state = DRIVE;
		grounded = stands();
		return;
	}
	if (dig_t < 1) return;
	pos = dig_to;
	break_tile(dig_tile.x, dig_tile.y, true);
	if (state != DIG) return;  // who heard of it had other plans
	state = DRIVE;
	// Asked again now that the tile is gone, as there may be nothing underneath.
	grounded = stands();
	if (!padded) return chain();
	linger = 0;
	if (dig_dir.y > 0 && arrow.y > 0 && grounded) stand_level();
	steps();
}

// A stick still held goes on at once.
void DigGame::chain() {
	// Breaking through into a hollow ends the chain, and the rig falls instead of drilling on.
	if (!grounded) return;
	const Vec2i next(col() + dig_dir.x, row() + dig_dir.y);
	const bool held = dig_dir.y > 0 ? pushing_down() : pushing_aside() == dig_dir.x;
	if (held && world->solid(next.x, next.y)) start_dig(next, Vec2i(dig_dir));
}
