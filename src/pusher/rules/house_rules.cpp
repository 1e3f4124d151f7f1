#include "src/pusher/rules/house_rules.h"

#include "engine/base/hash.h"
#include "engine/base/text.h"

#include <algorithm>

namespace {

constexpr int64_t DECK_SALT = 295006;

struct Info {
	Id id;
	const char* name;
	const char* line;
};
const Info INFO[] = {
	{HouseRules::STICKY, "STICKY FLOOR", "Somebody spilled a soda on the bed. Nobody is cleaning it."},
	{HouseRules::LONG_ARM, "LONG ARM", "The pusher has been to the gym. Longer stroke, this round only."},
	{HouseRules::MAGNET, "MAGNET ROUND", "Every coin drops dead straight and stays put. Aim like you mean it."},
	{HouseRules::BIG, "BIG MONEY", "Big coins only, two coins a drop. Management calls it a promotion."},
	{HouseRules::LISTING, "LISTING %s", "A leg is short. Everything drifts %s. Aim %s."},
	{HouseRules::SLOW, "UNION BREAK", "The pusher is on a go-slow. It is in the contract."},
};

const Info* info(Id rule) {
	for (const Info& row : INFO)
		if (row.id == rule) return &row;
	return nullptr;
}

}  // namespace

std::string HouseRules::title(Id rule, double side) {
	const Info* row = info(rule);
	return row ? Text::filled(row->name, side > 0 ? "RIGHT" : "LEFT") : "";
}

std::string HouseRules::line(Id rule, double side) {
	const Info* row = info(rule);
	return row ? Text::filled(row->line, side > 0 ? "right" : "left", side > 0 ? "left" : "right") : "";
}

HouseRules::Deck::Deck(int64_t seed, std::vector<Id> pool) : rng_(hash32(seed ^ DECK_SALT)), pool_(std::move(pool)) {}

HouseRules::Card HouseRules::Deck::at(int card) {
	if (pool_.empty() || card < 0) return {};
	while (static_cast<int>(dealt_.size()) <= card) deal_hand();
	return dealt_[card];
}

void HouseRules::Deck::deal_hand() {
	std::vector<Id> hand = pool_;
	for (size_t i = hand.size() - 1; i > 0; --i) std::swap(hand[i], hand[rng_.bits() % (i + 1)]);
	// No rule comes twice in a row.
	if (!dealt_.empty() && hand.size() > 1 && hand.front() == dealt_.back().id) std::rotate(hand.begin(), hand.begin() + 1, hand.end());
	for (Id rule : hand) dealt_.push_back({rule, rng_.real() < 0.5 ? -1.0 : 1.0});
}
