#pragma once

#include "src/game/on_the_floor.h"

OnTheFloor city_on_the_floor();
