#include "src/pages/album/prize_tokens.h"

#include "engine/geometry/drawn.h"
#include "engine/tree/tree.h"
#include "src/looks/coin_look.h"
#include "src/prizes/prizes.h"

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

// A page full of them opens without a halt, and leaves nothing behind.
TEST(PrizeTokens, ObjectsComeOneAFrameAndGoWhenNobodyShowsThem) {
	CoinLook::prize_material();  // reads its pictures, for which the tokens would wait
	Tree tree;
	std::vector<TextureRef> shown;
	for (Id prize : AlbumSets::info("originals")->members) shown.push_back(PrizeTokens::picture(tree, prize, AlbumSets::SILVER_FINISH));
	Ref<Node> view = tree.root().child("PrizeTokens2_originals");
	auto next_frame = [&](double seconds) {
		int before = 0, after = 0;
		view->each_in_branch([&](Node& node) { before += node.class_name() == "MeshNode"; });
		tree.step(seconds);
		if (view) view->each_in_branch([&](Node& node) { after += node.class_name() == "MeshNode"; });
		return after - before;
	};
	for (size_t i = 0; i < shown.size(); ++i) EXPECT_EQ(next_frame(0.02), 3) << "with its shade, on its plate";
	EXPECT_EQ(next_frame(0.02), 0);
	next_frame(31);
	EXPECT_TRUE(view);
	shown.clear();
	next_frame(31);
	EXPECT_TRUE(view.gone());
}

// Each has a tile of its own within the picture.
TEST(PrizeTokens, ASetMayHaveAnyNumberOfMembers) {
	Tree tree;
	for (int members : {3, 10, 11}) {
		AlbumSets::Set set{.id = "many", .objects = true};
		for (int i = 0; i < members; ++i) set.members.push_back("member_" + std::to_string(i));
		PrizeTokens& tokens = PrizeTokens::for_set(tree, &set, AlbumSets::GOLD_FINISH);
		std::vector<Rect> tiles;
		for (Id member : set.members) {
			tiles.push_back(tokens.tile(member)->part());
			EXPECT_EQ(tiles.back().clipped({0, 0, double(tokens.width), double(tokens.height)}), tiles.back()) << member.text() << " of " << members;
			EXPECT_EQ(std::ranges::count(tiles, tiles.back()), 1);
		}
		tokens.free();
		tree.step(0.02);
	}
}
