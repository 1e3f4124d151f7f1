#pragma once

#include "engine/tree/node.h"

class DigView;

// Dust, sparks and shakes for what happens in the ground: it hears the game's signals for that itself. While the roof of
// an open hollow holds, grit trickles from it, thicker and thicker.
class Happenings : public Node {
public:
	explicit Happenings(DigView& view);

protected:
	void frame(double delta) override;

private:
	DigView& view_;
	double trickle_ = 0;  // until the next

	void hear_finds();
	void hear_gas_and_fluids();
	void hear_quakes();
	void hear_hollows();

	struct Ring {  // around a hollow's air, in tiles
		int left, top, right, bottom;  // the last two behind it
	};
	Ring ring(int i) const;
	double worn(int i, double left) const;  // 0 to 1
	void roof_dust(int i, int count);
	void creaked(int i, double left);
	void fell(int i, bool hit);
};
