#include "src/jar/rules/jar_keep.h"

#include "engine/base/clock.h"
#include "src/common/safe_json.h"
#include "src/jar/rules/jar_spot.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// A visit to the jar on a day of March 2026, at noon.
struct Visit {
	UserFolder folder;
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	JarKeep keep;

	Visit() { Clock::take("2026-03-10"); }
	~Visit() { Clock::release(); }
	uint64_t start() {
		const uint64_t seed = keep.seed_for_game();
		table.rng.set_seed(seed);
		table.reset();
		keep.game_started(table);
		return seed;
	}
	JarKeep::EndLines end(int64_t score, bool full = false) {
		table.score = score;
		table.full = full;
		table.over = true;
		table.finish();
		return keep.end_lines(table, keep.game_ended(table));
	}
};

}  // namespace

TEST(JarKeep, EveryPhoneDealsTheSameDailyJar) {
	EXPECT_EQ(JarKeep::daily_seed("2026-01-01"), 6506914691658753610u);
	EXPECT_EQ(JarKeep::daily_seed("1970-01-01"), 7696910216740062353u);
}

TEST(JarKeep, TheDailyJarStaysUntilItEnded) {
	Visit visit;
	const uint64_t daily = JarKeep::daily_seed("2026-03-10");
	EXPECT_EQ(visit.start(), daily);
	const int held = visit.table.held;
	visit.table.drop(400);
	visit.table.score = 80;
	visit.keep.keep_records(visit.table);  // left
	EXPECT_EQ(visit.keep.save.best, 80);
	EXPECT_EQ(visit.keep.save.games, 0);
	EXPECT_EQ(visit.start(), daily);
	EXPECT_EQ(visit.table.held, held);
	visit.end(50);
	EXPECT_EQ(visit.keep.save.daily_plays_on("2026-03-10"), 1);
	EXPECT_EQ(visit.keep.save.daily_best, 80);
	EXPECT_LE(visit.start(), UINT32_MAX);
	EXPECT_FALSE(visit.keep.is_daily());
	Clock::advance(86400);
	EXPECT_EQ(visit.start(), JarKeep::daily_seed("2026-03-11"));
}

TEST(JarKeep, AGamePastMidnightBelongsToItsOwnDay) {
	Visit visit;
	visit.keep.save.record_daily("2026-03-10", 90);
	visit.start();
	visit.table.drop(400);
	Clock::advance(86400);
	EXPECT_THAT(visit.end(40).lines, testing::IsEmpty()) << "nothing of today's jar";
	EXPECT_EQ(visit.keep.save.daily_plays_on("2026-03-10"), 1);
}

// In one game that stays open for days, put away and killed between them.
TEST(JarKeep, EveryDayOnWhichABeastDropsCounts) {
	Visit visit;
	visit.start();
	for (int day = 1; day <= 4; ++day) {
		visit.table.dropped(2, 400.0);
		visit.table.dropped(2, 400.0);
		Workers::settle(10);
		EXPECT_EQ(JarKeep().streak(), day) << "at once";
		visit.keep.keep_records(visit.table);
		Clock::advance(86400);
	}
	EXPECT_THAT(visit.end(40).lines, ElementsAre("4 days in a row."));
	Clock::advance(86400);
	EXPECT_EQ(visit.keep.streak(), 0) << "nothing dropped on the day before";
}

TEST(JarKeep, CountsBeastsAndWritesAtMostEveryThreeSeconds) {
	Visit visit;
	Clock::advance(10);
	run_main_calls();  // of earlier visits
	int heard = 0;
	const Connection counting = SafeJson::wrote.connect(visit.table, [&] { ++heard; });
	const auto writes = [&] {
		Workers::settle(10);
		run_main_calls();
		return heard;
	};
	visit.start();
	visit.table.held = 2;
	visit.table.drop(100);
	EXPECT_EQ(writes(), 1);
	EXPECT_TRUE(visit.keep.note_made(5));  // at once
	EXPECT_EQ(writes(), 2);
	EXPECT_FALSE(visit.keep.note_made(5));
	EXPECT_EQ(writes(), 2);
	Clock::advance(3);
	EXPECT_FALSE(visit.keep.note_made(2));
	EXPECT_EQ(writes(), 3);
	EXPECT_EQ(visit.keep.save.made(2), 2);
	visit.keep.save.best = 70;
	visit.keep.write_now();
	EXPECT_EQ(SafeJson::read(JarSave::PATH)["best"].whole(), 70) << "nothing older comes after it";
}

TEST(JarKeep, TellsTheMostTellingThingAtTheEnd) {
	struct Row {
		const char* name;
		std::function<void(Visit&)> play;
		int64_t score;
		std::vector<std::string> lines;
	};
	const auto releases = [](int pairs) {
		return [pairs](Visit& visit) {
			for (int i = 0; i < pairs; ++i) visit.table.released({0, 0}, 300);
		};
	};
	const std::string daily = "Today's jar: best so far 90.";
	for (const Row& row : {
			 Row{"nothing new", [](Visit&) {}, 10, {daily}},
			 {"new best", [](Visit&) {}, 91, {"Best of today's jar."}},
			 {"second best, first fox", [](Visit& v) { v.keep.note_made(4), v.keep.note_made(5); }, 70, {"Your first red fox.", "Your second-best game.", daily}},
			 {"third best and a chain", [](Visit& v) { v.table.chain_step(3, 3, {0, 0}); }, 55, {"Your third-best game.", "Longest chain yet: x3.", daily}},
			 {"one pair home", releases(1), 10, {"Two narwhals, sent home.", daily}},
			 {"three pairs home", releases(3), 10, {"Narwhals sent home 3 times.", daily}},
		 }) {
		Visit visit;
		visit.keep.save.best = visit.keep.save.daily_best = 90;
		visit.keep.save.daily_day = "2026-03-10";
		visit.keep.save.top = {90, 60, 50};
		visit.start();
		row.play(visit);
		const JarKeep::EndLines end = visit.end(row.score);
		EXPECT_EQ(end.lines, row.lines) << row.name;
		EXPECT_EQ(end.note, row.lines[0] + "\n" + end.verdict);
		EXPECT_EQ(end.best, row.score > 90 ? "NEW BEST" : "BEST  90");
		EXPECT_EQ(end.title, "THE LID WILL NOT CLOSE");
		EXPECT_EQ(end.biggest, "NOTHING STORED");
	}
}

TEST(JarKeep, VerdictsFollowTheBiggestBeast) {
	EXPECT_EQ(JarKeep::verdict(-1, 3), "An empty jar. Technically a vase.");
	EXPECT_EQ(JarKeep::verdict(6, 0), "Dog-sized. Good boy. Bad jar.");
	for (auto [a, b] : {std::pair(0, 2), {3, 4}, {7, 8}, {9, 10}}) {
		EXPECT_EQ(JarKeep::verdict(a, -1), JarKeep::verdict(b, 2));
		EXPECT_NE(JarKeep::verdict(a - 1, 0), JarKeep::verdict(a, 0));
	}
	Visit visit;
	visit.start();
	visit.keep.save.games = 2;
	visit.table.place(5, {400, 900});
	const JarKeep::EndLines end = visit.end(5, true);
	EXPECT_EQ(end.title, "STANDING ROOM ONLY");
	EXPECT_EQ(end.verdict, "Sixty beasts. The jar is now legally a zoo.");
	EXPECT_EQ(end.biggest, "BIGGEST  RED FOX");
}

TEST(JarSpot, AGameLeftOpenComesBackWithItsBooks) {
	Visit visit;
	visit.start();
	EXPECT_TRUE(JarSpot::of(visit.table, visit.keep).is_nothing());
	visit.table.drop(300);
	visit.keep.note_made(4);
	EXPECT_TRUE(visit.keep.is_todays());
	SafeJson::write(JarSpot::PATH, JarSpot::of(visit.table, visit.keep));
	Value file = SafeJson::read(JarSpot::PATH);

	Clock::advance(86400);
	JarKeep keep;
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	ASSERT_TRUE(JarSpot::restore(file, table, keep));
	EXPECT_TRUE(keep.is_daily());
	EXPECT_FALSE(keep.is_todays());
	EXPECT_EQ(table.next, visit.table.next);
	EXPECT_EQ(keep.spot_state(), visit.keep.spot_state());
	keep.game_ended(table);
	EXPECT_EQ(keep.how_it_stacks_up(false).front(), "Your first tabby cat.");
	EXPECT_EQ(keep.save.daily_day, "2026-03-10");

	file.as<Map>()->at("keep") = Map{{"firsts", List{3, 12, -1, 4.0, "5"}}, {"day", "2026-3-1"}, {"chain", -3}};
	ASSERT_TRUE(JarSpot::restore(file, table, keep));
	EXPECT_EQ(keep.spot_state(), (Map{{"daily", false}, {"day", "2026-03-11"}, {"chain", 0}, {"releases", 0}, {"firsts", List{3, 4}}}));

	visit.table.over = true;
	EXPECT_TRUE(JarSpot::of(visit.table, visit.keep).is_nothing());
	file.as<Map>()->set("version", 2);
	EXPECT_FALSE(JarSpot::restore(file, table, keep));
	EXPECT_FALSE(JarSpot::restore(Value(), table, keep));
}
