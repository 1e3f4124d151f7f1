#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A finger as long as the bed is deep reaches in and flicks one coin toward the edge. Twice, to be sure.
class GiantFinger : public SurpriseOf<GiantFinger> {
public:
	static constexpr std::array<double, 2> FLICKS{1.0, 2.2};  // seconds
	static constexpr Vec3 FLICK{0.0f, 1.4f, 6.5f};

	GiantFinger() : SurpriseOf("giant_finger", "GIANT FINGER", "Management denies having hands this size.", 3.2) { touches_physics = true; }

	Ref<Coin> target;
	Vec3 aim{0, 0, 0};
	int flicked = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("target", target);
		visit("aim", aim);
		visit("_flicked", flicked, 0, int(FLICKS.size()));
	}

	std::map<std::string, std::string> art() const override {
		return {{"finger", "A huge pointing finger from above, knuckles and a white cuff at the top, the neat nail at the bottom."}};
	}

	bool holds() const { return target && target->fate == Coin::ON_TABLE; }

	// One near the edge, else one in front of the middle, else any.
	void start() override {
		const std::vector<Ref<Coin>> lying = SurpriseKit::bed_coins(*table, SurpriseKit::SIDE_GAP + 0.3);
		std::vector<Ref<Coin>> pool;
		for (double from : {table->layout->front_z - 1.3, double(SurpriseKit::bed_middle(*table).z), -1e9})
			if (pool.empty()) std::ranges::copy_if(lying, std::back_inserter(pool), [&](const Ref<Coin>& coin) { return coin->position().z > from; });
		target = SurpriseKit::picked(pool, rng);
		if (target) aim = target->position();
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		if (holds() && flicked < std::ssize(FLICKS)) aim = target->position();
		for (; flicked < std::ssize(FLICKS) && age >= FLICKS[flicked]; ++flicked)
			if (holds()) SurpriseKit::shove(*table, *target, FLICK);
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<FingerView>(*this); }

private:
	// It comes down from above the picture, arm and all, and goes back up there.
	struct FingerView : SurpriseKit::ViewOf<GiantFinger> {
		explicit FingerView(GiantFinger& surprise) : ViewOf(surprise) {
			set_visible(s.target || s.aim != Vec3(0, 0, 0));  // the target may be flicked off by now
			finger.make<SurpriseKit::Cord>(1.8, Material::unlit(WHITE, Material::MIX, felt())).hold({0.1, 1, -1.25});
		}
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& finger = add(SurpriseKit::piece_or_box(s, "finger", 3.8, {0.9, 0.7, 0.58}, {0.45, 2.2, 0.45}));

		// The painted sleeve's, across the arm: round, with the light from the left.
		static TextureRef felt() {
			constexpr int ACROSS = 32;
			Picture picture(ACROSS, 1);
			for (int x = 0; x < ACROSS; ++x)
				picture.set(x, 0, lerp(Color(0.01, 0.02, 0.14), Color(0.13, 0.18, 0.42), std::sin(PI * std::sqrt((x + 0.5) / ACROSS))));
			return std::make_shared<Texture>(std::move(picture));
		}

		void show(double) override {
			double near = 0;
			for (double flick : FLICKS) near = std::max(near, 1 - std::abs(s.age - flick + 0.1) / 0.6);
			const double away = 1 - SurpriseKit::presence(s, 0.7, 0.7);
			const Vec3 tip = s.aim + Vec3(0, lerp(3 * (1 - near), ABOVE, away * away), 0);
			SurpriseKit::place(finger, tip + Vec3(0, 2, -0.75));
			shade.fall(table, tip, 1.4);
		}
	};
};
