/*
 * Looks up the online client and the updater among the root's children without making either, and
 * turns a seed into one number: a number is taken as whole, text is hashed.
 */
#include "src/net/arcade.h"

#include "engine/base/hash.h"
#include "engine/tree/tree.h"
#include "src/net/arcade_client.h"
#include "src/store.h"
#include "src/update/auto_updater.h"

bool Arcade::enabled = true;
Map Arcade::pending_daily;
std::string Arcade::pending_duel_id;

ArcadeClient* Arcade::client(Tree& tree) { return enabled && !Store::on() ? tree.root().child_of_kind<ArcadeClient>() : nullptr; }

AutoUpdater* Arcade::updater(Tree& tree) { return tree.root().child_of_kind<AutoUpdater>(); }

int64_t Arcade::seed_int(const Value& value) { return value.is_number() ? value.whole() : fnv1a(value.text()); }
