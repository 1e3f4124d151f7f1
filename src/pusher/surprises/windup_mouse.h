/*
 * Runs a mouse from one wall to the other in 4 seconds, slowing all the way, then gives it a last
 * hop. start() draws the direction and the lane, run_x() turns the age into a place, and the view
 * adds bounce and wobble. The direction must be set before the view is built, since the picture is
 * mirrored once, in its constructor.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A clockwork mouse races across the pile until its spring is down. Then it has one more in it.
class WindupMouse : public SurpriseOf<WindupMouse> {
public:
	static constexpr double RUN = 4.0;  // seconds

	WindupMouse() : SurpriseOf("windup_mouse", "WINDUP MOUSE", "Fully wound, no plan. We have all had that Monday.", RUN + 1.2) {}

	double dir = 1, z = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("dir", dir, -1.0, 1.0);
		visit("z", z);
	}

	std::map<std::string, std::string> art() const override {
		return {{"mouse", "A grey felt mouse on red wheels with a red key in its back, on its way to the left."}};
	}

	// Ever slower, between the walls.
	double run_x(double time) const {
		const double half = table->layout->bed_half_width - 0.7;
		// Goes from -half to half, times dir: with the ramp at 0.5 the power gives 0.33, so the
		// mouse is already 0.34 of half past the middle.
		return dir * half * (2 * (1 - std::pow(1 - SurpriseKit::ramp(time, 0, RUN), 1.6)) - 1);
	}

	void start() override {
		dir = rng.real() < 0.5 ? -1 : 1;
		z = lerp(SurpriseKit::reach_z(*table), table->layout->front_z, rng.real(0.35, 0.75));
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<MouseView>(*this); }

private:
	struct MouseView : SurpriseKit::ViewOf<WindupMouse> {
		explicit MouseView(WindupMouse& surprise) : ViewOf(surprise) { SurpriseKit::mirror(mouse, s.dir > 0); }
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& mouse = add(SurpriseKit::piece_or_box(s, "mouse", 2.7, {0.62, 0.62, 0.66}, {0.45, 0.25, 0.25}));
		SurpriseKit::Footing footing;

		void show(double delta) override {
			const double x = s.run_x(s.age), y = footing.follow(SurpriseKit::pile_top(table, x, s.z, 0.4), 12, delta);
			const double seen = SurpriseKit::presence(s, 0.2, 0.6), last = SurpriseKit::beat(s.age, std::array{RUN + 0.45}, 0.12);
			const double skitter = s.age < RUN ? std::sin(28 * s.age) : 0;
			// min() freezes the wobble at its last value when the run ends, so the mouse does not
			// drift during the hop.
			const Vec3 foot(x, y, s.z + 0.05 * std::sin(13 * std::min(s.age, RUN)));
			SurpriseKit::place(mouse, foot + Vec3(0, 0.6 + 0.04 * std::abs(skitter) + 0.22 * last, 0), 1, 0.06 * skitter - 0.3 * s.dir * last);
			SurpriseKit::fade(mouse, seen);
			shade.fall(table, foot, 2.2, seen);
		}
	};
};
