/*
 * Finds the way from the rig to the pump and prices it in fuel. way_home runs a breadth-first
 * search from the rig's tile through empty and water tiles, stopping at row 0; if that can't be
 * reached it returns the way to the highest tile found and sets home_blocked. ways_out reads that
 * flag, so way_home must run first.
 */
#include "src/dig/game/dig_game.h"

// The shortest way up through air and water, and what it costs.

namespace {
const Vec2 PUMP(DigData::SHOP_COL, DigGame::SURFACE);
}

std::vector<Vec2> DigGame::way_home() {
	constexpr int C = DigWorld::C, R = DigWorld::R;
	home_blocked = false;
	if (!underground()) return {pos, PUMP};
	if (home_mark_.empty())
		for (std::vector<int>* list : {&home_mark_, &home_from_, &home_queue_}) list->resize(C * R);
	// A fresh number marks this search's tiles, so the old marks needn't be cleared.
	++home_search_;
	const int start = DigWorld::index(std::clamp(col(), 0, C - 1), std::clamp(row(), 0, R - 1));
	home_mark_[start] = home_search_;
	home_queue_[0] = start;
	int best = start, count = 1;
	for (int i = 0; i < count; ++i) {
		const int at = home_queue_[i], c = at % C, r = at / C;
		// Strictly higher only, so among tiles of one row the first reached, and thus nearest,
		// wins.
		if (r < best / C) best = at;
		if (r == 0) break;
		for (auto [dc, dr] : {std::pair{0, -1}, {-1, 0}, {1, 0}, {0, 1}}) {
			const int kind = world->kind_at(c + dc, r + dr);
			if (!DigWorld::inside(c + dc, r + dr) || (kind != DigData::EMPTY && kind != DigData::WATER)) continue;
			const int next = DigWorld::index(c + dc, r + dr);
			if (home_mark_[next] == home_search_) continue;
			home_mark_[next] = home_search_;
			home_from_[next] = at;
			home_queue_[count++] = next;
		}
	}
	home_blocked = best / C > 0;

	std::vector<Vec2> way;
	// An index is row * C + column: with C at 40, 85 is column 5, row 2.
	for (int at = best; at != start; at = home_from_[at]) way.emplace_back(at % C + 0.5, at / C + 0.5);
	way.push_back(pos);
	std::ranges::reverse(way);
	if (!home_blocked) {
		way.emplace_back(way.back().x, SURFACE);
		way.push_back(PUMP);
	}
	return way;
}

double DigGame::fuel_home(const std::vector<Vec2>& way) const {
	const int engine = tier(DigData::Line::ENGINE);
	double litres = 0;
	auto leg = [&](const Vec2& from, const Vec2& to) {
		// Going down is free; only climbing and sideways travel burn fuel.
		if (to.y < from.y) litres += (from.y - to.y) / DigData::RISE[engine] * (BURN_THRUST + BURN_IDLE);
		litres += std::abs(to.x - from.x) / DigData::DRIVE[engine] * (BURN_DRIVE + BURN_IDLE);
	};
	for (size_t i = 1; i < way.size(); ++i) leg(way[i - 1], way[i]);
	// A way that stops short is priced as if the rest led straight up and then across.
	if (!way.empty() && way.back() != PUMP) {
		const Vec2 up(way.back().x, SURFACE);
		leg(way.back(), up);
		leg(up, PUMP);
	}
	return litres * HOME_SLACK;
}

std::vector<std::string_view> DigGame::ways_out() const {
	if (!home_blocked) return {};
	std::vector<std::string_view> ways;
	for (Item item : {BALLOON, CHARGE, DYNAMITE})
		if (items[item]) ways.push_back(DigData::ITEMS[item].id);
	ways.push_back("tow");
	return ways;
}
