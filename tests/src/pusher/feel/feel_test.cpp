/*
 * Sets off events on the table, the run and the picks and checks what Feel makes of them. Sounds
 * come from Sfx::played, touches from the recording in Haptics, and flash and kick from the
 * stage's light and camera. answer() puts all of that into one line of text. Clock and tree only
 * move on through wait(), and a test that asks about a new event calls reset() first, so that
 * nothing of the last one is left.
 */
#include "src/pusher/feel/feel.h"

#include "engine/base/clock.h"
#include "src/common/haptics.h"
#include "src/prizes/save_data.h"
#include "src/pusher/hud/hud.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/sound/sfx.h"
#include "tests/support/played_table.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

#include <set>

using testing::HasSubstr;

namespace {

// The director between a table without coins and a display, as in the pusher's scene.
class FeelTest : public testing::Test {
protected:
	UserFolder folder;
	PlayedTable played;
	// The order of these members matters: the table lives in `played`, the run takes the table's
	// layout, and the picks need both. The run's type is written with :: because testing::Test has
	// a Run of its own.
	Table& table = played.table;
	SaveData save{""};
	::Run run{1, &save, table.layout};
	Picks& picks = Picks::attach(table, run);
	Stage& stage = played.tree.root().make<Stage>();
	Feel& feel = played.tree.root().make<Feel>();
	Hud& hud = played.tree.root().make<Hud>();
	// Indexed by Coin::Kind, so each kind from GOLD to SHARD needs a number below 9.
	std::unique_ptr<Coin> coins[9];

	FeelTest() {
		Clock::take();
		feel.setup(table, run, stage);
		feel.attach_picks(picks);
		Sfx& sfx = *feel.child_of_kind<Sfx>();
		// Clips are made ready by workers and calls on the main thread, so both get their turn
		// until the sounds can play. The limit keeps a failure from hanging the test.
		for (int i = 0; i < 100 && !sfx.ready(); ++i) {
			Workers::settle(1);
			run_main_calls();
		}
		// Variants of a sound differ by a number at the end. It is cut off, so "drop2" would be
		// noted as "drop".
		sfx.played.connect(feel, [this](const std::string& clip) { sounds_.push_back(clip.substr(0, clip.find_last_not_of("0123456789") + 1)); });
		Haptics::recording = true;
		for (int kind = Coin::GOLD; kind <= Coin::SHARD; ++kind) coins[kind] = Coin::create(Coin::Kind(kind));
		reset();
	}
	// The recording and the held clock belong to the whole process, and would reach into the next
	// test.
	~FeelTest() override {
		Haptics::recording = false;
		Haptics::reset();
		Clock::release();
	}

	void wait(double seconds) {
		// Rounded, as a product just below a whole number would otherwise lose a step. The clock
		// goes first, so that each step sees the new time.
		for (long i = std::lround(seconds * 60); i > 0; --i) {
			Clock::advance(1.0 / 60);
			played.tree.step(1.0 / 60);
		}
	}
	void reset() {
		// Two seconds let the last event run out before the lists are emptied; the other way round
		// its late sounds would count for the next one.
		wait(2);
		sounds_.clear();
		Haptics::reset();
	}
	int count(const std::string& sound) const { return static_cast<int>(std::ranges::count(sounds_, sound)); }

	// What was asked for since the last reset: sounds / the hand / flash and kick.
	std::string answer() {
		// The camera's place is taken before the first step, as a kick shows only as a difference
		// from it. Flash and kick are read one step later, before they fade, and sounds and
		// touches are gathered for 0.25 seconds more.
		const Transform rest = stage.camera->transform();
		wait(1.0 / 60);
		const bool flashes = static_cast<Light*>(stage.find("Flash"))->energy() > 0, kicks = !(stage.camera->transform() == rest);
		wait(0.25);
		std::string all, last;
		for (const std::string& sound : sounds_) {
			// Repeats in a row are told once: drop, drop, chime, drop becomes "drop chime drop".
			if (sound != last) all += (all.empty() ? "" : " ") + sound;
			last = sound;
		}
		all += " /";
		for (const Haptics::Played& effect : Haptics::played) all += " " + effect.asked;
		return all + " /" + (flashes ? " flash" : "") + (kicks ? " kick" : "");
	}

	// Over the edge, where the run has heard of it already.
	void win(Coin::Kind kind = Coin::GOLD, int split_group = 0) {
		// The coin lives only until this returns, so its flight to the scoreboard goes on without
		// it.
		auto coin = Coin::create(kind);
		coin->split_group = split_group;
		coin->set_position({0, -0.4, Table::BED_FRONT_Z + 0.4});
		coin->fate = Coin::WON;
		table.coin_collected(*coin);
	}
	std::string texts() const {
		std::string all;
		// Takes in every label below the HUD, hidden ones too.
		hud.each_in_branch([&](Node& node) {
			if (auto* label = dynamic_cast<Label*>(&node)) all += label->text() + "\n";
		});
		return all;
	}

	std::vector<std::string> sounds_;
};

}  // namespace

TEST_F(FeelTest, AFrenzyThatWasLeftGoesOnAndEnds) {
	// As after loading a run in mid-frenzy: resuming makes no sound, yet the end is told as usual.
	run.frenzy_left = 5;
	feel.resume();
	EXPECT_EQ(answer(), " / /");
	run.frenzy_changed(false);
	EXPECT_EQ(answer(), "fall / calm /");
}

TEST_F(FeelTest, EveryEventHasItsSoundItsTouchAndItsLight) {
	// Kind and word are copied, since the function returned here outlives the call that made it.
	auto acts = [&](Coin::Kind kind, const char* what) { return [&, kind, what] { table.coin_acted(*coins[kind], what); }; };
	// One fox and three owls: the third owl reaches silver, which is what makes the later row a
	// better finish.
	save.record_prize("fox");
	for (int i = 0; i < 3; ++i) save.record_prize("owl");
	// The rows build on each other and must keep their order. "More of it" is silent only because
	// the frenzy of the row before still runs, and both ends need their beginning.
	const std::tuple<const char*, std::function<void()>, const char*> ROWS[] = {
		{"a drop", [&] { feel.coin_dropped(coins[Coin::GOLD].get()); }, "drop / drop /"},
		{"a drop that came to nothing", [&] { feel.coin_dropped(nullptr); }, "drop / drop /"},
		{"a special drop", [&] { feel.special_dropped(coins[Coin::SPARK].get()); }, "chime / /"},
		{"a soft touch", [&] { table.coin_hit(*coins[Coin::SPARK], 2); }, "soft / /"},
		{"a hard one", [&] { table.coin_hit(*coins[Coin::SPARK], 12); }, "hard / clink /"},
		{"a hard one of a big coin", [&] { table.coin_hit(*coins[Coin::BIG], 12); }, "hard / clink / kick"},
		{"a lost coin", [&] { table.coin_lost(*coins[Coin::GOLD]); }, "lose / lose /"},
		{"a knock", [&] { table.jolted(Feel::NUDGE_JOLT); }, "zap lose / / flash kick"},
		{"a nudge", [&] { table.jolted(1.0); }, "zap lose / shock / flash kick"},
		{"a big coin's landing", acts(Coin::BIG, "landed"), "lose / big_land / kick"},
		{"another special's landing", acts(Coin::SPARK, "landed"), " / /"},
		{"a lodestone", acts(Coin::LODESTONE, "lodestone"), "hum / lodestone /"},
		{"a popper", acts(Coin::POPPER, "pop"), "pop / pop / kick"},
		{"a splitter", acts(Coin::SPLITTER, "split"), "crack soft / split /"},
		{"a magnet's grip", acts(Coin::GOLD, "clunk"), "clunk / clunk /"},
		{"a new prize", [&] { run.prize_found("fox", true); }, " / reveal /"},
		{"a prize with a better finish", [&] { run.prize_found("owl", false); }, "chime / level_up /"},
		{"a cleared round", [&] { run.round_cleared(1); }, "fanfare / cleared / flash kick"},
		{"a card", [&] { run.upgrade_taken("glass"); }, "chime / upgrade /"},
		{"a frenzy", [&] { run.frenzy_changed(true); }, "rise / frenzy / kick"},
		{"more of it", [&] { run.frenzy_changed(true); }, " / /"},
		{"its end", [&] { run.frenzy_changed(false); }, "fall / calm /"},
		{"a gold rush", [&] { run.rush_changed(true); }, "swell / frenzy / flash kick"},
		{"its end", [&] { run.rush_changed(false); }, "fall / calm /"},
		{"a lucky drop", [&] { run.lucky_drop(Coin::SPARK); }, "jackpot / lucky / flash"},
		{"a bumper", [&] { picks.bumped(-1, 4, 1); }, "boing / boing /"},
		{"a coin rain", [&] { picks.rained(12); }, "rise drop chime drop chime / rain / flash"},
		{"a tipped tray", [&] { picks.tipped(10); }, "clunk drop / tip /"},
		{"an alarm", [&] { feel.alarm(); }, "alarm / /"},
		{"a new best", [&] { feel.new_best(); }, "best / level_up /"},
		{"a complete set", [&] { feel.set_complete(); }, "chime / level_up /"},
		{"the end", [&] { run.run_over(3); }, "over / over /"},
		{"the end with a record", [&] { feel.best_to_beat = 2, run.run_over(3); }, "best / cleared /"},
	};
	for (const auto& [name, happen, expected] : ROWS) {
		reset();
		happen();
		EXPECT_EQ(answer(), expected) << name;
	}
}

TEST_F(FeelTest, AWonCoinIsHeardAndFeltWhenItReachesTheScoreboard) {
	win();
	EXPECT_EQ(count("chime"), 0);
	// The flash comes at once, while sound and touch wait for the flight to land.
	EXPECT_EQ(answer(), " / / flash");
	wait(0.4);
	EXPECT_EQ(answer(), "chime / coin /");
	reset();
	win(Coin::SPARK);
	wait(0.7);
	EXPECT_EQ(answer(), "chime / special /");
}

TEST_F(FeelTest, OfManyLandingsAtOnceOnlySpecialsAllChime) {
	for (int i = 0; i < 5; ++i) win();
	wait(0.6);
	// Ordinary landings so close together share their chimes.
	EXPECT_LE(count("chime"), 2);
	reset();
	for (int i = 0; i < 5; ++i) win(Coin::SPARK);
	wait(1);
	// A special coin chimes three times, so five make 15. answer() folds such a row into one
	// "chime".
	EXPECT_EQ(count("chime"), 15);
}

TEST_F(FeelTest, TheShardsOfOneSplitterAreOneWinThoseOfARainAreManyEach) {
	// Three shards with the same group make one flight; with a group each they make three.
	for (auto [groups, flights] : {std::pair{std::vector{7, 7, 7}, 1}, {std::vector{-1, -2, -3}, 3}}) {
		int landed = 0;
		Connection counts = feel.child_of_kind<WinFx>()->landed.connect(feel, [&] { ++landed; });
		for (int group : groups) win(Coin::SHARD, group);
		wait(0.8);
		// The slot refers to `landed`, which ends with this round of the loop, so it is cut off in
		// time.
		counts.cut();
		EXPECT_EQ(landed, flights);
	}
}

TEST_F(FeelTest, ASpecialCoinGetsCreditForWhatItPushesOver) {
	// One coin is too few to speak of, three are told.
	for (auto [others, told] : {std::pair{1, false}, {3, true}}) {
		table.coin_acted(*coins[Coin::SPARK], "landed");
		table.coin_collected(*coins[Coin::SPARK]);  // it doesn't count itself
		for (int i = 0; i < others; ++i) win();
		// The count is told about three seconds after the landing: not yet at 2.9, there at 3.1.
		wait(2.9);
		EXPECT_THAT(texts(), testing::Not(HasSubstr("PUSHED")));
		wait(0.2);
		EXPECT_EQ(texts().find("FRENZY COIN PUSHED 3 OVER") != std::string::npos, told);
	}
}

TEST_F(FeelTest, OnlyAClimbingComboIsCalledOut) {
	int called = 0;
	// Called out are the steps to 2, to 3 and, after the fall to 1, to 2 again. The second 3 and
	// the 1 are not.
	for (int multiplier : {2, 3, 3, 1, 2}) {
		reset();
		run.combo_changed(multiplier);
		called += answer() == "chime / combo_" + std::to_string(multiplier) + " /";
	}
	EXPECT_EQ(called, 3);
}

TEST_F(FeelTest, WhereAllCoinsAreBigTheyAreNothingSpecial) {
	// Under the other rules this hit also kicks the camera, and a big coin would not land as an
	// ordinary "coin".
	table.house_rule = HouseRules::BIG;
	table.coin_hit(*coins[Coin::BIG], 12);
	EXPECT_EQ(answer(), "hard / clink /");
	reset();
	win(Coin::BIG);
	wait(0.7);
	EXPECT_EQ(answer(), "chime / coin /");
}
