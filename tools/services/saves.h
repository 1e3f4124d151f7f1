#pragma once

#include "tools/services/players.h"

// Each player's cloud save: one body with a revision that rises by one with each copy taken. A phone
// that sends on top of an older revision gets a 409 and has to merge first. Towns to visit are read
// from the others' saves.
class Saves {
public:
	explicit Saves(Players& players) : players_(players) {}
	void serve(Desk& desk);

	Map save_of(int64_t player) const;
	// The companion app brings an older copy back, the last one before the present by default. Phones
	// that linked before then take it whole. False when there is none.
	bool restore(int64_t player, int64_t revision = 0);

	template <class V>
	void fields(V& v) { v("saves", saves_); }

private:
	struct Copy {
		int64_t revision = 0;
		Value body = Map();
		template <class V>
		void fields(V& v) { v("revision", revision), v("body", body); }
	};
	struct Save {
		Copy now;
		int64_t restored = 0;  // the revision that a restore made; 0 for none
		std::vector<Copy> older;
		template <class V>
		void fields(V& v) { v("now", now), v("restored", restored), v("older", older); }
	};
	Players& players_;
	std::map<std::string, Save> saves_;  // by player id

	void replace(Save& save, const Value& body);
	Answer take(const HousePlayer& player, const Value& sent);
	List towns_beside(const HousePlayer& player) const;
};
