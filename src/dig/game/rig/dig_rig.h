#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigFinds;
class DigHull;

// The rig's box among the tiles, as the stick drives it: rolling, flying, falling, sliding round corners, and drilling.
class DigRig : DigPiece {
public:
	DigRig(DigMine& mine, DigHull& hull, DigFinds& finds) : DigPiece(mine), hull_(hull), finds_(finds) {}

	void drive(double dt);
	void drill(double dt);

	// False where the drill won't do. A dig that isn't sure can be taken back.
	bool start_dig(const Vec2i& tile, const Vec2i& dir, bool sure = true);
	bool can_go_back() const;  // unless rock came down behind the rig
	void let_go();             // it runs back
	bool finish_dig();         // it goes on from where it stands, and is sure; false where none ran back
	void forget_dig() { sure_ = !(back_ = false); }
	Vec2 stood() const { return mine_.state == DigTrip::DIG && !sure_ ? mine_.dig_from : mine_.pos; }

	// For who steers by whole tiles, in the middle of a step.
	Signal<int, double> moved;  // the side that blocked it, the step's length
	Signal<> cut_through;

private:
	DigHull& hull_;
	DigFinds& finds_;
	bool sure_ = true, back_ = false;  // of the dig under way

	void burn(double litres);
	bool pushing_down() const { return mine_.stick.y > DIG_AT && mine_.stick.y > std::abs(mine_.stick.x); }
	int pushing_aside() const;  // -1, 0, 1
	bool touching(int dir) const;

	void speed_up(double x, double dt);  // x: how far the stick is aside
	void centre(double dt);
	void dig_aside(int blocked);
	void make_room(double dt);
	int move_x(double dx, double dt);     // the side that blocked it
	double move_y(double dy, double dt);  // the speed of a landing
	bool slip_side(const Vec2& to, int dir, double dt);
	bool slip_up(const Vec2& to, double dt);

	void cut_to(double share);
	void run_back(double dt);
	void drive_on();
	void chain();
};
