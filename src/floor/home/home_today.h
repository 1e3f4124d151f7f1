#pragma once

#include "engine/base/value.h"
#include "src/online/arcade_client.h"

// What today holds in a game, in one line for its cabinet, and the news of a rival. `save` is the game's save
// file as it lies there.
namespace HomeToday {
std::string dig_line(const Map& save, const std::string& day, const std::vector<ArcadeClient::Take>& others = {});
// `who`: the rival, in capitals.
std::string news_line(const Value& item, const std::string& who);
}  // namespace HomeToday
