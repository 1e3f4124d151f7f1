#pragma once

#include "art/paint/diorama.h"

// A figure sewn from soft parts: a plush animal, an insect, a cushion. Parts melt into each other at
// their seams. It faces +z; a body of radius 1 is the usual size.
class Felt {
public:
	// An egg; later parts lie over earlier ones in colour as well.
	Felt& egg(const Vec3& at, const Vec3& radii, const Color& color, const Vec3& angles = {0, 0, 0}, double seam = 0.08);
	// An ear, horn, leg or tail: round at both ends. `flat` below 1 presses it from front to back.
	Felt& limb(const Vec3& from, const Vec3& to, double radius, double end_radius, const Color& color, double flat = 1,
		double seam = 0.06);
	// Only colours the skin of the parts so far, where it lies inside of this egg.
	Felt& patch(const Vec3& at, const Vec3& radii, const Color& color, const Vec3& angles = {0, 0, 0});
	// A glossy bead with a light in it, sunk into the skin toward which it looks.
	Felt& eye(const Vec3& toward, double radius, const Color& color = {0.03, 0.02, 0.03});
	// Both sides at once.
	Felt& eyes(const Vec3& toward, double radius, const Color& color = {0.03, 0.02, 0.03});
	Felt& bead(const Vec3& at, const Vec3& radii, const Color& color);  // hard and glossy: noses, beaks

	// Takes the eyes out again, for who draws them himself.
	Felt& blind();

	void put(Diorama& scene, const Transform& place) const;

private:
	struct Part {
		bool limb;
		Vec3 at, end, radii;  // a limb's radii are those of its two ends, and how flat it is
		Basis back;
		Color color;
		float seam;
		Vec3 middle;
		float reach;  // all of it is this near to its middle
		float distance(const Vec3& p) const;
	};
	static Part egg_part(const Vec3& at, const Vec3& radii, const Color& color, const Vec3& angles, double seam);
	struct Patch {
		Part area;
		size_t over;  // the parts before it
	};
	struct Bead {
		Vec3 at, radii;
		Color color;
		bool lit;
	};
	std::vector<Part> parts_;
	std::vector<Patch> patches_;
	std::vector<Bead> beads_;
	mutable FormRef form_;

	static float distance(const std::vector<Part>& parts, const Vec3& p);
	Vec3 skin(const Vec3& toward) const;
};
