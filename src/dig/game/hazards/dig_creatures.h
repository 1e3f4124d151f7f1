#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigHull;
class DigRockfall;

// Three minds: drifters come to a rig that keeps still, burrowers eat their way to it, dimmers live on its light.
class DigCreatures : DigPiece {
public:
	DigCreatures(DigMine& mine, DigHull& hull, DigRockfall& rockfall) : DigPiece(mine), hull_(hull), rockfall_(rockfall) {}

	void step(double dt);
	void watch(double dt);                // whether one more comes
	int spawn(int kind, const Vec2& at);  // its place among `beasts`, or -1
	void scare_drifters(double reach);
	void clear();

private:
	DigHull& hull_;
	DigRockfall& rockfall_;

	int place_of(const DigTrip::Beast& beast) const { return static_cast<int>(&beast - mine_.beasts.data()); }
	bool lives_in(int kind, int layer) const;
	std::optional<Vec2> place_for(int kind);
	void dismiss(DigTrip::Beast& beast);
	void set_mood(DigTrip::Beast& beast, int mood);

	bool can_enter(int kind, int c, int r) const;
	bool go(DigTrip::Beast& beast, const Vec2& dir, double speed, double dt);
	void burrow(int c, int r);

	// What one of them does in a tick. `to_rig`: from where it was.
	double act(DigTrip::Beast& beast, const Vec2& to_rig, bool still, double dt);  // how much it dims the lamp
	void flee(DigTrip::Beast& beast, const Vec2& to_rig, double dt);
	void hunt(DigTrip::Beast& beast, const Vec2& to_rig, bool still, double dt);
	void wander(DigTrip::Beast& beast, const Vec2& to_rig, bool still, double dt);
	double drink_light(DigTrip::Beast& beast, const Vec2& to_rig, double dt);
	void bite(DigTrip::Beast& beast);
	void dim_lamp(double dim, double dt);
	void set_lamp_dim(double dim);
};
