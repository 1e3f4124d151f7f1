#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A coin that fell off the edge long ago does it again, every night, right through the others. Nobody wins it.
class GhostCoin : public SurpriseOf<GhostCoin> {
public:
	static constexpr double ROLL = 4.0;  // seconds

	GhostCoin() : SurpriseOf("ghost_coin", "GHOST COIN", "Lost down the side in 1987. Still not over it.", ROLL + 0.6) {}

	double x = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
	}

	std::map<std::string, std::string> art() const override { return {{"ghost", "A pale blue coin standing on its edge, with the face of a sad ghost."}}; }

	void start() override { x = rng.real(-0.6, 0.6) * table->layout->bed_half_width; }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<GhostView>(*this); }

private:
	struct GhostView : SurpriseKit::ViewOf<GhostCoin> {
		using ViewOf::ViewOf;
		SurpriseKit::Glint& glow = make<SurpriseKit::Glint>(Color(0.45, 0.75, 1));
		Spatial& ghost = add(SurpriseKit::piece_or_box(s, "ghost", 2.0, {0.75, 0.9, 1.0, 0.5}, {0.08, 0.7, 0.7}));

		void show(double) override {
			constexpr double RADIUS = 0.45;
			const Vec3 from(s.x, SurpriseKit::shelf_y(table) + RADIUS, table.layout->play_from_z + 0.4);
			const Vec3 to(s.x, SurpriseKit::bed_y(table) + RADIUS, table.layout->front_z + 0.3);
			Vec3 at = lerp(from, to, SurpriseKit::ramp(s.age, 0, ROLL));
			at.y = std::max(at.y, float(SurpriseKit::pile_top(table, at.x, at.z, 0.4) + RADIUS));
			const double fallen = std::max(0.0, s.age - ROLL), seen = (0.68 + 0.15 * std::sin(13 * s.age)) * SurpriseKit::presence(s, 0.4, 0.5);
			at += Vec3(0.08 * std::sin(5 * s.age), -2 * fallen * fallen, 0);
			SurpriseKit::place(ghost, at + Vec3(0, 0.4, 0), Vec3(1 + 0.08 * std::sin(10 * s.age), 1, 1), 0.3 * std::sin(2.5 * s.age));
			SurpriseKit::fade(ghost, seen);
			glow.fall(table, at.x, at.z, 2.8, seen);
		}
	};
};
