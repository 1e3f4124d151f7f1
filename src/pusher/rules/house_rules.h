#pragma once

#include "engine/base/random.h"

// Every third round the house bends the table for that round. A rule is dealt from a deck, so
// that each comes once before any comes again; what it does is up to the run and the table.
class HouseRules {
public:
	static inline const Id STICKY = "sticky";
	static inline const Id LONG_ARM = "long_arm";
	static inline const Id MAGNET = "magnet";
	static inline const Id BIG = "big";
	static inline const Id LISTING = "listing";
	static inline const Id SLOW = "slow";
	static inline const std::vector<Id> ALL = {STICKY, LONG_ARM, MAGNET, BIG, LISTING, SLOW};
	static constexpr int EVERY = 3;
	static constexpr double STICKY_FRICTION = 0.32;
	static constexpr int LONG_ARM_LEVELS = 4;
	static constexpr double LEAN = 0.09;  // sideways, as a share of gravity
	static constexpr int BIG_DROP_COST = 2;
	static constexpr double SLOW_PERIOD = 1.7;

	// What the player reads; a listing table leans to the right with side 1, to the left with -1.
	static std::string title(Id rule, double side = 1.0);
	static std::string line(Id rule, double side = 1.0);
	static bool is_rule_round(int round) { return round >= EVERY && round % EVERY == 0; }

	struct Card {
		Id id;
		double side = 1.0;
	};

	// Deals as far as asked; the same seed and pool deal the same cards again.
	class Deck {
	public:
		Deck(int64_t seed, std::vector<Id> pool);
		Card at(int card);  // none (an empty id) below 0 or without rules

	private:
		Random rng_;
		std::vector<Id> pool_;
		std::vector<Card> dealt_;
		void deal_hand();
	};
};
