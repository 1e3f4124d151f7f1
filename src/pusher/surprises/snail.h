/*
 * Moves a snail down the bed for 11 seconds, then lets it hop near a flag for 3 while its slime
 * dries. start() fixes the lane and both ends of the way, crawl_z() and dried() turn the age into
 * progress, and the view draws from these. The two footings carry heights from one show to the
 * next.
 */
#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"
#include "src/pusher/surprises/kit/surprise_spill.h"

// A snail races the pusher. It wins, and jumps for joy under the flag.
class Snail : public SurpriseOf<Snail> {
public:
	static constexpr double CRAWL = 11.0, DRY = 3.0;  // seconds
	static constexpr double SHARE = 0.75;             // of the way to the edge
	static constexpr double TRAIL_WIDTH = 0.35;

	Snail() : SurpriseOf("snail", "SNAIL", "Outran the pusher. Nobody was more surprised than the snail.", CRAWL + DRY) { weight = 0.8; }

	double x = 0, from_z = 0, to_z = 0;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("x", x);
		visit("from_z", from_z);
		visit("to_z", to_z);
	}

	std::map<std::string, std::string> art() const override {
		return {{"snail", "A snail with a glossy brown house and eyes on stalks, coming toward the viewer."}, {"flag", "A chequered flag on a red pole."}};
	}

	double crawl_z(double time) const { return lerp(from_z, to_z, SurpriseKit::ramp(time, 0, CRAWL)); }
	double dried() const { return SurpriseKit::ramp(age, CRAWL, CRAWL + DRY); }

	void start() override {
		x = rng.real(-0.6, 0.6) * table->layout->bed_half_width;
		from_z = SurpriseKit::reach_z(*table) + 0.2;
		// Three quarters of the way: from 2, with the front at 10, it stops at 8.
		to_z = lerp(from_z, table->layout->front_z, SHARE);
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<SnailView>(*this); }

private:
	struct SnailView : SurpriseKit::ViewOf<Snail> {
		using ViewOf::ViewOf;
		SurpriseSpill& slime = make<SurpriseSpill>(Color(0.55, 0.6, 0.65), Color(0.85, 0.9, 0.95), WHITE, 0.5, 0.35);
		SurpriseKit::Shade &shade = make<SurpriseKit::Shade>(), &flag_shade = make<SurpriseKit::Shade>();
		Spatial& flag = add(SurpriseKit::piece_or_box(s, "flag", 2.2, {0.1, 0.1, 0.1}, {0.1, 1, 0.1}, SurpriseKit::STANDING));
		Spatial& snail = add(SurpriseKit::piece_or_box(s, "snail", 2.3, {0.55, 0.4, 0.25}, {0.45, 0.35, 0.25}));
		// One each, since the piles under snail and flag differ in height and a shared footing
		// would pull one toward the other.
		SurpriseKit::Footing footing, flag_footing;

		void show(double delta) override {
			const double z = s.crawl_z(s.age), y = footing.follow(SurpriseKit::pile_top(table, s.x, z, 0.35), 3, delta);
			const double stretch = 0.06 * std::sin(2.4 * s.age), seen = SurpriseKit::presence(s, 0.5, 0.8);
			// Zero until the crawl is over, so hops and flag waving start from rest; abs() gives a
			// hop about every 0.52 seconds.
			const double won = s.age > CRAWL ? s.age - CRAWL : 0, jump = 0.8 * std::abs(std::sin(6 * won));
			SurpriseKit::place(snail, {s.x, y + 0.6 + jump, z}, Vec3(1 + stretch, 1 - stretch, 1), 0.2 * std::sin(6 * won));
			SurpriseKit::fade(snail, seen);
			shade.fall(table, {s.x, y + jump, z}, 1.8, seen);

			// Beside its way, toward the middle.
			const double flag_x = s.x + (s.x > 0 ? -1.7 : 2.1);
			const Vec3 goal(flag_x, flag_footing.follow(SurpriseKit::pile_top(table, flag_x, s.to_z, 0.35), 3, delta), s.to_z);
			SurpriseKit::place(flag, goal, 1, 0.04 * std::sin(2 * s.age) + 0.3 * std::sin(9 * won));
			SurpriseKit::fade(flag, seen);
			flag_shade.fall(table, goal - Vec3(0.8, 0, 0.1), 0.7, seen);
			// The strip ends REACH behind the snail, and max() keeps it from running backward
			// before the snail has come that far.
			const double wet = std::max(0.0, z - SurpriseSpill::REACH - s.from_z);
			// While short, the strip is also faint: at a length of 0.4 its last argument is at
			// most 0.4, so it does not pop in.
			slime.show_strip(s.x, SurpriseKit::bed_y(table), s.from_z, s.from_z + wet, TRAIL_WIDTH, 0.2 * s.age, std::min(1 - s.dried(), wet));
		}
	};
};
