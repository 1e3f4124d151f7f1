#pragma once

#include "engine/ui/control.h"
#include "src/dig/game/state/dig_mine.h"

namespace DigWidgets {

struct Progress {
	int64_t have = 0, need = 1;
	double share() const { return double(have) / double(need); }
};
// How far a posted job has come with what is in the bay. `have` may be more than is asked for.
Progress job_progress(const DigMine& game, const DigRecord::Job& job);

// The posted job that is nearest to done, and beside it what wears the hull now: HEAT, CRUSH.
class Tracker : public Control {
public:
	static constexpr double WARNING = 0.7;  // seconds
	static constexpr int BLINK = 250;       // msec

	Tracker();
	// Folded, it shows no job.
	void track(const DigMine& game, bool folded = false);
	void warn(DigTrip::Hurt cause, double seconds = WARNING);  // HEAT or PRESSURE; set anew each time
	double pressure() const { return pressure_; }
	std::string shown_text() const override { return now_.text; }

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	struct Reading {
		std::string text;
		int twentieths = 0;
		bool heat = false, pressure = false, blink = false;
		bool operator==(const Reading&) const = default;
	} now_;
	double heat_ = 0, pressure_ = 0;  // seconds left

	void show(Reading reading);
	void draw_job(Canvas& canvas, double width) const;
	void draw_chip(Canvas& canvas, double x, bool is_heat) const;
};

}  // namespace DigWidgets
