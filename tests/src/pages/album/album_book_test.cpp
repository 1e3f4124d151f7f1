/*
 * Tests the album page and its pieces by reading the texts that a person would see, tapping and
 * flinging, and comparing places on the screen. A test may fill a save or a linked house, then
 * shows the book on the host and steps the tree so that layout, scrolling and drawing can go on.
 * Set counts from before a run make the page put that run's gains first. The drawing test also
 * looks into the views in which prize tokens are drawn, since a token can have its texture before
 * its tile is filled.
 */
#include "src/pages/album/album_book.h"

#include "engine/base/text.h"
#include "engine/geometry/drawn.h"
#include "engine/tree/tree.h"
#include "engine/ui/inspect.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/scroll.h"
#include "engine/ui/touches.h"
#include "src/looks/coin_look.h"
#include "src/pages/album/album_pieces.h"
#include "src/pages/album/prize_tokens.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "src/prizes/things/things.h"
#include "tests/src/floor/house.h"
#include "tools/services/service_stand_in.h"

#include <gmock/gmock.h>

#include <thread>

using testing::ElementsAre, testing::IsEmpty;

namespace {

// Gives each member of a set the same count: {"ocean", 3} means 3 of every prize in it, which
// makes the set silver.
AlbumSets::Counts counts(const std::vector<std::pair<Id, int>>& sets) {
	AlbumSets::Counts counts;
	for (const auto& [set, count] : sets)
		for (Id prize : AlbumSets::info(set)->members) counts[prize] = count;
	return counts;
}

Map found_first(Id prize, int by, const List& all) {
	return {{"prize_id", prize.text()}, {"first_found_by", by}, {"first_found_at", "2026-03-04T09:00:00Z"}, {"found_by", all}};
}

class AlbumBookTest : public testing::Test {
protected:
	Tree tree;
	SaveData save;
	Screens& host = tree.root().make<Screens>();

	// The height is shared by all pages, and one test changes it.
	~AlbumBookTest() override { Page::set_height(2400); }
	void win(const AlbumSets::Counts& prizes) {
		for (const auto& [prize, count] : prizes)
			for (int i = 0; i < count; ++i) save.record_prize(prize);
	}
	void wait(double seconds) {
		// The small tolerance keeps a rounding rest from adding a frame: 0.1 seconds is 6 steps.
		for (; seconds > 1e-6; seconds -= 1 / 60.0) tree.step(1 / 60.0);
	}
	std::vector<std::string> texts(const char* piece) { return Inspect::texts(*host.page()->find(piece)); }
	// The headline and the lines of what is told of a tapped prize.
	std::vector<std::string> told_of(const std::string& prize) {
		EXPECT_EQ(Touches::tap(tree, "Prize_" + prize), "");
		wait(0.1);
		return texts("Detail");
	}
};

template <class T>
std::vector<T*> nodes(Node& in) {
	std::vector<T*> found;
	in.each_in_branch([&](Node& node) {
		if (auto* one = dynamic_cast<T*>(&node)) found.push_back(one);
	});
	return found;
}

// Whether the prize stands in the picture of which the token shows a tile.
bool has_picture(const PrizeToken& token) {
	if (!token.texture()) return false;
	for (View* view : nodes<View>(token.tree()->root())) {
		// The token holds a tile; the view that draws it holds the whole picture, which links the
		// two.
		if (view->texture() != token.texture()->whole()) continue;
		const std::vector<MeshNode*> there = nodes<MeshNode>(*view);
		// PrizeTokens3_originals gives the set originals. A name without an underscore is used
		// whole, because npos + 1 is 0, and matches no set; that is a picture of coins.
		const AlbumSets::Set* set = AlbumSets::info(view->name().substr(view->name().find('_') + 1));
		if (!set) return !there.empty();  // all coins come at once
		const Vec2 at = token.texture()->part().position / float(PrizeTokens::TILE);
		// Turns the tile's place back into a member, five to a row: column 1 in row 1 is 1 * 5 + 1
		// = 6, the seventh member.
		const MeshRef mesh = Things::mesh(Things::index_of(set->members[int(at.y) * 5 + int(at.x)]));
		return std::ranges::any_of(there, [&](MeshNode* node) { return node->mesh() == mesh; });
	}
	return false;
}

}  // namespace

// ---- Pieces

TEST(AlbumPieces, ACellTellsHowFarAPrizeIsAndWhoInTheHouseHadItFirst) {
	Tree tree;
	struct Row {
		int count;
		const char* first;
		std::vector<std::string> texts;
	};
	// Bronze starts at 1, silver at 3 and gold at 8, and the fraction counts toward the next one:
	// 7 found is silver at 7/8.
	for (const Row& row : {Row{0, "", {"NOT YET"}}, {0, "Bo", {"Red Fox", "FIRST: BO"}}, {1, "", {"Red Fox", "BRONZE  1/3"}},
	                       {7, "you", {"Red Fox", "SILVER  7/8", "FIRST: YOU"}}, {8, "", {"Red Fox", "GOLD"}}})
		EXPECT_EQ(Inspect::texts(tree.root().add(AlbumPieces::cell("fox", row.count, row.first))), row.texts);
}

TEST(AlbumPieces, ASetTellsWhatItGivesAndWhatTheNextFinishTakes) {
	Tree tree;
	struct Row {
		int count;
		AlbumPieces::Gain gain;
		std::vector<std::string> texts;
	};
	const std::string table = " The table can be shoved by birds.", one = "One nudge charge every round, from round one." + table;
	for (const Row& row : {
			 Row{0, AlbumPieces::NOTHING, {"THINGS WITH WINGS", "0 / 5", "PERK, 5 TO GO: UPDRAFT", one}},
			 {1, AlbumPieces::COMPLETED,
	          {"THINGS WITH WINGS", "BRONZE", "NEW: UPDRAFT", one, "SILVER WHEN ALL 5 HAVE 3: 2 NUDGES A ROUND"}},
			 {8, AlbumPieces::RISEN, {"THINGS WITH WINGS", "GOLD", "GOLD: UPDRAFT", "3 nudge charges every round, from round one." + table}}})
		EXPECT_EQ(Inspect::texts(tree.root().add(AlbumPieces::header(*AlbumSets::info("wings"), counts({{"wings", row.count}}), row.gain))), row.texts);
}

// ---- The page

TEST_F(AlbumBookTest, ATappedPrizeIsToldOf) {
	auto house = House::linked();
	// The last entry isn't a map and has to be skipped. The house's 3 are owl and koi from this
	// album and fox from the save.
	house->state.set("album", List{found_first("owl", 3, List{3, 1}), found_first("koi", 2, List{2}), "rubbish"});
	win({{"fox", 1}, {"owl", 9}});
	AlbumBook::show_on(host, &save, house.get());
	wait(1);
	EXPECT_THAT(texts("Detail"), ElementsAre("2 OF 158 FOUND.  0 OF 19 SETS", testing::StartsWith("The house has 3 of 158.")));
	EXPECT_THAT(told_of("fox"), ElementsAre("RED FOX", "Clever, gorgeous, and absolutely in your trash. Owns it.  The Night Shift.\n"
	                                                   "Bronze, 1 found. 2 more to silver."));
	EXPECT_THAT(told_of("owl"), ElementsAre("BARN OWL", "Silent, wise, and judging every drop you have ever made.  The Night Shift.\n"
	                                                    "Gold, 9 found. Gold. done.\nFirst found by Bo on 2026-03-04. Found by Bo, you."));
	// koi isn't in the save, so no count is told; with a single finder, the list of finders is
	// left out too.
	EXPECT_THAT(told_of("koi"), ElementsAre("KOI", "Worth more than your car and it knows. Lives in a pond anyway.  The Riverbank.\n"
	                                               "First found by Maximilian on 2026-03-04."));
	EXPECT_THAT(told_of("key"), ElementsAre("NOT FOUND YET", "Still inside the machine, where it is very happy and you are not.  The Originals."));
}

TEST_F(AlbumBookTest, WhatARunMadeBetterComesFirst) {
	win(counts({{"ocean", 3}, {"wings", 1}, {"ranch", 1}}));
	int backs = 0;
	// Against these counts wings is newly complete, ocean went from bronze to silver, and ranch is
	// unchanged, so it gets no line and no place at the front.
	AlbumBook::show_on(host, &save, nullptr, [&] { ++backs; }, counts({{"ocean", 1}, {"ranch", 1}}));
	wait(1);
	EXPECT_THAT(texts("Callout"), ElementsAre("2 SETS COMPLETE", "Things With Wings. Updraft is on from your next run, for good.",
	                                          "The Deep End went silver. Undertow grows from your next run."));
	std::vector<std::string> sets, chips = texts("SetChips");
	for (const std::string& text : texts("ScrollFrame"))
		for (const AlbumSets::Set* set : AlbumSets::families())
			if (text == Text::upper(set->name)) sets.push_back(text);
	EXPECT_THAT(std::vector(sets.begin(), sets.begin() + 4), ElementsAre("THINGS WITH WINGS", "THE DEEP END", "THE NIGHT SHIFT", "THE RIVERBANK"));
	// The chips aren't led by the gains: The Night Shift stays first.
	EXPECT_THAT(std::vector(chips.begin(), chips.begin() + 3), ElementsAre("THE NIGHT SHIFT", "THINGS WITH WINGS", "THE DEEP END"));
	EXPECT_EQ(Touches::tap(tree, "BACK"), "");
	EXPECT_EQ(backs, 1);
}

TEST_F(AlbumBookTest, AChipBringsItsSetToTheTop) {
	AlbumBook::show_on(host, nullptr, nullptr);
	wait(1);
	const double top = dynamic_cast<Control*>(host.page()->find("ScrollFrame"))->page_rect().position.y;
	for (const char* set : {"toy_box", "wings"}) {
		EXPECT_EQ(Touches::tap(tree, std::string("Chip_") + set), "");
		wait(0.3);
		EXPECT_NEAR(dynamic_cast<Control*>(host.page()->find(std::string("Set_") + set))->page_rect().position.y, top, 1);
	}
}

TEST_F(AlbumBookTest, TheChipsGoAlongWithTheList) {
	win(counts({{"wings", 1}}));
	AlbumBook::show_on(host, &save, nullptr, {}, AlbumSets::Counts());  // that set comes first
	wait(1);
	const auto piece = [&](const std::string& name) -> Control& { return dynamic_cast<Control&>(*host.page()->find(name)); };
	for (const char* set : {"riverbank", "ocean", "night_shift", "toy_box"}) {
		// Scrolls the list itself, with no tap, so the chip strip has to follow on its own.
		piece("ScrollFrame").child_of_kind<Scroll>()->show_at_start(piece(std::string("Set_") + set));
		wait(0.3);
		EXPECT_NEAR(piece(std::string("Chip_") + set).page_rect().position.x, piece("SetChips").page_rect().position.x, 1) << set;
	}
}

// One object is drawn a frame, and nobody waits for those that were scrolled past.
TEST_F(AlbumBookTest, AfterFlingsAndJumpsTheCardsInViewComeFirst) {
	CoinLook::prize_material();  // reads its pictures, for which the tokens would wait
	for (Id prize : Prizes::collection()) save.record_prize(prize);
	AlbumBook::show_on(host, &save, nullptr);
	Layout::settle();
	wait(1);
	const Rect window = dynamic_cast<Control*>(host.page()->find("ScrollFrame"))->page_rect();
	const auto expect_cards_at_once = [&](const char* after) {
		// With bare set, just the tokens in view that have no picture yet are counted; otherwise
		// all in view are.
		const auto count = [&](bool bare) {
			return std::ranges::count_if(nodes<PrizeToken>(*host.page()), [&](PrizeToken* token) {
				return window.holds(token->page_rect().center()) && !(bare && has_picture(*token));
			});
		};
		// Without a missing picture to begin with, the check below would prove nothing.
		ASSERT_GT(count(true), 0) << after;
		int frames = 0;
		for (; count(true) > 0; ++frames) tree.step(1 / 60.0);
		// At one object a frame, the cards in view need at most as many frames as there are cards;
		// time spent on others first shows as extra frames.
		EXPECT_LE(frames, count(false)) << after;
	};
	for (int i = 0; i < 8; ++i) {
		Touches::deliver(tree, {.phase = Touch::PRESS, .position = {500, 1900}});
		// Four moves, to 1600, 1300, 1000 and 700, one a frame. The next press follows the lift
		// with no frame between.
		for (float y = 1600; y > 500; y -= 300) {
			tree.step(1 / 60.0);
			Touches::deliver(tree, {.phase = Touch::MOVE, .position = {500, y}});
		}
		Touches::deliver(tree, {.phase = Touch::LIFT, .position = {500, 700}});
	}
	Touches::deliver(tree, {.phase = Touch::PRESS, .position = {500, 1900}});  // stops the list
	expect_cards_at_once("flings");
	// Lifted only now, so the list was held still while the frames were counted.
	Touches::deliver(tree, {.phase = Touch::LIFT, .position = {500, 1900}});
	for (const char* set : {"holiday_leftovers", "mad_lab", "sofa_cushions"}) {
		EXPECT_EQ(Touches::tap(tree, std::string("Chip_") + set), "");
		// Three frames are too few to draw a whole set, so work is left over when the next jump
		// comes.
		wait(0.05);
	}
	expect_cards_at_once("jumps");
}

TEST_F(AlbumBookTest, TheHouseIsAskedOnceAndThePageIsRenewedIfItsAlbumChanged) {
	ServiceStandIn service;
	service.start();
	for (bool changed : {true, false}) {
		ArcadeClient& client = tree.root().make<ArcadeClient>();
		client.base_url = service.url();
		client.token = "key";
		// Plays the arrival of an answer by hand, so it comes at a known moment.
		auto answer = [&](Id found) {
			client.state.set("album", List{found_first(found, 2, List{2})});
			client.state_updated();
		};
		client.state = {{"album", List{found_first("owl", 2, List{2})}}};
		AlbumBook::show_on(host, &save, &client);
		Control* first = host.page();
		answer(changed ? "fox" : "owl");
		Control* second = host.page();
		EXPECT_EQ(second != first, changed);
		answer("koi");
		EXPECT_EQ(host.page(), second) << "nobody asked for this one";
		// The service counts over both rounds: the first shows the book twice and so asks twice,
		// which makes the opening of the second round the third request.
		const int asked = changed ? 1 : 3;
		for (int i = 0; i < 2000 && service.calls("GET /api/arcade/state") < asked; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
		EXPECT_EQ(service.calls("GET /api/arcade/state"), asked);

		AlbumBook::show_on(host, &save, &client);
		// An answer that comes after closing must not open the page again.
		host.close();
		answer("bison");
		EXPECT_FALSE(host.is_open());
	}
}

TEST_F(AlbumBookTest, TheLongestTextsFitOnEveryPhone) {
	auto house = House::linked();
	List album;
	for (Id prize : Prizes::collection()) album.push_back(found_first(prize, 4, List{1, 2, 3, 4}));
	house->state.set("album", album);
	house->state.set("players", List{Map{{"id", 4}, {"name", "Bartholomew the Unlikely"}}});
	AlbumSets::Counts before, after;
	// From 1 to 7 takes each prize from bronze to silver, one short of gold, so there are gains to
	// announce and progress still to show.
	for (Id prize : Prizes::collection()) before[prize] = 1, after[prize] = 7;
	win(after);
	for (double height : {1920, 2160, 2400, 2640}) {
		Page::set_height(height);
		AlbumBook::show_on(host, &save, house.get(), [] {}, before);
		wait(1);
		EXPECT_THAT(Inspect::problems(tree), IsEmpty()) << height;
		told_of("opossum");
		EXPECT_THAT(Inspect::problems(tree), IsEmpty()) << height;
		AlbumBook::show_on(host, nullptr, nullptr);
		wait(1);
		EXPECT_THAT(Inspect::problems(tree), IsEmpty()) << height;
	}
}
