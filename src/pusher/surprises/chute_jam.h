/*
 * Coughs up gold coins at the drop line in three goes, from a mouth that travels between the
 * places. start() picks an x for each cough, and tick() gives those that are due and counts them
 * in `coughed`. The view reads that count to know where the mouth was, where it goes next and how
 * fresh the last puff is.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// The coin chute has something in its throat. It coughs three times, each time two coins come up.
class ChuteJam : public SurpriseOf<ChuteJam> {
public:
	static constexpr std::array<double, 3> COUGHS{0.4, 1.0, 1.5};  // seconds
	// Their sum is the upper bound of `added` in fields(), so the 6 there has to change along with
	// these.
	static constexpr std::array<int, 3> PER_COUGH{2, 2, 2};

	ChuteJam() : SurpriseOf("chute_jam", "CHUTE JAM", "Bless you. Better out than in.", 2.4) { touches_physics = true; }

	std::array<double, COUGHS.size()> xs{};  // of each cough
	int coughed = 0, added = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("xs", xs);
		visit("_coughed", coughed, 0, int(COUGHS.size()));
		visit("added", added, 0, 6);
	}

	std::map<std::string, std::string> art() const override {
		return {{"puff", "A round grey cloud of dust with a rim of light, as a comic draws a cough."},
		        {"mouth", "A mouth with full red lips, wide open, its tongue out of the way."}};
	}

	// 1 at the cough and 0 half a second later; at 0.65 seconds, a quarter second after the first,
	// it is 0.5. Before the first cough there is no time to look up, hence the test.
	double puff() const { return coughed > 0 ? 1 - SurpriseKit::ramp(age, COUGHS[coughed - 1], COUGHS[coughed - 1] + 0.5) : 0; }

	void start() override {
		for (double& x : xs) x = rng.real(-table->drop_half_width, table->drop_half_width) * 0.8;
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		for (; coughed < std::ssize(xs) && age >= COUGHS[coughed]; ++coughed) cough(xs[coughed], PER_COUGH[coughed]);
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<PuffView>(*this); }

private:
	void cough(double middle, int count) {
		for (int i = 0; i < count; ++i) {
			// Spreads the coins evenly around the middle: two of them get -0.45 and 0.45 before
			// the random part. The 2.0 matters, as a whole 2 would round the half away.
			const double half = table->drop_half_width, x = clamped(middle + (i - (count - 1) / 2.0) * 0.9 + rng.real(-0.1, 0.1), -half, half);
			const Vec3 at(x, table->layout->drop_height + 0.15 * i, table->layout->drop_z);
			if (SurpriseKit::add_coin(*table, at, {0, -0.5, 0.6}, Coin::GOLD, {0.3, 1.7 * i, 0.2})) ++added;
		}
	}

	struct PuffView : SurpriseKit::ViewOf<ChuteJam> {
		using ViewOf::ViewOf;
		Spatial& mouth = add(SurpriseKit::piece_or_box(s, "mouth", 3.4, {0.85, 0.1, 0.15}, {1.4, 0.9, 0.2}));
		Spatial& cloud = add(SurpriseKit::piece_or_box(s, "puff", 3.6, {0.6, 0.6, 0.6, 0.6}, {1.2, 0.8, 0.8}));

		void show(double) override {
			const double puff = s.puff();
			// Both stay inside the array: before the first cough they are 0 and 0, after it 0 and
			// 1, and after the third 2 and 2, where the mouth stays put.
			const int last = std::max(s.coughed - 1, 0), next = std::min(s.coughed, int(COUGHS.size()) - 1);
			// It shuts after each cough, and moves on to where the next one comes up.
			const double x = last == next ? s.xs[last] : lerp(s.xs[last], s.xs[next], SurpriseKit::ramp(s.age, COUGHS[last] + 0.2, COUGHS[next]));
			const Vec3 chute(x, table.layout->drop_height + 0.3, table.layout->drop_z + 0.3);
			// It trembles while it is nearly shut and holds still at the height of a cough.
			SurpriseKit::place(mouth, chute, Vec3(lerp(0.8, 1.1, puff), lerp(0.45, 1.25, puff), 1), 0.06 * std::sin(45 * s.age) * (1 - puff));
			SurpriseKit::fade(mouth, SurpriseKit::presence(s, 0.2, 0.4));

			SurpriseKit::fade(cloud, s.coughed > 0 ? clamped(2 * puff, 0, 1) : 0);
			// The cloud stays at the x of its own cough while the mouth moves on, and drifts down
			// and forward as the puff dies.
			const Vec3 blown = Vec3(s.xs[last], chute.y, chute.z) + Vec3(0, -0.9, 1.2) * (1 - puff * puff);
			SurpriseKit::place(cloud, blown, lerp(1.2, 0.3, puff), 0.25 * (s.coughed - 2));
		}
	};
};
