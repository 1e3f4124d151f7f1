#pragma once

#include "src/pusher/looks/outline.h"

// The walls around the tray and the gutters, for what is drawn there. The physics has none: whatever flies far from the bed
// goes on through the cabinet, and would be seen doing so.
class Trough {
public:
	static constexpr double TRAY_BACK_Z = 5.48;  // the wall below the bed

	// Where a body of the table is drawn: where it is, until it meets a wall. From there it comes back.
	static Transform seen(const Coin& coin, double bed_half_width);
	// Moved so far that all of it lies between the tray's walls.
	static Vec3 in_tray(const Outline& outline, const Transform& at);
	static bool fits_tray(const Outline& outline, const Basis& turn);
	// Of a prize that lies there: turned on the spot so that it fits, as little as it takes from how it came. What is too
	// long for that leans on the wall below the bed.
	static Basis along_tray(const Outline& outline, const Basis& lying, const Basis& from);
};
