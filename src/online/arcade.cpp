/*
 * Makes the online client and the updater under the tree's root when they are first asked for, and
 * finds them there afterwards. Seeds, random ids and timestamps come from here too.
 */
#include "src/online/arcade.h"

#include "engine/base/clock.h"
#include "engine/base/hash.h"
#include "engine/tree/tree.h"
#include "src/common/store.h"
#include "src/online/arcade_client.h"
#include "src/online/run_result.h"
#include "src/online/updates/auto_updater.h"

bool Arcade::enabled = true;
Map Arcade::pending_daily;
std::string Arcade::pending_duel_id;

ArcadeClient* Arcade::client(Tree& tree) {
	if (!enabled || Store::on()) return nullptr;
	if (ArcadeClient* there = tree.root().child_of_kind<ArcadeClient>()) return there;
	auto made = std::make_unique<ArcadeClient>();
	made->load_files();
	ArcadeClient& client = tree.root().add(std::move(made), 0);
	// The client is in the tree by now, so whoever asks for it from here finds this one.
	RunResult::post_left(tree);
	return &client;
}

AutoUpdater* Arcade::updater(Tree& tree) {
	if (!enabled) return nullptr;
	AutoUpdater* there = tree.root().child_of_kind<AutoUpdater>();
	return there ? there : &tree.root().make<AutoUpdater>();
}

int64_t Arcade::seed_int(const Value& value) { return value.is_number() ? value.whole() : fnv1a(value.text()); }

std::string Arcade::new_uuid() {
	Bytes bytes = random_bytes(16);
	// Version 4 stands in the upper half of this byte: 0xAB becomes 0x4B.
	bytes[6] = (bytes[6] & 0x0F) | 0x40;
	// The top two bits become 10, so this group starts with 8, 9, a or b: 0xFF becomes 0xBF.
	bytes[8] = (bytes[8] & 0x3F) | 0x80;
	std::string text;
	for (size_t i = 0; i < bytes.size(); ++i) {
		if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
		for (int digit : {bytes[i] >> 4, bytes[i] & 15}) text += "0123456789abcdef"[digit];
	}
	return text;
}

std::string Arcade::now_iso() { return Clock::utc_time() + "Z"; }
