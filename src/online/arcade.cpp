#include "src/online/arcade.h"

#include "engine/base/hash.h"
#include "engine/tree/tree.h"
#include "src/common/store.h"
#include "src/online/arcade_client.h"
#include "src/online/auto_updater.h"

bool Arcade::enabled = true;
Map Arcade::pending_daily;
std::string Arcade::pending_duel_id;

ArcadeClient* Arcade::client(Tree& tree) { return enabled && !Store::on() ? tree.root().child_of_kind<ArcadeClient>() : nullptr; }

AutoUpdater* Arcade::updater(Tree& tree) { return tree.root().child_of_kind<AutoUpdater>(); }

int64_t Arcade::seed_int(const Value& value) { return value.is_number() ? value.whole() : fnv1a(value.text()); }
