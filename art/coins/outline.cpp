/*
 * Builds areas as signed distance functions with a box around each. Point lists are first smoothed
 * into short straight pieces; a stroke measures to the nearest piece less its half width, a closed
 * shape finds its nearest edge and counts crossings for the sign. Halves and leaves only prepare
 * points for that closed shape, and combined areas take the smaller or larger of two distances.
 * The returned functions hold copies of what they need, so they outlive the arguments.
 */
#include "outline.h"

namespace {

Vec2 turned(const Vec2& p, double angle) {
	float c = std::cos(angle), s = std::sin(angle);
	return {p.x * c - p.y * s, p.x * s + p.y * c};
}

// Between b and c; a and d are the points before and after.
template <class T>
T smooth_point(const T& a, const T& b, const T& c, const T& d, float t) {
	// A doubled neighbour makes the slope here zero, which is what turns a point given twice into
	// a corner.
	T in = b == a ? T(0) : (c - a) * 0.5f, out = d == c ? T(0) : (d - b) * 0.5f;
	float t2 = t * t, t3 = t2 * t;
	return b * (2 * t3 - 3 * t2 + 1) + in * (t3 - 2 * t2 + t) + c * (3 * t2 - 2 * t3) + out * (t3 - t2);
}

template <class T>
std::vector<T> smooth_line(const std::vector<T>& points, bool closed) {
	const int STEPS = 10;
	std::vector<T> line;
	int n = static_cast<int>(points.size());
	// A closed line wraps round; an open one repeats its ends, so it starts and stops with no
	// slope.
	auto at = [&](int i) { return closed ? points[(i + n) % n] : points[std::clamp(i, 0, n - 1)]; };
	for (int i = 0; i < (closed ? n : n - 1); ++i) {
		if (at(i) == at(i + 1)) continue;
		for (int k = 0; k < STEPS; ++k) line.push_back(smooth_point(at(i - 1), at(i), at(i + 1), at(i + 2), k / float(STEPS)));
	}
	// Each stretch stops at nine tenths of its way, so an open line still needs its last point.
	if (!closed) line.push_back(points.back());
	return line;
}

struct Box {
	Vec2 low{1e9, 1e9}, high{-1e9, -1e9};
	void take(const Vec2& p, double radius = 0) {
		low = glm::min(low, p - Vec2(radius));
		high = glm::max(high, p + Vec2(radius));
	}
};

float squared(const Vec2& v) { return glm::dot(v, v); }

}  // namespace

Outline Draw::egg(const Vec2& at, const Vec2& radii, double degrees) {
	double angle = radians(degrees);
	// Half the size of the turned egg's box: radii 2 and 1 at 90 degrees reach 1 and 2.
	Vec2 x = turned({radii.x, 0}, angle), y = turned({0, radii.y}, angle), reach = glm::sqrt(x * x + y * y);
	return {at - reach, at + reach, [=](const Vec2& p) {
		Vec2 q = turned(p - at, -angle);
		// An estimate that is zero on the edge. At the very middle it would divide by zero, so the
		// smaller radius is given there.
		float k0 = glm::length(q / radii), k1 = glm::length(q / (radii * radii));
		return k1 > 0 ? k0 * (k0 - 1) / k1 : -std::min(radii.x, radii.y);
	}};
}

Outline Draw::stroke(const std::vector<Vec3>& path) {
	std::vector<Vec3> line = smooth_line(path, false);
	Box box;
	for (const Vec3& p : line) box.take(Vec2(p), p.z);
	return {box.low, box.high, [line](const Vec2& p) {
		float nearest = 1e9;
		for (size_t i = 1; i < line.size(); ++i) {
			Vec2 a(line[i - 1]), along = Vec2(line[i]) - a;
			float share = std::clamp(glm::dot(p - a, along) / std::max(squared(along), 1e-12f), 0.0f, 1.0f);
			nearest = std::min(nearest, glm::length(p - a - along * share) - (line[i - 1].z + (line[i].z - line[i - 1].z) * share));
		}
		return nearest;
	}};
}

Outline Draw::blob(const std::vector<Vec2>& points) {
	std::vector<Vec2> line = smooth_line(points, true);
	Box box;
	for (const Vec2& p : line) box.take(p);
	struct Edge {
		Vec2 from, along;
		float per_length;
	};
	std::vector<Edge> edges;
	for (size_t i = 0; i < line.size(); ++i) {
		Vec2 along = line[(i + 1) % line.size()] - line[i];
		edges.push_back({line[i], along, 1 / std::max(squared(along), 1e-12f)});
	}
	return {box.low, box.high, [edges](const Vec2& p) {
		float nearest = 1e9;
		int crossings = 0;
		for (const Edge& edge : edges) {
			Vec2 from = p - edge.from;
			// Squares are compared, so one root at the end is enough.
			float share = std::min(std::max(glm::dot(from, edge.along) * edge.per_length, 0.0f), 1.0f);
			nearest = std::min(nearest, squared(from - edge.along * share));
			// To the left of an edge that runs up past this height, or to the right of one that runs down.
			float side = from.x * edge.along.y - from.y * edge.along.x;
			// An edge owns its lower end but not its upper, so where one edge carries on from
			// another the crossing counts once.
			bool up = (from.y >= 0) & (from.y < edge.along.y), down = (from.y < 0) & (from.y >= edge.along.y);
			crossings += (up & (side < 0)) + (down & (side > 0));
		}
		return crossings % 2 ? -std::sqrt(nearest) : std::sqrt(nearest);
	}};
}

Outline Draw::half(const std::vector<Vec2>& points) {
	std::vector<Vec2> all = points;
	// Goes back up without the two ends, which lie on the axis: of points 0 to 3 it mirrors 2,
	// then 1.
	for (size_t i = points.size() - 1; i-- > 1;) all.emplace_back(-points[i].x, points[i].y);
	return blob(all);
}

Outline Draw::leaf(const Vec2& from, const Vec2& to, double width, double fullest) {
	Vec2 along = to - from, aside = Vec2(-along.y, along.x) / glm::length(along) * width;
	Vec2 middle = from + along * fullest;
	return blob({from, from, middle + aside, to, to, middle - aside});
}

Outline Draw::both(const Outline& one) {
	// The mirrored box swaps its sides: 1 to 3 becomes -3 to -1.
	Outline other{{-one.high.x, one.low.y}, {-one.low.x, one.high.y}, [off = one.off](const Vec2& p) { return off({-p.x, p.y}); }};
	return join(one, other);
}

Outline Draw::join(const Outline& a, const Outline& b) {
	return {glm::min(a.low, b.low), glm::max(a.high, b.high), [a = a.off, b = b.off](const Vec2& p) { return std::min(a(p), b(p)); }};
}

Outline Draw::common(const Outline& a, const Outline& b) {
	return {glm::max(a.low, b.low), glm::min(a.high, b.high), [a = a.off, b = b.off](const Vec2& p) { return std::max(a(p), b(p)); }};
}

Outline Draw::cut(const Outline& a, const Outline& b) {
	// Cutting only takes away, so the box of a still holds.
	return {a.low, a.high, [a = a.off, b = b.off](const Vec2& p) { return std::max(a(p), -b(p)); }};
}
