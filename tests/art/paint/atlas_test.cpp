/*
 * Packs sixty pictures into one atlas, lets the easel write it into the user folder's assets and
 * reads it back through Sprites. Every picture has its own size and its own fill value, so a
 * swapped name or a shifted place shows as wrong pixels. Painting has to succeed before anything
 * is loaded, hence the assertion between the two halves.
 */
#include "art/paint/atlas.h"
#include "engine/base/files.h"
#include "engine/geometry/sprites.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>

// Painted by the easel and read by the app, every sprite comes back whole under its name.
TEST(Atlas, SpritesComeBackByName) {
	UserFolder folder;
	const std::string assets = Files::user_path("assets");
	Files::make_folder(assets + "/picnic");
	// Widths stay within 5 to 94 and heights within 3 to 122: thing_2 is 79 by 109.
	auto sprite = [](int i) {
		Picture picture(5 + i * 37 % 90, 3 + i * 53 % 120);
		std::ranges::fill(picture.pixels, static_cast<uint8_t>(100 + i));
		return Sprite{"thing_" + std::to_string(i), picture};
	};
	std::vector<Sprite> sprites;
	for (int i = 0; i < 60; ++i) sprites.push_back(sprite(i));
	std::string words[] = {"painter", assets, "art"};
	char* arguments[] = {words[0].data(), words[1].data(), words[2].data()};
	ASSERT_EQ(Easel::paint(3, arguments, {{"picnic/pieces.webp", [&] { return atlas_of(sprites); }, 1}}), 0);

	const Sprites& read = Sprites::load("assets/picnic/pieces.webp");
	EXPECT_EQ(read.all().size(), 60u);
	EXPECT_FALSE(read.find("thing"));
	for (const auto& [name, picture] : sprites) {
		TextureRef found = read.find(name);
		ASSERT_TRUE(found) << name;
		const Vec2i at = found->part().position;
		ASSERT_EQ(found->whole()->picture().part(at.x, at.y, found->width(), found->height()).pixels, picture.pixels);
	}
	const Picture& whole = read.find("thing_0")->whole()->picture();
	EXPECT_LT(whole.height, whole.width * 1.1);
	// Sides average about 50 by 62, so the sheet may take 1.6 times what the sprites themselves
	// cover.
	EXPECT_LT(whole.width * whole.height, 60 * 50 * 62 * 1.6);  // little is wasted
}
