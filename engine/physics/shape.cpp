/*
 * Turns sizes, radii or points into the measures that physics needs, and answers questions about
 * them in the solid's own frame. The factories fill a Solid through make_box, make_round or
 * make_hull: its reach, volume, inertia for a mass of one, and what describes its slightly smaller
 * core. The later methods build on these: the farthest and nearest points serve the search for
 * distances, facing gives the points of a side that can touch, and bounds gives a placed solid's
 * box in the world.
 */
#include "engine/physics/solid.h"

#include <LinearMath/btConvexHullComputer.h>

Shape::Shape(Kind kind, const Vec3& size, double radius, std::vector<Vec3> points)
	: kind_(kind), size_(size), radius_(radius), points_(std::move(points)), solid_(std::make_unique<Solid>()) {}

Shape::~Shape() = default;

ShapeRef Shape::box(const Vec3& size) {
	ShapeRef shape(new Shape(BOX, size, 0));
	shape->solid_->make_box(size);
	return shape;
}

ShapeRef Shape::ball(double radius) {
	ShapeRef shape(new Shape(BALL, Vec3(2 * radius), radius));
	shape->solid_->make_round(BALL, radius, 2 * radius);
	return shape;
}

ShapeRef Shape::capsule(double radius, double height) {
	ShapeRef shape(new Shape(CAPSULE, Vec3(2 * radius, height, 2 * radius), radius));
	shape->solid_->make_round(CAPSULE, radius, height);
	return shape;
}

ShapeRef Shape::cylinder(double radius, double height) {
	ShapeRef shape(new Shape(CYLINDER, Vec3(2 * radius, height, 2 * radius), radius));
	shape->solid_->make_round(CYLINDER, radius, height);
	return shape;
}

ShapeRef Shape::hull(std::vector<Vec3> points) {
	Vec3 low(0), high(0);
	if (!points.empty()) low = high = points[0];
	for (const Vec3& p : points) {
		low = glm::min(low, p);
		high = glm::max(high, p);
	}
	ShapeRef shape(new Shape(HULL, high - low, 0, std::move(points)));
	shape->solid_->make_hull(shape->points_);
	return shape;
}

void Shape::set_size(const Vec3& size) {
	// Only boxes can change. The Solid is refilled in place, so pointers to it stay good.
	if (kind_ != BOX || size == size_) return;
	size_ = size;
	solid_->make_box(size);
}

namespace {

constexpr float MOST_INSET = 0.01f;

// The second moments of volume, as the mass properties of a triangle mesh are built from them.
struct Moments {
	double volume = 0;
	glm::dvec3 first{0, 0, 0};
	glm::dmat3 second{0.0};

	// The fourth corner is the origin, and v has the sign of the corners' order. For (1, 0, 0),
	// (0, 1, 0) and (0, 0, 1) it is 1/6, and second[0][0] grows by 1/6 / 20 * (1 + 1) = 1/60.
	void add_tetrahedron(const glm::dvec3& a, const glm::dvec3& b, const glm::dvec3& c) {
		double v = glm::dot(a, glm::cross(b, c)) / 6;
		volume += v;
		first += v * (a + b + c) / 4.0;
		glm::dvec3 sum = a + b + c;
		for (const glm::dvec3& p : {a, b, c, sum}) second += v / 20 * glm::outerProduct(p, p);
	}
};

Vec3 ours(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
Basis diagonal(const Vec3& v) { return {Vec3(v.x, 0, 0), Vec3(0, v.y, 0), Vec3(0, 0, v.z)}; }

}  // namespace

void Shape::Solid::make_box(const Vec3& size) {
	kind = BOX;
	half = size * 0.5f;
	// A thin box keeps most of itself as its core: with a smallest half of 0.01 the inset is
	// 0.0025, as 0.01 would leave nothing.
	inset = std::min(MOST_INSET, 0.25f * std::min({half.x, half.y, half.z}));
	reach = glm::length(half);
	volume = size.x * size.y * size.z;
	Vec3 squares = size * size / 12.0f;
	inertia = diagonal({squares.y + squares.z, squares.x + squares.z, squares.x + squares.y});
}

void Shape::Solid::make_round(Kind of, double radius_given, double height) {
	kind = of;
	radius = static_cast<float>(radius_given);
	half_height = static_cast<float>(height / 2);
	half = {radius, half_height, radius};
	double r = radius_given, r2 = r * r;
	if (kind == BALL) {
		reach = radius;
		volume = static_cast<float>(4 * PI * r2 * r / 3);
		inertia = Basis(static_cast<float>(0.4 * r2));
		return;
	}
	if (kind == CYLINDER) {
		inset = std::min(MOST_INSET, 0.25f * std::min(radius, half_height));
		reach = std::hypot(radius, half_height);
		volume = static_cast<float>(PI * r2 * height);
		double across = (3 * r2 + height * height) / 12;
		inertia = diagonal({across, r2 / 2, across});
		return;
	}
	half_height = std::max(0.0f, half_height - radius);  // of the capsule's straight part
	reach = half_height + radius;
	double length = 2 * half_height, tube = PI * r2 * length, ends = 4 * PI * r2 * r / 3, all = tube + ends;
	// About an axis across the capsule. Each half ball has its centre of mass 3/8 r beyond the
	// tube's end, which gives the last term. Both parts are weighted by volume, and the sum is
	// divided by the whole below.
	double across = tube * (length * length / 12 + r2 / 4) + ends * (0.4 * r2 + length * length / 4 + 3 * length * r / 8);
	volume = static_cast<float>(all);
	inertia = diagonal(Vec3(across, tube * r2 / 2 + ends * 0.4 * r2, across) / all);
}

// Spare lanes at the end repeat corner 0: five corners make two groups, the second with three
// copies. farthest_corner prefers the lower number among equals, so a copy is never picked.
static std::vector<Four3> by_fours(const std::vector<Vec3>& corners) {
	std::vector<Four3> fours((corners.size() + 3) / 4);
	for (size_t i = 0; i < 4 * fours.size(); ++i) fours[i / 4].set(static_cast<int>(i % 4), corners[i < corners.size() ? i : 0]);
	return fours;
}

void Shape::Solid::make_hull(const std::vector<Vec3>& points) {
	kind = HULL;
	if (points.empty()) return;
	btConvexHullComputer hull;
	hull.compute(&points[0].x, sizeof(Vec3), static_cast<int>(points.size()), 0, 0);
	auto corner = [&](int i) { return ours(hull.vertices[i]); };
	std::vector<Vec3> outer, inner;
	for (int i = 0; i < hull.vertices.size(); ++i) {
		outer.push_back(corner(i));
		reach = std::max(reach, glm::length(outer.back()));
	}
	corners = by_fours(outer);

	Moments moments;
	float innermost = 1e9f;
	Vec3 center(0);
	// A point within the hull. Faces are turned outwards as seen from it, so that the tetrahedra
	// built on it all count positively.
	for (const Vec3& c : outer) center += c / static_cast<float>(outer.size());
	for (int i = 0; i < hull.faces.size(); ++i) {
		Face face;
		const btConvexHullComputer::Edge* first = &hull.edges[hull.faces[i]];
		const btConvexHullComputer::Edge* edge = first;
		do {
			face.ring.push_back(corner(edge->getSourceVertex()));
			edge = edge->getNextEdgeOfFace();
		} while (edge != first);
		Vec3 area(0);
		for (size_t k = 1; k + 1 < face.ring.size(); ++k)
			area += glm::cross(face.ring[k] - face.ring[0], face.ring[k + 1] - face.ring[0]);
		face.normal = normalized(area);
		if (glm::dot(face.normal, face.ring[0] - center) < 0) {
			std::reverse(face.ring.begin(), face.ring.end());
			face.normal = -face.normal;
		}
		for (size_t k = 1; k + 1 < face.ring.size(); ++k)
			moments.add_tetrahedron(face.ring[0] - center, face.ring[k] - center, face.ring[k + 1] - center);
		innermost = std::min(innermost, glm::dot(face.normal, face.ring[0] - center));
		// A facet hasn't room for all corners of a very round face, but they shall stand all around.
		if (size_t all = face.ring.size(); all > Facet::MOST) {
			// Picks corners evenly round the ring. The index read is never below k, so none is
			// read after it was overwritten. With 12 corners and room for 8 it would take 0, 1, 3,
			// 4, 6, 7, 9 and 10.
			for (size_t k = 0; k < Facet::MOST; ++k) face.ring[k] = face.ring[k * all / Facet::MOST];
			face.ring.resize(Facet::MOST);
		}
		faces.push_back(std::move(face));
	}
	if (moments.volume <= 0) return;
	volume = static_cast<float>(moments.volume);
	glm::dvec3 offset = moments.first / moments.volume;
	middle = center + Vec3(offset);
	// Moves the moments from center to the centre of mass. The inertia is then their trace on the
	// diagonal, less the matrix itself.
	glm::dmat3 spread = moments.second / moments.volume - glm::outerProduct(offset, offset);
	inertia = Basis(glm::dmat3(spread[0][0] + spread[1][1] + spread[2][2]) - spread);

	inset = std::min(MOST_INSET, 0.25f * innermost);
	btConvexHullComputer core;
	// Moves each face inwards by the inset; the last argument holds that to half the inner radius.
	core.compute(&points[0].x, sizeof(Vec3), static_cast<int>(points.size()), inset, 0.5f);
	for (int i = 0; i < core.vertices.size(); ++i) inner.push_back(ours(core.vertices[i]));
	core_corners = by_fours(inner);
}

namespace {

// The first of those that are equally far.
Vec3 farthest_corner(const std::vector<Four3>& corners, const Vec3& d) {
	using Places = int __attribute__((vector_size(16)));
	if (corners.empty()) return Vec3(0);
	const Four3 way{all(d.x), all(d.y), all(d.z)};
	Four most = dot(corners[0], way);
	// Each lane keeps its own best. Corners are numbered through, so 6 is lane 2 of group 1.
	Places best{0, 1, 2, 3}, place = best;
	for (size_t i = 1; i < corners.size(); ++i) {
		place += 4;
		const Four along = dot(corners[i], way);
		const Places more = along > most;
		most = more ? along : most;
		best = more ? place : best;
	}
	int lane = 0;
	for (int other = 1; other < 4; ++other)
		if (most[other] > most[lane] || (most[other] == most[lane] && best[other] < best[lane])) lane = other;
	return corners[best[lane] / 4].get(lane);
}

Vec3 box_corner(const Vec3& half, const Vec3& d) {
	return {std::copysign(half.x, d.x), std::copysign(half.y, d.y), std::copysign(half.z, d.z)};
}

Vec3 rim_point(float radius, float half_height, const Vec3& d) {
	float across = std::sqrt(d.x * d.x + d.z * d.z);
	// Straight along the axis there is no side to choose, so the middle of the cap is taken.
	float by = across > 1e-12f ? radius / across : 0;
	return {d.x * by, std::copysign(half_height, d.y), d.z * by};
}

}  // namespace

Vec3 Shape::Solid::farthest(const Vec3& d) const {
	switch (kind) {
	case BOX: return box_corner(half, d);
	case BALL: return normalized(d) * radius;
	case CAPSULE: return Vec3(0, std::copysign(half_height, d.y), 0) + normalized(d) * radius;
	case CYLINDER: return rim_point(radius, half_height, d);
	case HULL: return farthest_corner(corners, d);
	}
	return Vec3(0);
}

Vec3 Shape::Solid::farthest_of_core(const Vec3& d) const {
	switch (kind) {
	case BOX: return box_corner(half - inset, d);
	case BALL: return Vec3(0);
	case CAPSULE: return {0, std::copysign(half_height, d.y), 0};
	case CYLINDER: return rim_point(radius - inset, half_height - inset, d);
	case HULL: return farthest_corner(core_corners, d);
	}
	return Vec3(0);
}

Vec3 Shape::Solid::nearest_of_core(const Vec3& p) const {
	switch (kind) {
	case BOX: return glm::clamp(p, inset - half, half - inset);
	case BALL: return Vec3(0);
	case CAPSULE: return {0, std::clamp(p.y, -half_height, half_height), 0};
	case CYLINDER: {
		float across = std::sqrt(p.x * p.x + p.z * p.z), width = radius - inset, height = half_height - inset;
		float by = across > width ? width / across : 1;
		return {p.x * by, std::clamp(p.y, -height, height), p.z * by};
	}
	// Hulls have no such short way; nearest() sends them to the library's search instead.
	case HULL: break;
	}
	return Vec3(0);
}

// d must have length one, as it is scaled by the radius and compared with fixed slopes.
Facet Shape::Solid::facing(const Vec3& d) const {
	Facet facet;
	switch (kind) {
	case BOX: {
		Vec3 size = glm::abs(d);
		int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
		int u = (axis + 1) % 3, v = (axis + 2) % 3;
		facet.normal[axis] = std::copysign(1.0f, d[axis]);
		// Goes round the face corner by corner. For d = (0.1, -0.9, 0.4) axis is 1, the normal (0,
		// -1, 0), and u and v stand for z and x.
		for (auto [a, b] : {std::pair{1, 1}, {-1, 1}, {-1, -1}, {1, -1}}) {
			Vec3 p;
			p[axis] = std::copysign(half[axis], d[axis]);
			p[u] = a * half[u];
			p[v] = b * half[v];
			facet.add(p);
		}
		break;
	}
	case BALL: facet.add(d * radius); break;
	case CAPSULE:
		// Within about six degrees of level a capsule lies on its side and gets a point at both
		// ends; else only the end that d leans to counts.
		if (std::abs(d.y) < 0.1f) facet.add(Vec3(0, -half_height, 0) + d * radius);
		else if (d.y < 0) return facet.add(Vec3(0, -half_height, 0) + d * radius), facet;
		facet.add(Vec3(0, half_height, 0) + d * radius);
		break;
	case CYLINDER: {
		float across = std::sqrt(d.x * d.x + d.z * d.z);
		// Less than 30 degrees from level it is the side that faces d, a line of two points.
		// across is then above 0.86, never near zero.
		if (std::abs(d.y) < 0.5f) {
			Vec3 side(d.x / across * radius, 0, d.z / across * radius);
			facet.add(side + Vec3(0, half_height, 0));
			facet.add(side - Vec3(0, half_height, 0));
			break;
		}
		// Eight points of the rim, the lowest one among them when it leans, else always the same.
		Vec3 x = across > 0.01f ? Vec3(d.x / across * radius, 0, d.z / across * radius) : Vec3(radius, 0, 0);
		Vec3 z(-x.z, 0, x.x);
		Vec3 cap(0, std::copysign(half_height, d.y), 0);
		facet.normal = {0, std::copysign(1.0f, d.y), 0};
		constexpr float S = 0.70710678f;
		for (auto [a, b] : {std::pair{1.0f, 0.0f}, {S, S}, {0.0f, 1.0f}, {-S, S}, {-1.0f, 0.0f}, {-S, -S}, {0.0f, -1.0f}, {S, -S}})
			facet.add(cap + x * a + z * b);
		break;
	}
	case HULL: {
		const Face* best = nullptr;
		// Below any cosine, so the first face is taken whatever its direction.
		float most = -2;
		for (const Face& f : faces) {
			float along = glm::dot(f.normal, d);
			if (along > most) {
				most = along;
				best = &f;
			}
		}
		if (!best) break;
		facet.normal = best->normal;
		for (const Vec3& p : best->ring) facet.add(p);
		break;
	}
	}
	return facet;
}

void Placed::bounds(Vec3& low, Vec3& high) const {
	const Shape::Solid& s = *solid;
	if (s.kind == Shape::HULL) {
		for (int i = 0; i < 3; ++i) {
			// Row i of turn is the world's axis i as the solid sees it. A hull needn't be even
			// about its origin, so both ways are asked.
			Vec3 d(turn[0][i], turn[1][i], turn[2][i]);
			high[i] = at[i] + glm::dot(s.farthest(d), d);
			low[i] = at[i] + glm::dot(s.farthest(-d), d);
		}
		return;
	}
	Vec3 half;
	for (int i = 0; i < 3; ++i) {
		Vec3 d(turn[0][i], turn[1][i], turn[2][i]);
		// A cylinder's rim reaches out by the sine of the angle between its axis and d, a
		// capsule's round end by the whole radius. An upright cylinder of radius 0.5 and half
		// height 1 gets 0.5, 1, 0.5. Rounding may bring d.y above 1, which the max catches before
		// the root.
		float across = s.kind == Shape::CYLINDER ? std::sqrt(std::max(0.0f, 1 - d.y * d.y)) : 1;
		half[i] = s.kind == Shape::BOX ? glm::dot(glm::abs(d), s.half) : s.half_height * std::abs(d.y) + s.radius * across;
	}
	// A ball's half_height equals its radius, and the loop has added it on top.
	if (s.kind == Shape::BALL) half = Vec3(s.radius);
	low = at - half;
	high = at + half;
}
