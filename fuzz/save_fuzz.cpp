#include "fuzz/require.h"
#include "src/prizes/save_data.h"
#include "tests/support/user_folder.h"

// Whatever a progress file says, play goes on from it, no total turns negative, and what is written then reads the same.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	static const UserFolder folder;
	Files::write_whole("save.json", {data, size});
	SaveData save("save.json", "tower");
	if (!save.load_file()) return 0;
	for (int i = 0; i < 2; ++i) {
		save.record_prize("fox");
		save.record_run(3, 100, 5, 60);
	}
	for (const char* key : {"runs", "rounds_cleared", "coins_won", "coins_lost", "coins_dropped"}) require(save.lifetime(key) > 0);
	require(save.prize_count("fox") > 0 && save.best_rounds() >= 3);
	SaveData again("save.json", "tower");
	require(again.load_file() && again.data == save.data);
	return 0;
}
