#include "src/floor/cabinets.h"

#include "engine/base/files.h"

#include <gtest/gtest.h>

// Those of the first frame, which the arcade floor reads before it opens a game: nobody would miss one that has another name.
TEST(Cabinets, NameNoPictureThatIsntThere) {
	int count = 0;
	for (const OnTheFloor& game : Cabinets::all()) {
		if (!game.pictures) continue;
		const std::vector<std::string> pictures = game.pictures();
		EXPECT_FALSE(pictures.empty()) << game.game;
		for (const std::string& picture : pictures) EXPECT_TRUE(Files::has_asset(picture)) << game.game << ": " << picture;
		++count;
	}
	EXPECT_GE(count, 6);
}
