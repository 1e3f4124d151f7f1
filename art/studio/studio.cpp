/*
 * Sets up a coin pusher for pictures and drives its time by hand. The public constructor runs
 * world_for() before it delegates, so display, dresser, machine and page are set before stage and
 * table are made.
 */
#include "art/studio/studio.h"

#include "engine/base/switches.h"
#include "engine/tree/tree.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/machines/pegs.h"

static World& world_for(Tree& tree, Id machine, const Vec2& page) {
	set_has_display(true);
	Dresser::hang_in();
	Machines::playing = machine;
	World& world = tree.root().make<World>("Scene");
	World::set_page(page);
	return world;
}

static std::unique_ptr<Table> table_of(Id machine) {
	auto table = std::make_unique<Table>();
	table->layout = Machines::make(machine);
	return table;
}

Studio::Studio(Tree& tree, Id machine, const Vec2& page) : Studio(tree, world_for(tree, machine, page), machine) {}

Studio::Studio(Tree& tree, World& world, Id machine)
	: stage(world.make<Stage>()), table(world.add(table_of(machine))), tree_(tree) {
	table.start_fresh();
}

void Studio::wait(double seconds) {
	// Steps whole ticks, so a part of one counts as one; the 1e-6 keeps rounding from adding
	// another.
	for (double left = seconds; left > 1e-6; left -= tree_.tick_length()) tree_.step(tree_.tick_length());
}

void Studio::play(int coins) {
	for (int i = 0; i < coins; ++i) {
		wait(0.35);
		// Each fifth coin is special, kinds 1 to 8 in turn: coin 4 is kind 1, coin 39 kind 8, coin
		// 44 kind 1 again.
		table.drop_coin(2.2 * std::sin(i * 2.4), i % 5 == 4 ? Coin::Kind(1 + i / 5 % 8) : Coin::GOLD);
	}
	wait(1.5);
	if (auto* pegs = dynamic_cast<PegWorks*>(table.layout.get())) pegs->relight();
}

void Studio::look_at(const Vec3& target, double height) {
	Camera& camera = *stage.camera;
	camera.angle = degrees(2 * std::atan(height / 2 / glm::distance(camera.position(), target)));
	camera.look_at(target);
}
