#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// The groundskeeper blows his leaves into the machine, and the coins along with them.
class LeafBlower : public SurpriseOf<LeafBlower> {
public:
	static constexpr double BLOW = 2.8, RAMP = 0.6;  // seconds
	static constexpr double LANE = 2.2;
	static constexpr double PUSH = 18.0;
	static constexpr double CREEP = 0.9;  // coins as fast as this get no more

	LeafBlower() : SurpriseOf("leaf_blower", "LEAF BLOWER", "There isn't a tree for miles. He is very thorough.", BLOW + 0.6) { touches_physics = true; }

	double x = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
	}

	std::map<std::string, std::string> art() const override {
		return {{"blower", "An orange leaf blower from behind, its black tube pointing at the viewer and down."},
		        {"leaf", "One fresh leaf, green going red at the tips."}};
	}

	double blast() const { return age > BLOW ? 0 : SurpriseKit::ramp(age, 0, RAMP) * SurpriseKit::ramp(BLOW - age, 0, RAMP); }

	void start() override {
		const double room = std::max(0.0, table->layout->bed_half_width - SurpriseKit::SIDE_GAP - LANE / 2);
		x = rng.real(-room, room);
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		if (blast() <= 0) return;
		for (const Ref<Coin>& coin : SurpriseKit::bed_coins(*table)) blow(*coin);
		for (const Ref<Coin>& coin : SurpriseKit::shelf_coins(*table)) blow(*coin);
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<BlowerView>(*this); }

private:
	void blow(Coin& coin) {
		const double slack = clamped(1 - coin.velocity().z / CREEP, 0, 1);
		if (std::abs(coin.position().x - x) > LANE / 2 || slack <= 0) return;
		coin.wake();
		coin.apply_force({0, 0, PUSH * blast() * slack * coin.mass()});
	}

	struct BlowerView : SurpriseKit::ViewOf<LeafBlower> {
		static constexpr int LEAVES = 7;
		explicit BlowerView(LeafBlower& surprise) : ViewOf(surprise) {
			for (int i = 0; i < LEAVES; ++i)
				leaves.push_back(add(SurpriseKit::piece_or_box(s, "leaf", 1.2, {0.9, 0.45, 0.1}, {0.35, 0.03, 0.3})));
		}
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& blower = add(SurpriseKit::piece_or_box(s, "blower", 3.8, {0.95, 0.45, 0.1}, {1, 0.5, 1.4}));
		std::vector<std::reference_wrapper<Spatial>> leaves;

		void show(double) override {
			const double seen = SurpriseKit::presence(s, 0.4, 0.4), shelf = SurpriseKit::shelf_y(table), back = table.layout->play_from_z;
			const Vec3 at(clamped(s.x - 1, -2.2, 2.2), shelf + 1.7 + 0.04 * std::sin(60 * s.age) * s.blast(), back - 0.2 + 0.6 * seen);
			SurpriseKit::place(blower, at);
			SurpriseKit::fade(blower, seen);
			shade.fall(table, at, 2.2, seen);
			for (int i = 0; i < LEAVES; ++i) {
				const double way = floor_mod(0.7 * s.age + double(i) / LEAVES, 1.0);
				const Vec3 leaf(s.x + 1.2 * std::sin(2.3 * i + 3 * s.age), shelf + 1.6 - 1.2 * way + 0.3 * std::sin(7 * s.age + i),
				                lerp(back + 0.4, table.layout->front_z + 0.6, way));
				SurpriseKit::place(leaves[i], leaf, 1, (2 + i) * s.age);
				SurpriseKit::fade(leaves[i], seen * clamped(2 * s.blast(), 0, 1) * SurpriseKit::ramp(way, 0, 0.08) * SurpriseKit::ramp(1 - way, 0, 0.08));
			}
		}
	};
};
