#pragma once

#include "src/claw/rules/butter_machine.h"
#include "src/looks/parts.h"

// Where the parts of the claw's cabinet stand, and in which colours. Its case is the machine's own: see ButterMachine.
namespace ButterPlan {

using Machine = ButterMachine;

inline constexpr double X = Machine::X_HALF, Z = Machine::Z_HALF, CEILING = Machine::CEILING;  // inside the glass
inline constexpr double OUT = 0.32, SIDE = X + OUT, FRONT = Z + OUT;                            // and the body around it
inline constexpr double FLOOR_Y = -3.6, DECK_Y = -0.5, ROOF_H = 0.75;
inline constexpr double MARQUEE_Y = CEILING - 0.02, MARQUEE_H = 1.55;
inline constexpr double GANTRY_Y = CEILING - 0.2;

// The chute's shaft, and the window at its foot behind which the prizes lie.
inline constexpr double CHUTE_X = Machine::CHUTE_X.y, CHUTE_Z = Machine::CHUTE_Z.x, FENCE = Machine::CHUTE_WALL;
inline constexpr double DOOR_LEFT = -X + 0.24, DOOR_RIGHT = CHUTE_X - 0.1, DOOR_LOW = -1.7, DOOR_HIGH = -0.86;
inline constexpr double DOOR_X = (DOOR_LEFT + DOOR_RIGHT) / 2;

inline constexpr Color BODY{1.0, 0.74, 0.2}, BODY_DARK{0.7, 0.4, 0.08}, CREAM{1.0, 0.94, 0.8}, TEAL{0.05, 0.42, 0.47},
	TEAL_DARK{0.02, 0.2, 0.25}, BERRY{0.95, 0.24, 0.45}, FELT{0.08, 0.3, 0.36}, LED{0.4, 1.0, 0.88};

inline const Id GROUP = "butter";  // whose boxes and tubes the cabinet's surfaces know
inline const MaterialRef& chrome() {
	static const MaterialRef made = Surface::trim(GROUP, {0.88, 0.89, 0.92}, 0.1, {{"grime", 0.15}});
	return made;
}
// For what faces the player: a plain mirror would show nothing but the dark carpet.
inline const MaterialRef& bright_chrome() {
	static const MaterialRef made = Surface::trim(GROUP, {0.88, 0.89, 0.92}, 0.1, {{"grime", 0.15}, {"energy", 0.17}});
	return made;
}
inline const MaterialRef& post() {
	static const MaterialRef made = Parts::effect("rod");
	return made;
}

// The control ledge slopes down to the player, the sign leans back.
inline Transform ledge_frame() { return {turned(Vec3(0.32, 0, 0)), Vec3(0, DECK_Y - 0.15, FRONT)}; }
inline Transform sign_frame() { return {turned(Vec3(-0.12, 0, 0)), Vec3(0, MARQUEE_Y, FRONT + 0.2)}; }

}  // namespace ButterPlan
