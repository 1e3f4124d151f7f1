#pragma once

#include "engine/geometry/light.h"
#include "src/pusher/surprises/kit/surprise_kit.h"

// Warm light falls over the table, and the first plain coins that come down in it are worth twice as much.
class GoldenHour : public SurpriseOf<GoldenHour> {
public:
	static constexpr double WINDOW = 10.0;  // seconds
	static constexpr int MAX_GOLD = 5;
	static constexpr int WORTH = 2;

	GoldenHour() : SurpriseOf("golden_hour", "GOLDEN HOUR", "Everything looks better in this light, money most of all.", WINDOW) {
		touches_physics = true;
	}

	std::vector<Ref<Coin>> gilded;
	int count = 0;  // of those, also when they are long won

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("gilded", gilded);
		visit("count", count, 0, MAX_GOLD);
	}

	std::map<std::string, std::string> art() const override {
		return {{"sparkle", "A four-pointed golden sparkle with a white heart and a soft halo."}};
	}

	double light() const { return SurpriseKit::ramp(age, 0, 0.8) * SurpriseKit::ramp(WINDOW - age, 0, 1); }

	void start() override {
		for (const Ref<Coin>& coin : table->coins) known_.insert(coin->object_id());
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		if (age >= WINDOW) return;
		for (const Ref<Coin>& coin : table->coins) {
			if (count >= MAX_GOLD) return;
			if (!known_.insert(coin->object_id()).second) continue;
			if (coin->kind != Coin::GOLD || coin->value != 1 || coin->fate != Coin::ON_TABLE) continue;
			coin->value = WORTH;
			gilded.push_back(coin);
			++count;
		}
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<GoldView>(*this); }

private:
	std::set<uint64_t> known_;  // coins that it has looked at

	struct GoldView : SurpriseKit::ViewOf<GoldenHour> {
		explicit GoldView(GoldenHour& surprise) : ViewOf(surprise) {
			sun.color = {1.0, 0.72, 0.35};
			sun.range = 11;
			sun.set_position({0, 3, table.layout->front_z - 1.5});
			for (int i = 0; i < MAX_GOLD; ++i)
				sparkles.push_back({add(SurpriseKit::piece_or_box(s, "sparkle", 1.1, {1, 0.8, 0.2}, Vec3(0.25))), i < std::ssize(s.gilded) ? 1.0 : 0.0});
		}
		Light& sun = make<Light>("Sun");
		struct Sparkle {
			std::reference_wrapper<Spatial> piece;
			double seen;
		};
		std::vector<Sparkle> sparkles;

		void show(double delta) override {
			sun.set_energy(7 * s.light());
			for (int i = 0; i < MAX_GOLD; ++i) shine(sparkles[i], i, delta);
		}

		// It goes with its coin, and goes out when that is won.
		void shine(Sparkle& sparkle, int number, double delta) {
			constexpr double FADES = 0.25;  // seconds
			const Coin* coin = number < std::ssize(s.gilded) ? s.gilded[number].get() : nullptr;
			const bool on = coin && coin->fate == Coin::ON_TABLE;
			sparkle.seen = clamped(sparkle.seen + (on ? delta : -delta) / FADES, 0, 1);
			SurpriseKit::fade(sparkle.piece, sparkle.seen * s.light());
			if (!coin) return;
			const double size = 0.8 + 0.25 * std::sin(6 * s.age + number), roll = 0.3 * std::sin(2 * s.age + number);
			SurpriseKit::place(sparkle.piece, coin->position() + Vec3(0, 0.35, 0), size, roll);
		}
	};
};
