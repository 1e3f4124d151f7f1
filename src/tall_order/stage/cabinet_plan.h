#pragma once

#include "src/tall_order/rules/tall_order_game.h"

// Where the parts of the stacking cabinet stand, and in which colours. The well follows from the game's blocks.
namespace CabinetPlan {

using Game = TallOrderGame;

inline constexpr double HALF = Game::WELL / 2, PILLAR = 0.95, OUTER = HALF + PILLAR;  // of the well, a column, everything
inline constexpr double BACK = -1.8, FRONT = 0.78;
inline constexpr double TOP_Y = Game::TOP * Game::ROW_H, MINOR_Y = Game::MINOR * Game::ROW_H;  // upper edges of these rows
inline constexpr double RAIL_Y = TOP_Y + 0.3, RAIL_H = 0.3;
inline constexpr double WIN_Y0 = RAIL_Y + RAIL_H, WIN_Y1 = WIN_Y0 + 1.55;  // the prize window
inline constexpr double INNER_BACK = -(Game::DEPTH / 2 + 0.13), WIN_BACK = INNER_BACK - 0.035;
inline constexpr double MARQUEE_Y = WIN_Y1 + 0.3, MARQUEE_H = 1.45, MARQUEE_LEAN = 7;
inline constexpr double DECK_Y = -0.62, DECK_SLOPE = 16, DECK_DEPTH = 1.25, FLOOR_Y = -4.2;
inline constexpr double GLASS_Z = FRONT - 0.06;

// The way of the prize, down the right-hand column.
inline constexpr double CHUTE_LEFT = HALF + 0.1, CHUTE_RIGHT = HALF + 0.68, CHUTE_Z = 0.38;
inline constexpr double CHUTE_X = (CHUTE_LEFT + CHUTE_RIGHT) / 2, CHUTE_W = CHUTE_RIGHT - CHUTE_LEFT;
inline constexpr double DOOR_LOW = DECK_Y + 0.04, DOOR_HIGH = DECK_Y + 0.86;
inline constexpr double CHUTE_LOW = DOOR_HIGH + 0.16, CHUTE_HIGH = TOP_Y;

inline constexpr Color BODY{0.17, 0.07, 0.38}, BODY_DARK{0.05, 0.03, 0.13}, CREAM{1.0, 0.93, 0.8}, GOLD{1.0, 0.76, 0.26},
	PINK{1.0, 0.3, 0.68}, CYAN{0.25, 0.9, 1.0}, CHROME{0.84, 0.86, 0.9};

inline const Id GROUP = "tall_order";  // whose boxes and tubes the cabinet's surfaces know

// The sign leans toward the player, the deck slopes down to them.
inline Transform sign_frame() { return {turned(Vec3(radians(MARQUEE_LEAN), 0, 0)), Vec3(0, MARQUEE_Y, FRONT + 0.05)}; }
inline Transform deck_frame() { return {turned(Vec3(radians(DECK_SLOPE), 0, 0)), Vec3(0, DECK_Y, FRONT)}; }

}  // namespace CabinetPlan
