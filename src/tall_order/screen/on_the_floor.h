#pragma once

#include "src/game/on_the_floor.h"

OnTheFloor tall_order_on_the_floor();
