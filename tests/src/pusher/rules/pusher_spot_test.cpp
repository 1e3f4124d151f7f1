#include "src/pusher/rules/pusher_spot.h"

#include "engine/base/binary.h"
#include "src/common/safe_json.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run.h"
#include "tests/support/played_table.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

namespace {

// A run with a few coins on its table, as the scene would write it.
Map good_record() {
	PlayedTable played;
	played.lay(Coin::GOLD, Vec3(0, 0.07, 2));
	played.lay(Coin::SPARK, Vec3(1, 0.07, 2));
	Run run(5);
	Picks& picks = Picks::attach(played.table, run);
	const Table::SpotIndex numbers = played.table.spot_index();
	return {{"machine", "pusher"},
	        {"run", run.spot_state()},
	        {"table", played.table.spot_state(numbers)},
	        {"picks", picks.spot_state(numbers)},
	        {"surprises", Map()},
	        {"main", Fields::save(PusherSpot::Notes())}};
}

Map& part(Map& record, const char* name) { return *record.at(name).as<Map>(); }
Map& first_coin(Map& record) { return *part(record, "table").at("coins").as<List>()->at(0).as<Map>(); }

class PusherSpotTest : public testing::Test {
protected:
	UserFolder folder;
	const std::string path = PusherSpot::PATH;
};

// Something that lives on a table, with one field of each kind.
struct Guest {
	double age = 1.5;
	std::vector<Vec3> way{Vec3(1, 2, 3)};
	std::vector<Ref<Coin>> fed, none;
	Ref<Coin> held, gone_coin;
	Ref<RigidBody> ball, gone_ball, never;

	template <class V>
	void fields(V& visit) {
		visit("age", age);
		visit("way", way);
		visit("fed", fed);
		visit("none", none);
		visit("held", held);
		visit("gone_coin", gone_coin);
		visit("ball", ball);
		visit("gone_ball", gone_ball);
		visit("never", never);
	}
};

}  // namespace

TEST_F(PusherSpotTest, ARunWithoutAWinComesBackWhole) {
	Map record = good_record();
	ASSERT_TRUE(std::isinf(record["run"]["_since_combo"].real()));
	ASSERT_TRUE(PusherSpot::write(record));
	Map back = PusherSpot::read();
	EXPECT_EQ(back["format"].whole(), 1);
	back.erase("format");
	back.erase("build");
	EXPECT_TRUE(back == record);
}

TEST_F(PusherSpotTest, ADamagedRecordIsGoneAndNothingElse) {
	const struct {
		const char* what;
		std::function<void(Map&)> damage;
	} rows[] = {
		{"another machine", [](Map& r) { r.set("machine", "zeppelin"); }},
		{"a part missing", [](Map& r) { r.erase("picks"); }},
		{"a part of another kind", [](Map& r) { r.set("main", 3); }},
		{"no list of coins", [](Map& r) { part(r, "table").erase("coins"); }},
		{"a bank that is a text", [](Map& r) { part(r, "run").set("bank", "40"); }},
		{"a bank below nothing", [](Map& r) { part(r, "run").set("bank", -1); }},
		{"a bank beyond all play", [](Map& r) { part(r, "run").set("bank", std::numeric_limits<int64_t>::max()); }},
		{"a frenzy that never ends", [](Map& r) { part(r, "run").set("frenzy_left", 1e300); }},
		{"a tick beyond all time", [](Map& r) { part(r, "table").set("tick", std::numeric_limits<int64_t>::max()); }},
		{"a clock that is no number", [](Map& r) { part(r, "run").set("frenzy_left", NAN); }},
		{"the one clock that may be endless, as no number", [](Map& r) { part(r, "run").set("_since_combo", NAN); }},
		{"a state that there isn't", [](Map& r) { part(r, "run").set("state", 3); }},
		{"a card that there isn't", [](Map& r) { part(r, "run").set("offered", List{Id("tank")}); }},
		{"levels beyond all play", [](Map& r) { part(r, "run").set("levels", Map{{Id("specials"), 2000000000}}); }},
		{"dice that are none", [](Map& r) { part(r, "run").set("dice", List{1}); }},
		{"a coin of no kind", [](Map& r) { first_coin(r).set("kind", 9); }},
		{"an object that there isn't", [](Map& r) { first_coin(r).set("thing", Things::count()); }},
		{"a coin far away", [](Map& r) { first_coin(r).set("xf", Transform::at(Vec3(1e30, 0, 0))); }},
		{"a coin pressed flat", [](Map& r) { first_coin(r).set("xf", Transform(Basis(0.0f), Vec3(0, 0, 0))); }},
		{"a coin that sleeps with a word", [](Map& r) { first_coin(r).set("sleep", "yes"); }},
		{"a debt of coins beyond all play", [](Map& r) { part(r, "picks").set("owed", 2000000000); }},
		{"a wait that never ends", [](Map& r) { part(r, "main").set("clear_hold", 1e9); }},
	};
	Files::write_whole("quorvale_save.json", "{}");
	for (const auto& row : rows) {
		Map record = good_record();
		row.damage(record);
		ASSERT_TRUE(PusherSpot::write(record));
		EXPECT_TRUE(PusherSpot::read().empty()) << row.what;
		EXPECT_THAT(Files::list(Files::user_folder()), testing::Not(testing::Contains(testing::HasSubstr("pusher_spot")))) << row.what;
	}
	EXPECT_TRUE(Files::exists("quorvale_save.json"));
}

// Runs that went on for days, and what older builds wrote.
TEST_F(PusherSpotTest, NoLongRunIsTakenForADamagedOne) {
	const struct {
		const char* what;
		std::function<void(Map&)> play;
	} rows[] = {
		{"a million lost coins tipped back", [](Map& r) { part(r, "run").set("tipped", 100'001); }},
		{"many coins owed by a high card", [](Map& r) { part(r, "picks").set("owed", 5000); }},
		{"a frenzy that ended just below 0", [](Map& r) { part(r, "run").set("frenzy_left", -0.01); }},
		{"the album's last object", [](Map& r) { first_coin(r).set("thing", Things::count() - 1); }},
		{"a coin shot up", [](Map& r) { first_coin(r).set("xf", Transform::at(Vec3(0, 300, 2))); }},
		{"hours since the last drop", [](Map& r) { part(r, "main").set("cooldown", -20'000.0); }},
	};
	for (const auto& row : rows) {
		Map record = good_record();
		row.play(record);
		ASSERT_TRUE(PusherSpot::write(record));
		EXPECT_FALSE(PusherSpot::read().empty()) << row.what;
	}
}

TEST_F(PusherSpotTest, BytesThatAreNoRecordAreDeletedWithWhatWasBesideThem) {
	ASSERT_TRUE(PusherSpot::write(good_record()));
	const std::string good = *Files::read(path);
	std::string other_magic = good, too_long = good;
	other_magic[0] = 'X';
	too_long[7] = 1;
	for (const std::string& bytes : {good.substr(0, 8), good.substr(0, 100), std::string(), other_magic, too_long}) {
		Files::write_whole(path, bytes);
		Files::write_whole(path + ".tmp", "half");
		EXPECT_TRUE(PusherSpot::read().empty());
		EXPECT_FALSE(Files::exists(path) || Files::exists(path + ".tmp"));
	}
	Files::write_whole(path, good + "what follows is not read");
	EXPECT_FALSE(PusherSpot::read().empty());
}

// Who is killed while the run is brought back has it the next time, but a record that kills doesn't do so for ever.
TEST_F(PusherSpotTest, ATakenRunIsFoundFiveTimes) {
	PusherSpot::write(good_record());
	for (int time = 0; time < 5; ++time) {
		EXPECT_TRUE(PusherSpot::waits() && !PusherSpot::read().empty()) << time;
		EXPECT_FALSE(PusherSpot::take().empty()) << time;
	}
	EXPECT_FALSE(PusherSpot::waits());
	EXPECT_TRUE(PusherSpot::take().empty());
	EXPECT_FALSE(PusherSpot::lost().empty());

	PusherSpot::write(good_record());
	PusherSpot::take();
	PusherSpot::write(good_record());
	PusherSpot::take();
	EXPECT_TRUE(PusherSpot::lost().empty());
	PusherSpot::take();
	PusherSpot::clear();
	EXPECT_TRUE(PusherSpot::read().empty() && PusherSpot::lost().empty());
}

// Nothing newer can be written, but nothing has gone wrong either.
TEST_F(PusherSpotTest, OnAFullDiskARunIsTakenAsOftenAsItIsPlayed) {
	const Map record = good_record();
	PusherSpot::write(record);
	SafeJson::fault_write_share = 0;
	for (int start = 0; start < 9; ++start) {
		ASSERT_FALSE(PusherSpot::take().empty()) << start;
		if (start % 2) PusherSpot::take();  // this one was killed on the way
		EXPECT_FALSE(PusherSpot::write(record));
	}
	SafeJson::fault_write_share = -1;
	EXPECT_TRUE(PusherSpot::lost().empty());
	EXPECT_FALSE(PusherSpot::take().empty());
}

// A folder can't be opened as a file, whoever asks.
TEST_F(PusherSpotTest, ARunThatCantBeReadWaitsAndStepsAsideForAnother) {
	Files::make_folder(std::string(PusherSpot::PATH) + "/whole");
	for (int start = 0; start < 3; ++start) EXPECT_TRUE(PusherSpot::take().empty());
	PusherSpot::clear();
	EXPECT_TRUE(Files::exists(std::string(PusherSpot::PATH) + "/whole"));
	EXPECT_TRUE(PusherSpot::write(good_record()));
	EXPECT_TRUE(Files::exists("pusher_spot-2.bin/whole"));
	EXPECT_FALSE(PusherSpot::read().empty());
}

TEST_F(PusherSpotTest, OnlyAPairOfWholeNumbersMovesAGenerator) {
	Random rng(3);
	rng.bits();
	const Value kept = PusherSpot::dice(rng);
	for (const Value& other : {Value(List{1, 2, 3}), Value("dice"), Value(List{1.0, 2.0}), Value()}) PusherSpot::set_dice(rng, other);
	EXPECT_EQ(PusherSpot::dice(rng), kept);
	Random again;
	PusherSpot::set_dice(again, kept);
	EXPECT_EQ(again.bits(), rng.bits());
}

TEST_F(PusherSpotTest, WhatLivesOnATableComesBackWithItsCoinsAndBodies) {
	PlayedTable played;
	Coin &first = played.lay(Coin::GOLD, Vec3(0, 0.07, 2)), &second = played.lay(Coin::GOLD, Vec3(1, 0.07, 2));
	RigidBody& ball = played.tree.root().make<RigidBody>("Ball");
	ball.set_position({1, 2, 3});
	Guest guest;
	guest.fed = {second, first};
	guest.held = second;
	guest.ball = ball;
	{
		RigidBody& lost = played.tree.root().make<RigidBody>();
		guest.gone_ball = lost;
		lost.free_now();
		Coin& eaten = played.lay(Coin::GOLD, Vec3(2, 0.07, 2));
		guest.gone_coin = eaten;
		played.table.coins.pop_back();
		eaten.free_now();
	}
	second.fate = Coin::WON;  // no longer on the table
	const Map saved = PusherSpot::fields_of(guest, played.table.spot_index());
	EXPECT_EQ(saved["fed"], Value(Map{{"k", "coins"}, {"v", List{-1, 0}}}));
	EXPECT_EQ(saved["none"], Value(Map{{"k", "v"}, {"v", List()}}));
	EXPECT_EQ(saved["held"], Value(Map{{"k", "coin"}, {"v", -1}}));
	EXPECT_EQ(saved["gone_ball"], Value(Map{{"k", "gone"}}));
	EXPECT_FALSE(saved.has("never"));

	// It has made its bodies anew; the one that was gone goes again.
	Guest back;
	back.age = 0;
	back.none = {first};
	back.held = first;
	RigidBody &new_ball = played.tree.root().make<RigidBody>(), &unwanted = played.tree.root().make<RigidBody>("Unwanted");
	back.ball = new_ball;
	back.gone_ball = unwanted;
	PusherSpot::set_fields(back, saved, {first});
	EXPECT_EQ(back.age, 1.5);
	EXPECT_EQ(back.fed, std::vector<Ref<Coin>>{first});
	EXPECT_TRUE(back.none.empty());
	EXPECT_FALSE(back.held);
	EXPECT_EQ(new_ball.position(), Vec3(1, 2, 3));
	EXPECT_FALSE(played.tree.root().find("Unwanted"));
	EXPECT_FALSE(back.gone_ball);
}
