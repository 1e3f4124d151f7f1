#include "src/jar/rules/jar_save.h"

#include "engine/base/json.h"
#include "src/common/safe_json.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

static JarSave loaded(const Map& record) {
	JarSave save("");
	save.load(record);
	return save;
}

TEST(JarSave, ReadsWhateverLiesInTheFile) {
	JarSave save = loaded({{"best", 120}});
	EXPECT_THAT(save.top, ElementsAre(120));
	EXPECT_EQ(save.biggest, -1);
	save = loaded({{"top", List{30, "x", 50, 0, 20, 10.9}}, {"best", 40}});
	EXPECT_THAT(save.top, ElementsAre(50, 30, 20));
	save = loaded({{"best", "many"}, {"games", -4}, {"releases", 1e300}, {"longest_chain", 3.9}, {"play_day", "2026-3-1"}, {"book", List()}, {"day_streak", 9}});
	EXPECT_EQ(save.best, 0);
	EXPECT_EQ(save.games, 0);
	EXPECT_EQ(save.releases, 0) << "nobody gets that far";
	EXPECT_EQ(save.longest_chain, 3);
	EXPECT_EQ(save.play_day, "");
	EXPECT_EQ(save.best_day_streak, 9);
}

TEST(JarSave, TheBookHoldsAllUpToTheBiggest) {
	JarSave save = loaded({{"biggest", "fox"}});
	for (int tier = 0; tier <= 5; ++tier) EXPECT_EQ(save.made(tier), 1);
	EXPECT_EQ(save.made(6), 0);
	EXPECT_EQ(save.first_day(0), "");
	EXPECT_FALSE(save.record_made(0, "2026-03-01"));
	EXPECT_EQ(save.first_day(0), "2026-03-01");
	EXPECT_TRUE(save.record_made(6, "2026-03-01"));
	EXPECT_EQ(save.biggest, 6);

	save = loaded({{"biggest", "fox"}, {"book", Map{{"corgi", Map{{"n", 2}}}, {"narwhal", Map{{"n", 0}}}, {"owl", Map{{"n", 5}}}}}});
	EXPECT_EQ(save.biggest, 6);
	EXPECT_EQ(save.made(6), 2);
	EXPECT_EQ(save.made(3), 1);

	// Who begins with a hedgehog still has a first cardinal before them.
	JarSave fresh("");
	fresh.record_made(3, "2026-03-01");
	EXPECT_TRUE(loaded(fresh.record()).record_made(2, "2026-03-02"));
}

TEST(JarSave, ComesBackFromItsFileWithWhatOthersWrote) {
	UserFolder folder;
	SafeJson::write(JarSave::PATH, Map{{"version", 9}, {"best", 7}, {"biggest", "tabby"}, {"hat", "red"}});
	JarSave save;
	save.load_file();
	save.record_daily("2026-03-01", 300);
	save.record_made(4, "2026-03-01");
	save.save_file();
	const Value file = SafeJson::read(JarSave::PATH);
	EXPECT_EQ(file["hat"].text(), "red");
	EXPECT_EQ(file["version"].whole(), JarSave::VERSION);
	EXPECT_EQ(Json::print(file["book"]["tabby"]), R"({"first":"2026-03-01","n":2})");
	JarSave again;
	again.load_file();
	EXPECT_EQ(Json::print(again.record()), Json::print(file));
}

// A save from a phone whose clock ran ahead keeps its day, but not for long.
TEST(JarSave, TheJarsDayMayBeTwoDaysAhead) {
	struct Row {
		const char *play_day, *daily_day, *today, *play_day_after;
	};
	for (const Row& row : {Row{"", "", "2026-03-10", ""}, {"2026-03-09", "", "2026-03-10", "2026-03-09"}, {"2026-03-11", "", "2026-03-11", "2026-03-11"},
	                       {"2026-03-12", "2026-03-11", "2026-03-12", "2026-03-12"}, {"2026-03-14", "", "2026-03-10", "2026-03-10"},
	                       {"2026-03-13", "2026-03-11", "2026-03-11", "2026-03-10"}, {"", "2026-03-13", "2026-03-10", ""}}) {
		JarSave save = loaded({{"play_day", row.play_day}, {"daily_day", row.daily_day}, {"daily_best", 5}});
		EXPECT_EQ(save.today("2026-03-10"), row.today) << row.play_day;
		EXPECT_EQ(save.play_day, row.play_day_after);
		EXPECT_EQ(save.daily_best, row.daily_day == std::string("2026-03-13") ? 0 : 5);
	}
}

TEST(JarSave, AStreakIsDaysInARow) {
	JarSave save("");
	for (const char* day : {"2026-02-27", "2026-02-28", "2026-03-01", "2026-03-01", "2026-02-01"}) save.mark_played(day);
	EXPECT_EQ(save.streak_on("2026-03-02"), 3);
	EXPECT_EQ(save.streak_on("2026-03-03"), 0);
	save.mark_played("2026-03-05");
	EXPECT_EQ(save.day_streak, 1);
	EXPECT_EQ(save.best_day_streak, 3);
}
