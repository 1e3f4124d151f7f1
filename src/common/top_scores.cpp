/*
 * Keeps a short list of scores sorted and ranks new ones.
 */
#include "src/common/top_scores.h"

#include <algorithm>
#include <functional>

std::vector<int64_t> TopScores::tidy(std::vector<int64_t> scores, int64_t best) {
	// 50 joins {40, 30} but not {60, 40}. An empty list takes even a 0, which the next step
	// removes.
	if (std::ranges::all_of(scores, [best](int64_t score) { return score < best; })) scores.push_back(best);
	std::erase_if(scores, [](int64_t score) { return score <= 0; });
	std::ranges::sort(scores, std::greater());
	if (scores.size() > KEPT) scores.resize(KEPT);
	return scores;
}

int TopScores::add(std::vector<int64_t>& top, int64_t score) {
	top.push_back(score);
	top = tidy(top);
	// Equal scores share the better rank.
	const auto place = std::ranges::find(top, score);
	return place == top.end() ? 0 : static_cast<int>(place - top.begin()) + 1;
}
