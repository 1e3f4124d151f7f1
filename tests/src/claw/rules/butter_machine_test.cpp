#include "src/claw/rules/butter_machine.h"

#include "engine/base/constants.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/tree/tree.h"
#include "src/claw/rules/butter_bot.h"
#include "src/prizes/prizes.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using Machine = ButterMachine;

namespace {

constexpr double TICK = 1.0 / 60;

// A machine with everything it tells, one line each.
struct Case {
	Tree tree;
	Machine& machine = tree.root().make<Machine>();
	std::vector<std::string> told;

	Case() {
		const auto tell = [this](const char* what) { return [this, what](auto... figures) { told.push_back(((what + std::string()) + ... + (" " + Text::of(figures)))); }; };
		machine.ready_to_aim.connect(tell("ready"));
		machine.dropped.connect(tell("dropped"));
		machine.touched_down.connect(tell("down"));
		machine.closed.connect(tell("closed"));
		machine.slipped.connect([=](Id id) { tell("slipped")(id.text()); });
		machine.won.connect([=](Id id) { tell("won")(id.text()); });
		machine.try_over.connect(tell("try"));
		machine.run_over.connect(tell("run"));
		machine.motor.connect([=](bool on) { tell("motor")(int(on)); });
	}
	void seconds(double time) {
		for (int i = static_cast<int>(std::lround(time / TICK)); i > 0; --i) tree.step(TICK);
	}
	void until(Machine::State state) {
		for (int i = 0; machine.state != state && i < 60 * 60; ++i) tree.step(TICK);
		ASSERT_EQ(machine.state, state);
	}
	ButterPlush& put(Id id, const Vec3& at, double size = 1) {
		auto made = machine.make_plush(id, size);
		made->set_position(at);
		return machine.put(std::move(made));
	}
	// An aim over a floor with nothing on it.
	void empty_case() {
		machine.new_run();
		Map snapshot = machine.snapshot();
		snapshot.set("queue", List());
		ASSERT_TRUE(machine.restore(snapshot));
		until(Machine::AIM);
		told.clear();
	}
};

}  // namespace

// What public boards compare: exactly these, and no others.
TEST(ButterRules, ConstantsAreThoseThatScoresWereMadeUnder) {
	EXPECT_EQ(Constants::of("vuzaredadarod/butter_machine").size(), 48u);
	const Map claw = {{"LAYER", 4}, {"HINGE_R", 0.2}, {"ARM", 0.62}, {"TIP", 0.36}, {"BEND", radians(64)}, {"THICK", 0.055}, {"OPEN", radians(54)},
	                  {"CLOSE_RANGE", radians(42)}, {"SPLAY", radians(30)}, {"HEAD_R", 0.27}, {"HEAD_H", 0.44}, {"PRONG_MASS", 0.35}, {"STIFF", 26.0},
	                  {"DAMP", 2.2}, {"HANG_TORQUE", 6.0}, {"GRIP_TORQUE", 8.0}};
	EXPECT_EQ(Constants::of("vuzaredadarod/butter_claw"), claw);
	EXPECT_EQ(Constants::of("vuzaredadarod/butter_plush"), (Map{{"LAYER", 2}, {"FRICTION", 0.95}, {"MASS", 1.0}}));
}

// ---- The heap

TEST(ButterHeap, RareKindsComeFirstAndTheChaseOnce) {
	Machine machine;
	machine.chase = "owl";
	const std::vector<Id> list = machine.refill_list();
	ASSERT_EQ(list.size(), 38u);
	EXPECT_EQ(list[0], Id("owl"));
	EXPECT_EQ(std::set<Id>(list.begin(), list.begin() + 22).size(), 22u);
	EXPECT_EQ(std::set<Id>(list.begin() + 22, list.end()).size(), 16u);
	EXPECT_EQ(std::ranges::count(list, Id("owl")), 1);
}

TEST(ButterHeap, LiesStillWithinTheCaseWhenTheAimBegins) {
	for (uint64_t seed : {1, 2, 3}) {
		Case game;
		game.machine.rng.set_seed(seed);
		game.machine.chase = "owl";
		game.machine.new_run();
		const List order = game.machine.snapshot()["queue"].list();
		EXPECT_GE(std::ranges::find(order, Value("owl"), [](const Value& id) { return Value(id.text()); }) - order.begin(), 18);
		game.until(Machine::AIM);
		ASSERT_EQ(std::ranges::count(game.machine.plush(), false, &ButterPlush::won), 38);
		EXPECT_EQ(game.machine.awake(), 0);
		EXPECT_THAT(game.machine.refill_list(), IsEmpty());
		EXPECT_EQ(game.machine.prizes, 0);
		for (const ButterPlush* plush : game.machine.plush()) {
			const Vec3& at = plush->position();
			EXPECT_TRUE(plush->won || (std::abs(at.x) < Machine::X_HALF && std::abs(at.z) < Machine::Z_HALF && at.y > 0 && at.y < Machine::HUB_TOP)) << plush->id.text();
		}
	}
}

// However hard the claw comes down, nothing shoots out of the heap.
TEST(ButterHeap, GivesWaySoftlyUnderTheClaw) {
	Case game;
	game.machine.rng.set_seed(1);
	game.machine.new_run();
	game.until(Machine::AIM);
	while (!game.machine.steer_toward({1.9, -0.5})) game.seconds(TICK);
	ASSERT_TRUE(game.machine.drop());
	std::map<const ButterPlush*, Vec3> before;
	for (const ButterPlush* plush : game.machine.plush()) before[plush] = plush->position();
	game.until(Machine::LIFT);
	for (const ButterPlush* plush : game.machine.plush()) {
		const Vec3 way = plush->position() - before.at(plush);
		EXPECT_LT(std::hypot(way.x, way.z), 1) << plush->id.text();
	}
}

TEST(ButterPlush, WeighsBySizeWithinLimits) {
	struct Row {
		const char* id;
		double size, got, mass;
	};
	for (const Row& row : {Row{"fox", 0.83, 0.85, 0.6418}, {"fox", 1, 1, 1.045}, {"cardinal", 0.5, 0.7, 0.6}, {"bison", 2, 1.3, 1.9}}) {
		const ButterPlush plush(row.id, row.size, AlbumSets::NONE);
		EXPECT_DOUBLE_EQ(plush.size, row.got);
		EXPECT_NEAR(plush.mass(), row.mass, 1e-4) << row.id;
	}
}

// ---- The claw

TEST(ButterClaw, ProngsCloseByTorqueAndParkStill) {
	Case game;
	ButterClaw& claw = game.machine.claw;
	for (int i = 0; i < 3; ++i) EXPECT_NEAR(claw.angle(i), 0, 1e-5);
	EXPECT_GT(claw.tip_of(0).z, claw.hub().z) << "the first one points to the player";
	claw.close();
	game.seconds(1);
	for (int i = 0; i < 3; ++i) EXPECT_NEAR(claw.angle(i), -ButterClaw::CLOSE_RANGE, 0.1);
	EXPECT_GT(claw.closure(), 0.9);
	claw.park(true);
	const Vec3 tip = claw.tip_of(1);
	game.seconds(0.5);
	EXPECT_EQ(claw.tip_of(1), tip);
	claw.open();
	game.seconds(1);
	EXPECT_LT(claw.closure(), 0.3);
}

// There is no chance in a grip: the same plush comes along from its middle, and stays where it is beside the prongs.
TEST(ButterClaw, CarriesWhatItHoldsAndNothingElse) {
	for (auto [beside, comes] : {std::pair(0.0, true), {0.1, true}, {1.3, false}}) {
		Case game;
		game.empty_case();
		game.put("hedgehog", {0.8, 0.33, -0.4});
		while (!game.machine.steer_toward({0.8 + beside, -0.4})) game.seconds(TICK);
		ASSERT_TRUE(game.machine.drop());
		game.until(Machine::AIM);
		EXPECT_EQ(game.machine.prizes, comes) << beside;
	}
}

// Also when its middle lay beside them as they closed, so that it isn't among those caught.
TEST(ButterClaw, CarriesWhatItHoldsByItsEdge) {
	for (const char* id : {"hedgehog", "fox", "bison", "owl"}) {
		Case game;
		game.empty_case();
		game.put(id, {0.8, 0.4, -0.4});
		while (!game.machine.steer_toward({0.8, -0.4})) game.seconds(TICK);
		ASSERT_TRUE(game.machine.drop());
		game.until(Machine::LIFT);
		Map snapshot = game.machine.snapshot();
		snapshot.set("held", List());
		ASSERT_TRUE(game.machine.restore(snapshot));
		game.until(Machine::AIM);
		EXPECT_EQ(game.machine.prizes, 1) << id;
	}
}

// ---- A try

TEST(ButterMachine, TellsATryInOrder) {
	Case game;
	game.empty_case();
	EXPECT_TRUE(game.machine.drop());
	EXPECT_FALSE(game.machine.drop());
	EXPECT_EQ(game.machine.tries, 4);
	game.until(Machine::AIM);
	EXPECT_THAT(game.told, ElementsAre("motor 1", "dropped", "motor 0", "down", "closed 0", "motor 1", "motor 0", "try 0", "ready"));
	game.told.clear();
	game.seconds(20.1);
	EXPECT_EQ(game.machine.state, Machine::DROP) << "the clock drops it";
	for (game.machine.tries = 0; game.machine.in_run;) game.seconds(TICK);
	EXPECT_EQ(game.told.back(), "run 0");
}

TEST(ButterMachine, WhateverFallsDownTheChuteIsWon) {
	Case game;
	game.empty_case();
	game.put("fox", {-1.6, 1, 0.9});
	game.put("owl", {-1.5, 2, 0.8});
	game.seconds(2);
	EXPECT_THAT(game.told, ElementsAre("won fox", "won owl"));
	EXPECT_EQ(game.machine.prizes, 2);
	EXPECT_THAT(game.machine.plush(), IsEmpty());
}

TEST(ButterMachine, WhatFallsInWhileTheHeapIsLaidIsReplaced) {
	Case game;
	game.machine.new_run();
	game.put("fox", {-1.6, 0.5, 0.9});
	game.until(Machine::AIM);
	EXPECT_EQ(game.machine.prizes, 0);
	EXPECT_EQ(std::ranges::count(game.told, "won fox"), 0);
}

TEST(ButterMachine, AHeldMachineStandsStillAndSilent) {
	Case game;
	game.empty_case();
	game.machine.drop();
	game.told.clear();
	game.machine.set_held(true);
	const Map before = game.machine.snapshot();
	game.seconds(1);
	EXPECT_EQ(game.machine.snapshot(), before);
	game.machine.set_held(false);
	EXPECT_THAT(game.told, ElementsAre("motor 0", "motor 1"));
}

// ---- The resume file

// How hard things press isn't written, so a grip may give way a little earlier or later.
TEST(ButterSnapshot, GoesOnWhereItStood) {
	Case game;
	game.machine.rng.set_seed(0xfedcba9876543211);
	game.machine.new_run();
	ButterBot bot(game.machine);
	while (game.machine.state != Machine::LIFT) bot.step(TICK), game.seconds(TICK);
	const Value written = *Json::parse(Json::print(game.machine.snapshot()));

	Case again;
	ASSERT_TRUE(again.machine.restore(written));
	EXPECT_EQ(again.machine.rng.seed(), 0xfedcba9876543211);
	EXPECT_EQ(again.machine.rng.state(), game.machine.rng.state());
	EXPECT_EQ(again.machine.caught().size(), game.machine.caught().size());
	for (Case* one : {&game, &again}) one->seconds(2 * TICK);
	ASSERT_EQ(again.machine.plush().size(), game.machine.plush().size());
	for (size_t i = 0; i < game.machine.plush().size(); ++i)
		EXPECT_LT(glm::distance(again.machine.plush()[i]->position(), game.machine.plush()[i]->position()), 0.02) << i;
	EXPECT_LT(glm::distance(again.machine.claw.tip_of(0), game.machine.claw.tip_of(0)), 0.02);
}

TEST(ButterSnapshot, ASleepingHeapStaysAsleep) {
	Case game, again;
	game.machine.new_run();
	game.until(Machine::AIM);
	ASSERT_TRUE(again.machine.restore(game.machine.snapshot()));
	again.seconds(0.5);
	EXPECT_EQ(again.machine.awake(), 0);
}

TEST(ButterSnapshot, WhatCantBeOneIsRefusedWhole) {
	Case game;
	game.machine.new_run();
	game.seconds(0.2);
	const Map good = game.machine.snapshot();
	const auto with_plush = [&](const char* key, const Value& value) {
		List all = good["plush"].list();
		Map one = all[0].map();
		one.set(key, value);
		all[0] = one;
		return Value(all);
	};
	for (const auto& [key, value] : std::vector<std::pair<std::string, Value>>{
			 {"tries", "five"}, {"tries", -1}, {"state", 9}, {"aim_left", 20.5}, {"aim_left", NAN}, {"cable_y", 6}, {"gantry", List{1}},
			 {"hub", List{0, 13, 0}}, {"prongs", List{}}, {"held", List{2.5}}, {"held", List{50}}, {"queue", List{"duck"}}, {"chase", "duck"},
			 {"seed", "many"}, {"running", 1}, {"plush", {}}, {"plush", List(51, good["plush"].list()[0])}, {"plush", with_plush("id", "duck")},
			 {"plush", with_plush("size", 1.6)}, {"plush", with_plush("t", List{0, 0, 0, 0, 0, 0, 1.02})}, {"plush", with_plush("v", List{0, 0})}}) {
		Map bad = good;
		bad.set(key, value);
		EXPECT_FALSE(game.machine.restore(bad)) << key << " " << Json::print(value).substr(0, 40);
	}
	for (const auto& [key, value] : good) {
		Map less = good;
		less.erase(key);
		EXPECT_FALSE(game.machine.restore(less)) << key.text();
	}
	EXPECT_EQ(game.machine.snapshot(), good);
	EXPECT_TRUE(game.machine.restore(good));
}
