/*
 * Gives made-up lists of items, from the lowest to the topmost, to a StillPage and checks which it
 * finds at rest and which place it calls stale. No GPU takes part. The page remembers earlier
 * lists, so a result depends on what was judged before.
 */
#include "engine/gpu/still_page.h"

#include <gtest/gtest.h>

namespace {

// One item of a page in one picture. `look` 0: it isn't there.
struct Seen {
	uint64_t id, look;
	Rect box;
};

class StillPages : public testing::Test {
protected:
	StillPage page;
	// Which of them stand still, by their ids.
	std::string judge(const std::vector<Seen>& seen) {
		std::vector<StillPage::Item> items;
		for (const Seen& each : seen)
			if (each.look) items.push_back({each.id, each.look, each.box});
		// This fills in `still` on the items themselves, which the loop below reads: "14" means
		// items 1 and 4.
		page.judge(items);
		std::string still;
		for (const StillPage::Item& item : items)
			if (item.still) still += std::to_string(item.id);
		return still;
	}
};

const Rect ALL(0, 0, 100, 100), LEFT(0, 0, 40, 40), RIGHT(60, 0, 40, 40);

}  // namespace

TEST_F(StillPages, KeepWhatRestsBeneathAllThatMoves) {
	std::string still;
	uint64_t turn = 1;
	auto picture = [&] { still = judge({{1, 7, ALL}, {2, ++turn, LEFT}, {3, 7, LEFT}, {4, 7, RIGHT}}); };
	for (int i = 0; i < 5; ++i) picture();
	EXPECT_EQ(still, "14");  // 2 moves, and 3 lies over it
	EXPECT_EQ(page.stale(), Rect());
	// Item 2 keeps its last look from here on, so after enough pictures it and item 3 above it
	// count as still.
	for (int i = 0; i < 300; ++i) still = judge({{1, 7, ALL}, {2, turn, LEFT}, {3, 7, LEFT}, {4, 7, RIGHT}});
	EXPECT_EQ(still, "1234");
}

TEST_F(StillPages, DrawOnlyThePlaceAnewWhereSomethingChanged) {
	const std::vector<Seen> before = {{1, 7, ALL}, {2, 7, LEFT}, {3, 7, RIGHT}};
	struct Row {
		const char* what;
		std::vector<Seen> after;
		Rect stale;
	};
	const Row ROWS[] = {
		{"nothing", before, {}},
		{"another look", {{1, 7, ALL}, {2, 8, LEFT}, {3, 7, RIGHT}}, LEFT},
		{"another place", {{1, 7, ALL}, {2, 8, RIGHT}, {3, 7, RIGHT}}, {0, 0, 100, 40}},
		{"gone", {{1, 7, ALL}, {2, 7, LEFT}}, RIGHT},
		{"new", {{1, 7, ALL}, {2, 7, LEFT}, {3, 7, RIGHT}, {4, 7, {10, 50, 5, 5}}}, {10, 50, 5, 5}},
		{"under another one", {{1, 7, ALL}, {3, 7, RIGHT}, {2, 7, LEFT}}, LEFT},
	};
	for (const Row& row : ROWS) {
		page = {};
		judge(before);
		EXPECT_EQ(page.stale(), ALL) << row.what;
		for (int i = 0; i < 40; ++i) judge(before);
		judge(row.after);
		// For "another place" this is the old and the new box in one: x from 0 to 100, 40 high.
		EXPECT_EQ(page.stale(), row.stale) << row.what;
	}
}
