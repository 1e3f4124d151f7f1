/*
 * Picks the day's bonus from the day's number alone, so the same day gives the same one, and fills
 * in the ore its tag may name.
 */
#include "src/dig/dig_daily.h"

#include "engine/base/text.h"
#include "src/common/days.h"

namespace {

struct Layer {
	int top;  // its first row
	const char* ore;
};
constexpr Layer LAYERS[] = {{0, "Coal"}, {30, "Copper"}, {80, "Iron"}, {150, "Silver"}, {235, "Rose Quartz"}, {330, "Gold"},
                            {430, "Amber"}, {540, "Amethyst"}, {660, "Sapphire"}, {790, "Fire Opal"}, {930, "Diamond"}, {1080, "Diamond"}};

}  // namespace

const DigDaily::Rush& DigDaily::rush_for(std::string_view day) {
	// STEP shares no factor with the six rushes, so six numbers in a row show all six: 0 gives 2,
	// 1 gives 1.
	return RUSHES[floor_mod(Days::number(day) * STEP + OFFSET, int64_t(RUSHES.size()))];
}

std::string DigDaily::tag_for(std::string_view day, const std::string& ore) {
	return Text::upper(Text::filled(rush_for(day).tag, ore.empty() ? "your ore" : ore));
}

std::string DigDaily::ore_name(int64_t deepest) {
	std::string ore = LAYERS[0].ore;
	for (const Layer& layer : LAYERS)
		if (layer.top <= deepest) ore = layer.ore;
	return ore;
}
