#include "src/pusher/rules/machines/machine_layout.h"

namespace {

constexpr double SIDE_GAP = 0.16;  // kept free between the outer coins and the glass, both sides together
constexpr double FIRST_LAYER_KEEP = 0.95;

double loose_layer(double floor_y, int layer) { return floor_y + Coin::THICKNESS * (0.5 + layer) + 0.03 * (layer + 1); }

int stacks_across(double half) { return static_cast<int>((2 * half - SIDE_GAP) / MachineLayout::STACK_PITCH); }

}  // namespace

void MachineLayout::lay_fresh(Table& table) {
	seed_bed(table, bed_coins);
	seed_shelf(table, shelf_coins);
}

void MachineLayout::close_above(Table& table, double pane_top, double back_z) const {
	constexpr double FRICTION = 0.15;
	for (int side : {-1, 1})
		table.add_glass("AboveGlass", Vec2(Table::WALL_THICKNESS, HIGHEST - pane_top), side * (bed_half_width + Table::WALL_THICKNESS / 2),
		                (HIGHEST + pane_top) / 2, back_z, wall_end_z, "", FRICTION);
}

void MachineLayout::lay_coin(Table& table, const Vec3& at, double turn, bool upside_down) {
	auto coin = Coin::create();
	Basis facing = turned(Vec3(0, turn, 0));
	if (upside_down) facing = facing * turned(Vec3(PI, 0, 0));
	coin->set_transform({facing, at});
	table.add_coin(std::move(coin));
}

int MachineLayout::stand_stacks(Table& table, int count, double top_y, double half, double z, int high, bool between) {
	int across = stacks_across(half) - (between ? 1 : 0), placed = 0;
	for (int layer = 0; layer < high; ++layer) {
		double y = top_y + Coin::THICKNESS * (0.5 + layer) + 0.01 * (layer + 1);
		for (int i = 0; i < across; ++i) {
			if (placed >= count) return placed;
			double x = (i - (across - 1) / 2.0) * STACK_PITCH + table.rng.real(-0.02, 0.02);
			double along = z + table.rng.real(-0.01, 0.01);
			lay_coin(table, Vec3(x, y, along), table.rng.real(0, TAU));
			++placed;
		}
	}
	return placed;
}

int MachineLayout::lay_rows(Table& table, int count, double floor_y, double half, double z0, double z_last, int layers, double keep,
                            double keep_front) {
	int rows = std::max(1, static_cast<int>((z_last - z0) / ROW_PITCH) + 1);
	double pitch = rows > 1 ? (z_last - z0) / (rows - 1) : 0;
	int across = stacks_across(half);
	// Rows shift by half a coin where there is room for it; otherwise every other one is shorter.
	bool shifted = (across - 1) * STACK_PITCH + 1.5 <= 2 * half - SIDE_GAP;
	if (keep_front < 0) keep_front = keep;
	int placed = 0;
	for (int layer = 0; layer < layers; ++layer) {
		double y = loose_layer(floor_y, layer);
		for (int row = 0; row < rows; ++row) {
			bool odd = row % 2 == 1;
			int coins = shifted || !odd ? across : across - 1;
			double shift = shifted ? (odd ? 0.25 : -0.25) : 0;
			double kept = layer == 0 ? FIRST_LAYER_KEEP : lerp(keep, keep_front, double(row) / std::max(rows - 1, 1));
			for (int i = 0; i < coins; ++i) {
				if (placed >= count) return placed;
				if (table.rng.real() >= kept) continue;
				double x = (i - (coins - 1) / 2.0) * STACK_PITCH + shift + table.rng.real(-0.03, 0.03);
				double z = z0 + pitch * row + table.rng.real(-0.03, 0.03);
				double turn = table.rng.real(0, TAU);
				lay_coin(table, Vec3(x, y, z), turn, table.rng.real() < 0.5);
				++placed;
			}
		}
	}
	return placed;
}

int CoinGrid::lay_row(Table& table, int count, double y, double z, bool shifted, double keep, bool flips) const {
	int placed = 0;
	for (double x = -half + left + (shifted ? 0.5 : 0); x < half - right && placed < count; x += MachineLayout::STACK_PITCH) {
		if (table.rng.real() >= keep) continue;
		double at_x = x + table.rng.real(-0.03, 0.03), at_z = z + table.rng.real(-0.03, 0.03);
		double turn = table.rng.real(0, TAU);
		MachineLayout::lay_coin(table, Vec3(at_x, y, at_z), turn, flips && table.rng.real() < 0.5);
		++placed;
	}
	return placed;
}

int CoinGrid::lay_bed(Table& table, int count, double floor_y, double z0, double z_end) const {
	int placed = 0;
	for (int layer = 0; layer < 6; ++layer) {
		int row = 0;
		for (double z = z0; z < z_end; z += 0.91, ++row)
			placed += lay_row(table, count - placed, loose_layer(floor_y, layer), z, row % 2 == 1, layer == 0 ? FIRST_LAYER_KEEP : 0.55, true);
	}
	return placed;
}

int CoinGrid::lay_shelf(Table& table, int count, double top_y, double back_z, double front_z) const {
	int placed = 0;
	for (int layer = 0; layer < 4; ++layer)
		for (int row = 0; row < 2; ++row)
			placed += lay_row(table, count - placed, loose_layer(top_y, layer), row == 0 ? back_z : front_z, (row + layer) % 2 == 1,
			                  layer < 2 ? FIRST_LAYER_KEEP : 0.6, false);
	return placed;
}
