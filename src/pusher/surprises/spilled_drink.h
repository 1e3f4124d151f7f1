#pragma once

#include "src/pusher/surprises/kit/slick.h"
#include "src/pusher/surprises/kit/surprise_kit.h"
#include "src/pusher/surprises/kit/surprise_spill.h"

// Somebody's cola tips over at the pusher and creeps toward the player. What lies in it slides like on ice, until it
// dries from the back.
class SpilledDrink : public SurpriseOf<SpilledDrink> {
public:
	static constexpr double CREEP = 15.0, HOLD = 6.0, DRY = 6.0;  // seconds
	static constexpr double WIDTH = 2.4;
	static constexpr double FRICTION = 0.06;
	static constexpr double START_GAP = 0.35;  // from where the pusher comes to
	static constexpr double EDGE_GAP = 0.3;
	static constexpr double SIDE_GAP = 1.2;
	static constexpr double DRY_SIDE = 1.5;    // coins nearer to the walls stay dry
	static constexpr double WET_Y = 0.9;

	SpilledDrink() : SurpriseOf("spilled_drink", "SPILLED DRINK", "Five-second rule does not apply to carpets or coins.", CREEP + HOLD + DRY) {
		touches_physics = true;
	}

	double x = 0;                    // the middle of the puddle
	double back_z = 0, front_z = 0;  // what is wet now
	double start_z = 0, end_z = 0;   // where it begins, and how far it gets

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
		visit("back_z", back_z);
		visit("front_z", front_z);
		visit("_start_z", start_z);
		visit("_end_z", end_z);
	}

	std::map<std::string, std::string> art() const override {
		return {{"cup", "A paper cup of cola on its side, the mouth to the right, straw and ice sliding out."}};
	}

	// Fast at first; and how much of it has dried.
	double creep() const { return 1 - std::pow(1 - SurpriseKit::ramp(age, 0, CREEP), 1 / 0.6); }
	double dried() const { return SurpriseKit::ramp(age, CREEP + HOLD, duration); }

	void start() override {
		// The machine's first pusher, though another one may reach farther.
		double reach = Table::PUSHER_FRONT_MIN_Z + table->pusher_travel;
		if (!table->pushers.empty()) reach = table->pushers[0].front_min_z + std::max(table->pushers[0].travel, table->pushers[0].stroke);
		const double room = std::max(0.0, table->layout->bed_half_width - WIDTH / 2 - SIDE_GAP);
		x = rng.real(-room, room);
		back_z = front_z = start_z = reach + START_GAP;
		end_z = table->layout->front_z - EDGE_GAP;
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		front_z = lerp(start_z, end_z, creep());
		back_z = lerp(start_z, front_z, dried());
		slick_.spread(*table, [this](const Vec3& at) { return on_puddle(at); });
	}

	void end() override { slick_.dry(); }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<DrinkView>(*this); }

private:
	Slick slick_{FRICTION};

	bool on_puddle(const Vec3& at) const {
		return dried() < 1 && std::abs(at.x - x) <= WIDTH / 2 && at.z >= back_z && at.z <= front_z && at.y > -0.3 && at.y < WET_Y &&
		       std::abs(at.x) < table->layout->bed_half_width - DRY_SIDE;
	}

	struct DrinkView : SurpriseKit::ViewOf<SpilledDrink> {
		using ViewOf::ViewOf;
		static constexpr double CUP_WIDTH = 2.6, CUP_LIFT = 0.05;
		static constexpr double SETTLE = 8.0;  // how fast the cup follows the pile under it, a second
		SurpriseSpill& spill = make<SurpriseSpill>(Color(0.2, 0.07, 0.025), Color(0.55, 0.24, 0.07), Color(1.0, 0.86, 0.66), 1.0, 0.86);
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& cup = add(SurpriseKit::piece_or_box(s, "cup", CUP_WIDTH, {0.8, 0.1, 0.1}));
		SurpriseKit::Footing footing;

		void show(double delta) override {
			const double width = WIDTH * lerp(0.55, 1.0, SurpriseKit::ramp(s.creep(), 0, 1.0 / 3)) * (1 - 0.4 * s.dried());
			spill.show_strip(s.x, SurpriseKit::bed_y(table), s.back_z, s.front_z, width, s.age, 1 - s.dried());

			const double x = s.x - 0.25, z = s.start_z + 0.15, top = footing.follow(SurpriseKit::pile_top(table, x, z, 0.8), SETTLE, delta);
			const double tip = 1 - std::pow(1 - SurpriseKit::ramp(s.age, 0, 0.5), 2.5);
			const double seen = 1 - SurpriseKit::ramp(s.dried(), 0.2, 0.3);
			SurpriseKit::place(cup, {x, top + CUP_LIFT + CUP_WIDTH * lerp(0.4, 0.22, tip), z}, 1, (1 - tip) * PI / 2);
			SurpriseKit::fade(cup, seen);
			shade.fall(table, {x, top, z}, CUP_WIDTH, seen);
		}
	};
};
