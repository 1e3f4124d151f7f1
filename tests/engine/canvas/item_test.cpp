/*
 * Builds small trees of canvas items and checks what the scene collects from them: which parts, in
 * what order, with what tint, clip and place. An item records its drawing when it is first
 * collected and again after redraw(), while its position, tint and visibility are applied to the
 * recording from outside. Collecting walks down from the root, so parents pass their transform,
 * tint and clip on to their children. Layers step out of that order and are sorted by number, and
 * the current camera shifts the world beneath them.
 */
#include "engine/canvas/item.h"
#include "engine/tree/tree.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Square : public CanvasItem {
public:
	explicit Square(std::string name = "", Color color = WHITE) : CanvasItem(std::move(name)), color(color) {}
	Color color;

protected:
	void draw(Canvas& canvas) override { canvas.rect({0, 0, 100, 100}, color); }
};

std::vector<std::string> names(Tree& tree) {
	std::vector<std::string> order;
	// The order is that of the collected parts. The walk through the tree only finds the name that
	// belongs to each id.
	for (const auto& part : CanvasScene::collect(tree.root()))
		tree.root().each_in_branch([&](Node& node) {
			if (node.object_id() == part.id) order.push_back(node.name());
		});
	return order;
}

void expect_at(const Vec2& a, const Vec2& b) { EXPECT_LT(glm::distance(a, b), 1e-3) << a.x << " " << a.y << " is not " << b.x << " " << b.y; }

}  // namespace

TEST(CanvasItem, DrawsOnceUntilAskedAgain) {
	Tree tree;
	Square& parent = tree.root().make<Square>();
	Square& child = parent.make<Square>();
	Square& hidden = parent.make<Square>();
	hidden.set_visible(false);
	// The counter is shared by all scenes and runs on between tests, so only the difference tells
	// anything.
	uint64_t before = CanvasScene::recordings();
	for (int i = 0; i < 5; ++i) {
		parent.set_position({i * 10, 0});
		parent.set_angle(i * 0.1);
		parent.set_scale(1 + i * 0.1);
		parent.set_alpha(0.5 + i * 0.1);
		child.set_tint({1, 1, i * 0.2});
		child.set_visible(i % 2 == 0);
		EXPECT_EQ(CanvasScene::collect(tree.root()).size(), i % 2 == 0 ? 2u : 1u);
	}
	// One recording for the parent and one for the child. Five rounds of moving, turning, fading
	// and hiding add none, and the hidden item is never recorded.
	EXPECT_EQ(CanvasScene::recordings() - before, 2u);
	// Two requests before the next collection make a single new recording.
	child.redraw();
	child.redraw();
	CanvasScene::collect(tree.root());
	CanvasScene::collect(tree.root());
	EXPECT_EQ(parent.drawings(), 1);
	EXPECT_EQ(child.drawings(), 2);
	EXPECT_EQ(hidden.drawings(), 0);
}

TEST(CanvasItem, TintsMultiplyDownAndAreNeverCut) {
	Tree tree;
	Square& parent = tree.root().make<Square>("", Color(2, 1, 1));
	Square& child = parent.make<Square>();
	parent.set_tint({1.6, 0.5, 1});
	parent.set_own_tint({1, 1, 0.25});
	parent.set_alpha(0.5);
	child.set_tint({1.5, 1, 1, 1.5});
	auto parts = CanvasScene::collect(tree.root());
	ASSERT_EQ(parts.size(), 2u);
	// The parent's own tint is its alone: blue is 0.25 here and 1 in the child, while the common
	// tint and the alpha go down.
	EXPECT_EQ(parts[0].tint, Color(1.6, 0.5, 0.25, 0.5));
	// The vertex keeps the colour it was drawn with, even above 1, because the tint travels beside
	// the list.
	EXPECT_EQ(parts[0].list->vertices[0].color.r, 2);
	// The child's alpha of 1.5 is kept until it is multiplied: 1.5 x 0.5 = 0.75. Cutting it to 1
	// first would give 0.5.
	EXPECT_EQ(parts[1].tint, Color(1.6f * 1.5f, 0.5, 1, 0.75));
	child.set_alpha(0);
	EXPECT_EQ(CanvasScene::collect(tree.root()).size(), 1u);
}

TEST(CanvasItem, ParentsLieUnderTheirChildrenAndLayersOverAll) {
	Tree tree;
	Node& scene = tree.root().make<Node>("scene");
	CanvasLayer& high = scene.make<CanvasLayer>("high", 10);
	high.make<Square>("in high");
	CanvasLayer& low = scene.make<CanvasLayer>("low", 2);
	low.make<Square>("in low");
	Square& first = scene.make<Square>("first");
	first.make<Square>("child");
	first.make<Node>("no item").make<Square>("below it");
	scene.make<Square>("second");
	// A plain node between two items does not break the chain. The layers come last and by number,
	// although high was made first.
	EXPECT_THAT(names(tree), ElementsAre("first", "child", "below it", "second", "in low", "in high"));
	low.set_number(11);
	first.set_visible(false);
	// Hiding first takes its whole branch along, also the item below the plain node. Number 11
	// lifts low above high.
	EXPECT_THAT(names(tree), ElementsAre("second", "in high", "in low"));
	high.set_visible(false);
	EXPECT_FALSE(high.child("in high") == nullptr);
	EXPECT_FALSE(dynamic_cast<CanvasItem*>(high.child("in high"))->visible_in_tree());
	EXPECT_THAT(names(tree), ElementsAre("second", "in low"));
}

TEST(CanvasItem, PagePointsComeBackThroughTurnsAndScales) {
	Tree tree;
	Square& parent = tree.root().make<Square>();
	Square& child = parent.make<Square>();
	parent.set_position({100, 200});
	parent.set_pivot({50, 50});
	parent.set_scale({-2, 1});
	expect_at(parent.to_page({50, 50}), {150, 250});
	// The pivot stays put at 150, 250. This point is 10 to its right, which the scale of -2 turns
	// into 20 to its left.
	expect_at(parent.to_page({60, 50}), {130, 250});
	child.set_position({10, 0});
	child.set_angle(PI / 2);  // clockwise: x points down
	// A quarter turn sends the child's 20 along x to 20 down, from its position at 10, 0: that is
	// 10, 20 in the parent.
	expect_at(child.to_page({20, 0}), parent.to_page({10, 20}));
	for (const Vec2& p : {Vec2(0, 0), Vec2(33, -7)}) expect_at(child.from_page(child.to_page(p)), p);
}

TEST(CanvasItem, StaysWhereItIsSeenWhenItChangesItsParent) {
	Tree tree;
	Square& from = tree.root().make<Square>();
	Square& to = tree.root().make<Square>();
	Square& item = from.make<Square>();
	from.set_position({100, 20});
	from.set_scale(2);
	to.set_angle(0.7);
	to.set_scale({-1, 1});
	item.set_pivot({30, 30});
	item.set_angle(0.4);
	// Two points are needed: one alone could stay in place while the angle or the size was wrong.
	// They must be taken before the move, as page points depend on the parent.
	Vec2 corner = item.to_page({0, 0}), other = item.to_page({100, 50});
	item.move_to(to);
	expect_at(item.to_page({0, 0}), corner);
	expect_at(item.to_page({100, 50}), other);
}

TEST(CanvasItem, ClipsMoveWithTheItemAndNarrowEachOther) {
	Tree tree;
	Square& list = tree.root().make<Square>("list");
	Square& row = list.make<Square>("row");
	Square& entry = row.make<Square>("entry");
	list.set_position({10, 10});
	// With false, the clip holds for the children but not for the item itself, so the first part
	// has none.
	list.set_clip(Rect(0, 0, 100, 100), false);
	row.set_position({0, 60});
	row.set_clip(Rect(0, 0, 80, 80));
	auto parts = CanvasScene::collect(tree.root());
	ASSERT_EQ(parts.size(), 3u);
	EXPECT_FALSE(parts[0].clip);
	// The list's clip spans 10 to 110 on the page. The row starts at 70 and would reach 150, so 40
	// of its 80 are left.
	EXPECT_EQ(parts[1].clip, Rect(10, 70, 80, 40));
	EXPECT_EQ(parts[2].clip, Rect(10, 70, 80, 40));
	list.set_position({110, 10});
	EXPECT_EQ(CanvasScene::collect(tree.root())[1].clip, Rect(110, 70, 80, 40));
	// What is clipped away is not even handed on.
	entry.set_position({0, 41});
	// The entry's top is now at 10 + 60 + 41 = 111, just below the clip's end at 110.
	EXPECT_THAT(names(tree), ElementsAre("list", "row"));
	row.set_position({0, 101});
	EXPECT_THAT(names(tree), ElementsAre("list"));
}

TEST(Camera2D, MovesTheWorldAndTheLayersThatFollowItByWholePixels) {
	Tree tree, other;
	Square& ground = tree.root().make<Square>();
	Square& glow = tree.root().make<CanvasLayer>("glow", 2, true).make<Square>();
	Square& hud = tree.root().make<CanvasLayer>("hud", 10).make<Square>();
	Square& elsewhere = other.root().make<Square>();
	Camera2D& camera = tree.root().make<Camera2D>();
	expect_at(ground.to_page({0, 0}), {0, 0});
	camera.make_current();
	camera.set_position({300.4, -20.6});
	// 300.4 becomes 300 and -20.6 becomes -21 before the sign is turned. The glow layer follows
	// because of its third argument.
	for (Square* item : {&ground, &glow}) expect_at(item->to_page({0, 0}), {-300, 21});
	// The camera leaves alone a layer that does not follow it, and any other tree.
	for (Square* item : {&hud, &elsewhere}) expect_at(item->to_page({0, 0}), {0, 0});
	expect_at(CanvasScene::collect(tree.root())[0].at.origin, {-300, 21});
	Camera2D& next = tree.root().make<Camera2D>();
	next.make_current();
	expect_at(ground.to_page({0, 0}), {0, 0});
	// Freeing the current camera gives the view back to the one that was current before.
	next.free_now();
	expect_at(ground.to_page({0, 0}), {-300, 21});
}
