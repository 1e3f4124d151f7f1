#pragma once

#include "src/city/screen/town_builder.h"

// Fingers on the map: one looks around or uses the chosen tool, two move and zoom. A second finger calls off what the
// first had marked, and nothing is built until all have lifted.
class CityTouch {
public:
	CityTouch(CityStage& stage, CityHud& hud, TownBuilder& builder);
	void let_go();

private:
	enum Mode { IDLE, LOOK, PAINT, PINCH };
	struct Held {
		int finger;
		Vec2 at;
	};
	CityStage& stage_;
	TownBuilder& builder_;
	Mode mode_ = IDLE;
	std::vector<Held> held_;
	double moved_ = 0;  // pixels, while looking

	void press(const Finger& finger);
	void move(Held& held, const Vec2& to);
	void pinch(const Held& held, const Vec2& to);
	void lift(const Finger& finger);
};
