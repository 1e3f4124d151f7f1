/*
 * Answers questions about the dig's tables. Ids are looked up from the top of a table, and tiers,
 * strata and creatures outside their range get the nearest row. Claims past the table are worked
 * out from its last row. Nothing here changes the tables.
 */
#include "src/dig/rules/dig_data.h"

namespace {

template <class Table>
int row_of(const Table& table, std::string_view id) {
	auto at = std::ranges::find(table, id, [](const auto& row) { return row.id; });
	return at == table.end() ? -1 : static_cast<int>(at - table.begin());
}

// The table needs at least one row, or the upper bound falls below the lower. The result refers
// into the table itself.
template <class Table>
const auto& held_row(const Table& table, int row) { return table[std::clamp(row, 0, static_cast<int>(table.size()) - 1)]; }

}  // namespace

std::string DigData::find_name(int find) {
	if (is_relic(find)) return std::string(relic(find).name);
	if (is_geode(find)) return "Geode";
	// `mineral` doesn't check its index, so this has to come first. 131 is 128 + 3: the third
	// mineral, flawless.
	if (!is_mineral(find)) return "";
	return (is_flawless(find) ? "Flawless " : "") + std::string(mineral(find).name);
}

int DigData::find_value(int find) {
	if (is_relic(find)) return relic(find).fee;
	if (!is_mineral(find)) return 0;
	return mineral(find).value * (is_flawless(find) ? FLAWLESS_MULT : 1);
}

// Adding 1 turns a row into its find, and the -1 of an unknown id into 0, no find.
int DigData::mineral_index(std::string_view id) { return row_of(MINERALS, id) + 1; }

int DigData::relic_index(std::string_view id) { return row_of(RELICS, id); }

const Color& DigData::stratum_tint(int layer) { return held_row(STRATA, layer).tint; }

const DigData::CreatureKind& DigData::creature(int kind) { return held_row(CREATURES, kind); }

std::string_view DigData::tier_name(Line line, int tier) { return held_row(TIER_NAMES[int(line)], tier); }

int DigData::price(Line line, int tier) { return held_row(PRICES[int(line)], tier); }

const DigData::Figures& DigData::line_stats(Line line) {
	// Must stand in the order of Line; the assert below checks only the count.
	static constexpr const Figures* STATS[] = {&DRILL_SPEED, &THRUST, &TANK, &HULL, &CARGO, &RADAR, &COOLER, &LAMP};
	static_assert(std::size(STATS) == LINES);
	return *STATS[int(line)];
}

int DigData::item_index(std::string_view id) { return row_of(ITEMS, id); }

int DigData::gadget_index(std::string_view id) { return row_of(GADGETS, id); }

int DigData::mark_index(std::string_view id) { return row_of(MARKS, id); }

DigData::Claim DigData::claim_scale(int claim) {
	const int last = static_cast<int>(CLAIMS.size());
	if (claim <= last) return CLAIMS[std::max(1, claim) - 1];
	// With five rows, claim 7 is the last row plus two steps, each factor capped by itself. A
	// factor added to Claim needs its place in the list below too, or it is 0 from claim 6 on.
	auto grown = [&](double Claim::*factor) { return std::min(CLAIMS.back().*factor + (claim - last) * CLAIM_STEP.*factor, CLAIM_CAP.*factor); };
	return {grown(&Claim::ore), grown(&Claim::value), grown(&Claim::danger), grown(&Claim::creatures), grown(&Claim::gems)};
}

const DigData::Twist& DigData::twist(int i) {
	// Static, because the caller gets a reference to it.
	static const Twist NONE;
	return twist_valid(i) < 0 ? NONE : TWISTS[i];
}

int DigData::twist_index(const Value& id) { return id.is_text() ? row_of(TWISTS, id.text()) : -1; }
