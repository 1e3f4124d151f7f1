/*
 * Puts one table, built from a machine's layout and a fixed seed, into a private tree and moves it
 * on in steps of a sixtieth of a second. Tests lay coins on it, run it, and then read the pushers
 * and coins directly.
 */
#pragma once

#include "engine/tree/tree.h"
#include "src/pusher/rules/machines/machines.h"

#include <gtest/gtest.h>

// A table of a machine in a tree of its own, without a display.
class PlayedTable {
public:
	// Must stay declared before the table: members are initialised in this order, and the table is
	// made inside this tree.
	Tree tree;
	Table& table;

	explicit PlayedTable(Id machine = Machines::DEFAULT, uint64_t seed = 7) : PlayedTable(Machines::make(machine), seed) {}
	explicit PlayedTable(std::shared_ptr<MachineLayout> layout, uint64_t seed = 7, const List& drives = {})
		: table(add(tree, std::move(layout), seed, drives)) {}

	void run(double seconds) {
		// Rounding keeps a product such as 20.999 from losing a step; half a second is 30 steps.
		for (int i = static_cast<int>(std::lround(seconds * 60)); i > 0; --i) tree.step(1.0 / 60);
	}
	// A coin lying still there.
	Coin& lay(Coin::Kind kind, const Vec3& at) {
		auto coin = Coin::create(kind);
		coin->set_position(at);
		return table.add_coin(std::move(coin));
	}
	double pusher_front(int drive = 0) const {
		const Table::Drive& of = table.pushers[drive];
		// The position is the middle of the body, so half its depth leads to the front edge along
		// z.
		return of.body->position().z + of.depth / 2;
	}
	// What surprises and house rules may change for a while, of the whole table.
	std::vector<std::string> settings() const {
		// Meant for comparing two moments: an ordinary coin adds nothing, while child names and
		// each drive's travel and period are always listed.
		std::vector<std::string> all;
		for (const Ref<Coin>& coin : table.coins) {
			if (coin->fate != Coin::ON_TABLE) continue;
			const bool own = coin->material() == Coin::plain_physics() || coin->material() == Coin::magnet_physics();
			if (!own || coin->constant_force() != Vec3(0, 0, 0) || coin->gravity_scale() != 1 || coin->linear_damping() != 0) all.push_back("a coin");
		}
		for (const auto& child : table.children()) all.push_back(child->name());
		for (const Table::Drive& drive : table.pushers) all.push_back(std::to_string(drive.travel) + " " + std::to_string(drive.period));
		return all;
	}

private:
	static Table& add(Tree& tree, std::shared_ptr<MachineLayout> layout, uint64_t seed, const List& drives) {
		auto made = std::make_unique<Table>();
		made->layout = std::move(layout);
		made->rng.set_seed(seed);
		made->spot_drives = drives;
		return tree.root().add(std::move(made));
	}
};
