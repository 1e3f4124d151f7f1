#pragma once

#include "src/online/saves/game_record.h"

// What the companion service keeps of the towers.
GameRecord tall_order_record();
