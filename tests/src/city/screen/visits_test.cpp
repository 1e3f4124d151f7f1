#include "engine/base/json.h"
#include "src/city/screen/on_the_floor.h"
#include "src/city/screen/the_city.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/online/arcade.h"
#include "tests/src/city/rules/bare_town.h"
#include "tests/support/game_app.h"
#include "tests/support/scripted_server.h"

#include <thread>

using D = CityData;
using testing::ElementsAre, testing::IsEmpty;

namespace {

Value entry(const std::string& player, int best, const char* town = "Larkford") {
	BareTown built;
	built.best_pop = best;
	built.called = town;
	built.rank = 1;
	built.fill(D::PARK, 8, 8, 23, 23);
	for (int i = 0; i < CityTown::TILES; ++i) built.look[i] = i % 2 ? 7 : 0;  // full of oddities
	return Map{{"name", player}, {"town", Map{{"city", built.to_dict()}}}};
}

class Visits : public GameTest {
protected:
	ScriptedServer server;
	GameApp app{[] {
		Scenes::add(Games::find("city")->scene, city_on_the_floor().open);
		return city_on_the_floor().open();
	}};

	Visits() {
		ArcadeClient& client = *Arcade::client(app.tree);
		client.base_url = server.url();
		client.token = "key";
		client.player = {{"id", 1}};
	}
	void answer(const List& towns, double wait = 0) {
		server.on("GET /api/arcade/towns", {.body = Json::print(Map{{"ok", true}, {"data", Map{{"towns", towns}}}}), .wait = wait});
	}
	bool comes(std::string_view text) {
		for (int i = 0; i < 2000 && !app.reads(text); ++i) {
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
			app.run(1 / 60.0);
		}
		return app.reads(text);
	}
	void knock() {
		if (!app.reads("CITY HALL")) app.tap("HALL");
		app.tap("VISIT A TOWN");
		EXPECT_TRUE(app.reads("Knocking on doors..."));
	}
	TheCity& city() { return app.scene<TheCity>(); }
};

}  // namespace

TEST(Neighbours, TheLargestTownsComeFirstAndNothingThatIsNone) {
	List towns = {entry("Bo", 10), entry("Cy", 70), entry("  ", 30), entry("Al", 10), Map{{"name", "Di"}}, 7};
	Value damaged = entry("Ed", 99);
	damaged.as<Map>()->at("town").as<Map>()->at("city").as<Map>()->set("kind", "AAAA");
	towns.push_back(damaged);
	const auto names = [](const List& towns) {
		std::vector<std::string> names;
		for (const Neighbour& one : Neighbour::read(Map{{"towns", towns}})) names.push_back(one.name);
		return names;
	};
	EXPECT_THAT(names(towns), ElementsAre("Cy", "A neighbour", "Al", "Bo"));
	for (int n = 0; n < 7; ++n) towns.push_back(entry("Flo", 50));
	EXPECT_THAT(names(towns), ElementsAre("Cy", "Flo", "Flo", "Flo", "Flo", "Flo"));
	EXPECT_THAT(Neighbour::read("no"), IsEmpty());
	EXPECT_EQ(Neighbour::read(Map{{"towns", List{entry("Maximilian the Great", 1)}}})[0].name, "Maximilian the");
}

TEST_F(Visits, ANeighboursTownIsWalkedAroundInAndLeftAsItWas) {
	answer({entry("Bo", 1234)});
	city().town->money = 777;
	knock();
	ASSERT_TRUE(comes("BO'S LARKFORD   VILLAGE, 1,234 PEOPLE"));
	app.tap("BO'S LARKFORD   VILLAGE, 1,234 PEOPLE");
	app.run(0.1);
	EXPECT_TRUE(app.reads("BO'S LARKFORD"));
	EXPECT_TRUE(app.reads("1,234 people at its best, day 0. Tap anything for a closer look."));
	EXPECT_FALSE(app.reads("ROAD"));
	EXPECT_FALSE(app.reads("HALL"));
	EXPECT_NEAR(city().view->clock, floor_mod(double(Clock::unix_time()), CityView::DAY_LEN), 2) << "it is as late there as at home";
	app.run(D::DAY + 0.1);
	EXPECT_EQ(city().town->day, 0) << "time stands still";
	EXPECT_FALSE(city().put_down()) << "news of the player's own town wait";
	for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT})
		for (const int finger : {0, 1}) app.touch(phase, {400 + 200 * finger, 1000}, finger);
	EXPECT_TRUE(app.reads("You are visiting. Drag to move, pinch to zoom, tap to look."));

	const CityView& view = *city().view;
	const Vec2i odd = [&] {
		for (const Vec2i& t : CityWorld::box({10, 10}, {18, 18}))
			if (D::oddity(view.painting(t.x, t.y)) && view.pick(view.on_screen(CityMap::spot(t.x, t.y))) == t) return t;
		return Vec2i(-1);
	}();
	ASSERT_GE(odd.x, 0);
	app.tap_at(view.on_screen(CityMap::spot(odd.x, odd.y)));
	app.tap("BACK TO MY TOWN");
	app.run(0.1);
	EXPECT_EQ(city().town->money, 777);
	EXPECT_EQ(city().keeper.save.found.size(), 1) << "what was spotted there is the player's";
	EXPECT_TRUE(app.reads("ROAD"));
}

TEST_F(Visits, OnlyTheLatestAnswerCounts) {
	answer({entry("Bo", 1)}, 0.3);
	knock();
	app.run(0.1);
	app.tap("NOT NOW");
	answer({entry("Cy", 2)}, 0.6);
	knock();
	ASSERT_TRUE(comes("CY'S LARKFORD   VILLAGE, 2 PEOPLE"));
	EXPECT_FALSE(app.reads("BO'S LARKFORD   VILLAGE, 1 PEOPLE"));
	app.back();

	server.on("GET /api/arcade/towns", {.status = 500});
	knock();
	EXPECT_TRUE(comes("Nobody answered. Try again when the phone is online."));
	EXPECT_FALSE(app.reads("CY'S LARKFORD   VILLAGE, 2 PEOPLE"));
	app.back();
	answer({});
	knock();
	EXPECT_TRUE(comes("Nobody else has founded a town yet."));
	app.back();
	app.back();
	Arcade::client(app.tree)->token.clear();
	app.tap("HALL");
	EXPECT_FALSE(app.reads("VISIT A TOWN"));
}
