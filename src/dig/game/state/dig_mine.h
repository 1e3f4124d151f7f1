#pragma once

#include "engine/base/random.h"
#include "engine/tree/node.h"
#include "src/dig/game/state/dig_news.h"
#include "src/dig/world/dig_world.h"

// The rig in its claim: all that there is to know of a game, and to hear of it. It does nothing by itself. Who shows or
// sounds the dig needs no more than this, and the pieces of the rules (dig_game.h) all work on it.
class DigMine : public Node, public DigFigures, public DigRecord, public DigTrip, public DigNews {
public:
	using DigRecord::marks;  // nodes have other ones

	std::unique_ptr<DigWorld> world;
	Random rng;
	Vec2 stick{0, 0};     // -1 to 1, down is positive
	bool padded = false;  // somebody has pressed an arrow: from now on the rig moves by whole tiles
	Vec2 prev_pos{0, 0};  // a tick ago
	Vec2 stood{0, 0};     // where the rig counts as standing while a dig may still run back

	int64_t lost_count = 0, lost_value = 0;  // by the last wreck and tow
	Wreck wreck_cause = Wreck::HULL;
	int64_t last_sale = 0, last_sale_count = 0;
	int64_t rush_paid = 0;  // on this trip

	// A row of a table, by weight.
	template <class Table>
	const auto& draw(const Table& table, auto&& weight) {
		int64_t total = 0;
		for (const auto& row : table) total += weight(row);
		int64_t roll = rng.whole(0, total - 1);
		return *std::ranges::find_if(table, [&](const auto& row) { return (roll -= weight(row)) < 0; });
	}

	// ---- The rig

	double lamp() const;
	bool can_dig(int c, int r) const { return world->solid(c, r) && world->need_at(c, r) <= tier(DigData::Line::DRILL); }
	bool can_use(Item item) const;
	Vec2 hover_stick() const;  // holds the rig's height

	bool box_hits(const Vec2& at) const;  // the rig's box, if it were there
	bool stands() const { return box_hits(pos + Vec2(0, 0.03)); }
	bool in_lava(const Vec2& at) const;  // the same
	bool in_lava() const { return in_lava(pos); }

	// ---- Its bay

	bool has_room(int find) const;
	int64_t cargo_value() const;
	int64_t finds_aboard() const;  // what rides free is one as well
	void empty_bay();

	// ---- The yard from here

	bool at_store() const;
	bool on_grass() const { return state == DRIVE && !underground() && (on_trip || cargo_count > 0); }
	int64_t tow_cost() const;
	bool can_ride_to_beacon() const { return state == TOPSIDE && gadgets[DOCK] && DigWorld::inside(beacon.x, beacon.y); }
	bool can_new_claim() const { return plug_out && state == TOPSIDE; }
	std::vector<int> claim_offers() const;  // three twists, the same however often one asks
	bool washed_up() const;                 // nothing is left to go on with

	// ---- Hollows, by their number in the world

	int hollow_at(int c, int r) const;
	bool hollow_hidden(int c, int r) const;  // it looks like any rock
	double hollow_clock(int i) const;        // seconds; 0 once it is down, -1 for others
	double roof_time(int i) const;           // seconds that it holds in all
	double hollow_hum() const;               // 0 to 1: how near a sealed one is

protected:
	explicit DigMine(std::string name) : Node(std::move(name)) {}
};
