#pragma once

#include "src/dig/rules/dig_data.h"

// The day's rush: what the supply post pays more for, the same on every phone. Days are texts, see src/common/days.h.
class DigDaily {
public:
	static constexpr int STEP = 5;
	static constexpr int OFFSET = 2;

	struct Rush {
		std::string_view id;
		std::string_view kind;  // what pays more: "ore", "geode", "flawless", "job", "gem" or "full", a sale from a full bay
		double factor;
		std::string_view line, tag;  // "%s" takes an ore
		std::string_view blurb;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("kind", kind);
			visit("factor", factor);
		}
	};
	static const std::array<Rush, 6> RUSHES;

	static const Rush& rush_for(std::string_view day);
	// Words for it, in capitals. Without an ore they speak of "YOUR ORE".
	static std::string line_for(std::string_view day, const std::string& ore = "");
	static std::string tomorrow_line(std::string_view day, const std::string& ore = "");
	static std::string tag_for(std::string_view day, const std::string& ore = "");

	// The rush's ore for who has been so deep: the common one of that row's stratum.
	static int ore_for_row(int64_t deepest);  // its row in DigData::MINERALS
	static std::string ore_name(int64_t deepest);
	static int layer_of_row(int64_t row);  // by the strata's own tops, as nobody's world has them
};
