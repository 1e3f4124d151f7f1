/*
 * Runs real physics on small tables and checks where coins end up, how the pusher and glass move,
 * what special coins and house rules do, and whether equal seeds and saved records give equal
 * tables. Most tests lay or drop coins, let some time pass, then read positions, signals or the
 * generator. Since contacts are simulated, positions are compared with tolerances, while draws and
 * records have to match exactly. The last tests take a record from one table, restore it in
 * another and refuse damaged ones.
 */
#include "src/pusher/rules/table.h"

#include "engine/base/binary.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/machines/machine_layout.h"
#include "tests/support/played_table.h"

namespace {

// Keeps the order of table.coins, so an entry can be compared with the coin at the same index as
// long as none has left.
std::vector<Transform> places(const Table& table) {
	std::vector<Transform> all;
	for (const Ref<Coin>& coin : table.coins) all.push_back(coin->transform());
	return all;
}

struct Ear : Object {
	std::vector<std::string> acts;
	int won = 0, lost = 0;
	explicit Ear(Table& table) {
		table.coin_collected.connect(*this, [this] { ++won; });
		table.coin_lost.connect(*this, [this] { ++lost; });
		table.coin_acted.connect(*this, [this](Coin&, const std::string& what) { acts.push_back(what); });
	}
};

}  // namespace

TEST(Table, WhereACoinLeavesDecidesWhoseItIs) {
	// Just outside the side, at x 3.6, a coin is lost at z 5.4 and won from 5.5 on. At x 3.5 it
	// isn't yet off the side, so even z 5.0 wins.
	struct { Vec3 at; Coin::Fate fate; } rows[] = {
		{{0, -0.4, 5.6}, Coin::WON}, {{3.6, -0.4, 5.4}, Coin::LOST}, {{-3.6, -0.4, 0}, Coin::LOST}, {{3.6, -0.4, 5.5}, Coin::WON}, {{3.5, -0.4, 5.0}, Coin::WON}};
	for (auto [at, fate] : rows) {
		PlayedTable played;
		Ear ear(played.table);
		Ref<Coin> coin = played.lay(Coin::GOLD, at);
		// Frozen, the coin stays at the spot under test instead of falling on.
		coin->set_frozen(true);
		played.run(0.05);
		EXPECT_EQ(coin->fate, fate) << at.x << " " << at.z;
		EXPECT_EQ(ear.won, fate == Coin::WON);
		// A decided coin still counts in the pile until it has fallen far enough to be removed,
		// which the move below brings about.
		EXPECT_EQ(played.table.pile(), 1);
		coin->set_position(Vec3(0, -5, 9));
		played.run(0.05);
		EXPECT_TRUE(coin.gone());
		EXPECT_EQ(played.table.pile(), 0);
	}
}

TEST(Table, ThePusherEasesOutAndBackAndChangesItsStrokeOnlyAtTheBack) {
	PlayedTable played;
	EXPECT_NEAR(played.pusher_front(), -3.0, 1e-4);
	// Half of the 2.6 second period takes the front from -3 to its furthest point, a stroke of 2.
	played.run(1.3);
	EXPECT_NEAR(played.pusher_front(), -1.0, 0.01);
	played.table.set_layout(3.2, 2.9, 4.0, 2.6);
	played.run(0.05);
	// The new stroke of 4 would put the front near 1.0 at once; it has to stay near -1 until the
	// pusher has been back.
	EXPECT_LT(played.pusher_front(), -0.9);
	double furthest = -9;
	// The pusher is back at 2.6 seconds and fully out again at 3.9. These 160 frames last until
	// about 4.0, just long enough to see -3 plus 4.
	for (int i = 0; i < 160; ++i) {
		played.run(1.0 / 60);
		furthest = std::max(furthest, played.pusher_front());
	}
	EXPECT_NEAR(furthest, 1.0, 0.02);
}

TEST(Table, TheGlassFollowsTheUpgrades) {
	PlayedTable played;
	played.table.set_layout(5.0, 2.9, 2.0, 2.6);
	auto* glass = static_cast<StaticBody*>(played.table.child("Glass"));
	const ShapeRef& box = glass->shapes().front().shape;
	// Centre plus half the length is the front end. The back end stays put, so the pane has to be
	// moved as well as lengthened.
	EXPECT_NEAR(glass->position().z + box->size().z / 2, 5.0, 1e-4);
	EXPECT_NEAR(glass->position().z - box->size().z / 2, Table::WALL_BACK_Z, 1e-4);
}

TEST(Table, ADropFallsWhereItIsAimedAndCountsTowardTheCap) {
	PlayedTable played;
	played.table.drop_half_width = 2.2;
	// An aim of 5 is held to the half width of 2.2; the tolerance leaves room for a little
	// scatter.
	EXPECT_NEAR(played.table.drop_coin(5).position().x, 2.2, 0.05);
	played.table.drop_coin(0, Coin::BIG);
	// The pile is no plain count: a gold coin adds 1 and a big one 1.8496.
	EXPECT_NEAR(played.table.pile(), 2.8496, 1e-9);
	// With the last argument set the coin falls without scatter or tilt.
	Coin& straight = played.table.drop_coin(-1.5, Coin::GOLD, true);
	played.run(0.4);
	EXPECT_NEAR(straight.position().x, -1.5, 1e-4);
	EXPECT_GT(straight.transform().basis[1].y, 0.9999);
	while (played.table.pile() < played.table.max_coins()) played.lay(Coin::GOLD, Vec3(0, 100 + played.table.pile(), 0));
	// A full table refuses drops in general, but the player can still drop.
	EXPECT_FALSE(played.table.can_drop());
	EXPECT_TRUE(played.table.can_player_drop());
}

TEST(Table, APrizeCoinDrawsAlikeWhetherOrNotItBecomesAnObject) {
	PlayedTable free, full;
	for (int i = 0; i < Table::MAX_THINGS; ++i) {
		auto thing = Coin::create(Coin::PRIZE, Things::DUCK);
		// High up and 5 apart, these use up the room for objects without touching anything below.
		thing->set_position(Vec3(0, 50 + 5 * i, 0));
		full.table.add_coin(std::move(thing));
	}
	for (int i = 0; i < 8; ++i) {
		free.table.drop_coin(0, Coin::PRIZE);
		EXPECT_EQ(full.table.drop_coin(0, Coin::PRIZE).thing, Things::NONE);
	}
	// At least one prize must have become an object here, or both tables would have gone the same
	// way and the equal states would prove nothing.
	EXPECT_GT(free.table.things_on_table(), 0);
	EXPECT_EQ(free.table.rng.state(), full.table.rng.state());
}

TEST(Table, AnObjectAimedAtTheGlassStartsBesideIt) {
	PlayedTable played;
	const double room = played.table.layout->bed_half_width;
	for (int thing = 0; thing < Things::count(); ++thing) {
		for (int side : {-1, 1}) {
			const Coin& coin = played.table.drop_thing(5 * side, thing);
			// Reach is taken toward the glass, with the turn and size the object really got.
			// Multiplying x by the side lets one comparison serve both panes.
			const double reach = Things::reach(thing, coin.transform().basis, coin.thing_size, Vec3(side, 0, 0));
			EXPECT_LT(coin.position().x * side + reach, room) << Things::id_of(thing).text();
		}
	}
}

TEST(Table, AnObjectStartsAboveWhatFillsItsPlace) {
	PlayedTable played;
	const double first = played.table.drop_thing(0, Things::RING).position().y, second = played.table.drop_thing(0, Things::RING).position().y;
	EXPECT_GT(second, first + 0.3);
	played.run(0.1);
	// Objects that began inside each other would be pushed apart, and one of them would be rising.
	for (const Ref<Coin>& coin : played.table.coins) EXPECT_LT(coin->velocity().y, 0);
}

TEST(Table, SpecialCoinsActWhenTheyLand) {
	PlayedTable played;
	Ear ear(played.table);
	Vec3 on_bed(0, 0.4, 3);
	played.lay(Coin::GOLD, on_bed);
	played.lay(Coin::BIG, on_bed + Vec3(2, 0, 0));
	played.run(0.5);
	// Only the big coin is heard; a gold one lands without a signal.
	EXPECT_EQ(ear.acts, std::vector<std::string>{"landed"});

	played.lay(Coin::SPLITTER, on_bed + Vec3(-2, 0, 0));
	played.run(0.5);
	EXPECT_EQ(ear.acts.back(), "split");
	int shards = 0;
	for (const Ref<Coin>& coin : played.table.coins) shards += coin->kind == Coin::SHARD && coin->split_group == 1;
	// All three shards carry the same group number, by which a run counts them once.
	EXPECT_EQ(shards, 3);

	ear.acts.clear();
	Ref<Coin> neighbour = played.lay(Coin::GOLD, Vec3(0.9, 0.07, 1));
	played.lay(Coin::POPPER, Vec3(0, 0.3, 1));
	double highest = 0;
	// Frame by frame, since the neighbour's hop is short and could be over by the end of a longer
	// run.
	for (int i = 0; i < 60; ++i) {
		played.run(1.0 / 60);
		highest = std::max<double>(highest, neighbour->position().y);
	}
	EXPECT_EQ(ear.acts, (std::vector<std::string>{"landed", "pop"}));
	EXPECT_GT(highest, 0.11);
}

// One shock coin wins the next; without the pause such chains emptied the table.
TEST(Table, ShockCoinsJoltAtMostOnceASecond) {
	PlayedTable played;
	std::vector<double> jolts;
	played.table.jolted.connect(played.table, [&](double strength) { jolts.push_back(strength); });
	// The shocks come at 0, 0.3, 0.9 and 1.1 seconds, and only the first and last jolt. The
	// swallowed ones neither wait their turn nor lengthen the pause, or the one at 1.1 would be
	// silent too.
	for (double pause : {0.0, 0.3, 0.6, 0.2}) {
		played.run(pause);
		played.table.shock();
	}
	EXPECT_EQ(jolts, (std::vector{1.5, 1.5}));
}

TEST(Table, NoCoinIsFasterThanATableKnows) {
	PlayedTable played;
	Coin& burst = played.lay(Coin::GOLD, Vec3(0, 20, 2));
	burst.set_velocity(Vec3(0, 3000, 0));
	played.run(2 / 60.0);
	EXPECT_LE(glm::length(burst.velocity()), 40);
}

TEST(Table, NothingPassesAboveThePanes) {
	for (Id machine : {"pusher", "tower"}) {
		PlayedTable played(machine);
		const double half = played.table.layout->bed_half_width;
		for (double y : {3.0, 4.0, 5.0}) {
			Coin& thrown = played.lay(Coin::GOLD, Vec3(half - 0.8, y, -2));
			// At speed 6 the coin would cover 3.6 in the 0.6 seconds, and the pane is only 0.8
			// away.
			thrown.set_velocity(Vec3(6, 2, 0));
			played.run(0.6);
			EXPECT_LT(thrown.position().x, half) << machine.text() << " " << y;
		}
	}
}

TEST(Table, ALodestonePullsWhatLiesNear) {
	PlayedTable played;
	Ref<Coin> near = played.lay(Coin::GOLD, Vec3(1.5, 0.07, 2)), far = played.lay(Coin::GOLD, Vec3(-2.2, 0.07, 2));
	played.run(0.5);
	played.lay(Coin::LODESTONE, Vec3(0, 0.2, 2));
	played.run(2);
	// The pull reaches a coin 1.5 away but leaves one at 2.2 where it lies.
	EXPECT_LT(near->position().x, 1.2);
	EXPECT_NEAR(far->position().x, -2.2, 0.02);
}

TEST(Table, HouseRulesBendTheTableAndAreTakenBack) {
	PlayedTable played;
	auto* bed = static_cast<Body*>(played.table.child("Bed"));
	PhysicsMaterialRef own = bed->material();
	Ref<Coin> coin = played.lay(Coin::GOLD, Vec3(0, 0.07, 2));
	played.table.set_house_rule(HouseRules::STICKY);
	EXPECT_EQ(bed->material()->friction, HouseRules::STICKY_FRICTION);
	EXPECT_TRUE(bed->material()->rough);
	played.table.set_house_rule(HouseRules::LISTING, -1);
	// The very same material has to return, so changing from one rule to the next takes back the
	// first before it applies the second.
	EXPECT_EQ(bed->material(), own);
	// The slope is a constant sideways force, -2.7 on a gold coin. It reaches coins already lying
	// there as well as those added later, and a big one gets three times as much.
	EXPECT_NEAR(coin->constant_force().x, -0.09 * 30, 1e-4);
	EXPECT_NEAR(played.lay(Coin::BIG, Vec3(2, 0.1, 2)).constant_force().x, -0.09 * 30 * 3, 1e-4);
	played.table.set_house_rule("");
	EXPECT_EQ(coin->constant_force(), Vec3(0, 0, 0));
}

// A fresh pile settles without bursting or sinking, and only the pusher moves it.
TEST(Table, AFreshPileRestsOnEveryMachine) {
	for (Id machine : Machines::ids()) {
		PlayedTable played(machine);
		played.table.start_fresh();
		played.run(4);
		std::vector<Transform> settled = places(played.table);
		double fastest_rest = 0;
		for (const Ref<Coin>& coin : played.table.coins) {
			// Half the thickness of 0.14 is the lowest a lying coin can be; below 0.06 it has sunk
			// in.
			EXPECT_GT(coin->position().y, 0.14 / 2 - 0.01) << machine.text();
			// Looks only at low coins near the front, beyond the pusher's stroke, where nothing
			// should move them.
			if (coin->position().z > 2.5 && coin->position().y < 0.6) fastest_rest = std::max<double>(fastest_rest, glm::length(coin->velocity()));
		}
		EXPECT_LT(fastest_rest, 0.05) << machine.text();
		played.run(26);
		// The loop below pairs coins by index, which makes sense only if none has come or gone.
		ASSERT_EQ(played.table.coins_on_table(), static_cast<int>(settled.size())) << machine.text();
		for (size_t i = 0; i < settled.size(); ++i) {
			if (settled[i].origin.z < 2.5) continue;
			EXPECT_LT(glm::length(played.table.coins[i]->position() - settled[i].origin), 0.02) << machine.text();
		}
	}
}

TEST(Table, EqualSeedsGiveEqualTables) {
	auto play = [](uint64_t seed) {
		PlayedTable played("pusher", seed);
		played.table.start_fresh();
		for (int i = 0; i < 20; ++i) {
			played.table.drop_coin(i % 5 - 2, i % 7 == 0 ? Coin::PRIZE : Coin::GOLD);
			played.run(0.3);
		}
		return Binary::write(played.table.spot_state(played.table.spot_index()));
	};
	// Compared as bytes, so that any difference in the record counts, however small.
	EXPECT_TRUE(play(3) == play(3));
	EXPECT_FALSE(play(3) == play(4));
}

TEST(Table, AResumedTableGoesOnWithoutAPop) {
	for (Id machine : Machines::ids()) {
		PlayedTable played(machine);
		played.table.start_fresh();
		for (int i = 0; i < 12; ++i) {
			// Twelve drops go through the kinds 0 to 8 and begin again, so special coins are part
			// of the record.
			played.table.drop_coin(i % 5 - 2, static_cast<Coin::Kind>(i % 9));
			played.run(0.4);
		}
		Map record = Binary::read(Binary::write(played.table.spot_state(played.table.spot_index())))->map();

		auto layout = Machines::make(machine);
		ASSERT_TRUE(Table::readable(record, *layout));
		// The drives are handed over at building time, so the pusher begins at its saved phase.
		// The seed of 99 differs on purpose from the first table's: the generator's state has to
		// come from the record.
		PlayedTable back(layout, 99, record.get("drives").list());
		std::vector<Ref<Coin>> restored = back.table.restore_spot(record), saved;
		// Coins whose fate is decided aren't restored, so they are left out here to keep both
		// lists in step.
		for (const Ref<Coin>& coin : played.table.coins)
			if (coin->fate == Coin::ON_TABLE) saved.push_back(coin);
		ASSERT_EQ(saved.size(), restored.size());
		EXPECT_TRUE(back.table.spot_state(back.table.spot_index()) == record) << machine.text();
		back.run(0.2);  // later on, what falls goes ways of its own
		played.run(0.2);
		// Both lists began with the same coins on the table, in the same order.
		double most = 0;
		// A coin may fall and be removed during the 0.2 seconds, which empties its Ref, so only
		// pairs still there are measured.
		for (size_t i = 0; i < restored.size(); ++i)
			if (saved[i] && restored[i]) most = std::max<double>(most, glm::length(saved[i]->position() - restored[i]->position()));
		EXPECT_LT(most, 0.15) << machine.text();
		EXPECT_EQ(back.table.rng.bits(), played.table.rng.bits());
	}
}

TEST(Table, ADamagedRecordIsRefusedWhole) {
	PlayedTable played("pegs");
	played.lay(Coin::GOLD, Vec3(0, 0.07, 2));
	const Map good = played.table.spot_state(played.table.spot_index());
	struct { const char* what; std::function<void(Map&)> damage; } rows[] = {
		{"kind", [](Map& r) { r.at("coins").as<List>()->at(0).as<Map>()->set("kind", 9); }},
		{"place", [](Map& r) { r.at("coins").as<List>()->at(0).as<Map>()->set("xf", Transform::at(Vec3(NAN, 0, 0))); }},
		{"speed", [](Map& r) { r.at("coins").as<List>()->at(0).as<Map>()->set("lv", 1); }},
		{"phase", [](Map& r) { r.at("drives").as<List>()->at(0).as<Map>()->set("phase", INFINITY); }},
		{"lit", [](Map& r) { r.at("layout").as<Map>()->set("lit", List{24}); }},
		{"owed", [](Map& r) { r.at("layout").as<Map>()->set("owed", List{List{-1, 0}}); }},
	};
	// The undamaged record has to pass first, or the refusals below could have some other cause.
	EXPECT_TRUE(Table::readable(good, *played.table.layout));
	for (const auto& row : rows) {
		// Each row spoils a copy of its own, so a refusal is due to that one damage and not to an
		// earlier row's.
		Map record = good;
		row.damage(record);
		EXPECT_FALSE(Table::readable(record, *played.table.layout)) << row.what;
	}
}
