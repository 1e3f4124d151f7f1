#include "src/dig/world/dig_world.h"

#include <gmock/gmock.h>

namespace {

using Dig = DigData;
using Rows = std::vector<std::string>;

// A picture in a block of rock, all of it awake: "." is air, "~" water, "^" lava, "#" rock.
struct Picture {
	static constexpr int LEFT = 10, TOP = 20;
	static constexpr std::string_view SIGNS = ".#   ^ ~";  // by kind
	DigWorld world;
	const int w, h;

	explicit Picture(const Rows& rows) : w(static_cast<int>(rows[0].size())), h(static_cast<int>(rows.size())) {
		std::ranges::fill(world.kind, Dig::ROCK);
		for (int r = 0; r < h; ++r)
			for (int c = 0; c < w; ++c) world.kind[DigWorld::index(LEFT + c, TOP + r)] = static_cast<uint8_t>(SIGNS.find(rows[r][c]));
		for (int r = 0; r < h; ++r)
			for (int c = 0; c < w; ++c) world.wake(LEFT + c, TOP + r);
	}
	Rows after(double seconds) {
		world.flow(seconds);
		Rows rows(h);
		for (int r = 0; r < h; ++r)
			for (int c = 0; c < w; ++c) rows[r] += SIGNS[world.kind_at(LEFT + c, TOP + r)];
		return rows;
	}
};

}  // namespace

TEST(DigFluids, WaterFallsATileAStep) {
	Picture shaft({"~", ".", "."});
	std::vector<std::array<int, 3>> heard;
	shaft.world.flowed.connect([&](int c, int r, int k) { heard.push_back({c, r, k}); });
	EXPECT_EQ(shaft.after(0.34), (Rows{"~", ".", "."}));
	EXPECT_EQ(shaft.after(0.02), (Rows{".", "~", "."}));
	EXPECT_EQ(shaft.after(0.35), (Rows{".", ".", "~"}));
	EXPECT_EQ(shaft.after(0.35), (Rows{".", ".", "~"}));
	EXPECT_EQ(shaft.world.fluid_pending(), 0);
	EXPECT_EQ(heard, (std::vector<std::array<int, 3>>{{10, 21, Dig::WATER}, {10, 22, Dig::WATER}}));
}

TEST(DigFluids, WaterSpreadsUnderWeightOrTowardADrop) {
	struct Case {
		const char* why;
		Rows before, after;
	};
	for (const Case& c : {Case{"it rests on a flat floor", {".~."}, {".~."}},
	                      {"the lower one is pressed out", {"~#", "~."}, {"~#", ".~"}},
	                      {"a drop beside it", {"#~.", "##."}, {"#.~", "##."}},
	                      {"of two drops the right one, in an even place", {".~.", ".#."}, {"..~", ".#."}},
	                      {"and the left one in an odd place", {"#.~.", "#.#."}, {"#~..", "#.#."}}})
		EXPECT_EQ(Picture(c.before).after(0.35), c.after) << c.why;
}

TEST(DigFluids, LavaCreepsAndTurnsToRockBesideWater) {
	const Rows before = {"^##", ".##", "###", "#^~"};
	Picture lake(before);
	for (int i = 0; i < 11; ++i) EXPECT_EQ(lake.after(0.35), before);
	EXPECT_EQ(lake.after(0.35), (Rows{".##", "^##", "###", "##~"}));
}

TEST(DigFluids, FluidsStayInTheGrid) {
	DigWorld world;
	std::ranges::fill(world.kind, Dig::ROCK);
	for (auto [c, r] : {std::pair{0, 50}, {29, 50}, {4, 1199}}) {
		world.kind[DigWorld::index(c, r)] = world.kind[DigWorld::index(c, r - 1)] = Dig::WATER;
		world.wake(c, r);
	}
	world.kind[DigWorld::index(4, 1200)] = Dig::EMPTY;  // as only a damaged save has it
	const std::vector<uint8_t> before = world.kind;
	for (int i = 0; i < 20; ++i) world.flow(0.35);
	EXPECT_EQ(world.kind, before);
}

TEST(DigFluids, AFullQueueLeavesTheRestToLaterChanges) {
	DigWorld world;
	std::ranges::fill(world.kind, Dig::ROCK);
	std::fill_n(world.kind.begin() + 3000, 3000, Dig::WATER);  // rows 100 to 199
	for (int r = 100; r < 200; ++r)
		for (int c = 0; c < DigWorld::C; ++c) world.wake(c, r);
	EXPECT_EQ(world.fluid_pending(), DigWorld::QUEUE);
	world.flow(0.35);
	EXPECT_EQ(world.fluid_pending(), 0);
	world.clear(7, 200);
	EXPECT_EQ(world.fluid_pending(), 1);
	world.flow(0.35);
	EXPECT_EQ(world.kind_at(7, 200), Dig::WATER);
}

TEST(DigFluids, TellHowFarTheirNextStepIs) {
	DigWorld world;
	std::ranges::fill(world.kind, Dig::ROCK);
	EXPECT_EQ(world.flow_share(), Vec2(0));
	world.set_kind(7, 100, Dig::WATER);
	world.flow(Dig::WATER_FLOW / 4);
	EXPECT_NEAR(world.flow_share().x, 0.25, 1e-6);
	world.flow(Dig::WATER_FLOW);
	world.flow(Dig::WATER_FLOW / 4);
	EXPECT_EQ(world.flow_share(), Vec2(0)) << "it rests";
}

// Whoever comes back to the plug can pull it.
TEST(DigFluids, NoLavaStandsInThePlugsChamber) {
	const auto lava_in = [](const DigWorld& world) {
		int tiles = 0;
		for (int c = 13; c <= 17; ++c)
			for (int r = 1196; r <= 1198; ++r) tiles += world.kind_at(c, r) == Dig::LAVA;
		return tiles;
	};
	for (const Vec2i& hole : {Vec2i(13, 1195), Vec2i(15, 1195), Vec2i(12, 1196), Vec2i(18, 1197)}) {
		DigWorld world;
		std::fill_n(world.kind.begin(), DigWorld::index(0, 1196), Dig::ROCK);
		for (int r = 1180; r <= hole.y; ++r) world.set_kind(hole.x, r, Dig::LAVA);
		while (world.fluid_pending() > 0) {
			world.flow(Dig::LAVA_CREEP);
			ASSERT_EQ(lava_in(world), 0);
		}
		EXPECT_EQ(world.kind_at(hole.x, hole.y), Dig::EMPTY) << "none is dammed up before it";
	}
	DigWorld old;
	for (int r = 1190; r <= 1198; ++r) old.set_kind(15, r, Dig::LAVA);
	DigWorld opened;
	ASSERT_TRUE(opened.from_blob(old.to_blob()));
	EXPECT_EQ(lava_in(opened), 0);
	EXPECT_EQ(opened.kind_at(15, 1195), Dig::LAVA);
}
