#pragma once

#include "src/pusher/looks/table_look.h"

// The cabinets to the left and right of the played machine: the other machines, dimmed and simpler, so
// that the room reads as an arcade. One that can't be drawn is stood in for by a claw crane or an
// alley roller. A machine's own part (MachineLook::build_neighbour) stands on the cabinet's body, from
// DECK up, within HALF to both sides, between BACK and FRONT; all its surfaces carry "dim" DIM.
class Neighbours {
public:
	static constexpr double SPACING = TableLook::OUTER * 2 + 0.7;  // from middle to middle
	static constexpr double DIM = 0.5;
	static constexpr double DECK = TableLook::SHOULDER_Y;
	static constexpr double FLOOR = TableLook::FLOOR_Y;
	static constexpr double HALF = TableLook::OUTER;
	static constexpr double BACK = -5.6;
	static constexpr double FRONT = TableLook::FACE_Z;

	static void build(Spatial& room);

	static MaterialRef bed(Id group, const Palette& colors, double half_width, double front_z, double wall_end);
	// Bed, pusher and rails of the first machine's make.
	static void build_stage(Kit& kit, Id group, const Palette& colors);
	// The city on its back wall.
	static void add_print(Spatial& root, Id group, const Palette& colors, const Vec2& size, const Vec3& at);
	// Coins that lie about, `high` of them on each other at most.
	struct Heap {
		int coins;
		double from_z, to_z, y;
		int high = 3;
	};
	// `half`: how far from the middle they may lie.
	static void add_coins(Spatial& root, double half, const std::vector<Heap>& heaps, uint64_t seed);
	// On the shelf and the bed of the first machine's make.
	static std::vector<Heap> one_stage(int on_shelf, int on_bed) {
		return {{on_shelf, -3.5, -1.9, DECK + 0.95}, {on_bed, -1.2, FRONT - 1.2, DECK + 0.17}};
	}
};
