#pragma once

#include "src/prizes/things/kit/looks.h"
#include "src/prizes/things/thing_def.h"

// Models a thing as one skin around pieces that melt into each other. A piece is a solid, told by
// the distance from its surface, with a look; turns are of its own frame, about its centre.
namespace SkinKit {
using ThingShapes::smin;
using Solid = ThingBuilder::Solid;
using Points = std::vector<Vec3>;
using Outline = std::vector<Vec2>;  // closed
const Basis UPRIGHT(1.0f);

struct Piece {
	Solid d;
	LookAt look = {};
	double k = -1;     // how softly it joins what stands before it; below 0: as the whole thing does
	bool sub = false;  // cuts away from what stands before it instead
};
// A cut shows the first piece's look unless it has its own.
inline Piece carved(Solid d, LookAt look = {}) { return {std::move(d), std::move(look), -1, true}; }
using Pieces = std::vector<Piece>;

// The skin, on a grid of `cell`, with places between the pieces darkened down to `shade`. The region should
// hold the thing; it grows where it doesn't.
void solid(B& b, const Pieces& pieces, const B::Region& region, double cell = 0.03, double k = 0.02, double shade = 0.35);

Solid sd_sphere(const Vec3& c, double r);
Solid sd_ellipsoid(const Vec3& c, const Vec3& r, const Basis& turn = UPRIGHT);
Solid sd_box(const Vec3& c, const Vec3& half, double round = 0, const Basis& turn = UPRIGHT);
Solid sd_capsule(const Vec3& a, const Vec3& b, double r);
Solid sd_cone(const Vec3& a, const Vec3& b, double r1, double r2);  // with round ends
Solid sd_torus(const Vec3& c, double big, double small, const Basis& turn = UPRIGHT);        // lies flat
Solid sd_cyl(const Vec3& c, double r, double half, double round = 0, const Basis& turn = UPRIGHT);  // stands
Solid sd_chain(const Points& points, double r);
// Turned about the y axis, as wide at each height as told.
Solid sd_spun(std::function<double(double y)> r_of, double y0, double y1, double round = 0);
// An outline in (x, z), as thick as twice `half` about that height.
Solid sd_plate(const Outline& outline, double y, double half, double round = 0);
// What two solids share, with the edge between them rounded: cuts without it look frayed.
inline double smax(double a, double b, double k) { return -smin(-a, -b, k); }
// Also on the other side of x, y or z = 0.
Solid mirrored(Solid d, int axis);

// For solids of one's own: how far from an outline, and what a flat distance becomes when it gets thick.
double sd_poly(double x, double z, const Outline& outline);
double extrude(double flat, double y, double half, double round = 0);

Points arc(double cx, double cz, double r, double from, double to, double y = 0, int steps = 10);
// From 0 to 1, the same within each cube of side 1/scale: for crumbs, salt and sand.
double hash3(const Vec3& p, double scale);

// Collision: the hull of a prism along an axis (0 to 2), or of a lying disc.
ThingDef::Part rod_hull(int axis, double r, double half, const Vec3& at = {0, 0, 0}, int sides = 12, double r_end = -1);
ThingDef::Part disc_hull(double r, double half, const Vec3& at = {0, 0, 0}, int sides = 14);
}  // namespace SkinKit
