#include "src/claw/rules/butter_bot.h"

static constexpr double PATIENCE = 0.5;  // seconds
static constexpr size_t HIGHEST = 4;     // from which it picks

void ButterBot::step(double delta) {
	if (machine_.state != ButterMachine::AIM) return aim_.reset();
	if (!aim_) {
		aim_ = target(machine_);
		still_ = 0;
	}
	if (machine_.steer_toward(*aim_)) still_ += delta;
	if (still_ > PATIENCE) machine_.drop();
}

Vec2 ButterBot::target(ButterMachine& machine) {
	std::vector<const ButterPlush*> reachable;
	for (const ButterPlush* plush : machine.plush()) {
		const Vec2 at(plush->position().x, plush->position().z);
		const bool over_chute = at.x < ButterMachine::CHUTE_X.y && at.y > ButterMachine::CHUTE_Z.x;
		if (!plush->won && !over_chute && ButterHoist::clamp_aim(at) == at) reachable.push_back(plush);
	}
	Random& rng = machine.rng;
	if (reachable.empty()) {
		const double x = rng.real(-1, 1);
		return {x, rng.real(-0.8, 0.8)};
	}
	std::ranges::stable_sort(reachable, std::greater(), &ButterPlush::top_y);
	reachable.resize(std::min(reachable.size(), HIGHEST));
	const ButterPlush& plush = *rng.pick(reachable);
	const double angle = rng.real(0, TAU), miss = rng.real() * plush.radii.x / 2;
	return ButterHoist::clamp_aim(Vec2(plush.position().x, plush.position().z) + Vec2(std::cos(angle), std::sin(angle)) * miss);
}
