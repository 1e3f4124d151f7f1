#include "src/common/safe_json.h"
#include "src/common/settings.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/keep/dig_record.h"
#include "src/dig/keep/dig_save.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(DigSave, KeepsTheGameAndTheTripBesideIt) {
	UserFolder folder;
	DigSave save;
	save.load_file();
	const std::unique_ptr<DigGame> game = save.make_game(77);
	game->leave_topside();
	game->stick = Vec2(0, 1);
	for (int i = 0; i < 200; ++i) game->advance(DigGame::DT);
	game->money = 250;
	save.keep(*game);
	DigSave::spot().write(game->trip_snapshot());

	DigSave again;
	again.load_file();
	const std::unique_ptr<DigGame> opened = again.make_game(1);
	EXPECT_EQ(opened->money, 250);
	EXPECT_EQ(opened->world->seed_value, 77);
	ASSERT_TRUE(opened->apply_trip(DigSave::spot().read().map()));
	EXPECT_EQ(opened->pos, game->pos);
	again.clear();
	again.load_file();
	EXPECT_EQ(again.era, 1);
	EXPECT_TRUE(again.game.empty());
}

// Nothing but the resume file is written on a trip, so it brings back what the trip has changed.
TEST(DigSave, ATripGoesOnFromTheSaveItSetOutFrom) {
	UserFolder folder;
	DigSave save;
	const std::unique_ptr<DigGame> game = save.make_game(77);
	save.keep(*game);
	game->leave_topside();
	game->stick = Vec2(0, 1);
	for (int i = 0; i < 600; ++i) game->advance(DigGame::DT);
	game->money += 40;
	ASSERT_TRUE(game->trip_held());
	DigSave::spot().write(save.hold(*game));

	DigSave again;
	again.load_file();
	const Map held = DigSave::spot().read().map();
	const std::unique_ptr<DigGame> back = again.take_back(held);
	ASSERT_TRUE(back);
	EXPECT_EQ(back->pos, game->pos);
	EXPECT_EQ(back->money, game->money);
	EXPECT_EQ(back->world->to_blob(), game->world->to_blob());
	EXPECT_GT(game->claim_deepest, again.game["claim_deepest"].whole());
	EXPECT_EQ(again.latest(held)["claim_deepest"].whole(), game->claim_deepest);
	back->tow_home();
	EXPECT_TRUE(again.hold(*back).empty());
	again.keep(*back);
	EXPECT_FALSE(again.take_back(held)) << "that trip is over";
	EXPECT_EQ(again.latest(held), again.game);
	EXPECT_FALSE(DigSave("").take_back(held));
}

TEST(DigSave, ATripIsHeldThoughTheDiskWasFullWhenItSetOut) {
	UserFolder folder;
	DigSave save;
	const std::unique_ptr<DigGame> game = save.make_game(77);
	save.keep(*game);
	game->money = 900;
	SafeJson::fault_write_share = 0;
	save.keep(*game);
	SafeJson::fault_write_share = -1;
	game->leave_topside();
	game->on_trip = true;
	const Map held = save.hold(*game);

	DigSave again;
	again.load_file();
	const std::unique_ptr<DigGame> back = again.take_back(held);
	ASSERT_TRUE(back);
	EXPECT_EQ(back->money, 900);
}

TEST(DigSave, ReadsWhatIsUsable) {
	UserFolder folder;
	SafeJson::write(DigSave::PATH, Map{{"version", 2}, {"pad_right", 1}, {"sound", false}, {"posted", -4}, {"survey_take", 70},
	                                   {"stick", 1}, {"new_thing", 5}, {"game", 7}});
	DigSave save;
	save.load_file();
	EXPECT_FALSE(save.pad_right);
	EXPECT_EQ(save.posted, 0);
	EXPECT_EQ(save.survey_take, 0);
	EXPECT_TRUE(save.move_sound_to_settings());
	EXPECT_FALSE(save.move_sound_to_settings());
	EXPECT_FALSE(Settings::sound());
	const Map file = SafeJson::read(DigSave::PATH).map();
	EXPECT_EQ(file["new_thing"].whole(), 5);
	EXPECT_FALSE(file.has("stick") || file.has("pad_right") || file.has("survey_day"));
	Settings::forget();
}

TEST(DigSave, ADaysFirstSurveyCounts) {
	DigSave save("");
	EXPECT_TRUE(save.record_survey("2026-12-25", 300));
	EXPECT_FALSE(save.record_survey("2026-12-25", 900));
	EXPECT_FALSE(save.record_survey("", 900));
	EXPECT_EQ(save.survey_on("2026-12-25"), 300);
	EXPECT_EQ(save.survey_on(""), -1);
	EXPECT_TRUE(save.record_survey("2026-12-26", 100));
	EXPECT_EQ(save.survey_best, 300);
}

TEST(DigSave, TheFirstVersionGoesOnInANewWorld) {
	UserFolder folder;
	SafeJson::write(DigSave::PATH, Map{{"game", Map{{"seed", 8}, {"world", "old"}, {"fuel", 3}, {"tiers", List{3, 6, 0}}, {"money", 90},
	                                                {"found", List{0, 5, 6, 7}},
	                                                {"relics", List{1, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 1}}}}});
	DigSave save;
	save.load_file();
	const std::unique_ptr<DigGame> game = save.make_game(1);
	EXPECT_EQ(game->world->seed_value, 9);
	EXPECT_THAT(game->tiers, ElementsAre(5, 9, 0, 0, 0, 0, 0, 0));
	EXPECT_EQ(game->fuel, game->tank());
	EXPECT_EQ(game->found[DigData::mineral_index("silver")], 7);
	EXPECT_EQ(game->tally().relics, 2);
	EXPECT_EQ(game->money, 90);
}

TEST(DigRecord, ANewHouseKnowsNoDepth) {
	UserFolder folder;
	DigSave save;
	save.posted = 40;
	save.pad_right = true;
	save.save_file();
	dig_record().unlinked();
	save.load_file();
	EXPECT_EQ(save.posted, 0);
	EXPECT_TRUE(save.pad_right);
}

// A phone with a wrong date dug tomorrow's survey, or that of years to come.
TEST(DigRecord, ASurveyUnderAWrongDateIsTodays) {
	const auto merged = [](const char* day, int take, const char* their_day, int their_take) {
		const auto save = [](const char* day, int take) { return Map{{"survey_day", day}, {"survey_take", take}}; };
		const Map all = dig_record().merge(save(day, take), save(their_day, their_take), "2026-12-25");
		return std::pair(all["survey_day"].text(), all["survey_take"].whole());
	};
	for (const auto& [day, take] : {merged("2026-12-25", 40, "2031-01-01", 900), merged("2031-01-01", 900, "2026-12-25", 40)}) {
		EXPECT_EQ(day, "2026-12-25");
		EXPECT_EQ(take, 900);
	}
	EXPECT_EQ(merged("2026-12-25", 40, "2026-12-24", 900), std::pair(std::string("2026-12-25"), int64_t{40}));
	EXPECT_EQ(merged("2026-12-24", 900, "2026-12-25", 40), std::pair(std::string("2026-12-25"), int64_t{40}));
}

TEST(DigRecord, TheOneWhoIsAheadGoesOn) {
	const GameRecord record = dig_record();
	auto save = [](int era, int claim, int earned) {
		return Map{{"era", era}, {"posted", earned}, {"game", Map{{"claim", claim}, {"earned", earned}}}};
	};
	Map mine = save(0, 3, 500), theirs = save(1, 1, 20);
	theirs.set("pad_right", true);
	theirs.set("survey_day", "2026-12-25");
	theirs.set("survey_take", 40);
	const Map merged = record.merge(mine, theirs, "2026-12-26");
	EXPECT_EQ(merged["game"]["claim"].whole(), 1) << "a fresh start is newer";
	EXPECT_EQ(merged["posted"].whole(), 500);
	EXPECT_EQ(merged["survey_take"].whole(), 40);
	EXPECT_FALSE(merged.has("pad_right"));
	EXPECT_EQ(record.merge(save(1, 2, 9), theirs, "")["game"]["claim"].whole(), 2);
	EXPECT_EQ(record.merge(mine, mine, ""), mine);
	Gains gains;
	record.gains(mine, merged, gains);
	EXPECT_THAT(gains.things, ElementsAre("your Dig rig"));
}
