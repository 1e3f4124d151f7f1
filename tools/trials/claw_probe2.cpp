/*
 * Plays one run for each seed from 1 to 29 and prints the plush that were won though the claw
 * didn't hold them when it closed, with where they lay at the drop and the fastest speed of any
 * plush since.
 */
#include "engine/physics/world.h"
#include "src/claw/rules/butter_bot.h"
#include <cstdio>
#include <cstdlib>
using M = ButterMachine;
int main(int n, char** a) {
	for (int seed = 1; seed < 30; ++seed) {
	Tree tree; M& m = tree.root().make<M>(); ButterBot bot(m);
	m.rng.set_seed(seed);
	std::map<ButterPlush*, Vec3> at_drop; std::map<ButterPlush*, bool> caught;
	double fastest = 0; 
	m.dropped.connect([&] { at_drop.clear(); caught.clear(); fastest = 0; for (auto* p : m.plush()) at_drop[p] = p->position(); });
	m.closed.connect([&](int) { for (auto* p : m.caught()) caught[p] = true; });
	// Erased once won, so a later win doesn't report the same plush again.
	m.won.connect([&](Id) { for (auto* p : m.plush()) if (p->won && at_drop.count(p)) { auto w = at_drop[p]; if (!caught[p]) printf("seed %d state %d claw %.2f %.2f %.2f: %-10s was %.2f %.2f %.2f, fastest %.1f\n", seed, m.state, m.claw.hub().x, m.claw.hub().y, m.claw.hub().z, p->id.text().c_str(), w.x, w.y, w.z, fastest); at_drop.erase(p); } });
	m.new_run();
	while (m.in_run) { bot.step(1/60.0); tree.step(1 / 60.0); if (m.state > M::AIM) for (auto* p : m.plush()) if (!p->won) fastest = std::max(fastest, (double)glm::length(p->velocity())); }
	}
}
