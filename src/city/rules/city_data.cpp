/*
 * Holds the tables of what can be built, spotted and reached, and answers questions about them
 * without keeping state. Rows are searched by a field or used by index, so the order of a table
 * can matter as much as its figures. Prices, ranks and capacities are worked out from these tables
 * and the constants in the header. Town names come from hashing a number into two lists of word
 * parts, while typed names are filtered character by character.
 */
#include "src/city/rules/city_data.h"

#include "engine/base/text.h"

// The look row has to stay first, as tool_index falls back on row 0.
constexpr std::array<CityData::Tool, 13> CityData::TOOLS = {{
	{"look", "LOOK", LOOK, "Drag to look around. Tap a tile to ask about it."},
	{"road", "ROAD", ROAD, "Drag a road. Nothing grows more than two tiles from one."},
	{"res", "HOMES", RES, "Drag out land for homes. People move in on their own."},
	{"com", "SHOPS", COM, "Drag out land for shops. They want customers nearby."},
	{"ind", "WORKS", IND, "Drag out land for industry. Jobs, and smoke."},
	{"doze", "DOZE", GRASS, "Knock it down."},
	{"power", "POWER", POWER, "A power plant. Tap one you have to make it three times the plant."},
	{"park", "PARK", PARK, "A park. Homes near one grow taller."},
	{"fire", "FIRE", FIRE, "A fire station. Tap one you have and it reaches further."},
	{"police", "POLICE", POLICE, "A police station. Tap one you have and it reaches further."},
	{"land", "LAND", LAND, "Tap a plot beside your land to buy it."},
	{"mark", "LANDMARK", LANDMARK, "One of each, and each changes the town."},
	{"civic", "CIVIC", CIVIC, "Schools, clinics and the like. Each helps what stands near it."},
}};

// Designated initialisers must follow the order of the fields in Landmark. The tax factors stand
// for homes, shops and works in that order, so the lighthouse raises the third. A reach of 99 is
// more than any distance on a map of 32 by 32 tiles.
constexpr std::array<CityData::Landmark, 8> CityData::LANDMARKS = {{
	{.id = "clock_tower", .name = "CLOCK TOWER", .cost = 4000, .rank = 1, .keep = 6,
	 .help = "The land around it is worth more, so homes there build taller.", .value = 30, .reach = 5},
	{.id = "market_hall", .name = "MARKET HALL", .cost = 7000, .rank = 2, .keep = 10, .help = "Shops bring in a quarter more.", .tax = {1.0, 1.25, 1.0}},
	{.id = "lighthouse", .name = "LIGHTHOUSE", .cost = 9000, .rank = 2, .keep = 8,
	 .help = "Stands by the river. Ships call, and the works bring in a quarter more.", .tax = {1.0, 1.0, 1.25}, .water = true},
	{.id = "grand_station", .name = "GRAND STATION", .cost = 14000, .rank = 2, .keep = 14,
	 .help = "Trains bring them in: more people, shops and works want to come.", .want = 0.2},
	{.id = "observatory", .name = "OBSERVATORY", .cost = 20000, .rank = 3, .keep = 12,
	 .help = "Clever people. Every power plant makes half as much again.", .power = 1.5},
	{.id = "great_hall", .name = "GREAT HALL", .cost = 28000, .rank = 3, .keep = 16, .help = "The bank lends twice as much and charges half.", .bank = true},
	{.id = "stadium", .name = "STADIUM", .cost = 40000, .rank = 3, .keep = 30, .help = "Match day. Homes bring in a quarter more.", .tax = {1.25, 1.0, 1.0}},
	{.id = "sky_garden", .name = "SKY GARDEN", .cost = 90000, .rank = 4, .keep = 40,
	 .help = "A garden in the clouds. The whole town is worth more.", .value = 35, .reach = 99},
}};

constexpr std::array<CityData::Civic, 7> CityData::CIVICS = {{
	{"school", "SCHOOL", 900, 1, 8, 4, "value", "The land near a school is worth more, so homes there build taller."},
	{"library", "LIBRARY", 800, 1, 6, 4, "calm", "Less crime on the lots near it."},
	{"water_tower", "WATER TOWER", 700, 1, 4, 5, "douse", "Fires near it are put out far sooner and seldom spread."},
	{"clinic", "CLINIC", 1400, 1, 10, 4, "homes", "Homes near it hold a quarter more people."},
	{"cinema", "PICTURE HOUSE", 1600, 2, 10, 4, "shops", "Shops near it do a quarter more trade."},
	{"depot", "DEPOT", 1600, 2, 10, 4, "works", "Works near it take on a quarter more hands."},
	{"pump_house", "PUMP HOUSE", 1800, 2, 8, 5, "dry", "Stands by the river. No flood reaches the buildings near it.", true},
}};

constexpr std::array<CityData::Oddity, 10> CityData::ODDITIES = {{
	{"egg_01", "THE VISITORS", "Something landed on the roof last night. The family says it's a satellite dish."},
	{"egg_02", "THE BIG DUCK", "Nobody knows who put the duck in the pond. Nobody is brave enough to move it."},
	{"egg_03", "THE OLD BOOT", "An old woman lives here. She has so many children she doesn't know what to do."},
	{"egg_04", "GNOME RULE", "There were three gnomes last week. Nobody is counting them out loud."},
	{"egg_05", "THE SHED PROJECT", "He told the council it was a very tall shed."},
	{"egg_06", "A LARGE CAT", "The cat has been asleep up there since Tuesday. The roof is holding."},
	{"egg_07", "HEDGE-O-SAURS", "The park keeper got a book about dinosaurs for his birthday."},
	{"egg_08", "THE TEAPOT", "Short and stout. The handle is the back door, the spout is the chimney."},
	{"egg_09", "WRONG WAY UP", "The builder held the plans upside down. They moved in anyway."},
	{"egg_10", "UP AND AWAY", "They're not moving house. The house is moving them."},
}};

// Must rise in population and begin at 0, because rank_for does a binary search on it. LEGACY in
// the header has one figure for each rank and has to keep step.
constexpr std::array<CityData::Rank, 5> CityData::RANKS = {{
	{"CAMP", 0, 1}, {"VILLAGE", 80, 2}, {"TOWN", 400, 3}, {"CITY", 1500, 3}, {"METROPOLIS", 5000, 3},
}};

constexpr std::array<std::string_view, 24> CityData::NAME_HEADS = {
	"Lark", "Puddle", "Bramble", "Copper", "Thistle", "Marsh", "Otter", "Clover", "Pebble", "Willow", "Hazel", "Kettle",
	"Barley", "Finch", "Moss", "Quill", "Sorrel", "Tumble", "Wren", "Amber", "Biscuit", "Dapple", "Fiddle", "Gander",
};
constexpr std::array<std::string_view, 16> CityData::NAME_TAILS = {
	"spur", "ford", "wick", "bury", "mouth", "stead", "combe", "field", "bridge", "haven", "ton", "holm", "mere", "wood", "cross", "by",
};

CityData::Prices::operator Value() const {
	Map priced;
	for (size_t kind = 0; kind < size(); ++kind)
		if (at(kind) > 0) priced.set(kind, at(kind));
	return priced;
}

// ---- Questions

template <class Rows, class Field>
static int row_of(const Rows& rows, Field field, std::string_view name, int otherwise) {
	const auto at = std::ranges::find(rows, name, field);
	return at == rows.end() ? otherwise : static_cast<int>(at - rows.begin());
}

int CityData::tool_index(std::string_view id) { return row_of(TOOLS, &Tool::id, id, 0); }
int CityData::civic_index(std::string_view does) { return row_of(CIVICS, &Civic::does, does, -1); }
const CityData::Oddity* CityData::oddity(std::string_view id) {
	const int row = row_of(ODDITIES, &Oddity::id, id, -1);
	return row < 0 ? nullptr : &ODDITIES[row];
}

// Starts at 2000 and rises by a factor of 1.3 a plot, rounded to whole hundreds: after two plots
// 3380 becomes 3400. The power is taken afresh each time, so rounding doesn't build up.
int64_t CityData::land_price(int bought) { return rounded(LAND_BASE * std::pow(LAND_RISE, bought) / 100.0) * 100; }

int CityData::rank_for(int64_t pop) {
	// Finds the first rank that needs more people and steps back one: 400 people stop at CITY, row
	// 3, and so give 2, TOWN. A population below 0 would give -1.
	return static_cast<int>(std::ranges::upper_bound(RANKS, pop, {}, &Rank::pop) - RANKS.begin()) - 1;
}

int CityData::holds(int kind, int level, bool more) {
	// Any kind but homes and shops counts as works, and level must be 0 to 3. With a civic
	// building 40 people become 50.
	const int plain = (kind == RES ? RES_POP : kind == COM ? COM_JOBS : IND_JOBS)[level];
	return more ? static_cast<int>(rounded(plain * CIVIC_MORE)) : plain;
}

// ---- Names

std::string CityData::town_name(int64_t n) {
	// The sign is dropped in unsigned arithmetic, where even the lowest int64_t has a positive
	// counterpart, so 5 and -5 share a name. Only the low 32 bits go on, and the products wrap.
	uint32_t h = static_cast<uint32_t>(n < 0 ? -static_cast<uint64_t>(n) : static_cast<uint64_t>(n)) * 2654435761u;
	h = (h ^ h >> 15) * 2246822519u;
	h ^= h >> 13;
	// The remainder picks the head and the quotient the tail: an h of 50 gives 2 and 2,
	// Bramblewick. The number 0 stays 0 through all the mixing and is Larkspur.
	return std::string(NAME_HEADS[h % 24]) + std::string(NAME_TAILS[h / 24 % 16]);
}

// Line and paragraph separators as well.
static bool is_gap(char32_t c) { return c <= 32 || (c >= 127 && c < 160) || c == 0x2028 || c == 0x2029; }
// Marks that would stack up on a letter, have no width or turn the reading direction.
static bool is_hidden(char32_t c) {
	return (c >= 0x300 && c < 0x370) || (c >= 0x200B && c < 0x2010) || (c >= 0x202A && c < 0x202F) || (c >= 0x2060 && c < 0x2070) || c == 0xFEFF;
}

std::string CityData::tidy_name(std::string_view typed) {
	std::string name;
	int length = 0;
	bool gap = false;
	for (size_t at = 0; at < typed.size();) {
		const size_t from = at;
		const char32_t c = Text::next_character(typed, at);
		if (is_hidden(c)) continue;
		if (is_gap(c)) {
			// A gap is only remembered, and only once something stands before it. It is written
			// when another character follows, so runs shrink to one space and none is left at
			// either end.
			gap = length > 0;
			continue;
		}
		// Counts a pending space together with the character, before either is added. After 13
		// characters a space and a letter would make 15, so both are dropped.
		length += gap ? 2 : 1;
		if (length > NAME_LENGTH) break;
		if (gap) name += ' ';
		name += typed.substr(from, at - from);
		gap = false;
	}
	return name;
}
