#include "src/dig/world/dig_survey.h"

#include "src/common/days.h"

const std::array<DigSurvey::Band, 7> DigSurvey::BANDS = {{
	{"RED CLAY STRIP", 30, 90, 2},
	{"SANDSTONE TO SLATE", 80, 130, 3},
	{"SLATE INTO THE SUMP", 150, 140, 4},
	{"BASALT SHELF", 330, 100, 5},
	{"BONE BEDS", 430, 105, 6},
	{"THE GLIMMER", 540, 130, 7},
	{"OLD WORKS", 660, 130, 7},
}};

DigSurvey::Lease DigSurvey::lease_for(std::string_view day) {
	using Line = DigData::Line;
	const int64_t n = Days::number(day);
	const Band& band = BANDS[floor_mod(n * STEP + OFFSET, int64_t(BANDS.size()))];
	Lease lease{band.name, 1000 + floor_mod(n * 7919 + 13, int64_t{1000003}), band.top_row, band.rows, {}, 0};
	lease.tiers.fill(band.tier);
	// Heat and pressure of all strata that the strip touches must be bearable.
	for (int s = 0; s < DigData::LAYERS && DigData::STRATA[s].top < band.top_row + band.rows; ++s) {
		const int end = s + 1 < DigData::LAYERS ? DigData::STRATA[s + 1].top : DigData::FLOOR_ROW;
		if (end <= band.top_row) continue;
		for (auto [line, least] : {std::pair{Line::COOLER, DigData::STRATA[s].heat}, {Line::HULL, DigData::STRATA[s].pressure}})
			lease.tiers[int(line)] = std::clamp(lease.tiers[int(line)], least, DigData::TOP_TIER);
	}
	lease.fuel = DigData::TANK[lease.tiers[int(Line::TANK)]];
	return lease;
}
