#include "src/pusher/rules/machines/tower.h"

namespace {

using T = Table;
constexpr double LOW_SHARE = 0.64;        // of the bed's coins that go to the lower bed
constexpr double UP_SHELF_SHARE = 0.6;    // of the shelves' coins that go to the upper one
constexpr CoinGrid GRID{.half = TwinShelfTower::HALF, .left = 0.58, .right = 0.55};

int share_of(int count, double share) { return static_cast<int>(std::ceil(count * share)); }

}  // namespace

TwinShelfTower::TwinShelfTower() {
	id = "tower";
	title = "Vuvo Zeziz Uvove";
	blurb = "Two shelves, two pushers, never in step. A coin has to make it down both.";
	board_id = "tower";
	bed_half_width = HALF;
	play_from_z = SCRAPER_FRONT;
	drop_height = 4.6;
	drop_z = (SCRAPER_FRONT + UP_FRONT_MIN) * 0.5;
	drop_half_width = 1.9;
	aim_half_width = 1.9;
	widen_reach = 0.4;
	wall_end_z = 3.6;
	glass_reach = 1.1;
	pusher_travel = UP_TRAVEL;
	pusher_period = UP_PERIOD;
	stroke_reach = 1.0;
	bed_coins = 108;
	shelf_coins = 40;
	max_coins = 230;
	guide_from_y = UP_TOP + 0.05;
	guide_to_y = 4.65;
	bed_parts = {"Bed", "Deck"};
}

// The upper pusher is built first: it is the table's main one.
void TwinShelfTower::build(Table& table) {
	double width = 2 * HALF, blade = width - 0.04;
	table.add_box("Bed", Vec3(width, 1.0, T::BED_FRONT_Z - BACK), Vec3(0, -0.5, (T::BED_FRONT_Z + BACK) / 2), "tower_bed", FRICTION_BED);
	table.add_box("Deck", Vec3(width, DECK_TOP - DECK_BOTTOM, DECK_FRONT - BACK),
	              Vec3(0, (DECK_TOP + DECK_BOTTOM) / 2, (DECK_FRONT + BACK) / 2), "tower_deck", FRICTION_BED);
	table.add_pusher("Pusher", Vec3(blade, UP_HEIGHT, UP_DEPTH), Vec3(0, DECK_TOP + UP_HEIGHT / 2, UP_FRONT_MIN - UP_DEPTH / 2),
	                 pusher_travel, pusher_period, "tower_pusher", FRICTION_PUSHER);
	table.add_pusher("LowerPusher", Vec3(blade, LOW_HEIGHT, LOW_DEPTH), Vec3(0, LOW_HEIGHT / 2, LOW_FRONT_MIN - LOW_DEPTH / 2),
	                 LOW_TRAVEL, LOW_PERIOD, "tower_pusher", FRICTION_PUSHER, LOW_LAG);
	double scraper_bottom = UP_TOP + 0.03;
	table.add_box("Scraper", Vec3(width + 1.2, SCRAPER_TOP - scraper_bottom, SCRAPER_DEPTH),
	              Vec3(0, (SCRAPER_TOP + scraper_bottom) / 2, SCRAPER_FRONT - SCRAPER_DEPTH / 2), "tower_scraper", FRICTION_SCRAPER);
	for (int side : {-1, 1})
		table.add_glass("Glass", Vec2(T::WALL_THICKNESS, GLASS_HIGH - GLASS_LOW), side * (HALF + T::WALL_THICKNESS / 2),
		                (GLASS_HIGH + GLASS_LOW) / 2, BACK, wall_end_z, "glass", FRICTION_GLASS);
	close_above(table, GLASS_HIGH, BACK);
	table.add_box("AboveScraper", Vec3(width, HIGHEST - SCRAPER_TOP, SCRAPER_DEPTH),
	              Vec3(0, (HIGHEST + SCRAPER_TOP) / 2, SCRAPER_FRONT - SCRAPER_DEPTH / 2), "", FRICTION_SCRAPER);
}

void TwinShelfTower::lay_fresh(Table& table) {
	int low = lay_rows(table, share_of(bed_coins, LOW_SHARE), 0.0, HALF, LOW_FRONT_MIN + LOW_TRAVEL + 0.55, T::BED_FRONT_Z - FRESH_FRONT,
	                   6, FRESH_KEEP_BACK, FRESH_KEEP_FRONT);
	lay_rows(table, bed_coins - low, DECK_TOP, HALF, UP_FRONT_MIN + UP_TRAVEL + 0.55, DECK_FRONT - FRESH_FRONT, 6, 0.3, 0.8);
	int up = stand_stacks(table, FRESH_UP_BACK, UP_TOP, HALF, SCRAPER_FRONT + FRESH_UP_BACK_Z, 2);
	up += stand_stacks(table, FRESH_UP_FRONT, UP_TOP, HALF, SCRAPER_FRONT + FRESH_UP_FRONT_Z, 3, true);
	stand_stacks(table, shelf_coins - up, LOW_HEIGHT, HALF, DECK_FRONT + FRESH_LOW_Z, 4);
}

void TwinShelfTower::seed_bed(Table& table, int count) {
	int low = GRID.lay_bed(table, share_of(count, LOW_SHARE), 0.0, LOW_FRONT_MIN + LOW_TRAVEL + 0.55, T::BED_FRONT_Z - 0.4);
	GRID.lay_bed(table, count - low, DECK_TOP, UP_FRONT_MIN + UP_TRAVEL * 0.5 + 0.55, DECK_FRONT - 0.4);
}

void TwinShelfTower::seed_shelf(Table& table, int count) {
	double up_z = SCRAPER_FRONT + 0.56, low_z = DECK_FRONT + 0.56;
	int up = GRID.lay_shelf(table, share_of(count, UP_SHELF_SHARE), UP_TOP, up_z, std::min(up_z + 0.52, UP_FRONT_MIN - 0.45));
	GRID.lay_shelf(table, count - up, LOW_HEIGHT, low_z, std::min(low_z + 0.52, LOW_FRONT_MIN - 0.3));
}
