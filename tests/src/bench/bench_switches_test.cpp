/*
 * Checks that a bench switch changes the running app and that undo() brings back exactly what was
 * there. A State gathers global settings and walks the whole tree for those of its nodes, so two
 * of them can be compared around turn() and undo(). The fixture opens a pusher scene in a GameApp,
 * whose root the tests hand to BenchSwitches. Some settings are static and outlast a test, so the
 * test that alters scale and threads sets them again at its end.
 */
#include "src/bench/bench_switches.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/workers.h"
#include "engine/canvas/item.h"
#include "engine/geometry/screen.h"
#include "engine/physics/world.h"
#include "engine/sound/buses.h"
#include "src/common/display_rate.h"
#include "src/common/phone_bench.h"
#include "src/prizes/things/things.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/sound/sfx.h"
#include "tests/support/pusher_app.h"

namespace {

// All that switches may touch.
struct State {
	// The values carry no names and stand in the order of the walk, so two States are equal only
	// if the trees yield the same values in the same order.
	std::vector<double> numbers;
	std::vector<std::map<Id, ShaderValue>> inputs;
	std::vector<const void*> looks;
	bool operator==(const State&) const = default;

	// The pointer reveals a material that was exchanged, the inputs one that was changed in place.
	// A null material adds an empty map, which keeps both lists equally long.
	void see(const MaterialRef& material) {
		looks.push_back(material.get());
		inputs.push_back(material ? material->inputs() : std::map<Id, ShaderValue>());
	}
	explicit State(Tree& tree) {
		numbers = {World::scale, double(World::samples), double(World::shown), double(Screen::most_frames), double(Screen::drawing), double(tree.ticks_per_second()),
		           double(Workers::threads()), double(PhysicsWorld::of(tree).running()), DisplayRate::bench_hz, double(PhoneBench::governed)};
		for (int i = 0; i < MasterEffects::count(); ++i) numbers.push_back(MasterEffects::on(i));
		tree.root().each_in_branch([this](Node& node) {
			// Packs two flags into one number: 1 for frames, 2 for ticks, 3 for both. The checks
			// below are separate ifs, as a node may be of several types.
			numbers.push_back(node.has_frames() + 2 * node.has_ticks());
			if (auto* layer = dynamic_cast<CanvasLayer*>(&node)) numbers.push_back(layer->visible());
			if (auto* placed = dynamic_cast<Spatial*>(&node)) numbers.push_back(placed->visible());
			if (auto* light = dynamic_cast<Light*>(&node)) numbers.push_back(light->casts_shadow);
			// The hundreds tell frozen coins from others as long as contacts stay below 100: 4
			// contacts on a frozen coin give 104.
			if (auto* coin = dynamic_cast<Coin*>(&node)) numbers.push_back(coin->reported_contacts() + 100 * coin->frozen());
			if (auto* sfx = dynamic_cast<Sfx*>(&node)) numbers.push_back(sfx->silent());
			if (auto* mesh = dynamic_cast<MeshNode*>(&node)) see(mesh->material());
			if (auto* copies = dynamic_cast<Instances*>(&node)) see(copies->material);
			if (auto* world = dynamic_cast<World*>(&node)) {
				see(world->air.sky);
				for (double value : {world->air.glow, world->air.reflection_energy, double(world->air.ambient.b)}) numbers.push_back(value);
			}
		});
	}
};

struct BenchSwitchesTest : PusherTest {
	GameApp app{[] { return std::make_unique<Node>("Home"); }};
	BenchSwitchesTest() {
		set_has_display(true);
		Dresser::hang_in();
	}
	PusherScene& open(Id machine) {
		// Set before the loader is made, since the loader is given no machine as an argument.
		Machines::pending = machine;
		return app.tree.root().make<PusherLoader>();
	}
	~BenchSwitchesTest() override {
		// This body runs before the app member is destroyed, so the dresser is let go while the
		// tree still stands.
		TableDresser::current = nullptr;
		set_has_display(false);
	}
};

}  // namespace

TEST_F(BenchSwitchesTest, EachChangesSomethingAndIsUndoneToWhatWasThere) {
	PusherScene& scene = open("pegs");
	scene.table->drop_thing(0, Things::DUCK);
	// A second World without glow, one effect switched off and an unusual scale: an undo that
	// restores fixed defaults instead of the earlier values would be caught.
	app.tree.root().make<World>("Matt").air.glow = 0;
	MasterEffects::add(Reverb());
	MasterEffects::add(HardLimiter());
	MasterEffects::set_on(0, false);
	World::scale = 0.8;
	Workers::set_threads(4);
	BenchSwitches switches(app.tree.root(), &scene, "pusher");

	const std::set<std::string> same_here = {"msaa4", "coins=mirror", "nohint"};
	for (const std::string& name : BenchSwitches::names()) {
		// Thinning is not undone, as CoinsAreThinnedForGood shows, so the check after undo() would
		// fail.
		if (name == "coins180" || name == "coins120") continue;
		const State before(app.tree);
		switches.turn(name);
		// Names in same_here must leave the State equal, and the others must change it.
		EXPECT_EQ(State(app.tree) == before, same_here.contains(name)) << name;
		switches.undo();
		EXPECT_TRUE(State(app.tree) == before) << name << " left something behind";
	}

	// Of two that change the same, the first one's undo counts; what is gone by then is left alone.
	const State before(app.tree);
	for (const char* name : {"half3d", "full3d", "fps60", "nodraw", "hz90", "stop-Table", "freezeall"}) switches.turn(name);
	EXPECT_FALSE(scene.table->has_ticks());
	// Freed while the switches are on, so undo() meets a node that is gone. The State then has
	// fewer numbers than before, which is why three settings are compared by themselves.
	app.tree.root().child("Matt")->free_now();
	switches.undo();
	EXPECT_TRUE(State(app.tree).numbers.size() < before.numbers.size());
	EXPECT_EQ(std::tuple(World::scale, Screen::most_frames, Screen::drawing), std::tuple(0.8, 0, true));
	World::scale = 1;
	Workers::set_threads(0);
}

TEST_F(BenchSwitchesTest, CoinsStayOnAPusherThatStoodStill) {
	PusherScene& scene = open(Machines::DEFAULT);
	BenchSwitches switches(app.tree.root(), &scene, "pusher");
	app.run(1.5 * Table::PUSHER_PERIOD);  // at the front
	switches.turn("frozen");
	// Half a period passes while the switch is on. A pusher that made up for it in one jump after
	// undo() would fling its coins, and their speed would show it.
	app.run(Table::PUSHER_PERIOD / 2);
	switches.undo();
	app.run(0.2);
	for (const Ref<Coin>& coin : scene.table->coins) EXPECT_LT(glm::length(coin->velocity()), 3);
}

TEST_F(BenchSwitchesTest, CoinsAreThinnedForGood) {
	PusherScene& scene = open(Machines::DEFAULT);
	BenchSwitches switches(app.tree.root(), &scene, "pusher");
	// Held from before the thinning, to see that the coins at the front of the list survive it.
	const Ref<Coin> first = scene.table->coins[0], second = scene.table->coins[1];
	switches.turn("coins120");
	switches.undo();
	app.run(1 / 60.0);
	EXPECT_EQ(std::tuple(switches.coin_cap, scene.table->coins_on_table()), std::tuple(120, 120));
	EXPECT_TRUE(first && second);  // from the newest on
}

TEST_F(BenchSwitchesTest, WhatIsAboutTheTableOrUnknownDoesNothingElsewhere) {
	BenchSwitches switches(app.tree.root(), nullptr, "jar");
	const State before(app.tree);
	Log::Ear ear;
	for (const char* name : {"nocoins", "coins=gold", "nonsense", "stop-Nobody"}) switches.turn(name);
	// Four names but two lines, and ElementsAre allows no others: "nonsense" and "stop-Nobody"
	// pass without a word here.
	EXPECT_THAT(ear.lines(), testing::ElementsAre("QUORVALE_BENCH switch nocoins is about the coin pusher's table; it does nothing for game=jar",
	                                              "QUORVALE_BENCH unknown coin look coins=gold (known: mirror, full, subtle, plain)"));
	EXPECT_TRUE(State(app.tree) == before);
	// known() accepts a stop- name even when no such node exists, but not an unknown coin look.
	EXPECT_TRUE(BenchSwitches::known("stop-Nobody") && BenchSwitches::known("base") && !BenchSwitches::known("coins=gold"));
}
