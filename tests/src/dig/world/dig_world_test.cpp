#include "src/dig/world/dig_world.h"

#include "engine/base/hash.h"
#include "engine/base/zip.h"

#include <gmock/gmock.h>

namespace {

using Dig = DigData;

enum Twist { NONE = -1, DROWNED, FURNACE, NARROW, OLD_WORKS, QUIET };

std::string print_of(const DigGround& ground) {
	std::string bytes;
	for (const auto* part : {&ground.kind, &ground.layer, &ground.find, &ground.hollow_of}) bytes.append(part->begin(), part->end());
	return sha256_hex(bytes).substr(0, 16);
}

std::string packed(const std::string& bytes) { return base64(Zip::pack(bytes)); }

}  // namespace

// People dig in these worlds. A change here moves the ground under their feet.
TEST(DigWorld, GroundIsTheSameForGood) {
	struct Row {
		int64_t seed;
		int claim, twist;
		const char* print;
	};
	for (const Row& row :
	     {Row{1, 1, NONE, "e63171ff63afb5d3"}, {810749, 1, NONE, "5b3c5a39907758b3"}, {7, 2, DROWNED, "4b5def09b9416e17"},
	      {7, 3, FURNACE, "eb325ac4fcccf751"}, {7, 4, NARROW, "0d9e7968b1ca4386"}, {7, 6, OLD_WORKS, "4cf1fdae70cafc33"},
	      {2147483647, 30, QUIET, "a8b6a3b7cbefe479"}})
		EXPECT_EQ(print_of(DigWorld(row.seed, row.claim, row.twist)), row.print) << row.seed << " " << row.claim << " " << row.twist;
	EXPECT_EQ(print_of(DigWorld()), "e63171ff63afb5d3") << "dropped from those kept, and made again";
	EXPECT_EQ(print_of(DigWorld(1, -5, 9)), "e63171ff63afb5d3") << "the first claim, no twist";
	EXPECT_FALSE(DigWorld(INT64_MIN).hollows.empty()) << "any seed that a save may hold";
}

TEST(DigWorld, EachClaimCanBeDugToItsPlugAndHoldsEachRelicOnce) {
	for (int twist = NONE; twist <= QUIET; ++twist)
		for (int seed : {3, 4000, 1000002}) {
			const DigWorld world(seed, 2, twist);
			SCOPED_TRACE(testing::Message() << "seed " << seed << ", twist " << twist);
			std::set<int> relics;
			for (int i = 0; i < DigWorld::C * DigWorld::R; ++i) {
				if (Dig::is_relic(world.find[i])) {
					EXPECT_TRUE(relics.insert(world.find[i]).second);
					EXPECT_EQ(world.kind[i], Dig::ROCK);
				}
				const int c = i % DigWorld::C, r = i / DigWorld::C;
				const auto [first, end] = world.open_cols();
				const bool wall = r >= Dig::FLOOR_ROW || (r > 0 && (c < first || c >= end)) || (r == 1199 && c != 15 && c >= 13 && c <= 17);
				ASSERT_EQ(world.kind[i] == Dig::FLOOR, wall) << c << " " << r;
				EXPECT_FALSE(wall && world.find[i]);
			}
			EXPECT_EQ(relics.size(), Dig::RELICS.size());
			EXPECT_EQ(world.kind_at(DigWorld::plug_tile().x, DigWorld::plug_tile().y), Dig::PLUG);
			for (int r = 1196; r < 1199; ++r)
				for (int c = 13; c <= 17; ++c) EXPECT_EQ(world.kind_at(c, r), Dig::EMPTY);
			EXPECT_GT(std::ranges::count(world.kind, Dig::RIGGED), 0);
			EXPECT_EQ(world.fluid_pending(), 0);
		}
}

TEST(DigWorld, BesideTheGridIsRockForEverAndAboveItAir) {
	const DigWorld world;
	for (auto [c, r, kind] : {std::tuple{-1, -1, Dig::FLOOR}, {30, 5, Dig::FLOOR}, {4, 1202, Dig::FLOOR}, {4, -3, Dig::EMPTY}}) {
		EXPECT_EQ(world.kind_at(c, r), kind);
		EXPECT_EQ(world.solid(c, r), kind == Dig::FLOOR);
		EXPECT_EQ(world.need_at(c, r), kind == Dig::FLOOR ? 99 : 0);
		EXPECT_EQ(world.find_at(c, r), 0);
		EXPECT_EQ(world.hollow_at(c, r), -1);
	}
	EXPECT_EQ(world.layer_at(40, 2000), 11);
	EXPECT_EQ(world.layer_at(3, -1), 0);
}

TEST(DigWorld, EachKindAsksForItsDrillAndItsTime) {
	struct Row {
		int layer, kind, need;
		double seconds;
	};
	for (auto [layer, kind, need, seconds] :
	     {Row{0, Dig::ROCK, 0, 0.3}, {0, Dig::GRANITE, 1, 0.51}, {0, Dig::GRAVEL, 0, 0.18}, {0, Dig::BONE, 0, 0.195}, {6, Dig::BONE, 5, 1.3},
	      {7, Dig::CRYSTAL, 7, 4.48}, {8, Dig::TIMBER, 5, 1.6}, {8, Dig::RIGGED, 5, 1.6}, {0, Dig::CACHE, 0, 0.105}, {8, Dig::CACHE, 5, 1.4},
	      {4, Dig::GAS, 4, 0.84}, {4, Dig::HOLLOW, 4, 0.42}, {11, Dig::PLUG, 9, 24.8}, {11, Dig::FLOOR, 99, 6.2}, {9, Dig::LAVA, 0, 4.8}}) {
		EXPECT_EQ(DigWorld::need_of(layer, kind), need) << layer << " " << kind;
		EXPECT_NEAR(DigWorld::hardness_of(layer, kind), seconds, 1e-9) << layer << " " << kind;
	}
}

TEST(DigWorld, MineralsLieInTheirRows) {
	for (auto [roll, find] : {std::pair{0.0, 1}, {0.5, 1}, {0.75, 1}, {0.76, 2}, {0.99, 2}, {1.0, 18}})
		EXPECT_EQ(DigWorld::pick_mineral(12, roll), find) << roll;
	EXPECT_EQ(DigWorld::pick_mineral(12, 0.5, NONE, true), 0);
	EXPECT_EQ(DigWorld::pick_mineral(1200, 0.5), 0);
	EXPECT_NEAR(DigWorld::weight(0, 12), 0.9559, 1e-4);
	EXPECT_NEAR(DigWorld::weight(1, 12), 0.3052, 1e-4);
	for (auto [r, share] : {std::pair{139, 0.0}, {600, 1.0}, {1200, 0.0}}) EXPECT_NEAR(DigWorld::gem_share(r), share, 1e-12) << r;
	for (auto [r, find] : {std::pair{0, 0}, {1199, 16}, {1200, 0}}) EXPECT_EQ(DigWorld::common_mineral(r), find) << r;
	using Rows = std::array<int, 3>;
	EXPECT_EQ(DigWorld::mineral_rows(Dig::mineral_index("ruby") - 1, FURNACE), (Rows{570, 680, 920}));
	EXPECT_EQ(DigWorld::mineral_rows(Dig::mineral_index("fireopal") - 1, FURNACE), (Rows{590, 660, 740}));
	EXPECT_EQ(DigWorld::mineral_rows(Dig::mineral_index("ruby") - 1, QUIET), (Rows{770, 880, 1120}));
}

TEST(DigWorld, FindsSellByTheClaim) {
	struct Row {
		int claim, twist, find, price;
	};
	for (auto [claim, twist, find, price] : {Row{1, NONE, 142, 7550}, {1, DROWNED, 142, 15100}, {1, DROWNED, 14, 3020}, {1, DROWNED, 6, 230},
	                                         {3, NONE, 1, 26}, {5, DROWNED, 44, 500}, {5, NONE, 19, 0}, {5, NONE, 255, 0}})
		EXPECT_EQ(DigWorld(1, claim, twist).sale_value(find), price) << claim << " " << twist << " " << find;
	for (auto [r, worth] : {std::pair{-5, 12.0}, {1, 12.0}, {100, 36.02}, {600, 843.29}, {1199, 2719.29}, {5000, 2719.29}})
		EXPECT_NEAR(DigWorld::mean_find(r), worth, 0.005) << r;
	DigWorld world;
	std::ranges::fill(world.find, 0);
	for (int find : {1, 44, 142}) world.find[find] = static_cast<uint8_t>(find);
	world.value_mult = 1.5;
	EXPECT_EQ(world.total_value(), 18 + 500 + 11325);
}

// ---- Hollows

TEST(DigWorld, HollowsAreSealedInTheBestOreOfTheirDepth) {
	using Finds = std::vector<int>;
	for (auto [r, lining] : {std::pair{0, Finds{1}}, {1, Finds{1}}, {100, Finds{3, 2}}, {600, Finds{11, 10}}, {1000, Finds{18, 16}}, {1200, Finds{1}}})
		EXPECT_EQ(DigWorld::best_minerals(r), lining) << r;

	const DigWorld world(11);
	ASSERT_GT(world.hollows.size(), 15u);
	for (size_t i = 0; i < world.hollows.size(); ++i) {
		const DigGround::Hollow& hollow = world.hollows[i];
		EXPECT_EQ(hollow.ring.size(), size_t((hollow.w + 2) * (hollow.h + 2)));
		for (const auto& tile : world.ring_tiles(i)) {
			const bool air = tile.at.x >= hollow.x && tile.at.x < hollow.x + hollow.w && tile.at.y >= hollow.y && tile.at.y < hollow.y + hollow.h;
			EXPECT_EQ(tile.kind, air ? Dig::EMPTY : Dig::HOLLOW);
			EXPECT_EQ(tile.find != 0, !air);
			EXPECT_EQ(world.hollow_at(tile.at.x, tile.at.y), int(i));
		}
	}
}

TEST(DigWorld, AHollowThatFellInComesBackWhereNobodyDug) {
	DigWorld world;
	const auto ring = world.ring_tiles(0);
	EXPECT_FALSE(world.hollow_uncut(0)) << "its air is open";
	const std::string fresh = world.to_blob();
	for (const auto& tile : ring) world.set_kind(tile.at.x, tile.at.y, Dig::ROCK);
	EXPECT_TRUE(world.hollow_uncut(0));
	world.clear(ring[0].at.x, ring[0].at.y);
	EXPECT_FALSE(world.hollow_uncut(0));
	world.touched.clear();
	world.stamp_hollow(0);
	EXPECT_EQ(world.to_blob(), fresh);
	EXPECT_EQ(world.touched.size(), ring.size());
	EXPECT_EQ(world.fluid_pending(), 0);
}

// ---- The save's text

// Resume files know their save by this text, so it may not change with the library that packs it.
TEST(DigWorld, TheSavesTextIsTheSameForGood) { EXPECT_EQ(sha256_hex(DigWorld(1).to_blob()).substr(0, 16), "53dcf7597e9d1480"); }

TEST(DigWorld, TilesComeBackFromTheSavesText) {
	DigWorld dug(5, 2, DROWNED);
	for (int r = 0; r < 300; ++r) dug.clear(12, r);
	const std::string text = dug.to_blob();
	DigWorld back(5, 2, DROWNED);
	ASSERT_TRUE(back.from_blob(text));
	EXPECT_EQ(print_of(back), print_of(dug));
	EXPECT_EQ(back.to_blob(), text);
	EXPECT_TRUE(back.touched.empty());
	EXPECT_GT(back.fluid_pending(), 0) << "water beside the shaft goes on";
}

TEST(DigWorld, WhatIsNoSaveChangesNothing) {
	DigWorld world;
	const std::string whole = world.to_blob(), tiles(2 * DigWorld::C * DigWorld::R, '\1');
	std::string odd = tiles;
	odd[36059] = 15;
	std::string broken = whole;
	broken[whole.size() / 2] = broken[whole.size() / 2] == 'A' ? 'B' : 'A';
	for (const std::string& text : {std::string(), std::string("AAA"), std::string("AA A"), std::string("AAAA"), whole.substr(4), whole + "AAAA", broken,
	                                packed(odd), packed(tiles.substr(1)), packed(tiles + "\1\1"), packed("")}) {
		EXPECT_FALSE(world.from_blob(text)) << text.substr(0, 20);
		ASSERT_EQ(world.to_blob(), whole);
	}
}

TEST(DigWorld, SavesFromBeforeTheGemsGetThemWhereNobodyDug) {
	DigWorld::gem_pass = false;
	DigWorld old(9);
	DigWorld::gem_pass = true;
	const DigWorld fresh(9);
	for (int r = 500; r < 600; ++r) old.clear(15, r);
	std::string bytes(old.kind.begin(), old.kind.end());
	bytes.append(old.find.begin(), old.find.end());
	DigWorld world(9);
	ASSERT_TRUE(world.from_blob(packed(bytes)));
	int gems = 0;
	for (int i = 0; i < DigWorld::C * DigWorld::R; ++i) {
		ASSERT_FALSE(world.kind[i] == Dig::EMPTY && world.find[i]);
		if (world.find[i] == old.find[i]) continue;
		ASSERT_EQ(world.find[i], fresh.find[i]);
		++gems;
	}
	EXPECT_GT(gems, 500);
}
