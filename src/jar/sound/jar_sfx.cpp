/*
 * Describes the jar's sounds as short lists of tones and renders them to clips by name. Single
 * sounds come from a fixed table and voices from a list by tier, while pops and chain steps are
 * computed from their number. all_names() tells the clip player which clips there are, and
 * render_named() leads each of those names back to its tones, so a new series needs a place in
 * both. The constructor hands ClipPlayer the one Set that ties these together.
 */
#include "src/jar/sound/jar_sfx.h"

#include "src/common/sound/sound_table.h"
#include "src/jar/rules/jar_ladder.h"

using Tone = Tones::Tone;
using enum Tones::Kind;

// Hz, seconds, volume, glide, start, kind.
static const SoundTable<Tone>& table() {
	// Built at the first call and shared from then on. Fields left out at a tone's end take their
	// defaults, so a start or a kind needs the fields before it written out, even as 0. The start
	// places tones within a sound: the heartbeat's first tone ends at 0.14 seconds and its second
	// begins at 0.17.
	static const SoundTable<Tone> TABLE = {
		{"drop", {{420, 0.09, 0.5, -200}}},
		{"tap", {{700, 0.04, 0.3}}},
		{"clink", {{3400, 0.05, 0.4, -600}, {5200, 0.035, 0.22, 0, 0.004}, {2300, 0.12, 0.22, -250, 0.012}, {4000, 0.03, 0.2, 0, 0, NOISE}}},
		{"thud", {{120, 0.14, 0.85, -55}, {520, 0.04, 0.3, 0, 0, NOISE}, {240, 0.07, 0.3, -80, 0, SOFT}}},
		{"rattle", {{900, 0.06, 0.5, 0, 0, NOISE}, {160, 0.1, 0.6, -50, 0, SOFT},
		            {1300, 0.05, 0.4, 0, 0.07, NOISE}, {3200, 0.04, 0.25, -400, 0.08},
		            {800, 0.06, 0.4, 0, 0.14, NOISE}, {140, 0.08, 0.5, -40, 0.15, SOFT},
		            {1100, 0.05, 0.35, 0, 0.22, NOISE}, {2800, 0.04, 0.22, -300, 0.24},
		            {700, 0.05, 0.3, 0, 0.31, NOISE}, {130, 0.1, 0.4, -40, 0.33, SOFT},
		            {1500, 0.03, 0.25, 0, 0.42, NOISE}, {3000, 0.03, 0.15, -300, 0.47}}},
		{"earn", {{1568, 0.2, 0.35}, {2093, 0.3, 0.35, 0, 0.09}, {3136, 0.3, 0.12, 0, 0.09}}},
		{"heartbeat", {{70, 0.14, 0.85, -20}, {60, 0.16, 0.65, -15, 0.17}}},
		{"release", {{500, 0.45, 0.3, 500},
		             {523, 0.14, 0.4, 0, 0, SOFT}, {659, 0.14, 0.4, 0, 0.1, SOFT}, {784, 0.14, 0.4, 0, 0.2, SOFT}, {1047, 0.14, 0.42, 0, 0.3, SOFT},
		             {1047, 0.7, 0.45, 0, 0.42, SOFT}, {1319, 0.7, 0.3, 0, 0.42}, {1568, 0.7, 0.25, 0, 0.42}, {98, 0.5, 0.5, 0, 0.42, SOFT},
		             {2093, 0.1, 0.2, 0, 0.62}, {2637, 0.1, 0.2, 0, 0.72}, {3136, 0.25, 0.18, 0, 0.82}}},
		{"slump", {{300, 0.5, 0.4, -200, 0, SOFT}, {500, 0.55, 0.35, 0, 0, NOISE},
		           {100, 0.16, 0.7, -30}, {90, 0.16, 0.6, -30, 0.15}, {80, 0.18, 0.55, -25, 0.3}, {70, 0.22, 0.5, -20, 0.46}}},
		{"lid", {{900, 0.09, 0.5, -200}, {2000, 0.06, 0.3, 0, 0, NOISE}, {1400, 0.1, 0.25, -300, 0.01},
		         {800, 0.09, 0.5, -180, 0.24}, {1800, 0.06, 0.3, 0, 0.24, NOISE}, {1300, 0.1, 0.25, -300, 0.25},
		         {500, 0.3, 0.55, -200, 0.52}, {1200, 0.1, 0.3, 0, 0.52, NOISE}, {200, 0.2, 0.4, -80, 0.52, SOFT}}},
		{"over", {{300, 0.4, 0.4, -200, 0, SOFT}, {500, 0.4, 0.3, 0, 0, NOISE}, {100, 0.16, 0.7, -30}, {80, 0.18, 0.55, -25, 0.2},
		          {900, 0.09, 0.45, -200, 0.45}, {800, 0.09, 0.45, -180, 0.65}, {500, 0.3, 0.5, -200, 0.85}, {1200, 0.08, 0.3, 0, 0.85, NOISE}}},
		{"best", {{659, 0.12, 0.45}, {880, 0.12, 0.45, 0, 0.11}, {1319, 0.28, 0.45, 0, 0.22}, {1760, 0.4, 0.3, 0, 0.3},
		          {2637, 0.1, 0.18, 0, 0.42}, {3136, 0.1, 0.18, 0, 0.5}, {3951, 0.3, 0.16, 0, 0.58}}},
		{"first", {{523, 0.1, 0.4, 0, 0, SOFT}, {784, 0.1, 0.4, 0, 0.08, SOFT}, {1047, 0.1, 0.4, 0, 0.16, SOFT}, {1568, 0.5, 0.4, 0, 0.24, SOFT},
		           {2093, 0.5, 0.22, 0, 0.24}, {3136, 0.08, 0.18, 0, 0.4}, {3951, 0.3, 0.16, 0, 0.46}}},
	};
	return TABLE;
}

// By tier.
static const std::array<std::vector<Tone>, JarLadder::COUNT>& voices() {
	// The place in the array is the number in the voice's name, so the order must follow the
	// ladder. An entry too many doesn't compile, but one too few does, and leaves the last beast
	// with an empty list.
	static const std::array<std::vector<Tone>, JarLadder::COUNT> VOICES = {{
		{{200, 0.26, 0.4, 20, 0, SOFT}, {214, 0.26, 0.4, 20, 0, SOFT}, {1800, 0.2, 0.1, 0, 0.02, NOISE}},
		{{4400, 0.035, 0.35, 700}, {4250, 0.035, 0.35, 700, 0.045}, {4100, 0.035, 0.35, 700, 0.09}, {3950, 0.035, 0.35, 700, 0.135},
		 {3800, 0.035, 0.35, 700, 0.18}, {3650, 0.035, 0.35, 700, 0.225}},
		{{1800, 0.12, 0.4, 600}, {2400, 0.12, 0.4, -500, 0.14}, {2000, 0.2, 0.4, 300, 0.28}},
		{{1500, 0.09, 0.3, 0, 0, NOISE}, {1300, 0.08, 0.3, 0, 0.12, NOISE}, {1300, 0.06, 0.35, 300, 0.22}},
		{{500, 0.15, 0.4, 300, 0, SOFT}, {800, 0.22, 0.4, -450, 0.15, SOFT}, {1600, 0.15, 0.12, 0, 0.1}},
		{{900, 0.08, 0.5, 500, 0, SOFT}, {1100, 0.08, 0.5, 400, 0.1, SOFT}, {700, 0.15, 0.4, -300, 0.2, SOFT}},
		{{1200, 0.05, 0.4, 0, 0, NOISE}, {400, 0.09, 0.5, -150, 0, SOFT}, {1200, 0.05, 0.4, 0, 0.16, NOISE}, {380, 0.09, 0.5, -150, 0.16, SOFT}},
		{{180, 0.2, 0.45, 60, 0, SOFT}, {360, 0.2, 0.3, 120}},
		{{130, 0.4, 0.5, 15, 0, SOFT}, {260, 0.4, 0.3, 30}},
		{{90, 0.3, 0.6, -20, 0, SOFT}, {300, 0.25, 0.3, 0, 0, NOISE}, {180, 0.25, 0.3, -30, 0, SOFT}},
		{{600, 0.5, 0.35, 400}, {900, 0.4, 0.35, -500, 0.35}, {1800, 0.5, 0.12, 0, 0.1}},
	}};
	return VOICES;
}

// Made when the first JarSfx is constructed; later ones are given the same Set.
static ClipPlayer::Set& sounds() {
	// Shared by the three numbered series, which stand among the gaps under their bare names,
	// while the list of names has an entry for each number.
	constexpr double SERIES_GAP = 0.125;
	static ClipPlayer::Set set{
		.label = "jar sounds",
		.voices = 10,
		.level = Db(-12),
		.names = JarSfx::all_names(),
		.render = JarSfx::render_named,
		.gaps = {{"pop", SERIES_GAP}, {"chain", SERIES_GAP}, {"voice", SERIES_GAP}, {"drop", 0.05}, {"tap", 0.06}, {"clink", 0.06}, {"thud", 0.06},
		         {"heartbeat", 0.4}, {"rattle", 0.3}, {"slump", 0.5}, {"lid", 0.5}, {"over", 0.6}, {"release", 0.5}, {"best", 0.5}, {"first", 0.5},
		         {"earn", 0.3}},
		.moments = {"release", "best", "first"},
		.ambient = {"tap", "clink", "thud", "heartbeat"},
	};
	return set;
}

JarSfx::JarSfx() : ClipPlayer(sounds()) {}

// The series add ten pops, eleven voices and seven chain steps to the table's names. Their first
// and last numbers match the limits to which the tone functions below hold their argument, so no
// two names of a series stand for the same step.
std::vector<std::string> JarSfx::all_names() {
	std::vector<std::string> names = names_of(table());
	for (int tier = 1; tier <= JarLadder::TOP; ++tier) names.push_back("pop" + std::to_string(tier));
	for (int tier = 0; tier <= JarLadder::TOP; ++tier) names.push_back("voice" + std::to_string(tier));
	for (int step = 2; step <= CHAIN_MAX; ++step) names.push_back("chain" + std::to_string(step));
	return names;
}

// A chirp upwards over a body, and from the corgi on a thump that grows with the beast.
std::vector<Tone> JarSfx::pop_tones(int tier) {
	tier = std::clamp(tier, 1, JarLadder::TOP);
	// Each tier is 12 percent lower than the one before: tier 1 starts at about 774 Hz and tier 10
	// at about 245. The other pitched tones of the chirp and body are multiples of this, so the
	// whole pop sinks together.
	const double hz = 880 * std::pow(0.88, tier);
	std::vector<Tone> tones = {{hz, 0.1, 0.55, 0.9 * hz}, {1.5 * hz, 0.12, 0.3, 0, 0.05}, {0.5 * hz, 0.1 + 0.012 * tier, 0.5, -0.15 * hz, 0, SOFT},
	                           {2600, 0.02, 0.25, 0, 0, NOISE}};
	// Tier 6 adds a thump of 0.12 seconds at volume 0.5; by tier 10, with heavy at 4, it has grown
	// to 0.24 seconds at 0.7.
	if (const int heavy = tier - 6; heavy >= 0) tones.push_back({90, 0.12 + 0.03 * heavy, 0.5 + 0.05 * heavy, -25});
	return tones;
}

// The clamp keeps the index inside the array, and the caller gets a copy of the list.
std::vector<Tone> JarSfx::voice_tones(int tier) { return voices()[std::clamp(tier, 0, JarLadder::TOP)]; }

std::vector<Tone> JarSfx::chain_tones(int step) {
	constexpr int SCALE[] = {0, 2, 4, 7, 9};
	const int rung = std::clamp(step, 2, CHAIN_MAX) - 2;
	// SCALE counts semitones above 660 Hz, and after its five notes starts again an octave higher.
	// Step 2 is rung 0 and gives 660, step 7 is rung 5 and gives 1320, and step 8 is 14 semitones
	// up, about 1482. Dividing by 12.0 rather than 12 keeps the fractions; whole numbers would
	// drop all notes between the octaves.
	const double hz = 660 * std::exp2((SCALE[rung % 5] + 12 * (rung / 5)) / 12.0);
	return {{hz, 0.3, 0.4}, {2 * hz, 0.2, 0.2}, {1.5 * hz, 0.3, 0.22, 0, 0.04}, {0.5 * hz, 0.12, 0.3, 0, 0, SOFT}};
}

ClipRef JarSfx::render_named(const std::string& clip) {
	// The leading colons pick the free function that searches a table; without them the name would
	// mean this method itself. The table is tried first, and only a name that it doesn't yield is
	// read as a series with a number.
	if (ClipRef made = ::render_named(table(), clip, Tones::render)) return made;
	// The number isn't checked here, since the tone functions hold it to their range.
	if (auto tier = number_in(clip, "pop")) return Tones::render(pop_tones(*tier));
	if (auto tier = number_in(clip, "voice")) return Tones::render(voice_tones(*tier));
	if (auto step = number_in(clip, "chain")) return Tones::render(chain_tones(*step));
	return nullptr;
}
