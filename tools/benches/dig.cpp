// A dig at its worst: rocks, gas, creatures and traps fill their pools, and water runs past the rig. A tick may take a
// tenth of the "table.tick_msec" of the coin table's bench.

#include "src/dig/game/dig_game.h"
#include "tools/benches/msec.h"

int main() {
	constexpr int MEASURED = 60 * 60, TOP = 240, ROWS = 30;
	DigGame game;
	DigWorld& world = *game.world;
	Msec msec;
	for (int i = 0; i < MEASURED; ++i) {
		if (i % 120 == 0) {  // the cave is as it was
			for (int r = TOP; r < TOP + ROWS; ++r)
				for (int c = 0; c < DigWorld::C; ++c)
					world.set_kind(c, r, r == TOP ? DigData::GRAVEL : r == TOP + 1 && c % 2 ? DigData::WATER : r < TOP + ROWS - 1 ? DigData::EMPTY : DigData::ROCK);
			for (int c = 4; c < 12; ++c) world.set_kind(c, TOP + ROWS - 5, DigData::RIGGED);
		}
		game.state = DigGame::DRIVE;
		game.pos = Vec2(15.5, TOP + ROWS - 2);
		game.hull = game.fuel = 1e9;
		for (int c = 0; c < DigWorld::C && game.rocks_live < DigGame::ROCKS; ++c) game.loosen(c, TOP);
		while (game.clouds_live < DigData::GAS_CLOUDS) game.release_gas(game.clouds_live * 3, TOP + 8);
		while (game.beasts_live < DigData::CREATURE_POOL) game.spawn_creature(game.beasts_live % 3, Vec2(12 + game.beasts_live % 6, TOP + 20));
		for (int c = 4; c < 12; ++c) game.arm_trap(c, TOP + ROWS - 5);
		world.touched.clear();
		msec.time([&] { game.advance(DigGame::DT); });
	}
	msec.tell("dig.tick_msec");
}
