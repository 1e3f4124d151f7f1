#include "src/city/rules/city_world.h"

using D = CityData;

// How a town moves: a step every quarter of a second looks after a few zones, and each day closes the books.

void CityWorld::advance(double dt) {
	if (bust) return;
	for (step_clock_ += dt; step_clock_ >= D::STEP; step_clock_ -= D::STEP) step();
	for (day_clock_ += dt; day_clock_ >= D::DAY && !bust; day_clock_ -= D::DAY) close_day();
}

void CityWorld::step() {
	settle();
	burn();
	settle();
	if (zones.empty()) return;
	const int count = std::clamp(static_cast<int>(zones.size() + D::TRIES - 1) / D::TRIES, 1, 40);
	for (int n = 0; n < count; ++n) tend(rng.pick(zones));
	settle();
}

int CityWorld::ceiling(int i) const {
	int top = D::RANKS[rank].top;
	while (kind[i] == D::RES && top > 1 && value[i] < D::VALUE_FOR[top]) --top;
	return top;
}

// No draw is made where nothing can come of it: a saved town must go on as it would have.
void CityWorld::tend(int i) {
	if (fire[i] > 0 || !D::is_zone(kind[i])) return;
	const int height = level[i];
	const bool served = road_ok[i] && powered[i];
	const double want = demand[kind[i] - D::RES];
	if (height > 0 && crime[i] > D::CRIME_BAD) {
		if (chance(0.05)) change_level(i, height - 1);
	} else if (served && height < ceiling(i) && want > 0.1 && chance((0.3 + 0.5 * want) * D::GROW_EASE[height + 1])) {
		if (power_used + D::POWER_USE[height + 1] - D::POWER_USE[height] <= power_made) change_level(i, height + 1);
	} else if (height > 0 && ((!served && chance(0.25)) || (want < -0.5 && chance(0.08)))) {
		change_level(i, height - 1);
	}
}

void CityWorld::change_level(int i, int to) {
	const bool up = to > level[i];
	set_level(i, to);
	dirty_ = true;
	(up ? grew : shrank).emit(tile(i).x, tile(i).y, to);
}

void CityWorld::close_day() {
	settle();
	++day;
	const int64_t in = income(), out = upkeep();
	money += in - out;
	ignite();
	trouble();
	red_days = money < 0 ? red_days + 1 : 0;
	day_closed.emit(in, out);
	if (red_days < D::BUST_DAYS || bust) return;
	bust = true;
	went_bust.emit();
}

// ---- The books

int64_t CityWorld::income() const {
	const double homes = pop * D::TAX_RES * tax[0] / D::TAX_NORMAL * mark_tax[0];
	const double shops = ducks > 0 ? 0 : jobs_com * D::TAX_COM * tax[1] / D::TAX_NORMAL * mark_tax[1];
	const double works = jobs_ind * D::TAX_IND * tax[2] / D::TAX_NORMAL * mark_tax[2];
	return rounded(homes + shops + works);
}

int64_t CityWorld::services() const { return rounded(fire_keep * D::KEEP_FIRE * fund[0] / 100 + police_keep * D::KEEP_POLICE * fund[1] / 100); }
int64_t CityWorld::interest() const { return to_int(std::ceil(debt * D::LOAN_INTEREST * (mark_bank ? 0.5 : 1.0))); }
int64_t CityWorld::upkeep() const {
	return rounded(roads * D::KEEP_ROAD + plant_keep * D::KEEP_POWER + parks * D::KEEP_PARK) + mark_keep + civic_keep + services() + interest();
}

// Three taxes, then two kinds of pay; behind them what is neither.
static int dial(std::string_view what) {
	static constexpr std::array<std::string_view, 5> DIALS = {"res", "com", "ind", "fire", "police"};
	return static_cast<int>(std::ranges::find(DIALS, what) - DIALS.begin());
}

void CityWorld::set_budget(std::string_view what, int to) {
	const int n = dial(what);
	if (n < 3) tax[n] = std::clamp(to, 0, D::TAX_MAX);
	else if (n < 5) fund[n - 3] = std::clamp(to, 0, 100);
	note_order(n, to);
	dirty_ = true;
}

int CityWorld::budget(std::string_view what) const {
	const int n = dial(what);
	return n < 3 ? tax[n] : fund[n == 3 ? 0 : 1];
}

int64_t CityWorld::credit() const { return std::max<int64_t>(0, D::loan_limit(rank) * (mark_bank ? 2 : 1) - debt); }

bool CityWorld::borrow() {
	if (!can_borrow()) return false;
	note_order(D::LOAN_STEP);
	debt += D::LOAN_STEP;
	money += D::LOAN_STEP;
	return true;
}

bool CityWorld::repay() {
	if (!can_repay()) return false;
	const int64_t part = instalment();
	note_order(-1);
	debt -= part;
	money -= part;
	return true;
}
