#include "src/vuzaredadarod/butter_chase.h"

#include "src/days.h"
#include "src/run/prizes.h"

Id ButterChase::id_for(std::string_view day) {
	const std::vector<Id>& ids = Prizes::ids();
	return ids[floor_mod(Days::number(day) * STEP + EPOCH_OFFSET, int64_t(ids.size()))];
}
