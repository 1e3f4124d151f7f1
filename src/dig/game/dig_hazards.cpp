#include "src/dig/game/dig_game.h"

// Quakes, gas and falling rocks. All that comes down was a loose tile first: it waits a moment in its place, then falls,
// and hits the rig or lies as gravel.

using Dig = DigData;

namespace {

static_assert(std::tuple_size_v<decltype(DigTrip::rocks)> == DigGame::ROCKS);

int tile(double at) { return static_cast<int>(std::floor(at)); }
bool comes_loose(int kind) { return kind == Dig::GRAVEL || kind == Dig::BONE; }

}  // namespace

void DigGame::on_flowed(int c, int r, int k) {
	if (k == Dig::WATER) return water_reached(c, r);
	lava_reached(c, r);
	for (size_t i = 0; i < clouds.size(); ++i)
		if (clouds[i].live && glm::distance(clouds[i].at, Vec2(c + 0.5, r + 0.5)) < clouds[i].radius() + 0.5) light(static_cast<int>(i));
}

// ---- Quakes

void DigGame::quake(double dt) {
	if (quake_in > 0) {
		if ((quake_in -= dt) > 0) return;
		quake_in = 0;
		return quake_strike();
	}
	const double period = Dig::STRATA[std::max(0, layer_now)].quake;
	if (period <= 0 || !world->twist_rules().quakes || rng.real() >= dt * danger() / period) return;
	quake_in = quake_warning();
	quake_warned(quake_in);
}

void DigGame::quake_strike() {
	constexpr int TRIES = 80, LAWN = 4;
	const int want = static_cast<int>(rounded(Dig::QUAKE_ROCKS * danger())), c0 = col(), r0 = row();
	int got = 0;
	for (int i = 0; i < TRIES && got < want; ++i) {
		const int c = c0 + static_cast<int>(rng.whole(-6, 6));
		const int r = r0 + static_cast<int>(rng.whole(-8, 1));
		const int kind = world->kind_at(c, r);
		if (r < LAWN || !DigWorld::inside(c, r) || world->find_at(c, r) || world->kind_at(c, r + 1) != Dig::EMPTY) continue;
		if (kind != Dig::ROCK && !comes_loose(kind)) continue;
		if (kind == Dig::ROCK) world->set_kind(c, r, Dig::GRAVEL);
		loosen(c, r, ROCK_QUAKE);
		++got;
	}
	quake_struck(got / double(std::max(1, want)));
}

// ---- Gas

void DigGame::release_gas(int c, int r) {
	auto slot = std::ranges::find(clouds, false, &Cloud::live);
	if (slot == clouds.end()) slot = std::ranges::max_element(clouds, {}, &Cloud::age);
	else ++clouds_live;
	*slot = {.live = true, .at = Vec2(c + 0.5, r + 0.5), .size = Dig::GAS_SIZE};
	gas_released(static_cast<int>(slot - clouds.begin()), slot->at);
}

void DigGame::step_gas(double dt) {
	if (clouds_live == 0) return;
	for (int i = 0; i < int(clouds.size()); ++i) {
		Cloud& cloud = clouds[i];
		if (!cloud.live) continue;
		cloud.age = static_cast<float>(cloud.age + dt);
		if (cloud.age >= Dig::GAS_LIFE) {
			cloud = {};
			--clouds_live;
			gas_faded(i);
			continue;
		}
		cloud.size = static_cast<float>(Dig::GAS_SIZE * (1 - cloud.age / Dig::GAS_LIFE * 0.7));
		drift(cloud, i, dt);
		if (ticks % GAS_TELL == 0) gas_moved(i, cloud.at, cloud.size);
		const int c = tile(cloud.at.x), r = tile(cloud.at.y);
		const bool burners = working() && thrusting > 0.05 && glm::distance(pos, cloud.at) < cloud.radius() + 0.4;
		if (burners || world->kind_at(c, r) == Dig::LAVA || world->kind_at(c, r + 1) == Dig::LAVA) light(i);
	}
}

void DigGame::drift(Cloud& cloud, int i, double dt) {
	const Vec2 up = cloud.at - Vec2(0, Dig::GAS_DRIFT * dt);
	if (!world->solid(tile(up.x), tile(up.y - 0.3))) cloud.at = up;
	const Vec2 side = cloud.at + Vec2(std::sin(cloud.age * 0.6 + i * 1.7) * Dig::GAS_DRIFT * dt, 0);
	const int way = side.x > cloud.at.x ? 1 : side.x < cloud.at.x ? -1 : 0;
	if (!world->solid(tile(side.x + way * 0.3), tile(side.y))) cloud.at = side;
}

void DigGame::light(int i) {
	if (!clouds[i].live) return;
	const Cloud cloud = clouds[i];
	const int c = tile(cloud.at.x), r = tile(cloud.at.y);
	const double reach = cloud.radius() * 1.6 + 0.8, far = glm::distance(pos, cloud.at);
	if (far < reach && working())
		damage(Dig::GAS_HIT[world->layer_at(c, r)] * cloud.size / Dig::GAS_SIZE * danger() * (1 - far / reach * 0.5), Hurt::GAS);
	else if (far < reach + Dig::SHAVE_GAS) shave(Shave::GAS, far - reach);
	const int around = static_cast<int>(std::ceil(cloud.radius()));
	for (int dr = -around; dr <= around; ++dr)
		for (int dc = -around; dc <= around; ++dc) loosen(c + dc, r + dr, ROCK_RIG);
	if (!std::exchange(clouds[i], {}).live) return;  // who heard of it cleared them all
	--clouds_live;
	gas_lit(i, cloud.at, cloud.size);
	gas_burst(c, r);
}

// ---- Rocks

void DigGame::loosen(int c, int r, int from) {
	if (!comes_loose(world->kind_at(c, r)) || world->solid(c, r + 1)) return;
	auto waits_here = [&](const Rock& rock) { return rock.live && rock.wait > 0 && tile(rock.at.x) == c && tile(rock.at.y) == r; };
	const auto slot = std::ranges::find(rocks, false, &Rock::live);
	if (slot == rocks.end() || std::ranges::any_of(rocks, waits_here)) return;
	*slot = {.live = true, .at = Vec2(c + 0.5, r + 0.5), .wait = LOOSE_WAIT, .layer = uint8_t(world->layer_at(c, r)), .from = uint8_t(from)};
	++rocks_live;
	rock_loose(c, r);
}

void DigGame::rock_gone(Rock& rock) {
	if (std::exchange(rock, {}).live) --rocks_live;
}

void DigGame::clear_rocks() {
	for (Rock& rock : rocks) rock_gone(rock);
}

void DigGame::step_rocks(double dt) {
	if (rocks_live == 0) return;
	for (Rock& rock : rocks) {
		if (!rock.live) continue;
		if (rock.wait > 0) wait_to_fall(rock, dt);
		else fall(rock, dt);
	}
}

void DigGame::wait_to_fall(Rock& rock, double dt) {
	rock.wait = static_cast<float>(rock.wait - dt);
	const int c = tile(rock.at.x), r = tile(rock.at.y);
	if (!comes_loose(world->kind_at(c, r))) return rock_gone(rock);
	if (rock.wait > 0) return;
	world->clear(c, r);
	loosen(c, r - 1, rock.from);
}

void DigGame::fall(Rock& rock, double dt) {
	constexpr double HALF = 0.45, SINKS = 0.4;
	rock.speed = static_cast<float>(std::min(rock.speed + GRAVITY * dt, MAX_FALL));
	const double y = rock.at.y + rock.speed * dt, bottom = y + 0.5;
	const int c = tile(rock.at.x), below = tile(bottom);
	const bool meets = std::abs(rock.at.x - pos.x) < ROCK_REACH && y + HALF > pos.y - RIG_H / 2 && y - HALF < pos.y + RIG_H / 2;
	if (meets && state != TOPSIDE && state != LIFT) return strike(rock, c, tile(y));

	const bool solid = world->solid(c, below);
	const bool sunk = DigWorld::is_fluid(world->kind_at(c, below)) && bottom >= below + SINKS;
	if (!solid && !sunk) {
		rock.at.y = static_cast<float>(y);
		return;
	}
	const int r = solid ? below - 1 : below;
	if (r >= 0 && !world->solid(c, r)) world->set_kind(c, r, Dig::GRAVEL);
	rock_landed(c, r, false);
	rock_shave(rock, r);
	rock_gone(rock);
}

void DigGame::strike(Rock& rock, int c, int r) {
	double hit = Dig::ROCK_HIT[rock.layer] * danger();
	if (rock.from == ROCK_ROOF) hit = std::min(hit, std::max(0.0, hull - std::max(1.0, max_hull() * Dig::HOLLOW_ROOF_KEEP)));
	shave_t = 0;
	damage(hit, Hurt::ROCK);
	rock_landed(c, r, true);
	rock_gone(rock);
}

// It came down right beside the rig, and nothing of the same fall is still above.
void DigGame::rock_shave(const Rock& rock, int r) {
	if (rock.from == ROCK_NOBODY || rock.from == ROCK_ROOF || std::abs(r - row()) > 1) return;
	const double gap = std::abs(rock.at.x - pos.x) - ROCK_REACH;
	if (gap < 0 || gap > Dig::SHAVE_NEAR) return;
	for (const Rock& other : rocks)
		if (&other != &rock && other.live && other.from == rock.from && std::abs(other.at.x - pos.x) < ROCK_REACH && other.at.y < pos.y) return;
	shave(rock.from == ROCK_TRAP ? Shave::TRAP : rock.from == ROCK_QUAKE ? Shave::QUAKE : Shave::ROCK, gap);
}

void DigGame::shave(Shave kind, double margin) {
	if (trip_shaves >= Dig::SHAVE_CAP || shave_t < Dig::SHAVE_GAP || !underground() || !working()) return;
	const double near = clamped(margin / (kind == Shave::GAS ? Dig::SHAVE_GAS : Dig::SHAVE_NEAR), 0, 1);
	const int64_t bonus = std::max<int64_t>(1, rounded(DigWorld::mean_find(row()) * world->value_mult * Dig::SHAVE_PAY * (2 - near)));
	shave_t = 0;
	++trip_shaves;
	trip_shave_pay += bonus;
	earn(bonus);
	close_shave(kind, margin, bonus);
	changed();
}
