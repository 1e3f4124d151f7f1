#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// Closing time for the floor: a mop goes by in front of the machine, and back, as if nobody were playing.
class JanitorMop : public SurpriseOf<JanitorMop> {
public:
	static constexpr double PASS = 2.2;  // seconds
	static constexpr int PASSES = 2;

	JanitorMop() : SurpriseOf("janitor_mop", "JANITOR MOP", "Lift your feet. No, the other ones.", PASS * PASSES + 0.4) {}

	double dir = 1;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("dir", dir, -1.0, 1.0);
	}

	std::map<std::string, std::string> art() const override {
		return {{"mop", "A string mop with a wooden handle and a red clamp, leaning to the right."}};
	}

	int leg(double time) const { return std::clamp(static_cast<int>(time / PASS), 0, PASSES - 1); }
	double mop_x(double time, double half) const {
		const double begins = leg(time) * PASS, way = leg(time) % 2 ? -dir : dir;
		return way * half * (2 * smoothstep(begins, begins + PASS, time) - 1);
	}

	void start() override { dir = rng.real() < 0.5 ? -1 : 1; }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<MopView>(*this); }

private:
	// It comes down from above the picture, is swung over the tray's side walls, and goes up again.
	struct MopView : SurpriseKit::ViewOf<JanitorMop> {
		using ViewOf::ViewOf;
		Spatial& mop = add(SurpriseKit::piece_or_box(s, "mop", 2.6, {0.6, 0.6, 0.58}, {0.9, 1.6, 0.2}));
		Particles& suds = add(SurpriseKit::dust({0.92, 0.98, 1, 0.75}, 0.7, 10));
		int splashes = 0;

		void show(double) override {
			constexpr double APART = 0.45;  // seconds between two splashes
			constexpr double FROM_X = 2.0, CLEAR_X = 3.3, CLEAR = 1.7;  // it rises between these, so high that it passes over a wall
			const double x = s.mop_x(s.age, table.layout->bed_half_width + 1.5), away = 1 - SurpriseKit::presence(s, 0.4, 0.4);
			const double lifted = lerp(CLEAR * smoothstep(FROM_X, CLEAR_X, std::abs(x)), ABOVE, away * away);
			const Vec3 at(x, SurpriseKit::bed_y(table) - 0.2 + 0.06 * std::abs(std::sin(6 * s.age)) + lifted, table.layout->front_z + 0.7);
			SurpriseKit::mirror(mop, s.leg(s.age) % 2);
			SurpriseKit::place(mop, at, 1, 0.12 * std::sin(6 * s.age));
			if (const int due = static_cast<int>(s.age / APART); due != splashes && lifted < 0.3) {
				splashes = due;
				suds.set_position(at - Vec3(0, 1, 0));
				suds.restart();
			}
		}
	};
};
