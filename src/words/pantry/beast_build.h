#pragma once

#include "src/prizes/plush/plush_build.h"

// One half of a hand puppet: an animal's pillow, cut open along a mouth that runs right across its face. What belongs to
// the head is sewn onto the upper half, belly and feet onto the lower one; both are lined where they meet.
class BeastBuild : public PlushBuild {
public:
	enum Half { HEAD, BELLY };
	// The mouth's height in the pillow's radii, and how much its corners rise.
	struct Mouth {
		double height = -0.1, smile = 0.25;
	};
	BeastBuild(const Vec3& radii, Half half, const Mouth& mouth) : PlushBuild(radii), half(half), mouth(mouth) {}

	const Half half;
	const Mouth mouth;

	void shell(const Color& color);
	// On the mouth's edge, so far aside (-1 to 1).
	Vec3 edge(double aside) const;
	// Half a ball with lashes along its front edge, 1 in radius around +y: closes over an eye.
	void lid(const Color& color);

private:
	double cut_at(double around) const;  // how high the cut runs there, as a globe's angle
};
