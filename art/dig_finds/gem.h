#pragma once

#include "thing.h"

// A cut or grown stone: what lies behind all of its planes. Each facet throws back light of its own.
class Gem {
public:
	Gem& plane(const Vec3& out, double far);
	// Seen from above (+z): a girdle with so many sides, steps of facets up to the table, and as many below.
	// `wide` and `tall` are half its size; `turn` puts a corner or a side up.
	static Gem cut(int sides, double wide, double tall, int steps, double turn = 0, double table = 0.55, double high = 0.42);
	// A rod with so many sides along y, pointed at its upper end or at both.
	static Gem crystal(double radius, double length, int sides = 6, bool both = false, double turn = 0.3);
	// Seen from its side, as a jeweller draws it: the table up, the point down.
	static Gem brilliant(double radius);

	void put(Thing& thing, const Color& color, double glow = 0.16, const Transform& place = {}, double wild = 0.8) const;

private:
	struct Plane {
		Vec3 out;
		float far;
	};
	std::vector<Plane> planes_;
};
