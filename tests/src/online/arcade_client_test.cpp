#include "src/online/arcade_client.h"

#include "engine/tree/tree.h"
#include "src/common/store.h"
#include "src/online/arcade.h"

#include <gtest/gtest.h>

TEST(ArcadeClient, KnowsPlayersByNameHoweverTheirIdIsWritten) {
	ArcadeClient client;
	EXPECT_EQ(client.name_of(7), "7");
	client.state = Map{{"me", Map{{"id", 42.0}}}, {"players", List{Map{{"id", 7}, {"name", "Granny"}}, Map{{"id", "8"}}, "broken"}}};
	for (const Value& id : {Value(42), Value(42.0), Value("42")}) EXPECT_EQ(client.name_of(id), "you");
	for (const Value& id : {Value(7), Value(7.0), Value("7")}) EXPECT_EQ(client.name_of(id), "Granny");
	EXPECT_EQ(client.name_of(8), "8");
}

TEST(Arcade, HasAClientOnlyWhereOneIsAndServicesAreOn) {
	Tree tree;
	EXPECT_FALSE(Arcade::client(tree));
	ArcadeClient& client = tree.root().make<ArcadeClient>();
	EXPECT_EQ(Arcade::client(tree), &client);
	Arcade::enabled = false;
	EXPECT_FALSE(Arcade::client(tree));
	Arcade::enabled = true;
	Store::set_for_test(true);
	EXPECT_FALSE(Arcade::client(tree));
	Store::reset();
}
