/*
 * Checks that finds, goods, machine parts and strata map to the right cells of their picture
 * sheets, that the sheets are large enough, and that textures and materials are shared or
 * forgotten as meant. DigArt keeps loaded strata between calls, so tests that touch them end with
 * keep_layers({}) to leave none for the next.
 */
#include "src/dig/art/dig_art.h"

#include "engine/base/files.h"
#include "engine/base/switches.h"

#include <gtest/gtest.h>

using Line = DigData::Line;

TEST(DigArt, EveryFindHasItsCell) {
	struct Row {
		int find, cell;
	};
	// A flawless find shares the cell of the ordinary one, and numbers that are no find fall back
	// to cell 0.
	for (auto [find, cell] : {Row{0, 0}, {-5, 0}, {1, 0}, {14, 13}, {14 + DigData::FLAWLESS, 13}, {18, 17}, {DigData::GEODE, 20}, {32, 24}, {71, 63}}) {
		EXPECT_EQ(DigArt::find_cell(find), cell) << find;
		// Sheets have eight cells of 256 pixels to a row: cell 13 is column 5 in row 1, so it
		// starts at 1280, 256.
		EXPECT_EQ(DigArt::icon_src(find), Rect(cell % 8 * 256, cell / 8 * 256, 256, 256)) << find;
	}
}

TEST(DigArt, WhatIsSoldHasAPictureByItsName) {
	struct Row {
		TextureRef picture;
		int cell;
	};
	// Unknown or extreme input still gets a picture: "anvil" shows the cell of dynamite, part
	// level 0 looks like level 1, and level 99 like the last one.
	const Row ROWS[] = {
		{DigArt::item_texture("dynamite"), 24}, {DigArt::item_texture("charge"), 25}, {DigArt::item_texture("balloon"), 26},
		{DigArt::item_texture("patch"), 27}, {DigArt::item_texture("fuel"), 28}, {DigArt::item_texture("beacon"), 29},
		{DigArt::item_texture("anvil"), 24}, {DigArt::gadget_texture("dock"), 32}, {DigArt::gadget_texture("magnet"), 33},
		{DigArt::gadget_texture("refiner"), 34}, {DigArt::part_texture(Line::DRILL, 0), 40}, {DigArt::part_texture(Line::DRILL, 1), 40},
		{DigArt::part_texture(Line::DRILL, 8), 44}, {DigArt::part_texture(Line::LAMP, 9), 79}, {DigArt::part_texture(Line::LAMP, 99), 79},
		{DigArt::find_texture(2, true), 1},
	};
	for (const Row& row : ROWS) {
		ASSERT_TRUE(row.picture);
		EXPECT_EQ(row.picture->whole(), DigArt::pics());
		EXPECT_EQ(row.picture->part(), Rect(row.cell % 8 * 256, row.cell / 8 * 256, 256, 256)) << row.cell;
	}
	EXPECT_EQ(DigArt::relic_shadow(DigData::RELIC_BASE)->part(), Rect(0, 384, 128, 128));
}

// The sheets must reach as far as their last cell, and each stratum's rock fill the square that its banner is cut from.
TEST(DigArt, PicturesHaveTheSizesThatAllRelyOn) {
	EXPECT_EQ(DigArt::finds()->size(), Vec2(2048, 2048));
	// Ten rows of eight, because the lamp parts reach up to cell 79.
	EXPECT_EQ(DigArt::pics()->size(), Vec2(2048, 2560));
	EXPECT_EQ(DigArt::fills()->size(), Vec2(2048, 2048));
	EXPECT_EQ(DigArt::atlas()->size(), Vec2(768, 768));
	EXPECT_EQ(DigArt::surface("clouds")->size(), Vec2(2048, 512));
	for (int layer = 0; layer < DigData::LAYERS; ++layer) {
		const auto [even, odd] = DigArt::layer_textures(layer);
		ASSERT_TRUE(even && odd) << DigArt::layer_key(layer);
		EXPECT_EQ(even->size(), Vec2(1024, 1024));
		EXPECT_EQ(odd->size(), Vec2(1024, 1024));
	}
	for (const char* name : {"sky", "sky1", "sky2", "sky3", "hills", "beacon", "yard1", "yard2", "yard3"}) EXPECT_TRUE(DigArt::surface(name)) << name;
	DigArt::keep_layers({});
}

TEST(DigArt, StrataFarFromTheCameraAreForgotten) {
	// Holding on to both textures keeps the old slate alive, so one loaded anew can't turn up at
	// the same address and pass for it.
	const TextureRef clay = DigArt::layer_textures(1).first, slate = DigArt::layer_textures(3).first;
	DigArt::keep_layers({1, 2});
	EXPECT_EQ(DigArt::layer_textures(1).first, clay);
	EXPECT_NE(DigArt::layer_textures(3).first, slate);
	DigArt::keep_layers({});
}

TEST(DigArt, WithoutADisplayNothingIsLoadedAhead) {
	const std::string file = "assets/dig/layers/hush_0.webp";
	const bool display = has_display();
	// Drops strata left by earlier tests, or the file could count as loaded before anything was
	// asked for.
	DigArt::keep_layers({});
	set_has_display(false);
	DigArt::preload_layer(10);
	EXPECT_FALSE(Texture::is_loaded(file));
	set_has_display(true);
	DigArt::preload_layer(10);
	EXPECT_TRUE(DigArt::layer_textures(10).first);
	EXPECT_TRUE(Texture::is_loaded(file));
	// The display switch holds for the whole process, so it goes back to what it was.
	set_has_display(display);
	DigArt::keep_layers({});
}

TEST(DigArt, EachPaintIsOneMaterialAndTheYardsYellowNone) {
	// Paints run from 1 to 5; numbers on either side have no material.
	for (int none : {-1, 0, 6}) EXPECT_FALSE(DigArt::paint_material(none));
	EXPECT_TRUE(DigArt::paint_material(5));
	EXPECT_EQ(DigArt::paint_material(2), DigArt::paint_material(2));
	EXPECT_TRUE(DigArt::paint_material(2)->get("sheen"));
	EXPECT_FALSE(DigArt::paint_material(1)->get("sheen"));
}

TEST(DigArt, ClaimsRepeatTheirLooks) {
	EXPECT_EQ(DigData::claim_look(1), DigData::claim_look(5));
	EXPECT_EQ(DigArt::claim_grade(0).a, 0);
	EXPECT_EQ(DigArt::claim_dark(0), WHITE);
	EXPECT_EQ(DigArt::claim_hills(-1), WHITE);
	// Looks come round every four claims: 5 matches 1, and 99 is 24 rounds and 3.
	EXPECT_EQ(DigArt::claim_dark(99), DigArt::claim_dark(3));
}
