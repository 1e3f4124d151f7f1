#pragma once

#include "src/prizes/things/kit/looks.h"
#include "src/prizes/things/thing_def.h"

// Adds pieces to a mesh in the builder's present material, makes collision parts, and raises both.
namespace MeshKit {
using Part = ThingDef::Part;
using Points = std::vector<Vec3>;
using Outline = std::vector<Vec2>;   // closed
using Profile = std::vector<Vec2>;   // (height, radius), upwards
using Radius = std::function<double(double y)>;
using Painter = std::function<void(double y)>;

// Distances from a surface, for solids of one's own.
double capsule(const Vec3& p, const Vec3& a, const Vec3& b, double r);
double rbox(const Vec3& p, const Vec3& half, double round);
double revolved(const Vec3& p, const Radius& r_of, double y0, double y1);

// Eased between the points of a profile, and flat at each.
double prof(const Profile& profile, double y);
inline Radius turned_by(Profile profile) {
	return [=](double y) { return prof(profile, y); };
}

// Turned about the y axis, with flat ends. The painter may set another material for each of the rows.
void spin(B& b, const Radius& r_of, double y0, double y1, int rows, int sides, const Painter& paint = {}, const Transform& at = {});
void tube(B& b, const Points& points, double r0, double r1, int sides = 10);
Points smooth(const Points& points, int per = 4);  // a curve through them
// Stands in the xy plane, twice `half` thick.
void extrude(B& b, const Outline& outline, double half, const Transform& at = {});
Outline star(int points, double tip, double valley);
// A ball or, with three radii, an ellipsoid.
void blob(B& b, const Vec3& at, const Vec3& radii, int segments = 14, const Basis& turn = Basis(1.0f));
Radius wider(Radius r_of, double by);  // as far out everywhere, also where it is nearly flat
// A dark line around pieces, from wherever one looks: `larger` adds them again, a little larger and as coarse as one
// likes. That is turned inside out, so only what stands out behind them is seen. Looks are its own.
void line_around(B& b, const std::function<void()>& larger);

Part hull(const Points& points, const Transform& at = {});
Part hull_frustum(double r0, double y0, double r1, double y1, int n = 12, const Vec3& c = {0, 0, 0});
Part hull_ellipsoid(const Vec3& r, const Vec3& c = {0, 0, 0}, const Basis& turn = Basis(1.0f), int n = 10);
Part box_part(const Vec3& size, const Vec3& at = {0, 0, 0}, const Basis& turn = Basis(1.0f));
Part ball_part(double r, const Vec3& at = {0, 0, 0});

std::vector<Part> lift_parts(std::vector<Part> parts, double by);
void lift_mesh(B& b, double by);
}  // namespace MeshKit
