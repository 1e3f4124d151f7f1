#pragma once

#include "engine/ui/button.h"

// The public boards as games meet them. Everywhere but in a store build all of these do nothing.
namespace BoardWiring {
inline constexpr const char* POSTED = "public_board_posted.json";  // the bests sent last, by board
inline constexpr int LAYER = 90;

// For games without an end (see RunResult): sends a best that is new. `daily`: one a day will do; `ask`: may ask the player.
bool post_best(Node& scene, const std::string& board, int64_t score, bool daily = false, bool ask = true);
// Whether scores may be sent, unless the player said so already: at once, or when the game's end has been shown and nothing
// lies over it. Before that the player still taps on the game, or reads something else. Who leaves earlier is asked the next time.
void ask_once(Node& scene);
void ask_soon(Node& scene);
void end_shown(Control& end);

// BOARD, which opens the game's board; null where there are none.
std::unique_ptr<Button> key(Node& scene, const std::string& board, double height = 120, double font_size = 50);
void open(Node& scene, const std::string& board);

// The boards' fingerprints, for the log: once in a process.
void print_rules_once();
}  // namespace BoardWiring
