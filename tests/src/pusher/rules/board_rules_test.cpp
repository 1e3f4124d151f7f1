#include "src/online/rules/rules_by_hand.h"
#include "src/online/rules/rules_print.h"
#include "src/prizes/things/thing_rules.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run.h"
#include "tests/support/played_table.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <set>

namespace {

struct BoardRules : testing::Test {
	BoardRules() { RulesPrint::add("things", ThingRules::record); }
	~BoardRules() override { RulesPrint::reset(); }
};

// By module and by the words that the table uses: what the game really does.
std::map<std::string, std::map<std::string, double>> live_physics() {
	const PhysicsMaterial &plain = *Coin::plain_physics(), &magnet = *Coin::magnet_physics();
	PlayedTable played;
	Table& table = played.table;
	::Run run(1, nullptr, table.layout);
	Picks& picks = Picks::attach(table, run);
	run.levels["bumpers"] = 1;
	picks.apply();
	const PhysicsMaterial& rubber = *picks.bumpers[0]->material();
	auto bed = [&]() -> const PhysicsMaterial& { return *dynamic_cast<Body&>(*table.find("Bed")).material(); };
	const PhysicsMaterial part = bed();
	table.set_house_rule(HouseRules::STICKY);
	const PhysicsMaterial grip = bed();

	Coin& coin = table.drop_coin(0, Coin::GOLD, true);
	for (int i = 0; i < 300 && coin.landed_tick < 0; ++i) played.run(1 / 60.0);
	played.run(2 / 60.0);
	const double held = coin.angular_damping();
	played.run(Table::MAGNET_HOLD + 0.1);
	return {
		{"coin", {{"_magnet_physics.friction =", magnet.friction}, {"_magnet_physics.rough =", magnet.rough}, {"_magnet_physics.bounce =", magnet.bounce},
	              {"_magnet_physics.absorbent =", magnet.absorbent}, {"_physics.friction =", plain.friction}, {"_physics.bounce =", plain.bounce},
	              {"coin.angular_damp =", Coin::create()->angular_damping()}, {"coin.mass =", Coin::create(Coin::PRIZE, 0)->mass()},
	              {"coin.mass =#2", Coin::create(Coin::BIG)->mass()}}},
		{"table", {{"coin.angular_damp =", held}, {"held.angular_damp =", coin.angular_damping()}, {"grip.friction =", grip.friction},
	               {"grip.rough =", grip.rough}, {"grip.bounce =", grip.bounce}, {"physics.bounce =", part.bounce}}},
		{"run/picks", {{"rubber.friction =", rubber.friction}, {"rubber.bounce =", rubber.bounce}}},
	};
}

}  // namespace

TEST_F(BoardRules, TheMachinesAreOpenAndEachHasItsOwn) {
	std::set<std::string> prints;
	for (const char* machine : {"pusher", "tower", "pegs"}) {
		const std::string print = RulesPrint::of(machine);
		EXPECT_EQ(print.size(), 12u) << machine;
		prints.insert(print);
		RulesPrint::reset();
		EXPECT_EQ(RulesPrint::of(machine), print);
	}
	EXPECT_EQ(prints.size(), 3u);
}

// Boards know of each row what is its own, and no constant that isn't a rule.
TEST_F(BoardRules, TablesStandAsTheyAreWritten) {
	const Map rules = RulesPrint::rules("pusher")["consts"].map();
	const Value& cards = rules["run/upgrades"]["ALL"];
	EXPECT_EQ(cards["s:glass"], Value(Map{{"s:bends", "true"}}));
	EXPECT_EQ(cards["s:combo"], Value(Map{{"s:bends", "false"}, {"s:until", "4"}}));
	const List& sets = rules["run/album_sets"]["FAMILIES"].list();
	EXPECT_FALSE(sets.front().map().has("s:objects"));
	EXPECT_EQ(sets.back()["s:objects"].text(), "true");
	EXPECT_FALSE(rules["run"].map().has("NO_DROP"));
}

// A process of its own lays everything at other places.
TEST_F(BoardRules, AnotherProcessHasTheSame) {
	const std::string line = RulesPrint::line();
	if (std::getenv("TELL_RULES")) {
		std::printf("TOLD %s\n", line.c_str());
		return;
	}
	const std::string self = std::filesystem::read_symlink("/proc/self/exe");
	FILE* other = popen(("TELL_RULES=1 " + self + " --gtest_filter=BoardRules.AnotherProcessHasTheSame").c_str(), "r");
	std::string told;
	for (char piece[4096]; std::fgets(piece, sizeof piece, other);) told += piece;
	pclose(other);
	EXPECT_THAT(told, testing::HasSubstr("TOLD " + line + "\n"));
}

// What is kept by hand for the fingerprint says what the code does.
TEST_F(BoardRules, TheTableOfPhysicsFollowsTheCode) {
	const std::map<std::string, double> WORTH = {{"true", 1}, {"HouseRules.STICKY_FRICTION", HouseRules::STICKY_FRICTION},
	                                             {"Things.mass_of(p_thing)", Things::mass_of(0)},
	                                             {"BIG_MASSifbigelse(SHARD_MASSifshardelse1.0)", Coin::BIG_MASS}};
	// What comes from a part's own friction or from a save has no worth of its own.
	const std::set<std::string> PASSED_ON = {"friction", "float(c.adamp)", "float(c.ldamp)", "float(c.grav)"};
	auto live = live_physics();
	for (const char* module : {"table", "coin", "run/picks"}) {
		for (const auto& [what, set_to] : RulesByHand::INLINE[module].map()) {
			const std::string text = set_to.text();
			if (PASSED_ON.contains(text)) continue;
			ASSERT_TRUE(live[module].contains(what.text())) << module << ": " << what.text();
			EXPECT_NEAR(live[module][what.text()], WORTH.contains(text) ? WORTH.at(text) : std::stod(text), 1e-6) << module << ": " << what.text();
		}
	}
}

TEST_F(BoardRules, TheKeptDefaultsAreThoseOfTheCode) {
	const Map kept = RulesByHand::STATIC_DEFAULTS["run"].map();
	EXPECT_EQ(kept["pay_base"].whole(), ::Run::pay_base);
	EXPECT_EQ(kept["pay_step"].whole(), ::Run::pay_step);
	EXPECT_EQ(kept["quota_curve"], Value(List(::Run::quota_curve.begin(), ::Run::quota_curve.end())));
}
