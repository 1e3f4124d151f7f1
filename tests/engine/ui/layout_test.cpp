#include "engine/tree/tree.h"
#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

void PrintTo(const Rect& r, std::ostream* out) {
	*out << "(" << r.position.x << ", " << r.position.y << ", " << r.size.x << " x " << r.size.y << ")";
}

namespace {

// Content of a size that can be changed.
class Block : public Control {
public:
	explicit Block(const Vec2& size) : size_(size) {}
	void become(const Vec2& size) {
		size_ = size;
		content_changed();
	}

protected:
	double content_least(int axis) const override { return size_[axis]; }

private:
	Vec2 size_;
};

std::vector<Rect> rects(const Control& parent) {
	std::vector<Rect> all;
	for (const auto& child : parent.children()) all.push_back(static_cast<const Control&>(*child).rect());
	return all;
}

}  // namespace

// Where a control stands free in a parent of 1000 x 500, with content of 100 x 40 and, later, of 160 x 90.
TEST(Placement, ContentGrowsAwayFromWhereTheControlIsHeld) {
	struct Case {
		const char* name;
		std::function<void(Control&)> stand;
		Rect first, grown;
	};
	const Case CASES[] = {
		{"nothing said", [](Control&) {}, {0, 0, 100, 40}, {0, 0, 160, 90}},
		{"a position", [](Control& c) { c.set_position({30, 20}); }, {30, 20, 100, 40}, {30, 20, 160, 90}},
		{"a larger size", [](Control& c) { c.set_size({300, 60}); }, {0, 0, 300, 60}, {0, 0, 300, 90}},
		{"all of the parent", [](Control& c) { c.fill({12, 10, 12, 24}); }, {12, 10, 976, 466}, {12, 10, 976, 466}},
		{"top right corner", [](Control& c) { c.pin({1, 0}, {-18, 18}); }, {882, 18, 100, 40}, {822, 18, 160, 90}},
		{"the middle", [](Control& c) { c.pin({0.5, 0.5}); }, {450, 230, 100, 40}, {420, 205, 160, 90}},
		{"across the foot", [](Control& c) { c.fill_x(22, 22); c.pin_y(1, -16); }, {22, 444, 956, 40}, {22, 394, 956, 90}},
		{"a corner with a size", [](Control& c) { c.set_size({200, 50}); c.pin({1, 1}); }, {800, 450, 200, 50}, {800, 410, 200, 90}},
		{"a size in a corner", [](Control& c) { c.pin({1, 1}); c.set_size({200, 50}); }, {800, 450, 200, 50}, {800, 410, 200, 90}},
		{"moved from a corner", [](Control& c) { c.pin({1, 0}); c.set_size({200, 50}); c.set_position({700, 5}); }, {700, 5, 200, 50}, {700, 5, 200, 90}},
	};
	for (const Case& c : CASES) {
		Control parent;
		parent.set_size({1000, 500});
		Block& block = parent.make<Block>(Vec2(100, 40));
		c.stand(block);
		Layout::settle(parent);
		EXPECT_EQ(block.rect(), c.first) << c.name;
		block.become({160, 90});
		Layout::settle(block);
		EXPECT_EQ(block.rect(), c.grown) << c.name;
	}
}

// A column of 200 x 300, spacing 10, with blocks of 50 x 40.
TEST(Column, DividesItsHeightByShares) {
	struct Case {
		const char* name;
		std::function<void(Column&, std::vector<Block*>)> say;
		std::vector<Rect> rects;
	};
	const Case CASES[] = {
		{"at the start", [](Column&, auto) {}, {{0, 0, 200, 40}, {0, 50, 200, 40}, {0, 100, 200, 40}}},
		{"in the middle", [](Column& c, auto) { c.set_pack(Fit::CENTER); }, {{0, 80, 200, 40}, {0, 130, 200, 40}, {0, 180, 200, 40}}},
		{"at the end", [](Column& c, auto) { c.set_pack(Fit::END); }, {{0, 160, 200, 40}, {0, 210, 200, 40}, {0, 260, 200, 40}}},
		{"one takes the rest", [](Column&, auto b) { b[1]->set_share(1); }, {{0, 0, 200, 40}, {0, 50, 200, 200}, {0, 260, 200, 40}}},
		{"1 to 3", [](Column&, auto b) { b[0]->set_share(1); b[1]->set_share(3); }, {{0, 0, 200, 60}, {0, 70, 200, 180}, {0, 260, 200, 40}}},
		{"nobody gets less than its least", [](Column&, auto b) { b[0]->set_share(1); b[1]->set_share(9); b[0]->become({50, 100}); },
			{{0, 0, 200, 100}, {0, 110, 200, 140}, {0, 260, 200, 40}}},
		{"hidden ones take no room", [](Column&, auto b) { b[0]->set_visible(false); }, {{0, 0, 0, 0}, {0, 0, 200, 40}, {0, 50, 200, 40}}},
		{"a spacing below nothing", [](Column& c, auto) { c.set_spacing(-6); }, {{0, 0, 200, 40}, {0, 34, 200, 40}, {0, 68, 200, 40}}},
		{"fits", [](Column&, auto b) { b[0]->set_fit(Fit::START, Fit::FILL); b[1]->set_fit(Fit::CENTER, Fit::FILL); b[2]->set_fit(Fit::END, Fit::FILL); },
			{{0, 0, 50, 40}, {75, 50, 50, 40}, {150, 100, 50, 40}}},
		{"in the middle of its share", [](Column&, auto b) { b[2]->set_share(1); b[2]->set_fit(Fit::FILL, Fit::CENTER); },
			{{0, 0, 200, 40}, {0, 50, 200, 40}, {0, 180, 200, 40}}},
	};
	for (const Case& c : CASES) {
		Column column(10);
		std::vector<Block*> blocks;
		for (int i = 0; i < 3; ++i) blocks.push_back(&column.make<Block>(Vec2(50, 40)));
		c.say(column, blocks);
		column.set_size({200, 300});
		Layout::settle(column);
		EXPECT_EQ(rects(column), c.rects) << c.name;
	}
}

TEST(Containers, AskForWhatTheirContentNeeds) {
	struct Case {
		const char* name;
		std::unique_ptr<Control> container;
		Vec2 size;
	};
	Case cases[] = {
		{"column", std::make_unique<Column>(10), {70, 100}},
		{"row", std::make_unique<Row>(-4), {146, 30}},
		{"margin box", std::make_unique<MarginBox>(Sides(1, 2, 3, 4)), {74, 36}},
		{"centre box", std::make_unique<CenterBox>(), {70, 30}},
		{"panel", std::make_unique<Panel>(Ground(BoxStyle{.margins = 20})), {110, 70}},
		{"grid", std::make_unique<Grid>(2, Vec2(18, 8)), {138, 58}},
	};
	for (Case& c : cases) {
		for (double width : {50, 70, 34}) c.container->make<Block>(Vec2(width, width == 34 ? 20 : 30));
		if (std::string(c.name) == "column") c.container->make<Block>(Vec2(0, 0)).set_visible(false);
		c.container->shrink();
		EXPECT_EQ(c.container->size(), c.size) << c.name;
	}
}

TEST(FlowRow, BreaksWhereItsWidthEnds) {
	Column column;
	FlowRow& flow = column.make<FlowRow>(Vec2(10, 6));
	for (int width : {60, 60, 60, 100}) flow.make<Block>(Vec2(width, 20));
	struct Case {
		double width, height;
		std::vector<Rect> rects;
	};
	for (const Case& c : {Case{310, 20, {{0, 0, 60, 20}, {70, 0, 60, 20}, {140, 0, 60, 20}, {210, 0, 100, 20}}},
	                      Case{220, 46, {{10, 0, 60, 20}, {80, 0, 60, 20}, {150, 0, 60, 20}, {60, 26, 100, 20}}},
	                      Case{100, 98, {{20, 0, 60, 20}, {20, 26, 60, 20}, {20, 52, 60, 20}, {0, 78, 100, 20}}}}) {
		column.set_size({c.width, 0});
		Layout::settle(column);
		EXPECT_EQ(column.size(), Vec2(c.width, c.height));
		EXPECT_EQ(rects(flow), c.rects) << c.width;
	}
}

// Three columns of a prize shelf: as wide as the shelf, each row as high as its highest cell.
TEST(Grid, SharesItsWidthAndKeepsRowsLevel) {
	Grid grid(3, {18, 18});
	for (int height : {292, 322, 300, 292}) grid.make<Block>(Vec2(10, height)).set_share(1);
	grid.set_size({936, 0});
	Layout::settle(grid);
	EXPECT_THAT(rects(grid), ElementsAre(Rect(0, 0, 300, 322), Rect(318, 0, 300, 322), Rect(636, 0, 300, 322), Rect(0, 340, 300, 292)));
}

// A wrapped text is as high as its width makes it, and what it stands in grows with it in one go.
TEST(Label, WrapsIntoTheWidthItGets) {
	Column column(10);
	Panel& panel = column.make<Panel>(Ground(BoxStyle{.margins = 20}));
	Label& label = panel.make<Label>("The cabinets are as loud as they ever were, and the neighbours know it.", TextStyle{.font = &Font::body(), .size = 30});
	label.set_wrap(true);
	Block& below = column.make<Block>(Vec2(10, 10));
	double line = Font::body().line_height(30);
	for (double width : {1200.0, 600.0, 300.0}) {
		column.set_size({width, 0});
		Layout::settle(column);
		EXPECT_EQ(label.size().x, width - 40);
		EXPECT_LE(label.lines().size().x, width - 40);
		EXPECT_NEAR(label.size().y, line * label.lines().lines().size(), 1);
		EXPECT_EQ(below.position().y, label.size().y + 50);
		EXPECT_FALSE(label.overflows());
	}
	EXPECT_GE(label.lines().lines().size(), 4u);
	label.set_text("Short.");
	EXPECT_EQ(Layout::settle(panel).y, std::ceil(line) + 40);
}

// Banners are centred by the size that their new text gives them, in the same call.
TEST(Label, ShrinksToANewTextAtOnce) {
	Panel banner(Ground(BoxStyle{.margins = 10}));
	Label& label = banner.make<Label>("ROUND 12 CLEARED");
	banner.shrink();
	double before = banner.size().x;
	EXPECT_NEAR(before, Font::display().width("ROUND 12 CLEARED", 32) + 20, 1);
	label.set_text("TILT!");
	banner.shrink();
	EXPECT_NEAR(banner.size().x, Font::display().width("TILT!", 32) + 20, 1);
	EXPECT_LT(banner.size().x, before);
}

TEST(Layout, FollowsThePageAndTellsWhenAllIsFinal) {
	Tree tree;
	CanvasLayer& layer = tree.root().make<CanvasLayer>("hud", 10);
	Control& screen = layer.make<Control>("screen");
	screen.fill();
	Column& column = screen.make<Column>();
	column.fill({40, 100, 40, 100});
	Block& tile = column.make<Block>(Vec2(10, 10));
	tile.set_share(1);
	std::vector<Vec2> told;
	tile.resized.connect([&] {
		EXPECT_EQ(column.size().y, screen.size().y - 200);
		told.push_back(tile.size());
	});
	tree.step(1 / 60.0);
	Page::set_height(1920);
	tree.step(1 / 60.0);
	tree.step(1 / 60.0);
	Page::set_height(2400);
	EXPECT_THAT(told, ElementsAre(Vec2(1000, 2200), Vec2(1000, 1720)));
}

// A card that fits itself to its content: it hears of the new least size and answers in the same frame.
TEST(Layout, ListenersMayChangeSizesAgain) {
	Tree tree;
	Panel& card = tree.root().make<Panel>();
	Block& content = card.make<Block>(Vec2(100, 100));
	card.least_size_changed.connect([&] { card.place({0, 1000 - card.least_size().y, 300, 0}); });
	tree.step(1 / 60.0);
	EXPECT_EQ(card.rect(), Rect(0, 900, 300, 100));
	content.become({100, 250});
	tree.step(1 / 60.0);
	EXPECT_EQ(card.rect(), Rect(0, 750, 300, 250));
}

// Scenes build themselves in `enter` and need not know that the layout wants to hear of it too.
TEST(Layout, FindsScreensThatBuildThemselves) {
	struct Lobby : Control {
		void enter() override {
			fill();
			make<Block>(Vec2(10, 10)).fill({40, 0, 40, 0});
		}
	};
	Tree tree;
	tree.change_scene("lobby", [] { return std::make_unique<Lobby>(); });
	tree.step(1 / 60.0);
	EXPECT_EQ(rects(static_cast<Control&>(*tree.scene())).at(0).size, Vec2(1000, 2400));
}

// A page that slides in keeps its way to go while its texts change and the window does.
TEST(Layout, LeavesMovedControlsWhereTheyAre) {
	Tree tree;
	Control& page = tree.root().make<Control>();
	page.fill();
	Block& text = page.make<Block>(Vec2(10, 10));
	page.set_position({0, 70});
	text.become({20, 20});
	Page::set_height(2000);
	tree.step(1 / 60.0);
	EXPECT_EQ(page.rect(), Rect(0, 70, 1080, 2000));
	page.tween()->to(page, &Control::position, &Control::set_position, Vec2(0, 0), 0.1).together().to(page, &Control::scale, &Control::set_scale, Vec2(2, 2), 0.1);
	for (int i = 0; i < 8; ++i) tree.step(1 / 60.0);
	Page::set_height(2400);
	tree.step(1 / 60.0);
	EXPECT_EQ(page.rect(), Rect(0, 0, 1080, 2400));
	EXPECT_EQ(page.scale(), Vec2(2, 2));
}
