#pragma once

#include <algorithm>
#include <cmath>

// Loudness and pitch have types of their own, so that no call can swap them.

// Decibels: 0 is the clip as it was made, -6 about half, -80 and below nothing at all.
struct Db {
	double value = 0;

	constexpr Db() = default;
	constexpr explicit Db(double value) : value(value) {}
	constexpr Db operator+(Db o) const { return Db(value + o.value); }
	constexpr Db operator-(Db o) const { return Db(value - o.value); }
	constexpr auto operator<=>(const Db&) const = default;
};

// How many times as fast the clip runs: 2 is an octave up.
struct Pitch {
	double value = 1;

	constexpr Pitch() = default;
	constexpr explicit Pitch(double value) : value(value) {}
	static Pitch semitones(double up) { return Pitch(std::exp2(up / 12.0)); }
	constexpr Pitch operator*(Pitch o) const { return Pitch(value * o.value); }
	constexpr auto operator<=>(const Pitch&) const = default;
};

// Between loudness and the factor on the samples.
inline constexpr Db SILENCE{-80};
inline Db to_db(double factor) { return factor > 1e-4 ? Db(20.0 * std::log10(factor)) : SILENCE; }
inline double from_db(Db level) { return level > SILENCE ? std::pow(10.0, level.value / 20.0) : 0.0; }
