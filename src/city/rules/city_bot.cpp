#include "src/city/rules/city_bot.h"

#include <optional>

using D = CityData;

namespace {

constexpr int SPINE = 15;           // the road from north to south
constexpr int WEST = 1, EAST = 23;  // where streets end
constexpr int PLANT_X = 8;          // the plants' column
constexpr int WORKS_EAST = 14;      // works stand west of it, all else from here on
constexpr int MAIN_STREET = 16;
constexpr std::array<int, 5> STREETS = {MAIN_STREET, 11, 21, 6, 26};
constexpr std::array<int, 4> BESIDE = {-1, 1, -2, 2};  // rows along a street
constexpr int FLOAT = 120;  // money kept in hand above any price
// The order in which land is bought.
constexpr std::array<std::array<int, 2>, 12> PLOTS = {{{1, 0}, {2, 0}, {1, 3}, {2, 3}, {0, 1}, {0, 2}, {0, 0}, {0, 3}, {3, 1}, {3, 2}, {3, 0}, {3, 3}}};

using Site = std::optional<Vec2i>;

// One turn: the first thing in the list of `take` that there is to do. What a decision answers is whether it was done; none
// leaves the turn to the next.
class Turn {
public:
	explicit Turn(CityWorld& town) : town_(town) {}
	bool take();

private:
	using Answer = std::optional<bool>;

	CityWorld& town_;
	int64_t spare_ = 0;  // a day

	Answer power();
	Answer purse();
	Answer rubble();
	Answer stations();
	Answer civics();
	Answer landmarks();
	Answer zones();
	Answer streets();
	Answer land();

	bool open(int street) const { return town_.kind_at(SPINE, street) == D::ROAD && town_.kind_at(SPINE - 1, street) == D::ROAD; }
	bool wild(int x, int y) const {
		const int kind = town_.kind_at(x, y);
		return town_.owns(x, y) && (kind == D::GRASS || kind == D::TREES);
	}
	bool free(int x, int y) const { return x != SPINE && x != PLANT_X && wild(x, y); }
	Site along(int street, const std::vector<int>& columns) const;
	Site lot(int kind) const;
	Site site_near(int street) const;
	bool place(int kind, Vec2i at) { return town_.place(kind, at.x, at.y); }
	bool lay(int street);
};

// From the top row down, the easternmost first.
template <class May>
Site riverside(May may) {
	for (int y = 0; y < D::H; ++y)
		for (int x = D::W - 1; x >= 0; --x)
			if (may(x, y)) return Vec2i(x, y);
	return {};
}

std::vector<int> from_to(int from, int to) {
	std::vector<int> columns;
	for (const Vec2i& t : CityWorld::line({from, 0}, {to, 0})) columns.push_back(t.x);
	return columns;
}

bool Turn::take() {
	town_.settle();
	spare_ = town_.income() - town_.upkeep();
	if (town_.plants == 0) return town_.place(D::POWER, PLANT_X, MAIN_STREET);
	if (!open(MAIN_STREET)) return lay(MAIN_STREET);
	for (auto decide : {&Turn::power, &Turn::purse, &Turn::rubble, &Turn::stations, &Turn::civics, &Turn::landmarks, &Turn::zones, &Turn::streets,
	                    &Turn::land})
		if (const Answer done = (this->*decide)()) return *done;
	return false;
}

// ---- The decisions

Turn::Answer Turn::power() {
	if (town_.power_used <= town_.power_made - 16) return {};
	if (town_.money < D::COST[D::POWER]) return false;
	for (int street : STREETS)
		for (int y : {street - 1, street + 1})
			if (open(street) && wild(PLANT_X, y)) return town_.place(D::POWER, PLANT_X, y);
	for (int i = 0; i < CityTown::TILES; ++i)
		if (town_.kind[i] == D::POWER && town_.level[i] == 0) return place(D::POWER, CityTown::tile(i));
	return false;
}

Turn::Answer Turn::purse() { return town_.money < FLOAT ? Answer(false) : Answer(); }

Turn::Answer Turn::rubble() {
	const auto first = std::ranges::find(town_.kind, D::RUBBLE);
	if (first == town_.kind.end()) return {};
	return place(D::GRASS, CityTown::tile(static_cast<int>(first - town_.kind.begin())));
}

Turn::Answer Turn::stations() {
	const int wanted = std::min(town_.rank, 2);
	for (auto [kind, standing] : {std::pair(D::FIRE, town_.fire_stations), std::pair(D::POLICE, town_.police_stations)}) {
		if (standing >= wanted || spare_ <= 2.5 * D::KEEP_FIRE) continue;
		if (town_.money < D::COST[kind] + FLOAT) return {};
		if (const Site site = site_near(standing == 0 ? MAIN_STREET : 21)) return place(kind, *site);
	}
	return {};
}

Turn::Answer Turn::civics() {
	for (int n = 0; n < static_cast<int>(D::CIVICS.size()); ++n) {
		const D::Civic& civic = D::CIVICS[n];
		const int standing = town_.civic_count(n);
		if (town_.rank < civic.rank || spare_ < 3 * civic.keep || town_.money < 2 * civic.cost + FLOAT || standing >= (town_.rank >= 3 ? 2 : 1)) continue;
		const Site site = civic.water ? riverside([&](int x, int y) { return town_.civic_refusal(n, x, y).empty(); })
		                              : site_near(STREETS[(n + 2 * standing) % STREETS.size()]);
		if (site) return town_.place_civic(n, site->x, site->y);
	}
	return {};
}

Turn::Answer Turn::landmarks() {
	for (int n = 0; n < static_cast<int>(D::LANDMARKS.size()); ++n) {
		const D::Landmark& mark = D::LANDMARKS[n];
		if (town_.has_mark(n) || town_.rank < mark.rank || town_.money < 1.5 * mark.cost) continue;
		const Site site = mark.water ? riverside([&](int x, int y) { return town_.mark_refusal(n, x, y).empty(); }) : site_near(MAIN_STREET);
		if (site) return town_.place_mark(n, site->x, site->y);
	}
	return {};
}

Turn::Answer Turn::zones() {
	const auto [homes, shops, works] = town_.demand;
	int kind = D::RES;
	double want = homes;
	if (works > want) kind = D::IND, want = works;
	if (shops > want) kind = D::COM, want = shops;
	if (want < 0.15) return false;
	if (kind == D::RES && town_.money > 500 && town_.parks * 12 < town_.pop / 12)
		if (const Site site = lot(D::PARK)) return place(D::PARK, *site);
	if (const Site site = lot(kind)) return place(kind, *site);
	return {};
}

Turn::Answer Turn::streets() {
	for (int street : STREETS) {
		if (!town_.owns(SPINE, street)) continue;
		const std::vector<int> columns = from_to(WEST, EAST);
		const bool grows = std::ranges::any_of(columns, [&](int x) { return town_.refusal(D::ROAD, x, street).empty(); });
		if (!open(street) || grows) return lay(street);
	}
	return {};
}

Turn::Answer Turn::land() {
	for (auto [px, py] : PLOTS)
		if (town_.land_refusal(px, py).empty()) return town_.money >= town_.land_price() + FLOAT && town_.buy_land(px, py);
	return {};
}

// ---- Where

Site Turn::along(int street, const std::vector<int>& columns) const {
	if (!open(street)) return {};
	for (int x : columns)
		for (int row : BESIDE)
			if (free(x, street + row)) return Vec2i(x, street + row);
	return {};
}

// Homes and parks from the east, shops from the spine on, works from the west.
Site Turn::lot(int kind) const {
	const std::vector<int> columns = kind == D::IND ? from_to(WEST, WORKS_EAST - 1) : kind == D::COM ? from_to(WORKS_EAST, EAST) : from_to(EAST, WORKS_EAST);
	for (int street : STREETS)
		if (const Site site = along(street, columns)) return site;
	return {};
}

Site Turn::site_near(int street) const {
	static const std::vector<int> COLUMNS = {14, 16, 13, 17, 12, 18, 11, 19};
	if (const Site site = along(street, COLUMNS)) return site;
	for (int other : STREETS)
		if (const Site site = along(other, COLUMNS)) return site;
	return {};
}

// With the spine as far as there. Land that isn't ours yet is left out, and follows once it is bought.
bool Turn::lay(int street) {
	CityWorld::TileList tiles = CityWorld::line({SPINE, MAIN_STREET}, {SPINE, street});
	const CityWorld::TileList across = CityWorld::line({WEST, street}, {EAST, street});
	tiles.insert(tiles.end(), across.begin(), across.end());
	return town_.money >= town_.cost_of(D::ROAD, tiles) + FLOAT && town_.place_many(D::ROAD, tiles) > 0;
}

}  // namespace

bool CityBot::turn(CityWorld& town) { return Turn(town).take(); }

// People move in between the turns. Zoned all at once the town would be nothing but homes, since nobody is there yet to
// want shops or works, and would go bust.
void CityBot::found(CityWorld& town) {
	for (int turns = 0; turns < 40 && turn(town); ++turns) town.advance(0.5);
}

void CityBot::play(CityWorld& town, double seconds) {
	for (; seconds > 0; seconds -= 0.5) {
		town.advance(0.5);
		for (int turns = 0; turns < 3 && turn(town);) ++turns;
	}
}
