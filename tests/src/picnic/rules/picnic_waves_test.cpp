#include "src/picnic/rules/picnic_game.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct Picnic : PicnicGame {
	Picnic() {
		rng.set_seed(3);
		start_run();
	}
	// As if all bugs had been squashed.
	void clear_wave(bool bitten = false) {
		ASSERT_TRUE(send_wave());
		queue.clear();
		if (bitten) let_in("ant", trail_length());
		update(2 * TICK);
		ASSERT_EQ(state, BUILD);
	}
	void clear_up_to(int w) {
		while (wave < w) {
			if (!gift.empty()) take_gift(0);
			clear_wave();
		}
	}
};

int count(const std::vector<PicnicGame::Row>& rows, Id kind) { return static_cast<int>(std::ranges::count(rows, kind, &PicnicGame::Row::kind)); }

}  // namespace

TEST(PicnicWaves, EveryWaveHoldsItsBudgetOfThoseWhoMayCome) {
	Picnic game;
	for (int w = 1; w <= 40; ++w)
		for (int again = 0; again < 20; ++again) {
			const auto rows = game.plan(w);
			double points = 0;
			for (const auto& row : rows) {
				const PicnicGame::BugKind& kind = *PicnicGame::bug_kind(row.kind);
				points += kind.points;
				EXPECT_LE(kind.from, w) << row.kind.text();
			}
			ASSERT_EQ(points, std::min(8 + 4 * w, 40)) << "wave " << w;
			ASSERT_EQ(count(rows, "queen"), w % 10 == 0) << "wave " << w;
			ASSERT_TRUE(std::ranges::is_sorted(rows, {}, &PicnicGame::Row::t));
		}
	EXPECT_EQ(count(game.plan(1), "ant"), 12);
	EXPECT_EQ(count(game.plan(2), "ant"), 16);
}

TEST(PicnicWaves, BugsGetTougher) {
	for (auto [w, toughness] : {std::pair(1, 1.105), {2, 1.3187}, {5, 2.1746}, {10, 4.6682}, {20, 18.563}, {30, 66.375}})
		EXPECT_NEAR(PicnicGame::toughness(w) / toughness, 1, 1e-4) << w;
}

TEST(PicnicWaves, ThePreviewIsWhatComes) {
	Picnic game;
	EXPECT_THAT(game.preview(), ElementsAre(std::pair(Id("ant"), 12)));
	int came = 0;
	game.send_wave();
	EXPECT_THAT(game.preview(), IsEmpty());
	EXPECT_FALSE(game.send_wave());
	for (int i = 0; i < 30 * 25; ++i) {
		game.update(PicnicGame::TICK * 1.0001);
		came = std::max(came, static_cast<int>(game.next_id) - 1);
	}
	EXPECT_EQ(came, 12);
}

TEST(PicnicWaves, CleanWavesPayMoreInARow) {
	Picnic game;
	std::vector<int64_t> extra;
	for (bool bitten : {false, false, false, false, false, false, true, false}) {
		if (!game.gift.empty()) {
			game.gift = {"reach"};
			game.take_gift(0);
		}
		const int64_t before = game.crumbs;
		game.clear_wave(bitten);
		extra.push_back(game.crumbs - before - PicnicGame::wave_bonus(game.wave));
	}
	EXPECT_THAT(extra, ElementsAre(3, 6, 9, 12, 15, 15, 0, 3));
}

// ---- Gifts

TEST(PicnicGifts, ComeEveryFifthWaveAndHoldTheNextOneUp) {
	Picnic game;
	game.clear_up_to(4);
	EXPECT_THAT(game.gift, IsEmpty());
	game.clear_wave();
	EXPECT_THAT(game.gift, SizeIs(3));
	EXPECT_FALSE(game.send_wave());
	EXPECT_FALSE(game.take_gift(3));
	EXPECT_TRUE(game.take_gift(2));
	EXPECT_FALSE(game.take_gift(0));
	game.clear_wave();
	EXPECT_THAT(game.gift, IsEmpty());
}

TEST(PicnicGifts, OnlyWhatIsOfUseIsOfferedAndNothingTwice) {
	std::set<Id> whole, bitten;
	for (int seed = 0; seed < 60; ++seed) {
		Picnic game;
		game.build("pepper", {0, 0});
		game.clear_up_to(4);
		game.rng.set_seed(seed);
		game.clear_wave(seed % 2);
		EXPECT_EQ(std::set(game.gift.begin(), game.gift.end()).size(), 3u);
		(seed % 2 ? bitten : whole).insert(game.gift.begin(), game.gift.end());
	}
	EXPECT_THAT(whole, testing::UnorderedElementsAre("pepper", "reach", "thumb", "bounty", "windfall"));
	EXPECT_THAT(bitten, testing::UnorderedElementsAre("pepper", "reach", "thumb", "bounty", "windfall", "plaster"));
}

TEST(PicnicGifts, LastTheWholeRun) {
	Picnic game;
	const auto take = [&](Id gift) {
		game.gift = {gift};
		EXPECT_TRUE(game.take_gift(0));
	};
	for (Id gift : {"pepper", "reach", "thumb", "bounty"})
		for (int i = 0; i < 2; ++i) take(gift);
	const PicnicGame::Tower pepper{.kind = "pepper"}, soda{.kind = "soda"};
	EXPECT_NEAR(game.hit_of(pepper), 4.0 * 16 / 9, 1e-9);
	EXPECT_EQ(game.hit_of(soda), 10);
	EXPECT_NEAR(game.reach_of(pepper), 2.2 * 1.16, 1e-9);
	EXPECT_EQ(game.stomp_every(), 2.25);
	game.slices = 6;
	take("plaster");
	EXPECT_EQ(game.slices, 8);
	game.wave = 10;
	game.crumbs = 0;
	take("windfall");
	EXPECT_EQ(game.crumbs, 80);

	game.crumbs = 0;
	game.send_wave();
	game.let_in("ant", 5);
	game.stomp(PicnicGame::trail_pos(5));
	game.update(2 * PicnicGame::TICK);
	EXPECT_EQ(game.crumbs, 4) << "it drops two more";
	game.gift = {"reach"};
	EXPECT_FALSE(game.take_gift(0)) << "in a wave";
	game.start_run();
	EXPECT_EQ(game.stomp_every(), 4);
}
