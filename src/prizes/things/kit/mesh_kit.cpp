/*
 * Builds meshed pieces, outlines and collision hulls for prize objects. `spin` and `tube` lay
 * rings of corners with their normals and hand them to the builder as one strip, while `blob` and
 * `extrude` lean on the builder's own calls. Pieces take the builder's present material, so a look
 * is set first. Corners stand in the builder multiplied by its `size` and parts don't, which is
 * why the two lifts differ.
 */
#include "src/prizes/things/kit/mesh_kit.h"

#include "engine/geometry/letters.h"

namespace MeshKit {

double capsule(const Vec3& p, const Vec3& a, const Vec3& b, double r) {
	Vec3 pa = p - a, ba = b - a;
	// Finds the nearest point of the segment by projecting and clamping to its ends. `a` and `b`
	// must differ, or this divides by zero.
	return glm::length(pa - ba * clamped(glm::dot(pa, ba) / glm::dot(ba, ba), 0, 1)) - r;
}

double rbox(const Vec3& p, const Vec3& half, double round) {
	// Shrinks the box by `round`, which is given back at the end, so the outer size stays `half`:
	// with 0.5 and a round of 0.1, a place at x = 0.7 gives 0.3 - 0.1 = 0.2.
	Vec3 q = glm::abs(p) - half + Vec3(round);
	return glm::length(glm::max(q, Vec3(0))) + std::min(std::max({q.x, q.y, q.z}), 0.0f) - round;
}

double revolved(const Vec3& p, const Radius& r_of, double y0, double y1) {
	double side = std::hypot(p.x, p.z) - r_of(clamped(p.y, y0, y1));
	return std::max({0.85 * side, y0 - p.y, p.y - y1});
}

double prof(const Profile& profile, double y) {
	if (y <= profile.front().x) return profile.front().y;
	for (size_t i = 1; i < profile.size(); ++i) {
		const Vec2 &a = profile[i - 1], &b = profile[i];
		if (y > b.x) continue;
		// A quarter of the way from radius 0.2 to 0.4, the cosine makes the share 0.146 and the
		// radius 0.229.
		double t = (y - a.x) / std::max(double(b.x) - a.x, 0.000001);
		return a.y + (b.y - a.y) * (0.5 - 0.5 * std::cos(PI * t));
	}
	return profile.back().y;
}

void spin(B& b, const Radius& r_of, double y0, double y1, int rows, int sides, const Painter& paint, const Transform& at) {
	// Inverse transpose, so that normals stay square to the skin when `at` scales unevenly.
	const Basis turn = glm::transpose(glm::inverse(at.basis));
	std::vector<B::Row> rings;
	// `out` and `up` are the normal's shares.
	auto ring = [&](double radius, double y, double out, double up) {
		B::Row& row = rings.emplace_back();
		for (int i = 0; i < sides; ++i) {
			double a = TAU * i / sides;
			Vec3 d(std::cos(a), 0, std::sin(a));
			row.push_back(b.v(at * (d * radius + Vec3(0, y, 0)), turn * (d * out + Vec3(0, up, 0))));
		}
	};
	auto painted = [&](double y) {
		if (paint) paint(y);
	};
	painted(y0);
	// The flat ends have rings of their own where the wall's begin and stop. Shared corners would
	// have one normal for both and shade the rim as if it were round.
	ring(0, y0, 0, -1);
	ring(r_of(y0), y0, 0, -1);
	for (int k = 0; k <= rows; ++k) {
		constexpr double NEAR = 0.004;
		double y = y0 + (y1 - y0) * k / rows, low = std::max(y - NEAR, y0), high = std::min(y + NEAR, y1);
		painted(y);
		// The normal leans up as the radius shrinks: from 0.4 to 0.3 over a height of 0.2 makes
		// `up` 0.5.
		ring(r_of(y), y, 1, -(r_of(high) - r_of(low)) / std::max(high - low, 0.000001));
	}
	painted(y1);
	ring(r_of(y1), y1, 0, 1);
	ring(0, y1, 0, 1);
	b.strip_rows(rings, true);
}

// One skin from end to end, whose rings turn no more than the path does.
void tube(B& b, const Points& points, double r0, double r1, int sides) {
	const size_t last = points.size() - 1;
	if (last == 0) return blob(b, points.front(), Vec3(r0), 12);
	auto way = [&](size_t from) { return normalized(points[from + 1] - points[from]); };
	const bool closed = glm::distance(points.front(), points.back()) < 1e-5;
	std::vector<B::Row> rings;
	Vec3 side(0.31, 0.83, 0.47);
	auto ring = [&](const Vec3& at, const Vec3& along, double radius, double ahead, const Vec3& bend, double wider) {
		// Takes the `side` of the ring before and removes what runs along the path, which keeps
		// the tube from twisting.
		side = normalized(side - along * glm::dot(side, along));
		const Vec3 other = glm::cross(along, side);
		B::Row& row = rings.emplace_back();
		for (int i = 0; i < sides; ++i) {
			const double a = TAU * i / sides;
			const Vec3 out = side * std::cos(a) + other * std::sin(a);
			// At a right-angled corner `wider` is 1 / 0.707 - 1 = 0.41, so the ring stretches 1.41
			// times across the bend and the tube keeps its thickness.
			row.push_back(b.v(at + (out + bend * (glm::dot(out, bend) * wider)) * radius, out + along * ahead));
		}
	};
	auto cap = [&](const Vec3& at, const Vec3& along, double radius, std::initializer_list<double> steps) {
		for (double step : steps) {
			double a = step * PI / 2;
			ring(at + along * (radius * std::sin(a)), along, radius * std::cos(a), std::tan(a), Vec3(0), 0);
		}
	};
	if (!closed) cap(points.front(), way(0), r0, {-1, -0.7, -0.35});
	for (size_t i = 0; i <= last; ++i) {
		// A closed path has no ends: its first and last rings look across the seam for their
		// direction.
		const Vec3 before = way(i > 0 ? i - 1 : closed ? last - 1 : 0), after = way(i < last ? i : closed ? 0 : last - 1);
		const Vec3 along = normalized(before + after);
		// Around a corner the ring is longer.
		ring(points[i], along, lerp(r0, r1, double(i) / last), 0, normalized(after - before), 1 / std::max<double>(glm::dot(along, after), 0.5) - 1);
	}
	if (!closed) cap(points.back(), way(last - 1), r1, {0.35, 0.7, 1});
	b.strip_rows(rings, true);
}

Points smooth(const Points& points, int per) {
	Points curve;
	const size_t last = points.size() - 1;
	for (size_t i = 0; i < last; ++i) {
		const Vec3 &p0 = points[i > 0 ? i - 1 : 0], &p1 = points[i], &p2 = points[i + 1], &p3 = points[std::min(i + 2, last)];
		for (int k = 0; k < per; ++k) {
			double t = double(k) / per;
			curve.push_back(
				(p1 * 2.0 + (p2 - p0) * t + (p0 * 2.0 - p1 * 5.0 + p2 * 4.0 - p3) * (t * t) + (p1 * 3.0 - p0 - p2 * 3.0 + p3) * (t * t * t)) * 0.5);
		}
	}
	curve.push_back(points.back());
	return curve;
}

void extrude(B& b, const Outline& outline, double half, const Transform& at) { b.arrays(*Letters::extrude({outline}, 1.0, 2 * half), at); }

Outline star(int points, double tip, double valley) {
	Outline outline;
	for (int i = 0; i < 2 * points; ++i) {
		double a = PI * i / points + PI / 2, r = i % 2 == 0 ? tip : valley;
		outline.emplace_back(std::cos(a) * r, std::sin(a) * r);
	}
	return outline;
}

void blob(B& b, const Vec3& at, const Vec3& radii, int segments, const Basis& turn) { b.sphere({scaled(turn, radii), at}, segments); }

Radius wider(Radius r_of, double by) {
	return [=](double y) {
		double most = 0;
		// Rolls a circle of radius `by` along the profile and keeps its farthest reach, so `r_of`
		// is asked up to `by` above and below `y`.
		for (int i = -4; i <= 4; ++i) most = std::max(most, r_of(y + by * std::sin(PI * i / 8)) + by * std::cos(PI * i / 8));
		return most;
	};
}

void line_around(B& b, const std::function<void()>& larger) {
	// Marks where `larger` begins, since only what it adds is turned. It must append and leave
	// earlier corners alone.
	const size_t first = b.indices.size(), corner = b.normals.size();
	b.mat(metal({0.16, 0.055, 0.02}, 0.9, 0));
	larger();
	for (size_t i = corner; i < b.normals.size(); ++i) {
		b.normals[i] = -b.normals[i];
		b.uv2s[i].y = 0.5;  // little light gets there
	}
	// Each by its own normals: where a coarse one folds, it would show outside.
	const B::Row triangles(b.indices.begin() + first, b.indices.end());
	b.indices.resize(first);
	for (size_t i = 0; i < triangles.size(); i += 3) b.face(triangles[i], triangles[i + 1], triangles[i + 2]);
}

Part hull(const Points& points, const Transform& at) { return {Shape::hull(points), at}; }

Part hull_frustum(double r0, double y0, double r1, double y1, int n, const Vec3& c) {
	Points points;
	for (int i = 0; i < n; ++i) {
		double a = TAU * i / n;
		points.push_back(c + Vec3(std::cos(a) * r0, y0, std::sin(a) * r0));
		points.push_back(c + Vec3(std::cos(a) * r1, y1, std::sin(a) * r1));
	}
	return hull(points);
}

Part hull_ellipsoid(const Vec3& r, const Vec3& c, const Basis& turn, int n) {
	Points points;
	for (int i = 0; i < n; ++i) {
		double a = TAU * i / n;
		for (int j = 0; j < 5; ++j) {
			// Rings stand 18, 54, 90, 126 and 162 degrees from the pole; the poles themselves
			// follow as single points.
			double t = PI * (j + 0.5) / 5;
			points.push_back(c + turn * (Vec3(std::cos(a) * std::sin(t), std::cos(t), std::sin(a) * std::sin(t)) * r));
		}
	}
	for (int end : {1, -1}) points.push_back(c + turn * Vec3(0, r.y * end, 0));
	return hull(points);
}

Part box_part(const Vec3& size, const Vec3& at, const Basis& turn) { return {Shape::box(size), {turn, at}}; }

Part ball_part(double r, const Vec3& at) { return {Shape::ball(r), Transform::at(at)}; }

std::vector<Part> lift_parts(std::vector<Part> parts, double by) {
	for (Part& part : parts) part.at.origin.y += by;
	return parts;
}

void lift_mesh(B& b, double by) {
	// Moves all corners that the builder holds, so it comes once, after the last piece.
	for (Vec3& point : b.verts) point.y += by * b.size;
}

}  // namespace MeshKit
