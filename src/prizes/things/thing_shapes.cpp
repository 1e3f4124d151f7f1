/*
 * Supplies the geometry of prize models: distances to solids and a way to blend them, normals read
 * from a solid, a frame to stand a part on a direction, and a cut gem. The gem exists as facets
 * for drawing and as a smaller set of points. Both use the same proportions, so a change to one
 * belongs in the other.
 */
#include "src/prizes/things/thing_builder.h"

// Estimates a signed distance, negative inside and zero on the surface. With radii (2, 1, 1), the
// point (3, 0, 0) gives 1.5 * 0.5 / 0.75 = 1. The floor under k1 avoids dividing by zero at the
// centre.
double ThingShapes::ellipsoid(const Vec3& p, const Vec3& radii) {
	double k0 = glm::length(p / radii), k1 = glm::length(p / (radii * radii));
	return k0 * (k0 - 1) / std::max(k1, 0.000001);
}

// Blends two distances where they differ by less than k, and is the plain minimum beyond that.
// Equal distances come out k / 4 lower, which fills the seam. k must not be zero.
double ThingShapes::smin(double a, double b, double k) {
	double h = clamped(0.5 + 0.5 * (b - a) / k, 0, 1);
	return b + (a - b) * h - k * h * (1 - h);
}

Vec3 ThingShapes::outward(const ThingBuilder::Solid& solid, const Vec3& p) {
	constexpr double STEP = 0.002;
	Vec3 slope;
	for (int axis = 0; axis < 3; ++axis) {
		Vec3 aside(0, 0, 0);
		aside[axis] = STEP;
		slope[axis] = static_cast<float>(solid(p + aside) - solid(p - aside));
	}
	// The differences are not divided by the step, since only their direction counts.
	return normalized(slope);
}

Basis ThingShapes::upright_on(const Vec3& way) {
	// The helper axis changes when y lies close to x, because a cross product of parallel vectors
	// has no direction.
	const Vec3 y = normalized(way), x = normalized(glm::cross(y, std::abs(y.x) < 0.9f ? Vec3(1, 0, 0) : Vec3(0, 0, -1)));
	return Basis(x, y, glm::cross(x, y));
}

// 112 flat facets from the table down to the culet.
void ThingShapes::brilliant(ThingBuilder& b, const Transform& at, double scale, const Color& stone) {
	auto point = [&](const Vec3& p) { return at * (p * scale); };
	auto ring = [&](double radius, double height, int step) {
		double angle = TAU * step / 16;
		return point(Vec3(std::cos(angle) * radius, height, std::sin(angle) * radius));
	};
	b.gem(stone, point(Vec3(0, 0.02, 0)), normalized(at.basis * Vec3(0, 1, 0)), 0.3 * scale);
	b.centre = point(Vec3(0, -0.05, 0));

	Vec3 top = point(Vec3(0, 0.15, 0)), culet = point(Vec3(0, -0.3, 0));
	auto table = [&](int step) { return ring(0.16, 0.15, step); };
	auto star = [&](int step) { return ring(0.235, 0.1051, step); };
	auto girdle = [&](int step) { return ring(0.3, 0.04, step); };
	auto lower = [&](int step) { return ring(0.3, 0.0, step); };
	auto pavilion = [&](int step) { return ring(0.1, -0.2076, step); };
	for (int s = 0; s < 16; s += 2) {
		b.flat_tri(top, table(s), table(s + 2));
		b.flat_tri(table(s), table(s + 2), star(s + 1));
		// At s = 0 this asks for step -1, which the cosine and sine turn into step 15.
		b.flat_tri(table(s), star(s - 1), girdle(s));
		b.flat_tri(table(s), girdle(s), star(s + 1));
		b.flat_tri(star(s + 1), girdle(s), girdle(s + 1));
		b.flat_tri(star(s + 1), girdle(s + 1), girdle(s + 2));
		for (int side = s; side < s + 2; ++side) {
			b.flat_tri(girdle(side), girdle(side + 1), lower(side + 1));
			b.flat_tri(girdle(side), lower(side + 1), lower(side));
		}
		b.flat_tri(culet, pavilion(s - 1), lower(s));
		b.flat_tri(culet, lower(s), pavilion(s + 1));
		b.flat_tri(pavilion(s + 1), lower(s), lower(s + 1));
		b.flat_tri(pavilion(s + 1), lower(s + 1), lower(s + 2));
	}
	b.centre = Vec3(0, 0, 0);
}

// Gives 25 points: table corners, every second corner of both girdle edges, and the culet. The
// star and pavilion rings are left out.
std::vector<Vec3> ThingShapes::gem_points(const Transform& at, double scale) {
	std::vector<Vec3> points;
	for (int i = 0; i < 8; ++i) {
		double a = TAU * i / 8, between = a + PI / 8;
		points.emplace_back(std::cos(a) * 0.16, 0.15, std::sin(a) * 0.16);
		points.emplace_back(std::cos(between) * 0.3, 0.04, std::sin(between) * 0.3);
		points.emplace_back(std::cos(between) * 0.3, 0.0, std::sin(between) * 0.3);
	}
	points.emplace_back(0, -0.3, 0);
	for (Vec3& point : points) point = at * (point * scale);
	return points;
}
