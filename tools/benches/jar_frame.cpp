// The full jar of the bench "jar" as one sees it: the app's own work on a frame, rules, faces and picture together (the
// graphics driver's left out).

#include "engine/gpu/gpu.h"
#include "src/jar/look/jar_stage.h"
#include "tools/benches/msec.h"

int main() {
	constexpr int FILL = 300, FRAMES = 900, SMALL_TIERS = 3;
	const Vec2 PAGE(1080, 2400);
	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	tree.root().make<JarStage>(table, table.height);
	Random dice(7);
	Msec frames;
	for (int i = 0; i < FILL + FRAMES; ++i) {
		if (table.over) table.reset();
		for (int more = JarTable::MAX_BODIES - static_cast<int>(table.tokens().size()); more > 0; --more)
			table.place(static_cast<int>(dice.whole(0, SMALL_TIERS - 1)), {dice.real(0, JarTable::W), -150.0 * more});
		const auto frame = [&] {
			tree.step(tree.tick_length());
			gpu->draw(tree, PAGE, Vec2i(PAGE));
		};
		if (i < FILL) frame();
		else frames.time(frame);
	}
	frames.tell("jar.full_frame_msec");
}
