#include "src/pusher/sound/pusher_clips.h"

#include "engine/base/random.h"
#include "src/pusher/sound/sfx.h"

namespace {

constexpr int RATE = Sfx::RATE;
constexpr int TAIL_FADE = 160;   // samples
constexpr int LOOP_TAIL = 2048;  // samples kept behind a loop's end
constexpr double PEAK = 0.9, FULL = 32000;

using Samples = std::vector<double>;

size_t count_of(double seconds) { return static_cast<size_t>(seconds * RATE); }
double square(double phase) { return std::sin(phase) > 0 ? 1 : std::sin(phase) < 0 ? -1 : 0; }

std::vector<int16_t> finished(const Samples& samples, double attack, bool fades = true) {
	double peak = 0.001;
	for (double sample : samples) peak = std::max(peak, std::abs(sample));
	const double ramp = std::max(1.0, std::floor(attack * RATE)), last = static_cast<double>(samples.size()) - 1;
	std::vector<int16_t> made(samples.size());
	for (size_t i = 0; i < samples.size(); ++i) {
		double level = PEAK / peak;
		if (attack > 0) level *= std::min(1.0, static_cast<double>(i) / ramp);
		if (fades) level *= std::min(1.0, (last - static_cast<double>(i)) / TAIL_FADE);
		made[i] = static_cast<int16_t>(clamped(samples[i] * level, -1, 1) * FULL);
	}
	return made;
}

ClipRef clip(const Samples& samples, double attack) { return std::make_shared<Clip>(finished(samples, attack), RATE); }

// ---- Struck metal: partials that die away, the higher ones sooner

struct Ring {
	double hz;
	std::vector<double> modes, gains;
	double seconds, decay;
	double click = 0, knock = 0;  // of the blow itself
};

ClipRef ring(const Ring& how, Random& dice) {
	Samples samples(count_of(how.seconds));
	double sum = 0;
	for (double gain : how.gains) sum += gain;
	for (size_t k = 0; k < how.modes.size(); ++k) {
		const double w = TAU * how.hz * how.modes[k] / RATE, gain = how.gains[k] / sum, fall = how.decay * (1 + 0.4 * k) / RATE;
		if (gain <= 0) continue;
		for (size_t i = 0; i < samples.size(); ++i)
			samples[i] += gain * (0.7 * std::sin(w * i) + 0.3 * std::sin(1.0045 * w * i)) * std::exp(-fall * i);
	}
	for (size_t i = 0; i < samples.size(); ++i) {
		const double t = static_cast<double>(i) / RATE;
		samples[i] += how.click * dice.real(-1, 1) * std::exp(-1100 * t);
		if (how.knock > 0) samples[i] += how.knock * std::sin(TAU * 330 * t) * std::exp(-55 * t);
	}
	return clip(samples, 0.0005);
}

// ---- Everything else, a sample at a time

// `sample`: from the seconds and the share of the clip that have passed.
template <class F>
ClipRef sound(double seconds, double attack, F sample) {
	Samples samples(count_of(seconds));
	for (size_t i = 0; i < samples.size(); ++i)
		samples[i] = sample(static_cast<double>(i) / RATE, static_cast<double>(i) / static_cast<double>(samples.size()));
	return clip(samples, attack);
}

// A coin slides through the chute.
ClipRef shuffle(double seconds, double hz, Random& dice) {
	const double follow = clamped(TAU * hz / RATE, 0, 1);
	return sound(seconds, 0.002, [&, low = 0.0](double t, double) mutable {
		low += follow * (dice.real(-1, 1) - low);
		return low * std::sin(PI * t / seconds) * 1.6 + 0.2 * std::sin(TAU * 1.7 * hz * t) * std::exp(-90 * t);
	});
}

// `growl`: higher partials, by which a phone's small speaker tells of a tone that it can't sound.
ClipRef glide(double seconds, double from, double to, double noise, double tremolo, Random& dice, double growl = 0) {
	return sound(seconds, 0.004, [&, phase = 0.0](double, double u) mutable {
		phase += TAU * from * std::pow(to / from, u) / RATE;
		const double envelope = tremolo > 0 ? std::sin(PI * std::min(1.0, 1.02 * u)) : std::exp(-5 * u);
		const double swing = tremolo > 0 ? 0.7 + 0.3 * std::sin(TAU * tremolo * u * seconds) : 1;
		const double tone = 0.75 * std::sin(phase) + 0.25 * std::sin(2 * phase) +
		                    growl * (std::sin(4 * phase) + 0.8 * std::sin(5 * phase) + 0.6 * std::sin(7 * phase));
		return tone * envelope * swing + noise * dice.real(-1, 1) * std::exp(-30 * u);
	});
}

ClipRef boing(double seconds) {
	return sound(seconds, 0.002, [=, phase = 0.0](double, double u) mutable {
		phase += TAU * (190 + 240 * std::exp(-9 * u) + 90 * std::sin(TAU * 17 * u * seconds) * std::exp(-4 * u)) / RATE;
		return (0.8 * std::sin(phase) + 0.2 * std::sin(3 * phase)) * std::exp(-6 * u);
	});
}

ClipRef zap(double seconds, Random& dice) {
	return sound(seconds, 0.003, [&, crackle = 0.0](double t, double) mutable {
		if (dice.real() < 0.03) crackle = dice.real(-1, 1);
		crackle *= 0.9;
		const double buzz = 0.35 * square(TAU * 95 * t) + 0.4 * std::sin(TAU * 60 * t);
		return (buzz * (0.6 + 0.4 * std::sin(TAU * 31 * t)) + crackle) * std::exp(-7 * t);
	});
}

ClipRef pop(double seconds, Random& dice) {
	return sound(seconds, 0.0008, [&, phase = 0.0, low = 0.0](double t, double) mutable {
		phase += TAU * (160 + 820 * std::exp(-38 * t)) / RATE;
		low += 0.3 * (dice.real(-1, 1) - low);
		return 0.9 * std::sin(phase) * std::exp(-16 * t) + 0.8 * low * std::exp(-70 * t);
	});
}

ClipRef crack(double seconds, Random& dice) {
	return sound(seconds, 0.0004, [&, snap = 0.0](double t, double) mutable {
		if (dice.real() < 0.25 * std::exp(-30 * t)) snap = dice.real(-1, 1);
		snap *= 0.8;
		return snap * std::exp(-12 * t) + 0.5 * std::sin(TAU * 210 * t) * std::exp(-45 * t) + 0.3 * dice.real(-1, 1) * std::exp(-120 * t);
	});
}

ClipRef alarm() {
	constexpr double PULSE = 0.12, EDGE = 0.006;
	return sound(0.34, 0, [](double t, double) {
		const double at = t < 0.2 ? t : t - 0.2;
		if (at >= PULSE) return 0.0;
		const double edge = std::min({1.0, at / EDGE, (PULSE - at) / EDGE});
		return edge * (0.6 * square(TAU * 180 * t) + 0.4 * std::sin(TAU * 180 * t) + 0.12 * std::sin(TAU * 540 * t));
	});
}

// ---- Jingles

struct Note {
	enum Kind { BELL, SOFT, SWELL };
	double hz, start, seconds, volume;
	double end_hz = 0;  // 0: holds its pitch
	Kind kind = BELL;

	double sample(double phase, double u, double attack) const {
		switch (kind) {
		case BELL: return (0.7 * std::sin(phase) + 0.2 * std::sin(2 * phase) + 0.1 * std::sin(3.01 * phase)) * attack * std::exp(-3.5 * u) * (1 - u);
		case SOFT: return (std::sin(phase) + 0.25 * std::sin(3 * phase) + 0.08 * std::sin(5 * phase)) * attack * std::pow(1 - u, 1.2);
		case SWELL: return (0.8 * std::sin(phase) + 0.2 * std::sin(2 * phase)) * std::pow(u, 1.4) * (1 - std::pow(u, 10));
		}
		return 0;
	}
};

ClipRef jingle(double seconds, const std::vector<Note>& notes) {
	Samples samples(count_of(seconds));
	for (const Note& note : notes) {
		const size_t first = count_of(note.start), count = count_of(note.seconds);
		double phase = 0;
		for (size_t i = 0; i < count && first + i < samples.size(); ++i) {
			const double u = static_cast<double>(i) / static_cast<double>(count);
			phase += TAU * lerp(note.hz, note.end_hz > 0 ? note.end_hz : note.hz, u) / RATE;
			samples[first + i] += note.volume * note.sample(phase, u, std::min(1.0, static_cast<double>(i) / 96));
		}
	}
	return clip(samples, 0.002);
}

ClipRef fanfare() {
	return jingle(1.6, {{523, 0, 0.2, 0.5}, {659, 0.09, 0.2, 0.5}, {784, 0.18, 0.2, 0.5}, {1047, 0.27, 0.22, 0.5},
	                    {523, 0.42, 1.1, 0.3}, {659, 0.42, 1.1, 0.3}, {784, 0.42, 1.1, 0.3}, {1047, 0.42, 1.1, 0.3},
	                    {1568, 0.5, 0.6, 0.14}, {131, 0.42, 0.8, 0.4}});
}

ClipRef best() {
	return jingle(1.4, {{659, 0, 0.18, 0.5}, {880, 0.1, 0.18, 0.5}, {1319, 0.2, 0.2, 0.5},
	                    {880, 0.36, 1.0, 0.3}, {1319, 0.36, 1.0, 0.3}, {1760, 0.36, 1.0, 0.26},
	                    {2637, 0.56, 0.3, 0.14}, {3136, 0.64, 0.3, 0.14}, {3951, 0.72, 0.5, 0.12}});
}

ClipRef swell() {
	return jingle(1.5, {{200, 0, 0.8, 0.5, 1500, Note::SWELL}, {400, 0, 0.8, 0.25, 3000, Note::SWELL}, {784, 0.8, 0.7, 0.4}, {1568, 0.8, 0.7, 0.15}});
}

ClipRef jackpot() {
	std::vector<Note> notes = {{2093, 0.3, 0.9, 0.3}, {3136, 0.3, 0.9, 0.22}, {4186, 0.34, 0.6, 0.1}};
	for (double start = 0; double hz : {1047, 1319, 1568, 2093, 2637, 3136}) {
		notes.push_back({hz, start, 0.14, 0.45});
		start += 0.045;
	}
	return jingle(1.3, notes);
}

ClipRef over() {
	return jingle(1.6, {{622, 0, 0.3, 0.5, 0, Note::SOFT}, {523, 0.2, 0.3, 0.5, 0, Note::SOFT}, {392, 0.4, 0.4, 0.5, 0, Note::SOFT},
	                    {220, 0.62, 0.9, 0.5, 90, Note::SOFT}, {80, 0.62, 0.3, 0.5}});
}

// ---- The room: air and mains, without a seam

ClipRef room(Random& dice) {
	constexpr size_t SEAM = 8000;
	Samples samples(count_of(3.0));
	double first = 0, second = 0;
	for (size_t i = 0; i < samples.size(); ++i) {
		const double t = static_cast<double>(i) / RATE;
		first += 0.02 * (dice.real(-1, 1) - first);
		second += 0.004 * (first - second);
		samples[i] = 2 * first + 6 * second + 0.05 * std::sin(TAU * 120 * t) + 0.02 * std::sin(TAU * 240 * t);
	}
	const size_t loop = samples.size() - SEAM;
	for (size_t i = 0; i < SEAM; ++i) samples[i] = lerp(samples[loop + i], samples[i], static_cast<double>(i) / SEAM);
	samples.resize(loop);
	samples.insert(samples.end(), samples.begin(), samples.begin() + LOOP_TAIL);
	return std::make_shared<Clip>(finished(samples, 0, false), RATE, Clip::Loop{0, static_cast<int>(loop)});
}

}  // namespace

PusherClips::Set PusherClips::make(const std::atomic<bool>& stop) {
	Random dice(23);
	Set set;
	const std::vector<double> COIN = {1, 1.62, 2.27, 2.92, 3.86, 5.1};
	for (int i = 0; double hz : {1900, 2150, 2420, 2760}) {
		const std::string number = std::to_string(i++);
		set["soft" + number] = ring({0.9 * hz, COIN, {1, 0.45, 0.2, 0.08, 0, 0}, 0.09, 70, 0.25}, dice);
		set["ring" + number] = ring({hz, COIN, {1, 0.6, 0.35, 0.16, 0.06, 0.02}, 0.2, 30, 0.3}, dice);
		set["hard" + number] = ring({1.04 * hz, COIN, {0.9, 0.7, 0.5, 0.3, 0.14, 0.05}, 0.26, 24, 0.45, 0.5}, dice);
		if (stop) return {};
	}
	for (int i = 0; i < 3; ++i) set["drop" + std::to_string(i)] = shuffle(0.06 + 0.012 * i, 1500 + 500 * i, dice);
	set["chime"] = ring({880, {1, 2, 3.01, 4.2, 5.4}, {1, 0.4, 0.14, 0.05, 0.02}, 1.0, 5.5, 0.04}, dice);
	set["lose"] = glide(0.3, 190, 82, 0.25, 0, dice, 0.12);
	set["rise"] = glide(0.65, 260, 1900, 0.05, 28, dice);
	set["fall"] = glide(0.55, 1500, 220, 0.05, 18, dice);
	set["zap"] = zap(0.38, dice);
	set["hum"] = glide(1.1, 92, 150, 0.02, 7, dice, 0.25);
	set["pop"] = pop(0.22, dice);
	set["crack"] = crack(0.2, dice);
	set["boing"] = boing(0.34);
	set["clunk"] = ring({360, {1, 2.3, 3.9}, {1, 0.35, 0.12}, 0.22, 34, 0.35, 0.9}, dice);
	if (stop) return {};
	set["alarm"] = alarm();
	set["fanfare"] = fanfare();
	set["best"] = best();
	set["swell"] = swell();
	set["jackpot"] = jackpot();
	set["over"] = over();
	if (stop) return {};
	set["room"] = room(dice);
	return set;
}
