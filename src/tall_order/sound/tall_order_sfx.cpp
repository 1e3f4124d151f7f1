#include "src/tall_order/sound/tall_order_sfx.h"

#include "engine/base/maths.h"
#include "src/common/sound/sound_table.h"

using Tone = Tones::Tone;

static constexpr int ROWS = 20, STREAKS = 5;

// Notes of one length and volume after each other; `step` 0 makes a chord.
static std::vector<Tone> run(Tones::Kind kind, std::initializer_list<double> hz, double seconds, double volume, double start, double step) {
	std::vector<Tone> tones;
	for (double one : hz) {
		tones.push_back({one, seconds, volume, 0, start, kind});
		start += step;
	}
	return tones;
}

static std::vector<Tone> joined(std::initializer_list<std::vector<Tone>> parts) {
	std::vector<Tone> all;
	for (const std::vector<Tone>& part : parts) all.insert(all.end(), part.begin(), part.end());
	return all;
}

// Hz, seconds, volume, glide, start, kind.
static const SoundTable<Tone>& table() {
	constexpr auto SINE = Tones::SINE, NOISE = Tones::NOISE, SOFT = Tones::SOFT;
	static const SoundTable<Tone> TABLE = {
		{"tap", {{700, 0.04, 0.3}}},
		{"row", {{1200, 0.025, 0.1, 200}}},
		{"slide", {{3200, 0.012, 0.5, 0, 0, NOISE}, {260, 0.03, 0.4, -60, 0, SOFT}}},
		{"cut", {{5200, 0.06, 0.55, 0, 0, NOISE}, {900, 0.08, 0.3, -420, 0, SOFT}, {2400, 0.04, 0.3, -1200, 0.02}}},
		{"thud", {{110, 0.14, 0.7, -50}, {700, 0.04, 0.4, 0, 0, NOISE}}},
		{"clatter", {{2200, 0.2, 0.35, 0, 0, NOISE}, {420, 0.1, 0.35, -160, 0, SOFT}, {330, 0.08, 0.3, -90, 0.11, SOFT},
		             {1800, 0.1, 0.25, 0, 0.12, NOISE}, {250, 0.12, 0.3, -70, 0.24, SOFT}}},
		{"near", {{620, 0.16, 0.38, -200, 0, SOFT}, {440, 0.22, 0.38, -120, 0.14, SOFT}, {4000, 0.05, 0.12, 0, 0, NOISE}}},
		{"heartbeat", {{70, 0.14, 0.85, -20}, {60, 0.16, 0.65, -15, 0.17}}},
		{"grow", {{660, 0.3, 0.3, 660, 0, SOFT}, {1320, 0.3, 0.2, 1320}, {2637, 0.07, 0.2, 0, 0.26}, {3136, 0.07, 0.2, 0, 0.33},
		          {3951, 0.3, 0.22, 0, 0.4}}},
		{"chase", {{300, 1.05, 0.28, 1500}, {150, 1.05, 0.18, 750, 0, SOFT}, {2600, 0.1, 0.2, 0, 1.02}}},
		{"door", {{130, 0.2, 0.6, -50}, {1568, 0.5, 0.3, 0, 0.03}, {2093, 0.5, 0.2, 0, 0.06}}},
		{"miss", {{392, 0.2, 0.45, -60, 0, SOFT}, {311, 0.2, 0.45, -50, 0.18, SOFT}, {233, 0.55, 0.5, -90, 0.36, SOFT},
		          {600, 0.6, 0.35, 0, 0, NOISE}, {1400, 0.12, 0.3, 0, 0.5, NOISE}, {900, 0.1, 0.25, 0, 0.72, NOISE}, {90, 0.4, 0.7, -40}}},
		{"minor", joined({run(SOFT, {523, 659, 784}, 0.12, 0.42, 0, 0.1), {{1047, 0.4, 0.45, 0, 0.3, SOFT}}})},
		{"keep", {{440, 0.08, 0.35, 220, 0, SOFT}, {660, 0.14, 0.35, 330, 0.07, SOFT}}},
		{"cash", {{1319, 0.18, 0.4}, {1568, 0.18, 0.4, 0, 0.07}, {2093, 0.4, 0.4, 0, 0.14}, {2637, 0.5, 0.25, 0, 0.21},
		          {3800, 0.05, 0.3, 0, 0.3}, {3400, 0.05, 0.28, 0, 0.36}, {4100, 0.05, 0.25, 0, 0.41}, {3000, 0.06, 0.25, 0, 0.48},
		          {3700, 0.07, 0.2, 0, 0.55}, {2900, 0.1, 0.18, 0, 0.64}}},
		{"top", joined({run(SOFT, {523, 659, 784}, 0.14, 0.4, 0, 0.12),
		                {{1047, 0.16, 0.42, 0, 0.36, SOFT}, {784, 0.12, 0.38, 0, 0.52, SOFT}, {1047, 0.9, 0.45, 0, 0.64, SOFT},
		                 {1319, 0.9, 0.3, 0, 0.64}, {1568, 0.9, 0.25, 0, 0.64}, {130, 0.5, 0.5, 0, 0.64, SOFT},
		                 {2093, 0.12, 0.2, 0, 0.9}, {2637, 0.12, 0.2, 0, 1.02}, {3136, 0.4, 0.18, 0, 1.14}}})},
		{"top2", joined({run(SOFT, {523, 659, 784}, 0.12, 0.4, 0, 0.1), run(SOFT, {1047, 1319, 1568, 2093}, 0.14, 0.42, 0.3, 0.12),
		                 {{523, 1.2, 0.38, 0, 0.84, SOFT}, {659, 1.2, 0.3, 0, 0.84, SOFT}, {784, 1.2, 0.3, 0, 0.84, SOFT},
		                  {1047, 1.2, 0.3, 0, 0.84}, {1568, 1.2, 0.2, 0, 0.84}, {2093, 1.2, 0.16, 0, 0.84}, {98, 0.9, 0.55, 0, 0.84, SOFT}},
		                 run(SINE, {2637, 3136, 3951}, 0.1, 0.2, 1.2, 0.1), {{4186, 0.5, 0.16, 0, 1.5}}})},
		{"best", {{659, 0.12, 0.45}, {880, 0.12, 0.45, 0, 0.11}, {1319, 0.28, 0.45, 0, 0.22}, {1760, 0.4, 0.3, 0, 0.3}, {2637, 0.3, 0.18, 0, 0.4}}},
	};
	return TABLE;
}

static std::vector<std::string> names() {
	std::vector<std::string> all = names_of(table());
	for (int row = 1; row <= ROWS; ++row) all.push_back("land" + std::to_string(row));
	for (int streak = 1; streak <= STREAKS; ++streak) all.push_back("perfect" + std::to_string(streak));
	return all;
}

static ClipPlayer::Set& sounds() {
	static ClipPlayer::Set set{
		.label = "tall order sounds",
		.voices = 10,
		.level = Db(-13),
		.names = names(),
		.render = TallOrderSfx::render_named,
		.gaps = {{"slide", 0.13}, {"thud", 0.14}, {"clatter", 0.25}, {"tap", 0.06}, {"row", 0.1}, {"near", 0.3}, {"heartbeat", 0.4},
		         {"cut", 0.1}, {"grow", 0.3}},
		.moments = {"door", "cash", "top", "top2", "best"},
		.ambient = {"tap", "row", "slide", "clatter", "heartbeat"},
	};
	return set;
}

TallOrderSfx::TallOrderSfx() : ClipPlayer(sounds()) {}

double TallOrderSfx::note(int row) {
	constexpr int SCALE[] = {0, 2, 4, 7, 9};
	const int step = row - 1;
	return 330 * std::exp2((SCALE[floor_mod(step, 5)] + 12 * std::floor(step / 5.0)) / 12);
}

std::vector<Tone> TallOrderSfx::land_tones(int row) {
	using enum Tones::Kind;
	const double hz = note(row);
	return {{150, 0.16, 0.7, -80}, {900, 0.05, 0.35, 0, 0, NOISE}, {hz, 0.22, 0.32, 0, 0.015, SOFT}, {2 * hz, 0.1, 0.1, 0, 0.02}};
}

std::vector<Tone> TallOrderSfx::perfect_tones(int streak) {
	const double hz = 880 * std::exp2((streak - 1) / 6.0);
	std::vector<Tone> tones = {{hz, 0.4, 0.38}, {1.5 * hz, 0.4, 0.3, 0, 0.05}, {2 * hz, 0.5, 0.22, 0, 0.1}};
	for (int i = 0; i < streak - 1; ++i) tones.push_back({3 * hz * std::exp2(i / 12.0), 0.07, 0.14, 0, 0.14 + 0.06 * i});
	return tones;
}

ClipRef TallOrderSfx::render_named(const std::string& clip) {
	if (ClipRef made = ::render_named(table(), clip, Tones::render)) return made;
	if (auto row = number_in(clip, "land")) return Tones::render(land_tones(*row));
	if (auto streak = number_in(clip, "perfect")) return Tones::render(perfect_tones(std::clamp(*streak, 1, STREAKS)));
	return nullptr;
}
