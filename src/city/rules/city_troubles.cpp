#include "src/city/rules/city_world.h"

using D = CityData;

// What goes wrong in a town, and what happens while nobody looks.

// ---- Fires

bool CityWorld::light(int i) {
	if (fire[i] > 0 || !D::burns(kind[i], level[i])) return false;
	fire[i] = D::FIRE_STEPS;
	fires.push_back(i);
	fire_started.emit(tile(i).x, tile(i).y);
	return true;
}

// A day's new ones: the more there is to burn, the likelier.
void CityWorld::ignite() {
	const double due = (built + built_ind * (D::FIRE_RISK_IND - 1)) * D::FIRE_RISK, whole = std::floor(due);
	int count = static_cast<int>(whole) + chance(due - whole);
	for (; count > 0 && !zones.empty(); --count)
		for (int tries = 0; tries < 8; ++tries) {
			const int i = rng.pick(zones);
			if (level[i] > 0 && light(i)) break;
		}
}

void CityWorld::burn() {
	for (int i : std::vector<int>(fires)) {
		if (fire[i] == 0) continue;
		const bool tower = helped(i, "douse");
		const double cover = fire_cover[i] / 100.0;
		if (chance(D::FIRE_OUT + D::FIRE_OUT_COVER * cover + (tower ? D::CIVIC_DOUSE : 0))) {
			quench(i);
			continue;
		}
		if (chance(D::FIRE_SPREAD * (1 - cover) * (tower ? D::CIVIC_SPREAD : 1))) {
			const Vec2i to = tile(i) + WAYS[rng.whole(0, 3)];
			if (inside(to.x, to.y)) light(at(to.x, to.y));
		}
		if (--fire[i] == 0) raze(i);
	}
}

void CityWorld::quench(int i) {
	if (std::erase(fires, i) == 0) return;
	fire[i] = 0;
	fire_out.emit(tile(i).x, tile(i).y);
}

void CityWorld::raze(int i) {
	std::erase(fires, i);
	kind[i] = kind[i] == D::TREES ? D::GRASS : D::RUBBLE;
	level[i] = 0;
	dirty_ = true;
	burned.emit(tile(i).x, tile(i).y);
}

// ---- Troubles, announced some days before

double CityWorld::rain() const { return omen == Id("flood") || omen == Id("storm") ? 1 - (omen_in - 1) / static_cast<double>(D::OMEN_DAYS) : 0; }

void CityWorld::trouble() {
	ducks = std::max(0, ducks - 1);
	if (!omen.empty()) {
		if (--omen_in > 0) return;
		const Id what = std::exchange(omen, {});
		calm_until = day + D::TROUBLE_GAP;
		strike(what);
	} else if (rank >= D::TROUBLE_RANK && day >= std::max<int64_t>(D::TROUBLE_FIRST, calm_until) && chance(D::TROUBLE_CHANCE)) {
		warn(pick_trouble());
	}
}

Id CityWorld::pick_trouble() {
	std::vector<Id> may;
	if (built > 0) may.push_back("storm");
	if (jobs_com > 0) may.push_back("ducks");
	if (!flood_plain().empty()) may.insert(may.end(), 2, "flood");
	if (unsafe() >= D::RIOT_UNSAFE) may.insert(may.end(), 3, "riot");
	return may.empty() ? Id() : rng.pick(may);
}

void CityWorld::warn(Id what) {
	if (what.empty()) return;
	omen = what;
	omen_in = D::OMEN_DAYS;
	omen_came.emit(what);
}

int CityWorld::strike(Id what) {
	settle();
	int hit = 0;
	if (what == "flood") hit = flood();
	if (what == "storm") hit = set_alight(false, static_cast<int>(rng.whole(D::STORM_STRIKES[0], D::STORM_STRIKES[1])));
	if (what == "riot") hit = set_alight(true, D::RIOT_FIRES);
	if (what == "ducks") {
		ducks = D::DUCK_DAYS;
		hit = jobs_com;
	}
	settle();
	struck.emit(what, hit);
	return hit;
}

int CityWorld::flood() {
	int hit = 0;
	for (int i : flood_plain()) {
		if (fire[i] > 0) continue;
		change_level(i, level[i] - 1);
		++hit;
	}
	return hit;
}

int CityWorld::set_alight(bool only_unsafe, int count) {
	std::vector<int> standing;
	for (int i : zones)
		if (level[i] > 0 && fire[i] == 0 && (!only_unsafe || crime[i] > D::CRIME_BAD)) standing.push_back(i);
	int lit = 0;
	for (; count > 0 && !standing.empty(); --count) {
		const auto one = standing.begin() + rng.whole(0, static_cast<int64_t>(standing.size()) - 1);
		lit += light(*one);
		standing.erase(one);
	}
	return lit;
}

// ---- Time away

CityWorld::Away CityWorld::skip(double seconds) {
	if (bust) return {};
	settle();
	Away away;
	away.days = to_int(clamped(seconds, 0, D::AWAY_CAP) / D::DAY);
	if (away.days == 0) return away;
	ducks = 0;
	const double net = static_cast<double>(income() - upkeep());
	away.money = std::max(rounded(net * away.days * D::AWAY_RATE), -std::max<int64_t>(0, money));
	money += away.money;
	day += away.days;
	return away;
}
