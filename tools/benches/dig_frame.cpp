// A busy cave in the Furnace as one sees it: the view's own work on a frame and the picture's (the rules' and the
// graphics driver's left out). It may take a quarter of the "table.tick_msec" of the coin table's bench.

#include "engine/gpu/gpu.h"
#include "engine/ui/page.h"
#include "src/dig/view/dig_view.h"
#include "tools/benches/msec.h"

namespace {

constexpr int ROW = 804, MIDDLE = DigData::HOME_COL;

// A gallery between lava and water, full of gas and creatures.
void crowd(DigGame& game) {
	DigWorld& world = *game.world;
	for (int r = 0; r <= ROW; ++r) world.clear(MIDDLE, r);
	for (int c = 7; c <= 25; ++c) world.clear(c, ROW), world.clear(c, ROW - 1), world.set_kind(c, ROW + 1, DigData::ROCK);
	for (int c = 26; c < DigWorld::C; ++c) world.set_kind(c, ROW, DigData::LAVA), world.set_kind(c, ROW - 1, DigData::LAVA);
	for (int c = 1; c <= 6; ++c)
		for (int r = ROW - 8; r < ROW; ++r) world.set_kind(c, r, DigData::WATER);
	game.tiers.fill(7);
	game.state = DigGame::DRIVE;
	game.on_trip = game.grounded = true;
	game.pos = game.prev_pos = Vec2(MIDDLE + 0.5, ROW + 1 - DigGame::RIG_H / 2 - 0.0005);
	for (int c : {13, 15, 17, 19}) game.release_gas(c, ROW - 1);
	for (int i = 0; i < 9; ++i) game.spawn_creature(i % 3, game.pos + Vec2(-6 + 4 * (i / 3) + i % 3, -3 - i / 3));
}

}  // namespace

int main() {
	constexpr int FRAMES = 1200, QUAKE_EVERY = 360;
	const Vec2 page(1080, 2400);
	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	Page::set_height(page.y);
	Tree tree;
	DigGame& game = tree.root().make<DigGame>(7);
	game.set_ticks(false);
	DigView& view = tree.root().make<DigView>(game);
	crowd(game);
	view.snap();
	Msec looks, pictures;
	for (int i = 0; i < FRAMES; ++i) {
		game.stick = {std::sin(i * 0.0117), 0};
		game.fuel = game.tank();
		game.hull = game.max_hull();
		if (i % QUAKE_EVERY == 0) game.quake_warned(game.quake_in = DigData::QUAKE_WARN);
		game.advance(DigGame::DT);
		pictures.time([&] {
			looks.time([&] { tree.step(tree.tick_length()); });
			gpu->draw(tree, page, Vec2i(page));
		});
	}
	looks.tell("dig.cave_look_msec");
	pictures.tell("dig.cave_frame_msec");
}
