/*
 * Sends pictures through encoding, decoding, scaling and copying, and compares what comes out:
 * exactly where nothing may be lost, within a tolerance where the format is lossy. Damaged bytes
 * must give no picture and may not cost much memory first. The texture tests then follow the
 * shared store of loaded files, which hands out one texture for a path until it is forgotten, and
 * the parts that refer back to a whole texture. Files are written to a user folder that has to be
 * set up before them.
 */
#include "engine/geometry/texture.h"

#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

namespace {

// The fixed seed gives the same bytes on each run, so a failure can be repeated. Noise leaves no
// two neighbours alike, which brings out swapped or shifted pixels.
Picture noise(int width, int height, int channels) {
	Picture picture(width, height, channels);
	Random random(7);
	for (uint8_t& byte : picture.pixels) byte = static_cast<uint8_t>(random.bits());
	return picture;
}

// Red, green, blue; half seen white, a faint dark blue, black.
std::string webp() {
	Bytes bytes;
	from_base64("UklGRj4AAABXRUJQVlA4TDIAAAAvAkAAEC8gECCI8J9qQ0iQ0P2/V4EAQYn/SgTZNlWfzS0f4Njk2FWDQIAM0WJJRP8jBw==", bytes);
	return {bytes.begin(), bytes.end()};
}

double average(const Picture& picture, int channel) {
	double sum = 0;
	// Starts at the wanted channel and steps over whole pixels.
	for (size_t i = channel; i < picture.pixels.size(); i += picture.channels) sum += picture.pixels[i];
	return sum / (picture.width * picture.height);
}

}  // namespace

TEST(Picture, ComesBackFromAPngExactly) {
	for (int channels : {1, 2, 3, 4}) {
		// Rows of 37, 74 and 111 bytes are no multiple of four, so padding that slips into the
		// pixels would show.
		Picture picture = noise(37, 11, channels);
		std::optional<Picture> back = Picture::decode(picture.png());
		ASSERT_TRUE(back);
		EXPECT_EQ(back->width, 37);
		EXPECT_EQ(back->channels, channels);
		EXPECT_EQ(back->pixels, picture.pixels);
	}
}

TEST(Picture, TakesAnotherIn) {
	const Picture before = noise(20, 10, 4), small = noise(5, 3, 4), grey = noise(4, 4, 1);
	Picture picture = before;
	// The small picture ends exactly at the right and lower edge: 15 + 5 = 20 and 7 + 3 = 10. The
	// parts above and to the left must stay as they were.
	picture.lay(small, 15, 7);
	EXPECT_EQ(picture.part(15, 7, 5, 3).pixels, small.pixels);
	EXPECT_EQ(picture.part(0, 0, 20, 7).pixels, before.part(0, 0, 20, 7).pixels);
	EXPECT_EQ(picture.part(0, 7, 15, 3).pixels, before.part(0, 7, 15, 3).pixels);
	// A picture with fewer channels is widened to those of its target before it is laid in.
	picture.lay(grey, 2, 1);
	EXPECT_EQ(picture.part(2, 1, 4, 4).pixels, grey.with_channels(4).pixels);
}

TEST(Picture, IsToldByItsBytesNotByItsName) {
	std::optional<Picture> picture = Picture::decode(webp());
	ASSERT_TRUE(picture);
	EXPECT_EQ(picture->width, 3);
	EXPECT_EQ(picture->color(1, 0), Color(0, 1, 0));
	EXPECT_EQ(picture->at(1, 1)[3], 40);
	Picture smooth(64, 48, 3);
	for (int y = 0; y < 48; ++y)
		for (int x = 0; x < 64; ++x) smooth.set(x, y, Color(x / 64.0, y / 48.0, 0.5));
	std::optional<Picture> back = Picture::decode(smooth.jpeg(0.95));
	ASSERT_TRUE(back);
	for (size_t i = 0; i < smooth.pixels.size(); ++i) ASSERT_NEAR(back->pixels[i], smooth.pixels[i], 12);
	// JPEG has no transparency, so of grey and alpha only the grey comes back.
	EXPECT_EQ(Picture::decode(noise(9, 9, 2).jpeg(0.5))->channels, 1);
	back = Picture::decode(smooth.webp(0.95));
	ASSERT_TRUE(back);
	EXPECT_EQ(back->channels, 3);
	for (size_t i = 0; i < smooth.pixels.size(); ++i) ASSERT_NEAR(back->pixels[i], smooth.pixels[i], 12);
	// WebP has no grey form, so grey and alpha come back as four channels.
	EXPECT_EQ(Picture::decode(noise(9, 9, 2).webp(0.5))->channels, 4);
	// Quality 1 means lossless here, hence the exact comparison.
	EXPECT_EQ(Picture::decode(smooth.webp(1))->pixels, smooth.pixels);
}

// Pictures also come from outside: whatever is wrong with them, there is no picture.
TEST(Picture, CutBytesAreNoPicture) {
	for (const std::string& bytes : {noise(20, 20, 4).png(), noise(40, 40, 3).jpeg(0.9), webp()}) {
		// The whole bytes must decode first; otherwise the refusals below would prove nothing.
		ASSERT_TRUE(Picture::decode(bytes));
		// The last twelve bytes of a PNG say nothing.
		for (size_t length = 0; length + 12 < bytes.size(); length += 7) ASSERT_FALSE(Picture::decode(bytes.substr(0, length)));
	}
	EXPECT_FALSE(Picture::decode("GIF89a"));
}

TEST(Picture, FewBytesCannotClaimMuchMemory) {
	auto most_memory = [] {
		rusage used;
		getrusage(RUSAGE_SELF, &used);
		// This is the highest use so far and it never falls, so memory that decode takes and gives
		// back at once is still seen.
		return used.ru_maxrss;  // kilobytes
	};
	std::string bytes = Picture(16, 16, 3).jpeg(0.5);
	// After the two bytes of the frame marker come two of length and one of precision, then height
	// and width with two bytes each.
	size_t size = bytes.find("\xff\xc0") + 5;
	// The length is passed along because the text contains zero bytes, at which it would otherwise
	// end.
	bytes.replace(size, 4, "\x1f\x00\x1f\x00", 4);  // 7936 each way
	long before = most_memory();
	EXPECT_FALSE(Picture::decode(bytes));
	// Three channels of 7936 by 7936 would take about 189 MB, far above this limit of some 20 MB.
	EXPECT_LT(most_memory() - before, 20'000);
	// Comes last because the nine million pixels raise the peak themselves. A picture may not be
	// refused merely for packing well.
	EXPECT_TRUE(Picture::decode(Picture(3000, 3000, 1).png())) << "an honest empty picture is small, too";
}

TEST(Picture, ScalingKeepsBrightnessAndShape) {
	Picture checkers(64, 64, 1);
	for (int y = 0; y < 64; ++y)
		for (int x = 0; x < 64; ++x) *checkers.at(x, y) = (x + y) % 2 * 255;
	Picture small = checkers.scaled(9, 5);
	// Each new pixel covers many old ones and must come near their mean. Picking single pixels
	// would give 0 or 255.
	for (uint8_t grey : small.pixels) EXPECT_NEAR(grey, 127.5, 6);
	Picture random = noise(50, 40, 3);
	for (Vec2i size : {Vec2i(200, 160), Vec2i(25, 20), Vec2i(10, 90)})
		EXPECT_NEAR(average(random.scaled(size.x, size.y), 1), average(random, 1), 3);
}

TEST(Picture, ColoursOfUnseenPixelsDoNotBleedIntoSeenOnes) {
	Picture picture(8, 8);
	// The right half is green but fully transparent. With five columns made from eight, the middle
	// one spans both halves and must be pure red, only fainter.
	for (int y = 0; y < 8; ++y)
		for (int x = 0; x < 8; ++x) picture.set(x, y, x < 4 ? Color(1, 0, 0) : Color(0, 1, 0, 0));
	Picture scaled = picture.scaled(5, 5);
	for (int x = 0; x < 5; ++x) {
		Color seen = scaled.color(x, 2);
		EXPECT_TRUE(seen.a == 0 || seen.with_alpha(1) == Color(1, 0, 0));
	}
}

TEST(Texture, PartsAreUsableBeforeTheWholeIsDrawnAndFollowIt) {
	auto whole = std::make_shared<Texture>(Picture(64, 32));
	auto part = std::make_shared<Texture>(whole, Rect(8, 8, 16, 12));
	Texture part_of_part(part, Rect(2, 3, 4, 5));
	EXPECT_EQ(part->size(), Vec2(16, 12));
	// A part of a part refers straight to the whole, and its place adds up: 8 + 2 = 10 and 8 + 3 =
	// 11.
	EXPECT_EQ(part_of_part.whole(), whole);
	EXPECT_EQ(part_of_part.part(), Rect(10, 11, 4, 5));
	uint32_t before = whole->version();
	whole->set_picture(Picture(64, 32));
	EXPECT_GT(whole->version(), before);
}

TEST(Texture, AssetsAreLoadedOnceAlsoAhead) {
	UserFolder folder;
	for (const char* name : {"here.png", "ahead.png"}) Files::write_whole(name, noise(6, 5, 3).png());
	Files::write_whole("broken.png", "no picture");
	auto path = [](const char* name) { return Files::user_path(name); };
	TextureRef here = Texture::load(path("here.png"));
	ASSERT_TRUE(here);
	EXPECT_EQ(here->size(), Vec2(6, 5));
	EXPECT_EQ(Texture::load(path("here.png")), here);
	Texture::forget(path("here.png"));
	// The old texture is still held here, so the new one cannot turn up at the same address and
	// pass for it.
	EXPECT_NE(Texture::load(path("here.png")), here);
	EXPECT_TRUE(Texture::load_ahead(path("ahead.png")));
	EXPECT_EQ(Texture::load(path("ahead.png"))->width(), 6);
	EXPECT_TRUE(Texture::is_loaded(path("ahead.png")));
	EXPECT_FALSE(Texture::load(path("missing.png")));
	EXPECT_FALSE(Texture::load_ahead(path("missing.png")));
	EXPECT_FALSE(Texture::is_loaded(path("missing.png")));
	// The ear has to be listening before the load that complains.
	Log::Ear ear;
	EXPECT_FALSE(Texture::load(path("broken.png")));
	EXPECT_TRUE(ear.heard("broken.png"));
}

TEST(Texture, WhatNobodyUsesIsForgottenAtTheSecondLook) {
	UserFolder folder;
	const auto path = [](const char* name) { return Files::user_path(name); };
	for (const char* name : {"held.png", "used.png", "old.png"}) Files::write_whole(name, noise(6, 5, 3).png());
	const TextureRef held = Texture::load(path("held.png"));
	// Nobody keeps these references, so from here on only the store holds the two textures.
	for (const char* name : {"used.png", "old.png"}) Texture::load(path(name));
	Texture::forget_unused();
	for (const char* name : {"held.png", "used.png", "old.png"}) EXPECT_TRUE(Texture::is_loaded(path(name))) << name;
	// Loading counts as use and saves this one from the second look. "old.png" was neither loaded
	// since the first look nor held by anybody, and goes.
	Texture::load(path("used.png"));
	Texture::forget_unused();
	EXPECT_TRUE(Texture::is_loaded(path("used.png")));
	EXPECT_FALSE(Texture::is_loaded(path("old.png")));
	EXPECT_EQ(Texture::load(path("held.png")), held);
}

TEST(Resource, TellsOnceWhoDied) {
	// Clears what earlier tests left behind, so the list below holds this one death.
	Resource::take_dead();
	// The texture is a temporary and dies at the end of this statement; just its id lives on.
	uint64_t id = Texture(Picture(1, 1)).id();
	EXPECT_EQ(Resource::take_dead(), std::vector<uint64_t>{id});
	EXPECT_TRUE(Resource::take_dead().empty());
}
