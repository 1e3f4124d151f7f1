#pragma once

#include "engine/tree/node.h"

// Keeps the phone cool over a game that one thinks about: the pantry is drawn with no more pixels than needed, and with
// fewer while the phone is warm. When the scene goes the picture is as fine as before. Off Android it rests.
class HeatWatch : public Node {
public:
	static constexpr double EVERY = 10;  // seconds

	HeatWatch() : Node("HeatWatch") {}

protected:
	void enter() override;
	void leave() override;
	void frame(double delta) override;

private:
	double before_ = 1, cool_ = 1;  // scales
	double wait_ = 0;
	bool warm_ = false;
};
