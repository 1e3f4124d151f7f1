#pragma once

#include "engine/physics/world.h"
#include "src/pusher/surprises/kit/surprise_kit.h"

// Somebody leans on the machine: for a few seconds everything slopes a little toward the player. A spirit level shows it.
class TableLean : public SurpriseOf<TableLean> {
public:
	static constexpr double RAMP = 1.0, HOLD = 3.0;  // seconds
	static constexpr double LEAN = 0.07;             // share of gravity

	TableLean() : SurpriseOf("table_lean", "TABLE LEAN", "A large man has found somewhere to rest his elbow.", 2 * RAMP + HOLD) {
		touches_physics = true;
	}

	double gravity = 30;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("_gravity", gravity, 0.0, 1000.0);
	}

	std::map<std::string, std::string> art() const override {
		return {{"level", "A red spirit level with a green vial, its bubble far from the middle."},
		        {"elbow", "A heavy arm in a checked shirt, bent: it leans on its elbow, and the hand hangs over."}};
	}

	double lean() const { return SurpriseKit::ramp(age, 0, RAMP) * SurpriseKit::ramp(duration - age, 0, RAMP); }

	void start() override { gravity = PhysicsWorld::gravity(); }

	void tick(double delta) override {
		Surprise::tick(delta);
		const Vec3 pull(0, 0, LEAN * gravity * lean());
		for (const Ref<Coin>& coin : table->coins) {
			const bool in_play = coin->fate == Coin::ON_TABLE && coin->position().z >= table->layout->play_from_z + 0.3;
			if (in_play) hold(*coin, pull);
			else let_go(coin->object_id());
		}
	}

	void end() override {
		while (!held_.empty()) let_go(held_.begin()->first);
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<LevelView>(*this); }

private:
	struct Held {
		Ref<Coin> coin;
		Vec3 own, given;  // constant forces: the coin's without this, and with it
	};
	std::map<uint64_t, Held> held_;  // by the coin's number

	// Others (a listing floor) may change a coin's force meanwhile: then theirs is the one to come back to.
	void hold(Coin& coin, const Vec3& pull) {
		const auto [entry, is_new] = held_.try_emplace(coin.object_id(), Held{coin, coin.constant_force()});
		Held& held = entry->second;
		if (is_new) coin.wake();
		else if (coin.constant_force() != held.given) held.own = coin.constant_force();
		held.given = held.own + pull * coin.mass();
		coin.set_constant_force(held.given);
	}
	void let_go(uint64_t number) {
		const auto entry = held_.find(number);
		if (entry == held_.end()) return;
		const Held& held = entry->second;
		if (held.coin && held.coin->constant_force() == held.given) held.coin->set_constant_force(held.own);
		held_.erase(entry);
	}

	struct LevelView : SurpriseKit::ViewOf<TableLean> {
		explicit LevelView(TableLean& surprise) : ViewOf(surprise) { SurpriseKit::mirror(elbow); }
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& level = add(SurpriseKit::piece_or_box(s, "level", 3.4, {0.95, 0.8, 0.1}, {2, 0.25, 0.3}));
		SurpriseKit::Shade& arm_shade = make<SurpriseKit::Shade>();
		Spatial& elbow = add(SurpriseKit::piece_or_box(s, "elbow", 4.6, {0.2, 0.3, 0.7}, {3, 0.7, 0.7}));

		void show(double) override {
			const Vec3 at(1.8 - table.layout->bed_half_width, SurpriseKit::shelf_y(table) + 2, table.wall_end_z - 0.3);
			SurpriseKit::place(level, at, 1, -0.4 * s.lean());
			const double seen = SurpriseKit::presence(s, 0.3, 0.3);
			SurpriseKit::fade(level, seen);
			shade.fall(table, at, 2.6, seen);

			// It comes down on the right wall with all its weight, sags, and is taken away again.
			const double down = SurpriseKit::ramp(s.age, 0, 0.35), up = 1 - SurpriseKit::ramp(s.duration - s.age, 0.1, 0.7);
			const double landed = SurpriseKit::ramp(s.age, 0.35, 0.75), sag = std::sin(PI * landed) * (1 - landed);
			const Vec3 rest(table.layout->bed_half_width - 0.8, SurpriseKit::shelf_y(table) + 1.5, table.wall_end_z + 0.6);
			SurpriseKit::place(elbow, rest + Vec3(0, 3.5 * (1 - down * down + up * up), 0), Vec3(1 + 0.12 * sag, 1 - 0.2 * sag, 1));
			SurpriseKit::fade(elbow, seen);
			arm_shade.fall(table, rest + Vec3(-0.4, -1 + 3.5 * (1 - down * down + up * up), 0), 3, seen);
		}
	};
};
