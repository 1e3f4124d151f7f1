/*
 * Drops a ceiling tile in front of the pusher and, while it falls and after, six gold coins at the
 * drop line. The two don't depend on each other: tick() adds the real coins by age, and the tile
 * is only drawn by the view. start() fixes where everything falls, with the coins scattered around
 * the tile's x.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A tile of the ceiling comes down, and after it the coins that somebody kept up there.
class CeilingTile : public SurpriseOf<CeilingTile> {
public:
	static constexpr int COINS = 6;
	static constexpr double FROM = 0.45, GAP = 0.12;  // seconds: the first, and between two

	CeilingTile() : SurpriseOf("ceiling_tile", "CEILING TILE", "So that is where the last owner banked.", 2.6) { touches_physics = true; }

	double x = 0;
	std::array<double, COINS> xs{};  // where they fall
	int given = 0, added = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
		visit("_xs", xs);
		visit("_given", given, 0, COINS);
		visit("added", added, 0, COINS);
	}

	std::map<std::string, std::string> art() const override {
		return {{"tile", "A square of speckled ceiling board with a bitten corner and an old coffee stain, seen flat."}};
	}

	void start() override {
		const double half = table->drop_half_width;
		x = rng.real(-0.7 * half, 0.7 * half);
		// Clamped, since the scatter can leave the drop width: with a half width of 2, x may be
		// 1.4 and a coin 0.9 further, which becomes 2.
		for (double& at : xs) at = clamped(x + rng.real(-0.9, 0.9), -half, half);
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		// Coins are due at 0.45, 0.57 and so on up to 1.05 seconds, and a long tick hands out all
		// that are due. `given` goes up even if no coin could be added, so none is tried again;
		// `added` counts those that came.
		for (; given < COINS && age >= FROM + GAP * given; ++given) {
			const Vec3 at(xs[given], table->layout->drop_height + 0.2, table->layout->drop_z);
			if (SurpriseKit::add_coin(*table, at, {0, -1, 0.3}, Coin::GOLD, Vec3(0.4, 1, 0) * given)) ++added;
		}
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<TileView>(*this); }

private:
	// It tumbles down in front of the machine, lands flat in its own dust and stays for a moment.
	struct TileView : SurpriseKit::ViewOf<CeilingTile> {
		using ViewOf::ViewOf;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& tile = add(SurpriseKit::piece_or_box(s, "tile", 2.9, {0.7, 0.7, 0.66}, {1.4, 0.08, 1.4}, SurpriseKit::FREE));
		Particles& dust = add(SurpriseKit::dust({0.86, 0.84, 0.78, 0.5}, 1.3));
		static constexpr double LANDS = 0.9;  // seconds
		SurpriseKit::Footing footing;
		// Keeps a view that is built after the landing from raising the dust again.
		bool landed = s.age >= LANDS;

		void show(double delta) override {
			const double fallen = SurpriseKit::ramp(s.age, 0, LANDS), z = SurpriseKit::reach_z(table) + 1;
			const double pile = footing.follow(SurpriseKit::pile_top(table, s.x, z, 1), 8, delta) + 0.1;
			const double seen = 1 - SurpriseKit::ramp(s.age, s.duration - 0.5, s.duration);
			// The square makes it gather speed like a real fall: after half the time it has come a
			// quarter of the way.
			const Vec3 at(s.x, lerp(ABOVE, pile, fallen * fallen), z);
			tile.set_transform({turned(Vec3(1.2 * fallen - 2.6, 0, 1.4 * fallen)), at});
			SurpriseKit::fade(tile, seen);
			shade.fall(table, at, 2.9, seen);
			if (fallen < 1 || landed) return;
			landed = true;
			dust.set_position(at);
			dust.restart();
		}
	};
};
