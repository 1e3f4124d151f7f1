/*
 * Puts arbitrary data behind a valid header as the coin pusher's resume file, restores table, run
 * and picks from it, plays eight ticks and demands that the new snapshot can be written and read.
 */
#include "engine/tree/tree.h"
#include "fuzz/require.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/pusher_spot.h"
#include "src/pusher/rules/run.h"
#include "tests/support/user_folder.h"

// A snapshot of a run is refused whole, or it can be played on from, and left again.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	static const UserFolder folder;
	// With the right mark and length in front, the input gets past the header and reaches the
	// reading of the content.
	const uint32_t header[] = {PusherSpot::MAGIC, static_cast<uint32_t>(size)};
	Files::write_whole(PusherSpot::PATH, std::string(reinterpret_cast<const char*>(header), sizeof header) + std::string(data, size));
	Map spot = PusherSpot::read();
	if (spot.empty()) return 0;

	Tree tree;
	auto made = std::make_unique<Table>();
	Table& table = *made;
	table.layout = Machines::make(spot["machine"].text());
	table.spot_drives = spot["table"]["drives"].list();
	tree.root().add(std::move(made));
	Run run(1, nullptr, table.layout);
	run.restore_spot(spot["run"].map());
	Picks& picks = Picks::attach(table, run);
	// The table is restored first, as an argument, because the picks need what it returns.
	picks.restore_spot(spot["picks"].map(), table.restore_spot(spot["table"].map()));
	for (int i = 0; i < 8; ++i) {
		run.tick(1 / 60.0, false);
		run.spend_drop();
		run.coin_won(*Coin::create());
		run.coin_lost(nullptr);
		tree.step(1 / 60.0);
	}
	// Table and picks are written with the same numbering, so that they refer to the same things.
	const Table::SpotIndex numbers = table.spot_index();
	spot.set("run", run.spot_state());
	spot.set("table", table.spot_state(numbers));
	spot.set("picks", picks.spot_state(numbers));
	require(PusherSpot::write(spot));
	require(!PusherSpot::read().empty());
	return 0;
}
