/*
 * Runs the surprises on played tables and checks what holds across the kinds: their list and
 * numbers, their pictures, that they put back what they changed, go on from a record and fade in
 * and out. Other tests look at what single kinds do to coins. A test forces a kind on the table's
 * clock, steps the table and reads the coins, the surprise or its view. The view is mounted beside
 * the surprise and can go by itself, so it is held in a Ref, which is then empty.
 */
#include "src/online/rules/rules_by_hand.h"
#include "src/pusher/looks/table_look.h"
#include "src/pusher/rules/surprises/surprise_clock.h"
#include "src/pusher/rules/surprises/surprises.h"
#include "src/pusher/surprises/all_surprises.h"
#include "src/pusher/surprises/bowling_ball.h"
#include "src/pusher/surprises/giant_finger.h"
#include "src/pusher/surprises/golden_hour.h"
#include "src/pusher/surprises/ice_cube.h"
#include "src/pusher/surprises/long_push.h"
#include "src/pusher/surprises/spilled_drink.h"
#include "src/pusher/surprises/tiny_ufo.h"
#include "tests/support/played_table.h"

#include <gmock/gmock.h>
#include <thread>

namespace {

// The fixture is built before the test's body, so the kinds are handed in before a test makes its
// first table.
struct Surprised : testing::Test {
	Surprised() { AllSurprises::hand_in(); }
};

// A table with its fresh pile.
struct Pile : PlayedTable {
	// The seed picks the pile, and half a second passes before a test begins with it.
	explicit Pile(Id machine = Machines::DEFAULT, uint64_t seed = 7) : PlayedTable(machine, seed) {
		table.start_fresh();
		run(0.5);
	}
	SurpriseClock& clock = *table.surprises;

	template <class Kind>
	Kind& begin() { return dynamic_cast<Kind&>(*clock.force(Kind().id)); }
};

TEST_F(Surprised, TheIndexIsInOrder) {
	struct Row {
		const char* id;
		double weight, duration;
		bool touches_physics;
	};
	// Compared place by place with what make_all() gives, so the order counts as much as the
	// numbers. A kind that is added, moved or retimed has to change here too.
	constexpr Row ROWS[] = {
		{"spilled_drink", 1, 27, true}, {"leaf_blower", 1, 3.4, true}, {"cabinet_bump", 1, 2.2, true},
		{"ceiling_tile", 1, 2.6, true}, {"piggy_bank", 0.8, 3.4, true}, {"long_push", 1, 8, true},
		{"bowling_ball", 0.8, 7, true}, {"chute_jam", 1, 2.4, true}, {"ice_cube", 1, 8.5, true},
		{"table_lean", 1, 5, true}, {"giant_finger", 1, 3.2, true}, {"popcorn_overflow", 1, 4, true},
		{"golden_hour", 1, 10, true}, {"lucky_cat", 0.8, 4.5, false}, {"tiny_ufo", 0.9, 5, true},
		{"pigeon", 1, 8.5, false}, {"windup_mouse", 1, 5.2, false}, {"cat_paw", 1, 3.8, false},
		{"fly_on_glass", 1, 8.25, false}, {"sticky_handprints", 1, 6.6, false}, {"power_flicker", 0.9, 4.6, false},
		{"disco_ball", 1, 5.6, false}, {"janitor_mop", 1, 4.8, false}, {"duck_parade", 1, 6.1, false},
		{"balloon", 1, 5, false}, {"confetti_misfire", 1, 4.6, false}, {"ghost_coin", 1, 4.6, false},
		{"fortune_ticket", 1, 6.6, false}, {"bubble_gum", 1, 5.25, false}, {"snail", 0.8, 14, false},
	};
	const auto all = Surprises::make_all();
	ASSERT_EQ(all.size(), std::size(ROWS));
	for (size_t i = 0; i < std::size(ROWS); ++i) {
		EXPECT_EQ(all[i]->id, Id(ROWS[i].id));
		EXPECT_EQ(all[i]->weight, ROWS[i].weight) << ROWS[i].id;
		EXPECT_NEAR(all[i]->duration, ROWS[i].duration, 1e-9) << ROWS[i].id;
		EXPECT_EQ(all[i]->touches_physics, ROWS[i].touches_physics) << ROWS[i].id;
	}
	// The first record is compared whole, with its numbers and its flag as text, so that a change
	// of form shows as well as a change of value.
	const Map first = {{"id", "s:spilled_drink"}, {"weight", "1"}, {"duration", "27"}, {"touches_physics", "true"}};
	EXPECT_EQ(AllSurprises::record().list()[0], Value(first)) << "as the machines' boards know it";
	std::set<std::string> toasts;
	// Inserting fails for a toast that is there already, so no two kinds may share one.
	for (const auto& kind : all) EXPECT_TRUE(toasts.insert(kind->toast).second && !kind->title.empty()) << kind->id.text();
}

TEST_F(Surprised, EveryPieceIsPainted) {
	for (const auto& kind : Surprises::make_all()) {
		EXPECT_FALSE(kind->art().empty()) << kind->id.text();
		// The brief is not looked at; it is the name of the piece that must lead to a picture.
		for (const auto& [piece, brief] : kind->art()) EXPECT_TRUE(kind->piece(piece)) << kind->id.text() << ": " << piece;
	}
}

// The first frame of a surprise doesn't wait for them.
TEST_F(Surprised, PicturesAreReadWhileOneIsAwaited) {
	PlayedTable played;
	SurpriseClock& clock = *played.table.surprises;
	// Other tests may have read these pictures already. Without forgetting them the test could
	// pass though nothing was read here.
	for (const auto& kind : Surprises::make_all())
		for (const auto& [piece, brief] : kind->art()) Texture::forget("assets/surprises/" + kind->id.text() + "/" + piece + ".webp");
	// A round need not bring a surprise, so rounds are started until the clock has one pending.
	for (int round = 2; !clock.pending(); ++round) clock.round_started(round);
	const auto read = [&] {
		const std::string folder = "assets/surprises/" + clock.pending()->id.text() + "/";
		return std::ranges::all_of(clock.pending()->art(), [&](const auto& piece) { return Texture::is_loaded(folder + piece.first + ".webp"); });
	};
	// Waits up to ten seconds of real time without stepping the table, so the reading must go on
	// without any frames.
	for (int i = 0; i < 1000 && !read(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
	EXPECT_TRUE(read()) << clock.pending()->id.text();
}

// Whether it comes to its end or is cut short anywhere: nothing stays behind but coins and what they are worth.
TEST_F(Surprised, EveryKindPutsBackWhatItChanged) {
	for (const char* machine : {"pusher", "tower"}) {
		Pile pile(machine);
		// Taken once for each machine and never renewed, so anything left behind shows at the kind
		// that left it.
		const std::vector<std::string> before = pile.settings();
		for (const auto& kind : Surprises::make_all())
			for (double share : {0.4, 1.0}) {
				Surprise* surprise = pile.clock.force(kind->id);
				std::unique_ptr<SurpriseView> view = surprise->build_view();
				ASSERT_TRUE(view) << kind->id.text();
				Ref<SurpriseView> shown = SurpriseKit::mount(std::move(view), pile.table);
				// The long push, with its 8 seconds, is cut at 3.2 in one go and runs to 8.1 in
				// the other, where the clock must have ended it by itself.
				pile.run(share == 1 ? surprise->duration + 0.1 : surprise->duration * share);
				EXPECT_TRUE(share < 1 || !pile.clock.active) << kind->id.text();
				// After a full run nothing is active any more, and stopping must then change
				// nothing.
				pile.clock.stop();
				// A view may outlast its surprise; it is freed here so that it does not reach into
				// the next comparison.
				if (shown) shown->free_now();
				EXPECT_EQ(pile.settings(), before) << kind->id.text() << " on " << machine << ", " << share;
			}
	}
}

// At ten moments of each kind: it is there again as it was, and comes to the same end.
TEST_F(Surprised, EveryKindGoesOnWhereItWasSaved) {
	constexpr double MOMENTS = 10, TICK = 1.0 / 60;
	// Steps until the age is within half a tick of the one wanted and returns the age reached. The
	// step that ends a surprise leaves no age to read, so one tick is added to the last. For a
	// surprise that is over already it returns 0, so the caller has to keep the earlier answer.
	auto run_to = [](PlayedTable& side, double age) {
		const SurpriseClock& clock = *side.table.surprises;
		double reached = 0;
		while (clock.active && clock.active->age < age - TICK / 2) side.run(TICK), reached = clock.active ? clock.active->age : reached + TICK;
		return reached;
	};
	for (const auto& kind : Surprises::make_all()) {
		Pile pile;
		const double length = pile.clock.force(kind->id)->duration;
		double end = 0;
		std::unique_ptr<PlayedTable> again;
		for (int moment = 0; moment < MOMENTS; ++moment) {
			const std::string where = kind->id.text() + " at " + std::to_string(moment) + " tenths";
			// The moments lie in the middle of each tenth: a surprise of 10 seconds is saved at
			// 0.5, 1.5 and so on up to 9.5.
			end = run_to(pile, length * (moment + 0.5) / MOMENTS);
			// Some kinds end before their full duration. The table resumed at the moment before is
			// then the one that is compared below.
			if (!pile.clock.active) break;
			// The record of the surprise names coins by these numbers, so the table and the clock
			// have to be saved with the same index.
			const Table::SpotIndex numbers = pile.table.spot_index();
			const Map table = pile.table.spot_state(numbers), saved = pile.clock.spot_state(numbers);
			// The saved drives go in as the table is made; its coins follow with restore_spot()
			// below.
			again = std::make_unique<PlayedTable>(Machines::make(Machines::DEFAULT), 7, table["drives"].list());
			SurpriseClock& resumed = *again->table.surprises;
			// The table is restored first, as an argument, and hands over its coins for the
			// surprise to find those it had.
			resumed.restore_spot(saved, again->table.restore_spot(table));
			ASSERT_TRUE(resumed.active) << where;
			// Saved again at once, the record must be the same, so that nothing is lost on the way
			// in or out.
			EXPECT_EQ(resumed.spot_state(again->table.spot_index()), saved) << where;
		}
		// What rolls through a pile takes a little longer or shorter after a fresh start.
		if (pile.clock.active) end = run_to(pile, 99);
		// The age of 99 is beyond any duration, so this runs to the end.
		EXPECT_NEAR(run_to(*again, 99), end, 0.5) << kind->id.text();
	}
}

// A record from a damaged file: lists that are empty or too long, numbers from elsewhere. It goes on or ends, no more.
TEST_F(Surprised, NoRecordHurts) {
	Pile pile;
	for (const auto& kind : Surprises::make_all()) {
		Surprise* surprise = pile.clock.force(kind->id);
		pile.run(surprise->duration * 0.4);
		const Map saved = pile.clock.spot_state(pile.table.spot_index());
		const Map active = saved["active"].map(), fields = active["fields"].map();
		// One field at a time gets a wrong value, while the others stay as they were saved.
		for (const auto& [name, entry] : fields) {
			List longer = entry["v"].list();
			longer.insert(longer.end(), longer.begin(), longer.end());
			for (const Value& other : {Value(List()), Value(longer), Value(-7), Value(1000), Value(1e6), Value(true), Value("text")}) {
				Map changed_fields = fields, changed = active, record = saved;
				// The mark in k is kept and only the value changes, so the record still looks like
				// one for this field.
				changed_fields.set(name, Map{{"k", entry["k"]}, {"v", other}});
				changed.set("fields", changed_fields);
				record.set("active", changed);
				// Clears away what the last record left, so that whatever is active afterwards
				// came from this one.
				pile.clock.stop();
				pile.clock.restore_spot(record, pile.table.coins);
				// Refusing the record is a good answer too; there is nothing to run then.
				if (!pile.clock.active) continue;
				Ref<SurpriseView> view = SurpriseKit::mount(pile.clock.active->build_view(), pile.table);
				for (double share : {0.4, 0.6, 0.8, 0.99}) {
					// The age jumps ahead and a single tick runs at each stop, so the later parts
					// of a show meet the odd value without playing it through.
					pile.clock.active->age = pile.clock.active->duration * share;
					pile.run(1.0 / 60);
					if (!pile.clock.active) break;
				}
				view->free_now();
			}
		}
	}
}

TEST_F(Surprised, CoinsNearTheWallsAreNeverShovedAside) {
	PlayedTable played;
	Coin &middle = played.lay(Coin::GOLD, {0, 0.07, 2}), &side = played.lay(Coin::GOLD, {2.8, 0.07, 2});
	for (Coin* coin : {&middle, &side}) SurpriseKit::shove(played.table, *coin, {1, 1, 1});
	EXPECT_EQ(middle.velocity(), Vec3(1, 1, 1));
	// Near the wall the sideways part is dropped, while the push up and forward stays.
	EXPECT_EQ(side.velocity(), Vec3(0, 1, 1));
}

TEST_F(Surprised, APileIsAsHighAsItsTopCoin) {
	PlayedTable played;
	EXPECT_EQ(SurpriseKit::pile_top(played.table, 0, 2), 0);
	// The coins are 0.14 thick and lie with their middles at 0.07, 0.21, 0.35 and 0.49, so the top
	// is at 0.49 + 0.07 = 0.56.
	for (int i = 0; i < 4; ++i) played.lay(Coin::GOLD, {0.1 * i, 0.07 + 0.14 * i, 2});
	played.lay(Coin::GOLD, {0, 3, 2});  // still falling
	EXPECT_NEAR(SurpriseKit::pile_top(played.table, 0, 2), 0.56, 1e-6);
	EXPECT_EQ(SurpriseKit::pile_top(played.table, 0, 3), 0);
}

// A magnet holds on, coins at the walls stay dry, and the others have their own skin again once it is over.
TEST_F(Surprised, WhatLiesInTheDrinkIsSlippery) {
	PlayedTable played;
	auto& drink = dynamic_cast<SpilledDrink&>(*played.table.surprises->force("spilled_drink"));
	// Set by hand so that the places of the coins below fit: one in the middle of the drink, one
	// 0.7 to its left and one 1.15 to its right.
	drink.x = 0.9;
	Coin &wet = played.lay(Coin::GOLD, {0.9, 0.07, 2}), &held = played.lay(Coin::GOLD, {0.2, 0.07, 3}), &dry = played.lay(Coin::GOLD, {2.05, 0.07, 2});
	held.set_material(Coin::magnet_physics());
	// A coin at rest has to get wet as well.
	wet.set_asleep(true);
	played.run(SpilledDrink::CREEP);
	EXPECT_EQ(wet.material()->friction, SpilledDrink::FRICTION);
	EXPECT_EQ(held.material(), Coin::magnet_physics());
	EXPECT_EQ(dry.material(), Coin::plain_physics());
	// Once the magnet lets go, the drink must still take this coin, though it was passed over
	// before.
	held.set_material(Coin::plain_physics());
	played.run(0.1);
	EXPECT_EQ(held.material()->friction, SpilledDrink::FRICTION);
	played.table.surprises->stop();
	// Materials are compared by identity here: the coin has to get the shared plain one back, not
	// a copy with the same numbers.
	EXPECT_EQ(wet.material(), Coin::plain_physics());
}

TEST_F(Surprised, ExactlyOnePushIsLong) {
	Pile pile;
	// A reference, so the phase read in the loop is the current one.
	const Table::Drive& drive = pile.table.pushers[0];
	std::vector<double> farthest;
	pile.begin<LongPush>();
	double phase = drive.phase, most = -9;
	for (int i = 0; i < 60 * 14; ++i) {
		pile.run(1.0 / 60);
		// The phase falls when a stroke is over and the next begins. The farthest point of the
		// finished stroke is then kept and the search starts anew at -9.
		if (drive.phase < phase) farthest.push_back(std::exchange(most, -9));
		phase = drive.phase;
		most = std::max(most, pile.pusher_front());
	}
	const double ordinary = drive.front_min_z + drive.travel;
	// Stops here if there were fewer strokes, since the lines below read the first four.
	ASSERT_GE(farthest.size(), 4u);
	// The entry at 0 is the stroke during which the surprise began; the one after it is the long
	// one.
	EXPECT_NEAR(farthest[1], ordinary + LongPush::EXTRA, 0.01);
	for (size_t i : {0, 2, 3}) EXPECT_NEAR(farthest[i], ordinary, 0.01) << i;

	const MachineLayout& layout = *pile.table.layout;
	// With the travel only 0.04 short of the pusher's travel and reach together, there is no room
	// left for a longer push.
	pile.table.set_layout(pile.table.wall_end_z, pile.table.drop_half_width, layout.pusher_travel + layout.stroke_reach - 0.04, pile.table.pusher_period);
	EXPECT_FALSE(LongPush().fits(pile.table));
}

// Also when it is taken up in the middle and the first ones are long won.
TEST_F(Surprised, TheGoldenHourGildsFiveNewCoins) {
	PlayedTable played;
	// This coin lies there before the hour begins and must not be gilded.
	played.lay(Coin::GOLD, {0, 0.07, 2});
	played.table.surprises->force("golden_hour");
	// Each fourth coin is a spark, which the count of golden ones leaves out. They fall in rows of
	// five from -2 to 2, each row 0.3 higher, so that none starts inside another.
	auto drop = [](PlayedTable& side, int count) {
		for (int i = 0; i < count; ++i) side.lay(i % 4 == 3 ? Coin::SPARK : Coin::GOLD, {-2.0 + i % 5, 0.5 + 0.3 * (i / 5), 3});
		side.run(0.1);
	};
	auto golden = [](const Table& table) { return std::ranges::count_if(table.coins, [](const auto& coin) { return coin->kind == Coin::GOLD && coin->value == 2; }); };
	drop(played, 3);
	EXPECT_EQ(golden(played.table), 3);
	// One gilded coin is lost, which leaves two on the table; it still counts as one of the five.
	played.table.coins.back()->free_now();
	played.table.coins.pop_back();

	const Table::SpotIndex numbers = played.table.spot_index();
	PlayedTable again;
	const std::vector<Ref<Coin>> coins = again.table.restore_spot(played.table.spot_state(numbers));
	again.table.surprises->restore_spot(played.table.surprises->spot_state(numbers), coins);
	EXPECT_EQ(dynamic_cast<GoldenHour&>(*again.table.surprises->active).gilded.size(), 2u) << "they sparkle still";
	drop(again, 9);
	// Of nine more coins seven are gold, but three of the five were won before the save, so only
	// two are gilded and join the two that were restored.
	EXPECT_EQ(golden(again.table), 2 + 2);
}

TEST_F(Surprised, TheSaucerCarriesOneCoinForwardAndPutsItDown) {
	Pile pile;
	TinyUfo& ufo = pile.begin<TinyUfo>();
	Ref<Coin> coin = ufo.target;
	ASSERT_TRUE(coin);
	const Vec3 from = coin->position();
	pile.run(TinyUfo::CARRY);
	EXPECT_GT(coin->position().y, from.y + 1);
	const Table::SpotIndex numbers = pile.table.spot_index();
	Map lost = pile.clock.spot_state(numbers);
	// The record is changed to an id that no kind has, so the clock cannot take the surprise up
	// again while the coin is still in the air.
	lost.set("active", Map{{"id", "somebody"}});
	PlayedTable again;
	const std::vector<Ref<Coin>> coins = again.table.restore_spot(pile.table.spot_state(numbers));
	again.table.surprises->restore_spot(lost, coins);
	// The number of a coin is its place in the restored list. Its weight must be back though it
	// was saved while being carried.
	EXPECT_EQ(coins[numbers.at(coin.get())]->gravity_scale(), 1) << "nobody is left to put it down";
	// The first table goes on from CARRY until just after LOWER, when the coin has to be down.
	pile.run(TinyUfo::LOWER - TinyUfo::CARRY + 0.1);
	EXPECT_NEAR(coin->position().z, ufo.to.z, 0.4);
	EXPECT_EQ(coin->gravity_scale(), 1);

	// Without a coin it carries nothing, also after it was saved and coins came.
	PlayedTable empty;
	empty.table.surprises->force("tiny_ufo");
	const Map saved = empty.table.surprises->spot_state({});
	Coin& late = empty.lay(Coin::GOLD, {0, 0.07, 1});
	// The late coin is number 0 in this list. A missing target must not be taken for that number.
	empty.table.surprises->restore_spot(saved, {late});
	EXPECT_FALSE(dynamic_cast<TinyUfo&>(*empty.table.surprises->active).target);
}

TEST_F(Surprised, TheFingerPrefersCoinsAtTheEdge) {
	PlayedTable played;
	// Each call forces the surprise anew, so the finger chooses afresh among the coins that lie
	// there now.
	auto aimed = [&]() -> Coin* { return dynamic_cast<GiantFinger&>(*played.table.surprises->force("giant_finger")).target.get(); };
	EXPECT_FALSE(aimed());
	Coin& back = played.lay(Coin::GOLD, {0, 0.07, 0});
	EXPECT_EQ(aimed(), &back);
	Coin& front = played.lay(Coin::GOLD, {1, 0.07, 3});
	EXPECT_EQ(aimed(), &front);
	// Held in a Ref, since the coin may be freed once it has left the table; an empty one counts
	// as pushed off.
	const Ref<Coin> edge = played.lay(Coin::GOLD, {-1, 0.07, 4.6});
	EXPECT_EQ(aimed(), edge.get());
	played.run(3);
	EXPECT_TRUE(!edge || edge->fate != Coin::ON_TABLE);
}

// Each gives six coins, unless the table is full; and a long tick catches up on all of them.
TEST_F(Surprised, GivenCoinsStay) {
	for (const char* kind : {"ceiling_tile", "piggy_bank", "chute_jam"}) {
		PlayedTable played;
		// A single tick of 1.6 seconds passes over all the moments at which a coin is given.
		played.table.surprises->force(kind)->tick(1.6);
		EXPECT_EQ(played.table.coins.size(), 6u) << kind;
		played.table.surprises->stop();
		// Stopping must not take back coins that were given.
		EXPECT_EQ(played.table.coins.size(), 6u) << kind;
		EXPECT_EQ(played.table.surprises->coins_added, 6) << kind;

		// Filled until the table itself says that no more coins can drop, each 0.2 above the last.
		PlayedTable full;
		while (full.table.can_drop()) full.lay(Coin::GOLD, {0, 1.0 + 0.2 * double(full.table.coins.size()), 0});
		full.table.surprises->force(kind)->tick(1.6);
		EXPECT_EQ(full.table.surprises->coins_added, 0) << kind;
	}
}

// How clearly each piece of a view is drawn, by its number.
void look(const Node& node, double clear, std::map<uint64_t, std::pair<std::string, double>>& pieces) {
	// Since clear is passed by value, hiding a piece also hides what hangs below it but not its
	// neighbours.
	if (const auto* placed = dynamic_cast<const Spatial*>(&node); placed && !placed->visible()) clear = 0;
	// The opacity is multiplied in before the children are visited: a child of 0.5 under a parent
	// of 0.5 counts as 0.25. The number is the key because names may repeat.
	if (const auto* drawn = dynamic_cast<const Drawn*>(&node)) pieces[node.object_id()] = {node.name(), clear *= drawn->opacity()};
	for (const auto& child : node.children()) look(*child, clear, pieces);
}

// Nothing is there, or gone, from one picture to the next, but for what bursts, is thrown or pulls a face.
TEST_F(Surprised, PiecesComeAndGoByAndBy) {
	const std::set<std::string> SUDDEN = {"balloon", "scraps", "bubble", "splat", "pig", "shards", "kernel", "confetti", "puff", "drowsy", "awake", "bulb", "Shade"};
	// A piece therefore needs at least three ticks to come or go completely.
	constexpr double MOST = 0.34, TICK = 1.0 / 60;  // in one tick
	for (const auto& kind : Surprises::make_all()) {
		if (kind->id == Id("duck_parade")) continue;  // they walk in and out
		PlayedTable played;
		// Three rows of four coins, for the kinds that need some to work with.
		for (int i = 0; i < 12; ++i) played.lay(Coin::GOLD, {i % 4 - 1.5, 0.07, 1.0 + i / 4});
		SurpriseClock& clock = *played.table.surprises;
		Ref<SurpriseView> view = SurpriseKit::mount(clock.force(kind->id)->build_view(), played.table);
		std::map<uint64_t, std::pair<std::string, double>> before, now;
		for (int tick = 0; view; ++tick) {
			// Ends the loop for a view that stays; 40 seconds is well beyond the longest duration,
			// 27.
			ASSERT_LT(tick * TICK, 40) << kind->id.text() << " never goes";
			now.clear();
			look(*view, 1, now);
			for (const auto& [number, piece] : now) {
				const auto& [name, clear] = piece;
				if (SUDDEN.contains(name)) continue;
				// A piece not seen before counts as 0, so a new one has to start faint, in the
				// very first picture too.
				EXPECT_NEAR(clear, before[number].second, MOST) << kind->id.text() << ": " << name << " after " << tick * TICK;
			}
			before = now;
			if (tick % 30 == 0) played.lay(Coin::GOLD, {0, 1.5, 2});
			played.run(TICK);
		}
		// The view is gone by now, so each piece must have been faint in the last picture taken of
		// it.
		for (const auto& [number, piece] : before) EXPECT_LT(piece.second, MOST) << kind->id.text() << ": " << piece.first;
	}
}

// One that is cut short goes as it stands; one that is taken up again is there at once.
TEST_F(Surprised, AViewOutlivesItsSurpriseForAMoment) {
	PlayedTable played;
	SurpriseClock& clock = *played.table.surprises;
	Surprise& pigeon = *clock.force("pigeon");
	// The age is set before the view is built, as when a surprise is taken up again: the view must
	// be there fully and not fade in.
	pigeon.age = 3;
	Ref<SurpriseView> view = SurpriseKit::mount(pigeon.build_view(), played.table);
	EXPECT_EQ(view->opacity(), 1);
	clock.stop();
	// Halfway through the time it takes to go, about half of it is left; after the next run that
	// time has passed and the Ref is empty.
	played.run(SurpriseView::GOES / 2);
	EXPECT_NEAR(view->opacity(), 0.5, 0.1);
	played.run(SurpriseView::GOES);
	EXPECT_FALSE(view);
}

// Its body leaves the table in mid-air.
TEST_F(Surprised, WhatRollsOffTheEdgeIsSeenToFallIntoTheTray) {
	struct Row {
		const char *kind, *piece;
	};
	for (const Row& row : {Row{"bowling_ball", "Ball"}, {"ice_cube", "cube"}})
		for (const Id machine : Machines::ids()) {
			PlayedTable played(machine);
			SurpriseClock& clock = *played.table.surprises;
			Ref<SurpriseView> view = SurpriseKit::mount(clock.force(row.kind)->build_view(), played.table);
			const auto* piece = dynamic_cast<const Spatial*>(view->find(row.piece));
			ASSERT_TRUE(piece) << row.piece;
			float lowest = 9;
			// The lowest point is read before each step, while the surprise is active and younger
			// than 5 seconds.
			for (; clock.active && clock.active->age < 5; played.run(1.0 / 60)) lowest = std::min(lowest, piece->position().y);
			// The picture has to come down near the floor of the tray on each machine, neither
			// stopping in the air nor sinking far below.
			EXPECT_NEAR(lowest, TableLook::TRAY_FLOOR_Y + 0.4, 0.3) << row.kind << " on " << machine.text();
		}
}

// Nothing that somebody holds hangs in mid-air, or goes through the walls beside the tray.
TEST_F(Surprised, WhatReachesInDoesSoFromAbove) {
	struct Row {
		const char *kind, *piece;
	};
	constexpr double OUT_OF_SIGHT = 15, REACH = 1.2, BELOW = 0.8;  // of a mop: aside, and below its middle
	for (const Row& row : {Row{"giant_finger", "finger"}, {"janitor_mop", "mop"}})
		for (const Id machine : Machines::ids()) {
			SCOPED_TRACE(row.kind + (" on " + machine.text()));
			PlayedTable played(machine);
			// A coin near the front edge, for the finger to aim at.
			played.lay(Coin::GOLD, {0, 0.07, 4.8});
			SurpriseClock& clock = *played.table.surprises;
			Ref<SurpriseView> view = SurpriseKit::mount(clock.force(row.kind)->build_view(), played.table);
			const auto* piece = dynamic_cast<const Spatial*>(view->find(row.piece));
			ASSERT_TRUE(piece);
			EXPECT_GT(piece->position().y, OUT_OF_SIGHT);
			double lowest = 99;
			for (; clock.active; played.run(1.0 / 60)) {
				const Vec3 at = piece->position();
				lowest = std::min<double>(lowest, at.y);
				// Its middle alone is not enough: a piece at 3 reaches out to 4.2 and is judged by
				// that.
				const bool over_wall = std::abs(at.x) + REACH > TableLook::GUTTER;
				EXPECT_TRUE(!over_wall || at.y - BELOW > TableLook::COUNTER_Y) << at.x << ", " << at.y;
			}
			// It must really have come down; a piece that stayed out of sight would pass the test
			// of the walls.
			EXPECT_LT(lowest, 2.5);
			EXPECT_GT(piece->position().y, OUT_OF_SIGHT);
		}
}

// However thick the pile is, and though it has stood still for a while.
TEST_F(Surprised, WhatRollsAndSlidesGetsThroughThePile) {
	// Different seeds make different piles, so that one lucky gap does not decide it.
	for (uint64_t seed : {2, 4, 5}) {
		Pile pile(Machines::DEFAULT, seed);
		// The sine spreads the 25 coins between -2 and 2: the second falls at about 1.35, the
		// third at about -1.99.
		for (int i = 0; i < 25; ++i) pile.table.drop_coin(2 * std::sin(i * 2.4)), pile.run(0.5);
		const BowlingBall& ball = pile.begin<BowlingBall>();
		while (pile.clock.active && !ball.gone) pile.run(1.0 / 60);
		// The loop ends when the ball is gone or when its time is up. Only in the first case is
		// the surprise still active.
		EXPECT_TRUE(pile.clock.active) << "it lies there still, with " << seed;
		const IceCube& ice = pile.begin<IceCube>();
		// Looked at after four fifths of the melting time; by then the ice must have come at least
		// 2 forward.
		pile.run(IceCube::MELT * 0.8);
		EXPECT_GT(ice.to_z, ice.from_z + 2) << seed;
	}
}

// What is kept by hand for the boards' fingerprint says what the kinds do.
TEST_F(Surprised, TheTableOfPhysicsFollowsTheCode) {
	PlayedTable played;
	SurpriseClock& clock = *played.table.surprises;
	Coin& coin = played.lay(Coin::GOLD, {0, 0.07, 1});
	auto& drink = dynamic_cast<SpilledDrink&>(*clock.force("spilled_drink"));
	drink.x = 0;
	played.run(8);
	// A copy, because the coin changes its material again once the drink is over.
	const PhysicsMaterial wet = *coin.material();
	const auto& ball = dynamic_cast<BowlingBall&>(*clock.force("bowling_ball"));
	// The keys are spelled as in the table kept by hand, since they are used to look up its
	// entries below.
	std::map<std::string, std::map<std::string, double>> live = {
		{"spilled_drink", {{"_material.friction =", wet.friction}, {"_material.bounce =", wet.bounce}}},
		{"bowling_ball", {{"ball.mass =", ball.ball->mass()}, {"material.friction =", ball.ball->material()->friction}, {"material.bounce =", ball.ball->material()->bounce}}}};
	const auto& ice = dynamic_cast<IceCube&>(*clock.force("ice_cube"));
	live["ice_cube"] = {{"cube.mass =", ice.cube->mass()}, {"ice.friction =", ice.cube->material()->friction}, {"ice.bounce =", ice.cube->material()->bounce},
	                    {"_material.friction =", wet.friction}, {"_material.bounce =", wet.bounce}};
	// The surprises before may have moved the coin, so it is put back where the saucer can pick it
	// up.
	coin.set_position({0, 0.07, 1});
	clock.force("tiny_ufo");
	// After LIFT the coin hangs in the air, and its changed gravity and damping can be read.
	played.run(TinyUfo::LIFT);
	live["tiny_ufo"] = {{"target.gravity_scale =", coin.gravity_scale()}, {"target.linear_damp =", coin.linear_damping()}};
	// The table may give the name of a constant instead of a number. These names are turned into
	// their values; other texts are read as numbers.
	const std::map<std::string, double> WORTH = {{"FRICTION", SpilledDrink::FRICTION}, {"MASS", BowlingBall::MASS}};
	for (const auto& [kind, values] : live)
		for (const auto& [what, value] : values) {
			const std::string text = RulesByHand::INLINE["surprises/" + kind][what].text();
			// A missing entry stops the test here with its name, before an empty text is read as a
			// number, which would throw.
			ASSERT_FALSE(text.empty()) << kind << ": " << what;
			EXPECT_NEAR(value, WORTH.contains(text) ? WORTH.at(text) : std::stod(text), 1e-6) << kind << ": " << what;
		}
}

}  // namespace
