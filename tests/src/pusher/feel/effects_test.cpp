/*
 * Runs the pusher's short-lived effects in a bare tree and looks at which are visible. The tests
 * start glints, auras, rings and words, change or destroy the coins they belong to, and step the
 * tree, which is when the effects notice. Two more tests keep words within the page and check the
 * line told about a won prize.
 */
#include "src/pusher/feel/effects.h"

#include "engine/geometry/world.h"
#include "engine/tree/tree.h"
#include "src/pusher/feel/prize_reveal.h"

#include <gtest/gtest.h>

namespace {

class EffectsTest : public testing::Test {
protected:
	Tree tree;
	Effects& effects = tree.root().make<Effects>(Vec3(0));
	std::vector<std::unique_ptr<Coin>> coins;

	Coin& coin() { return *coins.emplace_back(Coin::create()); }
	// Hidden children don't count, so this tells what is showing and not how many nodes there are.
	int seen(const std::string& name) const {
		return static_cast<int>(std::ranges::count_if(effects.children(), [&](const auto& child) {
			return child->name() == name && static_cast<Spatial&>(*child).visible();
		}));
	}
};

}  // namespace

TEST_F(EffectsTest, GlintsRideOnTheirCoinsUntilTheyLandOrAreGone) {
	// One more than there is room for: the last is refused and takes no glint from another coin.
	// That coin gets its glint below, once places are free.
	for (int i = 0; i < Effects::GLINTS + 1; ++i) effects.glint(coin(), WHITE);
	EXPECT_EQ(seen("Glint"), Effects::GLINTS);
	coins[0]->landed_tick = 5;
	coins[1]->fate = Coin::LOST;
	// Landed, lost and destroyed are three ways to end a glint; here the coin is gone while its
	// glint still shows.
	coins[2].reset();
	tree.step(1.0 / 60);
	EXPECT_EQ(seen("Glint"), Effects::GLINTS - 3);
	effects.glint(*coins.back(), WHITE);
	EXPECT_EQ(seen("Glint"), Effects::GLINTS - 2);
}

TEST_F(EffectsTest, ALodestoneGlowsAsLongAsItPulls) {
	for (int i = 0; i < Effects::AURAS; ++i) effects.surround(coin());
	// Rings and auras share their places, so no ring shows until the won coin's aura has ended.
	effects.ring_flash(Vec3(0), WHITE, 1);
	EXPECT_EQ(seen("Ring"), 0);
	coins[0]->fate = Coin::WON;
	// The other auras still glow after 3.9 seconds and are out half a second later.
	for (int i = 0; i < 3.9 * 60; ++i) tree.step(1.0 / 60);
	EXPECT_EQ(seen("Aura"), Effects::AURAS - 1);
	effects.ring_flash(Vec3(0), WHITE, 1);
	EXPECT_EQ(seen("Ring"), 1);
	for (int i = 0; i < 0.5 * 60; ++i) tree.step(1.0 / 60);
	EXPECT_EQ(seen("Aura"), 0);
	EXPECT_EQ(seen("Ring"), 0);
}

TEST_F(EffectsTest, AWordIsOnlyEndedWhileItIsStillItsOwn) {
	const int first = effects.pop(Vec3(0), "FIRST", WHITE, 1);
	// As many words again take the place of the first, whose number must then end none of them.
	for (int i = 0; i < Effects::POPS; ++i) effects.pop(Vec3(0), "LATER", WHITE, 1);
	effects.end_pop(first);
	EXPECT_EQ(seen("Pop"), Effects::POPS);
	for (int i = 0; i < 60; ++i) tree.step(1.0 / 60);
	EXPECT_EQ(seen("Pop"), 0);
}

TEST(Effects, NoWordRunsOffThePage) {
	Tree tree;
	World& world = tree.root().make<World>();
	Camera& camera = world.make<Camera>("Camera");
	camera.set_position({0, 0, 20});
	Effects& effects = world.make<Effects>(Vec3(0));
	for (const char* name : {"POPPER", "PRIZE: RUBBER DUCK", "PRIZE: A THING WITH A VERY LONG NAME INDEED"})
		for (double x : {-2.4, 0.0, 2.4}) {
			effects.pop({x, 0, 0}, name, WHITE, 0.8, 1.2);
			for (int i = 0; i < 60; ++i) tree.step(1.0 / 60);
			for (const auto& child : effects.children()) {
				const auto* word = dynamic_cast<const Text3D*>(child.get());
				if (!word || !word->visible()) continue;
				// Half the drawn width: the extent times the scale, which may have shrunk a long
				// word.
				const Vec3 half(word->extent().x * word->transform().basis[0].x / 2, 0, 0);
				EXPECT_GE(camera.to_page(word->position() - half).x, 40) << name << " " << x;
				EXPECT_LE(camera.to_page(word->position() + half).x, camera.page.x - 40) << name << " " << x;
			}
		}
}

TEST(PrizeReveal, TellsHowFarAPrizeHasGot) {
	struct Row {
		int64_t count;
		bool is_new;
		const char* line;
	};
	// Silver comes at 3 and gold at 8. Only the very count that reaches a step gets the
	// exclamation mark.
	for (const Row& row : {Row{0, true, ""}, {1, true, "NEW. BRONZE"}, {2, false, "1 MORE TO SILVER"}, {3, false, "SILVER!"}, {8, false, "GOLD!"}, {9, false, "GOLD. DONE"}})
		EXPECT_EQ(PrizeReveal::line(row.count, row.is_new), row.line) << row.count;
}
