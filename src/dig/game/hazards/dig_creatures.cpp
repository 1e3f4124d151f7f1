/*
 * Spawns the mine's creatures near the rig and moves them. watch fills up one kind at a time into
 * free slots of mine_.beasts; step then visits each live one, drops those too far off, and lets
 * act pick fleeing, hunting, wandering or light drinking by mood and kind. Movement goes through
 * go and can_enter, which keep each kind to tiles it may use. The strongest dimming of the tick
 * goes to dim_lamp. beasts_live must match the live slots, so only spawn and dismiss change it.
 */
#include "src/dig/game/hazards/dig_creatures.h"

#include "src/dig/game/hazards/dig_hull.h"
#include "src/dig/game/hazards/dig_rockfall.h"

using Dig = DigData;
using enum DigTrip::State;
using Beast = DigTrip::Beast;

namespace {

int idle_mood(int kind) { return kind == Dig::BURROWER ? Dig::BURROWING : Dig::DRIFTING; }
int sign(double v) { return v > 0 ? 1 : v < 0 ? -1 : 0; }

}  // namespace

// ---- Coming and going

bool DigCreatures::lives_in(int kind, int layer) const {
	if (layer == Dig::creature(kind).layer) return true;
	// The layer is tested before it is used as an index, since it is -1 above ground. Dimmers also
	// live in strata that start at the twist's dark row or deeper.
	return kind == Dig::DIMMER && layer >= 0 && Dig::STRATA[layer].top >= world().twist_rules().dark_row;
}

void DigCreatures::watch(double dt) {
	if ((mine_.spawn_t += dt) < Dig::CREATURE_SPAWN) return;
	mine_.spawn_t = 0;
	const double more = Dig::claim_scale(mine_.claim).creatures;
	for (int kind = 0; kind < Dig::CREATURE_KINDS; ++kind) {
		const auto there = std::ranges::count_if(mine_.beasts, [kind](const Beast& beast) { return beast.live && beast.kind == kind; });
		// The wanted number grows with the claim: a count of 2 at a scale of 1.5 allows 3.
		if (!lives_in(kind, mine_.layer_now) || there >= rounded(Dig::creature(kind).count * more)) continue;
		if (const std::optional<Vec2> at = place_for(kind)) spawn(kind, *at);
		// One kind per beat: the first that is short uses the turn, even if no place was found for
		// it.
		return;
	}
}

std::optional<Vec2> DigCreatures::place_for(int kind) {
	constexpr int TRIES = 16, CHOOSY = 10, LAWN = 4;
	for (int i = 0; i < TRIES; ++i) {
		const double far = mine_.rng.real(Dig::CREATURE_NEAR, Dig::CREATURE_FAR), angle = mine_.rng.real() * TAU;
		const Vec2i at = DigTrip::tile(mine_.pos + Vec2(std::cos(angle), std::sin(angle)) * far);
		const int there = world().kind_at(at.x, at.y);
		if (at.y < LAWN || at.y >= Dig::FLOOR_ROW || !DigWorld::inside(at.x, at.y)) continue;
		if (!lives_in(kind, world().layer_at(at.x, at.y)) || mine_.hollow_hidden(at.x, at.y)) continue;
		// Drifters want water for the first ten tries and settle for open air in the last six.
		if (kind == Dig::DRIFTER && there != Dig::WATER && !(there == Dig::EMPTY && i >= CHOOSY)) continue;
		if (kind == Dig::BURROWER && there != Dig::ROCK && there != Dig::BONE && there != Dig::GRAVEL) continue;
		return Vec2(at) + Vec2(0.5);
	}
	return std::nullopt;
}

int DigCreatures::spawn(int kind, const Vec2& at) {
	const auto slot = std::ranges::find(mine_.beasts, false, &Beast::live);
	// With all slots taken nothing is spawned, and the caller gets -1.
	if (slot == mine_.beasts.end()) return -1;
	kind = std::clamp(kind, 0, Dig::CREATURE_KINDS - 1);
	*slot = {.live = true, .kind = uint8_t(kind), .mood = uint8_t(idle_mood(kind)), .facing = at.x < mine_.pos.x ? 1 : -1, .at = at, .prev = at};
	++mine_.beasts_live;
	mine_.creature_spawned(place_of(*slot), kind, at);
	return place_of(*slot);
}

void DigCreatures::dismiss(Beast& beast) {
	const Beast gone = std::exchange(beast, {});
	// Dismissing an empty slot does nothing, so clear can run over all of them without upsetting
	// the count.
	if (!gone.live) return;
	--mine_.beasts_live;
	mine_.creature_gone(place_of(beast), gone.kind);
}

void DigCreatures::clear() {
	for (Beast& beast : mine_.beasts) dismiss(beast);
	set_lamp_dim(0);
}

void DigCreatures::scare_drifters(double reach) {
	for (Beast& beast : mine_.beasts)
		if (beast.live && beast.kind == Dig::DRIFTER && glm::distance(beast.at, mine_.pos) <= reach) set_mood(beast, Dig::FLEEING);
}

void DigCreatures::set_mood(Beast& beast, int mood) {
	// Setting the same mood again changes nothing, so a creature already fleeing doesn't get its
	// time renewed or signal twice.
	if (beast.mood == mood) return;
	beast.mood = static_cast<uint8_t>(mood);
	if (mood != Dig::FLEEING) return;
	beast.flee = Dig::FLEE_TIME;
	mine_.creature_fled(place_of(beast), beast.kind);
}

// ---- Moving

bool DigCreatures::can_enter(int kind, int c, int r) const {
	// The two top rows and the floor are closed to every kind, dimmers included.
	if (r < 2 || r >= Dig::FLOOR_ROW || !DigWorld::inside(c, r)) return false;
	const int there = world().kind_at(c, r);
	if (kind == Dig::DIMMER || there == Dig::EMPTY) return true;
	if (kind == Dig::DRIFTER) return there == Dig::WATER;
	const bool soft = there == Dig::ROCK || there == Dig::BONE || there == Dig::GRAVEL || there == Dig::TIMBER;
	// A burrower clears the tiles it enters, so those holding a find are barred and no find is
	// lost to it.
	return soft && !world().find_at(c, r);
}

bool DigCreatures::go(Beast& beast, const Vec2& dir, double speed, double dt) {
	if (dir == Vec2(0)) return true;
	const Vec2 step = normalized(dir) * (speed * dt);
	// Tries the whole step, then its sideways part, then its upright part, so a creature slides
	// along a wall. Only if all three fail does it answer false.
	for (const Vec2& way : {step, Vec2(step.x, 0), Vec2(0, step.y)}) {
		const Vec2 to = beast.at + way;
		const Vec2i into = DigTrip::tile(to);
		if (way == Vec2(0) || !can_enter(beast.kind, into.x, into.y)) continue;
		if (beast.kind == Dig::BURROWER && world().solid(into.x, into.y)) burrow(into.x, into.y);
		beast.at = to;
		if (std::abs(way.x) > 0.0001) beast.facing = sign(way.x);
		return true;
	}
	return false;
}

void DigCreatures::burrow(int c, int r) {
	world().clear(c, r);
	mine_.burrow_dug(c, r);
	// The tile above has lost its support; about three times in ten a neighbour of it, left or
	// right, is loosened too.
	rockfall_.loosen(c, r - 1, ROCK_NOBODY);
	if (mine_.rng.real() < 0.3) rockfall_.loosen(mine_.rng.real() < 0.5 ? c + 1 : c - 1, r - 1, ROCK_NOBODY);
}

// ---- Their minds

void DigCreatures::step(double dt) {
	// With no creature about, the lamp still has to recover, so the dimming fades before the early
	// return.
	if (mine_.beasts_live == 0) {
		if (mine_.lamp_dim > 0) set_lamp_dim(std::max(0.0, mine_.lamp_dim - Dig::DIM_RATE * dt));
		return;
	}
	const bool still = mine_.state == DIG || (glm::length(mine_.vel) < Dig::STILL && mine_.thrusting < 0.05);
	double dim = 0;
	for (Beast& beast : mine_.beasts) {
		if (!beast.live) continue;
		beast.prev = beast.at;
		beast.age = static_cast<float>(beast.age + dt);
		beast.rest = static_cast<float>(std::max(0.0, beast.rest - dt));
		const Vec2 to_rig = mine_.pos - beast.at;
		if (glm::length(to_rig) > Dig::CREATURE_LOSE || !mine_.working()) {
			dismiss(beast);
			continue;
		}
		// The strongest dimming counts, not the sum, so several dimmers don't add up.
		dim = std::max(dim, act(beast, to_rig, still, dt));
		// act may have dismissed the creature, so live is tested again before its place is told.
		if (beast.live && mine_.ticks % CREATURE_TELL == 0) mine_.creature_moved(place_of(beast), beast.at, beast.facing, beast.mood);
	}
	dim_lamp(dim, dt);
}

double DigCreatures::act(Beast& beast, const Vec2& to_rig, bool still, double dt) {
	// The order matters: a fleeing creature does nothing else, and dimmers are taken before the
	// thrust test, so thrusting doesn't scare them.
	if (beast.mood == Dig::FLEEING) flee(beast, to_rig, dt);
	else if (beast.kind == Dig::DIMMER) return drink_light(beast, to_rig, dt);
	else if (mine_.thrusting > 0.3 && glm::length(to_rig) < Dig::creature(beast.kind).notice) set_mood(beast, Dig::FLEEING);
	else if (beast.mood == Dig::HUNTING) hunt(beast, to_rig, still, dt);
	else wander(beast, to_rig, still, dt);
	return 0;
}

void DigCreatures::flee(Beast& beast, const Vec2& to_rig, double dt) {
	beast.flee = static_cast<float>(beast.flee - dt);
	go(beast, -to_rig, Dig::creature(beast.kind).hunt * Dig::FLEE_SPEED, dt);
	if (beast.flee > 0) return;
	// Out of reach it vanishes; nearer, it calms down and may notice the rig again.
	if (glm::length(to_rig) > Dig::CREATURE_FAR) dismiss(beast);
	else set_mood(beast, idle_mood(beast.kind));
}

void DigCreatures::hunt(Beast& beast, const Vec2& to_rig, bool still, double dt) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	const double far = glm::length(to_rig);
	go(beast, to_rig, info.hunt, dt);
	if (far < 0.8 && beast.rest <= 0) bite(beast);
	else if (far > info.notice * 1.4 || (beast.kind == Dig::DRIFTER && !still && far > 2)) set_mood(beast, idle_mood(beast.kind));
}

void DigCreatures::wander(Beast& beast, const Vec2& to_rig, bool still, double dt) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	const double t = beast.age, i = place_of(beast);
	// The slot number shifts the waves, so creatures of one age don't move in step.
	Vec2 way(std::sin(t * 0.7 + i * 2.1), std::cos(t * 0.5 + i * 1.3) * 0.6);
	if (beast.kind == Dig::BURROWER) way = Vec2(sign(to_rig.x) * 0.8 + way.x * 0.5, way.y * 0.7 + sign(to_rig.y) * 0.25);
	// When blocked, its age jumps ahead, which changes the direction of the waves for the next
	// try.
	if (!go(beast, way, info.drift, dt)) beast.age = static_cast<float>(beast.age + 1.3);
	if (glm::length(to_rig) >= info.notice) return;
	if (still || beast.kind != Dig::DRIFTER) set_mood(beast, Dig::HUNTING);
	else beast.facing = to_rig.x < 0 ? -1 : 1;
}

void DigCreatures::bite(Beast& beast) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	// Sets the wait before the next bite, as hunt may find the rig in reach again on the very next
	// tick.
	beast.rest = Dig::NIP_EVERY;
	const double amount = info.hit * mine_.danger();
	hull_.hit(amount, DigTrip::Hurt::CREATURE);
	mine_.creature_hit(beast.kind, amount, info.hits);
	if (beast.kind == Dig::BURROWER) set_mood(beast, Dig::FLEEING);
}

// It keeps a little way off, farther from a good lamp, and shies when the rig turns to it. Answers how much it dims.
double DigCreatures::drink_light(Beast& beast, const Vec2& to_rig, double dt) {
	const Dig::CreatureKind& info = Dig::creature(beast.kind);
	const double light = Dig::LAMP[mine_.tier(Dig::Line::LAMP)], push = light / Dig::LAMP[Dig::TOP_TIER];
	// push is the lamp's share of the best one. Half the best light gives a distance of 1.5 + 2 =
	// 3.5 tiles, the best 5.5.
	const double far = glm::length(to_rig), hold = 1.5 + 4 * push;
	// Negative when the rig faces the creature: one to the right has to_rig.x below 0 while facing
	// is 1.
	if (to_rig.x * mine_.facing < 0 && far < light * 1.2) {
		set_mood(beast, Dig::FLEEING);
		// Cuts the usual flight short, so it is soon back.
		beast.flee = std::min(beast.flee, 0.8f);
		go(beast, -to_rig, info.hunt * (0.6 + push), dt);
	} else {
		set_mood(beast, far < info.notice * 1.5 ? Dig::HUNTING : Dig::DRIFTING);
		// Between hold - 0.3 and hold it stays put, which keeps it from trembling around one
		// distance.
		if (far > hold) go(beast, to_rig, info.hunt * (1 - 0.5 * push), dt);
		else if (far < hold - 0.3) go(beast, -to_rig, info.hunt * 0.5, dt);
		beast.facing = to_rig.x < 0 ? -1 : 1;
	}
	// Full within 1 tile and gone at 6: at 3.5 tiles the factor is 0.5, at 5.5 only 0.1, so a
	// better lamp loses less.
	return info.hit * std::min(mine_.danger(), 1.25) * clamped(1 - (far - 1) / 5, 0, 1);
}

void DigCreatures::dim_lamp(double dim, double dt) {
	const double now = move_toward(mine_.lamp_dim, dim, Dig::DIM_RATE * dt);
	mine_.lamp_sum += std::max(0.0, now - mine_.lamp_dim);
	// Small rises are gathered and told as one hit once they reach 0.1.
	if (now > mine_.lamp_dim && mine_.lamp_sum >= 0.1) mine_.creature_hit(Dig::DIMMER, std::exchange(mine_.lamp_sum, 0), "lamp");
	set_lamp_dim(now);
}

void DigCreatures::set_lamp_dim(double dim) {
	mine_.lamp_dim = clamped(dim, 0, 0.9);
	// Tells only of changes of 0.05 or more, except that a return to 0 is told however small:
	// after 0.40, 0.43 is quiet, but from 0.03 down to 0 is not.
	if (std::abs(mine_.lamp_dim - mine_.lamp_told) < 0.05 && (mine_.lamp_dim > 0 || mine_.lamp_told == 0)) return;
	mine_.lamp_told = mine_.lamp_dim;
	mine_.lamp_eaten(mine_.lamp_dim);
}
