#pragma once

#include "src/dig/rules/dig_data.h"

// The day's Survey lease: one strip of ground, dug once a day with a rig on loan. World, strip and rig are the same on
// every phone, so that players can compare what they took.
class DigSurvey {
public:
	static constexpr int STEP = 3;
	static constexpr int OFFSET = 1;
	static constexpr int FEE = 100;  // for the day's trip that counts, as far as the player has it

	struct Band {
		std::string_view name;
		int top_row, rows;
		int tier;  // of every part of the rig

		template <class V>
		void fields(V& visit) {
			visit("top_row", top_row);
			visit("rows", rows);
			visit("tier", tier);
		}
	};
	static const std::array<Band, 7> BANDS;

	struct Lease {
		std::string_view name;
		int64_t seed;  // of its world
		int top_row, rows;
		std::array<int, DigData::LINES> tiers;  // by DigData::Line
		double fuel;                            // litres; there is no more
	};
	static Lease lease_for(std::string_view day);
};
