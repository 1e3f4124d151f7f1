/*
 * Walks a fly over five random stops on an upright plane near the front edge, then lets it fly
 * off. start() lays out the stops, and at_time() gives the place for any age without stored
 * progress, so the view just asks for it each time and adds the trembling.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A fly walks the glass in front of the pile and rubs its hands at what it sees.
class FlyOnGlass : public SurpriseOf<FlyOnGlass> {
public:
	static constexpr int STOPS = 5;
	static constexpr double HOP = 0.35, STAY = 1.1;  // seconds: between two stops, and at each

	FlyOnGlass() : SurpriseOf("fly_on_glass", "FLY ON THE GLASS", "It has a plan, six hands and no money.", STOPS * (HOP + STAY) + 1.0) {}

	std::vector<Vec2> stops;  // across, and up from `base_y`
	double z = 0, base_y = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("stops", stops);
		visit("z", z);
		visit("base_y", base_y);
	}

	std::map<std::string, std::string> art() const override {
		return {{"fly", "A fat green fly with huge red eyes, seen from the front, rubbing its hands."}};
	}

	Vec3 at_time(double time) const {
		constexpr double FIRST = 0.5, LEG = HOP + STAY, GONE = FIRST + STOPS * LEG;
		// Has to come before the clamp, whose upper bound would be -1 without any stops.
		if (stops.empty()) return {0, base_y, z};
		// At 2.5 seconds this is 2.0 / 1.45, so stop 1: that leg began at 1.95, the hop ended at
		// 2.3, and the fly sits. The clamp covers the time before the first leg and after the
		// last.
		const int stop = std::clamp(static_cast<int>((time - FIRST) / LEG), 0, static_cast<int>(stops.size()) - 1);
		// The first stop has none before it, so the fly comes in from the upper left.
		const Vec2 from = stop == 0 ? stops[0] + Vec2(-3, 2) : stops[stop - 1];
		const double begins = FIRST + stop * LEG;
		const Vec2 at = lerp(from, stops[stop], smoothstep(begins, begins + HOP, time)) + Vec2(4, 3) * SurpriseKit::ramp(time, GONE, GONE + 0.6);
		return {at.x, base_y + at.y, z};
	}

	void start() override {
		z = table->layout->front_z - 1.2;
		base_y = SurpriseKit::bed_y(*table) + 1.6;
		const double wide = table->layout->bed_half_width - 0.8;
		double x = rng.real(-wide, wide), y = rng.real(0, 1.4);
		stops.clear();
		for (int i = 0; i < STOPS; ++i) {
			// Stored before the step, so each stop lies within 1.6 across and 0.7 up or down of
			// the last, and the clamps keep it on its patch of glass.
			stops.emplace_back(x, y);
			x = clamped(x + rng.real(-1.6, 1.6), -wide, wide);
			y = clamped(y + rng.real(-0.7, 0.7), 0, 1.4);
		}
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<FlyView>(*this); }

private:
	struct FlyView : SurpriseKit::ViewOf<FlyOnGlass> {
		using ViewOf::ViewOf;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& fly = add(SurpriseKit::piece_or_box(s, "fly", 2.4, {0.08, 0.08, 0.1}, {0.35, 0.08, 0.3}));

		void show(double) override {
			const Vec3 at = s.at_time(s.age);
			const double seen = SurpriseKit::presence(s, 0.2, 0.3);
			SurpriseKit::place(fly, at + Vec3(0.025 * std::sin(40 * s.age), 0, 0), 1 + 0.06 * std::sin(31 * s.age), 0.12 * std::sin(2.1 * s.age));
			SurpriseKit::fade(fly, seen);
			shade.fall(table, at, 1.3, seen);
		}
	};
};
