#pragma once

#include "engine/geometry/drawn.h"
#include "src/pusher/rules/picks.h"

// The bumper rails along the open stretch of the bed: rubber that gives way and flashes when it kicks
// a coin back. Made anew whenever the rails move.
class BumperLook : public Spatial {
public:
	static constexpr Color RUBBER{0.92, 0.18, 0.26};

	using Spatial::Spatial;
	static BumperLook& attach(Picks& picks);

private:
	struct Rail {
		Ref<Spatial> node;
		MaterialRef strip;
		std::shared_ptr<Tween> flash;
	};
	Ref<Picks> picks_;
	Rail rails_[2];

	void build();
	Rail build_rail(int side);
	void flash(int side, double strength);
	void squash(Rail& rail, double width);
};
