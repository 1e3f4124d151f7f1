#pragma once

#include "engine/base/value.h"
#include "src/pusher/rules/house_rules.h"
#include "src/pusher/rules/table.h"

#include <limits>

// The geometry of one coin pusher machine: its numbers, the parts it builds on a table, and its
// starting pile. Table, run and looks read it instead of fixed numbers, so that one table serves
// every machine. Doesn't change after it is made.
class MachineLayout {
public:
	static constexpr double STACK_PITCH = 1.03;  // between coin stacks, across
	static constexpr double ROW_PITCH = 0.9;     // wanted between coin rows, along

	virtual ~MachineLayout() = default;

	Id id;
	std::string title, blurb;
	std::string board_id;  // under which the companion service knows the machine

	double bed_half_width = Table::BED_HALF_WIDTH;
	double front_z = Table::BED_FRONT_Z;
	double fall_y = -0.35;                      // below it a coin has left the table
	double play_from_z = Table::SCRAPER_FRONT_Z;  // behind it coins don't count as moving
	double drop_height = Table::DROP_HEIGHT;
	double ceiling = HIGHEST;                   // nothing begins above it
	double drop_z = Table::DROP_Z;
	double drop_half_width = Table::DROP_HALF_WIDTH;
	double wall_end_z = Table::WALL_END_Z;
	double pusher_travel = Table::PUSHER_TRAVEL;
	double pusher_period = Table::PUSHER_PERIOD;
	int max_coins = Table::MAX_COINS;
	double max_prize_size = std::numeric_limits<double>::infinity();

	// How far upgrades can take the machine.
	double glass_reach = 2.0;
	double stroke_reach = 2.5;
	double aim_half_width = 2.2;
	double widen_reach = 0.8;

	int bed_coins = 110, shelf_coins = 34;
	bool wants_contacts = false;
	std::vector<Id> house_rules = HouseRules::ALL;
	double guide_from_y = Table::PUSHER_HEIGHT + 0.1, guide_to_y = 4.1;  // of the line that shows the aim
	Vec3 confetti_at{0, 5.6, -3.8};
	std::vector<std::string> bed_parts = {"Bed"};  // names of bodies that a sticky floor covers

	virtual void build(Table& table) { (void)table; }
	virtual void lay_fresh(Table& table);
	virtual void seed_bed(Table& table, int count) { (void)table, (void)count; }
	virtual void seed_shelf(Table& table, int count) { (void)table, (void)count; }
	virtual void tick(Table& table) { (void)table; }
	virtual double prize_drop_x(double x) const { return x; }
	virtual Map spot_state(const Table& table, const Table::SpotIndex& index) const { return (void)table, (void)index, Map(); }
	virtual void restore_spot(Table& table, const Map& record, const std::vector<Ref<Coin>>& coins) {
		(void)table, (void)record, (void)coins;
	}
	// Whether its part of a record of so many coins can be taken back.
	virtual bool readable(const Map& record, size_t coins) const { return (void)record, (void)coins, true; }
	virtual void contact(Table& table, Coin& coin, Body& body) { (void)table, (void)coin, (void)body; }

	// Side walls that nobody sees above the glass: a heap may grow higher than the panes, but never over them.
	void close_above(Table& table, double pane_top, double back_z) const;

	// Upright stacks in one row across, filled layer by layer; a row `between` stands in the gaps
	// of a full one. Answers how many coins it placed, as `lay_rows` does.
	static int stand_stacks(Table& table, int count, double top_y, double half, double z, int high, bool between = false);
	// Flat coins in staggered rows; upper layers thin out from `keep` at the back to `keep_front`.
	static int lay_rows(Table& table, int count, double floor_y, double half, double z0, double z_last, int layers, double keep,
	                    double keep_front = -1);
	// A gold coin at rest, turned about the vertical.
	static void lay_coin(Table& table, const Vec3& at, double turn, bool upside_down = false);

protected:
	static constexpr double HIGHEST = 9.0;  // no heap grows up to here
};

// Coins spread over a plain grid between two walls, for tables that start without a pile.
struct CoinGrid {
	double half;         // of the room between the walls
	double left, right;  // kept free beside them

	// Up to six layers of rows from z0 to before z_end; answers how many coins it placed.
	int lay_bed(Table& table, int count, double floor_y, double z0, double z_end) const;
	// Four layers of two rows, never upside down.
	int lay_shelf(Table& table, int count, double top_y, double back_z, double front_z) const;

private:
	int lay_row(Table& table, int count, double y, double z, bool shifted, double keep, bool flips) const;
};
