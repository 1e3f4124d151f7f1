#include "src/dig/game/hazards/dig_elements.h"

#include "src/dig/game/hazards/dig_hull.h"
#include "src/dig/game/trade/dig_jobs.h"

using Dig = DigData;
using Hurt = DigTrip::Hurt;

void DigElements::watch_layer() {
	const Vec2i at(glm::floor(mine_.stood));
	const int layer = mine_.underground() ? world().layer_at(at.x, at.y) : -1;
	if (layer == mine_.layer_now) return;
	mine_.layer_now = layer;
	mine_.layer_changed(layer);
	jobs_.event(DigRecord::JobKind::REACH, layer);
}

void DigElements::watch_water() {
	const int above = static_cast<int>(std::floor(mine_.pos.y - RIG_H * 0.3));
	const auto water = [this](int r) { return world().kind_at(mine_.col(), r) == Dig::WATER; };
	const bool wet = water(mine_.row()) || water(above);
	if (wet == mine_.under_water) return;
	mine_.under_water = wet;
	mine_.submerged(wet);
}

void DigElements::leave_water() {
	if (std::exchange(mine_.under_water, false)) mine_.submerged(false);
}

void DigElements::wear(double dt) {
	const int layer = std::max(0, mine_.layer_now);
	const Dig::Stratum& stratum = Dig::STRATA[layer];
	if (mine_.in_lava()) hull_.wear(Dig::LAVA_HIT[layer] * mine_.danger() * dt, Hurt::LAVA);
	set_strain(mine_.heat_wear, std::max(0.0, stratum.heat - mine_.cooler()) * Dig::HEAT_WEAR * mine_.danger(), Hurt::HEAT);
	set_strain(mine_.pressure_wear, std::max(0, stratum.pressure - mine_.tier(Dig::Line::HULL)) * Dig::PRESSURE_WEAR * mine_.danger(), Hurt::PRESSURE);
	hull_.wear(mine_.heat_wear * dt, Hurt::HEAT);
	hull_.wear(mine_.pressure_wear * dt, Hurt::PRESSURE);
}

void DigElements::set_strain(double& rate, double now, Hurt cause) {
	if (std::abs(now - rate) < 1e-5 * std::max(1.0, now)) return;
	rate = now;
	mine_.strain(cause, now);
}

void DigElements::end_strain() {
	set_strain(mine_.heat_wear, 0, Hurt::HEAT);
	set_strain(mine_.pressure_wear, 0, Hurt::PRESSURE);
}
