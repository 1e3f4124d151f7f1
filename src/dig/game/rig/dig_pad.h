#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigRig;

// Four arrows under a thumb, as whole-tile steps: into a solid tile a dig, into an open one a glide or a drop. A tap owes
// one step; an arrow held goes on. Letting go never spoils the first step of a press, but undoes what came by holding.
//
// An arrow is one of the directions (0, -1), (0, 1), (-1, 0), (1, 0). Nothing of this is ever saved.
class DigPad : DigPiece {
public:
	DigPad(DigMine& mine, DigRig& rig);

	void press(const Vec2i& dir, bool held = false);  // held: it was down before the rules could hear it
	void release();
	Vec2i arrow() const { return arrow_; }  // the one that is held, or (0, 0)
	Vec2i owed() const { return owed_; }    // a tapped step, not yet taken
	double steer = 0;                       // -1 to 1, while up is held

	void step(double dt);  // moves the stick
	void forget();

private:
	DigRig& rig_;
	Vec2i arrow_{0, 0};
	double arrow_t_ = 0;
	Vec2i owed_{0, 0};
	double owed_t_ = 0;
	double linger_ = 0;       // seconds of pause beside something worth it
	Vec2i level_at_{-1, -1};  // where it last looked for such
	bool fell_ = false;       // off the ground since the last step

	struct Glide {
		double to;  // along x
		int dir = 0;
		bool first = true;  // the first step of its press is never cut short
		bool down = false;  // it only lines the rig up for a drop
		bool stop = false;  // it was cut short, and brakes
		double t = 0;
	};
	std::optional<Glide> glide_;

	bool flying_ = false;
	double hover_ = 0, drop_ = 0;  // seconds left

	bool busy_other(const Vec2i& dir) const;
	void let_go();
	void forget_steps();

	void take_step();
	void glide_to(double x, bool first, bool down = false);
	void extend_glide();
	void watch_glide(int blocked, double dt);
	void cut_through();

	void move_stick(double dt);
	Vec2 pushed();
	Vec2 hover(const Vec2& stick, double dt);

	void stand_level();
	bool worth_a_stop(int c, int r) const;
	int stop_worth() const;
};
