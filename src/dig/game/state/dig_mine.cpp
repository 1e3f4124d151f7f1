/*
 * Answers questions about the trip as it stands: light, items, room and worth of the bay, costs,
 * and the hollows nearby. They read the shared state and the world without changing them;
 * empty_bay() is the one that writes, and clears the load together with its streak.
 */
#include "src/dig/game/state/dig_mine.h"

#include <numeric>

using Dig = DigData;
using Line = DigData::Line;

// ---- The rig

double DigMine::lamp() const {
	const Dig::Twist& rules = world->twist_rules();
	// Where layer_now is negative, the first stratum's figure serves.
	double dark = Dig::STRATA[std::max(0, layer_now)].dark;
	if (row() >= rules.dark_row) dark = std::min(dark, rules.dark);
	return Dig::LAMP[tier(Line::LAMP)] * dark * (1 - lamp_dim);
}

bool DigMine::can_use(Item item) const {
	if (items[item] <= 0 || state != DRIVE || !underground()) return false;
	return item == PATCH ? hull < max_hull() : item == FUEL_CAN ? fuel < tank() : true;
}

Vec2 DigMine::hover_stick() const {
	const double push = Dig::THRUST[tier(Line::ENGINE)] * (under_water ? Dig::WATER_THRUST : 1);
	// The share of thrust that bears the weight, corrected by the present speed so that sinking
	// asks for more and rising for less.
	const double want = clamped((GRAVITY * (under_water ? 0.55 : 1) + vel.y * 6.0) / push, 0, 1);
	// Turns drive()'s thrust formula round, so the two must change together. For an engine push of
	// 32, at rest in air, want is 16 / 32 = 0.5 and the stick about -0.52, which drive() reads as
	// 0.5 again.
	return want <= 0 ? Vec2(0) : Vec2(0, -(THRUST_AT + want * (1 - THRUST_AT) / 1.6));
}

// Whether it is so of any tile that the rig's box would cover there.
static bool any_covered(const Vec2& at, auto&& so) {
	constexpr double HALF_W = DigFigures::RIG_W / 2, HALF_H = DigFigures::RIG_H / 2;
	// The hair taken off the right and the bottom keeps an edge that lies exactly on a tile border
	// from counting the next tile.
	const int left = DigTrip::tile(at.x - HALF_W), right = DigTrip::tile(at.x + HALF_W - 0.0001);
	const int top = DigTrip::tile(at.y - HALF_H), bottom = DigTrip::tile(at.y + HALF_H - 0.0001);
	for (int r = top; r <= bottom; ++r)
		for (int c = left; c <= right; ++c)
			if (so(c, r)) return true;
	return false;
}

bool DigMine::box_hits(const Vec2& at) const {
	return any_covered(at, [this](int c, int r) { return r < CEILING || world->solid(c, r); });
}

bool DigMine::in_lava(const Vec2& at) const {
	return any_covered(at, [this](int c, int r) { return world->kind_at(c, r) == Dig::LAVA; });
}

// ---- Its bay

bool DigMine::has_room(int find) const {
	// Minerals that ride free fit into a full bay; anything else needs a free place.
	return (Dig::is_mineral(find) && rides_free(Dig::base_find(find))) || cargo_count < capacity();
}

int64_t DigMine::cargo_value() const {
	int64_t sum = cargo_streak;
	// A flawless piece is already in the plain count, so it adds one less than its multiplier: 3
	// pieces with 1 flawless, at a multiplier of 4, count as 6.
	for (int m = 1; m < int(cargo.size()); ++m)
		if (cargo[m]) sum += world->sale_value(m) * (cargo[m] + cargo_flawless[m] * (Dig::FLAWLESS_MULT - 1));
	return sum;
}

int64_t DigMine::finds_aboard() const { return std::accumulate(cargo.begin(), cargo.end(), int64_t{cargo_geodes}); }

void DigMine::empty_bay() {
	cargo.fill(0);
	cargo_flawless.fill(0);
	cargo_geodes = cargo_count = streak = 0;
	cargo_bonus = cargo_streak = streak_paid = 0;
	streak_left = 0;
}

// ---- The yard from here

bool DigMine::at_store() const {
	return pos.y > STORE_HIGH && pos.y < -0.25 && std::abs(pos.x - Dig::SHOP_COL) <= STORE_REACH;
}

int64_t DigMine::tow_cost() const {
	if (!underground() || leased || (has_mark(OLD_HAND) && depth_m() <= Dig::OLD_HAND_M)) return 0;
	// Never more than the money there is, so a tow can't leave a debt.
	return std::min(money, Dig::TOW_BASE + rounded(Dig::TOW_PER_M * depth_m()));
}

std::vector<int> DigMine::claim_offers() const {
	std::vector<int> offers(Dig::TWISTS.size());
	std::iota(offers.begin(), offers.end(), 0);
	// Seeded by the world and the claim alone, so asking again gives the same offers in the same
	// order.
	Random(static_cast<uint64_t>(world->seed_value) * 7919 + int64_t{claim} * 104729 + 3).shuffle(offers);
	offers.resize(Dig::CLAIM_OFFERS);
	return offers;
}

bool DigMine::washed_up() const {
	const bool broke = money == 0 && handouts_left() == 0 && fuel < fuel_floor() - 0.01;
	const bool empty = std::ranges::all_of(cargo, [](int pieces) { return pieces == 0; }) && cargo_count == 0;
	return broke && empty && geodes == 0 && !underground() && !plug_out;  // the next claim begins with new favours
}

// ---- Hollows

int DigMine::hollow_at(int c, int r) const {
	const int i = world->hollow_at(c, r);
	// A hollow whose roof state is HOLLOW_NONE counts as no hollow at all.
	return i >= 0 && roofs[i].state != HOLLOW_NONE ? i : -1;
}

bool DigMine::hollow_hidden(int c, int r) const {
	const int i = hollow_at(c, r);
	return i >= 0 && roofs[i].state == HOLLOW_SEALED;
}

double DigMine::hollow_clock(int i) const {
	if (i < 0 || i >= int(roofs.size())) return -1;
	// Seconds left under an open roof, 0 once it is down, and -1 where no clock runs.
	return roofs[i].state == HOLLOW_OPEN ? std::max(0.0f, roofs[i].left) : roofs[i].state == HOLLOW_DOWN ? 0 : -1;
}

double DigMine::roof_time(int i) const { return Dig::HOLLOW_ROOF[world->layer_at(world->hollows[i].x, world->hollows[i].y)]; }

double DigMine::hollow_hum() const {
	if (!underground()) return 0;
	// Starts at the full range, so with no sealed hollow nearer the hum comes out as 0.
	double nearest = Dig::HOLLOW_HUM;
	for (size_t i = 0; i < roofs.size(); ++i) {
		if (roofs[i].state != HOLLOW_SEALED) continue;
		const DigGround::Hollow& hollow = world->hollows[i];
		// Distance to the hollow's box widened by a tile on each side; within that it is 0 and the
		// hum is full. At half the range the hum is 0.5.
		const double dx = std::max({hollow.x - 1.0 - pos.x, pos.x - (hollow.x + hollow.w + 1.0), 0.0});
		const double dy = std::max({hollow.y - 1.0 - pos.y, pos.y - (hollow.y + hollow.h + 1.0), 0.0});
		nearest = std::min(nearest, std::sqrt(dx * dx + dy * dy));
	}
	return clamped(1 - nearest / Dig::HOLLOW_HUM, 0, 1);
}
