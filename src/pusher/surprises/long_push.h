#pragma once

#include "src/pusher/surprises/kit/surprise_kit.h"

// The pusher had a coffee: one stroke goes farther than all others.
class LongPush : public SurpriseOf<LongPush> {
public:
	static constexpr double EXTRA = 0.9;

	LongPush() : SurpriseOf("long_push", "LONG PUSH", "The pusher has discovered espresso.", 8.0) { touches_physics = true; }

	double extra = 0;
	double last_phase = 0;
	enum Stage { WAITING, LONG, OVER } stage = WAITING;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("_extra", extra, 0.0, EXTRA);
		visit("_last_phase", last_phase, 0.0, 1.0);
		visit("stage", stage, OVER);
	}

	std::map<std::string, std::string> art() const override {
		return {{"espresso", "A small white espresso cup on its saucer, full to the brim, steam in two curls."},
		        {"drowsy", "The pusher's face after a long night: two eyes with heavy lids, and a yawn."},
		        {"awake", "The same face, wide awake: red veins, tiny pupils, and all of its teeth."}};
	}

	// How much longer than now upgrades could ever make the stroke, at most EXTRA.
	static double extra_on(const Table& table) {
		const Table::Drive* drive = SurpriseKit::front_drive(table);
		if (!drive) return 0;
		const double most = (table.layout->pusher_travel + table.layout->stroke_reach) * drive->travel_share;
		return clamped(most - drive->travel, 0, EXTRA);
	}
	bool fits(const Table& on) const override { return extra_on(on) >= LEAST; }

	void start() override {
		extra = extra_on(*table);
		const Table::Drive* drive = SurpriseKit::front_drive(*table);
		if (extra < LEAST) {
			stage = OVER;
			return;
		}
		last_phase = drive->phase;
		duration = drive->period * 2.2 + 0.5;
	}

	// The table itself makes the stroke an ordinary one again when the pusher is back.
	void tick(double delta) override {
		age += delta;
		if (stage != OVER) {
			Table::Drive& drive = *SurpriseKit::front_drive(*table);
			if (drive.phase < last_phase) {
				if (stage == WAITING) drive.stroke = drive.travel + extra;
				stage = stage == WAITING ? LONG : OVER;
			}
			last_phase = drive.phase;
		}
		done = stage == OVER || age >= duration;
	}

	std::unique_ptr<SurpriseView> build_view() override { return std::make_unique<CupView>(*this); }

private:
	static constexpr double LEAST = 0.05;

	// The pusher has a face: half asleep until the coffee works. The cup rattles while it overdoes it.
	struct CupView : SurpriseKit::ViewOf<LongPush> {
		using ViewOf::ViewOf;
		SurpriseKit::Shade& shade = make<SurpriseKit::Shade>();
		Spatial& cup = add(SurpriseKit::piece_or_box(s, "espresso", 2.0, {0.95, 0.93, 0.88}, {0.4, 0.35, 0.4}, SurpriseKit::STANDING));
		SurpriseKit::Shade& chin = make<SurpriseKit::Shade>();
		Spatial& drowsy = add(SurpriseKit::piece_or_box(s, "drowsy", 3.1, {0.4, 0.5, 0.7}, {1, 0.5, 0.3}, SurpriseKit::STANDING));
		Spatial& awake = add(SurpriseKit::piece_or_box(s, "awake", 3.5, {0.95, 0.95, 1}, {1, 0.8, 0.3}, SurpriseKit::STANDING));

		void show(double) override {
			const Table::Drive* drive = SurpriseKit::front_drive(table);
			set_visible(drive);
			if (!drive) return;
			const Vec3 size = SurpriseKit::drive_size(drive);
			// It is over when the pusher is back: by then all must have gone.
			const bool works = s.stage != WAITING;
			const double rattle = works ? std::sin(50 * s.age) : 0, back = works ? SurpriseKit::ramp(1 - drive->phase, 0.02, 0.14) : 1;
			const double seen = SurpriseKit::presence(s, 0.3, 0.5) * back;
			const Vec3 at(0.03 * rattle - size.x / 2 + 1.15, SurpriseKit::shelf_y(table), drive->body->position().z + size.z / 2 - 0.35);
			SurpriseKit::place(cup, at, 1, 0.06 * rattle);
			SurpriseKit::fade(cup, seen);
			shade.fall(table, at, 1.7, seen);

			const Vec3 face(0.75 + 0.02 * rattle, at.y, at.z);
			const double breath = 0.04 * std::sin(3 * s.age);
			SurpriseKit::place(drowsy, face, Vec3(1, 1 + breath, 1), 0.08 * std::sin(1.5 * s.age));
			SurpriseKit::place(awake, face, 1 + 0.03 * rattle);
			SurpriseKit::fade(drowsy, works ? 0 : seen);
			SurpriseKit::fade(awake, works ? seen : 0);
			chin.fall(table, face, 2.6, seen);
		}
	};
};
