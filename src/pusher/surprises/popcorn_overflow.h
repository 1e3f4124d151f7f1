#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A bucket of popcorn lands on the pile, still popping. Each pop kicks a coin from below.
class PopcornOverflow : public SurpriseOf<PopcornOverflow> {
public:
	static constexpr std::array<double, 7> POPS{0.6, 1.0, 1.3, 1.7, 2.0, 2.4, 2.9};  // seconds
	static constexpr Vec3 KICK{0.0f, 3.4f, 2.6f};

	PopcornOverflow() : SurpriseOf("popcorn_overflow", "POPCORN OVERFLOW", "Refills are free. Apparently so is the first serving.", 4.0) {
		touches_physics = true;
	}

	struct Pop {
		Vec3 at{0, 0, 0};
		double t = 0;  // the age then

		template <class V>
		void fields(V& visit) {
			visit("at", at);
			visit("t", t);
		}
	};
	std::vector<Pop> pops;
	Vec3 at{0, 0, 0};  // the bucket
	int popped = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("pops", pops);
		visit("at", at);
		visit("_popped", popped, 0, int(POPS.size()));
	}

	std::map<std::string, std::string> art() const override {
		return {{"bucket", "A red and white striped popcorn bucket, heaped far too high."}, {"kernel", "One fat popped kernel, butter in its folds."}};
	}

	void start() override {
		const double room = std::max(0.0, table->layout->bed_half_width - SurpriseKit::SIDE_GAP - 0.6);
		at = Vec3(rng.real(-room, room), SurpriseKit::bed_y(*table), SurpriseKit::reach_z(*table) + 0.5);
	}

	void tick(double delta) override {
		Surprise::tick(delta);
		for (; popped < std::ssize(POPS) && age >= POPS[popped]; ++popped) pop();
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<PopcornView>(*this); }

private:
	void pop() {
		const Ref<Coin> coin = SurpriseKit::picked(SurpriseKit::bed_coins(*table, 1.3), rng);
		const double aside = rng.real(-0.4, 0.4);
		if (!coin) return;
		SurpriseKit::shove(*table, *coin, KICK + Vec3(aside, 0, 0));
		pops.push_back({coin->position(), age});
	}

	struct PopcornView : SurpriseKit::ViewOf<PopcornOverflow> {
		explicit PopcornView(PopcornOverflow& surprise) : ViewOf(surprise) {
			for (size_t i = 0; i < POPS.size() * (1 + SPILT); ++i)
				kernels.push_back(add(SurpriseKit::piece_or_box(s, "kernel", 1.1, {1, 0.95, 0.75}, Vec3(0.3))));
		}
		static constexpr double BURST = 0.7;  // seconds that a kernel flies
		static constexpr int SPILT = 4;       // more that each pop throws out of the bucket; they stay where they fall
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& bucket = add(SurpriseKit::piece_or_box(s, "bucket", 2.4, {0.85, 0.1, 0.12}, {0.8, 0.6, 0.6}));
		std::vector<std::reference_wrapper<Spatial>> kernels;
		double top = SurpriseKit::pile_top(table, s.at.x, s.at.z, 0.8);

		void show(double) override {
			const double fallen = SurpriseKit::ramp(s.age, 0, 0.5), seen = SurpriseKit::ramp(s.duration - s.age, 0, 0.6);
			double shake = 0;
			for (const Pop& pop : s.pops) shake = std::max(shake, 1 - SurpriseKit::ramp(s.age, pop.t, pop.t + 0.25));
			const Vec3 at(s.at.x, lerp(ABOVE, top + 0.5, fallen * fallen), s.at.z);
			SurpriseKit::place(bucket, at + Vec3(0, 0.12 * shake, 0), 1 + 0.06 * shake, 0.1 * shake * std::sin(40 * s.age));
			SurpriseKit::fade(bucket, seen);
			shade.fall(table, at - Vec3(0, 0.5, 0), 1.7, seen);
			for (size_t i = 0; i < POPS.size(); ++i) {
				const Pop* pop = i < s.pops.size() ? &s.pops[i] : nullptr;
				fly(kernels[i], pop);
				for (int k = 0; k < SPILT; ++k) spill(kernels[POPS.size() + i * SPILT + k], pop, i * SPILT + k, seen);
			}
		}

		void spill(Spatial& kernel, const Pop* pop, size_t number, double seen) {
			kernel.set_visible(pop);
			if (!pop) return;
			const double t = SurpriseKit::ramp(s.age, pop->t, pop->t + BURST), turn = 2.4 * double(number), far = 0.8 + 0.3 * double(number % 6);
			const Vec3 from(s.at.x, top + 1.3, s.at.z), way(far * std::sin(turn), -1.15, 0.9 + far * std::abs(std::cos(turn)));
			SurpriseKit::place(kernel, from + way * t + Vec3(0, 5 * t * (1 - t), 0), 0.7, turn + 5 * t);
			SurpriseKit::fade(kernel, seen);
		}

		void fly(Spatial& kernel, const Pop* pop) {
			const double t = pop ? (s.age - pop->t) / BURST : 1;
			kernel.set_visible(t < 1);
			if (t >= 1) return;
			SurpriseKit::place(kernel, pop->at + Vec3(0, 0.3 + 1.4 * t - 0.8 * t * t, 0.5 * t), lerp(0.5, 1.1, SurpriseKit::ramp(t, 0, 1.0 / 3)), 6 * t);
			SurpriseKit::fade(kernel, 1 - t * t);
		}
	};
};
