#include "src/dig/yard/dig_shop.h"

#include "engine/ui/button.h"
#include "engine/ui/inspect.h"
#include "engine/ui/page.h"
#include "engine/ui/scroll.h"
#include "src/common/store.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/yard/yard_words.h"
#include "tests/support/game_app.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
using Dig = DigData;

namespace {

// The page over a game that stands in the yard as the test says.
struct YardTest : GameTest, YardKeeper {
	Tree tree;
	DigGame& game = tree.root().make<DigGame>(7);
	DigSave save{""};
	DigSfx& sfx = tree.root().make<DigSfx>();
	DigShop& shop = tree.root().make<DigShop>(Yard{game, game.counter, game.post, save, sfx, *this}, 114, 0);

	std::vector<std::string> heard, asked;
	int kept = 0;

	YardTest() {
		game.set_ticks(false);
		sfx.played.connect([this](const std::string& clip) { heard.push_back(clip); });
	}

	std::string_view quip(std::string_view occasion) override { return occasion; }
	void keep() override { ++kept; }
	void washed_up() override { asked.push_back("washed up"); }
	void ask_start_over() override { asked.push_back("start over"); }
	void dig_again() override { asked.push_back("dig"); }
	void ride_down() override { asked.push_back("ride"); }
	void start_lease() override { asked.push_back("lease"); }
	void new_claim(int twist) override { asked.push_back("claim " + std::to_string(twist)); }
	void trade_in(int twist) override { asked.push_back("trade " + std::to_string(twist)); }

	void run(double seconds) {
		for (int i = 0; i < std::lround(seconds * 60); ++i) {
			Clock::advance(1 / 60.0);
			tree.step(1 / 60.0);
		}
	}
	template <class T = Control>
	T& part(const char* name) {
		return dynamic_cast<T&>(*shop.find(name));
	}
	std::string text(const char* name) { return part(name).shown_text(); }
	bool can(const char* key) { return part(key).enabled(); }
	void tap(std::string_view what) {
		run(0.5);
		EXPECT_EQ(Touches::tap(tree, what), "");
	}
	bool reads(std::string_view text) { return std::ranges::count(Inspect::texts(shop), text) > 0; }
	int times(const char* sound) { return int(std::ranges::count(heard, sound)); }
	std::vector<std::string> hear() { return std::exchange(heard, {}); }

	void finish_claim(int64_t money) {
		game.plug_out = true;
		game.plug_summary.claim = game.claim;
		game.money = money;
	}
};

}  // namespace

// ---- Words

TEST(YardWords, TellWhatEachPartDoes) {
	using enum Dig::Line;
	const std::tuple<Dig::Line, int, const char*> PARTS[] = {
		{DRILL, 0, "1.00x speed, cuts Topsoil"}, {DRILL, 9, "4.60x speed, cuts The Hush"}, {DRILL, 99, "4.60x speed, cuts The Hush"},
		{ENGINE, 0, "climbs 9\u00A0m/\u2060s, drives 6\u00A0m/\u2060s"}, {ENGINE, 9, "climbs 21\u00A0m/\u2060s, drives 15\u00A0m/\u2060s"},
		{TANK, 0, "20 litres"}, {TANK, 9, "340 litres"},
		{HULL, 0, "40 hull, crush-safe above The Furnace"}, {HULL, 6, "260 hull, crush-safe above The Hush"},
		{HULL, 7, "330 hull, crush-safe above The Basement"}, {HULL, 9, "530 hull, crush-safe everywhere"},
		{CARGO, 0, "holds 6 finds"}, {CARGO, 9, "holds 19 finds"},
		{RADAR, 0, "sees nothing"}, {RADAR, 1, "sees 6 m"}, {RADAR, 2, "sees 9 m, and gas"}, {RADAR, 4, "sees 16 m, gas, water and lava"},
		{COOLER, 0, "stands the heat above Basalt"}, {COOLER, 2, "stands the heat above Old Works"}, {COOLER, 5, "stands the heat above The Furnace"},
		{COOLER, 6, "stands every layer's heat"}, {LAMP, 0, "lights 5 m"}, {LAMP, 9, "lights 22 m"}};
	for (const auto& [line, tier, words] : PARTS) EXPECT_EQ(YardWords::effect(line, tier), words);
	EXPECT_EQ(YardWords::the_drill(3), "the Rock Biter");
	EXPECT_EQ(YardWords::the_drill(5), "The Persuader");
}

TEST(YardWords, TellTimesAndMoney) {
	const std::pair<double, const char*> TIMES[] = {{-5, "0 S"}, {59.4, "59 S"}, {59.5, "1 MIN 00 S"}, {3599.4, "59 MIN 59 S"}, {3725, "1 H 02 MIN"}};
	for (const auto& [seconds, words] : TIMES) EXPECT_EQ(YardWords::clock_words(seconds), words);
	EXPECT_EQ(YardWords::towed(45), "TOWED HOME for $45. The cargo stayed down there.");
	EXPECT_EQ(YardWords::towed(46), "TOWED HOME for $46. The driver has thoughts about your choices.");
	EXPECT_EQ(YardWords::towed(0), "TOWED HOME. The cargo stayed down there.");
	EXPECT_EQ(YardWords::shaves_line(0, 0), "");
	EXPECT_EQ(YardWords::shaves_line(1, 1200), "1 CLOSE SHAVE, $1,200 NERVE MONEY (already in your pocket)");
	EXPECT_EQ(YardWords::rush_line(0, "GEMS"), "");
	EXPECT_EQ(YardWords::rush_line(50, ""), "+$50 RUSH (already in your pocket)");
	EXPECT_EQ(YardWords::trade_words(0, "\n"), "TRADE IT IN\n0 DEEDS YET");
	EXPECT_EQ(YardWords::trade_words(1, "  ·  "), "TRADE IT IN  ·  1 DEED");
	DigRecord record;
	EXPECT_THAT(YardWords::trade_terms(record), Not(HasSubstr("deeds")));
	record.marks.fill(1);
	EXPECT_THAT(YardWords::trade_terms(record), HasSubstr("deeds buy nothing"));
	EXPECT_EQ(YardWords::sign_words(-1), "THE SURVEY\nTODAY'S LEASE");
	EXPECT_EQ(YardWords::sign_words(1500), "SURVEY $1,500\nPRACTICE");
}

TEST(YardWords, AStoresSurveyKnowsNoOtherPhone) {
	EXPECT_THAT(YardWords::sign_rules(false), StartsWith("One strip of ground, the same on both phones, dug with"));
	Store::set_for_test(true);
	EXPECT_THAT(YardWords::sign_rules(false), StartsWith("One strip of ground, dug with"));
	Store::reset();
}

// ---- What a trip brought

TEST_F(YardTest, ASaleListsEveryFindAndAddsUpToWhatIsPaid) {
	game.cargo[1] = 4;
	game.cargo[5] = 3;
	game.cargo_flawless[5] = 1;
	game.cargo_geodes = 2;
	game.cargo_streak = 30;
	const YardSale sale = YardSale::of(game);
	const int64_t coal = game.world->sale_value(1), quartz = game.world->sale_value(5);
	EXPECT_THAT(sale.take, ElementsAre(YardSale::Line{1, 4, 0, 4 * coal}, YardSale::Line{5, 3, 1, 7 * quartz}, YardSale::Line{Dig::GEODE, 2, 0, 0},
		YardSale::Line{YardSale::STREAK, 0, 0, 30}));
	EXPECT_EQ(sale.count, 9);
	EXPECT_EQ(sale.value, 4 * coal + 7 * quartz + 30);
	EXPECT_EQ(sale.value, game.post.sell());
}

TEST_F(YardTest, EverySaleRingsOnceHoweverItIsCutShort) {
	for (int i = 1; i <= 13; ++i) game.cargo[i] = 1;
	const YardSale sale = YardSale::of(game);
	shop.open(sale);
	run(1);
	EXPECT_EQ(times("sell"), 0);
	run(1);
	EXPECT_EQ(times("sell"), 1) << "all of it is counted within 1.7 seconds";
	EXPECT_EQ(text("TakeTotal"), YardWords::money(sale.value));
	EXPECT_THAT(hear(), Contains("pick3"));
	for (const auto& cut : {std::function<void()>([&] { shop.close(); }), {[&] { shop.open(); }}}) {
		shop.open(sale);
		run(0.4);
		EXPECT_EQ(times("sell"), 0);
		cut();
		EXPECT_EQ(times("sell"), 1);
		run(3);
		EXPECT_EQ(times("sell"), 1);
		hear();
	}
}

TEST_F(YardTest, TheHeadSaysHowTheTripEnded) {
	game.lost_count = 3;  // of a tow long ago
	game.tow_fee = 45;
	shop.open();
	EXPECT_EQ(text("Sale"), "topside");
	shop.open({.towed = true});
	EXPECT_EQ(text("Sale"), YardWords::towed(45));
	shop.open(YardSale::of(game));
	EXPECT_EQ(text("Sale"), "topside") << "it never was below";
	++game.trips;
	shop.open(YardSale::of(game));
	EXPECT_EQ(text("Sale"), "empty");
	EXPECT_FALSE(part("Take").visible());
	game.cargo_geodes = 1;
	shop.open(YardSale::of(game));
	EXPECT_EQ(text("Sale"), "SOLD 1 FIND FOR $0");
	EXPECT_TRUE(reads("to crack"));
	EXPECT_TRUE(reads("CASH")) << "what is owned isn't what the sale came to";
	EXPECT_GE(part("Money").page_rect().position.y, part("Sale").page_rect().end().y);
}

TEST_F(YardTest, CloseShavesAreToldWithTheirOwnTripOnly) {
	game.trips = 1;
	game.trip_shaves = 2;
	game.trip_shave_pay = 64;
	const std::string line = YardWords::shaves_line(2, 64);
	shop.open(YardSale::of(game));
	EXPECT_TRUE(reads(line));
	shop.open(YardSale::of(game));  // from a drive on the grass
	EXPECT_FALSE(reads(line));
}

// ---- The counter

TEST_F(YardTest, TheYardHelpsTheBrokeThreeTimes) {
	game.money = 0;
	game.fuel = 1;
	game.handouts = 2;
	shop.open();
	EXPECT_EQ(text("Fuel"), "FUEL 1/20 L\nFREE. LAST ONE.");
	tap("Fuel");
	EXPECT_DOUBLE_EQ(game.fuel, game.fuel_floor());
	EXPECT_EQ(text("Sale"), YardWords::handout(3));
	EXPECT_EQ(text("Fuel"), "FUEL 7/20 L\nNO CASH. GO DIG.");
	EXPECT_FALSE(can("Fuel"));
	EXPECT_EQ(kept, 1);
	game.money = 1000;
	shop.refresh();
	EXPECT_EQ(text("Fuel"), "FUEL 7/20 L\nFILL $16");
	tap("Fuel");
	EXPECT_EQ(text("Fuel"), "FUEL 20/20 L\nFULL");
	EXPECT_EQ(text("Hull"), "HULL 40/40\nSOUND");
	EXPECT_FALSE(can("Hull"));
}

TEST_F(YardTest, PartsAreBoughtBehindTheDrill) {
	game.money = 150;
	shop.open();
	EXPECT_EQ(text("Rig1Key"), "DRILL\nFIRST");
	tap("Rig0Key");
	EXPECT_EQ(game.tier(Dig::Line::DRILL), 1);
	EXPECT_THAT(hear(), Contains("buy"));
	EXPECT_EQ(kept, 1);
	EXPECT_EQ(text("Rig0Key"), "UPGRADE\n$320");
	EXPECT_FALSE(can("Rig0Key"));
	EXPECT_EQ(text("Rig1Key"), "UPGRADE\n$60");
	EXPECT_FALSE(can("Rig1Key")) << "$50 are left";
	game.tiers.fill(9);
	shop.refresh();
	EXPECT_EQ(text("Rig7Key"), "MAXED");
	EXPECT_TRUE(reads("Nothing better exists. The yard checked twice."));
}

TEST_F(YardTest, ADragThatBeginsOnAKeyScrollsAndBuysNothing) {
	game.money = 1000;
	shop.open();
	run(0.5);
	const Vec2 at = part("Rig0Key").page_rect().center();
	Touches::deliver(tree, {.phase = Touch::PRESS, .position = at});
	for (int i = 1; i <= 10; ++i) {
		Touches::deliver(tree, {.phase = Touch::MOVE, .position = at - Vec2(0, 12 * i)});
		run(1 / 60.0);
	}
	Touches::deliver(tree, {.phase = Touch::LIFT, .position = at - Vec2(0, 120)});
	EXPECT_EQ(game.money, 1000);
	EXPECT_LT(part("Rig0Key").page_rect().center().y, at.y - 80);
}

// ---- Museum, geodes, garage, marks

TEST_F(YardTest, TheMuseumShowsWhatWasFoundAndHidesTheRest) {
	game.relics[1] = 1;
	shop.open();
	shop.select_tab(DigShop::FINDS);
	EXPECT_EQ(text("Relic1"), "Rubber Duck");
	EXPECT_EQ(text("Relic0"), "?");
	EXPECT_TRUE(reads("1/5  WHOLE PAYS $400"));
	tap("Relic0");
	EXPECT_TRUE(reads("Not found yet. Somewhere around 6 m down.\n\nLOST PROPERTY: 1 OF 5. The whole set pays $400."));
	tap("SheetKey");
	EXPECT_FALSE(part("Sheet").visible());
	tap("Relic1");
	EXPECT_TRUE(reads("RUBBER DUCK"));
	shop.back();
	game.world->value_mult = 2.5;  // a later claim's
	shop.refresh();
	EXPECT_TRUE(reads("1/5  WHOLE PAYS $1,000"));
	std::fill_n(game.relics.begin(), Dig::SET_SIZE, 1);
	game.sets_paid[0] = 1;
	shop.refresh();
	EXPECT_TRUE(reads("5/5  PAID"));
}

TEST_F(YardTest, GeodesAreSavedAsSoonAsTheyCrackAndLeadToTheNext) {
	game.geodes = 3;
	shop.open();
	tap("CRACK");
	EXPECT_EQ(kept, 1);
	for (const char* next : {"CRACK ANOTHER (2)", "CRACK ANOTHER (1)", "NICE"}) {
		EXPECT_FALSE(can("SheetKey")) << "it shakes";
		run(0.5);
		EXPECT_EQ(text("SheetKey"), next);
		tap("SheetKey");
	}
	EXPECT_EQ(game.geodes, 0);
	EXPECT_FALSE(part("Sheet").visible());
	EXPECT_FALSE(part("Geodes").visible());
}

TEST_F(YardTest, TheGarageLetsNobodyWearWhatIsNotOpen) {
	shop.open();
	shop.select_tab(DigShop::GARAGE);
	hear();
	tap("Paint2");
	EXPECT_EQ(game.look.paint, 0);
	EXPECT_THAT(hear(), ElementsAre("deny"));
	tap("Horn1");
	EXPECT_EQ(game.look.horn, 0);
	EXPECT_THAT(hear(), ElementsAre("horn1")) << "but anybody may hear a horn";
	EXPECT_EQ(text("Horn1Key"), "BUY $2,000");
	game.money = 2000;
	shop.refresh();
	tap("Horn1Key");
	EXPECT_EQ(game.look.horn, 1);
	EXPECT_EQ(text("Horn1Key"), "FITTED");
	EXPECT_EQ(text("Horn0Key"), "FIT");
}

TEST_F(YardTest, MarksCostDeeds) {
	game.deeds = 3;
	shop.open();
	shop.select_tab(DigShop::MARKS);
	EXPECT_EQ(text("Marks1Key"), "NEED\n4 DEEDS");
	tap("Marks0Key");
	EXPECT_TRUE(game.has_mark(DigGame::PACKER));
	EXPECT_TRUE(reads("DEEDS ON HAND  0"));
	EXPECT_EQ(text("Marks0Key"), "FITTED");
}

// ---- Claims and the Survey

TEST_F(YardTest, AFinishedClaimIsToldOnceAndLeadsToThreeOthers) {
	finish_claim(99'999);
	shop.open();
	EXPECT_TRUE(part("Ending").visible());
	EXPECT_TRUE(reads("TRADE IT IN  ·  0 DEEDS YET"));
	tap("TO THE SHOP");
	shop.open();
	EXPECT_FALSE(part("Ending").visible());
	tap("KEEP THE RIG\nSTART CLAIM 2");
	EXPECT_TRUE(reads("PICK THE NEXT CLAIM  ·  2"));
	tap("DigClaim1");
	EXPECT_THAT(asked, ElementsAre("claim " + std::to_string(game.claim_offers()[1])));
}

TEST_F(YardTest, TheRigIsTradedOnlyByWhoMeansIt) {
	finish_claim(100'000);
	shop.open();
	tap("TRADE IT IN  ·  1 DEED");
	EXPECT_TRUE(part("Trade").visible());
	tap("TradeIn");
	EXPECT_TRUE(part("Claims").visible());
	for (const char* card : {"Claims", "Trade", "Ending"}) {
		EXPECT_TRUE(part(card).visible());
		EXPECT_TRUE(shop.back()) << "closes one after the other";
		EXPECT_FALSE(part(card).visible());
	}
	EXPECT_FALSE(shop.back());
	tap("TRADE IT IN\n1 DEED");
	tap("TradeIn");
	tap("DigClaim0");
	EXPECT_THAT(asked, ElementsAre("trade " + std::to_string(game.claim_offers()[0])));
}

TEST_F(YardTest, TheSurveySignSaysWhetherTodayCounts) {
	shop.open();
	EXPECT_TRUE(reads("NO RUSH TODAY"));
	tap("SurveySign");
	EXPECT_TRUE(reads("TODAY'S SURVEY: NOT DUG YET"));
	tap("NOT NOW");
	game.set_day("2026-03-12");
	save.record_survey("2026-03-12", 1500);
	shop.refresh();
	EXPECT_EQ(text("SurveySign"), "SURVEY $1,500\nPRACTICE");
	tap("SurveySign");
	EXPECT_TRUE(reads("TODAY'S TAKE: $1,500"));
	tap("PRACTICE THE STRIP");
	EXPECT_THAT(asked, ElementsAre("lease"));
}

TEST_F(YardTest, BackLeadsToTheFirstTabAndThenOut) {
	shop.open();
	shop.select_tab(DigShop::JOBS);
	EXPECT_TRUE(shop.back());
	EXPECT_EQ(shop.tab(), DigShop::RIG);
	EXPECT_FALSE(shop.back());
}

// Everything that the page can show at once, on a phone of that height.
static void expect_room(double height) {
	SCOPED_TRACE(height);
	Page::set_height(height);
	struct Full : YardTest {
		void TestBody() override {}
		std::vector<std::string> problems() {
			std::vector<std::string> all = Inspect::problems(tree);
			std::erase_if(all, [](const std::string& line) { return line.ends_with("lies partly under DigShop/Column/YardList/More/TouchButton"); });
			return all;
		}
	} yard;
	yard.finish_claim(1'234'567);
	yard.game.gadgets.fill(1);
	yard.game.beacon = {12, 480};
	yard.game.geodes = 2;
	yard.game.twist = 4;
	yard.game.trip_shaves = 3;
	for (int i = 1; i < 19; ++i) yard.game.cargo[i] = 1;
	yard.shop.set_house("Deepest in the house, for now. Nobody else has dug.");
	YardSale sale = YardSale::of(yard.game);
	for (int i = 0; i < 3; ++i) sale.jobs += std::string(i ? "\n" : "") + "JOB DONE  +$12,075  ·  Bring up 18 rose quartz in one trip";
	yard.shop.open(sale);
	yard.run(3);
	EXPECT_THAT(yard.problems(), IsEmpty());
	yard.shop.back();
	for (int tab = 0; tab < 7; ++tab) {
		yard.shop.select_tab(tab);
		yard.run(0.5);
		EXPECT_THAT(yard.problems(), IsEmpty()) << tab;
	}
}

TEST(Yard, HasRoomForAllOfItOnAnyPhone) {
	for (double height : {1798, 1920, 2400}) expect_room(height);
}
