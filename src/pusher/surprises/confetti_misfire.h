/*
 * Fires a party popper from one side and lets ten bits of paper sail down onto the pile. start()
 * decides the side and where each bit ends, and the view flies each paper from the muzzle to its
 * place by the age alone. Papers and bits are matched by index, so `bits` has to be filled before
 * the view is built and keep its length while the view lives.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A party popper goes off, and this is all there was in it.
class ConfettiMisfire : public SurpriseOf<ConfettiMisfire> {
public:
	static constexpr double FIRE = 0.6, FALL = 3.0;  // seconds
	static constexpr int BITS = 10;

	ConfettiMisfire() : SurpriseOf("confetti_misfire", "CONFETTI MISFIRE", "Congratulations, more or less.", FIRE + FALL + 1.0) {}

	double side = 1;
	std::vector<Vec3> bits;  // where each comes to lie (x, z), and how it sways

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("side", side, -1.0, 1.0);
		visit("bits", bits);
	}

	std::map<std::string, std::string> art() const override {
		return {{"popper", "A striped party popper that aims up and to the right."}, {"confetti", "One curled bit of white paper."}};
	}

	void start() override {
		const double half = table->layout->bed_half_width, back = SurpriseKit::reach_z(*table), front = table->layout->front_z;
		side = rng.real() < 0.5 ? -1 : 1;
		// Without this a second start would add ten more to the first ten.
		bits.clear();
		for (int i = 0; i < BITS; ++i) {
			// Times the side, so that all of them land on the popper's own half of the bed.
			const double x = side * rng.real(0.1, 0.9) * half, z = lerp(back, front, rng.real(0.1, 0.8));
			bits.emplace_back(x, z, rng.real(0, TAU));
		}
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<ConfettiView>(*this); }

private:
	struct ConfettiView : SurpriseKit::ViewOf<ConfettiMisfire> {
		// The body runs after the members below are made, so the popper and the list of papers are
		// there to be used.
		explicit ConfettiView(ConfettiMisfire& surprise) : ViewOf(surprise) {
			static const std::array<Color, 4> TINTS{Color(1.0, 0.3, 0.5), {0.3, 0.8, 1.0}, {1.0, 0.9, 0.3}, {0.5, 1.0, 0.5}};
			SurpriseKit::mirror(popper, s.side > 0);
			for (size_t i = 0; i < s.bits.size(); ++i) {
				const Color& tint = TINTS[i % TINTS.size()];
				Spatial& paper = add(SurpriseKit::piece_or_box(s, "confetti", 0.7, tint, {0.14, 0.02, 0.1}));
				if (auto* picture = dynamic_cast<Sprite*>(&paper)) picture->tint = tint;
				papers.push_back({paper, {}});
			}
		}
		struct Paper {
			std::reference_wrapper<Spatial> piece;
			// One for each paper, as each lies on its own spot of the pile.
			SurpriseKit::Footing footing;
		};
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& popper = add(SurpriseKit::piece_or_box(s, "popper", 2.4, {0.9, 0.4, 0.6}, {0.3, 0.5, 0.3}));
		Particles& smoke = add(SurpriseKit::dust({0.95, 0.95, 1, 0.7}, 0.8, 9));
		std::vector<Paper> papers;
		bool fired = s.age >= FIRE;

		void show(double delta) override {
			const Vec3 muzzle = SurpriseKit::bed_middle(table) + Vec3(s.side * (table.layout->bed_half_width + 0.2), 1.4, 0);
			// The recoil jumps up within 0.12 seconds of the shot, starts to ease at 0.7 and is
			// gone at 1.0.
			const double kick = SurpriseKit::ramp(s.age, FIRE, FIRE + 0.12) * SurpriseKit::ramp(FIRE + 0.4 - s.age, 0, 0.3), seen = SurpriseKit::ramp(s.duration - s.age, 0, 0.8);
			// It strains before it goes off.
			const double strain = s.age < FIRE ? 0.1 * std::sin(60 * s.age) * s.age / FIRE : 0;
			SurpriseKit::place(popper, muzzle + Vec3(0.25 * s.side * kick, 0, 0), 1 + 0.3 * kick, strain - 0.3 * s.side * kick);
			SurpriseKit::fade(popper, seen);
			shade.fall(table, muzzle - Vec3(0.3 * s.side, 0.6, 0), 1.2, seen);
			for (size_t i = 0; i < papers.size(); ++i) fly(papers[i], s.bits[i], muzzle, seen, delta);
			if (fired || s.age < FIRE) return;
			fired = true;
			smoke.set_position(muzzle + Vec3(-0.6 * s.side, 0.5, 0));
			smoke.restart();
		}

		void fly(Paper& paper, const Vec3& bit, const Vec3& muzzle, double seen, double delta) {
			// A bit holds its resting z in y and its phase in z. `way` runs from 0 to 1 over FALL,
			// and `air` is what is left of the flight.
			const double x = bit.x, z = bit.y, phase = bit.z, way = SurpriseKit::ramp(s.age, FIRE, FIRE + FALL), air = 1 - way;
			const Vec3 rest(x, paper.footing.follow(SurpriseKit::pile_top(table, x, z, 0.4) + 0.05, 4, delta), z);
			// The flutter shrinks with `air` and the arc is 0 at both ends, so a paper leaves from
			// the muzzle and comes to lie still exactly at its rest.
			const Vec3 sway(0.12 * std::sin(5 * s.age + phase) * air, 0.6 * std::sin(PI * way) + 0.06 * std::sin(7 * s.age + phase) * air, 0);
			SurpriseKit::place(paper.piece, lerp(muzzle, rest, SurpriseKit::ease_out(way, 0.6)) + sway, 1, phase + 5 * air * std::sin(phase));
			SurpriseKit::fade(paper.piece, s.age < FIRE ? 0 : seen);
		}
	};
};
