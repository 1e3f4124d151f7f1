/*
 * Puts dig games into chosen states and takes pictures of them through a DigView. Apart from the
 * surface sheet, each sheet starts with rig_at, which stands a rig in a cleared shaft; then a bot
 * digs on, or the sheet edits tiles by hand. show gives the game to a fresh page and makes the
 * view on it, so later changes go through a reference or through the view. Waits between the
 * changes and the picture give movement and effects time to appear.
 */
#include "engine/ui/page.h"
#include "src/dig/game/dig_bot.h"
#include "src/dig/game/rig/dig_way_home.h"
#include "src/dig/view/dig_view.h"
#include "src/dig/view/guide.h"
#include "tools/sheets/sheet.h"

namespace {

const Vec2i SCREEN(1080, 2400);

// A rig with all lines at this tier, at the foot of a short shaft.
std::unique_ptr<DigGame> rig_at(int row, int tier, int64_t seed = 7) {
	auto game = std::make_unique<DigGame>(seed);
	game->on_trip = true;
	game->tiers.fill(tier);
	// The tiers are filled in first, so that the tank and hull are asked for with the rig's parts
	// already in place.
	game->fuel = game->tank(), game->hull = game->max_hull();
	game->state = DigGame::DRIVE;
	for (int r = std::max(0, row - 6); r <= row; ++r) game->world->clear(DigData::HOME_COL, r);
	// The rig's lower edge sits 0.0005 above the floor of its row: for row 724 that is 724.9995.
	// Setting prev_pos too leaves no movement to blend from an older place.
	game->pos = game->prev_pos = Vec2(DigData::HOME_COL + 0.5, row + 1 - DigGame::RIG_H / 2 - 0.0005);
	return game;
}

// The bot digs for a while, with a full tank and an empty bay, until it wants to go home.
void dig(DigGame& game, int ticks) {
	DigBot bot(3);
	// A tick is a sixtieth of a second, so 2700 ticks are at most 45 seconds of digging. Fuel,
	// hull and cargo are reset before each step, so that the bot doesn't turn back on their
	// account.
	for (; ticks > 0 && !bot.going_home; --ticks) {
		game.fuel = game.tank(), game.hull = game.max_hull();
		game.cargo = {}, game.cargo_count = 0, game.items = {};
		bot.step(game);
		game.advance(1 / 60.0);
	}
	// The bot's last push would otherwise drive the rig on while the booth waits.
	game.stick = {0, 0};
}

DigView& show(Booth& booth, std::unique_ptr<DigGame> game) {
	// The reference is taken before the pointer is moved. The game stays where it is in memory and
	// only its owner changes, so the view can refer to it.
	DigGame& shown = *game;
	Node& page = booth.fresh();
	page.add(std::move(game));
	return page.make<DigView>(shown);
}

Sheet strata("dig_strata", [](Booth& booth) {
	Page::set_height(SCREEN.y);
	for (int i = 0; i < DigData::LAYERS; ++i) {
		// Deeper strata get better rigs, in whole numbers: i = 4 gives 1 + 8 / 3 = 3.
		auto game = rig_at(DigData::STRATA[i].top + 14, 1 + i * 2 / 3);
		dig(*game, 2700);
		show(booth, std::move(game));
		booth.wait(0.4);
		booth.take("dig_" + std::to_string(i), SCREEN);
	}
});

// Each stratum's minerals in plain rock, two of a kind: one by the rig, one where its lamp doesn't reach.
Sheet ores("dig_ores", [](Booth& booth) {
	Page::set_height(1440);
	constexpr Vec2i NEAR[] = {{-1, 1}, {1, 1}, {-2, 0}, {2, 0}, {-2, -2}, {2, -2}, {0, 2}, {-1, -3}, {1, -3}};
	constexpr Vec2i FAR[] = {{-3, 5}, {-1, 5}, {1, 5}, {3, 5}, {-2, 4}, {0, 4}, {2, 4}, {-3, -4}, {3, -4}};
	for (int i = 0; i < DigData::LAYERS; ++i) {
		// The row is halfway down the stratum; the last one has no next top, so the world's floor
		// ends it.
		const int end = i + 1 < DigData::LAYERS ? DigData::STRATA[i + 1].top : DigData::FLOOR_ROW, row = (DigData::STRATA[i].top + end) / 2;
		auto game = rig_at(row, 1 + i * 2 / 3);
		DigWorld& world = *game->world;
		for (int c = 0; c < DigData::COLS; ++c)
			for (int r = row - 9; r <= row + 9; ++r) {
				// Hollows stay hollow and other tiles turn to rock, all without finds, so that
				// only the minerals placed below are seen.
				if (world.solid(c, r)) world.set_kind(c, r, DigData::ROCK);
				world.find[DigWorld::index(c, r)] = 0;
			}
		size_t place = 0;
		for (int m = 0; m < int(DigData::MINERALS.size()); ++m) {
			const auto& [first, best, last] = DigData::MINERALS[m].rows;
			// Minerals that don't occur at this row are passed over, and so are those left when
			// all nine pairs of places are taken.
			if (row < first || row > last || place == std::size(NEAR)) continue;
			for (const Vec2i& at : {NEAR[place], FAR[place]}) {
				const Vec2i tile = at + Vec2i(DigData::HOME_COL, row);
				world.set_kind(tile.x, tile.y, DigData::ROCK);
				// Finds are stored one higher than the mineral's number, since 0 means none.
				world.find[DigWorld::index(tile.x, tile.y)] = static_cast<uint8_t>(m + 1);
			}
			++place;
		}
		show(booth, std::move(game));
		booth.wait(0.4);
		booth.take("dig_ores" + std::to_string(i), {360, 480});
	}
});

Sheet surface("dig_surface", [](Booth& booth) {
	Page::set_height(SCREEN.y);
	show(booth, std::make_unique<DigGame>(7));
	booth.wait(0.4);
	booth.take("dig_surface", SCREEN);
});

// All that can go wrong, at once.
Sheet hazards("dig_hazards", [](Booth& booth) {
	Page::set_height(SCREEN.y);
	auto made = rig_at(724, 6);
	DigGame& game = *made;
	DigView& view = show(booth, std::move(made));
	DigWorld& world = *game.world;
	// A hall ten wide and three high, with a rock floor. The ceiling tiles, pools and creatures
	// below are placed around it by row and column, so moving the hall means moving them too.
	for (int c = 12; c < 22; ++c) {
		for (int r = 722; r <= 724; ++r) world.clear(c, r);
		world.set_kind(c, 725, DigData::ROCK);
	}
	for (int c = 19; c < 22; ++c) world.set_kind(c, 721, DigData::RIGGED);
	for (int c = 12; c < 15; ++c) world.set_kind(c, 721, DigData::GRAVEL);
	for (int c = 13; c < 16; ++c) world.set_kind(c, 727, DigData::LAVA);
	for (int c = 18; c < 21; ++c) world.set_kind(c, 728, DigData::WATER);
	game.beacon = {14, 724};
	game.release_gas(18, 723);
	game.spawn_creature(DigData::DRIFTER, {13.2, 720.8});
	game.spawn_creature(DigData::BURROWER, {15.8, 726.3});
	game.spawn_creature(DigData::DIMMER, {18.4, 724});
	// The view was made before the tiles were changed, so it is brought up to date at once.
	view.snap();
	booth.wait(0.6);
	game.arm_trap(20, 721);
	game.loosen(13, 721, 0);
	view.guide.show_way(DigWayHome(game).find(), false, false);
	booth.wait(0.8);
	// The flash and the burst start last, 0.12 seconds before the picture, while the trap and the
	// gravel have had 0.8 seconds more to get going.
	view.find_flash(18, 725, DigData::mineral_index("ruby"));
	view.break_burst(15, 725, DigData::ROCK, 8, 2);
	booth.wait(0.12);
	booth.take("dig_hazards", SCREEN);
});

// Each claim has a look of its own, above and below.
Sheet claims("dig_claims", [](Booth& booth) {
	Page::set_height(SCREEN.y);
	for (int claim = 1; claim <= DigData::CLAIM_LOOKS; ++claim)
		for (int row : {-1, 270}) {
			// Row -1 stands for the surface: the rig is built at row 0, then parked at home.
			auto game = rig_at(std::max(0, row), 4);
			game->claim = claim;
			if (row < 0) game->park_home();
			else dig(*game, 1200);
			show(booth, std::move(game));
			booth.wait(0.3);
			booth.take("dig_claim" + std::to_string(claim) + (row < 0 ? "_top" : "_deep"), SCREEN);
		}
});

// What the darkness answers to: a lamp that dimmers have eaten, the flood at a claim's end, a wreck.
Sheet moods("dig_moods", [](Booth& booth) {
	Page::set_height(SCREEN.y);
	struct Mood {
		const char* name;
		double wait;
		void (*begin)(DigView& view);
	};
	// Each mood waits for its own time after it begins. Assigning lamp_dim inside the call both
	// stores 0.6 and passes it on. The lambdas capture nothing, which lets them serve as plain
	// function pointers.
	for (const Mood& mood : {Mood{"eaten", 1, [](DigView& view) { view.game.lamp_eaten(view.game.lamp_dim = 0.6); }},
	                         Mood{"flood", 2, [](DigView& view) { view.game.plug_pulled(); }},
	                         Mood{"wreck", 0.15, [](DigView& view) {
		                              view.game.state = DigGame::WRECK;
		                              view.wreck_smoke();
	                              }}}) {
		auto game = rig_at(640, 6);
		dig(*game, 1200);
		DigView& view = show(booth, std::move(game));
		booth.wait(0.3);
		mood.begin(view);
		booth.wait(mood.wait);
		booth.take(std::string("dig_") + mood.name, SCREEN);
	}
});

}  // namespace
