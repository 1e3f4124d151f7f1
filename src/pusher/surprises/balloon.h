/*
 * Lets a balloon rise from below the bed on a swaying path and swaps it for scraps when the age
 * reaches DRIFT. start() draws the two ends of the path and the tint once. The view then works out
 * each picture from the age and these fields alone, so it keeps no animation state of its own and
 * can be built at any age.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A balloon drifts up over the table in the best of moods, grows a little, and a little more.
class Balloon : public SurpriseOf<Balloon> {
public:
	static constexpr double DRIFT = 4.2, POPPED = 0.5;  // seconds

	Balloon() : SurpriseOf("balloon", "BALLOON", "It had so much to live for, and so little room.", DRIFT + POPPED + 0.3) {}

	double from_x = 0, to_x = 0;
	Color tint;  // of the plain shapes

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("from_x", from_x);
		visit("to_x", to_x);
		visit("tint", tint);
	}

	std::map<std::string, std::string> art() const override {
		return {{"balloon", "A red balloon on a white string with a smile printed on it."}, {"scraps", "Its shreds in the air, half a smile on the largest."}};
	}

	void start() override {
		static const std::array<Color, 4> TINTS{Color(1.0, 0.45, 0.5), {0.5, 0.75, 1.0}, {1.0, 0.85, 0.35}, {0.6, 1.0, 0.6}};
		const double half = table->layout->bed_half_width;
		from_x = rng.real(-1, 1) * half;
		to_x = rng.real(-0.6, 0.6) * half;
		tint = TINTS[rng.bits() % TINTS.size()];
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<BalloonView>(*this); }

private:
	struct BalloonView : SurpriseKit::ViewOf<Balloon> {
		using ViewOf::ViewOf;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		// The tint is taken here once, so it has to be set before the view is built.
		Spatial& balloon = add(SurpriseKit::piece_or_box(s, "balloon", 2.3, s.tint, {0.7, 0.85, 0.7}));
		Spatial& scraps = add(SurpriseKit::piece_or_box(s, "scraps", 3.2, s.tint, {0.9, 0.5, 0.05}));

		void show(double) override {
			const double bed = SurpriseKit::bed_y(table);
			const Vec3 from(s.from_x, bed - 6, table.layout->front_z + 5), to(s.to_x, bed + 3.4, table.layout->play_from_z + 1);
			const Vec3 at = lerp(from, to, smoothstep(0, DRIFT, s.age)) + Vec3(0.35 * std::sin(1.7 * s.age), 0.15 * std::sin(2.9 * s.age), 0);
			// Its last moment is all trembling.
			const double tight = SurpriseKit::ramp(s.age, DRIFT - 0.4, DRIFT);
			balloon.set_visible(s.age < DRIFT);
			// For the last 0.4 seconds, from 3.8 to 4.2, it swells by a quarter and a fast shake
			// comes on top of the slow sway.
			SurpriseKit::place(balloon, at, 1 + 0.25 * tight, 0.12 * std::sin(1.7 * s.age + 1) + 0.08 * tight * std::sin(70 * s.age));
			shade.fall(table, at - Vec3(0, 1, 0), 1.4, s.age < DRIFT ? 1 : 0);

			// The scraps have all the time that is left, 5.0 - 4.2 = 0.8 seconds, and not just
			// POPPED.
			const double gone = SurpriseKit::ramp(s.age, DRIFT, s.duration);
			SurpriseKit::place(scraps, to - Vec3(0, 0.8 * gone * gone, 0), lerp(0.6, 1.3, gone), 0.3 * gone);
			// Squared, so that they stay clear at first: halfway through they still have 0.75 of
			// their opacity.
			SurpriseKit::fade(scraps, s.age < DRIFT ? 0 : 1 - gone * gone);
		}
	};
};
