#pragma once

#include "engine/base/id.h"

#include <string>
#include <string_view>
#include <vector>

// What a bench is asked for, as one line of pieces between commas:
//
//	base, nosky+noglass, seconds=20, machine=tower
//
// Each piece that is no key is a part: switches (see BenchSwitches) that are on together while it is measured.
struct BenchRequest {
	static constexpr double SECONDS = 12, SETTLE = 2;
	static const std::vector<std::string> PLAN;  // where no part is named, or "all"

	std::vector<std::string> parts;
	double seconds = SECONDS;  // of each part; SETTLE of them unmeasured
	int64_t seed = 3;
	Id machine;
	std::string game;  // a scene; empty: the coin pusher, with coins that the bench drops
	Id rule;           // of the house, all the time; empty: none
	std::string boot = "default";
	bool nofill = false;  // the table as the machine lays it

	static BenchRequest parse(std::string_view text);
};
