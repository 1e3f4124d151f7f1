/*
 * Takes hull away in two manners. damage tells of each blow at once, while wear adds up small
 * losses that wear_report tells as one sum every WEAR_EVERY. The watches compare the rig's
 * surroundings with the last known state and signal only changes; layer_now, set by layer_watch,
 * then picks the lava, heat and pressure figures.
 */
#include "src/dig/game/dig_game.h"

// Blows and wear, and what the rig is in: stratum, water, lava, heat, pressure.

using Dig = DigData;

void DigGame::damage(double amount, Hurt cause) {
	if (amount <= 0 || state == WRECK || state == TOPSIDE) return;
	hull = std::max(0.0, hull - amount);
	last_hurt = cause;
	hurt(amount, cause);
	changed();
}

void DigGame::wear(double amount, Hurt cause) {
	if (amount <= 0 || state == WRECK || state == TOPSIDE) return;
	hull = std::max(0.0, hull - amount);
	last_hurt = wear_cause = cause;
	wear_sum += amount;
}

void DigGame::wear_report(double dt) {
	if ((wear_t += dt) < WEAR_EVERY) return;
	wear_t = 0;
	if (wear_sum <= 0) return;
	// The whole sum goes under the latest cause, even if several added to it.
	hurt(std::exchange(wear_sum, 0), wear_cause);
	changed();
}

void DigGame::layer_watch() {
	const int layer = underground() ? world->layer_at(static_cast<int>(std::floor(stood.x)), static_cast<int>(std::floor(stood.y))) : -1;
	if (layer == layer_now) return;
	layer_now = layer;
	layer_changed(layer);
	job_event(JobKind::REACH, layer);
}

void DigGame::water_watch() {
	const int above = static_cast<int>(std::floor(pos.y - RIG_H * 0.3));
	const bool wet = world->kind_at(col(), row()) == Dig::WATER || world->kind_at(col(), above) == Dig::WATER;
	if (wet == under_water) return;
	under_water = wet;
	submerged(wet);
}

void DigGame::surface() {
	if (std::exchange(under_water, false)) submerged(false);
}

void DigGame::lava_touch(double dt) {
	// layer_now is -1 above ground, so it is raised to 0 before indexing.
	if (in_lava()) wear(Dig::LAVA_HIT[std::max(0, layer_now)] * danger() * dt, Hurt::LAVA);
}

void DigGame::strain_watch(double dt) {
	const Dig::Stratum& stratum = Dig::STRATA[std::max(0, layer_now)];
	set_strain(heat_wear, std::max(0.0, stratum.heat - cooler()) * Dig::HEAT_WEAR * danger(), Hurt::HEAT);
	// Each step of pressure beyond the hull's tier counts: pressure 3 on tier 1 wears at twice
	// PRESSURE_WEAR, times danger.
	set_strain(pressure_wear, std::max(0, stratum.pressure - tier(Dig::Line::HULL)) * Dig::PRESSURE_WEAR * danger(), Hurt::PRESSURE);
	wear(heat_wear * dt, Hurt::HEAT);
	wear(pressure_wear * dt, Hurt::PRESSURE);
}

void DigGame::set_strain(double& rate, double now, Hurt cause) {
	// Ignores rounding noise, which would otherwise signal a new strain tick after tick.
	if (std::abs(now - rate) < 1e-5 * std::max(1.0, now)) return;
	rate = now;
	strain(cause, now);
}

void DigGame::strain_off() {
	set_strain(heat_wear, 0, Hurt::HEAT);
	set_strain(pressure_wear, 0, Hurt::PRESSURE);
}
