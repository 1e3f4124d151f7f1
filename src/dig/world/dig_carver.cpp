#include "src/dig/world/dig_carver.h"

#include "engine/base/random.h"
#include "src/dig/world/dig_world.h"

#include <deque>

namespace {

using Dig = DigData;

constexpr int C = Dig::COLS, R = Dig::ROWS, FLOOR_ROW = Dig::FLOOR_ROW;
constexpr int SLATE = 3, GLIMMER = 7, WORKS = 8, FURNACE = 9;  // strata
constexpr int LAWN = 4;                                        // rows without caves and odd rocks
constexpr int PLUG_COL = 15, CHAMBER_ROW = 1190;

// Not the library's, which rounds in another way.
double blend(double a, double b, double t) { return a + (b - a) * t; }

// A place among `count`, by a share of 0 to 1.
int spot(double share, int count) { return std::clamp(static_cast<int>(std::floor(share * count)), 0, count - 1); }

// Carves the ground of a claim. The same three numbers give the same ground on every phone, for good: saves rely on it,
// and all players dig the day's lease in one world. So the order of the steps, of the draws within them and of each sum
// is frozen; a draw behind a test that failed is never made.
class Carver {
public:
	Carver(int64_t seed, int claim, int twist);

	DigGround carve();

private:
	void layers();
	void caves();
	void cave(int c, int r, int& water, int& lava);
	void galleries();
	void gallery(int r);
	void rocks();
	int rock(int s, double roll) const;
	void ore();
	void seam();
	void relics();
	void plug();
	void narrow();
	void gems();
	void hollows();
	bool hollow_fits(int s, int x, int y, int w, int h) const;
	void make_hollow(int x, int y, int w, int h);

	void vein(Random& dice, int c, int r, int mineral);
	double vein_chance(int r) const;  // that one starts at a tile
	bool works(int c, int r) const;   // the tile lies where galleries run
	bool beside_open(int c, int r) const;
	void put(int c, int r, int kind, int find = 0);

	// Chance without draws: by place and salt, -1 to 1, or 0 to 1 for a share. Noise blends it between whole places.
	double hash(int x, int y, int salt) const;
	double share(int x, int y, int salt) const { return hash(x, y, salt) * 0.5 + 0.5; }
	double noise(double x, double y, int salt) const;

	const uint64_t seed_;
	const int twist_row_;
	const DigData::Twist& twist_;
	const double ore_;             // how thick
	const double flawless_extra_;  // a second chance for gems of later claims
	Random dice_, gem_dice_;
	DigGround ground_;
};

DigGround Carver::carve() {
	layers();
	caves();
	galleries();
	rocks();
	ore();
	seam();
	relics();
	plug();
	narrow();
	if (DigWorld::gem_pass) gems();
	hollows();
	return std::move(ground_);
}

Carver::Carver(int64_t seed, int claim, int twist)
	: seed_(static_cast<uint64_t>(seed)), twist_row_(twist), twist_(Dig::twist(twist)), ore_(Dig::claim_scale(claim).ore * twist_.ore),
	  flawless_extra_((Dig::claim_scale(claim).gems - 1) / (Dig::FLAWLESS_ONE_IN - 1)), dice_(seed_ * 92821 + claim),
	  gem_dice_((seed_ * 92821 + claim) * 7919 + 496) {
	ground_.kind.assign(C * R, Dig::ROCK);
	ground_.layer.assign(C * R, 0);
	ground_.find.assign(C * R, 0);
	ground_.hollow_of.assign(C * R, 0);
}

// ---- Strata

void Carver::layers() {
	for (int c = 0; c < C; ++c)
		for (int s = 1; s < Dig::LAYERS; ++s) {
			const double wander = noise(c * 0.22, s * 3.1, 11) * 3.6 + noise(c * 0.7, s * 5.3, 12) * 1.4;
			for (int r = Dig::STRATA[s].top + static_cast<int>(rounded(wander)); r < R; ++r) ground_.layer[DigGround::index(c, r)] = s;
		}
}

// ---- Caves, with pools on their floors

void Carver::caves() {
	std::array<int, C> water{}, lava{};  // how deep the pools are by now
	for (int r = R - 1; r >= LAWN; --r)
		for (int c = 0; c < C; ++c) {
			if (r >= FLOOR_ROW) put(c, r, Dig::FLOOR);
			else cave(c, r, water[c], lava[c]);
		}
}

void Carver::cave(int c, int r, int& water, int& lava) {
	const int s = ground_.layer_at(c, r);
	const double sx = s == GLIMMER ? 0.2 : 0.34, sy = s == GLIMMER ? 0.17 : s == SLATE ? 0.55 : 0.3;
	const double cave = noise(c * sx, r * sy, 21) * 0.7 + noise(c * 0.8, r * 0.75, 22) * 0.3;
	const double burning = std::max(Dig::LAVA_P[s], s >= twist_.lava_from && s <= WORKS ? twist_.lava_p : 0);
	const bool lake = burning > 0 && noise(c * 0.3, r * 0.24, 31) > 1 - 7 * burning;
	if (cave <= 1 - Dig::CAVE_P[s] * 2.6 && !lake) {
		water = lava = 0;
		return;
	}
	const int below = ground_.kind_at(c, r + 1);
	const bool grounded = below != Dig::EMPTY;
	const double soaked = std::max(Dig::WATER_P[s], s <= twist_.water_to ? twist_.water_p : 0);
	if (lake && grounded && lava < 3 && below != Dig::WATER) {
		put(c, r, Dig::LAVA);
		++lava;
	} else if (soaked > 0 && noise(c * 0.15, r * 0.13, 41) * 0.5 + 0.5 < soaked && grounded && water < 4 && below != Dig::LAVA) {
		put(c, r, Dig::WATER);
		++water;
	} else {
		put(c, r, Dig::EMPTY);
		water = lava = 0;
	}
}

// ---- Galleries of those who dug here before

bool Carver::works(int c, int r) const {
	const int s = ground_.layer_at(c, r);
	return s >= twist_.gallery_from && s <= WORKS;
}

void Carver::galleries() {
	constexpr int MARGIN = 6;
	const int stop = Dig::STRATA[FURNACE].top - MARGIN;
	int r = Dig::STRATA[twist_.gallery_from].top + MARGIN + static_cast<int>(dice_.whole(0, 6));
	for (; r < stop; r += static_cast<int>(dice_.whole(10, 18))) gallery(r);
}

void Carver::gallery(int r) {
	const int length = static_cast<int>(dice_.whole(8, 22));
	const int c0 = static_cast<int>(dice_.whole(0, C - length));
	for (int i = 0; i < length; ++i) {
		const int c = c0 + i;
		if (!works(c, r)) continue;
		put(c, r - 1, Dig::TIMBER);
		put(c, r, i % 5 == 2 ? Dig::TIMBER : Dig::EMPTY);  // a prop now and then
		put(c, r + 1, Dig::EMPTY);
	}

	const int end = dice_.real() < 0.5 ? c0 : c0 + length - 1;
	if (works(end, r + 1)) put(end, r + 1, Dig::CACHE);
	const int middle = c0 + 2 + std::clamp(static_cast<int>(std::floor(share(c0, r, 63) * (length - 4))), 0, length - 5);
	if (share(c0, r, 64) < Dig::GALLERY_CACHE_P && works(middle, r + 1) && ground_.kind_at(middle, r + 1) == Dig::EMPTY)
		put(middle, r + 1, Dig::CACHE);

	const int span = length - Dig::RIGGED_RUN - 2;
	if (share(c0, r, 61) >= twist_.rigged || span <= 0) return;
	const int rigged = c0 + 1 + spot(share(c0, r, 62), span + 1);
	for (int c = rigged; c < rigged + Dig::RIGGED_RUN; ++c)
		if (works(c, r) && ground_.kind_at(c, r - 1) == Dig::TIMBER) put(c, r - 1, Dig::RIGGED);
}

// ---- Rocks

void Carver::rocks() {
	for (int r = LAWN; r < FLOOR_ROW; ++r)
		for (int c = 0; c < C; ++c) {
			if (ground_.kind_at(c, r) != Dig::ROCK) continue;
			const int s = ground_.layer_at(c, r);
			int kind = rock(s, dice_.real());
			if (kind == Dig::ROCK && Dig::SPECIAL_KIND[s] == Dig::CRYSTAL && beside_open(c, r) && dice_.real() < 0.45) kind = Dig::CRYSTAL;
			put(c, r, kind);
		}
}

int Carver::rock(int s, double roll) const {
	const bool galleries = s >= twist_.gallery_from && s <= WORKS;
	const double cache = galleries ? Dig::CACHE_P[WORKS] * twist_.cache : Dig::CACHE_P[s];
	double chance = Dig::GRANITE_P[s];
	if (roll < chance) return Dig::GRANITE;
	if (roll < (chance += Dig::GRAVEL_P[s])) return Dig::GRAVEL;
	if (roll < (chance += Dig::GAS_P[s])) return Dig::GAS;
	if (roll < (chance += Dig::SPECIAL_P[s])) return Dig::SPECIAL_KIND[s];
	return roll < chance + cache ? Dig::CACHE : Dig::ROCK;
}

bool Carver::beside_open(int c, int r) const {
	for (auto [dc, dr] : {std::pair{0, -1}, {-1, 0}, {1, 0}, {0, 1}})
		if (ground_.kind_at(c + dc, r + dr) == Dig::EMPTY) return true;
	return false;
}

// ---- Finds

double Carver::vein_chance(int r) const {
	return (Dig::ORE_TOP + (Dig::ORE_BOTTOM - Dig::ORE_TOP) * r / FLOOR_ROW) * ore_ / Dig::VEIN_LEN;
}

void Carver::ore() {
	for (int r = 1; r < FLOOR_ROW; ++r)
		for (int c = 0; c < C; ++c)
			if (DigGround::holds_ore(ground_.kind_at(c, r)) && dice_.real() < vein_chance(r))
				vein(dice_, c, r, DigWorld::pick_mineral(r, dice_.real(), twist_row_));
	for (int r = LAWN; r < FLOOR_ROW; ++r)
		for (int c = 0; c < C; ++c)
			if (ground_.kind_at(c, r) == Dig::ROCK && !ground_.find_at(c, r) && dice_.real() < Dig::GEODE_P[ground_.layer_at(c, r)])
				put(c, r, Dig::ROCK, Dig::GEODE);
}

// Gems once more, in what is left.
void Carver::gems() {
	for (int r = 1; r < FLOOR_ROW; ++r) {
		const double gem_share = DigWorld::gem_share(r, twist_row_);
		if (gem_share <= 0) continue;
		const double chance = vein_chance(r) * gem_share * Dig::GEM_MORE;
		for (int c = 0; c < C; ++c)
			if (DigGround::holds_ore(ground_.kind_at(c, r)) && !ground_.find_at(c, r) && gem_dice_.real() < chance)
				vein(gem_dice_, c, r, DigWorld::pick_mineral(r, gem_dice_.real(), twist_row_, true));
	}
}

void Carver::vein(Random& dice, int c, int r, int mineral) {
	if (!mineral) return;
	const bool gem = Dig::mineral(mineral).gem;
	for (int steps = Dig::VEIN_LEN + static_cast<int>(dice.whole(-2, 2)); steps > 0; --steps) {
		if (r < FLOOR_ROW && DigGround::holds_ore(ground_.kind_at(c, r)) && !ground_.find_at(c, r)) {
			const bool flawless =
				gem && (dice.whole(1, Dig::FLAWLESS_ONE_IN) == 1 || (flawless_extra_ > 0 && dice.real() < flawless_extra_));
			ground_.find[DigGround::index(c, r)] = mineral + (flawless ? Dig::FLAWLESS : 0);
		}
		const double way = dice.real();
		if (way < 0.38) ++c;
		else if (way < 0.76) --c;
		else if (way < 0.9) ++r;
		else --r;
	}
}

// Copper near the yard, so that the first trip pays.
void Carver::seam() {
	const int copper = Dig::mineral_index("copper");
	int r = static_cast<int>(dice_.whole(6, 10));
	int c = std::clamp(Dig::HOME_COL + static_cast<int>(dice_.whole(-4, 4)), 1, C - 2);
	for (int i = 0; i < DigWorld::SEAM_LEN; ++i) {
		put(c, r, Dig::ROCK, copper);
		if (dice_.real() < 0.5) c = std::clamp(c + (dice_.real() < 0.5 ? 1 : -1), 0, C - 1);
		else ++r;
	}
}

void Carver::relics() {
	const auto [first, end] = twist_.cols;
	for (size_t i = 0; i < Dig::RELICS.size(); ++i) {
		int c, r;
		do {
			r = static_cast<int>(dice_.whole(Dig::RELICS[i].rows[0], Dig::RELICS[i].rows[1]));
			c = static_cast<int>(dice_.whole(first + 1, end - 2));
		} while (Dig::is_relic(ground_.find_at(c, r)));
		put(c, r, Dig::ROCK, Dig::RELIC_BASE + static_cast<int>(i));
	}
}

// ---- The bottom and the walls

void Carver::plug() {
	for (int r = CHAMBER_ROW; r < FLOOR_ROW; ++r)
		for (int c = PLUG_COL - 8; c <= PLUG_COL + 8; ++c) {
			uint8_t& kind = ground_.kind[DigGround::index(c, r)];
			if (DigGround::in_chamber(c, r)) put(c, r, Dig::EMPTY);
			else if (DigGround::is_fluid(kind) || kind == Dig::GAS) kind = Dig::ROCK;
		}
	for (int c = PLUG_COL - 2; c <= PLUG_COL + 2; ++c) put(c, FLOOR_ROW - 1, c == PLUG_COL ? Dig::PLUG : Dig::FLOOR);
}

void Carver::narrow() {
	const auto [first, end] = twist_.cols;
	for (int r = 1; r < FLOOR_ROW; ++r)
		for (int c = 0; c < C; ++c)
			if (c < first || c >= end) put(c, r, Dig::FLOOR);
}

// ---- Hollows

void Carver::hollows() {
	constexpr int TRIES = 40, HIGHEST = 16, LOWEST = 1184;
	for (int s = 0; s < Dig::LAYERS; ++s) {
		const int w = Dig::HOLLOW_SIZE[s].x, h = Dig::HOLLOW_SIZE[s].y;
		const int highest = std::max(Dig::STRATA[s].top + 4, HIGHEST);
		const int lowest = (s + 1 < Dig::LAYERS ? Dig::STRATA[s + 1].top : LOWEST) - 4 - h;
		if (lowest <= highest) continue;
		for (int k = 0; k < Dig::HOLLOWS[s]; ++k)
			for (int a = 0; a < TRIES; ++a) {
				const int x = 2 + static_cast<int>(std::floor(share(s * 31 + k, a, 71) * (C - 4 - w - 1)));
				const int y = highest + static_cast<int>(std::floor(share(s * 31 + k, a, 72) * (lowest - highest)));
				if (!hollow_fits(s, x, y, w, h)) continue;
				make_hollow(x, y, w, h);
				break;
			}
	}
}

bool Carver::hollow_fits(int s, int x, int y, int w, int h) const {
	if (x - 1 < 1 || x + w > C - 2 || y - 1 < 16 || y + h > 1185) return false;
	for (int r = y - 2; r <= y + h + 1; ++r)
		for (int c = x - 2; c <= x + w + 1; ++c) {
			const int kind = ground_.kind_at(c, r);
			if (ground_.hollow_of[DigGround::index(c, r)] || DigGround::is_fluid(kind)) return false;
			const bool shell = r >= y - 1 && r <= y + h && c >= x - 1 && c <= x + w;
			const bool firm = (DigGround::holds_ore(kind) || kind == Dig::GRAVEL) && !Dig::is_relic(ground_.find_at(c, r));
			if (shell && (!firm || ground_.layer_at(c, r) != s)) return false;
		}
	return true;
}

void Carver::make_hollow(int x, int y, int w, int h) {
	const std::vector<int> lining = DigWorld::best_minerals(y + h / 2);
	const int geode = share(x, y, 75) < Dig::HOLLOW_GEODE_P ? x + spot(share(x, y, 76), w) : -1;  // its column in the floor
	auto shell = [&](int c, int r) {
		if (r == y + h && c == geode) return Dig::GEODE;
		const int mineral = lining[lining.size() > 1 && hash(c, r, 73) >= 0 ? 1 : 0];
		const bool flawless = Dig::mineral(mineral).gem && share(c, r, 74) < 1.0 / Dig::HOLLOW_FLAWLESS_ONE_IN;
		return mineral + (flawless ? Dig::FLAWLESS : 0);
	};
	DigGround::Hollow hollow{x, y, w, h, {}};
	for (int r = y - 1; r <= y + h; ++r)
		for (int c = x - 1; c <= x + w; ++c) {
			const bool air = r >= y && r < y + h && c >= x && c < x + w;
			put(c, r, air ? Dig::EMPTY : Dig::HOLLOW, air ? 0 : shell(c, r));
			const int i = DigGround::index(c, r);
			ground_.hollow_of[i] = static_cast<uint8_t>(ground_.hollows.size() + 1);
			hollow.ring.push_back({{c, r}, ground_.kind[i], ground_.find[i]});
		}
	ground_.hollows.push_back(std::move(hollow));
}

// ---- Tiles and chance

void Carver::put(int c, int r, int kind, int find) {
	ground_.kind[DigGround::index(c, r)] = static_cast<uint8_t>(kind);
	ground_.find[DigGround::index(c, r)] = static_cast<uint8_t>(find);
}

double Carver::hash(int x, int y, int salt) const {
	constexpr uint64_t MASK = 2147483647;
	auto wide = [](int v) { return static_cast<uint64_t>(int64_t{v}); };
	uint64_t h = (wide(x) * 374761393 + wide(y) * 668265263 + wide(salt) * 2147483647 + seed_ * 1274126177) & MASK;
	h = (h ^ h >> 13) * 1274126177 & MASK;
	h ^= h >> 16;
	return static_cast<double>(h & 65535) / 32767.5 - 1.0;
}

double Carver::noise(double x, double y, int salt) const {
	const int xi = static_cast<int>(std::floor(x)), yi = static_cast<int>(std::floor(y));
	const double fx = x - xi, fy = y - yi;
	const double tx = fx * fx * (3 - 2 * fx), ty = fy * fy * (3 - 2 * fy);
	return blend(blend(hash(xi, yi, salt), hash(xi + 1, yi, salt), tx), blend(hash(xi, yi + 1, salt), hash(xi + 1, yi + 1, salt), tx), ty);
}

}  // namespace

const DigGround& DigCarver::ground(int64_t seed, int claim, int twist) {
	using Key = std::tuple<int64_t, int, int, bool>;
	static std::deque<std::pair<Key, DigGround>> kept;
	const Key key{seed, claim, twist, DigWorld::gem_pass};
	if (auto at = std::ranges::find(kept, key, &std::pair<Key, DigGround>::first); at != kept.end()) return at->second;
	DigGround made = Carver(seed, claim, twist).carve();
	if (kept.size() == DigWorld::CUT_CACHE) kept.pop_front();
	return kept.emplace_back(key, std::move(made)).second;
}
