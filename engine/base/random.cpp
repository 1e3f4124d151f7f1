#include "engine/base/random.h"

#include "engine/base/hash.h"

#include <cstring>
#include <mutex>
#include <optional>

namespace {

uint64_t scramble(uint64_t v) {
	v = (v ^ v >> 30) * 0xbf58476d1ce4e5b9u;
	v = (v ^ v >> 27) * 0x94d049bb133111ebu;
	return v ^ v >> 31;
}

// The upper 64 bits of a 128-bit product.
uint64_t upper_product(uint64_t a, uint64_t b) {
	uint64_t a_low = a & 0xffffffffu, a_high = a >> 32, b_low = b & 0xffffffffu, b_high = b >> 32;
	uint64_t middle = a_high * b_low + (a_low * b_low >> 32);
	uint64_t other = a_low * b_high + (middle & 0xffffffffu);
	return a_high * b_high + (middle >> 32) + (other >> 32);
}

}  // namespace

Random Random::unforeseen() { return Random(Seeds::next()); }

void Random::set_seed(uint64_t seed) {
	seed_ = seed;
	state_ = scramble(seed + 0x9e3779b97f4a7c15u);
}

// A permuted congruential generator (RXS-M-XS, 64 bits): one step of the state for every
// number, whatever its kind.
uint64_t Random::draw() {
	uint64_t at = state_;
	state_ = at * 6364136223846793005u + 1442695040888963407u;
	uint64_t word = (at >> ((at >> 59) + 5) ^ at) * 12605985483714917081u;
	return word >> 43 ^ word;
}

uint32_t Random::bits() { return static_cast<uint32_t>(draw() >> 32); }

double Random::real() { return static_cast<double>(draw() >> 11) * 0x1p-53; }

double Random::real(double from, double to) { return from + (to - from) * real(); }

int64_t Random::whole(int64_t from, int64_t to) {
	uint64_t drawn = draw();
	if (to <= from) return from;
	uint64_t count = static_cast<uint64_t>(to) - static_cast<uint64_t>(from) + 1;  // 0: all there are
	return static_cast<int64_t>(static_cast<uint64_t>(from) + (count == 0 ? drawn : upper_product(drawn, count)));
}

namespace {
std::mutex seeds_lock;
std::optional<Random> fixed_seeds;
}  // namespace

void Seeds::fix(uint64_t seed) {
	std::lock_guard hold(seeds_lock);
	fixed_seeds = Random(seed);
}

void Seeds::release() {
	std::lock_guard hold(seeds_lock);
	fixed_seeds.reset();
}

uint64_t Seeds::next() {
	std::lock_guard hold(seeds_lock);
	if (fixed_seeds) return static_cast<uint64_t>(fixed_seeds->whole(INT64_MIN, INT64_MAX));
	uint64_t seed;
	std::memcpy(&seed, random_bytes(sizeof seed).data(), sizeof seed);
	return seed;
}
