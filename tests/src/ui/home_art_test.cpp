/*
 * Checks how the home page's pictures are found, cut and moved. Drawings are recorded in a
 * DrawList and turned back into rectangles by patches, so frames and crops can be compared with
 * plain numbers. The bulbs and the screen are nodes posed at chosen seconds; part reaches their
 * children by place, so these tests depend on the order in which the children were added.
 */
#include "src/ui/home_art.h"

#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "src/ui/home_art/bulbs.h"
#include "src/ui/home_art/screen.h"
#include "src/ui/ui_kit.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

TextureRef blank(int width, int height) { return std::make_shared<Texture>(Picture(width, height)); }

// What a drawing shows of a picture: rectangles on the page.
std::vector<Rect> patches(const std::function<void(Canvas&)>& paint) {
	DrawList list;
	Canvas canvas(list);
	paint(canvas);
	std::vector<Rect> all;
	// A quad is four vertices in a row; the first and third are opposite corners, so their
	// difference is its size.
	for (size_t i = 0; i < list.vertices.size(); i += 4) all.emplace_back(list.vertices[i].position, list.vertices[i + 2].position - list.vertices[i].position);
	return all;
}

const CanvasItem& part(const Node& of, size_t place) { return dynamic_cast<const CanvasItem&>(*of.children().at(place)); }

}  // namespace

TEST(HomeArt, FindsPicturesByShortNamesAndLeavesOutWhatIsMissing) {
	UserFolder folder;
	const std::string before = Files::asset_path("");
	UiKit::display().width("A", 10);  // typefaces lie among the other assets
	std::filesystem::create_directories(Files::user_path("assets/home"));
	Files::write_whole("assets/home/small_frame.png", Picture(100, 120).png());
	// PNG bytes under a .webp name: this loads if the format is told by the content and not by the
	// ending.
	Files::write_whole("assets/home/renamed.webp", Picture(7, 7).png());
	Files::set_asset_folder(Files::user_folder());
	TextureRef frame = HomeArt::tex("small_frame"), other = HomeArt::tex("renamed");
	EXPECT_FALSE(HomeArt::tex("no_such_picture"));
	// Put back before the first ASSERT, which would leave the test early with the temporary folder
	// still in place for those that follow.
	Files::set_asset_folder(before);
	ASSERT_TRUE(frame);
	EXPECT_EQ(frame->size(), Vec2(100, 120));
	ASSERT_TRUE(other);

	// Cut at 25, 25, 25 and 50 pixels, the borders are drawn 20, 20, 20 and 40 wide. The 10 lets
	// the frame reach out on all sides: 200 x 100 at (100, 100) becomes 220 x 120 at (90, 90),
	// which leaves 180 x 60 for the middle.
	const HomeArt::Frame KIND{{25, 25, 25, 50}, 10};
	auto drawn = [&](const char* name, const Rect& r) { return patches([&](Canvas& canvas) { HomeArt::draw_frame(canvas, KIND, name, r); }); };
	std::vector<Rect> all = drawn("small_frame", {100, 100, 200, 100});
	ASSERT_EQ(all.size(), 9u);
	EXPECT_EQ(all[0], Rect(90, 90, 20, 20)) << "a corner keeps its shape, at 1 / 1.25 of its pixels";
	EXPECT_EQ(all[4], Rect(110, 110, 180, 60));
	EXPECT_EQ(all[8], Rect(290, 170, 20, 40));
	EXPECT_EQ(drawn("small_frame", {0, 0, 10, 10}).size(), 4u) << "corners alone where there is no room";
	EXPECT_THAT(drawn("no_such_picture", {0, 0, 100, 100}), ElementsAre());
}

TEST(HomeArt, CropsPicturesAroundTheirFocus) {
	TextureRef art = blank(1000, 500);
	const Rect r(10, 20, 200, 200);
	struct Row {
		double focus, left;  // shares of the picture's width
	};
	// The square shows 500 of the picture's 1000 pixels across, so the left edge is the focus less
	// 0.25, held between 0 and 0.5: a focus of 0.1 gives 0, and 1 gives 0.5.
	for (const Row& row : {Row{0.5, 0.25}, {0, 0}, {0.1, 0}, {1, 0.5}}) {
		const Vec2 focus(row.focus, 0.5);
		EXPECT_EQ(HomeArt::cover_point(art, r, focus, {row.left, 0}), r.position) << row.focus;
		EXPECT_EQ(HomeArt::cover_point(art, r, focus, {row.left + 0.5, 1}), r.end());
	}
	EXPECT_THAT(patches([&](Canvas& canvas) { HomeArt::draw_cover(canvas, art, {0, 0, 0, 50}); }), ElementsAre());
}

TEST(HomeArt, ADressedButtonSinksAndDarkensWhileHeld) {
	Button button("GO");
	HomeArt::dress(button, HomeArt::key(HomeArt::RED));
	const Sides rest = button.ground(Button::REST).margins, held = button.ground(Button::PRESSED).margins;
	EXPECT_EQ(rest, Sides(14, 14, 14, 24));
	// Three pixels pass from the bottom to the top; the sum stays 38, so the button keeps its
	// height.
	EXPECT_EQ(held, Sides(14, 17, 14, 21));
	EXPECT_EQ(button.ground(Button::DISABLED).margins, rest);
	HomeArt::Box dim = HomeArt::key(HomeArt::RED, 0.5).dimmed(0.78);
	EXPECT_NEAR(dim.tint.r, 0.39, 1e-6);
	EXPECT_EQ(dim.tint.a, 1);
	EXPECT_EQ(dim.frame, "key_red");
}

TEST(HomeArt, GoldKeysReadInInkAndAllOthersInOutlinedCream) {
	for (auto [color, ink] : {std::pair(HomeArt::GOLD, true), {HomeArt::STEEL, false}}) {
		auto key = HomeArt::key_button("CREDITS", 96, color, 40);
		EXPECT_EQ(key->text_color(Button::REST), ink ? UiKit::INK : UiKit::CREAM);
		EXPECT_EQ(key->text_color(Button::DISABLED), ink ? UiKit::INK_SOFT : UiKit::CREAM_DIM);
		EXPECT_EQ(key->style().outline, ink ? 0 : 4);
	}
}

TEST(Bulbs, StandEvenlyAndTakeTurns) {
	auto across = [](double width) {
		std::vector<double> x;
		for (const Vec2& spot : HomeArt::Bulbs::spots({width, 26})) x.push_back(spot.x);
		return x;
	};
	EXPECT_THAT(across(100), ElementsAre(12.5, 37.5, 62.5, 87.5));
	EXPECT_EQ(across(1000).size(), 17u);
	for (int lead : {0, 1}) {
		HomeArt::Bulbs row(lead);
		EXPECT_TRUE(part(row, 0).visible() && part(row, 1).visible());
		for (double seconds : {0.0, 0.79, 0.81, 1.61}) {
			row.pose(seconds);
			// The two swap every 0.8 s: 0.79 is turn 0, 0.81 turn 1 and 1.61 turn 2, which is even
			// again. A lead of 1 turns this round.
			const int lit = (int(seconds / 0.8) + lead) % 2;
			EXPECT_TRUE(part(row, lit).visible()) << seconds;
			EXPECT_FALSE(part(row, 1 - lit).visible()) << seconds;
		}
	}
}

// Its pieces: five glints, the sheen, the glass.
TEST(Screen, GlintsOneAfterAnotherAndNowAndThenASheen) {
	const HomeArt::ScreenArt& art = HomeArt::screen_art("pusher");
	HomeArt::Screen screen(blank(400, 400), std::vector(art.spots.begin(), art.spots.end()), art.focus);
	screen.place({0, 0, 400, 400});
	Layout::settle(screen);
	struct Row {
		double seconds;
		int glint;                    // the only one that flares; -1: none
		double light;                 // of it
		std::optional<double> sheen;  // where its middle is
	};
	// The glints start 1.3 s apart and flare as half a sine wave over 0.9 s, so the first is
	// brightest at 0.45 and, after a round of 6.5 s, at 6.95. The sheen covers 440 pixels in 0.7 s
	// from -240 on and comes again after 7 s, hence 200 at both 0.7 and 7.7.
	for (const Row& row : {Row{0, -1, 0, -240}, {0.45, 0, 1, 42.857}, {0.7, 0, 0.6428, 200}, {1.1, -1, 0, 451.43}, {1.75, 1, 1, {}},
	                       {6.05, 4, 0.1736, {}}, {6.95, 0, 1, {}}, {7.7, -1, 0, 200}}) {
		screen.pose(row.seconds);
		for (int i = 0; i < 5; ++i) EXPECT_NEAR(part(screen, i).alpha(), i == row.glint ? row.light : 0, 1e-4) << row.seconds << ", " << i;
		EXPECT_EQ(part(screen, 5).visible(), row.sheen.has_value()) << row.seconds;
		if (row.sheen) {
			EXPECT_NEAR(part(screen, 5).position().x, *row.sheen, 0.01) << row.seconds;
		}
	}
	screen.pose(0.45);
	EXPECT_NEAR(part(screen, 0).scale().x, 0.64, 1e-6);
	// The picture lies 8 pixels inside the 400, and (0.37, 0.45) is the first spot as a share of
	// the remaining 384.
	EXPECT_EQ(part(screen, 0).position(), Vec2(8 + 384 * 0.37, 8 + 384 * 0.45));
	screen.place({0, 0, 600, 400});
	Layout::settle(screen);
	EXPECT_NEAR(part(screen, 0).alpha(), 1, 1e-6) << "another size, the same moment";
	screen.rest();
	EXPECT_EQ(part(screen, 0).alpha(), 0);
	EXPECT_FALSE(part(screen, 5).visible());
}

TEST(Screen, ItsLightsMoveWithoutBeingDrawnAnew) {
	Tree tree;
	HomeArt::Screen& screen = tree.root().make<HomeArt::Screen>(blank(400, 400), std::vector<Vec2>{{0.3, 0.3}, {0.7, 0.7}});
	screen.place({0, 0, 400, 400});
	HomeArt::Bulbs& bulbs = tree.root().make<HomeArt::Bulbs>();
	auto play = [&] {
		for (double seconds = 0; seconds < 8; seconds += 0.05) {
			screen.pose(seconds);
			bulbs.pose(seconds);
			tree.step(0.05);
			CanvasScene::collect(tree.root());
		}
		return CanvasScene::recordings();
	};
	const uint64_t drawn = play();
	// Eight seconds take in a whole round of glints and a returning sheen, so the first play may
	// record what it needs; the second must add nothing to the count.
	EXPECT_EQ(play(), drawn);
}
