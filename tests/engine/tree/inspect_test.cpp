/*
 * Registers objects and functions under names and reads values back through dotted paths. A name
 * belongs to an owner object and goes when that dies, so the names, which both tests share, are
 * gone again at the end.
 */
#include "engine/tree/inspect.h"

#include <gtest/gtest.h>

namespace {

struct Purse : Object {
	int64_t bank = 40;
	List cards{Map{{"id", Id("sticky")}}, 7};
	template <class V>
	void fields(V& visit) {
		// The strings given here are the path parts under which the fields are found.
		visit("bank", bank);
		visit("cards", cards);
	}
};

}  // namespace

TEST(Inspect, FindsNamedObjectsAndWhatLiesInThem) {
	Object scene;
	Purse purse;
	Inspect::name(scene, "run", purse);
	// Its name begins with that of `purse`, yet both are found: `coins_on_table` is no field of
	// `Purse`.
	Inspect::name(scene, "run.coins_on_table", [] { return 12; });

	// List items are reached by index, map items by key. A wrong name, an index past the end or a
	// step into a plain number gives no value rather than an error.
	struct {
		const char* path;
		std::optional<Value> found;
	} rows[] = {
		{"run.bank", 40},
		{"run.cards.0.id", Id("sticky")},
		{"run.cards.1", 7},
		{"run.coins_on_table", 12},
		{"run.cards.2", std::nullopt},
		{"run.bnak", std::nullopt},
		{"run.bank.more", std::nullopt},
		{"jar.score", std::nullopt},
		{"", std::nullopt},
	};
	for (const auto& row : rows) EXPECT_EQ(Inspect::get(row.path), row.found) << row.path;
	// Values are read when asked for, so the change shows without naming `purse` again.
	purse.bank = 41;
	EXPECT_EQ(Inspect::get("run")->map().get("bank"), Value(41));
}

TEST(Inspect, NamesEndWithTheirOwnerAndTheNewestCounts) {
	auto old_scene = std::make_unique<Object>(), new_scene = std::make_unique<Object>();
	Inspect::name(*old_scene, "score", [] { return 1; });
	Inspect::name(*new_scene, "score", [] { return 2; });
	EXPECT_EQ(Inspect::get("score"), Value(2));
	new_scene.reset();
	EXPECT_EQ(Inspect::get("score"), Value(1));
	old_scene.reset();
	EXPECT_EQ(Inspect::get("score"), std::nullopt);
	EXPECT_TRUE(Inspect::names().empty());
}
