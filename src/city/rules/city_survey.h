#pragma once

#include "src/city/rules/city_town.h"

// What follows from a town's map.
struct CityFacts {
	// By tile.
	CityTown::Tiles road_ok{}, powered{};          // 1: reached
	CityTown::Tiles value{};                       // of the land
	CityTown::Tiles fire_cover{}, police_cover{};  // 0 to 100: how near a station is
	CityTown::Tiles crime{};                       // 0 to 100
	CityTown::Tiles aid{};                         // what civic buildings do here, a bit for each row of CIVICS

	std::vector<int> zones;  // tiles of all homes, shops and works, the empty lots as well
	int pop = 0, jobs_com = 0, jobs_ind = 0;
	std::array<float, 3> demand{};  // for homes, shops and works: -1 to 1
	int power_made = 0, power_used = 0;

	int roads = 0, plants = 0, parks = 0, fire_stations = 0, police_stations = 0;
	int built = 0, built_ind = 0;                           // zones above level 0, and the works among them
	double plant_keep = 0, fire_keep = 0, police_keep = 0;  // how many there are to pay for: a big one is worth more

	int marks = 0;  // a bit for each landmark that stands, and what they do together:
	std::array<double, 3> mark_tax = {1.0, 1.0, 1.0};
	double mark_power = 1.0, mark_want = 0.0;
	int mark_keep = 0;
	bool mark_bank = false;
	int civics = 0, civic_keep = 0;
};

// Looks over a town's whole map and works out what follows from it. Between two surveys a change of a zone's level is
// booked at once where others of the same step depend on it: people, jobs, power and demand.
class CitySurvey : public CityTown, public CityFacts {
public:
	bool has_mark(int n) const { return marks >> n & 1; }
	// A civic building that does that ("calm") is near.
	bool helped(int i, std::string_view does) const;
	int holds(int i, int level) const;  // people or jobs of a zone
	int unsafe() const;                 // buildings that nobody wants to live in
	std::vector<int> flood_plain() const;
	double station_reach(int kind, bool big) const;  // of a FIRE or POLICE station at its pay, in tiles all around

protected:
	void look_over();
	void set_level(int i, int to);

private:
	std::array<int, TILES> worth_;  // of the land, before crime

	void send_aid();
	void count(int i);
	void raise_mark(int i);
	void add_worth(int i, int amount);
	void cover(Tiles& covered, int i);
	void reckon_crime();
	void spread_power();
	void reckon_demand();
	int& crowd(int i);  // the people or jobs that the zone's are among
};
