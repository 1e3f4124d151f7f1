#include "src/city/rules/city_world.h"

using D = CityData;

// ---- New land

CityWorld::CityWorld(int64_t seed) {
	seed_used = seed;
	called = D::town_name(seed);
	rng.set_seed(static_cast<uint64_t>(seed));
	for (int py : {1, 2})
		for (int px : {1, 2}) owned[py * D::PLOTS + px] = 1;
	lay_river();
	lay_woods();
	for (uint8_t& byte : look) byte = static_cast<uint8_t>(rng.whole(0, 255));
	survey();
}

void CityWorld::lay_river() {
	const double phase = rng.real() * TAU;
	for (int y = 0; y < D::H; ++y) {
		const double centre = 25.6 + 2.6 * std::sin(0.21 * y + phase) + 1.1 * std::sin(0.53 * y + 2 * phase);
		const int from = static_cast<int>(std::floor(centre));
		for (int x = from; x < from + 3; ++x)
			if (inside(x, y)) kind[at(x, y)] = D::WATER;
	}
}

void CityWorld::lay_woods() {
	constexpr Vec2i MIDDLE(13, 16);  // stays open
	for (int clump = 0; clump < 26; ++clump) {
		const int64_t tx = rng.whole(0, D::W - 1), ty = rng.whole(0, D::H - 1);
		for (int64_t left = rng.whole(3, 9); left > 0; --left) {
			const int x = static_cast<int>(tx + rng.whole(-2, 2)), y = static_cast<int>(ty + rng.whole(-2, 2));
			const int dx = x - MIDDLE.x, dy = y - MIDDLE.y;
			if (inside(x, y) && kind[at(x, y)] == D::GRASS && dx * dx + dy * dy > 6 * 6) kind[at(x, y)] = D::TREES;
		}
	}
}

void CityWorld::survey() {
	dirty_ = false;
	++surveys;
	look_over();
	best_pop = std::max<int64_t>(best_pop, pop);
	const int reached = D::rank_for(best_pop);
	if (reached <= rank) return;
	rank = reached;
	ranked.emit(rank);
}

void CityWorld::settle() {
	if (dirty_) survey();
}

// ---- Land

bool CityWorld::owns_plot(int px, int py) const {
	return px >= 0 && py >= 0 && px < D::PLOTS && py < D::PLOTS && owned[py * D::PLOTS + px];
}

void CityWorld::own_all() {
	owned.fill(1);
	dirty_ = true;
}

int CityWorld::plots_owned() const { return static_cast<int>(owned.size() - std::ranges::count(owned, 0)); }
int64_t CityWorld::land_price() const { return D::land_price(std::max(0, plots_owned() - 4)); }

std::string_view CityWorld::land_refusal(int px, int py) const {
	if (px < 0 || py < 0 || px >= D::PLOTS || py >= D::PLOTS) return "off the map";
	if (owns_plot(px, py)) return "yours already";
	const bool beside_ours = std::ranges::any_of(WAYS, [&](const Vec2i& way) { return owns_plot(px + way.x, py + way.y); });
	return beside_ours ? "" : "not beside your land";
}

bool CityWorld::buy_land(int px, int py) {
	if (bust || !land_refusal(px, py).empty() || money < land_price()) return false;
	note_order(px, py);
	money -= land_price();
	owned[py * D::PLOTS + px] = 1;
	dirty_ = true;
	bought.emit(px, py);
	return true;
}

bool CityWorld::rename(std::string_view typed) {
	const std::string name = D::tidy_name(typed);
	if (name.empty() || name == called) return false;
	note_order(name.front(), name.back());
	called = name;
	return true;
}

// ---- Building

std::string_view CityWorld::refusal(int what, int x, int y) const {
	if (!inside(x, y)) return "off the map";
	if (!owns(x, y)) return "not your land";
	const int there = kind_at(x, y), height = level_at(x, y);
	if (there == D::WATER) return "water";
	if (what == D::GRASS) return there == D::GRASS ? "nothing there" : "";
	if (there == what) return !D::grows_big(what) ? "already there" : height > 0 ? "as big as it gets" : "";
	if (there == D::GRASS || there == D::TREES) return "";
	if (there == D::RUBBLE) return "rubble: doze it first";
	return D::is_zone(there) && height == 0 ? "" : "in the way";
}

int CityWorld::cost(int what) {
	if (what == D::GRASS) return D::DOZE_COST;
	return what > 0 && what < static_cast<int>(D::COST.size()) ? D::COST[what] : 0;
}

int CityWorld::cost_at(int what, int x, int y) const { return D::grows_big(what) && kind_at(x, y) == what ? D::BIG_COST[what] : cost(what); }

bool CityWorld::place(int what, int x, int y) {
	const int price = cost_at(what, x, y);
	if (bust || price == 0 || !refusal(what, x, y).empty() || money < price) return false;
	const int i = at(x, y);
	note_order(what, i);
	money -= price;
	if (kind[i] == what) {
		level[i] = 1;
	} else {
		quench(i);
		kind[i] = static_cast<uint8_t>(what);
		level[i] = 0;
	}
	dirty_ = true;
	laid.emit(x, y);
	return true;
}

int CityWorld::place_many(int what, const TileList& tiles) {
	int placed = 0;
	for (const Vec2i& t : tiles)
		if (what != D::GRASS || !doze_spares(t.x, t.y, tiles.size() > 1)) placed += place(what, t.x, t.y);
	return placed;
}

int64_t CityWorld::cost_of(int what, const TileList& tiles) const {
	int64_t sum = 0;
	for (const Vec2i& t : tiles)
		if (refusal(what, t.x, t.y).empty()) sum += cost_at(what, t.x, t.y);
	return sum;
}

int CityWorld::worth_at(int x, int y) const {
	const int there = kind_at(x, y), height = level_at(x, y);
	if (there == D::LANDMARK) return D::LANDMARKS[height - 1].cost;
	if (there == D::CIVIC) return D::CIVICS[height - 1].cost;
	return D::COST[there] + (height > 0 ? D::BIG_COST[there] : 0);
}

bool CityWorld::doze_spares(int x, int y, bool many) const {
	return many && (kind_at(x, y) == D::LANDMARK || kind_at(x, y) == D::CIVIC);
}

CityWorld::TileList CityWorld::doze_asks(const TileList& tiles) const {
	TileList dear;
	for (const Vec2i& t : tiles) {
		if (!refusal(D::GRASS, t.x, t.y).empty() || doze_spares(t.x, t.y, tiles.size() > 1)) continue;
		if (kind_at(t.x, t.y) == D::LANDMARK || worth_at(t.x, t.y) >= D::DOZE_ASK) dear.push_back(t);
	}
	return dear;
}

// ---- Landmarks and civic buildings

bool CityWorld::beside(int x, int y, int what) const {
	return std::ranges::any_of(WAYS, [&](const Vec2i& way) { return inside(x + way.x, y + way.y) && kind_at(x + way.x, y + way.y) == what; });
}

std::string_view CityWorld::site_refusal(int what, int least_rank, bool water, int x, int y) const {
	if (rank < least_rank) return "town too small";
	const std::string_view why = refusal(what, x, y);
	return why.empty() && water && !beside(x, y, D::WATER) ? "not by the water" : why;
}

std::string_view CityWorld::mark_refusal(int n, int x, int y) {
	settle();
	return has_mark(n) ? "one already" : site_refusal(D::LANDMARK, D::LANDMARKS[n].rank, D::LANDMARKS[n].water, x, y);
}

std::string_view CityWorld::civic_refusal(int n, int x, int y) {
	settle();
	return site_refusal(D::CIVIC, D::CIVICS[n].rank, D::CIVICS[n].water, x, y);
}

bool CityWorld::place_mark(int n, int x, int y) {
	return mark_refusal(n, x, y).empty() && set_up(D::LANDMARK, n, D::LANDMARKS[n].cost, x, y);
}
bool CityWorld::place_civic(int n, int x, int y) { return civic_refusal(n, x, y).empty() && set_up(D::CIVIC, n, D::CIVICS[n].cost, x, y); }

bool CityWorld::set_up(int what, int n, int price, int x, int y) {
	if (bust || money < price) return false;
	const int i = at(x, y);
	note_order(what, i);
	money -= price;
	quench(i);
	kind[i] = static_cast<uint8_t>(what);
	level[i] = static_cast<uint8_t>(n + 1);
	survey();
	laid.emit(x, y);
	return true;
}

int CityWorld::civic_count(int n) const {
	int count = 0;
	for (int i = 0; i < TILES; ++i) count += kind[i] == D::CIVIC && level[i] == n + 1;
	return count;
}

bool CityWorld::has_site(int n) const { return !D::LANDMARKS[n].water || has_bank(); }

bool CityWorld::has_bank() const {
	for (int i = 0; i < TILES; ++i) {
		const Vec2i t = tile(i);
		if (kind[i] != D::WATER || !owns(t.x, t.y)) continue;
		for (const Vec2i& way : WAYS)
			if (owns(t.x + way.x, t.y + way.y) && kind_at(t.x + way.x, t.y + way.y) != D::WATER) return true;
	}
	return false;
}

// ---- Shapes under a finger

CityWorld::TileList CityWorld::line(Vec2i a, Vec2i b) {
	TileList tiles = {a};
	const int first = std::abs(b.x - a.x) >= std::abs(b.y - a.y) ? 0 : 1;
	for (int axis : {first, 1 - first})
		while (a[axis] != b[axis]) {
			a[axis] += a[axis] < b[axis] ? 1 : -1;
			tiles.push_back(a);
		}
	return tiles;
}

CityWorld::TileList CityWorld::box(Vec2i a, Vec2i b) {
	TileList tiles;
	for (int y = std::min(a.y, b.y); y <= std::max(a.y, b.y); ++y)
		for (int x = std::min(a.x, b.x); x <= std::max(a.x, b.x); ++x) tiles.push_back({x, y});
	return tiles;
}
