#pragma once

#include "src/game/on_the_floor.h"

OnTheFloor claw_on_the_floor();
