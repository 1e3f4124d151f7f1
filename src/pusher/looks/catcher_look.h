#pragma once

#include "engine/geometry/drawn.h"
#include "src/pusher/rules/picks.h"

// The catcher's trays in the gutters. Every lost coin that the run catches lies there as a small one,
// until the tenth tips them all back into the chute.
class CatcherLook : public Spatial {
public:
	static constexpr double TRAY_LENGTH = 1.7;
	static constexpr double TRAY_DEPTH = 0.22;
	static constexpr double COIN_RADIUS = 0.3;

	using Spatial::Spatial;
	static CatcherLook& attach(Picks& picks);
	int shown() const { return shown_; }
	int shown_in(int side) const { return static_cast<int>(trays_[side > 0].coins.size()); }

private:
	struct Tray {
		Ref<Spatial> mount, hinge, floor;
		std::vector<Ref<MeshNode>> coins;
	};
	Ref<Picks> picks_;
	Tray trays_[2];
	int shown_ = 0;  // as the run counts, from 0 to 9

	double width() const;
	double from_middle() const;  // to the hinge
	void build();
	void build_tray(int side);
	void place();
	void coin_lost(const Coin& coin);
	void show_coin(int side);
	void show_caught();
	void tip();
	void throw_coin(MeshNode& coin, int index, int side);
};
