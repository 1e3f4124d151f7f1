/*
 * Swells a gum bubble on top of the pile, bursts it at SWELL and leaves a splat that fades.
 * start() picks the spot, size() gives the bubble's scale for an age, and the view places
 * everything on the height of the pile there. Only the shreds are an event rather than a function
 * of the age, so the view remembers whether it has set them off.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// Somebody under the pile chews gum, and blows a bubble up through the coins until it bursts.
class BubbleGum : public SurpriseOf<BubbleGum> {
public:
	static constexpr double SWELL = 3.2, POP = 0.25, SPLAT = 1.8;  // seconds

	BubbleGum() : SurpriseOf("bubble_gum", "BUBBLE GUM", "Somebody down there is bored.", SWELL + POP + SPLAT) {}

	double x = 0, z = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
		visit("z", z);
	}

	std::map<std::string, std::string> art() const override {
		return {{"bubble", "A tight, shining pink gum bubble on its knot."}, {"splat", "Burst gum, stuck flat in all directions."}};
	}

	double size(double time) const {
		// The square makes it start slowly: at 1.6 seconds a quarter of the growth is done, about
		// 0.51, give or take the 6% wobble. The 0 from SWELL on is what the view hides the bubble
		// by.
		return time >= SWELL ? 0 : lerp(0.15, 1.6, std::pow(time / SWELL, 2)) * (1 + 0.06 * std::sin(11 * time));
	}

	void start() override {
		x = rng.real(-0.6, 0.6) * table->layout->bed_half_width;
		z = lerp(SurpriseKit::reach_z(*table), table->layout->front_z, rng.real(0.25, 0.65));
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<GumView>(*this); }

private:
	struct GumView : SurpriseKit::ViewOf<BubbleGum> {
		using ViewOf::ViewOf;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& splat = add(SurpriseKit::piece_or_box(s, "splat", 2.7, {1.0, 0.5, 0.7}, {0.8, 0.04, 0.6}));
		Spatial& bubble = add(SurpriseKit::piece_or_box(s, "bubble", 1.9, {1.0, 0.55, 0.75, 0.85}, Vec3(0.9)));
		Particles& shreds = add(SurpriseKit::dust({1, 0.4, 0.68, 0.95}, 0.8, 16));
		SurpriseKit::Footing footing;
		// A view that is built after the burst counts it as done and doesn't throw the shreds
		// again.
		bool popped = s.age >= SWELL;

		void show(double delta) override {
			const double ground = footing.follow(SurpriseKit::pile_top(table, s.x, s.z, 0.5), 4, delta), size = s.size(s.age);
			const Vec3 foot(s.x, ground, s.z);
			bubble.set_visible(size > 0);
			// The middle rises with the size, so that the bubble grows upward from its foot.
			SurpriseKit::place(bubble, foot + Vec3(0, 0.85 * size + 0.05, 0), Vec3(size, 0.95 * size, size), 0.05 * std::sin(7 * s.age));
			shade.fall(table, foot, 1.8 * size, size > 0 ? 1 : 0);

			const double burst = SurpriseKit::ramp(s.age, SWELL, SWELL + POP);
			SurpriseKit::place(splat, foot + Vec3(0, 0.12, 0), lerp(1.6, 1.0, burst));
			// SPLAT is measured from the end, so the fading begins at 3.45 seconds, once POP is
			// over.
			SurpriseKit::fade(splat, s.age < SWELL ? 0 : SurpriseKit::ramp(s.duration - s.age, 0, SPLAT));
			if (popped || s.age < SWELL) return;
			popped = true;
			shreds.set_position(foot + Vec3(0, 1, 0));
			shreds.restart();
		}
	};
};
