#pragma once

#include "src/game/on_the_floor.h"

OnTheFloor pusher_on_the_floor();
