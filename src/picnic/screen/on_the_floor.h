#pragma once

#include "src/game/on_the_floor.h"

OnTheFloor picnic_on_the_floor();
