#include "src/ui/prize_tokens.h"

#include "engine/tree/tree.h"
#include "src/run/prizes.h"

#include <gtest/gtest.h>

// Drawing them is dear: every coin of a finish, and every member of an object set, is a tile of one picture.
TEST(PrizeTokens, PrizesOfAKindShareAPicture) {
	Tree tree;
	auto view_of = [&](Id prize, int finish) {
		TextureRef whole = PrizeTokens::picture(tree, prize, finish)->whole();
		for (const auto& child : tree.root().children())
			if (auto* view = dynamic_cast<View*>(child.get()); view && view->texture() == whole) return view->name();
		return std::string();
	};
	const std::vector<Id>& animals = Prizes::ids();
	EXPECT_EQ(view_of(animals[0], AlbumSets::NONE), "PrizeTokens1");
	EXPECT_EQ(view_of(animals[7], AlbumSets::BRONZE_FINISH), "PrizeTokens1");
	EXPECT_EQ(view_of(animals[7], AlbumSets::GOLD_FINISH), "PrizeTokens3");
	EXPECT_EQ(view_of("duck", AlbumSets::GOLD_FINISH), "PrizeTokens3_originals");
	EXPECT_EQ(view_of("key", AlbumSets::GOLD_FINISH), "PrizeTokens3_originals");
	EXPECT_EQ(tree.root().children().size(), 3u);
	EXPECT_EQ(PrizeTokens::picture(tree, animals[7])->part(), Rect(256, 256, 256, 256)) << "the second of the second row";
}
