#include "src/pusher/rules/machines/ruvod_evezur.h"

namespace {

using T = Table;
// Its grid starts at x -2.92 and ends before 2.95.
constexpr CoinGrid GRID{.half = T::BED_HALF_WIDTH, .left = 0.58, .right = 0.55};

}  // namespace

RuvodEvezur::RuvodEvezur() {
	id = "pusher";
	title = "Virazarev Ruvod Evezur";
	blurb = "One shelf, one pusher, a lot of hope. The one that started all this.";
	board_id = "municipal";
}

void RuvodEvezur::build(Table& table) {
	build_parts(table, pusher_travel, pusher_period, wall_end_z, {});
	close_above(table, T::WALL_HEIGHT, T::WALL_BACK_Z);
}

void RuvodEvezur::build_parts(Table& table, double travel, double period, double wall_end_z, const Looks& looks) {
	double depth = T::BED_FRONT_Z - T::BED_BACK_Z;
	table.add_box("Bed", Vec3(2 * T::BED_HALF_WIDTH, 1.0, depth), Vec3(0, -0.5, (T::BED_FRONT_Z + T::BED_BACK_Z) / 2), looks.bed, 0.3);
	table.add_pusher("Pusher", Vec3(2 * T::BED_HALF_WIDTH - 0.04, T::PUSHER_HEIGHT, T::PUSHER_DEPTH),
	                 Vec3(0, T::PUSHER_HEIGHT / 2, T::PUSHER_FRONT_MIN_Z - T::PUSHER_DEPTH / 2), travel, period, looks.pusher, 0.6);
	table.add_box("Scraper", Vec3(8.2, T::SCRAPER_HEIGHT, 1.0),
	              Vec3(0, T::PUSHER_HEIGHT + 0.03 + T::SCRAPER_HEIGHT / 2, T::SCRAPER_FRONT_Z - 0.5), looks.scraper, 0.2);
	for (int side : {-1, 1})
		table.add_glass("Glass", Vec2(T::WALL_THICKNESS, T::WALL_HEIGHT + 1.0), side * (T::BED_HALF_WIDTH + T::WALL_THICKNESS / 2),
		                (T::WALL_HEIGHT - 1.0) / 2, T::WALL_BACK_Z, wall_end_z, looks.glass, 0.15);
}

void RuvodEvezur::lay_fresh(Table& table) {
	lay_pile(table, bed_coins, shelf_coins, FRESH_BACK_STACKS, FRESH_BACK_HIGH, FRESH_FRONT_HIGH);
}

void RuvodEvezur::lay_pile(Table& table, int bed, int shelf, int back, int back_high, int front_high, double keep_front) {
	double from = T::PUSHER_FRONT_MIN_Z + T::PUSHER_TRAVEL + 0.55;
	lay_rows(table, bed, 0.0, T::BED_HALF_WIDTH, from, T::BED_FRONT_Z - FRESH_FRONT, 6, FRESH_KEEP_BACK, keep_front);
	int behind = stand_stacks(table, back, T::PUSHER_HEIGHT, T::BED_HALF_WIDTH, T::SCRAPER_FRONT_Z + FRESH_BACK_Z, back_high);
	stand_stacks(table, shelf - behind, T::PUSHER_HEIGHT, T::BED_HALF_WIDTH, T::SCRAPER_FRONT_Z + FRESH_FRONT_Z, front_high, true);
}

void RuvodEvezur::seed_bed(Table& table, int count) { GRID.lay_bed(table, count, 0.0, -0.45, 5.1); }

void RuvodEvezur::seed_shelf(Table& table, int count) { GRID.lay_shelf(table, count, T::PUSHER_HEIGHT, -4.04, -3.52); }
