// Wave 30 on a lawn full of towers: 80 of them shoot at 40 bugs that don't die. The app's own work on a frame, rules
// and picture together (the graphics driver's left out), may take a quarter of the "scene.tick_msec" of a coin pusher.

#include "engine/gpu/gpu.h"
#include "src/picnic/lawn/picnic_field.h"
#include "tools/benches/msec.h"

int main() {
	constexpr int FRAMES = 900, BUGS = 40;
	const Vec2 PAGE(1080, 2400);
	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	Tree tree;
	PicnicGame game;
	game.start_run();
	game.crumbs = 1'000'000;
	for (int i = 0; game.towers.size() < 80; ++i) game.build(PicnicGame::TOWER_ORDER[i % 5], {i % PicnicGame::COLS, i / PicnicGame::COLS});
	game.next_plan = {{1e6, "ant"}};
	game.wave = 29;
	game.send_wave();
	PicnicField& field = tree.root().make<PicnicField>();
	field.setup(game, 120);

	Msec frames;
	for (int i = 0; i < FRAMES; ++i) {
		if (i % 300 == 0) {
			game.bugs.clear();
			for (int bug = 0; bug < BUGS; ++bug) game.let_in(PicnicGame::WAVE_BUGS[bug % 6], bug * 0.5).hp = 1e9;
		}
		frames.time([&] {
			field.advance(PicnicGame::TICK);  // so that each frame has a tick
			gpu->draw(tree, PAGE, Vec2i(PAGE));
		});
	}
	frames.tell("picnic.wave30_frame_msec");
}
