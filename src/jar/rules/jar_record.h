#pragma once

#include "src/online/saves/game_record.h"

// What the companion service keeps of the jar.
GameRecord jar_record();
