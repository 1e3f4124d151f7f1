/*
 * Tests the page on which a player picks a pusher machine: what it shows from the save, how
 * swipes, taps and small cards move the choice, and whether everything fits. A fixture writes a
 * small save before a page opens on it, and touches go through the tree as a finger's would.
 * Starting a game shows in Machines::pending, which outlives a page and so has to be cleared
 * between runs.
 */
#include "src/floor/pages/chooser.h"

#include "engine/tree/tree.h"
#include "engine/ui/inspect.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/common/safe_json.h"
#include "src/pusher/rules/machines/machines.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::Contains, testing::Not;

namespace {

class ChooserTest : public testing::Test {
protected:
	UserFolder folder;
	Tree tree;

	ChooserTest() {
		Machines::pending = {};
		Scenes::add("main", [] { return std::make_unique<Node>(); });
		// The pusher's best stands at the top level of the save and the tower's under its own id.
		// The pegs have none, which gives the three cases of 1200, 1 and no runs.
		SafeJson::write("save.json", Map{{"last_machine", "tower"}, {"best_rounds", 1200},
		                                 {"machines", Map{{"tower", Map{{"best_rounds", 1}}}}}});
	}
	Chooser& open() {
		Chooser& page = tree.root().make<Chooser>("save.json");
		tree.step(1 / 60.0);
		return page;
	}
	// Frames pass until the page is no longer new, and only then does the finger go down.
	void drag(const Vec2& by) {
		while (tree.page_is_new()) tree.step(1 / 60.0);
		const Vec2 from(540, 900);
		Touches::deliver(tree, {Touch::PRESS, 0, from});
		Touches::deliver(tree, {Touch::MOVE, 0, from + by});
		Touches::deliver(tree, {Touch::LIFT, 0, from + by});
		tree.step(1 / 60.0);
	}
	std::vector<std::string> texts(std::string_view below) { return Inspect::texts(*tree.root().find(below)); }
};

}  // namespace

TEST_F(ChooserTest, OpensOnTheMachinePlayedLast) {
	Chooser& page = open();
	EXPECT_EQ(page.selected(), "tower");
	EXPECT_THAT(texts("Hero"), testing::IsSupersetOf({"VUVO ZEZIZ UVOVE", "PLAYED LAST", "1 ROUND"}));
	page.select("pusher");
	EXPECT_THAT(texts("Hero"), Contains("1200 ROUNDS"));
	EXPECT_THAT(texts("Hero"), Not(Contains("PLAYED LAST")));
	EXPECT_THAT(texts("Thumb_pusher"), Contains("1,200 ROUNDS"));
	EXPECT_THAT(texts("Thumb_pegs"), Contains("NO RUNS YET"));
	// An id that no machine has leaves the choice where it was.
	page.select("zeppelin");
	EXPECT_EQ(page.selected(), "pusher");
	EXPECT_EQ(Chooser::order("pegs"), (std::vector<Id>{"pegs", "pusher", "tower"}));
	EXPECT_EQ(Chooser::headline(1), "One machine, one arcade.");
	EXPECT_EQ(Chooser::headline(11), "11 machines, one arcade.");
}

TEST_F(ChooserTest, ASwipeGoesOnAndATapPlays) {
	struct Row {
		Vec2 by;
		Id selected;
		bool plays;
	};
	// From the pusher, 100 to the left goes to the tower and 100 to the right to the pegs, even
	// with a drift of 20. A drift of 120 outweighs the 100 across, so it neither turns nor plays,
	// while 60 is still a tap.
	for (const Row& row : {Row{{-100, 0}, "tower", false}, {{100, 20}, "pegs", false}, {{100, 120}, "pusher", false}, {{60, 0}, "pusher", true}, {{0, 0}, "pusher", true}}) {
		Machines::pending = {};
		Chooser& page = open();
		page.select("pusher");
		drag(row.by);
		EXPECT_EQ(page.selected(), row.selected) << row.by.x;
		EXPECT_EQ(Machines::pending, row.plays ? row.selected : Id()) << row.by.x;
		page.free_now();
	}
	EXPECT_EQ(tree.scene_id(), "main");
}

TEST_F(ChooserTest, TheSmallCardsChooseFirstAndThenPlay) {
	Chooser& page = open();
	EXPECT_EQ(Touches::tap(tree, "Thumb_pegs"), "");
	EXPECT_EQ(page.selected(), "pegs");
	EXPECT_EQ(Machines::pending, Id());
	EXPECT_EQ(Touches::tap(tree, "Thumb_pegs"), "");
	EXPECT_EQ(Machines::pending, "pegs");
	int closed = 0;
	page.closed.connect([&] { ++closed; });
	EXPECT_EQ(Touches::tap(tree, "HOME"), "");
	EXPECT_EQ(closed, 1);
}

TEST_F(ChooserTest, FitsOnEveryPage) {
	for (double height : {1920, 2160, 2400, 2640}) {
		Page::set_height(height);
		Chooser& page = open();
		for (Id machine : Machines::ids()) {
			page.select(machine);
			EXPECT_THAT(Inspect::problems(tree), testing::IsEmpty()) << height << " " << machine.text();
		}
		page.free_now();
	}
	// The height is shared by all pages, so the tests after this one need it put back.
	Page::set_height(2400);
}
