/*
 * Checks that the settings file is read leniently, that switches mute the right bus and survive
 * being forgotten, and that the store build shows another name for one game.
 */
#include "src/common/settings.h"

#include "engine/sound/buses.h"
#include "src/common/store.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>

TEST(Settings, ASwitchIsOffOnlyWhenTheFileSaysSoPlainly) {
	UserFolder folder;
	// Only a plain false switches something off: 0, null, a broken file, a list and an empty file
	// all leave it on, and the file stays where it is.
	struct { const char* file; bool sound, music; } rows[] = {
		{R"({"sound": false})", false, true}, {R"({"sound": 0, "music": null})", true, true}, {"{", true, true}, {"[false]", true, true}, {"", true, true}};
	for (auto [file, sound, music] : rows) {
		Files::write_whole("settings.json", file);
		Settings::use_file("settings.json");
		EXPECT_EQ(Settings::sound(), sound) << file;
		EXPECT_EQ(Settings::music(), music) << file;
		EXPECT_TRUE(Files::exists("settings.json"));
	}
}

TEST(Settings, SwitchesMuteTheirBusAndAreKept) {
	UserFolder folder;
	Settings::use_file("settings.json");
	Settings::apply();
	// Applying twice must not add the buses and master effects a second time.
	Settings::apply();
	EXPECT_EQ(Buses::count(), 3);
	EXPECT_EQ(MasterEffects::count(), 2);
	Settings::set_music(false);
	EXPECT_TRUE(Buses::find("Music")->muted());
	EXPECT_FALSE(Buses::master().muted());
	Settings::set_sound(false);
	EXPECT_TRUE(Buses::master().muted());
	Settings::forget();
	EXPECT_FALSE(Settings::music());
	EXPECT_TRUE(Settings::vibration());
}

TEST(Store, TheClawGameHasAnotherNameThere) {
	for (bool store : {false, true}) {
		Store::set_for_test(store);
		EXPECT_EQ(Store::game_name("vuzaredadarod", "Vuzaredadarod"), store ? "Razadi" : "Vuzaredadarod");
		EXPECT_EQ(Store::game_name("jar", "Jar"), "Jar");
	}
	// Relies on the loop having ended with the store switched on.
	EXPECT_EQ(Store::game_name_caps("vuzaredadarod", "Vuzaredadarod"), "RAZADI");
	Store::reset();
}
