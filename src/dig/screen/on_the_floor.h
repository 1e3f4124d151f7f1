#pragma once

#include "src/dig/keep/dig_save.h"
#include "src/game/on_the_floor.h"
#include "src/online/arcade_client.h"

OnTheFloor dig_on_the_floor();
// What the yard pays more for today; once the day's Survey is dug, its takes.
std::string dig_line(const DigSave& save, const std::string& day, const std::vector<ArcadeClient::Take>& others = {});
