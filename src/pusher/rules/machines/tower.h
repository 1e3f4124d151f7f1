#pragma once

#include "src/pusher/rules/machines/machine_layout.h"

// The second machine: two stages, one above the other. Coins drop on the upper pusher, fall from
// its deck onto the lower one, and are won off the lower bed. The pushers have periods of their
// own and the lower one starts late, so that they are never in step.
class TwinShelfTower : public MachineLayout {
public:
	static constexpr double HALF = 2.8;
	static constexpr double BACK = -9.4;
	static constexpr double LOW_HEIGHT = 0.8;
	static constexpr double LOW_DEPTH = 5.0;
	static constexpr double LOW_FRONT_MIN = 0.4;
	static constexpr double LOW_TRAVEL = 1.3;
	static constexpr double LOW_PERIOD = 3.1;
	static constexpr double LOW_LAG = 0.5;  // in its own periods
	static constexpr double DECK_FRONT = -0.9;
	static constexpr double DECK_TOP = 1.5;
	static constexpr double DECK_BOTTOM = LOW_HEIGHT + 0.03;
	static constexpr double UP_HEIGHT = 0.7;
	static constexpr double UP_TOP = DECK_TOP + UP_HEIGHT;
	static constexpr double UP_DEPTH = 4.4;
	static constexpr double UP_FRONT_MIN = -4.9;
	static constexpr double UP_TRAVEL = 1.3;
	static constexpr double UP_PERIOD = 2.6;
	static constexpr double SCRAPER_FRONT = -6.4;
	static constexpr double SCRAPER_DEPTH = 1.0;
	static constexpr double SCRAPER_TOP = 5.0;
	static constexpr double GLASS_LOW = -1.0;
	static constexpr double GLASS_HIGH = 3.4;
	static constexpr double FRICTION_BED = 0.3;
	static constexpr double FRICTION_PUSHER = 0.6;
	static constexpr double FRICTION_SCRAPER = 0.2;
	static constexpr double FRICTION_GLASS = 0.15;
	static constexpr double FRESH_FRONT = 0.35;
	static constexpr double FRESH_KEEP_BACK = 0.25;
	static constexpr double FRESH_KEEP_FRONT = 0.85;
	static constexpr int FRESH_UP_BACK = 10;
	static constexpr double FRESH_UP_BACK_Z = 0.515;
	static constexpr int FRESH_UP_FRONT = 12;
	static constexpr double FRESH_UP_FRONT_Z = 1.39;
	static constexpr double FRESH_LOW_Z = 0.7;

	TwinShelfTower();
	void build(Table& table) override;
	void lay_fresh(Table& table) override;
	void seed_bed(Table& table, int count) override;
	void seed_shelf(Table& table, int count) override;
};
