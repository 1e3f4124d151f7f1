// What a tick of the claw machine costs: with its heap asleep, and while the claw is in it.

#include "engine/tree/tree.h"
#include "src/claw/rules/butter_bot.h"

#include <chrono>
#include <cstdio>

int main() {
	constexpr double TICK = 1.0 / 60;
	constexpr int RUNS = 4;
	struct Cost {
		double sum = 0, most = 0;
		int ticks = 0;
	} asleep, awake, laying;
	// The number of the run is its seed, so the same four machines are played each time.
	for (int run = 0; run < RUNS; ++run) {
		Tree tree;
		ButterMachine& machine = tree.root().make<ButterMachine>();
		ButterBot bot(machine);
		machine.rng.set_seed(run);
		machine.new_run();
		while (machine.in_run) {
			bot.step(TICK);
			// Chosen before the tick, which may itself change the state or put things to sleep.
			// Filling comes first, so those ticks count as laying even when something is awake.
			// The bot's own step stays outside the measured time.
			Cost& cost = machine.state == ButterMachine::FILLING ? laying : machine.awake() > 0 ? awake : asleep;
			const auto start = std::chrono::steady_clock::now();
			tree.step(TICK);
			const double msec = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
			cost.sum += msec;
			cost.most = std::max(cost.most, msec);
			++cost.ticks;
		}
	}
	for (auto [name, cost] : {std::pair("asleep", asleep), {"awake", awake}, {"laying", laying}})
		std::printf("claw_%s_msec: %.3f\nclaw_%s_msec_most: %.3f\n", name, cost.sum / cost.ticks, name, cost.most);
}
