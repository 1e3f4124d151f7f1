#include "src/claw/butter_chase.h"

#include "src/common/days.h"
#include "src/prizes/prizes.h"

Id ButterChase::id_for(std::string_view day) {
	const std::vector<Id>& ids = Prizes::ids();
	return ids[floor_mod(Days::number(day) * STEP + EPOCH_OFFSET, int64_t(ids.size()))];
}
