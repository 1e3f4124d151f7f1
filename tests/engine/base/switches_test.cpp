/*
 * Exercises three stores reached by name through static calls: flags, build settings and build
 * features. A setting can come from loaded text or from a call, and the call wins whichever comes
 * first. What is stored outlasts the call that stored it, so the tests use names of their own, and
 * the flag and the feature end switched off.
 */
#include "engine/base/switches.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Flags, AreOffUntilSetAndCanBeTakenAway) {
	EXPECT_FALSE(Flags::on("quorvale_test"));
	EXPECT_FALSE(Flags::known("quorvale_test"));
	Flags::set("quorvale_test", false);
	EXPECT_TRUE(Flags::known("quorvale_test"));
	EXPECT_FALSE(Flags::on("quorvale_test"));
	Flags::set("quorvale_test");
	EXPECT_TRUE(Flags::on("quorvale_test"));
	Flags::remove("quorvale_test");
	EXPECT_FALSE(Flags::known("quorvale_test"));
}

TEST(BuildSettings, WhatWasSetCoversTheBuildsOwn) {
	BuildSettings::set("test/early", 1);
	// early=2 arrives after set() gave it 1 and loses. Both kinds of line end are taken, loose
	// spaces are trimmed, the quoted value keeps its own equals sign, and x=1 behind the # leaves
	// test/x unset.
	BuildSettings::load("; a comment\n[test]\r\ncode = 12\r\nname=\"a = b\"\n plain = a b \nempty=\nearly=2\nlist=[1, 2.5]\n\n# x=1\nno equals\n[other]\nx=true");
	EXPECT_EQ(BuildSettings::get("test/code"), Value(12));
	EXPECT_EQ(BuildSettings::get("test/name"), Value("a = b"));
	EXPECT_EQ(BuildSettings::get("test/plain"), Value("a b"));
	EXPECT_EQ(BuildSettings::get("test/empty"), Value(""));
	EXPECT_EQ(BuildSettings::get("test/early"), Value(1));
	EXPECT_EQ(BuildSettings::get("test/list"), Value(List{1, 2.5}));
	EXPECT_EQ(BuildSettings::get("other/x"), Value(true));
	EXPECT_TRUE(BuildSettings::get("test/x").is_nothing());
	BuildSettings::set("test/code", 13);
	EXPECT_EQ(BuildSettings::get("test/code"), Value(13));
	// Sorted by name, not by place in the text.
	EXPECT_THAT(BuildSettings::names("test/"), ElementsAre("test/code", "test/early", "test/empty", "test/list", "test/name", "test/plain"));
}

TEST(BuildFeatures, CanBeTriedOut) {
	EXPECT_FALSE(BuildFeatures::has("store"));
	BuildFeatures::set("store", true);
	EXPECT_TRUE(BuildFeatures::has("store"));
	BuildFeatures::set("store", false);
	EXPECT_FALSE(BuildFeatures::has("store"));
}
