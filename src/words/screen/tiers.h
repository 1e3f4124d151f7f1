#pragma once

#include "engine/base/maths.h"

#include <array>

// What a tin's coins were for the beasts.
struct WordsTier {
	int from;  // coins
	const char* name;
	Color color;
	const char* buzz;  // of their cheer
};
inline constexpr std::array<WordsTier, 5> WORDS_TIERS = {{
	{0, "Crumbs", {0.5, 0.43, 0.38}, "calm"},
	{60, "Snack", {0.12, 0.55, 0.53}, "announce"},
	{110, "Meal", {0.82, 0.56, 0.12}, "cleared"},
	{170, "Feast", {0.85, 0.33, 0.13}, "level_up"},
	{250, "Banquet", {0.76, 0.16, 0.36}, "jar_release"},
}};
constexpr int tier_of(int64_t coins) {
	int tier = 0;
	while (tier + 1 < static_cast<int>(WORDS_TIERS.size()) && coins >= WORDS_TIERS[tier + 1].from) ++tier;
	return tier;
}
