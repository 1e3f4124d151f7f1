/*
 * Knocks the coins on the table forward twice, the second time with about half the strength, while
 * a bag swings against the side of the machine. tick() gives each bump when its age has come and
 * counts it in `bumps`. The view takes its motion from the same BUMPS, so a change of the times
 * there moves both the shove and the picture.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// Somebody with a very full bag squeezes past the machine: it hits once, and then again with less heart.
class CabinetBump : public SurpriseOf<CabinetBump> {
public:
	static constexpr std::array<double, 2> BUMPS{0.35, 1.05};  // seconds
	static constexpr std::array<double, 2> STRENGTH{0.75, 0.4};

	CabinetBump() : SurpriseOf("cabinet_bump", "CABINET BUMP", "Excuse me. Pardon. Sorry. Is that a bowling trophy in there?", 2.2) {
		touches_physics = true;
	}

	double side = 1;  // -1: from the left
	int bumps = 0;    // so many were given

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("side", side, -1.0, 1.0);
		visit("_done_bumps", bumps, 0, int(BUMPS.size()));
	}

	std::map<std::string, std::string> art() const override {
		return {{"bag", "A bulging brown shopping bag with leeks, a fish tail and a trophy sticking out."}};
	}

	void start() override { side = rng.real() < 0.5 ? -1 : 1; }

	void tick(double delta) override {
		Surprise::tick(delta);
		// A loop, so that one long tick over both times still gives both bumps, in order. The
		// count keeps either from being given twice.
		for (; bumps < std::ssize(BUMPS) && age >= BUMPS[bumps]; ++bumps) bump(STRENGTH[bumps]);
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<BagView>(*this); }

private:
	void bump(double strength) {
		// Each coin draws its own sideways part, so they don't move as one block. Upward and
		// forward, the first bump gives 0.75 and 1.8, the second 0.4 and 0.96.
		for (const Ref<Coin>& coin : table->coins)
			if (coin->fate == Coin::ON_TABLE) SurpriseKit::shove(*table, *coin, Vec3(rng.real(-0.25, 0.25), 1.0, 2.4) * strength);
		table->jolted(strength);
	}

	struct BagView : SurpriseKit::ViewOf<CabinetBump> {
		using ViewOf::ViewOf;
		Spatial& bag = add(SurpriseKit::piece_or_box(s, "bag", 3.4, {0.55, 0.35, 0.2}, {1.2, 1.6, 0.9}));

		void show(double) override {
			double close = 0;
			// A bell around each bump: 1 at the very moment, and down to 0.37 a fifth of a second
			// before or after. The larger one counts.
			for (double bump : BUMPS) close = std::max(close, std::exp(-std::pow((s.age - bump) * 5, 2)));
			const double away = s.side * (1 - close);
			const Vec3 at(s.side * (table.layout->bed_half_width + 0.1) + 2.2 * away, SurpriseKit::shelf_y(table) + 1.2, table.wall_end_z - 1.4);
			SurpriseKit::place(bag, at, 1, 0.4 * away);
			SurpriseKit::fade(bag, SurpriseKit::presence(s, 0.25, 0.4));
		}
	};
};
