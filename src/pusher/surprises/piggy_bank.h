#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A piggy bank falls on the pile, having saved all its life for this moment.
class PiggyBank : public SurpriseOf<PiggyBank> {
public:
	static constexpr double LAND = 0.7;  // seconds
	static constexpr int COINS = 6;

	PiggyBank() : SurpriseOf("piggy_bank", "PIGGY BANK", "Early withdrawal. No penalty, some shards.", 3.4) {
		touches_physics = true;
		weight = 0.8;
	}

	Vec3 at{0, 0, 0};
	bool smashed = false;
	int added = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("at", at);
		visit("smashed", smashed);
		visit("added", added, 0, COINS);
	}

	std::map<std::string, std::string> art() const override {
		return {{"pig", "A glossy pink china piggy bank with a slot, looking worried."},
		        {"shards", "The same china in a dozen curved shards seen from above, one of them with the snout."}};
	}

	void start() override {
		const double half = table->layout->bed_half_width - SurpriseKit::SIDE_GAP - 0.6;
		at = Vec3(rng.real(-half, half) * 0.7, SurpriseKit::bed_y(*table) + 0.9, SurpriseKit::reach_z(*table) + 0.7);
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		if (age >= LAND && !smashed) smash();
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<PigView>(*this); }

private:
	// In a ring, up and mostly forward.
	void smash() {
		smashed = true;
		const double half = table->layout->bed_half_width - SurpriseKit::SIDE_GAP;
		for (int i = 0; i < COINS; ++i) {
			const double angle = TAU * i / COINS + rng.real(-0.3, 0.3), lean = rng.real(-0.6, 0.6), turn = rng.real(0, TAU);
			const double across = std::cos(angle), along = std::sin(angle);
			const Vec3 from(clamped(at.x + 0.45 * across, -half, half), at.y + 0.15 * i, at.z + 0.3 * along);
			if (SurpriseKit::add_coin(*table, from, {0.6 * across, 1.6, 0.4 + 0.5 * std::max(0.0, along)}, Coin::GOLD, {lean, turn, 0})) ++added;
		}
	}

	struct PigView : SurpriseKit::ViewOf<PiggyBank> {
		using ViewOf::ViewOf;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		MeshNode& shards = add(SurpriseKit::decal(s, "shards", {0.95, 0.6, 0.7, 0.95}));
		Spatial& pig = add(SurpriseKit::piece_or_box(s, "pig", 2.5, {0.95, 0.6, 0.7}, {1.1, 0.8, 0.8}, SurpriseKit::STANDING));
		Particles& dust = add(SurpriseKit::dust({1, 0.86, 0.88, 0.5}));
		bool burst = false;

		void show(double) override {
			const double fallen = SurpriseKit::ramp(s.age, 0, LAND), top = SurpriseKit::pile_top(table, s.at.x, s.at.z, 0.9);
			const Vec3 at(s.at.x, lerp(ABOVE, top, fallen * fallen), s.at.z);
			SurpriseKit::place(pig, at, 1, 0.3 * std::sin(9 * s.age));
			pig.set_visible(!s.smashed);
			const double seen = s.smashed ? SurpriseKit::ramp(s.duration - s.age, 0, 1) : 0;
			shards.set_transform({scaled(Basis(1.0f), Vec3(3.2, 1, 2.7)), Vec3(s.at.x, top + 0.03, s.at.z)});
			shards.set_opacity(seen);
			shade.fall(table, at, s.smashed ? 2.4 : 1.6, s.smashed ? 0.5 * seen : 1);
			if (!s.smashed || burst) return;
			burst = true;
			dust.set_position(at);
			if (s.age < LAND + 0.2) dust.restart();
		}
	};
};
