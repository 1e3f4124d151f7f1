/*
 * Builds the screens whose pictures the benchmarks draw, and plays one up to the moment worth
 * looking at. wanted_scenes narrows the full list by the start's arguments; a Scene holds no
 * screen yet, just a function that puts one into a Tree. OpenScene calls it once the seed and the
 * daily game are fixed, then steps frame by frame for the scene's seconds.
 */
#include "tools/benches/scenes.h"

#include "engine/base/random.h"
#include "engine/base/workers.h"
#include "engine/tree/redraw.h"
#include "src/city/screen/the_city.h"
#include "src/city/view/city_view.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/dig/screen/the_dig.h"
#include "src/dig/view/dig_view.h"
#include "src/floor/home_screen.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/scene/opening.h"

namespace {

// A gallery between water and lava, with a shaft above it.
Node& deep_dig(Tree& tree, int row) {
	auto prepared = std::make_unique<DigGame>(7);
	// These references outlast the move into TheDig: moving a unique_ptr hands on the pointer and
	// leaves the game where it is.
	DigGame& game = *prepared;
	DigWorld& world = *game.world;
	constexpr int MIDDLE = DigData::HOME_COL;
	for (int r = 0; r <= row; ++r) world.clear(MIDDLE, r);
	// Rows grow downwards. With row 804 the gallery takes rows 803 and 804 over a rock floor at
	// 805, lava lies in 807 and 808, water in 799 and 800.
	for (int c = 9; c <= 21; ++c) world.clear(c, row), world.clear(c, row - 1), world.set_kind(c, row + 1, DigData::ROCK);
	for (int c = 18; c <= 24; ++c) world.set_kind(c, row + 3, DigData::LAVA), world.set_kind(c, row + 4, DigData::LAVA);
	for (int c = 8; c <= 11; ++c) world.set_kind(c, row - 5, DigData::WATER), world.set_kind(c, row - 4, DigData::WATER);
	game.tiers.fill(5);
	game.fuel = game.tank();
	game.hull = game.max_hull();
	auto& dig = tree.root().make<TheDig>("", std::move(prepared));
	game.set_ticks(false);
	game.state = DigGame::DRIVE;
	game.on_trip = game.grounded = true;
	// Half the rig's height above the floor's upper edge at row + 1, less a hair, so that it does
	// not start inside the rock.
	game.pos = game.prev_pos = Vec2(MIDDLE + 0.5, row + 1 - DigGame::RIG_H / 2 - 0.0005);
	game.deepest = row;
	game.advance(DigGame::DT);
	dig.view->snap();
	return dig;
}

TheCity& full_town(Tree& tree, double night, bool storm = false) {
	using D = CityData;
	constexpr std::array<D::Kind, 8> LOTS = {D::RES, D::RES, D::COM, D::RES, D::IND, D::RES, D::PARK, D::RES};
	auto town = std::make_unique<CityWorld>();
	town->own_all();
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		if (town->kind[i] == D::WATER) continue;
		// The first match wins: (4, 1) is no road and becomes POWER, (4, 4) falls through to
		// LOTS[4], which is IND. LOTS[0] is out of reach, for x % 8 == 0 is road already.
		town->kind[i] = at.y % 3 == 0 || at.x % 8 == 0 ? D::ROAD : at.x % 8 == 4 && at.y % 6 == 1 ? D::POWER : LOTS[at.x % 8];
		town->level[i] = D::is_zone(town->kind[i]) ? i % 3 : 0;
	}
	town->survey();
	if (storm) town->omen = Id("storm"), town->omen_in = 2;
	auto& city = tree.root().make<TheCity>(std::move(town));
	city.view->night_fixed = night;
	return city;
}

Node& town_from_near(Tree& tree) {
	TheCity& city = full_town(tree, 1);
	city.view->look_at(CityView::spot(16, 16), CityView::ZOOM_MAX);
	return city;
}

Node& enter(Tree& tree, Id id, std::unique_ptr<Node> made) {
	Node& scene = tree.root().add(std::move(made));
	tree.set_scene(&scene, id);
	return scene;
}

Node& another_pusher(Tree& tree, Id machine) {
	// The machine travels in a shared variable, so it is set before the scene is made.
	Machines::pending = machine;
	return enter(tree, "main", Scenes::make("main"));
}

std::vector<Scene> all_scenes() {
	std::vector<Scene> all;
	for (const Games::Game& game : Games::ALL)
		all.push_back({game.id == "vuzaredadarod" ? "claw" : game.id, [id = game.scene](Tree& tree) -> Node& { return enter(tree, id, Scenes::make(id)); }, 15});
	for (const char* machine : {"tower", "pegs"}) all.push_back({machine, [machine](Tree& tree) -> Node& { return another_pusher(tree, machine); }, 15});
	all.push_back({"home", [](Tree& tree) -> Node& { return enter(tree, Lobby::SCENE, std::make_unique<HomeScreen>()); }, 6});
	const int row = std::atoi(StartArguments::value("row").value_or("804").c_str());
	all.push_back({"dig_lava", [row](Tree& tree) -> Node& { return deep_dig(tree, row); }, 2});
	all.push_back({"city_day", [](Tree& tree) -> Node& { return full_town(tree, 0); }, 2});
	all.push_back({"city_dusk", [](Tree& tree) -> Node& { return full_town(tree, 0.6); }, 2});
	all.push_back({"city_near", town_from_near, 2});
	all.push_back({"city_rain", [](Tree& tree) -> Node& { return full_town(tree, 0, true); }, 4});
	std::ranges::stable_partition(all, [](const Scene& scene) { return scene.name == "pusher"; });
	return all;
}

}  // namespace

std::vector<Scene> wanted_scenes() {
	std::vector<std::string> names;
	// An argument with = in it is a setting, such as row, and picks no scene; names that fit none
	// leave the list empty.
	for (const std::string& argument : StartArguments::all())
		if (argument.find('=') == argument.npos) names.push_back(argument);
	std::vector<Scene> all = all_scenes();
	if (!names.empty()) std::erase_if(all, [&](const Scene& scene) { return !std::ranges::count(names, scene.name); });
	return all;
}

const Vec2 OpenScene::PAGE(1080, 2400);

OpenScene::OpenScene(const Scene& scene) {
	Seeds::fix(7);
	Arcade::pending_daily = {{"date", Opening::BENCH_DATE}, {"seed", 7}};
	play_ = hand_on(scene.open(tree_));
	for (double left = scene.seconds; left > 0; left -= 1.0 / 60) step();
}

void OpenScene::step() {
	constexpr double FRAME = 1.0 / 60;
	Workers::settle(10);
	// Time passes by a fixed sixtieth of a second, however long the frame really took.
	Clock::advance(FRAME);
	play_();
	Redraw::ask();
	tree_.step(FRAME);
}
