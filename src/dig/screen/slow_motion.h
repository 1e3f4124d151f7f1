#pragma once

#include "engine/tree/tree.h"

// A blink in which the whole game runs slower, for what was close. It never outlives the scene.
class SlowMotion : public Node {
public:
	static constexpr double SPEED = 1 / 3.0, SECONDS = 0.1;  // of real time

	SlowMotion() : Node("SlowMotion") {}

	void begin() {
		left_ = SECONDS;
		tree()->time_scale = SPEED;
	}
	void end() {
		left_ = 0;
		if (tree()->time_scale == SPEED) tree()->time_scale = 1;
	}

protected:
	void frame(double delta) override {
		if (left_ > 0 && (left_ -= delta / std::max(tree()->time_scale, 0.01)) <= 0) end();
	}
	void leave() override { end(); }

private:
	double left_ = 0;
};
