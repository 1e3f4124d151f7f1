#include "src/pusher/rules/pusher_record.h"

#include "engine/base/json.h"
#include "src/online/saves/save_body.h"

#include <gtest/gtest.h>

namespace {

Map record(const char* json) { return Json::parse(json)->map(); }

}  // namespace

TEST(PusherRecord, JoinsTheProgressOfTwoPhones) {
	const Map mine = record(R"({"best_rounds":7,"best_won":90,"lifetime":{"runs":40,"coins_won":10},"prizes":{"fox":2,"owl":1},
		"machines":{"tower":{"best_rounds":3}},"last_machine":"tower","coach_done":true})");
	const Map theirs = record(R"({"best_rounds":9,"best_won":80,"lifetime":{"runs":25,"coins_won":30},"prizes":{"fox":5,"koi":1},
		"machines":{"tower":{"best_rounds":2,"best_won":8},"pegs":{"best_rounds":1}},"last_machine":"pegs"})");
	const GameRecord game = pusher_record();
	const Map both = game.merge(mine, theirs, "");
	EXPECT_EQ(Json::print(both), Json::print(record(R"({"best_rounds":9,"best_won":90,"lifetime":{"runs":40,"coins_won":30},
		"prizes":{"fox":5,"owl":1,"koi":1},"machines":{"tower":{"best_rounds":3,"best_won":8},"pegs":{"best_rounds":1}},
		"last_machine":"tower","coach_done":true})")));
	EXPECT_EQ(Json::print(game.merge(both, both, "")), Json::print(both));
	Gains gains;
	game.gains(mine, both, gains);
	EXPECT_EQ(gains, (Gains{.bests = 2, .prizes = 1}));
	game.gains(mine, game.merge(mine, record(R"({"prizes":{"bison":-4,"otter":1e30}})"), ""), gains = {});
	EXPECT_EQ(gains, Gains()) << "nobody can have won so many";
}

TEST(PusherRecord, TheHouseRemembersBestsAndFinds) {
	const Map house = record(R"({"board":[
		{"player_id":1,"machine":"municipal","best_rounds":6,"best_coins":70},{"player_id":"1","machine":"tower","best_rounds":2,"best_coins":20},
		{"player_id":2,"machine":"municipal","best_rounds":99,"best_coins":99},{"player_id":1,"machine":"merge_jar","best_coins":5}],
		"album":[{"prize_id":"fox","found_by":[2,1]},{"prize_id":"owl","found_by":[2]},{"prize_id":"no such prize","found_by":[1]}]})");
	EXPECT_EQ(Json::print(pusher_record().from_house(house, "1")),
	          R"({"best_rounds":6,"best_won":70,"machines":{"tower":{"best_rounds":2,"best_won":20}},"prizes":{"fox":1}})");
	EXPECT_TRUE(pusher_record().from_house(house, "3").empty());
}
