/*
 * Plays three runs for each seed in a range, both ends included, until a plush sleeps with nothing
 * else touching its slightly larger hull, then prints where and goes on to the next seed. A third
 * argument names the tick from which every plush still in play is logged.
 */
#include "engine/physics/world.h"
#include "engine/physics/state.h"
#include "src/claw/rules/butter_bot.h"
#include <cstdio>
#include <cstdlib>
using M = ButterMachine;
int main(int n, char** a) {
	int from = atoi(a[1]), to = atoi(a[2]);
	for (int seed = from; seed <= to; ++seed) {
		Tree tree; M& m = tree.root().make<M>(); ButterBot bot(m); m.rng.set_seed(seed);
		auto& w = PhysicsWorld::of(tree);
		std::map<ButterPlush*, std::vector<std::string>> log;
		int t = 0;
		for (int run = 0; run < 3; ++run) { m.new_run(); while (m.in_run) { bot.step(1/60.0); tree.step(1/60.0); ++t;
			// Ticks run on through all three runs. Without the third argument, one tick in 60 is
			// checked.
			if (n > 3 ? t < atoi(a[3]) : t % 60 != 0) continue;
			for (auto* p : m.plush()) if (!p->won && (n > 3 || p->asleep())) {
				bool touch = w.bodies_at(*ButterPlush::hull(p->radii * 1.03f), p->transform(), 7).size() > 1;
				if (n > 3) { char b[300]; snprintf(b, 300, "%d st %d asleep %d awake %d v %.4f w %.4f still %.2f y %.4f touching %zu, solid %d", t, m.state, p->asleep(), m.awake(), glm::length(p->velocity()), glm::length(p->spin()), p->core().still_for, p->position().y, w.bodies_at(*ButterPlush::hull(p->radii * 1.01f), p->transform(), 7).size(), p->core().resting()); auto& l = log[p]; l.push_back(b); if (l.size() > 60) l.erase(l.begin()); }
				if (p->asleep() && !touch) { printf("seed %d run %d t %d %s state %d\n", seed, run, t, p->id.text().c_str(), m.state); for (auto& l : log[p]) puts(l.c_str()); goto next; }
			}
		} }
		next:;
	}
}
