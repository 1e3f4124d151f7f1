#include "src/city/sound/city_sfx.h"

#include "engine/base/random.h"
#include "src/common/sound/sound_table.h"
#include "src/common/sound/tones.h"

using Tone = Tones::Tone;
using enum Tones::Kind;

static constexpr double RAIN_EVERY = 1.2, MURMUR_EVERY = 2.4;  // seconds; one shower runs into the next

// Hz, seconds, volume, glide, start, kind. What is heard first is made first.
static const SoundTable<Tone>& table() {
	static const SoundTable<Tone> TABLE = {
		{"tap", {{760, 0.04, 0.3}}},
		{"key", {{1100, 0.025, 0.22}}},
		{"clunk", {{170, 0.1, 0.55, -60}, {1200, 0.03, 0.25, 0, 0, NOISE}}},
		{"wrong", {{196, 0.11, 0.4, 0, 0, SOFT}, {165, 0.16, 0.4, 0, 0.1, SOFT}}},
		{"card", {{2600, 0.12, 0.3, 0, 0, NOISE}, {520, 0.1, 0.25, 180, 0.03}}},
		{"road", {{2200, 0.16, 0.5, 0, 0, NOISE}, {900, 0.1, 0.4, 0, 0.05, NOISE}, {110, 0.12, 0.5, -30, 0.1}}},
		{"zone", {{260, 0.07, 0.5, -90}, {1800, 0.02, 0.3, 0, 0, NOISE}, {290, 0.07, 0.45, -90, 0.09}, {1800, 0.02, 0.25, 0, 0.09, NOISE}}},
		{"doze", {{500, 0.3, 0.7, 0, 0, NOISE}, {70, 0.28, 0.7, -25}, {1400, 0.08, 0.4, 0, 0.12, NOISE}, {900, 0.1, 0.35, 0, 0.2, NOISE}}},
		{"build", {{900, 0.04, 0.5, -300}, {2400, 0.02, 0.4, 0, 0, NOISE}, {900, 0.04, 0.5, -300, 0.13}, {2400, 0.02, 0.4, 0, 0.13, NOISE},
		           {130, 0.2, 0.6, -40, 0.27}, {700, 0.06, 0.3, 0, 0.27, NOISE}}},
		{"power", {{90, 0.5, 0.45, 60, 0, SOFT}, {180, 0.5, 0.25, 120}, {5000, 0.05, 0.4, 0, 0.4, NOISE}, {1320, 0.25, 0.3, 0, 0.42}}},
		{"park", {{5200, 0.3, 0.3, 0, 0, NOISE}, {2300, 0.07, 0.3, 500, 0.12}, {2900, 0.09, 0.3, -400, 0.22}}},
		{"land", {{3000, 0.14, 0.35, 0, 0, NOISE}, {140, 0.09, 0.6, -40, 0.14}, {784, 0.14, 0.35, 0, 0.24, SOFT}, {1175, 0.4, 0.35, 0, 0.34, SOFT}}},
		{"landmark", {{523, 0.14, 0.4, 0, 0, SOFT}, {659, 0.14, 0.4, 0, 0.12, SOFT}, {784, 0.14, 0.4, 0, 0.24, SOFT},
		              {1047, 0.9, 0.42, 0, 0.38, SOFT}, {1319, 0.9, 0.3, 0, 0.38}, {1568, 0.9, 0.24, 0, 0.38}, {100, 0.3, 0.5, -30, 0.38}}},
		{"grow1", {{300, 0.06, 0.4, 200}, {660, 0.12, 0.26, 0, 0.04, SOFT}}},
		{"grow2", {{340, 0.06, 0.4, 240}, {880, 0.14, 0.26, 0, 0.04, SOFT}}},
		{"grow3", {{380, 0.06, 0.4, 280}, {1100, 0.16, 0.26, 0, 0.04, SOFT}, {1650, 0.2, 0.14, 0, 0.08}}},
		{"shrink", {{520, 0.18, 0.3, -260, 0, SOFT}}},
		{"coins", {{2637, 0.05, 0.3}, {3136, 0.09, 0.3, 0, 0.06}}},
		{"red", {{147, 0.2, 0.42, 0, 0, SOFT}, {139, 0.34, 0.42, -12, 0.2, SOFT}}},
		{"till", {{1500, 0.03, 0.5, 0, 0, NOISE}, {220, 0.06, 0.4, -80}, {2093, 0.5, 0.4, 0, 0.09}, {2637, 0.5, 0.28, 0, 0.09},
		          {4186, 0.3, 0.14, 0, 0.09}}},
		{"rank", {{523, 0.1, 0.4, 0, 0, SOFT}, {659, 0.1, 0.4, 0, 0.1, SOFT}, {784, 0.1, 0.4, 0, 0.2, SOFT}, {1047, 0.1, 0.4, 0, 0.3, SOFT},
		          {1319, 0.1, 0.4, 0, 0.4, SOFT}, {1047, 0.8, 0.4, 0, 0.52, SOFT}, {1568, 0.8, 0.3, 0, 0.52}, {2093, 0.8, 0.22, 0, 0.52}}},
		{"bust", {{392, 0.25, 0.45, -40, 0, SOFT}, {311, 0.25, 0.45, -40, 0.24, SOFT}, {233, 0.3, 0.45, -40, 0.48, SOFT},
		          {147, 1, 0.5, -50, 0.74, SOFT}, {300, 0.9, 0.3, 0, 0.74, NOISE}}},
		{"lucky", {{1047, 0.08, 0.36}, {1319, 0.08, 0.36, 0, 0.06}, {1568, 0.08, 0.36, 0, 0.12}, {2093, 0.4, 0.36, 0, 0.18},
		           {3136, 0.4, 0.2, 0, 0.18}}},
		{"siren", {{740, 0.26, 0.34, 0, 0, SOFT}, {554, 0.26, 0.34, 0, 0.28, SOFT}, {740, 0.26, 0.3, 0, 0.56, SOFT},
		           {554, 0.34, 0.26, 0, 0.84, SOFT}, {3500, 0.5, 0.2, 0, 0, NOISE}}},
		{"fire_out", {{6000, 0.5, 0.4, 0, 0, NOISE}, {2500, 0.3, 0.25, 0, 0.05, NOISE}}},
		{"burned", {{450, 0.6, 0.8, 0, 0, NOISE}, {60, 0.6, 0.8, -25}, {1100, 0.06, 0.5, 0, 0, NOISE}, {300, 0.4, 0.5, 0, 0.2, NOISE}}},
		{"omen_sky", {{130, 1.5, 0.6, 0, 0, NOISE}, {48, 1.4, 0.6, 6}, {220, 0.6, 0.3, 0, 0.5, NOISE}}},
		{"omen_riot", {{420, 0.5, 0.4, 0, 0, NOISE}, {185, 0.3, 0.3, 30, 0.05, SOFT}, {233, 0.3, 0.3, -30, 0.3, SOFT},
		               {700, 0.5, 0.35, 0, 0.4, NOISE}, {208, 0.4, 0.3, 40, 0.6, SOFT}}},
		{"flood", {{2500, 1.4, 0.55, 0, 0, NOISE}, {700, 1.5, 0.5, 0, 0.1, NOISE}, {55, 1.4, 0.6, -15}, {5000, 0.6, 0.3, 0, 0.5, NOISE}}},
		{"thunder", {{5000, 0.06, 0.8, 0, 0, NOISE}, {1500, 0.2, 0.7, 0, 0.02, NOISE}, {160, 1.6, 0.8, 0, 0.06, NOISE}, {50, 1.5, 0.8, -15, 0.06},
		             {300, 0.7, 0.4, 0, 0.6, NOISE}}},
		{"riot", {{6000, 0.05, 0.7, 0, 0, NOISE}, {3200, 0.3, 0.5, -900, 0.02}, {4100, 0.25, 0.4, -1200, 0.05}, {5200, 0.2, 0.3, -800, 0.09},
		          {500, 0.8, 0.5, 0, 0.1, NOISE}, {220, 0.3, 0.3, 50, 0.3, SOFT}, {262, 0.3, 0.3, -40, 0.55, SOFT}}},
		{"quack", {{640, 0.07, 0.5, -160, 0, SOFT}, {1280, 0.07, 0.25, -320, 0, SOFT}, {1900, 0.05, 0.2, 0, 0, NOISE},
		           {560, 0.13, 0.5, -200, 0.075, SOFT}, {1120, 0.13, 0.25, -400, 0.075, SOFT}}},
		{"calm", {{784, 0.3, 0.3}, {1047, 0.5, 0.3, 0, 0.16}}},
		{"bird0", {{2800, 0.06, 0.3, 700}, {3300, 0.05, 0.3, -500, 0.09}, {3000, 0.08, 0.3, 900, 0.17}}},
		{"bird1", {{3600, 0.04, 0.28, -600}, {3600, 0.04, 0.28, -600, 0.07}, {3600, 0.04, 0.28, -600, 0.14}, {4200, 0.1, 0.28, -1200, 0.22}}},
		{"bird2", {{2200, 0.12, 0.3, 500}, {2700, 0.16, 0.3, -700, 0.14}}},
		{"cricket", {{4300, 0.03, 0.3}, {4300, 0.03, 0.3, 0, 0.04}, {4300, 0.05, 0.3, 0, 0.08}, {4250, 0.03, 0.26, 0, 0.42}, {4250, 0.03, 0.26, 0, 0.46},
		             {4250, 0.05, 0.26, 0, 0.5}}},
		{"horn", {{392, 0.09, 0.3, 0, 0, SOFT}, {494, 0.09, 0.2, 0, 0, SOFT}, {392, 0.2, 0.3, 0, 0.14, SOFT}, {494, 0.2, 0.2, 0, 0.14, SOFT}}},
	};
	return TABLE;
}

// Noise that never thins out while one follows the other.
static std::vector<Tone> wash(double every, std::initializer_list<std::pair<double, double>> hz_and_volumes) {
	constexpr int WASHES = 8;
	const double beat = every / WASHES;
	std::vector<Tone> tones;
	for (int i = 0; i < WASHES; ++i)
		for (auto [hz, volume] : hz_and_volumes) tones.push_back({hz, 4.8 * beat, volume, 0, beat * i, NOISE});
	return tones;
}

// Drops over a wash.
static std::vector<Tone> rain_tones() {
	constexpr int DROPS = 80;
	std::vector<Tone> tones = wash(RAIN_EVERY, {{3800, 0.2}, {900, 0.12}});
	Random dice(31);
	for (int i = 0; i < DROPS; ++i) {
		const double hz = dice.real(2500, 7000), seconds = dice.real(0.012, 0.03), volume = dice.real(0.12, 0.3);
		tones.push_back({hz, seconds, volume, 0, dice.real(0, RAIN_EVERY), NOISE});
	}
	return tones;
}

static ClipPlayer::Set& sounds() {
	static ClipPlayer::Set set{
		.label = "town sounds",
		.voices = 12,
		.level = Db(-11.5),
		.names = CitySfx::names(),
		.render = CitySfx::render_named,
		.gap = 0.04,
		.gaps = {{"grow", 0.11}, {"shrink", 0.2}, {"siren", 1.2}, {"burned", 0.3}, {"fire_out", 0.3}, {"key", 0.03}, {"rain", 0.5}, {"quack", 0.12},
		         {"bird", 1}},
		.hum = "murmur",
	};
	return set;
}

std::vector<std::string> CitySfx::names() {
	std::vector<std::string> names = names_of(table());
	names.insert(names.end(), {"rain", "murmur"});
	return names;
}

ClipRef CitySfx::render_named(const std::string& clip) {
	if (clip == "murmur") return Tones::render(wash(MURMUR_EVERY, {{160, 0.6}, {420, 0.15}}));
	if (clip == "rain") return Tones::render(rain_tones());
	return ::render_named(table(), clip, Tones::render);
}

// ---- The weather

class CitySfx::Weather : public Node {
public:
	explicit Weather(CitySfx& town) : Node("Weather"), town_(town) {}

private:
	CitySfx& town_;
	Random dice_{5};
	double rain_in_ = 0, quack_in_ = 0, bird_in_ = 6, murmur_in_ = 0, horn_in_ = 9;  // seconds

	void frame(double delta) override {
		delta = std::min(delta, 0.25);
		if (town_.rain <= 0) rain_in_ = 0;
		else if ((rain_in_ -= delta) <= 0) shower();
		if (!town_.ducks) quack_in_ = 0;
		else if ((quack_in_ -= delta) <= 0) quack();
		if (town_.rain <= 0 && !town_.ducks && (bird_in_ -= delta) <= 0) sing();
		constexpr double QUIET = 0.02, TRAFFIC = 0.2;
		if (town_.bustle > QUIET && (murmur_in_ -= delta) <= 0) murmur();
		if (town_.bustle > TRAFFIC && !town_.night && (horn_in_ -= delta) <= 0) honk();
	}
	void shower() {
		rain_in_ += RAIN_EVERY;
		town_.play("rain", Db(-16 + 11 * std::min(town_.rain, 1.0)), Pitch(dice_.real(0.88, 1)));  // no two alike: that would be a beat
	}
	void quack() {
		quack_in_ = dice_.real(0.25, 1.1);
		const Db volume(dice_.real(-12, -5));
		town_.play("quack", volume, Pitch(dice_.real(0.82, 1.3)));
	}
	void sing() {
		bird_in_ = dice_.real(5, 12);
		const std::string bird = town_.night ? "cricket" : "bird" + std::to_string(dice_.whole(0, 2));
		const Db volume(dice_.real(-20, -15));
		town_.play(bird, volume, Pitch(dice_.real(0.9, 1.15)));
	}
	void murmur() {
		murmur_in_ = MURMUR_EVERY;
		town_.play("murmur", Db(-29 + 12 * std::min(town_.bustle, 1.0) - (town_.night ? 5 : 0)), Pitch(dice_.real(0.9, 1)));
	}
	void honk() {
		horn_in_ = dice_.real(7, 20);
		const Db volume(dice_.real(-27, -21));
		town_.play("horn", volume, Pitch(dice_.real(0.85, 1.25)));
	}
};

CitySfx::CitySfx() : ClipPlayer(sounds()) { make<Weather>(*this); }
