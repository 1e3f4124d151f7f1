#include "src/dig/view/dig_view.h"

#include "engine/tree/tree.h"
#include "src/dig/view/life/creature_look.h"
#include "src/dig/view/life/plug_look.h"
#include "src/dig/view/life/trap_look.h"
#include "src/dig/view/life/works_look.h"

#include <gmock/gmock.h>

namespace {

// A trip that stands still, with somebody who watches.
struct Dig {
	Tree tree;
	DigGame& game = tree.root().make<DigGame>();
	DigView& view;

	Dig() : view((settle(), tree.root().make<DigView>(game))) {}
	void settle() {
		game.set_ticks(false);
		game.state = DigGame::DRIVE;
		for (int c = 8; c < 22; ++c)
			for (int r = 15; r < 26; ++r) game.world->clear(c, r);
		game.pos = game.prev_pos = {15, 20};
	}
	void pass(double seconds) {
		for (int i = int(std::lround(seconds * 60)); i > 0; --i) tree.step(1 / 60.0);
	}
	const CreatureLook::Beast& beast(int i) { return view.creatures.beast(i); }
};

TEST(Creatures, FadeInTurnAndDriftAwayOnceTheGameLetsThemGo) {
	Dig dig;
	const int i = dig.game.spawn_creature(DigData::DRIFTER, {12, 18});
	ASSERT_GE(i, 0);
	EXPECT_EQ(dig.beast(i).presence, 0);
	dig.pass(0.7);
	EXPECT_EQ(dig.beast(i).presence, 1);

	dig.game.beasts[i].facing = -int(dig.beast(i).face);
	for (int k = 0; k < 40; ++k) {  // never edge-on
		dig.pass(1 / 60.0);
		EXPECT_GE(std::abs(dig.beast(i).scale.x), 0.12f - 1e-4f);
	}
	EXPECT_EQ(dig.beast(i).face, dig.game.beasts[i].facing);

	dig.game.beasts[i].live = false;  // without a word
	dig.pass(0.3);
	EXPECT_TRUE(dig.beast(i).on);
	dig.pass(0.6);
	EXPECT_FALSE(dig.beast(i).on);
	EXPECT_FALSE(dig.view.creatures.has_frames());
}

TEST(Creatures, NearestOfTheKindBitesAndTheFirstOfEquals) {
	Dig dig;
	const int far = dig.game.spawn_creature(DigData::DRIFTER, {11, 20}), left = dig.game.spawn_creature(DigData::DRIFTER, {13, 20}),
			  right = dig.game.spawn_creature(DigData::DRIFTER, {17, 20}), other = dig.game.spawn_creature(DigData::BURROWER, {15, 21});
	dig.pass(0.1);
	dig.view.creatures.hit(DigData::DRIFTER, 4, "hull");
	EXPECT_EQ(dig.beast(left).hit, 1);
	for (int i : {far, right, other}) EXPECT_EQ(dig.beast(i).hit, 0) << i;
	dig.view.creatures.hit(DigData::DIMMER, 1, "lamp");  // nobody there
	for (int i : {-1, CreatureLook::N}) dig.view.creatures.spawned(i, DigData::DRIFTER, {15, 20}),
		dig.view.creatures.gone(i, DigData::DRIFTER);
}

TEST(Creatures, BurrowerShowsPlainlyOnlyInTheOpen) {
	Dig dig;
	const int rock = dig.game.spawn_creature(DigData::BURROWER, {15.5, 30.5}),
		open = dig.game.spawn_creature(DigData::BURROWER, {12.5, 18.5});
	EXPECT_EQ(dig.beast(rock).open, 0);
	EXPECT_EQ(dig.beast(open).open, 1);
	dig.game.beasts[rock].at = dig.game.beasts[rock].prev = {12.5, 20.5};
	dig.pass(0.2);
	EXPECT_NEAR(dig.beast(rock).open, 0.5, 0.05);
	dig.pass(0.3);
	EXPECT_EQ(dig.beast(rock).open, 1);
}

TEST(Works, AreDrawnAgainOnlyWhenTheWindowMovesOrTheWorldChanges) {
	Dig dig;
	dig.pass(1);
	const auto drawn_after = [&](auto change) {
		dig.view.works.drawing();
		const int before = dig.view.works.drawings();
		change();
		dig.pass(1.5);
		dig.view.works.drawing();
		return dig.view.works.drawings() > before;
	};
	EXPECT_FALSE(drawn_after([] {}));
	EXPECT_TRUE(drawn_after([&] { dig.game.world->set_kind(12, 20, DigData::CACHE); }));
	EXPECT_TRUE(drawn_after([&] { dig.game.pos = dig.game.prev_pos = {15, 24}; }));
}

TEST(Traps, CreakUntilTheyFallOrTheGameForgetsThem) {
	Dig dig;
	dig.game.world->set_kind(12, 18, DigData::RIGGED);
	ASSERT_TRUE(dig.game.arm_trap(12, 18));
	dig.pass(1);
	EXPECT_TRUE(dig.view.traps.has_frames());
	dig.game.traps = {};
	dig.pass(0.1);
	EXPECT_FALSE(dig.view.traps.has_frames());
	dig.view.traps.sprung(12, 18);  // its halves fly, whoever held it
	dig.pass(1);
	EXPECT_TRUE(dig.view.traps.has_frames());
	dig.pass(0.8);
	EXPECT_FALSE(dig.view.traps.has_frames());
}

TEST(Flood, RisesStaysAndGoes) {
	Dig dig;
	EXPECT_EQ(dig.view.plug.strength(), 0);
	dig.view.plug.pulled();
	double t = 0;
	for (const auto& [at, strength] : {std::pair(0.5, 0.0), {1.45, 1.0}, {3.95, 1.0}, {5.25, 0.5}, {6.6, 0.0}}) {
		dig.pass(at - t), t = at;
		EXPECT_NEAR(dig.view.plug.strength(), strength, 0.03) << at;
	}
	EXPECT_FALSE(dig.view.plug.visible());
}

}  // namespace
