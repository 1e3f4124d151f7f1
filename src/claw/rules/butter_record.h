#pragma once

#include "src/online/saves/game_record.h"

// What the companion service keeps of the claw machine.
GameRecord butter_record();

// For the print of the rules: how big each plush is.
Value plush_radii();
