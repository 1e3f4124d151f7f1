/*
 * Moves the rig's box through the tiles for one tick at a time, in one of two states. drive()
 * turns the stick into speed, moves along x and then y, and may call start_dig(), which freezes
 * the rig's speed and switches to DIG. From then on drill() advances the cut until the tile
 * breaks, passes it to the finds and returns to DRIVE. A dig that isn't sure remembers where it
 * began, and runs back there once let_go() has been called, unless finish_dig() makes it sure.
 */
#include "src/dig/game/rig/dig_rig.h"

#include "src/dig/game/hazards/dig_hull.h"
#include "src/dig/game/rig/dig_finds.h"

using Dig = DigData;
using enum DigTrip::State;
using Line = DigData::Line;

static constexpr double HALF_W = DigFigures::RIG_W / 2, HALF_H = DigFigures::RIG_H / 2;
static constexpr double GAP = 0.0005;  // between the rig and what it rests on

int DigRig::pushing_aside() const {
	const Vec2& stick = mine_.stick;
	// The push must pass half the stick and be more sideways than upright; an exact diagonal
	// counts as neither.
	if (std::abs(stick.x) <= DIG_AT || std::abs(stick.x) <= std::abs(stick.y)) return 0;
	return stick.x > 0 ? 1 : -1;
}

bool DigRig::touching(int dir) const {
	// Looks 0.02 beyond the side at two heights, near the top and near the bottom of the box, so a
	// wall that covers just one of them counts too.
	const int c = DigTrip::tile(mine_.pos.x + dir * (HALF_W + 0.02));
	auto wall = [&](double y) { return world().solid(c, DigTrip::tile(mine_.pos.y + y)); };
	return wall(-0.4 * RIG_H) || wall(0.4 * RIG_H);
}

void DigRig::burn(double litres) {
	if (mine_.underground()) mine_.fuel = std::max(0.0, mine_.fuel - litres * (mine_.under_water ? Dig::WATER_BURN : 1));
}

// ---- Driving

void DigRig::drive(double dt) {
	const Vec2& stick = mine_.stick;
	const double x = std::abs(stick.x) > DEAD ? stick.x : 0;
	if (x != 0) mine_.facing = x > 0 ? 1 : -1;
	// Thrust begins at 0.3 of the stick and the factor 1.6 makes it full well before the end: at
	// 0.5 up it is 0.2 / 0.7 * 1.6, about 0.46, and from about 0.74 it is 1.
	mine_.thrusting = mine_.fuel > 0 ? clamped((-stick.y - THRUST_AT) / (1 - THRUST_AT) * 1.6, 0, 1) : 0;
	const bool digs = !mine_.padded && mine_.thrusting == 0;  // the pad has steps for that
	const Vec2i below(mine_.col(), mine_.row() + 1);
	if (digs && mine_.grounded && pushing_down() && world().solid(below.x, below.y) && start_dig(below, {0, 1})) return;

	// Comes before the move, as move_x() and move_y() can't set a rig against a wall while its box
	// is already in rock.
	make_room(dt);
	speed_up(x, dt);
	const int blocked = move_x(mine_.vel.x * dt, dt);
	const double hit = move_y(mine_.vel.y * dt, dt);
	// Sent once both axes are done, since who listens may set the position or start a dig. What
	// follows has to work with either state.
	moved(blocked, dt);
	if (x == 0 && mine_.thrusting > 0) centre(dt);
	if (digs && mine_.grounded) dig_aside(blocked);
	// A landing at 12 tiles/s costs (12 - 10) * 2.5 = 5 hull points. One on the ground line costs
	// nothing.
	if (hit > SAFE_LAND && mine_.pos.y > SURFACE + 0.01) hull_.hit((hit - SAFE_LAND) * LAND_HIT, DigTrip::Hurt::FALL);
	if (hit > 1) mine_.landed(hit);
}

void DigRig::speed_up(double x, double dt) {
	Vec2& vel = mine_.vel;
	const int engine = mine_.tier(Line::ENGINE);
	const bool wet = mine_.under_water || mine_.in_lava();
	// On the ground the rig answers quickly, in the air more slowly; with the stick centred in the
	// air it brakes hardest, so it doesn't drift past a shaft.
	const double accel = mine_.grounded ? 34.0 : x != 0 ? 16.0 : AIR_BRAKE;
	vel.x = static_cast<float>(move_toward(vel.x, x * Dig::DRIVE[engine] * (wet ? 0.6 : 1), accel * dt));
	vel.y = static_cast<float>(vel.y + GRAVITY * (wet ? 0.55 : 1) * dt);
	if (mine_.thrusting > 0) {
		const double push = wet ? Dig::WATER_THRUST : 1;
		vel.y = static_cast<float>(vel.y - Dig::THRUST[engine] * push * mine_.thrusting * dt);
		// Caps the climb for this engine. Drag in a liquid comes after it, so a wet climb ends up
		// slower still.
		vel.y = std::max(vel.y, static_cast<float>(-Dig::RISE[engine] * push));
	}
	if (wet) vel = vel * std::max(0.0, 1 - Dig::WATER_DRAG * dt * 4);
	// At 14 tiles/s a tick of 1/60 s covers less than a quarter of a tile, so the rig can't skip a
	// whole tile between two box tests.
	vel.y = std::min(vel.y, static_cast<float>(MAX_FALL));
	burn((BURN_IDLE + (x != 0 && mine_.grounded ? BURN_DRIVE : 0) + BURN_THRUST * mine_.thrusting) * dt);
}

// A rig that flies up a shaft keeps off its walls.
void DigRig::centre(double dt) {
	const int c = mine_.col(), r = mine_.row();
	if (mine_.grounded || !world().solid(c - 1, r) || !world().solid(c + 1, r)) return;
	const Vec2 centred(move_toward(mine_.pos.x, c + 0.5, CENTRE * dt), mine_.pos.y);
	if (!mine_.box_hits(centred)) mine_.pos = centred;
}

void DigRig::dig_aside(int blocked) {
	const int dir = pushing_aside();
	// A dig aside needs contact, either from a blocked move just now or from a wall right beside
	// the rig.
	if (dir == 0 || (blocked != dir && !touching(dir))) return;
	const Vec2i side(DigTrip::tile(mine_.pos.x + dir * (HALF_W + 0.06)), mine_.row());
	if (world().solid(side.x, side.y)) start_dig(side, {dir, 0});
}

// Rock that came down beside the rig, or lava that turned to it, may reach into its box: it draws in to its own tile.
void DigRig::make_room(double dt) {
	Vec2& pos = mine_.pos;
	if (!mine_.box_hits(pos)) return;
	// The nearest place where the box lies wholly in its own tile: its centre between 0.391 and
	// 0.609 of the width. It goes there at SLIP's pace and doesn't jump.
	const double x = clamped(pos.x, mine_.col() + HALF_W + 0.001, mine_.col() + 1 - HALF_W - 0.001);
	const double y = clamped(pos.y, mine_.row() + HALF_H + 0.001, mine_.row() + 1 - HALF_H - 0.001);
	pos = Vec2(move_toward(pos.x, x, SLIP * dt), move_toward(pos.y, y, SLIP * dt));
}

int DigRig::move_x(double dx, double dt) {
	Vec2& pos = mine_.pos;
	const Vec2 to = pos + Vec2(dx, 0);
	if (dx == 0) return 0;
	if (!mine_.box_hits(to)) {
		pos = to;
		return 0;
	}
	const int dir = dx > 0 ? 1 : -1;
	if (slip_side(to, dir, dt)) return 0;
	if (!mine_.box_hits(pos))  // else it is wedged, and stays until it digs
		pos.x = static_cast<float>(dir > 0 ? std::floor(to.x + HALF_W) - HALF_W - GAP : std::ceil(to.x - HALF_W) + HALF_W + GAP);
	mine_.vel.x = 0;
	return dir;
}

// In the air, a little too high or too low for the opening ahead.
bool DigRig::slip_side(const Vec2& to, int dir, double dt) {
	Vec2& pos = mine_.pos;
	// If the tile ahead in the rig's own row is solid there is no opening to slip into; here just
	// a lip above or below may be in the way.
	if (mine_.grounded || world().solid(DigTrip::tile(to.x + dir * HALF_W), mine_.row())) return false;
	const double fits = clamped(pos.y, mine_.row() + HALF_H + 0.001, mine_.row() + 1 - HALF_H - 0.001);
	const Vec2 level(pos.x, move_toward(pos.y, fits, SLIP * dt));
	if (level.y == pos.y || mine_.box_hits(level)) return false;
	// Raised over a lip, the rig loses its fall, or it would sink back against the same edge.
	if (level.y < pos.y) mine_.vel.y = std::min(mine_.vel.y, 0.0f);
	pos = level;
	if (const Vec2 on(to.x, level.y); !mine_.box_hits(on)) pos = on;
	return true;
}

double DigRig::move_y(double dy, double dt) {
	Vec2 &pos = mine_.pos, &vel = mine_.vel;
	const Vec2 to = pos + Vec2(0, dy);
	const double speed = vel.y;
	// The ground line holds the rig whether or not there is a hole in it; only pushing down lets it in.
	if (dy > 0 && pos.y <= MOUTH && to.y > SURFACE && !pushing_down() && mine_.state == DRIVE) {
		pos.y = static_cast<float>(SURFACE);
		vel.y = 0;
		mine_.grounded = true;
		// The speed is capped at what does no harm: the landing is still heard, but never hurts.
		return std::min(speed, SAFE_LAND);
	}
	if (!mine_.box_hits(to)) {
		pos = to;
		mine_.grounded = mine_.stands();
		return 0;
	}
	// Only a climb can slip round an edge overhead; a fall that meets rock is a landing.
	if (dy < 0 && slip_up(to, dt)) {
		mine_.grounded = false;
		return 0;
	}
	if (dy > 0) mine_.grounded = true;
	if (!mine_.box_hits(pos))
		pos.y = static_cast<float>(dy > 0 ? std::floor(to.y + HALF_H) - HALF_H - GAP : std::ceil(to.y - HALF_H) + HALF_H + GAP);
	vel.y = 0;
	return dy > 0 ? speed : 0;
}

// After a bump of the head: toward an opening nearby.
bool DigRig::slip_up(const Vec2& to, double dt) {
	Vec2& pos = mine_.pos;
	const int top = DigTrip::tile(to.y - HALF_H), c = mine_.col();
	if (top < CEILING) return false;
	auto slips = [&](int column) {
		if (world().solid(column, top)) return false;
		const Vec2 aside(move_toward(pos.x, column + 0.5, SLIP * dt), pos.y);
		if (mine_.box_hits(aside)) return false;
		pos = aside;
		if (const Vec2 up(aside.x, to.y); !mine_.box_hits(up)) pos = up;
		return true;
	};
	// The stick chooses the side here. Without it the search goes outward from the own column,
	// nearer side first: at 4.7 it tries columns 4, 5, 3, 6, 2, 7, 1 and takes the first that is
	// open and within reach of the box.
	if (std::abs(mine_.stick.x) > DEAD) return slips(c + (mine_.stick.x > 0 ? 1 : -1)) || slips(c);
	const double off = pos.x - (c + 0.5);
	const int near = off > 0 ? 1 : off < 0 ? -1 : mine_.facing;
	if (slips(c)) return true;
	for (int n = 1; n <= SEEK; ++n)
		if (slips(c + near * n) || slips(c - near * n)) return true;
	return false;
}

// ---- Drilling

bool DigRig::start_dig(const Vec2i& at, const Vec2i& dir, bool sure) {
	const int need = world().need_at(at.x, at.y);
	// A refusal comes before any field is written, so the rig goes on driving as it was.
	if (need > mine_.tier(Line::DRILL)) {
		mine_.too_hard(at.x, at.y, need);
		return false;
	}
	mine_.state = DIG;
	mine_.dig_tile = at;
	mine_.dig_dir = dir;
	mine_.dig_t = 0;
	mine_.dig_time = world().hardness(at.x, at.y) / mine_.drill_speed();
	mine_.dig_from = mine_.pos;
	// Centred in the tile, resting a GAP above its floor: for row 5 that is 5 + 1 - 0.37 - 0.0005
	// = 5.6295.
	mine_.dig_to = Vec2(at.x + 0.5, at.y + 1 - HALF_H - GAP);
	mine_.vel = Vec2(0);
	sure_ = sure;
	back_ = false;
	if (dir.x != 0) mine_.facing = dir.x;
	return true;
}

void DigRig::drill(double dt) {
	mine_.thrusting = 0;
	// Rock has filled the place where the dig began, so it goes on and becomes sure; running back
	// would end inside that rock.
	if (back_ && !can_go_back()) finish_dig();
	if (back_) return run_back(dt);
	burn(BURN_DIG * dt);
	cut_to(std::min(1.0, mine_.dig_t + dt / mine_.dig_time));
	if (mine_.dig_t < 1) return;
	mine_.pos = mine_.dig_to;
	finds_.break_tile(mine_.dig_tile.x, mine_.dig_tile.y, true);
	// Breaking a tile can set off calls that change the state. Going on to drive_on() would
	// overwrite what they chose.
	if (mine_.state != DIG) return;  // who heard of it had other plans
	drive_on();
	if (mine_.padded) cut_through();
	else chain();
}

void DigRig::run_back(double dt) {
	// Runs back three times as fast as it cut: a dig of 0.9 s is undone in 0.3 s at most. No fuel
	// is burnt on the way.
	cut_to(std::max(0.0, mine_.dig_t - dt / mine_.dig_time * UNDO));
	if (mine_.dig_t > 0) return;
	back_ = false;
	mine_.pos = mine_.dig_from;
	drive_on();
}

void DigRig::cut_to(double share) {
	constexpr double WAY = 0.85;  // eased while it cuts; the rest once the tile breaks
	mine_.dig_t = share;
	// Slow at both ends and quicker between: at half the cut the rig has come 0.5 * 0.85 = 0.425
	// of the way. Since it depends on the share alone, running back retraces the same path.
	mine_.pos = lerp(mine_.dig_from, mine_.dig_to, share * share * (3 - 2 * share) * WAY);
}

void DigRig::drive_on() {
	mine_.state = DRIVE;
	mine_.grounded = mine_.stands();
}

// A stick still held goes on at once.
void DigRig::chain() {
	if (!mine_.grounded) return;
	const Vec2i next(mine_.col() + mine_.dig_dir.x, mine_.row() + mine_.dig_dir.y);
	const bool held = mine_.dig_dir.y > 0 ? pushing_down() : pushing_aside() == mine_.dig_dir.x;
	if (held && world().solid(next.x, next.y)) start_dig(next, Vec2i(mine_.dig_dir));
}

// ---- Digs that may be taken back

bool DigRig::can_go_back() const { return mine_.state == DIG && !sure_ && !mine_.box_hits(mine_.dig_from); }

void DigRig::let_go() { back_ = mine_.state == DIG && !sure_; }

bool DigRig::finish_dig() {
	// Needs a dig that is running back; one that still goes forward isn't made sure by this.
	if (mine_.state != DIG || !back_) return false;
	back_ = false;
	sure_ = true;
	return true;
}
