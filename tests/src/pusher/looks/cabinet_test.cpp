#include "engine/base/switches.h"
#include "src/pusher/looks/catcher_look.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/looks/neighbours.h"
#include "src/pusher/looks/stage.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run.h"
#include "tests/support/played_table.h"

#include <gmock/gmock.h>

namespace {

// Tables are dressed while this lives.
class CabinetTest : public testing::Test {
protected:
	CabinetTest() {
		set_has_display(true);
		Dresser::hang_in();
	}
	~CabinetTest() override {
		set_has_display(false);
		TableDresser::current = nullptr;
	}

	static int nodes(Node& branch) {
		int count = 0;
		branch.each_in_branch([&](Node&) { ++count; });
		return count;
	}
	static int decors(const Node& of) {
		return static_cast<int>(std::ranges::count_if(of.children(), [](const auto& child) { return child->name().starts_with("Decor"); }));
	}
};

std::vector<std::string> names(const Node& of) {
	std::vector<std::string> all;
	for (const auto& child : of.children()) all.push_back(child->name());
	return all;
}

}  // namespace

TEST_F(CabinetTest, WithoutADisplayATableStaysBare) {
	set_has_display(false);
	PlayedTable played;
	EXPECT_FALSE(played.table.child("Decor"));
	EXPECT_FALSE(TableLook::light_show(played.table));
	played.table.set_house_rule(HouseRules::STICKY);
}

// Upgrades that leave the glass alone leave the cabinet alone, and what is built anew replaces the old.
TEST_F(CabinetTest, OnlyALongerGlassRebuildsIt) {
	for (Id machine : Machines::ids()) {
		SCOPED_TRACE(machine.text());
		PlayedTable played(machine);
		Table& table = played.table;
		const double first_end = table.wall_end_z;
		played.run(0.1);
		Ref<LightShow> show = TableLook::light_show(table);
		const int before = nodes(table);
		ASSERT_TRUE(show);
		table.set_layout(first_end, 2.5, 3.0, 2.0);
		EXPECT_EQ(TableLook::light_show(table), show.get());

		for (double wall_end : {first_end + 1, first_end}) {
			table.set_layout(wall_end, 2.5, 3.0, 2.0);
			EXPECT_NE(TableLook::light_show(table), show.get());
			played.run(1.0 / 60);
			EXPECT_EQ(decors(table), 1);
			for (const Table::Drive& drive : table.pushers) EXPECT_EQ(decors(*drive.body), 1);
			EXPECT_EQ(nodes(table), before);
		}
		EXPECT_TRUE(show.gone());
	}
}

// The shaders take no more; what is over would be left out without a word.
TEST_F(CabinetTest, EveryCabinetsLampsAndShadesFitTheSurfaces) {
	for (Id machine : Machines::ids()) {
		PlayedTable played(machine);
		EXPECT_LE(TableLook::light_show(played.table)->tubes.size(), size_t(Surface::MAX_TUBES)) << machine.text();
		for (const Surroundings* around : Surrounded::all(played.table)) EXPECT_LT(around->boxes.size(), size_t(Surface::MAX_OCCLUDERS)) << machine.text();
	}
}

TEST_F(CabinetTest, WarmingUpBuildsWhatPlayUses) {
	auto parts = [](const Node& of) {
		std::vector<const Mesh*> meshes;
		for (const auto& child : of.child("Decor")->children())
			if (auto* part = dynamic_cast<MeshNode*>(child.get()); part && part->name().empty()) meshes.push_back(part->mesh().get());
		return meshes;
	};
	for (Id machine : Machines::ids()) {
		Spatial loading;
		MachineLook::of(machine)->warm(loading, *Machines::make(machine));
		PlayedTable played(machine);
		EXPECT_GE(parts(loading).size(), 9u);
		EXPECT_EQ(parts(loading), parts(played.table)) << machine.text();
	}
}

TEST_F(CabinetTest, ThePlateLightsUpForAHouseRuleAndStaysClearOfTheRail) {
	PlayedTable played;
	auto* plate = static_cast<Text3D*>(played.table.child("Decor")->child("HouseRules"));
	ASSERT_TRUE(plate);
	const std::string plain = plate->text();
	const Vec3 place = plate->position();
	EXPECT_EQ(plain, "NO TILTING  ·  NO BANGING\nNO HARD FEELINGS");

	played.table.set_house_rule(HouseRules::LISTING, -1);
	EXPECT_EQ(plate->text(), "HOUSE RULE\nLISTING LEFT");
	Spatial* sign = static_cast<Spatial*>(plate->child("Sign"));
	EXPECT_TRUE(sign->visible());
	EXPECT_GT(plate->position().z - plate->extent().x / 2, TableLook::DRIVE_TO_Z + 0.2);

	played.table.set_house_rule("");
	EXPECT_EQ(plate->text(), plain);
	EXPECT_EQ(plate->position(), place);
	EXPECT_FALSE(sign->visible());
}

TEST_F(CabinetTest, TheCatcherShowsWhatTheRunCaughtAndTipsTheTenth) {
	PlayedTable played;
	::Run run(3);
	run.levels["catcher"] = 1;
	run.caught = 6;
	Picks& picks = Picks::attach(played.table, run);
	auto* catcher = static_cast<CatcherLook*>(picks.child("CatcherLook"));
	EXPECT_EQ(catcher->shown_in(-1), 3);
	EXPECT_EQ(catcher->shown_in(1), 3);

	auto lose = [&](int caught_then) {
		run.caught = caught_then;
		Coin& coin = played.lay(Coin::GOLD, {-3.8, -1, 4});
		played.table.coin_lost(coin);
	};
	lose(6);  // the run did not count it
	EXPECT_EQ(catcher->shown(), 6);
	for (int caught : {7, 8, 9, 0}) lose(caught);
	EXPECT_EQ(catcher->shown_in(-1), 7);
	EXPECT_EQ(catcher->shown(), 0);
	picks.tipped(10);
	EXPECT_EQ(catcher->shown_in(-1) + catcher->shown_in(1), 0);
}

TEST_F(CabinetTest, TheNeighboursAreTheMachinesThatAreNotPlayed) {
	for (Id playing : Machines::ids()) {
		Machines::playing = playing;
		Spatial room;
		Neighbours::build(room);
		ASSERT_EQ(room.children().size(), 2u);
		int side = -1;
		for (const auto& neighbour : room.children()) {
			EXPECT_EQ(static_cast<Spatial&>(*neighbour).position(), Vec3(side * Neighbours::SPACING, 0, 0));
			side = 1;
		}
		std::vector<std::string> others;
		for (Id machine : Machines::ids())
			if (machine != playing) others.push_back(machine.text());
		for (std::string& other : others) other[0] = static_cast<char>(std::toupper(other[0]));
		EXPECT_EQ(names(room), others);
	}
	Machines::playing = Machines::DEFAULT;
}

// Nearer than needed would crop the cabinet, farther would waste the picture.
TEST(Stage, TheCameraKeepsTheWholeCabinetInThePicture) {
	for (const Vec2& page : {Vec2(1080, 2400), Vec2(1080, 1440), Vec2(1080, 608)}) {
		Camera camera;
		camera.angle = Stage::CAMERA_FOV;
		camera.page = page;
		camera.set_transform(FittedCamera::fitted(Stage::view(), page.x / page.y));
		double nearest_edge = 1;
		for (const Vec3& point : TableLook::frame_points()) {
			Vec2 at = camera.to_page(point) / page;
			double rooms[] = {at.x - Stage::SAFE_SIDE, 1 - at.x - Stage::SAFE_SIDE, at.y - Stage::SAFE_TOP, 1 - at.y - Stage::SAFE_BOTTOM};
			for (double room : rooms) {
				EXPECT_GT(room, -1e-4);
				nearest_edge = std::min(nearest_edge, room);
			}
		}
		EXPECT_LT(nearest_edge, 1e-3);
	}
}
