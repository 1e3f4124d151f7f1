#include "src/city/rules/city_survey.h"

using D = CityData;

// Calls `each` with x and y of every tile of the square around a tile.
template <class F>
static void around(int x, int y, int reach, F each) {
	for (int ty = std::max(0, y - reach); ty <= std::min(D::H - 1, y + reach); ++ty)
		for (int tx = std::max(0, x - reach); tx <= std::min(D::W - 1, x + reach); ++tx) each(tx, ty);
}

void CitySurvey::look_over() {
	static_cast<CityFacts&>(*this) = {};
	worth_.fill(D::VALUE_BASE);
	send_aid();
	for (int i = 0; i < TILES; ++i) count(i);
	reckon_crime();
	for (int i = 0; i < TILES; ++i) value[i] = std::clamp(worth_[i] - crime[i] / 3, 0, 255);
	spread_power();
	reckon_demand();
}

// ---- What stands there

void CitySurvey::send_aid() {
	static const int SCHOOL = D::civic_index("value");
	for (int i = 0; i < TILES; ++i) {
		if (kind[i] != D::CIVIC) continue;
		const int row = level[i] - 1;
		++civics;
		civic_keep += D::CIVICS[row].keep;
		around(tile(i).x, tile(i).y, D::CIVICS[row].reach, [&](int x, int y) { aid[at(x, y)] |= 1 << row; });
	}
	for (int i = 0; i < TILES; ++i)
		if (aid[i] >> SCHOOL & 1) worth_[i] += D::CIVIC_VALUE;
}

void CitySurvey::count(int i) {
	const auto [x, y] = std::pair(tile(i).x, tile(i).y);
	const bool big = level[i] > 0;
	const double keep = big ? D::BIG_KEEP : 1.0;
	switch (kind[i]) {
	case D::WATER: return add_worth(i, D::VALUE_WATER);
	case D::TREES: return add_worth(i, D::VALUE_TREES);
	case D::ROAD:
		++roads;
		return around(x, y, D::ROAD_REACH, [&](int tx, int ty) {
			if (std::abs(tx - x) + std::abs(ty - y) <= D::ROAD_REACH) road_ok[at(tx, ty)] = 1;
		});
	case D::RES:
	case D::COM:
	case D::IND:
		zones.push_back(i);
		crowd(i) += holds(i, level[i]);
		built += big;
		if (kind[i] != D::IND || !big) return;
		++built_ind;
		return add_worth(i, D::VALUE_IND);
	case D::POWER:
		++plants;
		plant_keep += keep;
		return add_worth(i, D::VALUE_IND);
	case D::PARK:
		++parks;
		return add_worth(i, D::VALUE_PARK);
	case D::FIRE:
		++fire_stations;
		fire_keep += keep;
		return cover(fire_cover, i);
	case D::POLICE:
		++police_stations;
		police_keep += keep;
		return cover(police_cover, i);
	case D::LANDMARK: return raise_mark(i);
	}
}

// A second one, which only a record from elsewhere can bring, is no more than a picture.
void CitySurvey::raise_mark(int i) {
	const int n = level[i] - 1;
	if (has_mark(n)) return;
	const D::Landmark& mark = D::LANDMARKS[n];
	marks |= 1 << n;
	mark_keep += mark.keep;
	mark_want += mark.want;
	mark_power *= mark.power;
	mark_bank |= mark.bank;
	for (int k = 0; k < 3; ++k) mark_tax[k] *= mark.tax[k];
	around(tile(i).x, tile(i).y, mark.reach, [&](int x, int y) { worth_[at(x, y)] += mark.value; });
}

// To all around it but the tile itself.
void CitySurvey::add_worth(int i, int amount) {
	around(tile(i).x, tile(i).y, D::NEAR, [&](int x, int y) { worth_[at(x, y)] += amount; });
	worth_[i] -= amount;
}

double CitySurvey::station_reach(int kind, bool big) const {
	const double pay = fund[kind == D::POLICE] * (big ? D::BIG_REACH : 1.0);
	return D::COVER_REACH * pay / 100.0;
}

// Whole near the station, less from three tenths of its reach on. The best station counts.
void CitySurvey::cover(Tiles& covered, int i) {
	const double reach = station_reach(kind[i], level[i] > 0);
	if (reach < 1) return;
	const Vec2i from = tile(i);
	around(from.x, from.y, static_cast<int>(std::ceil(reach)), [&](int x, int y) {
		const int dx = x - from.x, dy = y - from.y;
		const double far = std::sqrt(dx * dx + dy * dy) / reach;
		if (far <= 1) covered[at(x, y)] = std::max<uint8_t>(covered[at(x, y)], static_cast<uint8_t>(clamped(1.3 - far, 0, 1) * 100));
	});
}

// ---- People, power, and what they want

static constexpr double WORKERS = 0.55;  // of the people

void CitySurvey::reckon_crime() {
	const double workers = pop * WORKERS;
	const double jobless = clamped((workers - jobs_com - jobs_ind) / std::max(1.0, workers), 0, 1);
	for (int i : zones) {
		if (level[i] == 0) continue;
		double c = D::CRIME_BASE + D::CRIME_LEVEL * level[i] + D::CRIME_JOBLESS * jobless;
		if (helped(i, "calm")) c -= D::CIVIC_CALM;
		crime[i] = static_cast<uint8_t>(clamped(c - D::CRIME_POLICE * police_cover[i] / 100.0, 0, 100));
	}
}

// From the plants outward, so that the nearest get it first. A building that there isn't enough for is dark, and so is
// what lies behind it.
void CitySurvey::spread_power() {
	std::vector<int> queue;
	std::array<bool, TILES> seen{};
	auto reach = [&](int i) {
		if (seen[i]) return;
		seen[i] = true;
		queue.push_back(i);
	};
	queue.reserve(TILES);
	for (int i = 0; i < TILES; ++i) {
		if (kind[i] != D::POWER) continue;
		power_made += D::POWER_SUPPLY * (level[i] > 0 ? D::BIG_POWER : 1);
		reach(i);
	}
	power_made = static_cast<int>(power_made * mark_power);
	for (size_t next = 0; next < queue.size(); ++next) {
		const int i = queue[next], draw = D::is_zone(kind[i]) ? D::POWER_USE[level[i]] : 0;
		if (power_used + draw > power_made) continue;
		power_used += draw;
		powered[i] = 1;
		for (const Vec2i& way : WAYS) {
			const Vec2i to = tile(i) + way;
			if (inside(to.x, to.y) && D::conducts(kind_at(to.x, to.y))) reach(at(to.x, to.y));
		}
	}
}

void CitySurvey::reckon_demand() {
	const double workers = pop * WORKERS, shops = pop * 0.22, works = workers * 0.6;
	const std::array<double, 3> wants = {
		(jobs_com + jobs_ind - workers) / std::max(8.0, workers * 0.5) + (pop < 40 ? 0.6 : 0.3),
		(shops - jobs_com) / std::max(4.0, shops * 0.5) + 0.15,
		(works - jobs_ind) / std::max(4.0, works * 0.5) + 0.25,
	};
	for (int k = 0; k < 3; ++k)
		demand[k] = static_cast<float>(clamped(wants[k] + (D::TAX_NORMAL - tax[k]) * D::TAX_MOOD + mark_want, -1, 1));
}

// ---- A zone's own

int& CitySurvey::crowd(int i) { return kind[i] == D::RES ? pop : kind[i] == D::COM ? jobs_com : jobs_ind; }

void CitySurvey::set_level(int i, int to) {
	const int was = level[i];
	level[i] = static_cast<uint8_t>(to);
	if (powered[i]) power_used += D::POWER_USE[to] - D::POWER_USE[was];
	crowd(i) += holds(i, to) - holds(i, was);
	reckon_demand();
}

bool CitySurvey::helped(int i, std::string_view does) const {
	const int row = D::civic_index(does);
	return row >= 0 && aid[i] >> row & 1;
}

int CitySurvey::holds(int i, int level) const {
	const char* help = kind[i] == D::RES ? "homes" : kind[i] == D::COM ? "shops" : "works";
	return D::holds(kind[i], level, helped(i, help));
}

int CitySurvey::unsafe() const {
	return static_cast<int>(std::ranges::count_if(zones, [&](int i) { return crime[i] > D::CRIME_BAD; }));
}

std::vector<int> CitySurvey::flood_plain() const {
	std::vector<int> plain;
	for (int i : zones) {
		if (level[i] == 0 || helped(i, "dry")) continue;
		bool wet = false, sheltered = false;
		around(tile(i).x, tile(i).y, D::FLOOD_REACH, [&](int x, int y) { wet |= kind_at(x, y) == D::WATER; });
		around(tile(i).x, tile(i).y, D::FLOOD_SHELTER, [&](int x, int y) { sheltered |= kind_at(x, y) == D::TREES || kind_at(x, y) == D::PARK; });
		if (wet && !sheltered) plain.push_back(i);
	}
	return plain;
}
