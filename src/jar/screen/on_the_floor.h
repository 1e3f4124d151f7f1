/*
 * Offers the jar's entry for the game floor through one function.
 */
#pragma once

#include "src/game/on_the_floor.h"

OnTheFloor jar_on_the_floor();
