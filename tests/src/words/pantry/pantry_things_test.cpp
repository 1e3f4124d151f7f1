/*
 * Checks the pantry's 3D pieces by what a player would see: beasts that fit their shelves, moods
 * and tags that follow the letters, biscuits that slide into the hand, crumbs that fall and fade.
 * Stage lays out five rows and picks out the shelves and the counter; the tests then call the
 * stage and let time pass with run(). That time matters, since a tag changes when a biscuit lands
 * and not when it is dropped.
 */
#include "src/words/pantry/beast_kinds.h"
#include "src/words/pantry/pantry_plan.h"
#include "tests/src/words/pantry/pantry_app.h"

using PantryThings = GameTest;

namespace {

struct Stage : PantryApp {
	std::vector<PantryShelf*> shelves;
	PantryCounter& counter;

	explicit Stage(const std::array<std::string, 5>& rows) : PantryApp(rows), counter(*stage.child_of_kind<PantryCounter>()) {
		// Shelves are collected in the order of the stage's children, and this has to be the row
		// order, since the tests index them by row.
		for (const auto& child : stage.children())
			if (auto* shelf = dynamic_cast<PantryShelf*>(child.get())) shelves.push_back(shelf);
	}
	std::string tag(int row) const {
		// A hidden tag reads as empty, whatever its ink still says.
		const auto& tag = dynamic_cast<const Spatial&>(*shelves[row]->child("Tag"));
		return tag.visible() ? dynamic_cast<const Text3D&>(*tag.child("Ink")).text() : "";
	}
};

}  // namespace

TEST_F(PantryThings, EveryBeastFitsItsShelf) {
	for (int row = 0; row < PantryPlan::ROWS; ++row) {
		const BeastKind& kind = BeastKind::of(row);
		EXPECT_NEAR(kind.low.y, 0, 0.01) << "stands on its feet: " << row;
		EXPECT_EQ(kind.eyes.size(), 2u);
		EXPECT_GT(kind.mouth.y, 0.2 * kind.high.y) << row;
		EXPECT_LT(kind.mouth.y, 0.8 * kind.high.y) << row;
		WordsBeast beast(row, kind);
		// The beast is scaled by the tighter of its width and its height; at that scale its front
		// may not pass the shelf's front edge, at half the depth.
		const double size = PantryPlan::BEAST_WIDTH / (kind.high.x - kind.low.x);
		EXPECT_LE(beast.position().z + kind.high.z * std::min(size, PantryPlan::BEAST_HEIGHT / kind.high.y), PantryPlan::DEPTH / 2) << row;
	}
}

TEST_F(PantryThings, ABeastShowsWhatItsLettersAreWorth) {
	Stage app({"beast", "ca", "", "giraffe", "zq"});
	const WordsBeast::Mood moods[] = {WordsBeast::HUNGRY, WordsBeast::WATCHING, WordsBeast::ASLEEP, WordsBeast::HUNGRY, WordsBeast::QUEASY};
	for (int row = 0; row < 5; ++row) EXPECT_EQ(app.shelves[row]->beast.mood, moods[row]) << row;
	// The arrow tells that BEAST can still grow; GIRAFFE has all seven letters and gets none.
	EXPECT_EQ(app.tag(0), "+24 ▲");
	EXPECT_EQ(app.tag(2), "");
	EXPECT_EQ(app.tag(3), "+120");
	EXPECT_EQ(app.tag(4), "×");

	app.stage.drop(2);
	app.stage.set_status(2, {ShelfStatus::OPEN, 7, 0});
	app.run(0.4);
	EXPECT_EQ(app.tag(2), "") << "not before the biscuit lies still";
	EXPECT_EQ(app.shelves[2]->beast.mood, WordsBeast::WATCHING) << "its landing woke the beast";
	app.run(0.2);
	EXPECT_EQ(app.tag(2), "7");

	app.stage.feed(3, 120);
	app.run(5);
	EXPECT_TRUE(app.shelves[3]->biscuits.empty());
	EXPECT_EQ(app.shelves[3]->beast.mood, WordsBeast::ASLEEP);
}

TEST_F(PantryThings, TheQueueMovesUpToTheHand) {
	Stage app({});
	app.stage.show_hand("abc", 20);
	app.run(1);
	const WordsBiscuit* first = app.counter.in_hand();
	ASSERT_TRUE(first);
	app.stage.drop(0);
	EXPECT_EQ(app.counter.in_hand(), nullptr);
	app.stage.show_hand("bcd", 19);
	// Kept as a number, since the biscuit's position moves on during the run.
	const float began = app.counter.in_hand()->position().x;
	app.run(0.5);
	EXPECT_EQ(app.counter.in_hand()->letter, 'b');
	EXPECT_GT(app.counter.in_hand()->position().x, began + 1) << "one sees it slide";
	app.stage.drop(0);
	app.stage.show_hand("", 0);
	EXPECT_EQ(app.counter.in_hand(), nullptr);
	app.stage.drop(0);  // nothing in hand: a refusal
	EXPECT_EQ(app.shelves[0]->biscuits.size(), 2u);
}

TEST_F(PantryThings, CrumbsFallOntoTheShelfAndFade) {
	Stage app({});
	WordsCrumbs& crumbs = *app.stage.child_of_kind<WordsCrumbs>();
	for (const auto& [size, count] : {std::pair(0.5, 10), std::pair(0.7, 12), std::pair(1.2, 18), std::pair(1.4, 20)}) {
		crumbs.clear();
		crumbs.puff({0, 1, 0}, 1, size, 0);
		EXPECT_EQ(crumbs.flying(), count) << size;
	}
	// Each round clears before it puffs, so the 20 crumbs of the last size are still in the air
	// here.
	app.run(0.8);
	for (int i = 0; i < crumbs.flying(); ++i)
		if (const Vec3& at = crumbs.placement(i).origin; std::abs(at.z) < 1) { EXPECT_GT(at.y, 0) << "on the shelf, not in it"; }
	app.run(1);
	EXPECT_EQ(crumbs.flying(), 0);
	for (int i = 0; i < 30; ++i) crumbs.puff({0, 1, 0}, 5, 1.4, 0);
	EXPECT_EQ(crumbs.flying(), WordsCrumbs::MOST);
}

// What is seen from afar stands where the beast stands.
TEST(Beasts, KeepTheirPlacesInFewerTriangles) {
	for (int row = 0; row < 5; ++row)
		for (const MeshRef& half : {BeastKind::of(row).belly, BeastKind::of(row).head}) {
			Vec3 low, high;
			half->bounds(low, high);
			// With no simpler form the loop below would check nothing and pass.
			ASSERT_FALSE(half->simpler.empty());
			for (const Mesh::Simpler& form : half->simpler) {
				Vec3 low_afar, high_afar;
				form.mesh->bounds(low_afar, high_afar);
				EXPECT_LT(glm::distance(low, low_afar) + glm::distance(high, high_afar), 0.1) << row;
			}
		}
}
