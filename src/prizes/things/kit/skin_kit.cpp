/*
 * Describes solids as functions that tell how far a place is from their surface, negative inside,
 * and adds outlines, noise and collision hulls. A solid holds copies of its measures, so it may
 * outlive them. Those with a `turn` take the place into their own frame and measure it upright
 * there, and flat-ended ones share `edged` for their rims.
 */
#include "src/prizes/things/kit/skin_kit.h"

#include "src/prizes/things/kit/mesh_kit.h"

#include <limits>

namespace SkinKit {

namespace {

// Takes a place into a solid's own frame.
class Frame {
public:
	Frame(const Vec3& centre, const Basis& turn) : centre_(centre), back_(glm::inverse(turn)) {}
	Vec3 operator()(const Vec3& p) const { return back_ * (p - centre_); }

private:
	Vec3 centre_;
	Basis back_;
};

double across(const Vec3& p) { return std::hypot(p.x, p.z); }

// Rounds the edge at which two faces meet, each `round` further in than it shows.
double edged(double side, double top, double round) {
	// Callers add `round` to both distances, which cancels out on a flat face. At the sharp corner
	// itself 0.03 and 0.03 give 0.042 - 0.03 = 0.012, so that corner lies outside.
	return std::min(std::max(side, top), 0.0) + std::hypot(std::max(side, 0.0), std::max(top, 0.0)) - round;
}

}  // namespace

Solid sd_sphere(const Vec3& c, double r) {
	return [=](const Vec3& p) { return glm::distance(p, c) - r; };
}

Solid sd_ellipsoid(const Vec3& c, const Vec3& r, const Basis& turn) {
	return [=, in = Frame(c, turn)](const Vec3& p) {
		Vec3 q = in(p);
		// Within 0.0001 of the centre, where no direction leads outward, a place 0.001 beside it
		// stands in.
		return ThingShapes::ellipsoid(glm::dot(q, q) < 1e-8 ? Vec3(0.001, 0, 0) : q, r);
	};
}

Solid sd_box(const Vec3& c, const Vec3& half, double round, const Basis& turn) {
	return [=, in = Frame(c, turn)](const Vec3& p) { return MeshKit::rbox(in(p), half, round); };
}

Solid sd_capsule(const Vec3& a, const Vec3& b, double r) {
	// A segment without length would divide by zero in `capsule`.
	if (glm::distance(a, b) < 1e-5) return sd_sphere(a, r);
	return [=](const Vec3& p) { return MeshKit::capsule(p, a, b, r); };
}

Solid sd_cone(const Vec3& a, const Vec3& b, double r1, double r2) {
	Vec3 ba = b - a;
	double l2 = glm::dot(ba, ba), rr = r1 - r2, a2 = l2 - rr * rr;
	return [=](const Vec3& p) {
		Vec3 pa = p - a, aside = pa * l2 - ba * double(glm::dot(pa, ba));
		double y = glm::dot(pa, ba), z = y - l2, x2 = glm::dot(aside, aside), y2 = y * y * l2, z2 = z * z * l2;
		auto sign = [](double v) { return (v > 0) - (v < 0); };
		double k = sign(rr) * rr * rr * x2;
		// Beyond `b` its ball counts, before `a` the other one, and between them the slope that
		// touches both.
		if (sign(z) * a2 * z2 > k) return std::sqrt(x2 + z2) / l2 - r2;
		if (sign(y) * a2 * y2 < k) return std::sqrt(x2 + y2) / l2 - r1;
		return (std::sqrt(x2 * a2 / l2) + y * rr) / l2 - r1;
	};
}

Solid sd_torus(const Vec3& c, double big, double small, const Basis& turn) {
	return [=, in = Frame(c, turn)](const Vec3& p) {
		Vec3 q = in(p);
		return std::hypot(across(q) - big, double(q.y)) - small;
	};
}

Solid sd_cyl(const Vec3& c, double r, double half, double round, const Basis& turn) {
	return [=, in = Frame(c, turn)](const Vec3& p) {
		Vec3 q = in(p);
		return edged(across(q) - r + round, std::abs(q.y) - half + round, round);
	};
}

Solid sd_chain(const Points& points, double r) {
	return [=](const Vec3& p) {
		double least = std::numeric_limits<double>::infinity();
		for (size_t i = 1; i < points.size(); ++i) least = std::min(least, MeshKit::capsule(p, points[i - 1], points[i], r));
		return least;
	};
}

Solid sd_spun(std::function<double(double y)> r_of, double y0, double y1, double round) {
	return [=](const Vec3& p) {
		constexpr double STEP = 0.01;
		const double y = clamped(p.y, y0, y1), slope = (r_of(std::min(y + STEP, y1)) - r_of(std::max(y - STEP, y0))) / (2 * STEP);
		// The hypotenuse turns a level distance into one across the slanting wall: at a slope of 1
		// it divides by 1.41.
		return edged(0.85 * (across(p) - r_of(y)) / std::hypot(1, slope) + round, std::max(y0 - p.y, p.y - y1) + round, round);
	};
}

Solid sd_plate(const Outline& outline, double y, double half, double round) {
	return [=](const Vec3& p) { return extrude(sd_poly(p.x, p.z, outline), p.y - y, half, round); };
}

Solid mirrored(Solid d, int axis) {
	return [=](Vec3 p) {
		// Only the half of `d` on the positive side shows, and shows twice.
		p[axis] = std::abs(p[axis]);
		return d(p);
	};
}

double sd_poly(double x, double z, const Outline& outline) {
	const Vec2 q(x, z);
	double nearest = std::numeric_limits<double>::infinity();
	bool inside = false;
	// Starts with the edge from the last corner to the first, so the outline needn't repeat a
	// point.
	for (size_t i = 0, k = outline.size() - 1; i < outline.size(); k = i++) {
		Vec2 a = outline[k], b = outline[i], along = b - a;
		double t = clamped(glm::dot(q - a, along) / glm::dot(along, along), 0, 1);
		nearest = std::min<double>(nearest, glm::distance(q, a + along * t));
		// Counts the edges that a line towards +x crosses; an odd number means inside. Level edges
		// fail the first test, so `along.y` isn't zero here.
		if ((a.y > q.y) != (b.y > q.y) && q.x < a.x + (q.y - a.y) / along.y * along.x) inside = !inside;
	}
	return inside ? -nearest : nearest;
}

double extrude(double flat, double y, double half, double round) { return edged(flat + round, std::abs(y) - half + round, round); }

Points arc(double cx, double cz, double r, double from, double to, double y, int steps) {
	Points points;
	// Both ends are included: a full turn repeats its first point, by which `MeshKit::tube` knows
	// a closed path.
	for (int i = 0; i <= steps; ++i) {
		double a = from + (to - from) * i / steps;
		points.emplace_back(cx + r * std::cos(a), y, cz + r * std::sin(a));
	}
	return points;
}

double hash3(const Vec3& p, double scale) {
	// One number from 0 to below 1 for each cube of edge 1 / `scale`: at 10, x = 0.31 and x = 0.38
	// both floor to 3.
	double h = std::sin(127.1 * std::floor(p.x * scale) + 311.7 * std::floor(p.y * scale) + 74.7 * std::floor(p.z * scale)) * 43758.5453;
	return h - std::floor(h);
}

ThingDef::Part rod_hull(int axis, double r, double half, const Vec3& at, int sides, double r_end) {
	Points points;
	for (int i = 0; i < sides; ++i) {
		// The half step turns flats to the axes: with 8 sides, corners stand at 22.5 and 67.5
		// degrees.
		double a = TAU * (i + 0.5) / sides;
		for (int end : {-1, 1}) {
			// A negative `r_end` keeps `r` at both ends.
			double radius = end > 0 && r_end >= 0 ? r_end : r, u = std::cos(a) * radius, v = std::sin(a) * radius, along = end * half;
			points.push_back(axis == 0 ? Vec3(along, u, v) : axis == 1 ? Vec3(u, along, v) : Vec3(u, v, along));
		}
	}
	return MeshKit::hull(points, Transform::at(at));
}

ThingDef::Part disc_hull(double r, double half, const Vec3& at, int sides) { return rod_hull(1, r, half, at, sides); }

}  // namespace SkinKit
