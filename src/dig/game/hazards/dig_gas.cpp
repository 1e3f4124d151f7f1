#include "src/dig/game/hazards/dig_gas.h"

#include "src/dig/game/hazards/dig_hull.h"
#include "src/dig/game/hazards/dig_rockfall.h"

using Dig = DigData;
using Cloud = DigTrip::Cloud;

void DigGas::release(int c, int r) {
	auto slot = std::ranges::find(mine_.clouds, false, &Cloud::live);
	if (slot == mine_.clouds.end()) slot = std::ranges::max_element(mine_.clouds, {}, &Cloud::age);
	else ++mine_.clouds_live;
	*slot = {.live = true, .at = Vec2(c + 0.5, r + 0.5), .size = Dig::GAS_SIZE};
	mine_.gas_released(static_cast<int>(slot - mine_.clouds.begin()), slot->at);
}

void DigGas::clear() {
	mine_.clouds.fill({});
	mine_.clouds_live = 0;
}

void DigGas::step(double dt) {
	if (mine_.clouds_live == 0) return;
	for (int i = 0; i < int(mine_.clouds.size()); ++i) {
		Cloud& cloud = mine_.clouds[i];
		if (!cloud.live) continue;
		cloud.age = static_cast<float>(cloud.age + dt);
		if (cloud.age >= Dig::GAS_LIFE) {
			cloud = {};
			--mine_.clouds_live;
			mine_.gas_faded(i);
			continue;
		}
		cloud.size = static_cast<float>(Dig::GAS_SIZE * (1 - cloud.age / Dig::GAS_LIFE * 0.7));
		drift(cloud, i, dt);
		if (mine_.ticks % GAS_TELL == 0) mine_.gas_moved(i, cloud.at, cloud.size);
		const Vec2i at = DigTrip::tile(cloud.at);
		const bool burners = mine_.working() && mine_.thrusting > 0.05 && glm::distance(mine_.pos, cloud.at) < cloud.radius() + 0.4;
		if (burners || world().kind_at(at.x, at.y) == Dig::LAVA || world().kind_at(at.x, at.y + 1) == Dig::LAVA) light(i);
	}
}

void DigGas::drift(Cloud& cloud, int i, double dt) {
	const Vec2 up = cloud.at - Vec2(0, Dig::GAS_DRIFT * dt);
	if (!world().solid(DigTrip::tile(up.x), DigTrip::tile(up.y - 0.3))) cloud.at = up;
	const Vec2 side = cloud.at + Vec2(std::sin(cloud.age * 0.6 + i * 1.7) * Dig::GAS_DRIFT * dt, 0);
	const int way = side.x > cloud.at.x ? 1 : side.x < cloud.at.x ? -1 : 0;
	if (!world().solid(DigTrip::tile(side.x + way * 0.3), DigTrip::tile(side.y))) cloud.at = side;
}

void DigGas::light_around(const Vec2& at, double reach) {
	for (int i = 0; i < int(mine_.clouds.size()); ++i)
		if (const Cloud& cloud = mine_.clouds[i]; cloud.live && glm::distance(cloud.at, at) < reach + cloud.radius()) light(i);
}

void DigGas::light(int i) {
	if (!mine_.clouds[i].live) return;
	const Cloud cloud = mine_.clouds[i];
	const Vec2i at = DigTrip::tile(cloud.at);
	const double reach = cloud.radius() * 1.6 + 0.8, far = glm::distance(mine_.pos, cloud.at);
	if (far < reach && mine_.working())
		hull_.hit(Dig::GAS_HIT[world().layer_at(at.x, at.y)] * cloud.size / Dig::GAS_SIZE * mine_.danger() * (1 - far / reach * 0.5), DigTrip::Hurt::GAS);
	else if (far < reach + Dig::SHAVE_GAS) hull_.miss(DigTrip::Shave::GAS, far - reach);
	const int around = static_cast<int>(std::ceil(cloud.radius()));
	for (int dr = -around; dr <= around; ++dr)
		for (int dc = -around; dc <= around; ++dc) rockfall_.loosen(at.x + dc, at.y + dr, ROCK_RIG);
	if (!std::exchange(mine_.clouds[i], {}).live) return;  // who heard of it cleared them all
	--mine_.clouds_live;
	mine_.gas_lit(i, cloud.at, cloud.size);
	mine_.gas_burst(at.x, at.y);
}
