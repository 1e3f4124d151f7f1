// Coins of every kind, finish and wear, prize objects and the tray, under the arcade's lights.
#include "engine/base/switches.h"
#include "src/looks/coin_look.h"
#include "src/prizes/things/things.h"
#include "src/pusher/looks/coin_field.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/looks/stage.h"
#include "src/pusher/looks/tray.h"
#include "src/pusher/rules/machines/machines.h"
#include "tools/sheets/sheet.h"

#include <cstring>

namespace {

// It holds only references: the nodes belong to the tree that open_table builds, so a Set is used
// within the one function that asked for it.
struct Set {
	World& world;
	Stage& stage;
	Table& table;
};

// Each call starts from booth.fresh() with a World of its own, so coins from one set of pictures
// aren't carried into the next.
Set open_table(Booth& booth) {
	set_has_display(true);
	Dresser::hang_in();
	World& world = booth.fresh().make<World>("Scene");
	World::set_page({1080, 2400});
	Stage& stage = world.make<Stage>();
	return {world, stage, world.make<Table>()};
}

// As the player sees it, only nearer: `height` of the scene fills the picture.
void look_at(Stage& stage, const Vec3& target, double height) {
	// The camera turns but comes no nearer; the narrower angle alone enlarges the picture. At a
	// distance of 10, a height of 4.5 gives 2 * atan(0.225), about 25 degrees. The height holds at
	// the target's own depth.
	double far = glm::distance(stage.camera->position(), target);
	stage.camera->look_at(target);
	stage.camera->angle = degrees(2 * std::atan(height / 2 / far));
}

void played(Booth& booth) {
	auto [world, stage, table] = open_table(booth);
	table.start_fresh();
	for (int i = 0; i < 60; ++i) {
		booth.wait(0.35);
		// Coins go in threes, 2.4 apart, and each three starts 0.3 further along: i = 3 gives 7.2
		// - 6.9 = 0.3. Every sixth coin takes a kind from 1 to 7 in turn: i = 5 gives 1, i = 41
		// gives 7, i = 47 gives 1 again.
		table.drop_coin(i * 2.4 - i / 3 * 6.9, i % 6 == 5 ? Coin::Kind(1 + i / 6 % 7) : Coin::GOLD);
	}
	booth.wait(2);
	booth.take("player", {1080, 2400});
	// The resting transform is put back before the second aim. The angle needs no such care, as
	// look_at sets it anew.
	Transform rest = stage.camera->transform();
	look_at(stage, {1, 0, 2.5}, 4.5);
	booth.take("bed", {1600, 1200}, 1600);
	stage.camera->set_transform(rest);
	look_at(stage, {-1, 0.8, -3.4}, 4.5);
	booth.take("shelf", {1600, 1200}, 1600);
}

// Coins and things rain into the tray, then its doors open.
void tray(Booth& booth) {
	auto [world, stage, table] = open_table(booth);
	for (int i = 0; i < 70; ++i) {
		// Kinds 0 to 8 take turns on every seventh coin: i = 10 gives 1. The things at 30 and 55
		// fall on gold places, so they push no kind out.
		Coin::Kind kind = i % 7 == 3 ? Coin::Kind(i / 7 % 9) : Coin::GOLD;
		bool thing = i == 30 || i == 55;
		auto coin = Coin::create(thing ? Coin::PRIZE : kind, thing ? i % 6 : -1);
		// Taking off whole sevens wraps x into -3.5 to 3.5, and z keeps only a fraction above 6.1:
		// i = 3 gives x = -3.5 + 7.17 - 7 = -3.33 and z = 6.21.
		coin->set_position({-3.5 + i * 2.39 - 7 * std::floor(i * 2.39 / 7), 0.2, 6.1 + i * 0.37 - std::floor(i * 0.37)});
		coin->set_spin({3, 1, 2});
		table.add_coin(std::move(coin));
		booth.wait(0.1);
	}
	booth.wait(1.5);
	look_at(stage, {0, -2.4, 6.5}, 7);
	booth.take("tray", {1600, 1000}, 1600);
	table.child_of_kind<Tray>()->sweep();
	booth.wait(0.55);
	look_at(stage, {0, -2.4, 6.5}, 7);
	booth.take("tray_open", {1600, 1000}, 1600);
}

// Coins alone on the empty bed, lying, tilted and standing, from new to worn.
void kinds(Booth& booth) {
	auto [world, stage, table] = open_table(booth);
	auto put = [&](int kind, double wear, const Vec3& at, const Vec3& angles) {
		MeshNode& coin = world.make<MeshNode>("Coin", CoinLook::mesh(), CoinLook::material(kind));
		coin.set("wear", wear);
		Vec3 size = kind <= Coin::SHARD ? Coin::scale_of(static_cast<Coin::Kind>(kind)) : Vec3(1);
		coin.set_transform({scaled(turned(angles), size), at});
	};
	for (int i = 0; i < 5; ++i) {
		double x = -2.6 + 1.3 * i, wear = i / 4.0;
		put(Coin::GOLD, wear, {x, 0.07, 4.4}, {0, 0.4, 0});
		put(Coin::GOLD, wear, {x, 0.07, 3.3}, {PI, 0.2, 0});
		put(Coin::GOLD, wear, {x, 0.4, 2.3}, {0.6, 0.3 * i, 0});
		put(Coin::GOLD, wear, {x, 0.5, 1.4}, {PI / 2, 0.5 * i - 1, 0});
	}
	look_at(stage, {0, 0, 3}, 5);
	booth.take("wear", {1600, 1200}, 1600);
	// Both pictures share one world, which also holds the stage and the table, so the worn coins
	// are picked out by name.
	for (const auto& child : world.children())
		if (child->name() == "Coin") child->free();
	booth.wait(0.1);
	// Odd and even kinds stand in two staggered rows, with a tilted copy 2.5 behind: kind 3 lies
	// at x = -0.675, z = 3.2, its copy at z = 0.7.
	for (int kind = Coin::GOLD; kind <= Coin::SHARD; ++kind) {
		double x = -2.7 + 0.675 * kind, z = kind % 2 ? 3.2 : 4.3;
		put(kind, 0.1, {x, 0.1, z}, {0, 0.2, 0});
		put(kind, 0.1, {x, 0.45, z - 2.5}, {0.9, 0, 0});
	}
	look_at(stage, {0, 0, 2.8}, 5);
	booth.take("kinds", {1600, 1200}, 1600);
}

void objects(Booth& booth) {
	auto [world, stage, table] = open_table(booth);
	for (int i = 0; i < std::min(Things::count(), 6); ++i) {
		Basis turn = turned(Vec3(0, 0.5 + 0.3 * i, 0));
		MeshNode& thing = world.make<MeshNode>("Thing", Things::mesh(i), Things::material());
		// The bottom is worked out for this very turn and taken off, so each thing rests on height
		// 0 however it is turned.
		thing.set_transform({turn, {-2.2 + 2.2 * (i % 3), -Things::bottom(i, turn, Things::size_of(i)), 1.6 + 2.1 * (i / 3)}});
	}
	look_at(stage, {0, 0.3, 2.6}, 5.4);
	booth.take("objects", {1600, 1200}, 1600);
}

// The album's pictures, from above.
void prizes(Booth& booth) {
	set_has_display(true);
	World& world = booth.fresh().make<World>("Scene");
	world.air.sky = Stage::room_sky();
	Camera& camera = world.make<Camera>();
	camera.orthographic = true;
	camera.extent = 4.64;
	camera.set_position({0, 5, 0});
	// Looking straight down, the camera needs an up direction that isn't vertical; -z puts the
	// first row at the top.
	camera.look_at({0, 0, 0}, {0, 0, -1});
	Light& key = world.make<Light>("Key", Light::SUN);
	key.set_angles({radians(-58), radians(28), 0});
	for (int i = 0; i < CoinLook::PRIZE_COUNT + 2; ++i) {
		MeshNode& coin = world.make<MeshNode>("Coin", CoinLook::mesh(), CoinLook::prize_material());
		// The two extra coins repeat prizes 0 and 1 in finishes 1 and 2; the others have finish 3.
		coin.set("prize", double(i % CoinLook::PRIZE_COUNT)).set("finish", i < CoinLook::PRIZE_COUNT ? 3.0 : i - CoinLook::PRIZE_COUNT + 1.0);
		coin.set_position({(i % 6 - 2.5) * 1.16, 0, (i / 6 - 1.5) * 1.16});
	}
	booth.take("prizes", {1800, 1200}, 1800);
	camera.extent = 1.16;
	// One cell is 1.16 wide, so this frames column 0 of row 1, which is coin 6.
	camera.set_position({-2.5 * 1.16, 5, -0.5 * 1.16});
	booth.take("prize_near", {700, 700}, 700);
}

// SHEET_ONLY=kinds takes only these pictures.
Sheet sheet("coins", [](Booth& booth) {
	// Each name is looked for inside the variable, so "played tray" takes both, while "kind" takes
	// none.
	const char* only = std::getenv("SHEET_ONLY");
	for (auto [name, take] : {std::pair("played", &played), {"tray", &tray}, {"kinds", &kinds}, {"objects", &objects}, {"prizes", &prizes}})
		if (!only || std::strstr(only, name)) take(booth);
});

}  // namespace
