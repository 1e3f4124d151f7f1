/*
 * Pins down how numbers and words become text for the screen: filling patterns, changing case,
 * grouping digits, counting things and splitting. The helpers are static and keep no state between
 * these checks, so the tests can run in any order. Odd input such as missing arguments, broken
 * UTF-8 or an empty string has a fixed answer here rather than an error.
 */
#include "engine/base/text.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Text, FillsItsOwnPatternsOnly) {
	EXPECT_EQ(Text::filled("ROUND %d CLEARED", 3), "ROUND 3 CLEARED");
	// An argument is not scanned again once filled in, so its own %d survives. %d does not cut 0.5
	// to a whole number.
	EXPECT_EQ(Text::filled("%s has %d%% of %d", "100%d %s", 42.0, 0.5), "100%d %s has 42% of 0.5");
	// The second %s has no argument and becomes empty, while the unknown %x and the lone % stay.
	EXPECT_EQ(Text::filled("%s and %s, %x %", "one"), "one and , %x %");
	EXPECT_EQ(Text::of(-0.0), "0");
	EXPECT_EQ(Text::of(1.0 / 3), "0.333333333333");
}

TEST(Text, RaisesLettersOfEveryAlphabet) {
	EXPECT_EQ(Text::upper("fox é ß жук 😀 1"), "FOX É ß ЖУК 😀 1");
	EXPECT_EQ(Text::upper("ana ანა"), "ANA ანა");  // whose capitals no typeface has
	EXPECT_EQ(Text::lower("FOX É ß ЖУК 😀 1"), "fox é ß жук 😀 1");
	EXPECT_EQ(Text::capitalized("élan vital of-a fox"), "Élan Vital Of-a Fox");
	// Each broken byte becomes U+FFFD. The literal is split because \xffb would be read as one
	// escape.
	EXPECT_EQ(Text::upper("a\xff" "b\xc3"), "A\uFFFDB\uFFFD");
}

TEST(Text, GroupsThousands) {
	for (auto [n, text] : {std::pair{0, "0"}, {999, "999"}, {1000, "1,000"}, {-999, "-999"}, {-1234567, "-1,234,567"}}) EXPECT_EQ(Text::grouped(n), text);
}

// All words that the app counts.
TEST(Text, CountsOneThingAsOne) {
	// The last s goes, not the one within FLAWLESS; plush has none to lose.
	for (const auto& [things, one] :
	     {std::pair("bests", "best"), {"biscuits", "biscuit"}, {"CLOSE SHAVES", "CLOSE SHAVE"}, {"coins", "coin"}, {"CRUMBS", "CRUMB"},
	      {"DEEDS", "DEED"}, {"dollars", "dollar"}, {"FINDS", "FIND"}, {"FLAWLESS GEMS", "FLAWLESS GEM"}, {"GEODES", "GEODE"},
	      {"metres", "metre"}, {"minutes", "minute"}, {"NUDGES", "NUDGE"}, {"nudge charges", "nudge charge"}, {"players", "player"},
	      {"plush", "plush"}, {"points", "point"}, {"prize coins", "prize coin"}, {"PRIZES", "PRIZE"}, {"pts", "pt"},
	      {"rounds", "round"}, {"ROWS", "ROW"}, {"runs", "run"}, {"scores", "score"}, {"seconds", "second"}, {"TRIPS", "TRIP"},
	      {"words", "word"}}) {
		EXPECT_EQ(Text::counted(1, things), std::string("1 ") + one);
		EXPECT_EQ(Text::counted(0, things), std::string("0 ") + things);
		EXPECT_EQ(Text::counted(1200, things), std::string("1,200 ") + things);
	}
}

TEST(Text, SplitsKeepingEmptyParts) {
	EXPECT_THAT(Text::split("a,,b,", ','), ElementsAre("a", "", "b", ""));
	EXPECT_THAT(Text::split("", ','), ElementsAre(""));
}
