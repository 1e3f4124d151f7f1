#pragma once

#include "engine/canvas/item.h"

class DigView;

// Follows the rig, looking ahead of where it drives or digs, and shakes.
class DigCamera : public Camera2D {
public:
	static constexpr double LEAD_X = 1.6, LEAD_Y = 2.2;  // tiles, at most
	static constexpr double RATE = 6, LIFT_RATE = 20;  // the balloon would leave it behind
	static constexpr int SIDE_COLS = 1;  // are seen beside the claim: the rig is longer than its tile
	static constexpr int SKY_ROWS = 14;  // above the ground
	static constexpr int FOOT_ROWS = 4;  // and below the claim: the thumbs hide what lies there

	explicit DigCamera(const DigView& view);

	void follow(double delta);  // 0: it is there at once
	void snap();
	// What it shows and how far it looks ahead, to be kept with a trip.
	Map sight() const;
	void show_again(const Map& sight);
	void kick(double amount) { shake_ = std::max(shake_, amount); }
	double shake() const { return shake_; }

private:
	const DigView& view_;
	Vec2 lead_{0, 0};   // tiles
	Vec2 eased_{0, 0};  // before it shakes
	double shake_ = 0, shaken_ = 0;

	Vec2 wanted_lead() const;
	Vec2 goal() const;
	Vec2 within_claim(const Vec2& corner) const;
	Vec2 tremble(double delta);
};
