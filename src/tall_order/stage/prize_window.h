#pragma once

#include "src/looks/surface.h"

// The prize above the well: a plush animal swings on a turntable behind glass. Once it is won it hops off, falls down
// the chute beside the well and comes to rest behind the flap, until the next one is shown. That one drops in from the
// cabinet's head, where it can't be seen.
class PrizeWindow : public Spatial {
public:
	PrizeWindow();

	std::vector<MaterialRef> lamps;  // as those of TallOrderCabinet

	void show(Id animal);  // none, or no animal: an empty window
	void drop();
	Id prize() const { return prize_; }
	bool dropped() const { return dropped_; }
	Vec3 plush_at() const { return plush_->position(); }  // once dropped

protected:
	void frame(double delta) override;

private:
	Id prize_;
	bool dropped_ = false;
	double clock_ = 0;
	double coming_ = -1;     // seconds since it was let into the window; below 0: it isn't on the way
	double falling_ = -1;    // the same, down the chute
	double swinging_ = -1;   // the flap, since it was hit
	double chute_run_ = 0;   // how far the chute's arrows have come
	MaterialRef chute_art_;
	Spatial* turntable_ = nullptr;
	MeshNode* plush_ = nullptr;
	Spatial* flap_ = nullptr;

	MaterialRef lamp(int motif, const Vec2& size, double energy);
	void build_window();
	void build_chute();
	void build_door();
	Vec3 seat() const;         // of the plush on the turntable
	double slim() const;       // its scale in the chute
	void come_in(double delta);
	void fall(double delta);
	void hop(double share);
	void land(double since, double floor);
	void swing_flap(double delta);
};
