#include "src/jar/look/jar_life.h"

#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"

#include <gtest/gtest.h>

namespace {

struct Shelf {
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	JarLife& life = tree.root().make<JarLife>(table);

	void run(double seconds) {
		for (int i = 0; i < seconds * 60; ++i) tree.step(1 / 60.0);
	}
	Mood mood(const JarToken& token) const { return life.picture_of(token)->mood(); }
};

}  // namespace

TEST(JarLife, AJarInWhichNothingHappensDozesAndDrawsNothing) {
	Shelf shelf;
	const JarToken& bee = shelf.table.place(0, {200, 1700});
	shelf.run(14);
	EXPECT_TRUE(shelf.life.dozing());
	EXPECT_EQ(shelf.mood(bee), Mood::BLINK);
	const uint64_t asked = Redraw::asked();
	shelf.run(2);
	EXPECT_EQ(Redraw::asked(), asked);
	shelf.life.look_at({600, 150});
	shelf.run(0.3);
	EXPECT_EQ(shelf.mood(bee), Mood::GLANCE);
}

TEST(JarLife, OnlyAMuchBiggerOneSquashes) {
	for (auto [rider, mood] : {std::pair{5, false}, {6, true}}) {
		Shelf shelf;
		const JarToken& hedgehog = shelf.table.place(3, {100, 1700});
		const double lean = JarLadder::radius(rider);
		shelf.table.place(rider, {lean + 1, 1700 - lean - 80});
		bool squashed = false;
		for (int i = 0; i < 40; ++i) {
			shelf.run(0.1);
			squashed = squashed || shelf.mood(hedgehog) == Mood::SQUASHED;
		}
		EXPECT_EQ(squashed, mood) << rider;
	}
}

TEST(JarLife, ANewBeastGrowsAndIsHappy) {
	Shelf shelf;
	const JarToken& fox = shelf.table.place(5, {400, 1650});
	shelf.run(1);
	shelf.life.made(5, fox.position());
	double least = 1, most = 0;
	for (int i = 0; i < 24; ++i) {
		shelf.run(1 / 60.0);
		const double size = shelf.life.picture_of(fox)->scale().x;
		least = std::min(least, size);
		most = std::max(most, size);
	}
	EXPECT_LT(least, 0.7);
	EXPECT_NEAR(most, 1.04, 0.03);
	EXPECT_EQ(shelf.mood(fox), Mood::HAPPY);
	shelf.life.startle(0.8);
	shelf.run(0.1);
	EXPECT_EQ(shelf.mood(fox), Mood::WIDE);
	shelf.life.slump();
	shelf.run(0.7);
	EXPECT_EQ(shelf.mood(fox), Mood::SLUMP);
	EXPECT_NEAR(shelf.life.picture_of(fox)->scale().y, 0.93, 0.001);
}

TEST(JarLife, ThoseWhoBecameOneAreToldOnce) {
	Shelf shelf;
	shelf.table.place(2, {300, 1720});
	shelf.table.place(2, {450, 1720});
	std::vector<JarLife::Gone> pair;
	shelf.table.merged.connect(shelf.life, [&](int tier, const Vec2& at, int64_t) { pair = shelf.life.take_pair(tier - 1, at); });
	shelf.run(2);
	EXPECT_EQ(pair.size(), 2u);
	EXPECT_TRUE(shelf.life.take_pair(2, {375, 1720}).empty());
}
