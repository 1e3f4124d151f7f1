#include "src/city/view/town_looks.h"

#include "src/city/view/city_map.h"

using D = CityData;

namespace {
constexpr int HOOD_REACH = 2;
constexpr int ODDITY_ONE_IN = 97, ODDITY_LOOK = 7;
constexpr std::string_view HOODS[] = {"plain", "woods", "river", "park", "works"};
constexpr std::string_view BANK_PROPS[] = {"reeds_a", "reeds_b", "rocks_a", "reeds_a", "reeds_b"};
constexpr Vec2i SIDES[] = {{0, -1}, {-1, 0}, {1, 0}, {0, 1}};

std::string letter(int look, int of) { return std::string(1, static_cast<char>('a' + look % of)); }
}  // namespace

// ---- Around a tile

void TownLooks::survey_hoods() const {
	hoods_known_ = true;
	auto seems = [](int kind) {
		return kind == D::IND ? WORKS : kind == D::PARK ? PARK : kind == D::WATER ? RIVER : kind == D::TREES ? WOODS : PLAIN;
	};
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		hoods_[i] = PLAIN;
		for (int y = at.y - HOOD_REACH; y <= at.y + HOOD_REACH; ++y)
			for (int x = at.x - HOOD_REACH; x <= at.x + HOOD_REACH; ++x)
				if (CityTown::inside(x, y)) hoods_[i] = std::max(hoods_[i], seems(town.kind_at(x, y)));
	}
}

TownLooks::Hood TownLooks::hood_at(int i) const {
	if (!hoods_known_) survey_hoods();
	return hoods_[i];
}

std::string TownLooks::hood(int x, int y) const {
	static_assert(std::size(HOODS) == HOOD_KINDS);
	return CityTown::inside(x, y) ? std::string(HOODS[hood_at(CityTown::at(x, y))]) : "";
}

// ---- On it

// Buildings come in two kinds, a and b, and many in another paint as well: c and d.
std::string TownLooks::painted(const std::string& what, int look) const {
	const std::string twin = what + letter(look, 4);
	return sprites->has(twin) ? twin : what + letter(look, 2);
}

std::string TownLooks::building(int i) const {
	const int level = town.level[i], look = town.look[i];
	const std::string big = level > 0 ? "_big" : "";
	auto grown = [&](const std::string& what) { return level ? painted(what + "_" + std::to_string(level) + "_", look) : ""; };
	auto in_hood = [&](const char* what, Hood hood) { return what + std::string(HOODS[hood]); };
	switch (town.kind[i]) {
	case D::RES: return grown(in_hood("res_", hood_at(i)));
	case D::COM: return grown(in_hood("com_", hood_at(i) == RIVER || hood_at(i) == WORKS ? hood_at(i) : PLAIN));
	case D::IND: return grown("ind");
	case D::PARK: return "park_" + letter(look, 3);
	case D::POWER: return level > 0 ? "power_big" : "power_" + letter(look, 2);
	case D::FIRE: return "fire" + big;
	case D::POLICE: return "police" + big;
	case D::RUBBLE: return "rubble_" + letter(look, 2);
	case D::LANDMARK: return level > 0 && level <= int(D::LANDMARKS.size()) ? "landmark_" + std::string(D::LANDMARKS[level - 1].id) : "";
	case D::CIVIC: return level > 0 && level <= int(D::CIVICS.size()) ? "civic_" + std::string(D::CIVICS[level - 1].id) : "";
	default: return "";
	}
}

std::string TownLooks::painting(int x, int y) const {
	if (!CityTown::inside(x, y)) return "";
	const int i = CityTown::at(x, y), kind = town.kind[i], level = town.level[i];
	const bool home = kind == D::RES && (level == 1 || level == 2);
	if ((home || kind == D::PARK) && town.look[i] % ODDITY_ONE_IN == ODDITY_LOOK)
		if (const auto& oddities = sprites->oddities(home ? "res" : "park"); !oddities.empty())
			return oddities[(7 * x + 13 * y) % oddities.size()];
	return building(i);
}

std::string TownLooks::drawn_as(int x, int y) const {
	const int kind = town.kind_at(x, y);
	std::string name = painting(x, y);
	if (kind == D::TREES) name = "tree_" + letter(town.look[CityTown::at(x, y)], 6);
	if (D::is_zone(kind) && !town.level_at(x, y)) name = kind == D::RES ? "site_res" : kind == D::COM ? "site_com" : "site_ind";
	return sprites->has(name) ? name : "";
}

const CitySprites::Sprite* TownLooks::sprite(int x, int y) const {
	if (!std::exchange(sprites_known_, true))
		for (int i = 0; i < CityTown::TILES; ++i) sprites_[i] = sprites->find(drawn_as(CityTown::tile(i).x, CityTown::tile(i).y));
	return sprites_[CityTown::at(x, y)];
}

std::vector<TownLooks::Prop> TownLooks::bank_props(int x, int y) const {
	std::vector<Prop> props;
	const int look = town.look[CityTown::at(x, y)];
	for (int n = 0; n < 4; ++n) {
		const Vec2i side = SIDES[n];
		if (town.kind_at(x + side.x, y + side.y) == D::WATER) continue;
		const size_t roll = (7 * look + 13 * n + 3 * x + 5 * y) % 10;
		if (roll >= std::size(BANK_PROPS)) continue;
		const CitySprites::Sprite* sprite = sprites->find(BANK_PROPS[roll]);
		const double slide = ((look + 3 * n) % 5 - 2) * 0.16;
		const Vec2 place = Vec2(x, y) + Vec2(side) * 0.4 + Vec2(std::abs(side.y), std::abs(side.x)) * slide;
		if (sprite) props.push_back({sprite, CityMap::spot(place), (look + n) % 2 == 0});
	}
	return props;
}
