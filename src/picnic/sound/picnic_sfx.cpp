/*
 * Holds the picnic's sounds as lists of short tones and hands them to ClipPlayer as one set. A
 * clip's name leads to its row in the table, and Blips::render makes the clip from that row. The
 * table and the set are built at first use and shared by every PicnicSfx.
 */
#include "src/picnic/sound/picnic_sfx.h"

#include "src/common/sound/sound_table.h"
#include "src/common/sound/tones.h"

using enum Blips::Wave;

// Hz, seconds, volume, glide, start, wave.
static const SoundTable<Blips::Blip>& table() {
	// A start time lets tones overlap: in "wave" the second begins at 0.14 while the first lasts
	// until 0.16. The names under moments and ambient below have to match names here.
	static const SoundTable<Blips::Blip> TABLE = {
		{"key", {{620, 0.04, 0.04}}},
		{"nope", {{180, 0.14, 0.05, -50, 0, SAW}}},
		{"build", {{330, 0.07, 0.07}, {494, 0.1, 0.07, 0, 0.06}}},
		{"upgrade", {{494, 0.07, 0.06}, {659, 0.07, 0.06, 0, 0.06}, {880, 0.12, 0.06, 0, 0.12}}},
		{"sell", {{660, 0.06, 0.05}, {440, 0.1, 0.05, 0, 0.06}}},
		{"wave", {{196, 0.16, 0.05, 0, 0, SAW}, {262, 0.16, 0.05, 0, 0.14, SAW}, {392, 0.24, 0.05, 0, 0.28, SAW}}},
		{"pepper", {{1500, 0.03, 0.02, -700, 0, SQUARE}}},
		{"mustard", {{520, 0.09, 0.025, 260, 0, SAW}}},
		{"soda", {{240, 0.16, 0.06, 420}}},
		{"fizz", {{2400, 0.2, 0.03, -1500, 0, SAW}, {130, 0.12, 0.07, -50}}},
		{"swat", {{150, 0.1, 0.08, -90, 0, SQUARE}, {900, 0.04, 0.04, -500, 0, SAW}}},
		{"squash", {{300, 0.06, 0.05, -160}}},
		{"bite", {{220, 0.16, 0.07, -90, 0, SAW}, {147, 0.26, 0.07, -60, 0.14, SAW}}},
		{"clear", {{523, 0.1, 0.06}, {659, 0.1, 0.06, 0, 0.09}, {784, 0.1, 0.06, 0, 0.18}, {1047, 0.2, 0.06, 0, 0.27}}},
		{"over", {{392, 0.22, 0.06}, {330, 0.22, 0.06, 0, 0.2}, {262, 0.22, 0.06, 0, 0.4}, {196, 0.4, 0.06, 0, 0.6}}},
	};
	return TABLE;
}

static ClipPlayer::Set& sounds() {
	static ClipPlayer::Set set{
		.label = "picnic sounds",
		.voices = 8,
		.level = Db(-3),
		.names = PicnicSfx::names(),
		.render = PicnicSfx::render_named,
		.gap = 0,
		.moments = {"clear", "bite", "over", "wave"},
		.ambient = {"key", "pepper", "mustard", "squash"},
	};
	return set;
}

PicnicSfx::PicnicSfx() : ClipPlayer(sounds()) {}

std::vector<std::string> PicnicSfx::names() { return names_of(table()); }
// The leading :: reaches the shared function; without it the name would find this member.
ClipRef PicnicSfx::render_named(const std::string& clip) { return ::render_named(table(), clip, Blips::render); }
