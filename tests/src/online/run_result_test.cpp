#include "src/online/run_result.h"

#include "engine/tree/tree.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/common/store.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "src/online/boards/public_board.h"
#include "src/online/rules/rules_print.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

// The queue on the disk after the process that ended a run died, and another one was started.
TEST(RunResult, IsPostedOnceWheneverTheProcessDies) {
	enum Death { NOTED, BOOKED, POSTED, AFTER };
	for (const bool store : {false, true})
		for (const Death death : {NOTED, BOOKED, POSTED, AFTER}) {
			SCOPED_TRACE(testing::Message() << (store ? "public board" : "house") << ", died at " << death);
			UserFolder folder;
			Store::set_for_test(store);
			RulesPrint::set_for_test("jar", "0123456789ab");
			SafeJson::write("quorvale_link.json", Map{{"token", "t"}, {"player", Map{{"id", 1}}}});
			const RunId run{"jar", Arcade::new_uuid()};
			const auto start = [](Tree& tree) {
				Arcade::client(tree);
				PublicBoard::for_tree(tree);
			};
			{
				Tree tree;
				start(tree);
				RunResult{.house = {{"machine", "merge_jar"}}, .board = "jar", .score = 9}.note(run);
				const std::string noted = *Files::read(RunResult::PATH);
				if (death >= BOOKED) SafeJson::write(Games::find("jar")->save, Map{{"over", run.id}});
				if (death >= POSTED) RunResult::post(tree, run.id);
				if (death == POSTED) Files::write_whole(RunResult::PATH, noted);
			}
			Tree tree;
			start(tree);
			const List queue = store ? SafeJson::read(PublicBoard::PATH)["queue"].list() : SafeJson::read("quorvale_queue.json").list();
			ASSERT_EQ(queue.size(), death == NOTED ? 0u : 1u);
			if (death != NOTED && !store) { EXPECT_EQ(queue[0]["client_run_id"].text(), run.id); }
			EXPECT_FALSE(Files::exists(RunResult::PATH));
		}
	Store::reset();
	RulesPrint::reset();
}
