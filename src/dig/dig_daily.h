#pragma once

#include <array>
#include <string>
#include <string_view>

// What the supply post pays more for today.
class DigDaily {
public:
	static constexpr int STEP = 5;
	static constexpr int OFFSET = 2;

	struct Rush {
		const char* id;
		const char* tag;  // "%s" takes an ore
	};
	static constexpr std::array<Rush, 6> RUSHES = {{
		{"ore", "%s ×2"}, {"geodes", "GEODES ×2"}, {"flawless", "FLAWLESS ×3"},
		{"job", "DEPTH JOB ×3"}, {"gems", "GEMS ×1.5"}, {"full", "FULL BAY ×1.5"},
	}};

	static const Rush& rush_for(std::string_view day);
	static std::string tag_for(std::string_view day, const std::string& ore = "");
	// The common ore of the layer that holds this row.
	static std::string ore_name(int64_t deepest);
};
