#pragma once

#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/surprises/kit/surprise_kit.h"

// A china cat pops up on the rail and waves. The next prize coin brings a plush animal that the player lacks.
class LuckyCat : public SurpriseOf<LuckyCat> {
public:
	static constexpr double WAVE = 1.2;  // seconds until it has given

	LuckyCat() : SurpriseOf("lucky_cat", "LUCKY CAT", "It waves at everyone. This time it meant you.", 4.5) { weight = 0.8; }

	Id gift;  // empty: nothing to give
	double side = 1;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("gift", gift, [](Id id) { return id.empty() || Prizes::has(id); });
		visit("side", side, -1.0, 1.0);
	}

	std::map<std::string, std::string> art() const override {
		return {{"cat", "A white china beckoning cat with a red collar, a bell and a gold coin, one paw up."}};
	}

	void start() override {
		side = rng.real() < 0.5 ? -1 : 1;
		const double share = rng.real();
		gift = Id();
		if (!run || !run->next_prize.empty()) return;
		std::vector<Id> missing = Prizes::ids();
		if (run->save) std::erase_if(missing, [this](Id id) { return run->save->prize_count(id) > 0; });
		if (!missing.empty()) gift = missing[static_cast<size_t>(share * static_cast<double>(missing.size())) % missing.size()];
	}

	void tick(double delta) override {
		const bool waved = age >= WAVE;
		Surprise::tick(delta);
		if (!waved && age >= WAVE && !gift.empty() && run && run->next_prize.empty()) run->next_prize = gift;
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<CatView>(*this); }

private:
	// It rocks from side to side, like the ones in shop windows, and faster while it means it.
	struct CatView : SurpriseKit::ViewOf<LuckyCat> {
		using ViewOf::ViewOf;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& cat = add(SurpriseKit::piece_or_box(s, "cat", 2.7, {0.97, 0.95, 0.9}, {0.7, 0.9, 0.6}));
		Particles& luck = add(SurpriseKit::dust({1, 0.92, 0.5, 1}, 0.45, 22));
		bool waved = s.age >= WAVE;

		void show(double) override {
			const double speed = std::abs(s.age - WAVE) < 0.6 ? 11 : 5, seen = SurpriseKit::ramp(s.duration - s.age, 0, 0.5);
			const Vec3 rail(s.side * (table.layout->bed_half_width - 0.3), SurpriseKit::bed_y(table) + 1.0, table.layout->front_z - 1.6);
			const double size = lerp(0.2, 1.0, SurpriseKit::ease_out(s.age / 0.35, 0.4));
			SurpriseKit::place(cat, rail + Vec3(-0.5 * s.side, 0.3 + 0.08 * std::abs(std::sin(s.age * speed)), 0), size, 0.14 * std::sin(s.age * speed));
			SurpriseKit::fade(cat, seen);
			shade.fall(table, rail - Vec3(0.5 * s.side, 0.9, 0), 2.2, seen);
			if (waved || s.age < WAVE) return;
			waved = true;
			luck.set_position(rail + Vec3(0.75 - 0.5 * s.side, 1.4, 0));
			luck.restart();
		}
	};
};
