/*
 * Checks that the game's kinds have pictures, that the pictures don't touch their edges, and that
 * the drawing functions put things where they should. Drawings are made into a DrawList without a
 * window, and the tests read the vertices back. Y grows downwards, so a smaller y is higher up.
 */
#include "src/picnic/lawn/picnic_art.h"

#include "engine/geometry/sprites.h"
#include "src/picnic/rules/picnic_game.h"

#include <gtest/gtest.h>

namespace {

// Where a drawing put a picture or a shape.
Rect extent(const std::function<void(Canvas&)>& draw) {
	DrawList list;
	Canvas canvas(list);
	draw(canvas);
	// Starts inside out so the first vertex sets both corners. If nothing is drawn the size stays
	// hugely negative and fails any check for a least size.
	Vec2 low(1e9f), high(-1e9f);
	for (const DrawList::Vertex& v : list.vertices) low = glm::min(low, v.position), high = glm::max(high, v.position);
	return {low, high - low};
}

TEST(PicnicArt, EverythingOfTheGameIsPainted) {
	for (const PicnicGame::BugKind& bug : PicnicGame::BUGS) EXPECT_TRUE(PicnicArt::art("bug_" + bug.id.text())) << bug.id.text();
	for (const PicnicGame::TowerKind& tower : PicnicGame::TOWERS) EXPECT_TRUE(PicnicArt::art("tower_" + tower.id.text())) << tower.id.text();
	for (const char* name : {"lawn", "dirt", "thumb", "hamper"}) EXPECT_TRUE(PicnicArt::art(name)) << name;
	EXPECT_FALSE(PicnicArt::art("bug_elephant"));
}

// But the cloth, which fills its picture.
TEST(PicnicArt, NothingIsCutOffByItsPicturesEdge) {
	for (const char* atlas : {"bugs", "things", "towers"})
		for (const auto& [name, sprite] : Sprites::load(std::string("assets/picnic/") + atlas + ".webp").all()) {
			if (name == "cloth") continue;
			const Rect& part = sprite->part();
			const Picture seen = sprite->whole()->picture().part(int(part.position.x), int(part.position.y), int(part.size.x), int(part.size.y));
			int most = 0;
			// Finds the strongest alpha on the outermost pixels. Under 20 of 255 passes, so a
			// faint soft rim is allowed but a drawing cut by its edge isn't.
			for (int y = 0; y < seen.height; ++y)
				for (int x = 0; x < seen.width; ++x)
					if (x == 0 || y == 0 || x == seen.width - 1 || y == seen.height - 1) most = std::max<int>(most, seen.at(x, y)[3]);
			EXPECT_LT(most, 20) << name;
		}
}

TEST(PicnicArt, EachBiteShowsOnTheCake) {
	auto part = [](int slices) {
		DrawList list;
		Canvas canvas(list);
		PicnicArt::cake(canvas, {0, 0}, 100, slices, 8);
		// The first vertex's place in the texture is enough to tell one picture of the cake from
		// the next.
		return list.vertices[0].uv;
	};
	for (int slices = 0; slices < 8; ++slices) EXPECT_NE(part(slices), part(slices + 1)) << slices;
}

TEST(PicnicArt, ATowerStandsOnItsFootAndIsSquashedByItsKick) {
	auto top = [](double kick) {
		return extent([&](Canvas& canvas) { PicnicArt::tower(canvas, "swatter", {0, 0}, 100, 0, 0, kick); }).position.y;
	};
	// At size 100 the top is at 42 - 110 = -68. A kick of 1 presses it down by more than 10, one
	// of -1 stretches it up as much.
	EXPECT_NEAR(top(0), 42 - 110, 0.5);
	EXPECT_GT(top(1), top(0) + 10);
	EXPECT_LT(top(-1), top(0) - 10);
}

TEST(PicnicArt, WhatHasNoPictureGetsAShape) {
	for (Id kind : {"elephant", "moth"})
		EXPECT_GT(extent([&](Canvas& canvas) { PicnicArt::bug(canvas, kind, {0, 0}, 100, {1, 0}, 0, true); }).size.x, 20) << kind.text();
}

}  // namespace
