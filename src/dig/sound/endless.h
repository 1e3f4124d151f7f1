#pragma once

#include "engine/sound/clip.h"

#include <span>

// Sounds that go round without a seam.
namespace Endless {
struct Layer {
	double follow, volume;  // the less it follows the noise, the duller it is
};
// Its end runs into its beginning over so many samples, as loud there as everywhere else.
std::vector<double> noise(uint64_t seed, int count, int seam, std::initializer_list<Layer> layers);
ClipRef clip_of(const std::vector<double>& samples, double peak, int rate);
}  // namespace Endless
