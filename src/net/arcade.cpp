#include "src/net/arcade.h"

#include "engine/base/hash.h"

bool Arcade::enabled = true;
Map Arcade::pending_daily;
std::string Arcade::pending_duel_id;

int64_t Arcade::seed_int(const Value& value) { return value.is_number() ? value.whole() : fnv1a(value.text()); }
