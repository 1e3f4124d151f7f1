#include "src/dig/world/dig_daily.h"

#include "engine/base/text.h"
#include "src/common/days.h"
#include "src/dig/world/dig_world.h"

const std::array<DigDaily::Rush, 6> DigDaily::RUSHES = {{
	{"ore", "ore", 2.0, "%s PAYS DOUBLE", "%s ×2", "The common ore of your deepest layer sells for double."},
	{"geodes", "geode", 2.0, "GEODES CRACK RICH", "GEODES ×2", "Geodes you crack hold twice the gem."},
	{"flawless", "flawless", 3.0, "FLAWLESS PAYS TRIPLE", "FLAWLESS ×3", "A flawless stone's bonus is tripled."},
	{"job", "job", 3.0, "DEPTH JOB PAYS TRIPLE", "DEPTH JOB ×3", "The depth job's bonus is tripled."},
	{"gems", "gem", 1.5, "GEMS FETCH HALF AGAIN", "GEMS ×1.5", "Every gem sells for half as much again."},
	{"full", "full", 1.5, "A FULL BAY FETCHES HALF AGAIN", "FULL BAY ×1.5", "A sale from a full cargo bay pays half as much again."},
}};

static std::string filled(std::string_view pattern, const std::string& ore) {
	return Text::upper(Text::filled(pattern, ore.empty() ? "your ore" : ore));
}

const DigDaily::Rush& DigDaily::rush_for(std::string_view day) {
	return RUSHES[floor_mod(Days::number(day) * STEP + OFFSET, int64_t(RUSHES.size()))];
}

std::string DigDaily::line_for(std::string_view day, const std::string& ore) { return filled(rush_for(day).line, ore); }

std::string DigDaily::tomorrow_line(std::string_view day, const std::string& ore) { return line_for(Days::after(day), ore); }

std::string DigDaily::tag_for(std::string_view day, const std::string& ore) { return filled(rush_for(day).tag, ore); }

int DigDaily::layer_of_row(int64_t row) {
	int layer = 0;
	while (layer + 1 < DigData::LAYERS && DigData::STRATA[layer + 1].top <= row) ++layer;
	return layer;
}

int DigDaily::ore_for_row(int64_t deepest) {
	const int layer = layer_of_row(deepest);
	const int top = DigData::STRATA[layer].top;
	const int next = layer + 1 < DigData::LAYERS ? DigData::STRATA[layer + 1].top : DigData::FLOOR_ROW;
	return DigWorld::common_mineral(top + (next - top) / 2) - 1;
}

std::string DigDaily::ore_name(int64_t deepest) { return std::string(DigData::MINERALS[ore_for_row(deepest)].name); }
