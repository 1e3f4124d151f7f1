#pragma once

#include "src/city/screen/town_builder.h"

// Fingers on the map: one looks around or uses the chosen tool, two move and zoom. A second finger calls off what the
// first had marked, and nothing is built until all have lifted. A map that was flung glides on a little, and a tool that
// is dragged to the map's side takes it along. Dragged off the map it builds nothing.
class CityTouch : public Node {
public:
	CityTouch(CityStage& stage, CityHud& hud, TownBuilder& builder);
	void let_go();

protected:
	void frame(double delta) override;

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
	Vec2 gone_{0, 0};   // of them, since the last frame
	Vec2 speed_{0, 0};  // pixels a second

	void press(const Finger& finger);
	void push_on(double delta);
	void move(Held& held, const Vec2& to);
	void pinch(const Held& held, const Vec2& to);
	void lift(const Finger& finger);
};
