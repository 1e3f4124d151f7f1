/*
 * Keeps the fixed table of vibrations and answers two questions about it: which row a name stands
 * for, and which name a level of a graded effect stands for. A level is first turned into a row's
 * name by of_level, and find resolves that name like any other. The table and the index over it
 * are built at their first use and don't change afterwards, so a pointer to a row stays good while
 * the program runs. Bursts, other names and ladders refer to rows by their text, so whoever
 * renames a row has to change it there too.
 */
#include "src/common/haptics/effects.h"

#include <algorithm>
#include <map>

// Name, tier, gap, steps (primitive, scale, ms before it), buzz; for some an envelope (sharpness to
// begin with; intensity, sharpness, ms) or a burst.
const std::vector<HapticEffect>& HapticEffect::all() {
	// A burst writes {} for steps, buzz and envelope to reach its own place in the row; trailing
	// fields that are left out keep their defaults. "coin_3" is a click at 0.7 and 14 ms after it
	// a tick at 0.55, or as a plain buzz 12 ms at 0.65. "coin" stands for coin_1 or coin_2 with
	// nothing held back, for coin_3 after one and for coin_4 after more; coin_hot names the same
	// group, so the two share their pauses. Each curve ends at intensity 0.
	static const std::vector<HapticEffect> EFFECTS = {
		{"tap", AMBIENT, 70, {{TICK, 0.45}}, {4, 0.2}},
		{"clink", AMBIENT, 90, {{TICK, 0.35}}, {3, 0.15}},
		{"lose", AMBIENT, 150, {{LOW_TICK, 0.55}, {LOW_TICK, 0.3, 30}}, {10, 0.3}},
		{"drop", LIGHT, 45, {{TICK, 0.6}}, {6, 0.35}},
		{"land", LIGHT, 60, {{LOW_TICK, 0.6}, {TICK, 0.25, 8}}, {8, 0.3}},
		{"coin_1", LIGHT, 0, {{TICK, 0.7}}, {5, 0.45}},
		{"coin_2", LIGHT, 0, {{CLICK, 0.5}}, {8, 0.5}},
		{"coin_3", LIGHT, 0, {{CLICK, 0.7}, {TICK, 0.55, 14}}, {12, 0.65}},
		{"coin_4", LIGHT, 0, {{CLICK, 0.85}, {TICK, 0.6, 12}, {TICK, 0.45, 16}}, {16, 0.8}},
		{"coin_5", LIGHT, 0, {{CLICK, 1}, {TICK, 0.7, 10}, {CLICK, 0.6, 14}}, {20, 0.95}},
		{"coin", LIGHT, 0, {}, {}, {}, {"coin", 55, 85, {{"coin_1", "coin_2"}, {"coin_3"}, {"coin_4"}}}},
		{"coin_hot", LIGHT, 0, {}, {}, {}, {"coin", 50, 75, {{"coin_2", "coin_3"}, {"coin_4"}, {"coin_5"}}}},
		{"clunk", LIGHT, 60, {{CLICK, 0.85}, {LOW_TICK, 0.7, 10}}, {14, 0.6}},
		{"boing", LIGHT, 90, {{CLICK, 0.6}, {SPIN, 0.3}}, {10, 0.4}},
		{"grab", LIGHT, 80, {{CLICK, 0.9}, {LOW_TICK, 0.8, 12}}, {16, 0.7}},
		{"air", LIGHT, 80, {{TICK, 0.4}, {TICK, 0.2, 45}}, {5, 0.25}},
		{"stack", LIGHT, 60, {{CLICK, 0.55}}, {10, 0.45}},
		{"chop", LIGHT, 60, {{CLICK, 0.8}, {QUICK_FALL, 0.45}}, {18, 0.6}},
		{"drill", LIGHT, 80, {{LOW_TICK, 0.45}}, {5, 0.25}},
		{"key", LIGHT, 30, {{TICK, 0.35}}, {3, 0.2}},
		{"zap", LIGHT, 60, {{TICK, 0.55}, {LOW_TICK, 0.25, 10}}, {5, 0.3}},
		{"beam", LIGHT, 120, {{TICK, 0.5}, {QUICK_FALL, 0.35}}, {12, 0.3}},
		{"wrong", LIGHT, 150, {{LOW_TICK, 0.8}, {LOW_TICK, 0.8, 50}}, {30, 0.5}},
		{"special", MOMENT, 150, {{QUICK_RISE, 0.55}, {CLICK, 1}, {THUD, 0.5, 15}}, {34, 1}},
		{"big_land", MOMENT, 200, {{CLICK, 1}, {THUD, 0.6}}, {30, 0.9}},
		{"lodestone", MOMENT, 300, {{LOW_TICK, 1}, {LOW_TICK, 0.7, 80}, {LOW_TICK, 0.9, 260}, {LOW_TICK, 0.6, 80}}, {40, 0.6}},
		{"pop", MOMENT, 200, {{QUICK_RISE, 0.45}, {CLICK, 1}, {QUICK_FALL, 0.4, 10}}, {30, 1}},
		{"split", MOMENT, 200, {{CLICK, 0.9}, {TICK, 0.8, 30}, {TICK, 0.6, 35}, {TICK, 0.45, 40}}, {25, 0.8}},
		{"bump", MOMENT, 120, {{CLICK, 0.75}, {LOW_TICK, 0.8, 15}}, {20, 0.6}},
		{"rain", MOMENT, 400, {{TICK, 0.6}, {TICK, 0.4, 45}, {TICK, 0.7, 70}, {TICK, 0.35, 40}, {TICK, 0.6, 85},
		 {TICK, 0.45, 55}, {TICK, 0.3, 90}}, {40, 0.4}},
		{"tip", MOMENT, 300, {{THUD, 0.75}, {TICK, 0.6, 30}, {TICK, 0.5, 45}, {TICK, 0.4, 55}}, {40, 0.8}},
		{"lucky", MOMENT, 200, {{QUICK_RISE, 0.6}, {CLICK, 1}, {TICK, 0.8, 35}, {TICK, 0.6, 35}}, {24, 0.8}},
		{"warn", MOMENT, 1000, {{CLICK, 0.7}, {QUICK_FALL, 0.6}, {CLICK, 0.7, 110}, {QUICK_FALL, 0.6}}, {60, 0.7}},
		{"shock", MOMENT, 250, {{THUD, 1}, {SPIN, 0.5}, {QUICK_FALL, 0.5}}, {70, 1},
		 {0.9, {{1, 0.9, 20}, {0.8, 0.3, 60}, {0.55, 0.2, 110}, {0.75, 0.3, 60}, {0.3, 0.15, 130}, {0, 0.1, 120}}}},
		{"frenzy", MOMENT, 400, {{SLOW_RISE, 0.6}, {CLICK, 1}, {CLICK, 0.8, 60}}, {60, 0.8},
		 {0.2, {{0.25, 0.25, 100}, {0.6, 0.5, 160}, {1, 0.95, 90}, {0, 0.9, 50}}}},
		{"calm", MOMENT, 400, {{QUICK_FALL, 0.5}}, {30, 0.4},
		 {0.6, {{0.6, 0.5, 20}, {0.25, 0.25, 140}, {0, 0.1, 140}}}},
		{"upgrade", MOMENT, 300, {{CLICK, 0.9}, {CLICK, 1, 70}, {THUD, 0.5}}, {30, 0.9}},
		{"cash", MOMENT, 300, {{CLICK, 0.8}, {CLICK, 1, 55}, {THUD, 0.55}}, {30, 0.9}},
		{"slip", MOMENT, 200, {{QUICK_FALL, 0.8}, {LOW_TICK, 0.5, 50}}, {30, 0.6}},
		{"hit", MOMENT, 150, {{CLICK, 0.7}, {CLICK, 0.8, 45}, {CLICK, 1, 45}}, {24, 0.8}},
		{"miss", MOMENT, 200, {{THUD, 0.8}}, {40, 0.8}},
		{"announce", MOMENT, 1000, {{CLICK, 0.9}, {CLICK, 0.6, 150}}, {30, 0.7}},
		{"reveal", EVENT, 300, {{QUICK_RISE, 0.7}, {CLICK, 1}, {THUD, 1}}, {50, 1}},
		{"level_up", EVENT, 300, {{QUICK_RISE, 0.8}, {CLICK, 1}, {THUD, 1}, {CLICK, 0.9, 60}, {CLICK, 1, 60}}, {90, 1}},
		{"cleared", EVENT, 600, {{QUICK_RISE, 0.75}, {CLICK, 1}, {CLICK, 0.7, 60}, {CLICK, 0.85, 60}, {CLICK, 1, 60},
		 {THUD, 0.9, 30}}, {90, 1}},
		{"boss", EVENT, 600, {{CLICK, 1}, {THUD, 1}, {SPIN, 0.6}, {QUICK_FALL, 0.5}}, {80, 1},
		 {0.9, {{1, 0.9, 20}, {0.9, 0.25, 100}, {0.6, 0.15, 180}, {0, 0.05, 240}}}},
		{"topple", EVENT, 600, {{THUD, 1}, {LOW_TICK, 0.6, 40}, {LOW_TICK, 0.45, 60}, {LOW_TICK, 0.3, 70}}, {80, 0.9}},
		{"over", EVENT, 600, {{QUICK_FALL, 0.9}, {THUD, 0.8, 50}, {QUICK_FALL, 0.35, 60}}, {80, 0.6},
		 {0.6, {{0.9, 0.5, 25}, {0.7, 0.3, 180}, {0.45, 0.15, 240}, {0, 0.05, 300}}}},
		{"tilt", EVENT, 800, {{SPIN, 1}, {SPIN, 1, 60}, {SPIN, 1, 60}}, {450, 1},
		 {0.6, {{1, 0.6, 20}, {1, 0.5, 90}, {0, 0.5, 20}, {0, 0.5, 60}, {1, 0.6, 20}, {1, 0.5, 90}, {0, 0.5, 20}, {0, 0.5, 60},
		 {1, 0.6, 20}, {1, 0.5, 90}, {0, 0.3, 20}}}},
		{"merge_1", LIGHT, 50, {{TICK, 0.5}}, {5, 0.3}},
		{"merge_2", LIGHT, 50, {{TICK, 0.7}}, {6, 0.4}},
		{"merge_3", LIGHT, 50, {{CLICK, 0.5}}, {8, 0.45}},
		{"merge_4", LIGHT, 50, {{CLICK, 0.65}}, {10, 0.55}},
		{"merge_5", MOMENT, 0, {{CLICK, 0.8}, {LOW_TICK, 0.6, 15}}, {14, 0.65}},
		{"merge_6", MOMENT, 0, {{CLICK, 0.9}, {LOW_TICK, 0.8, 12}}, {18, 0.75}},
		{"merge_7", MOMENT, 0, {{CLICK, 1}, {THUD, 0.35}}, {22, 0.8}},
		{"merge_8", MOMENT, 0, {{CLICK, 1}, {THUD, 0.5}}, {26, 0.85}},
		{"merge_9", MOMENT, 0, {{QUICK_RISE, 0.5}, {CLICK, 1}, {THUD, 0.65}}, {30, 0.9}},
		{"merge_10", MOMENT, 0, {{QUICK_RISE, 0.7}, {CLICK, 1}, {THUD, 0.8}}, {36, 1}},
		{"combo_2", LIGHT, 70, {{TICK, 0.5}, {CLICK, 0.7, 25}}, {10, 0.5}},
		{"combo_3", LIGHT, 70, {{TICK, 0.45}, {TICK, 0.55, 22}, {CLICK, 0.8, 22}}, {12, 0.6}},
		{"combo_4", MOMENT, 70, {{TICK, 0.45}, {TICK, 0.55, 22}, {TICK, 0.65, 22}, {CLICK, 0.9, 22}}, {14, 0.7}},
		{"combo_5", MOMENT, 70, {{TICK, 0.45}, {TICK, 0.55, 22}, {TICK, 0.65, 22}, {TICK, 0.75, 22}, {CLICK, 1, 22}}, {16, 0.8}},
		{"combo_6", MOMENT, 70, {{TICK, 0.45}, {TICK, 0.55, 22}, {TICK, 0.65, 22}, {TICK, 0.75, 22}, {TICK, 0.85, 22},
		 {CLICK, 1, 22}}, {18, 0.9}},
		{"perfect_1", MOMENT, 0, {{CLICK, 0.9}, {TICK, 0.6, 35}}, {16, 0.7}},
		{"perfect_2", MOMENT, 0, {{CLICK, 0.95}, {TICK, 0.6, 30}, {TICK, 0.7, 30}}, {20, 0.8}},
		{"perfect_3", MOMENT, 0, {{CLICK, 1}, {TICK, 0.6, 28}, {TICK, 0.7, 28}, {TICK, 0.8, 28}}, {24, 0.85}},
		{"perfect_4", MOMENT, 0, {{QUICK_RISE, 0.4}, {CLICK, 1}, {TICK, 0.6, 25}, {TICK, 0.7, 25}, {TICK, 0.8, 25}}, {28, 0.9}},
		{"perfect_5", MOMENT, 0, {{QUICK_RISE, 0.55}, {CLICK, 1}, {TICK, 0.6, 25}, {TICK, 0.7, 25}, {TICK, 0.8, 25},
		 {TICK, 0.9, 25}}, {32, 1}},
		{"claw_drop", LIGHT, 150, {{TICK, 0.55}, {LOW_TICK, 0.35, 40}}, {6, 0.35}},
		{"claw_close", LIGHT, 150, {{CLICK, 1}, {LOW_TICK, 0.8, 14}, {LOW_TICK, 0.5, 50}}, {18, 0.75}},
		{"claw_empty", LIGHT, 150, {{TICK, 0.5}, {TICK, 0.35, 55}, {QUICK_FALL, 0.4, 70}}, {10, 0.35}},
		{"claw_slip", MOMENT, 250, {{QUICK_FALL, 0.8}, {LOW_TICK, 0.5, 45}, {LOW_TICK, 0.35, 60}}, {30, 0.6}},
		{"claw_thump", AMBIENT, 350, {{LOW_TICK, 0.5}}, {8, 0.3}},
		{"claw_win", EVENT, 500, {{LOW_TICK, 0.9}, {QUICK_RISE, 0.7, 20}, {CLICK, 1}, {THUD, 0.8, 20}}, {60, 0.9}},
		{"claw_chase", EVENT, 800, {{QUICK_RISE, 0.9}, {CLICK, 1}, {THUD, 1}, {CLICK, 0.9, 60}, {CLICK, 1, 60}, {CLICK, 1, 40}},
		 {110, 1}},
		{"stack_drop", LIGHT, 60, {{CLICK, 0.55}}, {10, 0.45}},
		{"stack_chop", LIGHT, 60, {{CLICK, 0.8}, {QUICK_FALL, 0.45}}, {18, 0.6}},
		{"stack_perfect_1", MOMENT, 0, {{CLICK, 0.9}, {TICK, 0.6, 35}}, {16, 0.7}},
		{"stack_perfect_2", MOMENT, 0, {{CLICK, 0.95}, {TICK, 0.6, 30}, {TICK, 0.7, 30}}, {20, 0.8}},
		{"stack_perfect_3", MOMENT, 0, {{CLICK, 1}, {TICK, 0.6, 28}, {TICK, 0.7, 28}, {TICK, 0.8, 28}}, {24, 0.85}},
		{"stack_perfect_4", MOMENT, 0, {{QUICK_RISE, 0.4}, {CLICK, 1}, {TICK, 0.6, 25}, {TICK, 0.7, 25}, {TICK, 0.8, 25}},
		 {28, 0.9}},
		{"stack_perfect_5", MOMENT, 0, {{QUICK_RISE, 0.55}, {CLICK, 1}, {TICK, 0.6, 25}, {TICK, 0.7, 25}, {TICK, 0.8, 25},
		 {TICK, 0.9, 25}}, {32, 1}},
		{"stack_grow", MOMENT, 250, {{QUICK_RISE, 0.6}, {CLICK, 1}, {TICK, 0.8, 30}}, {30, 0.9}},
		{"stack_thud_1", AMBIENT, 100, {{LOW_TICK, 0.4}}, {6, 0.25}},
		{"stack_thud_2", AMBIENT, 100, {{LOW_TICK, 0.6}}, {8, 0.35}},
		{"stack_thud_3", AMBIENT, 100, {{LOW_TICK, 0.8}, {TICK, 0.35, 12}}, {10, 0.45}},
		{"stack_thud", AMBIENT, 0, {}, {}, {}, {"stack_thud", 110, 170, {{"stack_thud_1", "stack_thud_2"}, {"stack_thud_2"},
		 {"stack_thud_3"}}}},
		{"stack_choice", MOMENT, 300, {{THUD, 0.45}, {THUD, 0.3, 90}}, {30, 0.7}},
		{"stack_cash", MOMENT, 300, {{CLICK, 0.8}, {CLICK, 1, 55}, {CLICK, 0.7, 40}, {THUD, 0.55}}, {30, 0.9}},
		{"stack_top", EVENT, 800, {{QUICK_RISE, 0.8}, {CLICK, 1}, {CLICK, 0.9, 40}, {CLICK, 1, 40}, {THUD, 1, 30}}, {90, 1}},
		{"stack_miss", EVENT, 600, {{THUD, 1}, {LOW_TICK, 0.6, 40}, {LOW_TICK, 0.45, 60}, {LOW_TICK, 0.3, 70}}, {80, 0.9}},
		{"jar_land_1", LIGHT, 60, {{LOW_TICK, 0.4}}, {6, 0.3}},
		{"jar_land_2", LIGHT, 60, {{LOW_TICK, 0.65}, {TICK, 0.3, 8}}, {9, 0.4}},
		{"jar_land_3", LIGHT, 60, {{CLICK, 0.6}, {LOW_TICK, 0.8, 10}}, {14, 0.6}},
		{"jar_land_4", MOMENT, 100, {{CLICK, 0.8}, {THUD, 0.3}}, {20, 0.75}},
		{"jar_chain_2", MOMENT, 110, {{TICK, 0.4}, {CLICK, 0.5, 12}}, {10, 0.5}},
		{"jar_chain_3", MOMENT, 110, {{TICK, 0.45}, {TICK, 0.55, 10}, {CLICK, 0.7, 10}}, {12, 0.6}},
		{"jar_chain_4", MOMENT, 110, {{TICK, 0.5}, {TICK, 0.6, 10}, {CLICK, 0.85, 10}}, {14, 0.7}},
		{"jar_chain_5", MOMENT, 110, {{TICK, 0.55}, {TICK, 0.7, 10}, {CLICK, 1, 10}}, {16, 0.8}},
		{"jar_chain_6", MOMENT, 110, {{TICK, 0.6}, {TICK, 0.75, 10}, {CLICK, 1, 10}, {LOW_TICK, 0.7, 8}}, {20, 0.9}},
		{"jar_rattle", MOMENT, 300, {{CLICK, 0.9}, {SPIN, 0.7, 20}, {LOW_TICK, 0.5, 40}, {LOW_TICK, 0.4, 60},
		 {LOW_TICK, 0.3, 70}}, {60, 0.8}},
		{"jar_pulse_1", AMBIENT, 300, {{LOW_TICK, 0.35}, {LOW_TICK, 0.25, 110}}, {8, 0.25}},
		{"jar_pulse_2", AMBIENT, 300, {{LOW_TICK, 0.55}, {LOW_TICK, 0.4, 100}}, {10, 0.4}},
		{"jar_slump", MOMENT, 600, {{LOW_TICK, 0.6}, {LOW_TICK, 0.5, 50}, {LOW_TICK, 0.4, 60}, {LOW_TICK, 0.3, 70}}, {40, 0.45}},
		{"jar_release", EVENT, 600, {{QUICK_RISE, 0.9}, {CLICK, 1}, {THUD, 1}, {CLICK, 1, 30}, {THUD, 1, 20}}, {120, 1}},
		{"dig_breach", MOMENT, 400, {{THUD, 0.85}, {CLICK, 1, 20}, {SPIN, 0.45}, {LOW_TICK, 0.4, 40}}, {60, 0.85}},
		{"dig_shave", MOMENT, 800, {{TICK, 0.9}, {QUICK_FALL, 0.45, 10}, {LOW_TICK, 0.6, 60}, {LOW_TICK, 0.4, 90}}, {30, 0.55}},
		{"dig_gem", MOMENT, 110, {{CLICK, 0.95}, {TICK, 0.85, 30}, {TICK, 0.6, 40}, {TICK, 0.4, 50}}, {18, 0.75}},
		{"dig_bite", LIGHT, 90, {{TICK, 0.8}, {LOW_TICK, 0.65, 12}, {LOW_TICK, 0.45, 20}}, {8, 0.45}},
	};
	// The index in find points into this vector and its keys view the names in it. It has to stay
	// const and whole: a row added at run time could move the others and leave those pointers
	// dangling.
	return EFFECTS;
}

// Names that have no row of their own, each with the row that plays for it. The right side must be
// a name from the table. "combo" is here because its rows are only called combo_2 to combo_6:
// asked for without a level it plays as combo_3, while a level goes through the ladder below.
// "merge" has a ladder but no entry here, so find gives null for it.
static const std::map<std::string_view, std::string_view> OTHER_NAMES = {{"win", "coin"}, {"win_big", "coin_hot"}, {"combo", "combo_3"}};

// Looks the name up in an index instead of walking the table. The pointer belongs to the table:
// callers don't free it, and must be ready for null.
const HapticEffect* HapticEffect::find(std::string_view name) {
	// Filled by the first call alone, even if several threads arrive at once, and only read after
	// that. It needs OTHER_NAMES to be constructed by then, so find is not for the static
	// initialisers of other files.
	static const std::map<std::string_view, const HapticEffect*> known = [] {
		std::map<std::string_view, const HapticEffect*> names;
		// By reference, since both the key and the pointer must refer to the row in the table;
		// with a copy they would outlive what they point to. If two rows had the same name, the
		// later one would be found.
		for (const HapticEffect& effect : all()) names[effect.name] = &effect;
		// Comes after the rows because it looks them up. at() throws for a target that isn't
		// there, so a misspelt one shows at the first call of find instead of staying silent.
		// Another name that equals a row's own would hide that row.
		for (const auto& [other, own] : OTHER_NAMES) names[other] = names.at(own);
		return names;
	}();
	auto found = known.find(name);
	// An unknown name is an ordinary answer, not an error, and that includes the empty one that
	// of_level gives for a base without a ladder.
	return found == known.end() ? nullptr : found->second;
}

// Rows of effects from weak to strong, and the level of the first.
struct Ladder {
	// Subtracted from the level to get the index into steps: with 2, level 2 takes the first step
	// and level 3 the second.
	int first;
	// Numbers that end the rows' names, not indexes. One may stand here several times, so that
	// neighbouring levels feel the same. There must be at least one, or of_level has nothing to
	// hold a level to.
	std::vector<int> steps;
};
// Each number needs a row called base, underscore, number. "merge" counts from 1 and has a row for
// each level. "combo" starts at level 0 but its weakest row is combo_2, so levels 0, 1 and 2 share
// it, and from there on level and row agree. "perfect" likewise gives levels 0 and 1 the same row.
// "coin" and "stack_thud" have numbered rows but no ladder, as their bursts choose among them.
static const std::map<std::string_view, Ladder> LADDERS = {
	{"merge", {1, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}}},
	{"combo", {0, {2, 2, 2, 3, 4, 5, 6}}},
	{"perfect", {0, {1, 1, 2, 3, 4, 5}}},
	{"jar_land", {1, {1, 2, 3, 4}}},
	{"jar_chain", {2, {2, 3, 4, 5, 6}}},
	{"jar_pulse", {1, {1, 2}}},
	{"stack_perfect", {0, {1, 1, 2, 3, 4, 5}}},
};

// Only puts the name together and doesn't look whether such a row exists; that rests on LADDERS
// and the table agreeing.
std::string HapticEffect::of_level(std::string_view base, int level) {
	auto found = LADDERS.find(base);
	if (found == LADDERS.end()) return "";
	const auto& [first, steps] = found->second;
	// Levels outside the ladder take its nearest end. For "merge", level 12 gives 12 - 1 = 11,
	// held to index 9, so merge_10; level 0 gives -1, held to 0, so merge_1. For "combo", level 9
	// is held to index 6 and gives combo_6.
	int step = steps[std::clamp<int>(level - first, 0, static_cast<int>(steps.size()) - 1)];
	return std::string(base) + "_" + std::to_string(step);
}
