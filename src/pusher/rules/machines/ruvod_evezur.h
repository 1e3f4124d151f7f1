#pragma once

#include "src/pusher/rules/machines/machine_layout.h"

// The first machine: one bed, one pusher whose top is the shelf.
class RuvodEvezur : public MachineLayout {
public:
	static constexpr double FRESH_FRONT = 0.35;
	static constexpr double FRESH_KEEP_BACK = 0.3;
	static constexpr double FRESH_KEEP_FRONT = 0.8;
	static constexpr int FRESH_BACK_STACKS = 18;
	static constexpr double FRESH_BACK_Z = 0.52;
	static constexpr int FRESH_BACK_HIGH = 3;
	static constexpr double FRESH_FRONT_Z = 1.4;
	static constexpr int FRESH_FRONT_HIGH = 4;

	RuvodEvezur();
	void build(Table& table) override;
	void lay_fresh(Table& table) override;
	void seed_bed(Table& table, int count) override;
	void seed_shelf(Table& table, int count) override;

	// Bed, pusher, scraper and glass walls, for a machine of the same make with looks of its own.
	struct Looks {
		Id bed = "bed", pusher = "pusher", scraper = "scraper", glass = "glass";
	};
	static void build_parts(Table& table, double travel, double period, double wall_end_z, const Looks& looks);

	// A pile on the bed and two rows of stacks on the shelf, `back` of the shelf's coins behind.
	static void lay_pile(Table& table, int bed, int shelf, int back, int back_high, int front_high,
	                     double keep_front = FRESH_KEEP_FRONT);
};
