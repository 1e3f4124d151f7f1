#include "src/jar/rules/jar_table.h"

#include "engine/base/constants.h"
#include "engine/base/json.h"
#include "src/jar/rules/jar_ladder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr double TICK = 1.0 / 60, FLOOR = 1800;

// A jar with everything it tells, one line each.
struct Jar {
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	std::vector<std::string> told;

	explicit Jar(uint64_t seed = 7) {
		table.rng.set_seed(seed);
		table.reset();
		table.dropped.connect([this](int tier) { tell("dropped", tier); });
		table.merged.connect([this](int tier, const Vec2&, int64_t points) { tell("merged", tier, points); });
		table.released.connect([this](const Vec2&, int64_t points) { tell("released", points); });
		table.chain_step.connect([this](int step, int multiplier) { tell("chain", step, multiplier); });
		table.landed.connect([this](JarToken& token, double, bool on_glass) { tell(on_glass ? "clink" : "thud", token.tier); });
		table.rattled.connect([this](int left) { tell("rattled", left); });
		table.rattles_changed.connect([this](int left) { tell("rattles", left); });
		table.slumping.connect([this] { tell("slumping"); });
		table.ended.connect([this] { tell("ended"); });
	}
	template <class... Figures>
	void tell(std::string what, Figures... figures) {
		((what += " " + std::to_string(figures)), ...);
		told.push_back(what);
	}
	std::vector<std::string> take_told() { return std::exchange(told, {}); }

	void ticks(int count) {
		for (int i = 0; i < count; ++i) tree.step(TICK);
	}
	// Two alike that touch, off the floor, each pair in a column of its own.
	void pair(int tier, double x, double y = 1000) {
		table.place(tier, {x, y});
		table.place(tier, {x, y + 2 * JarLadder::radius(tier)});
	}
	std::vector<int> tiers() const {
		std::vector<int> tiers;
		for (const auto& token : table.tokens()) tiers.push_back(token->tier);
		return tiers;
	}
	std::string state() const { return Json::print(table.snapshot()); }
};

}  // namespace

// What public boards compare: exactly these, and no others.
TEST(JarRules, ConstantsAreThoseThatScoresWereMadeUnder) {
	const Map table = {
		{"W", 920.0}, {"LINE_Y", 500.0}, {"HANG_Y", 150.0}, {"HAND_WEIGHTS", List{5, 5, 4, 3, 2}}, {"COOLDOWN", 0.5}, {"GRACE", 1.0},
		{"OVER_AFTER", 2.0}, {"TOUCH", 3.0}, {"MAX_BODIES", 60}, {"WALL", 240.0}, {"CHAIN_WINDOW", 0.5}, {"CHAIN_CAP", 5}, {"RATTLES_START", 3},
		{"RATTLE_EARN_TIER", 6}, {"RATTLE_MAX", 5}, {"RATTLE_LIFT", 600.0}, {"RATTLE_SIDE", 260.0}, {"RATTLE_GRACE", 1.5}, {"RATTLE_GAP", 1.0},
		{"DANGER_BAND", 240.0}, {"SLUMP", 0.8}, {"LAND_JOLT", 120.0}, {"LAND_GIVE_UP", 3.0}};
	EXPECT_EQ(Json::print(Constants::of("jar/jar_table")), Json::print(table));
	EXPECT_EQ(Json::print(Constants::of("jar/jar_token")), R"({"GRAVITY_SCALE":2.2})");
	EXPECT_EQ(Json::print(Constants::of("jar/jar_ladder")),
	          R"({"COUNT":11,"RELEASE_POINTS":300,"STEPS":[{"id":"honeybee","r":46},{"id":"hummingbird","r":60},{"id":"cardinal","r":77},)"
	          R"({"id":"hedgehog","r":96},{"id":"tabby","r":118},{"id":"fox","r":142},{"id":"corgi","r":168},{"id":"capybara","r":197},)"
	          R"({"id":"sea_turtle","r":228},{"id":"bison","r":262},{"id":"narwhal","r":298}],"TOP":10})");
	EXPECT_EQ(JarLadder::title(5), "Red Fox");
	EXPECT_EQ(JarLadder::title(99), "Narwhal");
}

// ---- Drops

TEST(JarTable, ADropTakesTheHandAndWaits) {
	Jar jar;
	const int first = jar.table.held, second = jar.table.next;
	EXPECT_TRUE(jar.table.drop(-50));
	EXPECT_FLOAT_EQ(jar.table.tokens()[0]->position().x, JarLadder::radius(first) + 1);
	EXPECT_EQ(jar.table.held, second);
	EXPECT_EQ(jar.table.units_in, JarLadder::units(first));
	EXPECT_FALSE(jar.table.drop(400));
	jar.ticks(29);
	EXPECT_FALSE(jar.table.can_drop());
	jar.ticks(2);
	EXPECT_TRUE(jar.table.can_drop());
}

TEST(JarTable, ASeedDealsTheSameHandsWhateverIsDone) {
	const auto deal = [](bool rattles) {
		Jar jar(20260101);
		std::vector<int> hands;
		for (int i = 0; i < 40; ++i) {
			hands.push_back(jar.table.held);
			if (rattles) jar.table.rattle();
			jar.table.drop(rattles ? 100 + 20 * i : 800 - 17 * i);
			jar.ticks(31);
		}
		return hands;
	};
	const std::vector<int> hands = deal(false);
	EXPECT_EQ(hands, deal(true));
	EXPECT_EQ(*std::ranges::max_element(hands), 4);
}

TEST(JarTable, RestPointIsWhereAFallingBeastFirstTouches) {
	Jar jar;
	EXPECT_EQ(jar.table.rest_point(0, 0), Vec2(47, FLOOR - 46));
	jar.table.place(3, {460, FLOOR - 96});
	EXPECT_NEAR(jar.table.rest_point(3, 460).y, FLOOR - 3 * 96, 0.01);
	EXPECT_EQ(jar.table.rest_point(3, 700), Vec2(700, FLOOR - 96));
	jar.table.place(10, {460, 400});
	EXPECT_EQ(jar.table.rest_point(0, 460), Vec2(460, JarTable::HANG_Y));
	jar.table.drop(100);
	EXPECT_LT(jar.table.rest_point(0, 100).y, 400);
	EXPECT_GT(jar.table.rest_point(0, 100, false).y, 1500) << "past one that still falls";
}

TEST(JarTable, LandingsTellWhatWasHit) {
	Jar jar;
	jar.table.held = 3;
	jar.table.drop(200);
	double speed = 0;
	jar.table.landed.connect([&](JarToken&, double hit) { speed = hit; });
	jar.ticks(90);
	EXPECT_EQ(jar.take_told(), (std::vector<std::string>{"dropped 3", "clink 3"}));
	EXPECT_NEAR(speed, std::sqrt(2 * 980 * 2.2 * (FLOOR - 96 - 150)), 200);
	jar.table.held = 2;
	jar.table.drop(200);
	jar.ticks(90);
	EXPECT_THAT(jar.take_told(), ElementsAre("dropped 2", "thud 2"));
}

// ---- Merges

TEST(JarTable, TheOldestPairFirstAndOnceATick) {
	Jar jar;
	for (double x : {200.0, 292.0, 246.0}) jar.table.place(0, {x, 1000});
	jar.ticks(1);
	EXPECT_THAT(jar.tiers(), ElementsAre(0, 1));
	EXPECT_THAT(jar.take_told(), ElementsAre("merged 1 2"));
	EXPECT_EQ(jar.table.units_inside(), 3);
}

TEST(JarTable, PairsInOneTickMakeAChain) {
	Jar jar;
	for (int i = 0; i < 6; ++i) jar.pair(0, 60 + 150 * i);
	jar.ticks(1);
	EXPECT_THAT(jar.take_told(), ElementsAre("merged 1 2", "merged 1 4", "chain 2 2", "merged 1 6", "chain 3 3", "merged 1 8", "chain 4 4", "merged 1 10",
	                                         "chain 5 5", "merged 1 10", "chain 6 5"));
	EXPECT_EQ(jar.table.score, 40);
	EXPECT_EQ(jar.table.best_chain, 6);
}

TEST(JarTable, AChainLivesHalfASecond) {
	for (auto [ticks, chain] : {std::pair(30, 2), {31, 1}}) {
		Jar jar;
		jar.pair(0, 100);
		jar.ticks(ticks);
		EXPECT_EQ(jar.table.chain, 1) << ticks;
		jar.pair(2, 700);
		jar.ticks(1);
		EXPECT_EQ(jar.table.chain, chain) << ticks;
		jar.ticks(31);
		EXPECT_EQ(jar.table.chain, 0);
	}
}

TEST(JarTable, TwoNarwhalsGoHome) {
	Jar jar;
	jar.pair(10, 460, 900);
	jar.ticks(1);
	EXPECT_THAT(jar.take_told(), ElementsAre("released 300"));
	EXPECT_THAT(jar.tiers(), IsEmpty());
	EXPECT_EQ(jar.table.units_out, 2048);
	EXPECT_EQ(jar.table.rattles, JarTable::RATTLES_START);
}

TEST(JarTable, BigOnesEarnARattleUpToFive) {
	for (auto [had, left] : {std::pair(4, 5), {5, 5}}) {
		Jar jar;
		jar.table.rattles = had;
		jar.pair(5, 460);
		jar.ticks(1);
		EXPECT_EQ(jar.table.rattles, left);
		EXPECT_EQ(jar.told.size(), had == 4 ? 2u : 1u);
	}
}

// ---- Rattles

TEST(JarTable, ARattleLiftsAllAndRestsTheLine) {
	Jar jar;
	jar.table.place(4, {200, FLOOR - 118});
	jar.table.place(10, {600, FLOOR - 298});
	jar.table.place(9, {600, FLOOR - 596 - 262});
	jar.table.place(8, {600, FLOOR - 596 - 524 - 228});
	jar.ticks(70);
	EXPECT_GT(jar.table.warn, 0);
	EXPECT_TRUE(jar.table.rattle());
	EXPECT_FALSE(jar.table.rattle());
	jar.ticks(1);
	EXPECT_THAT(jar.take_told(), ElementsAre("rattled 2", "rattles 2"));
	for (const auto& token : jar.table.tokens()) EXPECT_LT(token->velocity().y, -100);
	EXPECT_FALSE(jar.table.rattle());
	for (int i = 0; i < 88; ++i) {
		jar.ticks(1);
		EXPECT_EQ(jar.table.warn, 0);
		EXPECT_LE(jar.table.danger, 0.5);
	}
	EXPECT_TRUE(jar.table.rattle());
	jar.table.rattles = 0;
	jar.ticks(120);
	EXPECT_FALSE(jar.table.rattle());
}

// ---- The end

// A column that reaches over the line: who fell there has a second, who was made there has none.
TEST(JarTable, TwoSecondsOverTheLineEndTheGame) {
	for (auto [grown_up, ticks] : {std::pair(false, 179), {true, 120}}) {
		Jar jar;
		jar.table.place(10, {460, FLOOR - 298});
		jar.table.place(9, {460, FLOOR - 596 - 262});
		jar.table.place(8, {460, FLOOR - 596 - 524 - 228 + 10});
		jar.table.tokens()[2]->set_frozen(true);
		if (grown_up) jar.table.tokens()[2]->age = JarTable::GRACE;
		jar.ticks(ticks - 2);
		EXPECT_FALSE(jar.table.over);
		EXPECT_GT(jar.table.danger, 0.95);
		jar.ticks(4);
		EXPECT_TRUE(jar.table.over);
		EXPECT_FALSE(jar.table.full);
		EXPECT_FALSE(jar.table.rattle());
		EXPECT_FALSE(jar.table.drop(100));
		jar.ticks(44);
		EXPECT_FALSE(jar.table.is_finished());
		jar.ticks(6);
		EXPECT_THAT(jar.take_told(), ElementsAre("slumping", "ended"));
		EXPECT_TRUE(jar.table.tokens()[0]->frozen());
	}
}

TEST(JarTable, NothingMoreFitsIntoAFullJar) {
	Jar jar;
	for (int i = 0; i < JarTable::MAX_BODIES; ++i) jar.table.place(i % 2, {60 + i % 8 * 110, 700 + i / 8 * 130});
	EXPECT_FALSE(jar.table.drop(400));
	EXPECT_TRUE(jar.table.full);
	jar.table.finish();
	jar.table.finish();
	EXPECT_THAT(jar.take_told(), ElementsAre("slumping", "ended"));
	jar.table.reset();
	EXPECT_FALSE(jar.table.over);
	EXPECT_THAT(jar.tiers(), IsEmpty());
	EXPECT_TRUE(jar.table.drop(400));
}

// ---- The same game again

namespace {

// Drops and rattles by the tick, so that frames make no difference.
class Player : public Node {
public:
	JarTable* table = nullptr;

protected:
	void tick(double) override {
		if (table->ticks % 40 == 0) table->drop(20 + table->ticks * 37 % 880);
		if (table->ticks % 700 == 699) table->rattle();
	}
};

struct Game {
	Tree tree;
	Player& player = tree.root().make<Player>();
	JarTable& table = tree.root().make<JarTable>();

	Game() { player.table = &table; }
	std::string play(double frame) {
		table.rng.set_seed(99);
		table.reset();
		while (table.ticks < 2400 && !table.over) tree.step(frame);
		while (table.ticks % 240) tree.step(TICK);
		return Json::print(table.snapshot());
	}
};

}  // namespace

TEST(JarTable, EqualSeedsAndDropsGiveEqualJarsAtAnyFrameRate) {
	Game game;
	const std::string jar = game.play(TICK);
	EXPECT_GT(game.table.merges, 20);
	EXPECT_EQ(game.play(TICK), jar);  // in a jar that was used before
	EXPECT_EQ(Game().play(1 / 144.0), jar);
	EXPECT_EQ(Game().play(1 / 15.0), jar);
}

TEST(JarTable, StandsStillWhileItIsHeld) {
	Jar jar;
	jar.table.drop(400);
	jar.ticks(20);
	const std::string before = jar.state();
	jar.table.set_held(true);
	jar.ticks(100);
	EXPECT_EQ(jar.state(), before);
}

// ---- Kept and taken back

TEST(JarTable, AGameComesBackFromItsFile) {
	Jar jar;
	for (int i = 0; i < 25; ++i) {
		jar.table.drop(40 + i * 333 % 840);
		jar.ticks(35);
	}
	jar.table.rattle();
	jar.ticks(10);
	jar.table.drop(300);
	jar.ticks(5);
	const std::string file = jar.state();
	Jar other(1);
	ASSERT_TRUE(other.table.restore(*Json::parse(file)));
	const Map again = other.table.snapshot();
	const Value before = *Json::parse(file);
	ASSERT_EQ(again["tokens"].list().size(), before["tokens"].list().size());
	for (const auto& [key, value] : before.map()) {
		if (key.text() != "tokens") {
			EXPECT_EQ(Json::print(again[key]), Json::print(value)) << key.text();
		}
	}
	for (size_t i = 0; i < before["tokens"].list().size(); ++i)
		for (const auto& [key, value] : before["tokens"].list()[i].map())
			EXPECT_NEAR(again["tokens"].list()[i][key].real(), value.real(), 1e-3) << key.text();
	EXPECT_TRUE(other.table.tokens().back()->falling);
	for (int i = 0; i < 10; ++i) {
		EXPECT_EQ(other.table.next, jar.table.next);
		for (Jar* one : {&jar, &other}) {
			one->ticks(31);
			one->table.drop(400);
		}
	}
}

// Fast hands and rattles throw beasts far above the jar.
TEST(JarTable, ABeastInTheAirComesBackToo) {
	Jar jar;
	jar.table.drop(400);
	jar.table.place(2, {400, -800});
	Jar other;
	ASSERT_TRUE(other.table.restore(jar.table.snapshot()));
	EXPECT_EQ(other.table.tokens().back()->position(), Vec2(400, -800));
}

TEST(JarTable, AGameNeverComesBackIntoAShallowerJar) {
	Jar jar;
	jar.table.place(2, {400, FLOOR - JarLadder::radius(2)});
	for (const auto& [here, then] : {std::pair(1300.0, FLOOR), {1900, 1900}}) {
		Jar other;
		other.table.setup(here);
		ASSERT_TRUE(other.table.restore(jar.table.snapshot()));
		EXPECT_EQ(other.table.height, then);
		EXPECT_NEAR(other.table.tokens().front()->position().y, then - JarLadder::radius(2), 0.01) << "on the floor";
	}
}

TEST(JarTable, WhatIsNoGameIsRefusedWhole) {
	Jar jar;
	jar.table.place(2, {400, 900});
	jar.table.drop(100);
	const Map good = jar.table.snapshot();
	const auto with = [&](const char* key, Value value) {
		Map record = good;
		record.set(key, std::move(value));
		return record;
	};
	const auto with_token = [&](const char* key, Value value) {
		Map record = good;
		record.at("tokens").as<List>()->at(1).as<Map>()->set(key, std::move(value));
		return record;
	};
	const Map bad[] = {
		with("tokens", Map()), with("tokens", List(61, good["tokens"].list()[0])), with("tokens", List{5}), with("over", true), with("seed", 42),
		with("state", "4x"), with("seed", ""), with("rattles", 6), with("held", 5), with("held", "1"), with("score", -1), with("score", INFINITY),
		with("biggest", 1.5), with("biggest", 11), with("cooldown", NAN), with("since_merge", Value()), with_token("x", 921), with_token("y", -4001),
		with("height", 2001),
		with_token("vx", INFINITY), with_token("r", NAN), with_token("tier", 11), with_token("tier", 2.5), with_token("tier", "2"), with_token("age", -1)};
	const std::string before = jar.state();
	for (const Map& record : bad) EXPECT_FALSE(jar.table.restore(record)) << Json::print(record);
	EXPECT_FALSE(jar.table.restore(Value()));
	EXPECT_EQ(jar.state(), before);
	EXPECT_TRUE(jar.table.restore(good));
	EXPECT_TRUE(jar.table.restore(with("biggest", Value())));
	EXPECT_EQ(jar.table.biggest, -1);
}
