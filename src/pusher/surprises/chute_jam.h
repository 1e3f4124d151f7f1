#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// The coin chute has something in its throat. It coughs three times, each time two coins come up.
class ChuteJam : public SurpriseOf<ChuteJam> {
public:
	static constexpr std::array<double, 3> COUGHS{0.4, 1.0, 1.5};  // seconds
	static constexpr std::array<int, 3> PER_COUGH{2, 2, 2};

	ChuteJam() : SurpriseOf("chute_jam", "CHUTE JAM", "Bless you. Better out than in.", 2.4) { touches_physics = true; }

	std::array<double, COUGHS.size()> xs{};  // of each cough
	int coughed = 0, added = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("xs", xs);
		visit("coughed", coughed, 0, int(COUGHS.size()));
		visit("added", added, 0, 6);
	}

	std::map<std::string, std::string> art() const override {
		return {{"puff", "A round grey cloud of dust with a rim of light, as a comic draws a cough."}};
	}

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
			const double half = table->drop_half_width, x = clamped(middle + (i - (count - 1) / 2.0) * 0.9 + rng.real(-0.1, 0.1), -half, half);
			const Vec3 at(x, table->layout->drop_height + 0.15 * i, table->layout->drop_z);
			if (SurpriseKit::add_coin(*table, at, {0, -0.5, 0.6}, Coin::GOLD, {0.3, 1.7 * i, 0.2})) ++added;
		}
	}

	struct PuffView : SurpriseKit::ViewOf<ChuteJam> {
		using ViewOf::ViewOf;
		Spatial& cloud = add(SurpriseKit::piece_or_box(s, "puff", 3.6, {0.6, 0.6, 0.6, 0.6}, {1.2, 0.8, 0.8}));

		void show(double) override {
			const double puff = s.puff();
			SurpriseKit::fade(cloud, clamped(2.5 * puff, 0, 1));
			if (s.coughed == 0) return;
			const Vec3 at(s.xs[s.coughed - 1], table.layout->drop_height + 0.3 + 0.4 * (1 - puff), table.layout->drop_z + 0.4);
			SurpriseKit::place(cloud, at, lerp(1.3, 0.6, puff), 0.25 * (s.coughed - 2));
		}
	};
};
