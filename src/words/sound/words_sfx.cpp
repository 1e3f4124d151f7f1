#include "src/words/sound/words_sfx.h"

#include "src/common/sound/sound_table.h"
#include "src/common/sound/tones.h"

using enum Blips::Wave;
using Recipe = std::vector<Blips::Blip>;
using Table = SoundTable<Blips::Blip>;

// A letter's place on its shelf, or in the word that is eaten, is a step of a scale.
static constexpr std::array<double, 7> DROPS = {294, 330, 370.4, 440.5, 494.4, 588, 660}, BITES = {441, 495, 555.6, 660.8, 741.6, 882, 990};
static Recipe drop(double hz) { return {{hz, 0.13, 0.06}, {2 * hz, 0.04, 0.035, -60, 0, SINE}, {4200, 0.016, 0.025, 0, 0, NOISE}}; }
static Recipe bite(double hz) { return {{6000, 0.05, 0.045, -1500, 0, NOISE}, {hz, 0.09, 0.045}}; }

// Hz, seconds, volume, glide, start, wave.
static Table make_table() {
	Table table = {
		{"key", {{620, 0.04, 0.04}}},
		{"open", {{1800, 0.04, 0.03, 0, 0, NOISE}, {1500, 0.04, 0.03, 0, 0.07, NOISE}, {523, 0.08, 0.04, 0, 0.12}, {784, 0.14, 0.04, 0, 0.18}}},
		{"nope", {{196, 0.07, 0.028, -15, 0, SQUARE}, {156, 0.1, 0.028, -15, 0.09, SQUARE}}},
		{"ready", {{988, 0.09, 0.05, 0, 0.05, SINE}, {1319, 0.18, 0.05, 0, 0.13, SINE}}},
		{"dud", {{110, 0.26, 0.035, -35, 0.04, SAW}, {82, 0.2, 0.05, -20, 0.04, SINE}}},
		{"arm", {{740, 0.05, 0.035, 300}}},
		{"disarm", {{880, 0.05, 0.035, -300}}},
		{"scrape", {{3000, 0.24, 0.04, -2400, 0, NOISE}, {180, 0.08, 0.022, 0, 0.02, SQUARE}, {120, 0.12, 0.022, 0, 0.1, SQUARE}}},
		{"gulp", {{440, 0.16, 0.07, -310, 0, SINE}, {1568, 0.08, 0.04, 0, 0.12, SINE}, {2093, 0.16, 0.04, 0, 0.19, SINE}}},
		{"gulp6", {{400, 0.2, 0.075, -290, 0, SINE}, {92, 0.14, 0.08, -30, 0.02, SINE}, {1319, 0.07, 0.04, 0, 0.14, SINE},
		           {1568, 0.07, 0.04, 0, 0.2, SINE}, {2093, 0.2, 0.045, 0, 0.26, SINE}}},
		{"gulp7", {{360, 0.24, 0.08, -270, 0, SINE}, {80, 0.18, 0.09, -25, 0.02, SINE}, {1047, 0.07, 0.035, 0, 0.16}, {1319, 0.07, 0.035, 0, 0.23},
		           {1568, 0.07, 0.035, 0, 0.3}, {2093, 0.26, 0.045, 0, 0.37, SINE}, {3136, 0.3, 0.012, 0, 0.42, SINE}}},
		{"cheer0", {{392, 0.16, 0.05}, {330, 0.3, 0.05, -15, 0.16}}},
		{"cheer1", {{523, 0.1, 0.05}, {659, 0.1, 0.05, 0, 0.1}, {784, 0.24, 0.05, 0, 0.2}}},
		{"cheer2", {{523, 0.12, 0.05}, {659, 0.12, 0.05, 0, 0.11}, {784, 0.12, 0.05, 0, 0.22}, {1047, 0.32, 0.055, 0, 0.33}}},
		{"cheer3", {{523, 0.12, 0.05}, {659, 0.12, 0.05, 0, 0.11}, {784, 0.12, 0.05, 0, 0.22}, {1047, 0.32, 0.055, 0, 0.33},
		            {1319, 0.32, 0.03, 0, 0.33, SINE}, {1568, 0.32, 0.025, 0, 0.33, SINE}}},
		{"cheer4", {{523, 0.09, 0.05}, {659, 0.09, 0.05, 0, 0.08}, {784, 0.09, 0.05, 0, 0.16}, {1047, 0.09, 0.05, 0, 0.24}, {1319, 0.1, 0.05, 0, 0.32},
		            {1047, 0.34, 0.05, 0, 0.42}, {1319, 0.34, 0.035, 0, 0.42, SINE}, {1568, 0.34, 0.03, 0, 0.42, SINE}, {3136, 0.24, 0.012, 0, 0.5, SINE}}},
		{"best", {{784, 0.08, 0.04, 0, 0, SINE}, {1175, 0.08, 0.04, 0, 0.08, SINE}, {1568, 0.2, 0.045, 0, 0.16, SINE}}},
	};
	for (size_t i = 0; i < DROPS.size(); ++i) {
		table.emplace_back("drop" + std::to_string(i + 1), drop(DROPS[i]));
		table.emplace_back("bite" + std::to_string(i + 1), bite(BITES[i]));
	}
	return table;
}

static const Table& table() {
	static const Table TABLE = make_table();
	return TABLE;
}

static ClipPlayer::Set& sounds() {
	static ClipPlayer::Set set{
		.label = "pantry sounds",
		.voices = 8,
		.level = Db(-2),
		.names = WordsSfx::names(),
		.render = WordsSfx::render_named,
		.gap = 0,
		.moments = {"gulp6", "gulp7", "cheer", "best"},
		.ambient = {"key", "arm", "disarm", "open"},
	};
	return set;
}

WordsSfx::WordsSfx() : ClipPlayer(sounds()) {}

std::vector<std::string> WordsSfx::names() { return names_of(table()); }
ClipRef WordsSfx::render_named(const std::string& clip) { return ::render_named(table(), clip, Blips::render); }
