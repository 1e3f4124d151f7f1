#pragma once

#include "src/look/table_look.h"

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

	// A lit panel.
	static void add_lit(Node& parent, const Vec3& size, const Vec3& at, const Color& color, double energy);
	// Coins lying about on a deck like the first machine's: some on the shelf, the rest on the bed.
	static void add_coins(Spatial& root, Id group, int count, int on_shelf, uint64_t seed);
};
