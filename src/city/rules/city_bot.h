#pragma once

#include "src/city/rules/city_world.h"

// Lays a town out by fixed rules: a spine road with streets across it, plants in one column, works in the west, homes and
// shops in the east. It does what a player can do, but never touches taxes, pay or loans.
class CityBot {
public:
	static void found(CityWorld& town);                 // its opening turns, in which some seconds go by
	static void play(CityWorld& town, double seconds);  // lets time pass and builds on
	static bool turn(CityWorld& town);                  // one decision; false when there was nothing to do
};
