#pragma once

#include "src/words/rules/words_game.h"

#include "engine/base/maths.h"

// Where everything stands in the pantry: across the shelves, up, and toward the player.
namespace PantryPlan {

inline constexpr int ROWS = WordsGame::ROWS, SLOTS = WordsGame::CAP;
inline constexpr double ROW_STEP = 3.5, BOARD = 0.2, LEFT = -5.35, RIGHT = 5.35, DEPTH = 2.2;
inline constexpr double CEILING = ROWS * ROW_STEP - BOARD, COUNTER = -3.1, WALL = -3.6;
inline double shelf_top(int row) { return ROW_STEP * (ROWS - 1 - row); }

// Where the wall is seen over the back of a board: the player's eyes are as high as the upper shelves.
inline double behind(double board) { return board - 0.071 * (13 - board); }

// The ledge that biscuits lean back on.
inline constexpr double RAIL_END = 2.68, RAIL_FRONT = 0.225, RAIL_HEIGHT = 0.26, RAIL_SUNK = 0.05;
inline Transform slot(int at) { return {turned(Vec3(radians(-13), 0, 0)), {-4.6 + 1.1 * at, 0.025, 0.38}}; }

inline constexpr double BEAST_X = 4, BEAST_Z = -0.05, BEAST_WIDTH = 2.6, BEAST_HEIGHT = 2.7;
inline const Vec3 BEAST_MIDDLE{BEAST_X, 1.35, BEAST_Z};  // above its shelf
// What hangs at a shelf's edge, below its beast.
inline const Vec3 TAG{BEAST_X, -0.22, DEPTH / 2 + 0.03};
inline const Vec2 TAG_SIZE{1.66, 0.62};

inline const Vec3 TIN{-3.75, COUNTER, 1.0}, HAND{1.3, COUNTER + 0.25, 1.55};
inline const Vec3 NEXT[] = {{-0.4, COUNTER, 1.15}, {-1.45, COUNTER, 0.85}};  // they come out of the tin and move up

inline const Id GROUP = "words";  // whose boxes the pantry's surfaces know

}  // namespace PantryPlan
