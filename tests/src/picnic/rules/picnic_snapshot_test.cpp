#include "engine/base/binary.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "src/common/safe_json.h"
#include "src/picnic/rules/picnic_bot.h"
#include "src/picnic/rules/picnic_save.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

namespace {

// In the middle of a wave, with shots in the air.
void play_on(PicnicGame& game, int ticks) {
	PicnicBot bot(PicnicBot::WAYS.front());
	for (int i = 0; i < ticks; ++i) {
		bot.step(game);
		game.update(PicnicGame::TICK * 1.0001);
	}
}

Map running_game() {
	PicnicGame game;
	game.rng.set_seed(8);
	game.start_run();
	do play_on(game, 10);
	while (game.wave < 9 || game.shots.empty() || game.bugs.empty() || game.queue.empty());
	return game.snapshot().map();
}

}  // namespace

TEST(PicnicSnapshot, ARunGoesOnAsIfNothingHadHappened) {
	const Map record = running_game();
	PicnicGame stayed, came_back;
	ASSERT_TRUE(stayed.restore(record));
	ASSERT_TRUE(came_back.restore(*Binary::read(Binary::write(record))));
	came_back.rng.bits();
	ASSERT_TRUE(came_back.restore(record));
	for (PicnicGame* game : {&stayed, &came_back}) play_on(*game, 3000);
	EXPECT_EQ(Json::print(stayed.snapshot()), Json::print(came_back.snapshot()));
	EXPECT_NE(Json::print(stayed.snapshot()), Json::print(record));
}

TEST(PicnicSnapshot, OnlyARunInPlayIsKept) {
	PicnicGame game;
	EXPECT_TRUE(game.snapshot().is_nothing());
	game.start_run();
	EXPECT_FALSE(game.snapshot().is_nothing());
	game.to_menu();
	EXPECT_TRUE(game.snapshot().is_nothing());
}

TEST(PicnicSnapshot, WhatCantBeIsRefusedWhole) {
	const Map good = running_game();
	const auto with = [&](const char* key, Value value) {
		Map record = good;
		record.set(key, std::move(value));
		return record;
	};
	const auto with_in = [&](const char* list, const char* key, Value value) {
		List items = good[list].list();
		items.at(0).as<Map>()->set(key, std::move(value));
		return with(list, items);
	};
	std::vector<std::pair<std::string, Map>> bad = {
		{"another version", with("v", 1)},
		{"no state of play", with("state", 3)},
		{"text for a number", with("crumbs", "many")},
		{"no number", with("wave_t", NAN)},
		{"nothing to come", with("state", 1)},
		{"less than none of a gift", with("perks", Map{{"reach", -1}})},
		{"no gift", with("perks", Map{{"teapot", 1}})},
		{"an unknown gift on offer", with("gift", List{"teapot"})},
		{"a gift in a wave", with("gift", List{"reach"})},
		{"a row without a time", with("queue", List{Map{{"kind", "ant"}}})},
		{"a time as text", with("queue", List{Map{{"t", "soon"}, {"kind", "ant"}}})},
		{"a tower off the lawn", with_in("towers", "cell", Vec2i(9, 0))},
		{"a tower on the trail", with_in("towers", "cell", Vec2i(1, 0))},
		{"a tower on another", with_in("towers", "cell", good["towers"].list().at(1)["cell"])},
		{"a tower between cells", with_in("towers", "cell", Vec2(0, 0))},
		{"no tower", with_in("towers", "kind", "ant")},
		{"level 0", with_in("towers", "level", 0)},
		{"level 4", with_in("towers", "level", 4)},
		{"no bug", with_in("bugs", "kind", "pepper")},
		{"a bug without an end", with_in("bugs", "hp", INFINITY)},
		{"no shot", with_in("shots", "kind", "ant")},
	};
	for (const auto& [key, value] : good) {
		Map record = good;
		record.erase(key);
		bad.emplace_back("without " + key.text(), record);
	}
	PicnicGame game;
	game.rng.set_seed(1);
	game.start_run();
	const std::string before = Json::print(game.snapshot());
	for (const auto& [what, record] : bad) {
		EXPECT_FALSE(game.restore(record)) << what;
		EXPECT_EQ(Json::print(game.snapshot()), before) << what;
	}
	EXPECT_FALSE(game.restore({}));
	EXPECT_TRUE(game.restore(with("perks", Map{{"reach", 100}}))) << "a long run may take as many";
}

TEST(PicnicSnapshot, FiguresOutOfReachAreHeldToIt) {
	Map record = running_game();
	for (auto [given, slices] : {std::pair(0, 1), {12, 8}, {5, 5}}) {
		record.set("slices", given);
		record.set("crumbs", -40);
		PicnicGame game;
		game.best = 9;
		ASSERT_TRUE(game.restore(record));
		EXPECT_EQ(game.slices, slices);
		EXPECT_EQ(game.crumbs, 0);
		EXPECT_EQ(game.best, 9);
	}
}

TEST(PicnicSave, ReadsWhatIsUsable) {
	const UserFolder folder;
	for (auto [text, best, fast] : {std::tuple(R"({"best":7.9,"fast":true})", 7, true), {R"({"best":-3})", 0, false}, {R"({"best":"x","fast":1})", 0, false},
	                                {"[]", 0, false}, {"{", 0, false}}) {
		Files::write_whole(PicnicSave::PATH, text);
		PicnicSave save;
		save.best = 50;
		save.load_file();
		EXPECT_EQ(save.best, best) << text;
		EXPECT_EQ(save.fast, fast) << text;
	}
	PicnicSave save;
	save.best = 12;
	save.fast = true;
	save.save_file();
	EXPECT_EQ(Json::print(SafeJson::read(PicnicSave::PATH)), R"({"best":12,"fast":true,"over":"","version":1})");
	const Map merged = picnic_record().merge({{"best", 12}, {"fast", true}}, {{"best", 30}, {"fast", false}}, "");
	EXPECT_EQ(Json::print(merged), R"({"best":30,"fast":true})");
}
