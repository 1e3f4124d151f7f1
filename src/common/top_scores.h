#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// A game's best scores, high to low, as its save keeps them.
namespace TopScores {
inline constexpr size_t KEPT = 3;

// Only scores above 0, in order, and no more than are kept. `best`, which saves keep apart, is one of them.
std::vector<int64_t> tidy(std::vector<int64_t> scores, int64_t best = 0);
// Its rank, or 0 when it is none of the best.
int add(std::vector<int64_t>& top, int64_t score);
}  // namespace TopScores
