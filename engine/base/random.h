#pragma once

#include "engine/base/value.h"

// The one generator behind every draw of the app: 64 bits of seed choose where it starts, 64
// bits of state are all it needs to go on. Both go into saves, so the algorithm and the ways
// from bits to numbers are frozen. Equal seeds draw alike on every processor, and each draw
// takes one step, whatever it asks for.
class Random {
public:
	Random() : Random(0) {}
	explicit Random(uint64_t seed) { set_seed(seed); }
	// A seed nobody can foresee, unless a test has fixed the process's seeds (see Seeds).
	static Random unforeseen();

	uint64_t seed() const { return seed_; }
	uint64_t state() const { return state_; }
	// Starts the stream over; to restore a saved pair, set the seed first, then the state.
	void set_seed(uint64_t seed);
	void set_state(uint64_t state) { state_ = state; }

	uint32_t bits();                          // 32 of them
	double real();                            // 0 to below 1
	double real(double from, double to);
	int64_t whole(int64_t from, int64_t to);  // both ends may come
	template <class T>
	const T& pick(const std::vector<T>& from) { return from[whole(0, static_cast<int64_t>(from.size()) - 1)]; }
	template <class T>
	void shuffle(std::vector<T>& v) {
		for (size_t i = v.size(); i > 1; --i) std::swap(v[i - 1], v[whole(0, static_cast<int64_t>(i) - 1)]);
	}

private:
	uint64_t seed_ = 0, state_ = 0;
	uint64_t draw();
};

// Where unforeseen seeds come from: the system, or a fixed row of numbers while a test or a
// replay asks for one.
namespace Seeds {
void fix(uint64_t seed);
void release();
uint64_t next();
}  // namespace Seeds
