#include "src/claw/rules/butter_chase.h"

#include "src/common/days.h"
#include "src/prizes/prizes.h"

Id ButterChase::id_for(std::string_view day) {
	const std::vector<Id>& ids = Prizes::ids();
	return ids[floor_mod(Days::number(day) * STEP + EPOCH_OFFSET, int64_t(ids.size()))];
}

ButterChase::Finishes ButterChase::finishes(const AlbumSets::Counts& album, Id chase) {
	Finishes all;
	for (Id id : Prizes::ids()) all[id] = id == chase ? AlbumSets::GOLD_FINISH : AlbumSets::finish_for(AlbumSets::count_of(album, id) + 1);
	return all;
}
