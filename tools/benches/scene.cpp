// A full coin pusher: 240 coins on a dressed table between its neighbours, in play. How many draw calls
// a picture takes, and the app's own work on it (the graphics driver's left out) against a tick of the
// table. A tall picture shows less of the neighbours than a wide one; the dearer one counts.

#include "engine/base/switches.h"
#include "engine/gpu/gpu.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/looks/stage.h"
#include "src/pusher/rules/machines/machines.h"

#include <cstdio>

namespace {

double median(std::vector<double> all) {
	std::nth_element(all.begin(), all.begin() + all.size() / 2, all.end());
	return all[all.size() / 2];
}

}  // namespace

int main() {
	constexpr int FRAMES = 240;
	set_has_display(true);
	Dresser::hang_in();
	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	Tree tree;
	World& world = tree.root().make<World>();
	World::set_page({1080, 2400});
	world.make<Stage>();
	Table& table = world.make<Table>();
	table.start_fresh();

	std::vector<double> ticks, frames;
	int draw_calls = 0, dropped = 0;
	double coins = 0;
	auto step = [&] {
		tree.step(tree.tick_length());
		if (tree.frame_number() % 6 == 0 && table.can_drop()) {
			int kind = dropped % 4 == 3 ? 1 + dropped / 4 % 8 : Coin::GOLD;
			table.drop_coin(2.2 * std::sin(dropped * 2.4), Coin::Kind(kind));
			++dropped;
		}
	};
	while (table.can_drop() || tree.frame_number() < 600) step();
	for (int i = 0; i < FRAMES; ++i) {
		Vec2i window = i % 2 ? Vec2i(1080, 2400) : Vec2i(2400, 1080);
		Vec2 page(1080, 1080.0 * window.y / window.x);
		World::set_page(page);
		step();
		gpu->draw(tree, page, window);
		if (i < 20) continue;
		ticks.push_back(tree.tick_msec());
		frames.push_back(tree.frame_msec() + gpu->counts().msec);
		draw_calls = std::max(draw_calls, gpu->counts().all());
		coins += table.coins_on_table() / (FRAMES - 20.0);
	}
	std::printf("scene.draw_calls: %d\n", draw_calls);
	std::printf("scene.frame_to_tick: %.3f\n", median(frames) / median(ticks));
	std::printf("scene.frame_msec: %.3f\n", median(frames));
	std::printf("scene.tick_msec: %.3f\n", median(ticks));
	std::printf("scene.coins: %.0f\n", coins);
}
