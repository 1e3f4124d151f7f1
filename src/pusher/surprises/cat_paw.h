/*
 * Reaches a paw in over one side and pats the pile at the times in PATS, with a little dust each
 * time. start() picks the side and the depth, and reach() and pat() turn an age into how far in
 * and how far down the paw is. It is all picture: nothing here pushes a coin.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A cat reaches in over the side, pats the pile three times, and will have nothing to do with it.
class CatPaw : public SurpriseOf<CatPaw> {
public:
	static constexpr double REACH = 0.9;  // seconds
	static constexpr std::array<double, 3> PATS{1.3, 1.9, 2.4};
	static constexpr double BACK = 3.2;

	CatPaw() : SurpriseOf("cat_paw", "CAT PAW", "Nothing fell off the edge. The cat considers this your fault.", BACK + 0.6) {}

	double side = 1, z = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("side", side, -1.0, 1.0);
		visit("z", z);
	}

	std::map<std::string, std::string> art() const override {
		return {{"paw", "The striped orange foreleg of a cat with a white paw, reaching in from the left."}};
	}

	// The smaller times win at either end: it is in from 0.9 seconds, starts back at 2.7 and is
	// out at BACK.
	double reach(double time) const { return SurpriseKit::ramp(time, 0, REACH) * SurpriseKit::ramp(BACK - time, 0, 0.5); }
	double pat(double time) const { return SurpriseKit::beat(time, PATS, 0.18); }

	void start() override {
		side = rng.real() < 0.5 ? -1 : 1;
		z = lerp(SurpriseKit::reach_z(*table), table->layout->front_z, rng.real(0.35, 0.7));
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<PawView>(*this); }

private:
	struct PawView : SurpriseKit::ViewOf<CatPaw> {
		// The paw is declared further down but exists by now, as members are made before the
		// constructor's body runs.
		explicit PawView(CatPaw& surprise) : ViewOf(surprise) { SurpriseKit::mirror(paw, s.side > 0); }
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& paw = add(SurpriseKit::piece_or_box(s, "paw", 3.8, {0.95, 0.6, 0.25}, {1.4, 0.4, 0.4}));
		Particles& dust = add(SurpriseKit::dust({1, 0.9, 0.6, 0.6}, 0.6, 8));
		// Pats that are already past count as done, so a view built at 2.0 seconds starts with 2
		// and raises dust only for the third.
		int patted = static_cast<int>(std::ranges::count_if(PATS, [this](double pat) { return pat <= s.age; }));

		void show(double) override {
			const double half = table.layout->bed_half_width, pat = s.pat(s.age);
			// With a half width of 3 on the right side, the paw's middle goes from 4.6 in to 2.1,
			// and its tip is then at 1.2.
			const double x = s.side * lerp(half + 1.6, half - 0.9, SurpriseKit::ease_out(s.reach(s.age), 0.5)), tip = x - 0.9 * s.side;
			const double y = SurpriseKit::pile_top(table, x - 0.6 * s.side, s.z, 0.7), seen = SurpriseKit::presence(s, 0.25, 0.4);
			SurpriseKit::place(paw, {x, y + 0.75 - 0.4 * pat, s.z}, 1, s.side * (0.22 * pat - 0.1));
			SurpriseKit::fade(paw, seen);
			shade.fall(table, {tip, y + 0.4 - 0.4 * pat, s.z}, 1.6, seen);
			// The count is compared first, because after the last pat PATS[patted] would read past
			// the end.
			if (patted == std::ssize(PATS) || s.age < PATS[patted]) return;
			++patted;
			dust.set_position({tip, y + 0.1, s.z + 0.2});
			dust.restart();
		}
	};
};
