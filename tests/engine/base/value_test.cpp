/*
 * Covers the dynamic values that the engine passes around: interned ids, values of many kinds, and
 * maps that remember the order of their keys. Ids compare by a shared text, values compare by kind
 * as well as content, and maps use values as keys, so each group of tests leans on the one before.
 * The recurring hazards are threads that make the same id at once, a value assigned from its own
 * inside, and keys that look alike.
 */
#include "engine/base/value.h"

#include <gmock/gmock.h>

#include <thread>

using testing::ElementsAre;

TEST(Id, EqualTextsAreOneIdOnEveryThread) {
	std::vector<Id> made(8);
	std::vector<std::thread> threads;
	// Each thread builds its text at run time, so the equal addresses below cannot come from one
	// literal.
	for (Id& id : made) threads.emplace_back([&id] { id = std::string("a fox, not a ") + "hound"; });
	for (std::thread& thread : threads) thread.join();
	for (const Id& id : made) EXPECT_EQ(&id.text(), &made[0].text());
	EXPECT_EQ(Id(""), Id());
	EXPECT_NE(Id("fox"), Id("hound"));
	EXPECT_LT(Id("fox"), Id("hound"));
	// ant is made after fox and still sorts before it: the order follows the text.
	EXPECT_LT(Id("ant"), Id("fox"));
}

TEST(Value, KindsAreKeptApart) {
	std::vector<Value> all{nullptr == nullptr, 1, 1.0, "1", Id("1"), Value(), List{1}, Map{{1, 1}}, Vec2(1), Vec2i(1), Vec3(1),
	                       std::vector<int32_t>{1}, std::vector<float>{1}, Bytes{1}};
	// Compares every pair, so 1, 1.0, "1" and Id("1") must all differ although they look alike.
	for (size_t a = 0; a < all.size(); ++a)
		for (size_t b = 0; b < all.size(); ++b) EXPECT_EQ(all[a] == all[b], a == b) << a << " " << b;
}

TEST(Value, NumbersServeAsEitherAndOtherKindsGiveTheAnswerOtherwise) {
	EXPECT_EQ(Value(2.9).whole(), 2);
	EXPECT_EQ(Value(-2.9).whole(), -2);
	EXPECT_EQ(Value(1e300).whole(), INT64_MAX);
	// Not-a-number still counts as a number and gives 0; the fallback 7 is for other kinds.
	EXPECT_EQ(Value(std::nan("")).whole(7), 0);
	EXPECT_EQ(Value(3).real(), 3.0);
	EXPECT_EQ(Value("3").whole(7), 7);
	EXPECT_EQ(Value(true).whole(7), 7);
	EXPECT_EQ(Value(1).flag(), false);
	EXPECT_EQ(Value(Id("fox")).text(), "fox");
	EXPECT_EQ(Value(3).text("none"), "none");
	EXPECT_TRUE(Value(3).list().empty());
	EXPECT_TRUE(Value(3)["x"].is_nothing());
}

TEST(Value, TakesAPartOfItself) {
	for (Value part : {Value(5), Value("text that is too long for the place inside"), Value(List{1, 2}), Value(Map{{"b", 3}})}) {
		Value v = Map{{"a", part}};
		// The part belongs to the map that v holds until now, so v must take the new content
		// before it lets the old go.
		v = v["a"];
		EXPECT_EQ(v, part);
		v = List{v};
		v = std::move((*v.as<List>())[0]);
		EXPECT_EQ(v, part);
	}
	Map m{{"inner", Map{{"x", 1}}}};
	m = m["inner"].map();
	EXPECT_EQ(m, (Map{{"x", 1}}));
}

TEST(Map, KeepsTheOrderInWhichKeysCame) {
	Map m{{"b", 1}, {"a", 2}};
	m.set("c", 3);
	// A key set again keeps its place; one erased and set anew goes to the end. Equality ignores
	// the order altogether.
	m.set("b", 4);
	EXPECT_THAT(m, ElementsAre(Map::Entry("b", 4), Map::Entry("a", 2), Map::Entry("c", 3)));
	EXPECT_TRUE(m.erase("b"));
	EXPECT_FALSE(m.erase("b"));
	m.set("b", 5);
	EXPECT_THAT(m, ElementsAre(Map::Entry("a", 2), Map::Entry("c", 3), Map::Entry("b", 5)));
	EXPECT_EQ(m, (Map{{"c", 3}, {"b", 5}, {"a", 2}}));
	EXPECT_NE(m, (Map{{"c", 3}, {"b", 5}, {"a", 1}}));
	EXPECT_NE(m, (Map{{"c", 3}, {"b", 5}, {"d", 2}}));
}

// Small maps are walked, large ones indexed: no caller may notice.
TEST(Map, FindsKeysOfEveryKindAtEverySize) {
	// Seven kinds take turns: 8 gives the text "8", 9 the id "9", and 11 the number 11.5.
	auto key = [](int i) -> Value {
		switch (i % 7) {
		case 0: return i;
		case 1: return std::to_string(i);
		case 2: return Id(std::to_string(i));
		case 3: return Vec2i(i, -i);
		case 4: return i + 0.5;
		case 5: return List{i, "x"};
		default: return Map{{i, 1}, {"x", Vec3(i)}};
		}
	};
	Map m;
	for (int i = 0; i < 200; ++i) {
		m.set(key(i), i);
		// Key 200 is never set, so there is a miss to look for even at full size. A miss gives
		// nothing, which whole(-1) turns into -1.
		for (int j = 0; j < 201; ++j) ASSERT_EQ(m.get(key(j)).whole(-1), j <= i ? j : -1);
	}
	for (int i = 0; i < 200; i += 3) ASSERT_TRUE(m.erase(key(i)));
	// Copied before the clear, so the copy must hold its entries on its own.
	const Map copy = m;
	m.clear();
	for (int i = 0; i < 200; ++i) ASSERT_EQ(copy.get(key(i)).whole(-1), i % 3 ? i : -1);
	EXPECT_FALSE(m.has(key(1)));
	// Both zeros are one key.
	Map zeros;
	for (int i = 1; i < 40; ++i) zeros.set(i + 0.5, i);
	// 0 and -0 are equal but differ in their sign bit, so a lookup that went by raw bits would
	// miss.
	zeros.set(Vec2(0, -0.0f), "zero");
	EXPECT_TRUE(zeros.has(Vec2(-0.0f, 0)));
}
