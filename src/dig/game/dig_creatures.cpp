/*
 * Brings beasts in around the rig, moves them by mood and lets them bite or dim the lamp, and runs
 * the roof traps. Beasts and traps sit in fixed slots with a `live` flag, counted by `beasts_live`
 * and `traps_live` so that idle steps end early. `step_creatures` picks one behaviour for a beast
 * each tick, and mood changes go through `set_mood`, which starts the flight timer. A trap is
 * armed by `trap_watch`, counts down in `step_traps` and then brings its tile down by `spring`.
 */
#include "src/dig/game/dig_game.h"

// Three minds: drifters come to a rig that keeps still, burrowers eat their way to it, dimmers live on its light. And
// the traps that those who dug here before left in their roofs.

using Dig = DigData;

namespace {

// Floor, not a plain cast, so that -0.5 lands in tile -1 and not in 0.
int tile(double at) { return static_cast<int>(std::floor(at)); }
int idle_mood(int kind) { return kind == Dig::BURROWER ? Dig::BURROWING : Dig::DRIFTING; }
int sign(double v) { return v > 0 ? 1 : v < 0 ? -1 : 0; }

}  // namespace

bool DigGame::lives_in(int kind, int layer) const {
	if (layer == Dig::creature(kind).layer) return true;
	// Dimmers also live in strata that begin at the twist's dark row or below; a negative layer is
	// turned away before it can index the table.
	return kind == Dig::DIMMER && layer >= 0 && Dig::STRATA[layer].top >= world->twist_rules().dark_row;
}

void DigGame::creature_spawn(double dt) {
	if ((spawn_t += dt) < Dig::CREATURE_SPAWN) return;
	spawn_t = 0;
	const double more = Dig::claim_scale(claim).creatures;
	for (int kind = 0; kind < Dig::CREATURE_KINDS; ++kind) {
		const auto there = std::ranges::count_if(beasts, [kind](const Beast& beast) { return beast.live && beast.kind == kind; });
		// The cap grows with the claim: a count of 2 at a scale of 1.5 allows 3.
		if (!lives_in(kind, layer_now) || there >= rounded(Dig::creature(kind).count * more)) continue;
		// One attempt a round, and the round ends even if no place was found. Later kinds get a
		// turn only when the earlier ones are full or don't live here.
		if (const std::optional<Vec2> at = creature_place(kind)) spawn_creature(kind, *at);
		return;
	}
}

std::optional<Vec2> DigGame::creature_place(int kind) {
	constexpr int TRIES = 16, CHOOSY = 10, LAWN = 4;
	for (int i = 0; i < TRIES; ++i) {
		const double far = rng.real(Dig::CREATURE_NEAR, Dig::CREATURE_FAR), angle = rng.real() * TAU;
		const Vec2 spot = pos + Vec2(std::cos(angle), std::sin(angle)) * far;
		const int c = tile(spot.x), r = tile(spot.y);
		const int there = world->kind_at(c, r);
		if (r < LAWN || r >= Dig::FLOOR_ROW || !DigWorld::inside(c, r) || !lives_in(kind, world->layer_at(c, r)) || hollow_hidden(c, r)) continue;
		// Drifters want water; open air will do only from the eleventh try on, when ten have
		// failed.
		if (kind == Dig::DRIFTER && there != Dig::WATER && !(there == Dig::EMPTY && i >= CHOOSY)) continue;
		if (kind == Dig::BURROWER && there != Dig::ROCK && there != Dig::BONE && there != Dig::GRAVEL) continue;
		return Vec2(c + 0.5, r + 0.5);
	}
	return std::nullopt;
}

int DigGame::spawn_creature(int kind, const Vec2& at) {
	// The slot's index is the creature's id in the events. With no slot free nothing is spawned
	// and -1 comes back.
	const auto slot = std::ranges::find(beasts, false, &Beast::live);
	if (slot == beasts.end()) return -1;
	kind = std::clamp(kind, 0, Dig::CREATURE_KINDS - 1);
	*slot = {.live = true, .kind = uint8_t(kind), .mood = uint8_t(idle_mood(kind)), .facing = at.x < pos.x ? 1 : -1, .at = at, .prev = at};
	++beasts_live;
	const int i = static_cast<int>(slot - beasts.begin());
	creature_spawned(i, kind, at);
	return i;
}

void DigGame::dismiss(Beast& beast) {
	// The slot is emptied before the event goes out, so the kind has to come from the copy; a slot
	// that wasn't live leaves the count alone.
	const Beast gone = std::exchange(beast, {});
	if (!gone.live) return;
	--beasts_live;
	creature_gone(static_cast<int>(&beast - beasts.data()), gone.kind);
}

void DigGame::clear_creatures() {
	for (Beast& beast : beasts) dismiss(beast);
	set_lamp_dim(0);
}

void DigGame::set_mood(Beast& beast, int mood) {
	// Staying in a mood neither restarts the flight timer nor tells of the flight again.
	if (beast.mood == mood) return;
	beast.mood = static_cast<uint8_t>(mood);
	if (mood != Dig::FLEEING) return;
	beast.flee = Dig::FLEE_TIME;
	creature_fled(static_cast<int>(&beast - beasts.data()), beast.kind);
}

// ---- Moving

bool DigGame::creature_can(int kind, int c, int r) const {
	if (r < 2 || r >= Dig::FLOOR_ROW || !DigWorld::inside(c, r)) return false;
	const int there = world->kind_at(c, r);
	// Dimmers pass through any tile within the bounds above; the others are held by what the tile
	// is made of.
	if (kind == Dig::DIMMER || there == Dig::EMPTY) return true;
	if (kind == Dig::DRIFTER) return there == Dig::WATER;
	const bool soft = there == Dig::ROCK || there == Dig::BONE || there == Dig::GRAVEL || there == Dig::TIMBER;
	// A burrower won't eat a tile with a find in it, so it can't destroy one.
	return soft && !world->find_at(c, r);
}

bool DigGame::creature_go(Beast& beast, const Vec2& dir, double speed, double dt) {
	if (dir == Vec2(0)) return true;
	const Vec2 step = normalized(dir) * (speed * dt);
	// The full step first, then its sideways part, then its upright part, so a beast slides along
	// a wall. A step of (0.03, 0.04) that is blocked is tried as (0.03, 0) and then as (0, 0.04).
	for (const Vec2& way : {step, Vec2(step.x, 0), Vec2(0, step.y)}) {
		const Vec2 to = beast.at + way;
		const int c = tile(to.x), r = tile(to.y);
		if (way == Vec2(0) || !creature_can(beast.kind, c, r)) continue;
		// Eaten before the beast moves in, so that it never stands inside solid ground.
		if (beast.kind == Dig::BURROWER && world->solid(c, r)) burrow(c, r);
		beast.at = to;
		if (std::abs(way.x) > 0.0001) beast.facing = sign(way.x);
		return true;
	}
	return false;
}

void DigGame::burrow(int c, int r) {
	world->clear(c, r);
	burrow_dug(c, r);
	loosen(c, r - 1);
	// Three times in ten one upper neighbour is loosened too, left or right by an even chance.
	if (rng.real() < 0.3) loosen(rng.real() < 0.5 ? c + 1 : c - 1, r - 1);
}

// ---- Their minds

void DigGame::step_creatures(double dt) {
	if (beasts_live == 0) {
		// With no beast left the lamp still has to recover, step by step.
		if (lamp_dim > 0) set_lamp_dim(std::max(0.0, lamp_dim - Dig::DIM_RATE * dt));
		return;
	}
	// Drilling counts as keeping still, though the rig creeps forward, so it draws drifters.
	const bool still = state == DIG || (glm::length(vel) < Dig::STILL && thrusting < 0.05);
	double dim = 0;
	for (Beast& beast : beasts) {
		if (!beast.live) continue;
		beast.prev = beast.at;
		beast.age = static_cast<float>(beast.age + dt);
		beast.rest = static_cast<float>(std::max(0.0, beast.rest - dt));
		const Vec2 to_rig = pos - beast.at;
		const double far = glm::length(to_rig);
		const Dig::CreatureKind& info = Dig::creature(beast.kind);
		if (far > Dig::CREATURE_LOSE || !working()) {
			dismiss(beast);
			continue;
		}
		// Flight comes before the other behaviours: a fleeing beast neither bites nor dims until
		// its time is up. Then it vanishes if it is far enough off, or else goes back to its idle
		// mood.
		if (beast.mood == Dig::FLEEING) {
			beast.flee = static_cast<float>(beast.flee - dt);
			creature_go(beast, -to_rig, info.hunt * Dig::FLEE_SPEED, dt);
			if (beast.flee <= 0 && far > Dig::CREATURE_FAR) dismiss(beast);
			else if (beast.flee <= 0) set_mood(beast, idle_mood(beast.kind));
		} else if (beast.kind == Dig::DIMMER) {
			// Several dimmers don't add up; the strongest one counts.
			dim = std::max(dim, dimmer(beast, to_rig, dt));
		} else if (thrusting > 0.3 && far < info.notice) {
			// Strong thrust close by scares drifters and burrowers; dimmers were dealt with in the
			// branch before.
			set_mood(beast, Dig::FLEEING);
		} else if (beast.mood == Dig::HUNTING) {
			hunt(beast, to_rig, still, dt);
		} else {
			wander(beast, to_rig, still, dt);
		}
		if (beast.live && ticks % CREATURE_TELL == 0)
			creature_moved(static_cast<int>(&beast - beasts.data()), beast.at, beast.facing, beast.mood);
	}
	const double now = move_toward(lamp_dim, dim, Dig::DIM_RATE * dt);
	// Only the darkening is summed, not the recovery, and it is told in lumps of at least 0.1
	// instead of each tick.
	lamp_sum += std::max(0.0, now - lamp_dim);
	if (now > lamp_dim && lamp_sum >= 0.1) creature_hit(Dig::DIMMER, std::exchange(lamp_sum, 0), "lamp");
	set_lamp_dim(now);
}

void DigGame::hunt(Beast& beast, const Vec2& to_rig, bool still, double dt) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	const double far = glm::length(to_rig);
	creature_go(beast, to_rig, info.hunt, dt);
	// The hunt is dropped only well beyond the range at which it starts, so a beast at the edge
	// doesn't waver: with a notice of 5 it begins below 5 and ends beyond 7. A drifter also gives
	// up once the rig moves off and is more than 2 away.
	if (far < 0.8 && beast.rest <= 0) bite(beast);
	else if (far > info.notice * 1.4 || (beast.kind == Dig::DRIFTER && !still && far > 2)) set_mood(beast, idle_mood(beast.kind));
}

void DigGame::wander(Beast& beast, const Vec2& to_rig, bool still, double dt) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	const double t = beast.age, i = static_cast<double>(&beast - beasts.data());
	// The slot number shifts the waves, so that beasts of one age don't drift in step.
	Vec2 way(std::sin(t * 0.7 + i * 2.1), std::cos(t * 0.5 + i * 1.3) * 0.6);
	if (beast.kind == Dig::BURROWER) way = Vec2(sign(to_rig.x) * 0.8 + way.x * 0.5, way.y * 0.7 + sign(to_rig.y) * 0.25);
	// When blocked, its age skips ahead, which turns the heading for the next tick.
	if (!creature_go(beast, way, info.drift, dt)) beast.age = static_cast<float>(beast.age + 1.3);
	if (glm::length(to_rig) >= info.notice) return;
	if (still || beast.kind != Dig::DRIFTER) set_mood(beast, Dig::HUNTING);
	else beast.facing = to_rig.x < 0 ? -1 : 1;
}

void DigGame::bite(Beast& beast) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	beast.rest = Dig::NIP_EVERY;
	const double amount = info.hit * danger();
	damage(amount, Hurt::CREATURE);
	creature_hit(beast.kind, amount, info.hits);
	if (beast.kind == Dig::BURROWER) set_mood(beast, Dig::FLEEING);
}

// It keeps a little way off, farther from a good lamp, and shies when the rig turns to it. Answers how much it dims.
double DigGame::dimmer(Beast& beast, const Vec2& to_rig, double dt) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	const double light = Dig::LAMP[tier(Dig::Line::LAMP)], push = light / Dig::LAMP[Dig::TOP_TIER];
	// The distance it keeps: 1.5 tiles with no light, 3.5 at half the top lamp, 5.5 at the top.
	// Between that and 0.3 less it stays put, so it doesn't jitter.
	const double far = glm::length(to_rig), hold = 1.5 + 4 * push;
	// Negative when the rig faces the beast: a beast to the right makes `to_rig.x` negative while
	// `facing` is 1.
	if (to_rig.x * facing < 0 && far < light * 1.2) {
		set_mood(beast, Dig::FLEEING);
		// Cuts short the full flight time that `set_mood` has just given.
		beast.flee = std::min(beast.flee, 0.8f);
		creature_go(beast, -to_rig, info.hunt * (0.6 + push), dt);
	} else {
		set_mood(beast, far < info.notice * 1.5 ? Dig::HUNTING : Dig::DRIFTING);
		if (far > hold) creature_go(beast, to_rig, info.hunt * (1 - 0.5 * push), dt);
		else if (far < hold - 0.3) creature_go(beast, -to_rig, info.hunt * 0.5, dt);
		beast.facing = to_rig.x < 0 ? -1 : 1;
	}
	// Full strength within 1 tile, half at 3.5, none from 6 on.
	return info.hit * std::min(danger(), 1.25) * clamped(1 - (far - 1) / 5, 0, 1);
}

void DigGame::set_lamp_dim(double dim) {
	lamp_dim = clamped(dim, 0, 0.9);
	// Small changes aren't told, except the return to exactly 0; without that a listener would be
	// left with a last trace of dimness.
	if (std::abs(lamp_dim - lamp_told) < 0.05 && (lamp_dim > 0 || lamp_told == 0)) return;
	lamp_told = lamp_dim;
	lamp_eaten(lamp_dim);
}

// ---- Traps: a rigged stretch of a gallery's roof

void DigGame::trap_watch() {
	const int c = tile(stood.x);
	for (int r : {tile(stood.y) - 1, tile(stood.y) - 2}) {
		if (world->kind_at(c, r) != Dig::RIGGED) continue;
		// Back to the left end of the run first, so that the whole rigged stretch is armed, not
		// just the tile overhead.
		int from = c;
		while (world->kind_at(from - 1, r) == Dig::RIGGED) --from;
		for (int x = from; world->kind_at(x, r) == Dig::RIGGED; ++x) arm_trap(x, r);
	}
}

bool DigGame::arm_trap(int c, int r) {
	const auto slot = std::ranges::find(traps, false, &Trap::live);
	const bool armed = std::ranges::any_of(traps, [&](const Trap& trap) { return trap.live && trap.tile == Vec2i(c, r); });
	// Safe to ask again while the rig stays below: an armed tile is refused, and so is one more
	// when the slots are full.
	if (world->kind_at(c, r) != Dig::RIGGED || armed || slot == traps.end()) return false;
	*slot = {true, {c, r}, Dig::TRAP_BEAT};
	++traps_live;
	trap_armed(c, r);
	return true;
}

void DigGame::step_traps(double dt) {
	if (traps_live == 0) return;
	for (Trap& trap : traps) {
		if (!trap.live || (trap.left = static_cast<float>(trap.left - dt)) > 0) continue;
		--traps_live;
		const Vec2i tile = std::exchange(trap, {}).tile;
		spring(tile.x, tile.y);
	}
}

void DigGame::spring(int c, int r) {
	// The tile may have been dug out or changed during the countdown.
	if (world->kind_at(c, r) != Dig::RIGGED) return;
	for (int x = c - 1; x <= c + 1; ++x)
		if (x == c || world->kind_at(x, r) == Dig::TIMBER) world->set_kind(x, r, Dig::GRAVEL);
	// The rock above comes down as well, unless it holds a find.
	if (world->kind_at(c, r - 1) == Dig::ROCK && !world->find_at(c, r - 1)) world->set_kind(c, r - 1, Dig::GRAVEL);
	// Loosened only once the kinds are set, so that `loosen` meets gravel and not the old roof.
	for (int x = c - 1; x <= c + 1; ++x) loosen(x, r, ROCK_TRAP);
	trap_sprung(c, r);
}
