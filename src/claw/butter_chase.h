#pragma once

#include "engine/base/id.h"

// The plush that everybody is after on a day: consecutive days step through all of them.
class ButterChase {
public:
	static constexpr int STEP = 7;
	static constexpr int EPOCH_OFFSET = 5;

	static Id id_for(std::string_view day);
};
