#pragma once

#include "src/dig/rules/dig_data.h"

// The tiles of one claim, a byte of each sort for every tile, row by row. (c, r) may be anywhere: the air above the
// surface is EMPTY, and all else around the grid is FLOOR.
struct DigGround {
	// A sealed pocket of air in a shell of ore.
	struct Hollow {
		struct Tile {
			Vec2i at;
			uint8_t kind, find;
		};
		int x, y, w, h;          // its air
		std::vector<Tile> ring;  // air and shell as they were carved, row by row
	};

	std::vector<uint8_t> kind, layer, find;
	std::vector<uint8_t> hollow_of;  // the hollow's number + 1 on its air and shell, 0 elsewhere
	std::vector<Hollow> hollows;

	static constexpr int index(int c, int r) { return r * DigData::COLS + c; }
	static constexpr bool inside(int c, int r) { return c >= 0 && c < DigData::COLS && r >= 0 && r < DigData::ROWS; }
	// The air over the plug.
	static constexpr bool in_chamber(int c, int r) { return c >= 13 && c <= 17 && r >= DigData::FLOOR_ROW - 4 && r < DigData::FLOOR_ROW - 1; }
	static constexpr bool is_fluid(int k) { return k == DigData::WATER || k == DigData::LAVA; }
	static constexpr bool holds_ore(int k) {
		return k == DigData::ROCK || k == DigData::GRANITE || k == DigData::CRYSTAL || k == DigData::BONE;
	}

	int kind_at(int c, int r) const {
		if (inside(c, r)) return kind[index(c, r)];
		return r < 0 && c >= 0 && c < DigData::COLS ? DigData::EMPTY : DigData::FLOOR;
	}
	int find_at(int c, int r) const { return inside(c, r) ? find[index(c, r)] : 0; }
	int layer_at(int c, int r) const {
		return r < 0 ? 0 : layer[index(std::clamp(c, 0, DigData::COLS - 1), std::min(r, DigData::ROWS - 1))];
	}
	bool solid(int c, int r) const {
		const int k = kind_at(c, r);
		return k != DigData::EMPTY && !is_fluid(k);
	}
};
