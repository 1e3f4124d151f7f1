/*
 * Tests the pictures painted from the mine: what a tile shows, how light spreads, where water
 * falls and which ground is drawn anew. Tests change tiles with put(), which also marks them as
 * touched; update() then hands the marked tiles to the maps, empties the list and returns the
 * tiles whose ground was redrawn. The results are read back from the pictures as bytes. Setup
 * first turns 17 full rows into plain rock, the patch that tests around (C, R) build on.
 */
#include "src/dig/view/dig_maps.h"

#include "src/dig/view/dig_view.h"

#include <gmock/gmock.h>

namespace {

using D = DigData;
constexpr int RUBY = 14;

// An emptied patch of stratum 9 around (15, 800), far from anything that shines.
struct DigTilesSeen : testing::Test {
	static constexpr int C = 15, R = 800;
	DigGame game{7};
	DigWorld& world = *game.world;
	DigMaps maps{game};

	void SetUp() override {
		for (int r = R - 8; r <= R + 8; ++r)
			for (int c = 0; c < D::COLS; ++c) put(c, r, D::ROCK);
		update();
	}
	void put(int c, int r, int kind, int find = 0) {
		world.kind[DigWorld::index(c, r)] = static_cast<uint8_t>(kind);
		world.find[DigWorld::index(c, r)] = static_cast<uint8_t>(find);
		world.touch(c, r);
	}
	std::vector<Vec2i> update() { return maps.repaint(std::exchange(world.touched, {})); }
	std::vector<int> tile(int c, int r) {
		const uint8_t* t = maps.tiles->picture().at(c, r);
		return {t[0], t[1], t[2], t[3]};
	}
	Vec2i light(int c, int r) {
		const uint8_t* t = maps.light->picture().at(c, r);
		return {t[0], t[1]};
	}
};

TEST_F(DigTilesSeen, TilesShowWhatTheyAreAndWhatLiesInThem) {
	const int layer = world.layer_at(C, R), flawless = D::FLAWLESS;
	// Gas looks like rock, finds in water or open air get no icon, and an unknown kind such as 77
	// falls back to rock. The icon 142 is 128 above RUBY's 14.
	struct Row {
		int kind, find, material, icon;
	} rows[] = {
		{D::ROCK, RUBY + flawless, DigMaps::ROCK, 142}, {D::ROCK, D::GEODE, DigMaps::ROCK, 21},
		{D::BONE, D::RELIC_BASE, DigMaps::BONE, 25},    {D::EMPTY, 0, DigMaps::OPEN, 0},
		{D::GAS, 0, DigMaps::ROCK, 0},                  {D::RIGGED, 0, DigMaps::TIMBER, 0},
		{D::WATER, RUBY, DigMaps::WATER, 0},            {D::EMPTY, RUBY, DigMaps::OPEN, 0},
		{77, 0, DigMaps::ROCK, 0},
	};
	for (const Row& row : rows) {
		put(C, R, row.kind, row.find);
		update();
		EXPECT_THAT(tile(C, R), testing::ElementsAre(row.material, layer, row.icon, 0)) << row.kind << " with " << row.find;
	}
}

TEST_F(DigTilesSeen, GlowingTilesLightThoseAroundThem) {
	put(C, R, D::LAVA);
	update();
	struct Row {
		int dx, dy;
		// The shares fit (1 - d / 2.6) squared, with d the distance in tiles, and 0 beyond 2.6.
		// One tile away that is 0.6154 squared or 0.3787, which gives a byte of 97.
		double share;
	} rows[] = {{0, 0, 1}, {1, 0, 0.3787}, {1, 1, 0.208}, {0, -2, 0.0533}, {2, 1, 0.0196}, {2, 2, 0}, {3, 0, 0}};
	for (const Row& row : rows) EXPECT_EQ(light(C + row.dx, R + row.dy), Vec2i(rounded(255 * row.share), 0)) << row.dx << ", " << row.dy;
}

TEST_F(DigTilesSeen, OfTwoLightsTheStrongerIsSeen) {
	put(C, R, D::CRYSTAL);
	put(C + 1, R, D::WATER);
	update();
	EXPECT_EQ(light(C, R), Vec2i(0, 204));
	// The crystal's light arrives here as 204 * 0.3787, about 77, which is weaker than the water's
	// own 102; the two are not added.
	EXPECT_EQ(light(C + 1, R), Vec2i(0, 102));
	put(C, R, D::EMPTY);
	update();
	EXPECT_EQ(light(C, R), Vec2i(0, rounded(102 * 0.3787)));
}

TEST_F(DigTilesSeen, AStarInASealedHollowShinesButStaysHidden) {
	const DigGround::Hollow& hollow = world.hollows[3];
	const Vec2i at(hollow.x - 1, hollow.y);
	const int star = D::mineral_index("starglass");
	put(at.x, at.y, D::HOLLOW, star);
	update();
	EXPECT_EQ(tile(at.x, at.y)[0], DigMaps::HOLLOW);
	EXPECT_EQ(tile(at.x, at.y)[2], 0);
	EXPECT_EQ(light(at.x, at.y).y, 255);
	EXPECT_EQ(tile(hollow.x, hollow.y)[0], DigMaps::HOLLOW) << "its air gives it away";

	game.roofs[3].state = DigGame::HOLLOW_OPEN;
	// Changing a roof's state marks no tile, so the ring must be touched by hand or the repaint
	// would not be told of it.
	for (const auto& t : world.ring_tiles(3)) world.touch(t.at.x, t.at.y);
	update();
	EXPECT_EQ(tile(at.x, at.y)[0], DigMaps::HOLLOW_LIT);
	EXPECT_EQ(tile(at.x, at.y)[2], star);
	EXPECT_EQ(tile(hollow.x, hollow.y)[0], DigMaps::OPEN);
	EXPECT_EQ(light(at.x, at.y + 1).x, rounded(255 * 0.15));
}

// w: rests, f: falls. A pool with a hole stays one, and feeds a stream.
TEST_F(DigTilesSeen, WaterFallsWithAirBelowIt) {
	// Counting from 0, the stream at x 2 falls in rows 2 and 3, while the pool tile above it
	// rests. The tile at x 4 in row 1 has air right below and falls.
	const std::vector<std::string> MINE = {
		"#wwwww#",
		"#wwwfw#",
		"##f# ##",
		"# f   #",
		"#    w#",
		"#######",
	};
	const auto each = [&](const auto& what) {
		for (int y = 0; y < int(MINE.size()); ++y)
			for (int x = 0; x < int(MINE[y].size()); ++x) what(C + x, R + y, MINE[y][x]);
	};
	each([&](int c, int r, char tile) { put(c, r, tile == '#' ? D::ROCK : tile == ' ' ? D::EMPTY : D::WATER); });
	update();
	each([&](int c, int r, char tile) {
		if (tile == '#' || tile == ' ') return;
		// The corners picture is read two places further right and down than the tile.
		EXPECT_EQ(*maps.corners->picture().at(c + 2, r + 2), DigMaps::WATER + (tile == 'f' ? DigMaps::FALLS : 0)) << c - C << ", " << r - R;
	});
}

// The solid ground is drawn anew where it changed, and what flows leaves it alone.
TEST_F(DigTilesSeen, OnlySolidThingsChangeTheGround) {
	struct Row {
		int kind, find;
		bool changes;
	};
	// The rows build on each other, as each is compared with what the last one left: gas after
	// rock with the same ruby changes nothing, but granite after that gas does.
	for (const auto& [kind, find, changes] : {Row{D::ROCK, 0, false}, {D::ROCK, RUBY, true}, {D::GAS, RUBY, false}, {D::GRANITE, RUBY, true}, {D::EMPTY, 0, true},
	                                          {D::LAVA, 0, false}, {D::WATER, 0, false}, {D::EMPTY, 0, false}, {D::ROCK, 0, true}}) {
		put(C, R, kind, find);
		// The bool serves as the vector's length, giving no tile or just this one.
		EXPECT_EQ(update(), std::vector<Vec2i>(changes, Vec2i(C, R))) << kind;
	}
}

// Within solid ground nothing shows what is behind it.
TEST_F(DigTilesSeen, WhatIsBehindShowsAtOpenTilesAndTheirEdges) {
	struct Row {
		Vec2 at;
		bool open;
	};
	put(C, R, D::WATER);
	update();
	// An open tile reaches more than 0.2 but less than 0.3 past its edge, and so does the open air
	// above row 0. Points off the map count as closed.
	for (const auto& [at, open] : {Row{{C + 0.5, R + 0.5}, true}, {{C - 0.2, R + 0.5}, true}, {{C + 1.2, R + 1.2}, true}, {{C - 0.3, R + 0.5}, false},
	                               {{C + 0.5, R + 1.3}, false}, {{C, 0.2}, true}, {{C, 0.3}, false}, {{-2, R}, false}, {{C, D::ROWS + 9}, false}})
		EXPECT_EQ(maps.open_near(at), open) << at.x << ", " << at.y;
}

// Whatever is dug, flows or falls: tiles painted one by one give the same picture as painting all.
TEST_F(DigTilesSeen, ChangedTilesLeaveNothingBehind) {
	Random random(4);
	const int KINDS[] = {D::EMPTY, D::LAVA, D::WATER, D::CRYSTAL, D::TIMBER, D::ROCK};
	for (int i = 0; i < 400; ++i) {
		put(int(random.whole(0, D::COLS - 1)), int(random.whole(730, 790)), KINDS[random.whole(0, 5)], int(random.whole(0, 18)));
		if (i % 7 == 0) update();
	}
	update();
	// Built afresh from the same game, so anything a partial repaint left behind, such as the glow
	// of a crystal since replaced, would show up as a difference.
	DigMaps whole(game);
	EXPECT_EQ(maps.tiles->picture().pixels, whole.tiles->picture().pixels);
	EXPECT_EQ(maps.corners->picture().pixels, whole.corners->picture().pixels);
	EXPECT_EQ(maps.light->picture().pixels, whole.light->picture().pixels);
	EXPECT_EQ(maps.rock->picture().pixels, whole.rock->picture().pixels);
}

}  // namespace
