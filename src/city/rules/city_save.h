#pragma once

#include "src/city/rules/city_world.h"
#include "src/online/saves/game_record.h"

#include <set>

// The town's file: the town under way, and what outlives every town.
class CitySave {
public:
	static constexpr const char* PATH = "zodaroze_save.json";
	static constexpr int VERSION = 3;

	explicit CitySave(std::string path = PATH) : path(std::move(path)) {}

	std::string path;             // without one nothing is read or written
	Map city;                     // CityWorld's record; empty: there is no town
	int64_t left_at = 0;          // when it was last kept, in seconds since 1970; 0: never
	int64_t towns = 0;            // gone bust,
	int64_t best_ever = 0;        // the most people in one of them,
	int64_t bonus = 0;            // what they left to every new one,
	int64_t orders = 0;           // and the player's orders until then: see CityTown
	std::set<std::string> found;  // oddities
	Map view;                     // what was seen of the town under way when the app was left; empty: all of it

	void load_file();
	void save_file() const;

	// The saved town, or a new one. Where a damaged town has to make room, a copy of the file is kept.
	std::unique_ptr<CityWorld> make_world(int64_t fresh_seed);
	std::unique_ptr<CityWorld> fresh(int64_t fresh_seed) const;
	void keep(const CityWorld& town, int64_t now);  // writes the file
	double seconds_away(int64_t now) const;

	static int64_t legacy_of(CityWorld& town);  // what it would leave
	int64_t bury(CityWorld& town);              // a bust town; writes the file
	bool find(const std::string& oddity);       // true when it is new; the file is the caller's

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("found", found, [](const std::string& id) { return CityData::oddity(id) != nullptr; });
		visit("city", city);
		visit("left_at", left_at, 0);
		visit("towns", towns, 0);
		visit("best_ever", best_ever, 0);
		visit("bonus", bonus, 0, CityData::LEGACY_MAX);
		visit("orders", orders, 0, CityTown::MOST);
		visit("view", view);
	}

private:
	bool damaged_ = false;  // a town is in the file, and can't be read
	Map others_;            // keys of another version, kept as they are
};

// What the companion service keeps of the town.
GameRecord city_record();
