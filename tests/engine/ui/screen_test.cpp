#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"
#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "engine/ui/inspect.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture_box.h"
#include "engine/ui/scroll.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Twenty tiles in rows of two: each a panel with a label and a button.
class Screen : public testing::Test {
protected:
	Tree tree;
	std::vector<Panel*> tiles;
	std::vector<Label*> labels;
	std::vector<Button*> buttons;

	void SetUp() override {
		Grid& grid = tree.root().make<Grid>(2, Vec2(20, 20));
		grid.fill(40);
		for (int i = 0; i < 20; ++i) {
			tiles.push_back(&grid.make<Panel>(BoxStyle{.fill = BLACK, .margins = 10}));
			tiles.back()->set_share(1);
			Column& column = tiles.back()->make<Column>(4);
			labels.push_back(&column.make<Label>("TILE " + std::to_string(i)));
			buttons.push_back(&column.make<Button>("PLAY", TextStyle(), "Play" + std::to_string(i)));
		}
		picture();
	}
	// How many items drew anew for one picture.
	uint64_t picture() {
		tree.step(1 / 60.0);
		uint64_t before = CanvasScene::recordings();
		CanvasScene::collect(tree.root());
		return CanvasScene::recordings() - before;
	}
};

}  // namespace

TEST_F(Screen, DrawsOnlyWhatChanged) {
	struct Case {
		const char* name;
		std::function<void()> change;
		uint64_t drawings;
	};
	for (const Case& c : {Case{"nothing", [] {}, 0},
	                      Case{"the same text again", [&] { labels[3]->set_text("TILE 3"); }, 0},
	                      Case{"a tile moved", [&] { tiles[3]->set_position({70, 30}); }, 0},
	                      Case{"a tile grown about its middle", [&] { tiles[3]->set_pivot(tiles[3]->size() * 0.5); tiles[3]->set_scale(1.2); }, 0},
	                      Case{"tinted and faded", [&] { tiles[3]->set_tint({0.82, 0.82, 0.82}); tiles[4]->set_alpha(0.4); }, 0},
	                      Case{"hidden and shown", [&] { labels[3]->set_visible(false); labels[3]->set_visible(true); }, 0},
	                      Case{"another colour", [&] { labels[3]->set_color(BLACK); }, 1},
	                      Case{"another text of the same size", [&] { labels[3]->set_text("TILE 4"); }, 1},
	                      Case{"a button disabled", [&] { buttons[3]->set_enabled(false); }, 1}}) {
		c.change();
		EXPECT_EQ(picture(), c.drawings) << c.name;
	}
	uint64_t asked = Redraw::asked();
	for (int i = 0; i < 10; ++i) tree.step(1 / 60.0);
	EXPECT_EQ(Redraw::asked(), asked) << "a screen at rest is not drawn at all";
}

TEST_F(Screen, IsReadByTools) {
	std::vector<Inspect::Seen> seen = Inspect::list(*tiles[0]);
	ASSERT_EQ(seen.size(), 4u);
	EXPECT_EQ(seen[3].path, "Grid/Panel/Column/Play0");
	EXPECT_EQ(seen[3].text, "PLAY");
	EXPECT_EQ(seen[3].rect, buttons[0]->page_rect());
	EXPECT_TRUE(seen[3].visible && seen[3].enabled);
	EXPECT_THAT(Inspect::texts(*tiles[0]), ElementsAre(labels[0]->text(), "PLAY"));
	labels[0]->set_visible(false);
	EXPECT_THAT(Inspect::texts(*tiles[0]), ElementsAre("PLAY"));
}

TEST_F(Screen, ReportsWhatPeopleWouldTripOver) {
	EXPECT_THAT(Inspect::problems(tree), IsEmpty());
	struct Case {
		const char* name;
		std::function<void()> spoil;
		const char* problem;
	};
	for (const Case& c : {
			 Case{"a cut text", [&] { labels[0]->set_cut(Label::AT_EDGE); labels[0]->set_text("A TITLE THAT IS FAR TOO LONG FOR ONE TILE"); }, "does not show all"},
			 Case{"a chip over the edge of its tile", [&] { tiles[1]->make<Control>().make<Label>("CHIP").pin({1, 0}, {30, 0}); }, "\"CHIP\") sticks out"},
			 Case{"a panel over half a button", [&] { tree.root().make<Panel>(Ground(), "Card").place({buttons[9]->page_rect().center(), {300, 300}}); }, "partly under Card"}}) {
		c.spoil();
		EXPECT_THAT(Inspect::problems(tree), testing::Contains(HasSubstr(c.problem))) << c.name;
	}
}

TEST(PictureBox, CoversItsRoomAroundTheFocus) {
	for (auto [focus, part] : {std::pair(Vec2(0.5, 0.5), Rect(50, 0, 100, 100)), {Vec2(0, 0), Rect(0, 0, 100, 100)}, {Vec2(0.7, 1), Rect(90, 0, 100, 100)}})
		EXPECT_EQ(PictureBox::covering_part({200, 100}, {300, 300}, focus), part);
}
