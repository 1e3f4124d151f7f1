/*
 * Finds the shortest open way from the rig toward the store and estimates its fuel. find() must
 * run first: it rebuilds the path and the blocked flag that fuel() and ways_out() read, and calls
 * climb() for a breadth-first search when the rig is underground.
 */
#include "src/dig/game/rig/dig_way_home.h"

using Dig = DigData;

static const Vec2 PUMP(Dig::SHOP_COL, DigFigures::SURFACE);

const std::vector<Vec2>& DigWayHome::find() {
	way_ = {mine_.pos};
	blocked_ = false;
	if (mine_.underground()) climb();
	if (!blocked_) way_.push_back(PUMP);
	return way_;
}

// From tile to tile, each counted by its index.
void DigWayHome::climb() {
	constexpr int C = DigWorld::C, R = DigWorld::R;
	for (std::vector<int>* list : {&mark_, &from_, &queue_}) list->resize(C * R);
	// Each search has its own number, so marks left by earlier ones don't count and the lists
	// needn't be cleared.
	++search_;
	const int start = DigWorld::index(std::clamp(mine_.col(), 0, C - 1), std::clamp(mine_.row(), 0, R - 1));
	mark_[start] = search_;
	queue_[0] = start;
	int best = start, count = 1;
	for (int i = 0; i < count; ++i) {
		const int at = queue_[i], c = at % C, r = at / C;
		// Tiles come in order of distance, so the first one met in the highest row is also the
		// nearest there.
		if (r < best / C) best = at;
		if (r == 0) break;
		for (auto [dc, dr] : {std::pair{0, -1}, {-1, 0}, {1, 0}, {0, 1}}) {
			const int kind = mine_.world->kind_at(c + dc, r + dr);
			if (!DigWorld::inside(c + dc, r + dr) || (kind != Dig::EMPTY && kind != Dig::WATER)) continue;
			const int next = DigWorld::index(c + dc, r + dr);
			if (mark_[next] == search_) continue;
			mark_[next] = search_;
			from_[next] = at;
			queue_[count++] = next;
		}
	}
	blocked_ = best / C > 0;
	for (int at = best; at != start; at = from_[at]) way_.emplace_back(at % C + 0.5, at / C + 0.5);
	// The steps were gathered from the far end; the first entry is the rig's own place and stays
	// in front.
	std::reverse(way_.begin() + 1, way_.end());
	if (!blocked_) way_.emplace_back(way_.back().x, DigFigures::SURFACE);
}

double DigWayHome::fuel() const {
	const int engine = mine_.tier(Dig::Line::ENGINE);
	double litres = 0;
	auto leg = [&](const Vec2& from, const Vec2& to) {
		// Only climbing burns for height; a way down adds nothing here.
		if (to.y < from.y) litres += (from.y - to.y) / Dig::RISE[engine] * (DigFigures::BURN_THRUST + DigFigures::BURN_IDLE);
		litres += std::abs(to.x - from.x) / Dig::DRIVE[engine] * (DigFigures::BURN_DRIVE + DigFigures::BURN_IDLE);
	};
	for (size_t i = 1; i < way_.size(); ++i) leg(way_[i - 1], way_[i]);
	if (blocked_) {
		// Walled off, the rest is reckoned as if the rock above were open: straight up, then
		// across.
		const Vec2 up(way_.back().x, DigFigures::SURFACE);
		leg(way_.back(), up);
		leg(up, PUMP);
	}
	return litres * DigFigures::HOME_SLACK;
}

std::vector<std::string_view> DigWayHome::ways_out() const {
	if (!blocked_) return {};
	std::vector<std::string_view> ways;
	for (auto item : {DigRecord::BALLOON, DigRecord::CHARGE, DigRecord::DYNAMITE})
		if (mine_.items[item]) ways.push_back(Dig::ITEMS[item].id);
	ways.push_back("tow");
	return ways;
}
