#include "src/online/figures.h"

#include "engine/base/fields.h"

#include <algorithm>

// By the names that the services have for them. Ids, seeds and moments are no figures.
static constexpr std::string_view NAMES[] = {"best", "best_coins", "best_rounds", "coins", "count", "players", "points",
                                             "rank", "round", "rounds", "score", "top_score"};

static bool possible(const Value& told) { return told.whole() >= 0 && told.whole() <= Fields::MOST_COUNT; }

int64_t Figures::of(const Value& told) { return possible(told) ? told.whole() : 0; }

void Figures::believe(Value& answer) {
	if (List* list = answer.as<List>()) std::ranges::for_each(*list, believe);
	Map* map = answer.as<Map>();
	if (!map) return;
	std::vector<Value> keys;
	for (const auto& [key, value] : *map) keys.push_back(key);
	for (const Value& key : keys) {
		Value& value = map->at(key);
		if (!value.is_number()) believe(value);
		else if (!possible(value) && std::ranges::count(NAMES, key.text())) map->erase(key);
	}
}
