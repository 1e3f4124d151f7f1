#include "src/city/view/city_sprites.h"

#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

#include <cstring>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class CitySpritesOf : public testing::Test {
protected:
	UserFolder files;
	const std::string folder = Files::user_path("sprites/");

	// Clear but for its right half.
	void paint(const std::string& file, int width = 20, int height = 30) {
		Picture picture(width, height);
		for (int y = 0; y < height; ++y)
			for (int x = width / 2; x < width; ++x) picture.set(x, y, WHITE);
		Files::make_folder(folder);
		ASSERT_TRUE(Files::write_whole(folder + file, picture.png()));
	}
};

}  // namespace

TEST_F(CitySpritesOf, WhatIsNotWholeIsLeftOut) {
	for (const char* file : {"hut.png", "hut_night.png", "flat.png", "grass.png", "b.png", "a.png"}) paint(file);
	Files::write_whole(folder + "anchors.json", R"({
		"hut": {"file": "hut.png", "centre": [10, 20], "bottom": [10, 26]},
		"flat": {"file": "flat.png", "centre": [10, 20], "bottom": [10, 20]},
		"lost": {"file": "lost.png", "centre": [10, 20], "bottom": [10, 26]},
		"text": "hut.png",
		"ground_grass": {"file": "grass.png", "texture": true},
		"egg_b": {"file": "b.png", "centre": [1, 1], "bottom": [1, 2], "stands_for": "res_plain"},
		"egg_a": {"file": "a.png", "centre": [1, 1], "bottom": [1, 2], "stands_for": "res_"}})");
	const CitySprites sprites(folder);
	const CitySprites::Sprite* hut = sprites.find("hut");
	ASSERT_TRUE(hut);
	EXPECT_DOUBLE_EQ(hut->scale, 4);  // half a tile's height is 24
	EXPECT_TRUE(hut->night);
	EXPECT_FALSE(sprites.find("egg_a")->night);
	for (const char* name : {"flat", "lost", "text", "ground_grass", "nobody"}) EXPECT_FALSE(sprites.find(name)) << name;
	EXPECT_TRUE(sprites.ground("ground_grass"));
	EXPECT_FALSE(sprites.ground("hut"));
	EXPECT_THAT(sprites.oddities("res"), ElementsAre("egg_a", "egg_b"));
	EXPECT_THAT(sprites.oddities("park"), IsEmpty());

	// On the map a pixel is 4 wide here, and the left half is clear.
	for (auto [from_middle, solid] : {std::pair(Vec2(2, -2), true), {{-2, -2}, false}, {{39, -79}, true}, {{41, 0}, false}, {{2, 41}, false}})
		EXPECT_EQ(hut->solid(from_middle), solid) << from_middle.x << ", " << from_middle.y;
}

// They lie in the same places.
TEST(CitySprites, AreAsLargeByNightAsByDay) {
	const std::vector<std::string> files = Texture::in_folder("assets/city/sprites");
	Texture::load_all_ahead(files);
	int lit = 0;
	for (const std::string& night : files) {
		const size_t ending = night.find("_night.");
		if (ending == night.npos) continue;
		const std::string day = std::string(night).erase(ending, std::strlen("_night"));
		EXPECT_EQ(Texture::load(night)->size(), Texture::load(day)->size()) << day;
		++lit;
	}
	EXPECT_GT(lit, 100);
}

TEST_F(CitySpritesOf, WithoutAListThereAreNone) {
	EXPECT_FALSE(CitySprites(folder).find("hut"));
	Files::make_folder(folder);
	Files::write_whole(folder + "anchors.json", "[1, 2");
	EXPECT_FALSE(CitySprites(folder).find("hut"));
}
