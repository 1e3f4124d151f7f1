#include "src/city/screen/town_keeper.h"

#include "engine/base/clock.h"

void TownKeeper::write() {
	if (save.path.empty()) return;
	writing_ = Workers::start("town", [before = writing_, save = save] {
		before.wait();
		save.save_file();
	});
}

void TownKeeper::keep(const CityWorld& town) {
	if (!owns) return;
	save.city = town.to_dict();
	save.left_at = Clock::unix_time();
	write();
}

void TownKeeper::keep_now(const CityWorld& town) {
	wait();
	if (owns) save.keep(town, Clock::unix_time());
}

bool TownKeeper::find(std::string_view oddity) {
	if (!save.find(std::string(oddity))) return false;
	write();
	return true;
}

int64_t TownKeeper::bury(CityWorld& town) {
	wait();
	owns = false;
	return save.bury(town);
}
