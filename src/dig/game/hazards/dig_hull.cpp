#include "src/dig/game/hazards/dig_hull.h"

using Dig = DigData;
using enum DigTrip::State;
using Hurt = DigTrip::Hurt;

bool DigHull::take(double amount, Hurt cause) {
	if (amount <= 0 || mine_.state == WRECK || mine_.state == TOPSIDE) return false;
	mine_.hull = std::max(0.0, mine_.hull - amount);
	mine_.last_hurt = cause;
	return true;
}

void DigHull::hit(double amount, Hurt cause) {
	if (!take(amount, cause)) return;
	mine_.hurt(amount, cause);
	mine_.changed();
}

void DigHull::wear(double amount, Hurt cause) {
	if (!take(amount, cause)) return;
	mine_.wear_cause = cause;
	mine_.wear_sum += amount;
}

void DigHull::tell_wear(double dt) {
	if ((mine_.wear_t += dt) < WEAR_EVERY) return;
	mine_.wear_t = 0;
	if (mine_.wear_sum <= 0) return;
	mine_.hurt(std::exchange(mine_.wear_sum, 0), mine_.wear_cause);
	mine_.changed();
}

void DigHull::miss(DigTrip::Shave kind, double margin) {
	if (mine_.trip_shaves >= Dig::SHAVE_CAP || mine_.shave_t < Dig::SHAVE_GAP || !mine_.underground() || !mine_.working()) return;
	const double near = clamped(margin / (kind == DigTrip::Shave::GAS ? Dig::SHAVE_GAS : Dig::SHAVE_NEAR), 0, 1);
	const int64_t bonus = std::max<int64_t>(1, rounded(DigWorld::mean_find(mine_.row()) * world().value_mult * Dig::SHAVE_PAY * (2 - near)));
	mine_.shave_t = 0;
	++mine_.trip_shaves;
	mine_.trip_shave_pay += bonus;
	mine_.earn(bonus);
	mine_.close_shave(kind, margin, bonus);
	mine_.changed();
}
