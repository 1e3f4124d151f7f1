#include "src/jar/rules/jar_bot.h"

#include "src/jar/rules/jar_ladder.h"

#include <gtest/gtest.h>

TEST(JarBot, ChoosesLikeSomebodyWhoSortsAndMatches) {
	struct Row {
		const char* name;
		int held;
		std::vector<std::pair<int, Vec2>> beasts;
		double x, off;
	};
	for (const Row& row : {Row{"an empty jar: by size, small ones to the right", 0, {}, 782, 12},
	                       {"beside its like", 2, {{2, {300, 1723}}, {4, {700, 1682}}}, 300, 160},
	                       {"not onto smaller ones", 4, {{0, {500, 1754}}, {1, {560, 1740}}}, 300, 125},
	                       {"the pair that goes on", 1, {{1, {150, 1740}}, {1, {700, 1740}}, {2, {830, 1723}}}, 700, 125}}) {
		Tree tree;
		JarTable& table = tree.root().make<JarTable>();
		table.held = row.held;
		for (const auto& [tier, at] : row.beasts) table.place(tier, at);
		EXPECT_NEAR(JarBot().choose(table), row.x, row.off) << row.name;
	}
}

TEST(JarBot, ThinksBetweenDropsAndRattlesInDanger) {
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	JarBot bot;
	int drops = 0;
	for (int i = 0; i < 60 * 20; ++i) {
		drops += bot.step(table, 1 / 60.0);
		tree.step(1 / 60.0);
	}
	EXPECT_GE(drops, 8);
	EXPECT_LE(drops, 12);
	EXPECT_EQ(table.rattles_used, 0);
	table.danger = 0.7;
	bot.step(table, 0);
	tree.step(1 / 60.0);
	EXPECT_EQ(table.rattles_used, 1);
}
