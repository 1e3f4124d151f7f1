// The full jar of the bench "jar" as one sees it: the app's own work on a frame, rules, faces and picture together (the
// graphics driver's left out).

#include "engine/base/clock.h"
#include "engine/gpu/gpu.h"
#include "src/jar/look/jar_stage.h"

#include <cstdio>

int main() {
	constexpr int FILL = 300, FRAMES = 900, SMALL_TIERS = 3;
	const Vec2 PAGE(1080, 2400);
	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	tree.root().make<JarStage>(table, table.height);
	Random dice(7);
	std::vector<double> frames;
	for (int i = 0; i < FILL + FRAMES; ++i) {
		if (table.over) table.reset();
		for (int more = JarTable::MAX_BODIES - static_cast<int>(table.tokens().size()); more > 0; --more)
			table.place(static_cast<int>(dice.whole(0, SMALL_TIERS - 1)), {dice.real(0, JarTable::W), -150.0 * more});
		const double start = Clock::real_seconds();
		tree.step(tree.tick_length());
		gpu->draw(tree, PAGE, Vec2i(PAGE));
		if (i >= FILL) frames.push_back((Clock::real_seconds() - start) * 1000);
	}
	std::ranges::sort(frames);
	std::printf("jar.frame_msec: %.3f\njar.frame_msec_p95: %.3f\njar.draw_calls: %d\n", frames[FRAMES / 2], frames[FRAMES * 95 / 100], gpu->counts().all());
}
