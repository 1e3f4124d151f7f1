#include "engine/physics/world.h"
#include "src/claw/rules/butter_bot.h"
#include <cstdio>
#include <cstdlib>
using M = ButterMachine;
int main(int n, char** a) {
	Tree tree; M& m = tree.root().make<M>(); ButterBot bot(m);
	m.rng.set_seed(n > 1 ? atoi(a[1]) : 1);
	bool verbose = n > 2;
	m.slipped.connect([&](Id id) { printf("   slipped %s hub %.2f %.2f %.2f\n", id.text().c_str(), m.claw.hub().x, m.claw.hub().y, m.claw.hub().z); });
	m.won.connect([&](Id id) { printf("   won %s in state %d\n", id.text().c_str(), m.state); });
	m.closed.connect([&](int c) { printf("   closed %d closure %.2f hub %.2f\n", c, m.claw.closure(), m.claw.hub().y); });
	m.new_run();
	M::State was = m.state; std::vector<Vec3> before;
	auto heap = [&](const char* what) {
		double top = 0, sum = 0, move = 0, worst = 0; int c = 0, i = 0;
		for (auto* p : m.plush()) { if (p->won) continue; top = std::max(top, p->top_y()); sum += p->position().y; ++c;
			if (i < (int)before.size()) { double d = glm::distance(before[i], p->position()); move += d; worst = std::max(worst, d); } ++i; }
		printf("%s: n %d top %.2f mean y %.2f awake %d moved mean %.3f worst %.2f\n", what, c, top, sum / c, m.awake(), move / c, worst);
		before.clear(); for (auto* p : m.plush()) if (!p->won) before.push_back(p->position());
	};
	const char* names[] = {"FILLING", "AIM", "DROP", "CLOSE", "LIFT", "CARRY", "RELEASE", "SETTLE", "OVER"};
	int t = 0;
	while (m.in_run) { bot.step(1 / 60.0); tree.step(1 / 60.0); ++t;
		if (m.state != was) { printf("%.2f ", t / 60.0); heap(names[was = m.state]); }
		if (verbose && m.state >= M::CLOSE && m.state <= M::CARRY && t % 6 == 0) {
			printf("      hub %.2f a %.2f %.2f %.2f:", m.claw.hub().y, m.claw.angle(0), m.claw.angle(1), m.claw.angle(2));
			for (auto* p : m.inside_claw()) printf(" %s(%.2f %.2f %.2f m%.1f)", p->id.text().c_str(), p->position().x - m.claw.hub().x, p->position().y - m.claw.hub().y, p->position().z - m.claw.hub().z, p->mass());
			puts("");
		}
	}
}
