/*
 * Makes the dig's clips out of short lists of tones. A clip is asked for by name: render_named
 * looks it up in a fixed table first, and otherwise reads a stratum's number from the end of the
 * name and builds the tones from that stratum's timbre. sounds() hands the names and this renderer
 * to the player as one set, so a name listed there has to be one that render_named can make. The
 * drill and the thrust stand apart from the set: they are looped clips made of noise, built at the
 * first call and shared from then on.
 */
#include "src/dig/sound/dig_sfx.h"

#include "src/common/sound/sound_table.h"
#include "src/common/sound/tones.h"
#include "src/dig/sound/endless.h"

// How the dig's sounds are made.

using Tone = Tones::Tone;
using enum Tones::Kind;

// Hz, seconds, volume, glide, start, kind. What is heard first is made first.
static const SoundTable<Tone>& table() {
	// Tones of one clip may overlap, as their starts are counted from the clip's beginning. In
	// pick0 the 880 Hz tone lasts until 0.09 s and the 1320 Hz one runs from 0.05 s to 0.19 s.
	// Values left out at the end of a tone fall back on the defaults of Tone, so a kind can't be
	// given without a glide and a start before it, hence the many zeros. The table is built at the
	// first call, so it is ready whichever file asks first.
	static const SoundTable<Tone> TABLE = {
		{"tap", {{700, 0.04, 0.3}}},
		{"crunch0", {{700, 0.07, 0.5, 0, 0, NOISE}, {120, 0.06, 0.35, -40}}},
		{"crunch1", {{1400, 0.06, 0.5, 0, 0, NOISE}, {180, 0.05, 0.3, -60}}},
		{"crunch2", {{3000, 0.05, 0.5, 0, 0, NOISE}, {260, 0.05, 0.3, -80, 0, SOFT}}},
		{"crunch3", {{5200, 0.045, 0.55, 0, 0, NOISE}, {420, 0.04, 0.3, -120, 0, SOFT}}},
		{"break0", {{500, 0.18, 0.6, 0, 0, NOISE}, {110, 0.16, 0.6, -50}}},
		{"break1", {{1200, 0.2, 0.6, 0, 0, NOISE}, {150, 0.18, 0.55, -70}}},
		{"break2", {{2600, 0.22, 0.6, 0, 0, NOISE}, {200, 0.16, 0.5, -90, 0, SOFT}, {90, 0.2, 0.4, -30, 0.02}}},
		{"break3", {{4800, 0.25, 0.65, 0, 0, NOISE}, {330, 0.12, 0.45, -150, 0, SOFT}, {100, 0.24, 0.5, -40, 0.02}}},
		{"pick0", {{880, 0.09, 0.4}, {1320, 0.14, 0.35, 0, 0.05}}},
		{"pick1", {{988, 0.09, 0.4}, {1480, 0.16, 0.38, 0, 0.05}}},
		{"pick2", {{1175, 0.09, 0.4}, {1760, 0.18, 0.4, 0, 0.05}, {2349, 0.22, 0.25, 0, 0.1}}},
		{"pick3", {{1319, 0.1, 0.42}, {1976, 0.2, 0.42, 0, 0.06}, {2637, 0.3, 0.3, 0, 0.12}, {3520, 0.35, 0.18, 0, 0.18}}},
		{"gem", {{2637, 0.06, 0.3}, {3951, 0.2, 0.26, 0, 0.03}, {5274, 0.32, 0.18, 0, 0.07}, {8000, 0.1, 0.12, 0, 0.01, NOISE}}},
		{"relic", {{523, 0.12, 0.42, 0, 0, SOFT}, {659, 0.12, 0.42, 0, 0.1, SOFT}, {784, 0.12, 0.42, 0, 0.2, SOFT}, {1047, 0.5, 0.45, 0, 0.3, SOFT},
		           {1568, 0.5, 0.25, 0, 0.3}}},
		{"full", {{330, 0.14, 0.45, 0, 0, SOFT}, {247, 0.17, 0.45, -20, 0.14, SOFT}}},
		{"hurt", {{150, 0.16, 0.6, -70, 0, SOFT}, {1600, 0.08, 0.45, 0, 0, NOISE}}},
		{"gas", {{900, 0.6, 0.55, 0, 0, NOISE}, {220, 0.3, 0.35, -120}}},
		{"lava", {{420, 0.7, 0.7, 0, 0, NOISE}, {92, 0.5, 0.4, 40, 0.05, SOFT}}},
		{"rock", {{700, 0.16, 0.6, 0, 0, NOISE}, {90, 0.3, 0.7, -40}}},
		{"rumble", {{200, 0.5, 1, 0, 0, NOISE}}},
		{"boom", {{180, 1.1, 0.8, 0, 0, NOISE}, {55, 0.9, 0.8, -20}, {2400, 0.25, 0.4, 0, 0, NOISE}}},
		{"sell", {{1047, 0.1, 0.36}, {1319, 0.1, 0.36, 0, 0.08}, {1568, 0.1, 0.36, 0, 0.16}, {2093, 0.34, 0.36, 0, 0.24}}},
		{"buy", {{523, 0.1, 0.4, 0, 0, SOFT}, {784, 0.28, 0.4, 0, 0.1, SOFT}, {1568, 0.2, 0.2, 0, 0.1}}},
		{"fuel", {{180, 0.1, 0.45, 60, 0, SOFT}, {210, 0.1, 0.45, 70, 0.1, SOFT}, {245, 0.1, 0.45, 90, 0.2, SOFT}}},
		{"deny", {{170, 0.14, 0.5, -30, 0, SOFT}}},
		{"hard", {{2100, 0.12, 0.4, -150}, {3150, 0.07, 0.22, -200}, {5000, 0.03, 0.45, 0, 0, NOISE}}},
		{"wreck", {{500, 0.7, 0.7, 0, 0, NOISE}, {196, 0.3, 0.5, -50, 0, SOFT}, {139, 0.36, 0.5, -40, 0.24, SOFT}, {82, 0.46, 0.6, -25, 0.5, SOFT}}},
		{"balloon", {{330, 0.6, 0.4, 500}, {3200, 0.4, 0.25, 0, 0, NOISE}}},
		{"land", {{95, 0.14, 0.7, -35}, {700, 0.07, 0.4, 0, 0, NOISE}}},
		{"deeper", {{659, 0.14, 0.4}, {988, 0.2, 0.4, 0, 0.1}}},
		{"gas_hiss", {{5200, 0.9, 0.4, 0, 0, NOISE}, {2400, 0.7, 0.35, 0, 0.08, NOISE}}},
		{"whoomph", {{260, 0.8, 0.8, 0, 0, NOISE}, {60, 0.6, 0.7, -20}, {1800, 0.25, 0.45, 0, 0.03, NOISE}, {140, 0.3, 0.4, -70}}},
		{"water_pour", {{1400, 0.6, 0.4, 0, 0, NOISE}, {420, 0.12, 0.22, 260, 0.08}, {520, 0.12, 0.2, 300, 0.24}}},
		{"lava_creep", {{300, 0.8, 0.7, 0, 0, NOISE}, {70, 0.5, 0.4, 20}, {110, 0.14, 0.3, 50, 0.45}}},
		{"quake_warn", {{220, 1.5, 0.9, 0, 0, NOISE}, {58, 1.5, 0.6, 26}}},
		{"quake_fall", {{240, 0.8, 0.8, 0, 0, NOISE}, {52, 0.7, 0.7, -12}, {1300, 0.2, 0.5, 0, 0.04, NOISE}, {900, 0.25, 0.4, 0, 0.28, NOISE}}},
		{"heat_tick", {{3400, 0.02, 0.35}, {6000, 0.03, 0.3, 0, 0.03, NOISE}}},
		{"pressure_groan", {{88, 1.1, 0.5, -22, 0, SOFT}, {131, 0.8, 0.3, -40, 0.1}, {600, 0.5, 0.16, 0, 0.2, NOISE}}},
		{"flawless", {{784, 0.12, 0.36, 0, 0, SOFT}, {988, 0.12, 0.36, 0, 0.08, SOFT}, {1175, 0.12, 0.36, 0, 0.16, SOFT}, {1568, 0.58, 0.38, 0, 0.24},
		              {2349, 0.5, 0.24, 0, 0.28}, {3136, 0.44, 0.16, 0, 0.34}}},
		{"geode_pick", {{300, 0.1, 0.45, -80, 0, SOFT}, {1200, 0.05, 0.4, 0, 0, NOISE}, {1568, 0.14, 0.3, 0, 0.06}}},
		{"geode_crack", {{2600, 0.05, 0.6, 0, 0, NOISE}, {180, 0.12, 0.6, -60}, {3800, 0.05, 0.5, 0, 0.14, NOISE}, {5200, 0.2, 0.3, 0, 0.24, NOISE},
		                 {1319, 0.5, 0.3, 0, 0.28}, {1976, 0.6, 0.28, 0, 0.36}, {2637, 0.6, 0.22, 0, 0.44}, {3951, 0.63, 0.14, 0, 0.54}}},
		{"job_done", {{523, 0.1, 0.4, 0, 0, SOFT}, {659, 0.1, 0.4, 0, 0.09, SOFT}, {784, 0.1, 0.4, 0, 0.18, SOFT}, {1047, 0.48, 0.4, 0, 0.27, SOFT},
		              {1568, 0.44, 0.24, 0, 0.27}, {2093, 0.4, 0.16, 0, 0.31}}},
		{"set_whole", {{523, 0.12, 0.4, 0, 0, SOFT}, {659, 0.12, 0.4, 0, 0.1, SOFT}, {784, 0.12, 0.4, 0, 0.2, SOFT}, {1047, 0.12, 0.4, 0, 0.3, SOFT},
		               {1319, 0.12, 0.4, 0, 0.4, SOFT}, {1047, 0.72, 0.34, 0, 0.5, SOFT}, {1568, 0.72, 0.3, 0, 0.5}, {2093, 0.66, 0.2, 0, 0.5}}},
		{"beacon_set", {{800, 0.05, 0.4, 0, 0, NOISE}, {880, 0.2, 0.36, 0, 0.04}, {1319, 0.4, 0.34, 0, 0.25}}},
		{"beacon_ride", {{220, 1.1, 0.4, 660, 0, SOFT}, {440, 1, 0.22, 1200, 0.1}, {2600, 0.9, 0.2, 0, 0.1, NOISE}}},
		{"plug", {{40, 1.5, 0.9, -10}, {300, 1.4, 0.7, 0, 0, NOISE}, {90, 1, 0.6, -50, 0.1}, {1500, 0.6, 0.5, 0, 0.4, NOISE}, {262, 0.8, 0.3, 0, 0.9, SOFT},
		          {392, 0.8, 0.3, 0, 0.9, SOFT}}},
		{"tow", {{98, 1, 0.45, 25, 0, SOFT}, {700, 0.07, 0.45, 0, 0, NOISE}, {660, 0.3, 0.22, -160, 0.12}, {600, 0.09, 0.35, 0, 0.45, NOISE}}},
		{"cache", {{500, 0.12, 0.5, 0, 0, NOISE}, {160, 0.1, 0.5, -50}, {1175, 0.16, 0.32, 0, 0.1}, {1760, 0.25, 0.3, 0, 0.12}}},
		{"item", {{440, 0.08, 0.45, 120, 0, SOFT}, {880, 0.1, 0.3, 0, 0.05}}},
		{"submerge", {{700, 0.6, 0.55, 0, 0, NOISE}, {360, 0.35, 0.45, -240}}},
		{"drifter_hum", {{196, 0.7, 0.4, 25, 0, SOFT}, {294, 0.6, 0.25, -30, 0.05}}},
		{"drifter_turn", {{520, 0.1, 0.4, 340}, {860, 0.09, 0.3, -200, 0.09}, {3000, 0.06, 0.2, 0, 0, NOISE}}},
		{"drifter_hit", {{240, 0.17, 0.5, -100, 0, SOFT}, {620, 0.08, 0.3, -260}, {1500, 0.05, 0.45, 0, 0, NOISE}}},
		{"burrow_rumble", {{220, 0.7, 0.8, 0, 0, NOISE}, {62, 0.7, 0.6, -10}}},
		{"burrow_dig", {{900, 0.1, 0.5, 0, 0, NOISE}, {1300, 0.08, 0.4, 0, 0.1, NOISE}, {120, 0.2, 0.4, -40}}},
		{"burrower_hit", {{1000, 0.12, 0.6, 0, 0, NOISE}, {90, 0.25, 0.7, -30}, {320, 0.1, 0.35, -140}}},
		{"dimmer_whisper", {{3600, 0.8, 0.16, 0, 0, NOISE}, {311, 0.6, 0.14, -60, 0.1, SOFT}}},
		{"dimmer_hit", {{466, 0.4, 0.35, -180, 0, SOFT}, {494, 0.36, 0.3, -200}, {233, 0.3, 0.3, -60}}},
		{"lamp_drain", {{740, 0.3, 0.35, -420}, {370, 0.24, 0.25, -180, 0, SOFT}}},
		{"lamp_back", {{440, 0.2, 0.36, 330}, {1047, 0.25, 0.3, 0, 0.12}}},
		{"creature_flee", {{700, 0.2, 0.4, 600}, {3400, 0.1, 0.2, 0, 0, NOISE}}},
		{"timber_creak", {{170, 0.5, 0.45, 60, 0, SOFT}, {210, 0.5, 0.4, -70, 0.4, SOFT}, {1500, 0.3, 0.2, 0, 0.1, NOISE}}},
		{"timber_fall", {{1400, 0.08, 0.6, 0, 0, NOISE}, {260, 0.1, 0.45, -90}, {900, 0.1, 0.5, 0, 0.12, NOISE}, {360, 0.5, 0.6, 0, 0.2, NOISE},
		                 {70, 0.5, 0.7, -25, 0.18}}},
		{"cache_gave", {{988, 0.08, 0.35}, {1480, 0.14, 0.32, 0, 0.06}}},
		{"plug_rush", {{900, 1.8, 0.7, 0, 0, NOISE}, {250, 1.6, 0.7, 0, 0.1, NOISE}, {60, 1.5, 0.6, -18}}},
		{"horn0", {{523, 0.16, 0.45, 0, 0, SOFT}, {523, 0.12, 0.4, 0, 0.2, SOFT}}},
		{"horn1", {{440, 0.1, 0.45, -120, 0, SOFT}, {330, 0.18, 0.45, -110, 0.13, SOFT}, {1200, 0.1, 0.2, 0, 0, NOISE}}},
		{"horn2", {{440, 0.32, 0.4, 0, 0, SOFT}, {880, 0.32, 0.18}, {330, 0.5, 0.4, 0, 0.34, SOFT}, {660, 0.5, 0.18, 0, 0.34}}},
		{"horn3", {{98, 0.9, 0.55, 0, 0, SOFT}, {147, 0.9, 0.35, 0, 0, SOFT}, {196, 0.9, 0.22, 0, 0, SOFT}, {500, 0.9, 0.12, 0, 0, NOISE}}},
		{"trade", {{1200, 0.06, 0.4, 0, 0, NOISE}, {2637, 0.06, 0.24}, {3136, 0.08, 0.24, 0, 0.07}, {392, 0.14, 0.4, 0, 0.12, SOFT},
		           {523, 0.14, 0.4, 0, 0.24, SOFT}, {659, 0.14, 0.4, 0, 0.36, SOFT}, {784, 0.51, 0.4, 0, 0.5, SOFT}, {1175, 0.5, 0.28, 0, 0.5},
		           {1568, 0.48, 0.2, 0, 0.5}}},
		{"mark", {{2000, 0.03, 0.4, 0, 0, NOISE}, {784, 0.16, 0.36}, {1568, 0.26, 0.34, 0, 0.1}}},
		{"hollow_hum", {{52, 1.3, 0.6, 3}, {78, 1.2, 0.3, 0, 0.08, SOFT}, {180, 0.9, 0.12, 0, 0.1, NOISE}}},
		{"breach", {{1100, 0.1, 0.55, 0, 0, NOISE}, {58, 0.5, 0.7, -14}, {131, 0.9, 0.4, 0, 0.03, SOFT}, {196, 0.9, 0.34, 0, 0.07, SOFT},
		            {330, 0.85, 0.3, 0, 0.11}, {523, 0.8, 0.22, 0, 0.15}}},
		{"roof_creak", {{96, 0.7, 0.55, -18, 0, SOFT}, {142, 0.5, 0.35, 45, 0.08, SOFT}, {1200, 0.25, 0.14, 0, 0.16, NOISE}}},
		{"roof_fall", {{300, 1.3, 0.9, 0, 0, NOISE}, {50, 0.9, 0.8, -10}, {1500, 0.1, 0.6, 0, 0, NOISE}, {900, 0.12, 0.5, 0, 0.16, NOISE},
		               {1200, 0.1, 0.45, 0, 0.34, NOISE}, {700, 0.16, 0.4, 0, 0.5, NOISE}, {110, 0.25, 0.5, -40, 0.02}, {85, 0.25, 0.4, -30, 0.36}}},
		{"shave", {{3200, 0.15, 0.5, 0, 0, NOISE}, {620, 0.14, 0.22, -280, 0.02, SOFT}}},
	};
	return TABLE;
}

// Each stratum breaks with a noise and a body, and some ring.
namespace {
// What layer_tones needs to voice one stratum, the same for a break and a crunch. The times aren't
// here, because they depend on which of the two is made.
struct Timbre {
	double noise, body;  // Hz
	Tones::Kind kind;
	double glide;
	// Scales all tones of the stratum, the extra one too.
	double volume = 1;
	// At 0 there is no third tone, and the two fields below don't matter.
	double extra = 0;  // Hz
	Tones::Kind extra_kind = SINE;
	double extra_glide = 0;
};
}  // namespace
// Indexed by stratum, from the top one down. A new stratum needs its row at the right place: the
// array would compile with too few rows too, and fill the rest with 0 Hz.
static constexpr std::array<Timbre, DigData::LAYERS> TIMBRES = {{
	{500, 110, SINE, -45},
	{700, 95, SOFT, 60, 1, 260, SOFT, 180},
	{1800, 140, SINE, -50, 1, 3500, NOISE},
	{2800, 200, SOFT, -80, 1, 2400, SINE, -400},
	{900, 90, SINE, -30, 1, 500, SINE, 300},
	{1500, 70, SINE, -25, 1.1, 110, SOFT, -50},
	{2200, 260, SOFT, -120, 0.9, 1800, SINE},
	{4000, 330, SOFT, -100, 0.9, 3000, SINE, -700},
	{1400, 150, SOFT, -60, 1, 1200, SOFT, -300},
	{1000, 60, SINE, -20, 1.1, 6000, NOISE},
	{400, 50, SINE, -15, 0.6},
	{2000, 45, SINE, -10, 1.2, 90, SOFT, -20},
}};

// Keeps an index into TIMBRES within its bounds: -1 becomes 0, and anything too deep becomes the
// last stratum.
static int in_strata(int layer) { return std::clamp(layer, 0, DigData::LAYERS - 1); }
// The l keeps these names apart from break0 to break3 in the table. Since the number is clamped
// here, the name is one that all_names has listed, whatever layer comes in.
std::string DigSfx::break_clip(int layer) { return "lbreak" + std::to_string(in_strata(layer)); }
std::string DigSfx::crunch_clip(int layer) { return "lcrunch" + std::to_string(in_strata(layer)); }

// Turns a timbre into tones: the noise and the body begin together, and the extra tone joins them
// a moment later. Stratum 1 breaking gives 700 Hz noise for 0.23 s and a 95 Hz body for 0.2 s,
// both at volume 0.6, then 260 Hz for 0.13 s.
static std::vector<Tone> layer_tones(int layer, bool is_break) {
	const Timbre& timbre = TIMBRES[in_strata(layer)];
	// A crunch has 0.4 of a break's variable length and is quieter. The 0.03 s added to each tone
	// below isn't scaled, so that noise of 0.23 s in a break still has 0.11 s in a crunch.
	const double longer = is_break ? 1 : 0.4, volume = (is_break ? 0.6 : 0.45) * timbre.volume;
	std::vector<Tone> tones = {{timbre.noise, 0.2 * longer + 0.03, volume, 0, 0, NOISE},
	                           {timbre.body, 0.17 * longer + 0.03, volume, timbre.glide, 0, timbre.kind}};
	// Its volume starts from 0.3 for breaks and crunches alike, so the ring stands out more in a
	// crunch, beside tones of 0.45, than in a break, beside 0.6.
	if (timbre.extra > 0) tones.push_back({timbre.extra, 0.1 * longer + 0.03, 0.3 * timbre.volume, timbre.extra_glide, 0.015, timbre.extra_kind});
	return tones;
}

// The table's names in the table's order, then a break and a crunch for each stratum. The order
// counts, since what is heard first should be made first.
static std::vector<std::string> all_names() {
	std::vector<std::string> names = names_of(table());
	for (int layer = 0; layer < DigData::LAYERS; ++layer) names.insert(names.end(), {DigSfx::break_clip(layer), DigSfx::crunch_clip(layer)});
	return names;
}

// One set for the whole program, built at the first call; callers get a reference to that same
// set. The names are gathered at that moment. A clip added to the table joins them by itself, but
// has to be entered by hand among the moments or the ambient sounds if it belongs there. The plain
// crunch and lcrunch among the ambient ones carry no number, unlike the clips.
ClipPlayer::Set& DigSfx::sounds() {
	static Set set{
		.label = "dig sounds",
		.voices = 10,
		.level = Db(-12.5),
		.names = all_names(),
		.render = render_named,
		.gap = 0,
		.moments = {"quake_warn", "quake_fall", "roof_fall", "breach", "plug", "plug_rush", "geode_crack", "job_done", "set_whole", "flawless", "relic",
		            "wreck", "boom", "trade"},
		.ambient = {"tap", "crunch", "lcrunch", "heat_tick", "hollow_hum", "drifter_hum", "burrow_dig", "burrow_rumble", "water_pour", "lava_creep",
		            "creature_flee", "lamp_drain", "cache_gave"},
	};
	return set;
}

// Gives null for a name that is neither in the table nor a numbered stratum clip. For lbreak7 the
// table has nothing, number_in finds the 7, and layer_tones makes the break of stratum 7.
ClipRef DigSfx::render_named(const std::string& clip) {
	// The leading colons matter: without them the name would mean this very method, which takes a
	// single argument.
	if (ClipRef made = ::render_named(table(), clip, Tones::render)) return made;
	if (auto layer = number_in(clip, "lbreak")) return Tones::render(layer_tones(*layer, true));
	if (auto layer = number_in(clip, "lcrunch")) return Tones::render(layer_tones(*layer, false));
	return nullptr;
}

// ---- Machines that go round

static constexpr int ROUND = 3 * Tones::RATE, SEAM = Tones::RATE * 8 / 100;  // so long that nobody hears it come round
static constexpr double LOOP_PEAK = 0.85;

// It whines and pulses over gravel, in whole waves.
ClipRef DigSfx::drill_clip() {
	// The lambda runs once, at the first call, which therefore pays for three seconds of samples.
	// Later calls return the same clip.
	static const ClipRef CLIP = [] {
		std::vector<double> samples = Endless::noise(3, ROUND, SEAM, {{0.25, 1.6}});
		for (int i = 0; i < ROUND; ++i) {
			// In three seconds 190 Hz makes 570 waves, 380 Hz makes 1140 and the pulse of 10 Hz
			// makes 30. So the whine ends just where it began and needs no seam. Another frequency
			// or ROUND must keep these counts whole, or the loop clicks.
			const double turn = TAU * i / Tones::RATE;
			// The last factor swings between 0.4 and 1, so the whine throbs without ever falling
			// silent.
			samples[i] += (0.35 * std::sin(190 * turn) + 0.18 * std::sin(380 * turn)) * (0.7 + 0.3 * std::sin(10 * turn));
		}
		return Endless::clip_of(samples, LOOP_PEAK, Tones::RATE);
	}();
	return CLIP;
}

ClipRef DigSfx::thrust_clip() {
	// Two layers that follow the noise slowly give a dull roar, with none of the drill's whine.
	// Following slowly also makes a layer weaker, which is why these volumes are larger than the
	// drill's 1.6. The seed differs too, so the two machines don't share their noise.
	static const ClipRef CLIP = Endless::clip_of(Endless::noise(4, ROUND, SEAM, {{0.06, 2.4}, {0.015, 3}}), LOOP_PEAK, Tones::RATE);
	return CLIP;
}
