#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// A rubber duck crosses the pusher with her four young ones in single file, and they ride it while they do.
class DuckParade : public SurpriseOf<DuckParade> {
public:
	static constexpr int DUCKS = 5;
	static constexpr double CROSS = 5.5;  // seconds
	static constexpr double GAP = 0.55;

	DuckParade() : SurpriseOf("duck_parade", "DUCK PARADE", "They have right of way. They always had.", CROSS + 0.6) {}

	double dir = 1;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("dir", dir, -1.0, 1.0);
	}

	std::map<std::string, std::string> art() const override { return {{"duck", "A yellow rubber duck with a sailor's cap and a blue scarf, looking to the left."}}; }

	double lead_x(double time, double half) const {
		return dir * lerp(-(half + 0.4), half + 0.4 + GAP * DUCKS, SurpriseKit::ramp(time, 0, CROSS));
	}

	void start() override { dir = rng.real() < 0.5 ? -1 : 1; }

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<DuckView>(*this); }

private:
	struct DuckView : SurpriseKit::ViewOf<DuckParade> {
		explicit DuckView(DuckParade& surprise) : ViewOf(surprise) {
			for (int i = 0; i < DUCKS; ++i) shades.push_back(make<SurpriseKit::Shade>());
			for (int i = DUCKS - 1; i >= 0; --i) {  // whoever is ahead hides the next
				ducks[i] = &add(SurpriseKit::piece_or_box(s, "duck", WIDTH * size(i), {1.0, 0.85, 0.2}, {0.32, 0.28, 0.22}));
				SurpriseKit::mirror(*ducks[i], s.dir > 0);
			}
		}
		std::vector<std::reference_wrapper<SurpriseKit::Shade>> shades;
		std::array<Spatial*, DUCKS> ducks{};
		std::array<SurpriseKit::Footing, DUCKS> footings;

		static constexpr double WIDTH = 1.15;
		static constexpr std::array<double, DUCKS> BEHIND{0, 0.34, 0.56, 0.78, 1};  // shares of the time that is left for it
		static double size(int duck) { return duck == 0 ? 1.75 : 1; }

		// Near the pusher's front edge: further back the machine hides them.
		double walk_z() const {
			const Table::Drive* pusher = SurpriseKit::front_drive(table);
			return pusher ? pusher->body->position().z + SurpriseKit::drive_size(pusher).z / 2 - 0.7 : table.layout->play_from_z;
		}

		void show(double delta) override {
			const double half = table.layout->bed_half_width, z = walk_z(), shelf = SurpriseKit::shelf_y(table);
			// The young ones go where she went, a moment later, and hurry.
			const double across = CROSS * (2 * half + 0.7) / (2 * half + 0.8 + GAP * DUCKS), spare = s.duration - across;
			for (int i = 0; i < DUCKS; ++i) {
				const double x = s.lead_x(s.age - spare * BEHIND[i], half), step = std::sin((i == 0 ? 7 : 13) * s.age + 1.3 * i);
				const Vec3 foot(x, footings[i].follow(std::max(shelf, SurpriseKit::pile_top(table, x, z, 0.4)), 8, delta), z);
				const bool seen = std::abs(x) < half + 0.3;
				ducks[i]->set_visible(seen);
				SurpriseKit::place(*ducks[i], foot + Vec3(0, 0.48 * size(i) + 0.09 * std::abs(step), 0), 1, 0.14 * step);
				shades[i].get().fall(table, foot, 0.95 * size(i), seen);
			}
		}
	};
};
