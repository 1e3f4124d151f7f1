#pragma once

#include "src/online/saves/game_record.h"

// What the companion service keeps of the coin pusher.
GameRecord pusher_record();
