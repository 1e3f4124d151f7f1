/*
 * Turns closed outlines into triangles: flat fills, extruded letters, and outlines with fewer
 * points. An Outline first sorts the contours into solid areas and their holes and gives each a
 * fixed direction, on which the side tests later rely. To fill an area, its holes are joined into
 * the edge by cuts, so that one single round is left, from which corners are clipped one by one.
 * Extruding merges the contours first, then uses the same fill for front and back and adds walls
 * along the rounds. Thinning works on the contours alone, without an Outline.
 */
#include "engine/geometry/letters.h"

namespace {

using Point = glm::dvec2;

// Twice the signed area of the triangle: positive when c lies left of the way from a to b. For
// (0,0), (1,0), (0,1) it is 1.
double cross(const Point& a, const Point& b, const Point& c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// The contours' points in one row, and the rounds through them.
struct Outline {
	std::vector<Point> points;
	using Round = std::vector<uint32_t>;
	// Solid areas run counterclockwise, the holes in them clockwise.
	struct Area {
		Round edge;
		std::vector<Round> holes;
	};
	std::vector<Area> areas;

	explicit Outline(const Contours& contours);
	double area(const Round& round) const;
	std::vector<uint32_t> fill(const Area& area) const;

private:
	bool lies_in(const Round& inner, const Round& outer) const;
	void join(Round& edge, const Round& hole) const;
	bool sees(const Round& round, const Point& from, const Point& to) const;
	bool opens_toward(const Round& round, size_t at, const Point& p) const;
	bool is_ear(const Round& round, size_t at) const;
};

Outline::Outline(const Contours& contours) {
	std::vector<Round> rounds;
	for (const auto& contour : contours) {
		Round round;
		for (const Vec2& p : contour) {
			// Repeated points are left out of the round, since an edge without length has no
			// direction.
			if (round.empty() || points[round.back()] != Point(p)) round.push_back(static_cast<uint32_t>(points.size()));
			// Stored even when the round skips it, so that indices keep counting the points as the
			// caller gave them.
			points.push_back(p);
		}
		while (round.size() > 1 && points[round.back()] == points[round[0]]) round.pop_back();
		// Rounds without area have no inside and are dropped; their points stay.
		if (round.size() >= 3 && area(round) != 0) rounds.push_back(std::move(round));
	}
	// A contour that lies in an odd number of others is a hole of the innermost of them.
	std::vector<std::vector<size_t>> around(rounds.size());
	for (size_t i = 0; i < rounds.size(); ++i)
		for (size_t k = 0; k < rounds.size(); ++k)
			if (k != i && lies_in(rounds[i], rounds[k])) around[i].push_back(k);
	// Filled in for solid rounds only; the entry of a hole means nothing.
	std::vector<size_t> area_of(rounds.size());
	for (size_t i = 0; i < rounds.size(); ++i) {
		bool hole = around[i].size() % 2 == 1;
		// Solid rounds with a negative area and holes with a positive one run the wrong way and
		// are turned.
		if ((area(rounds[i]) < 0) != hole) std::reverse(rounds[i].begin(), rounds[i].end());
		if (hole) continue;
		area_of[i] = areas.size();
		areas.push_back({rounds[i], {}});
	}
	// The more rounds lie around a round, the further in it is. A hole at depth 3 has rounds of
	// depth 0, 1 and 2 around it and goes to the one at depth 2, which is solid.
	auto outside = [&](size_t a, size_t b) { return around[a].size() < around[b].size(); };
	// A second pass, because a hole may come before its outer contour in the input.
	for (size_t i = 0; i < rounds.size(); ++i)
		if (around[i].size() % 2 == 1) areas[area_of[*std::max_element(around[i].begin(), around[i].end(), outside)]].holes.push_back(rounds[i]);
}

// Sums a fan of triangles from the first point; those outside a hollow shape cancel out. Positive
// when the round runs counterclockwise.
double Outline::area(const Round& round) const {
	double sum = 0;
	for (size_t i = 1; i + 1 < round.size(); ++i) sum += cross(points[round[0]], points[round[i]], points[round[i + 1]]);
	return sum / 2;
}

// The edge counts as inside: an island may touch the hole that it stands in.
bool Outline::lies_in(const Round& inner, const Round& outer) const {
	// Only something larger can lie around a round. This also keeps two equal rounds from each
	// being inside the other.
	if (std::abs(area(inner)) >= std::abs(area(outer))) return false;
	for (uint32_t index : inner) {
		const Point& p = points[index];
		bool inside = false, on_edge = false;
		for (size_t i = 0, k = outer.size() - 1; i < outer.size(); k = i++) {
			const Point &a = points[outer[i]], &b = points[outer[k]];
			if (p == a) on_edge = true;
			// Counts the edges crossed on the way right from p; an odd number means inside. Taking
			// one end with > and the other without counts a corner at p's height once, and leaves
			// out level edges, which would divide by zero.
			if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
		}
		if (!inside && !on_edge) return false;
	}
	return true;
}

// Cuts the area open from the hole's rightmost point to the nearest corner that it sees to its
// right. Holes further right are part of the edge by then.
void Outline::join(Round& edge, const Round& hole) const {
	auto further_left = [&](uint32_t a, uint32_t b) { return points[a].x < points[b].x; };
	size_t from = std::max_element(hole.begin(), hole.end(), further_left) - hole.begin();
	Point p = points[hole[from]];
	auto distance = [&](size_t corner) { return glm::length(points[edge[corner]] - p); };
	std::vector<size_t> corners;
	// Only corners strictly to the right: such a cut can't cross the hole itself, nor the holes
	// still to be joined, as none of their points lies right of p.
	for (size_t i = 0; i < edge.size(); ++i)
		if (points[edge[i]].x > p.x) corners.push_back(i);
	std::sort(corners.begin(), corners.end(), [&](size_t a, size_t b) { return distance(a) < distance(b); });
	auto seen = std::find_if(corners.begin(), corners.end(), [&](size_t corner) {
		return opens_toward(edge, corner, p) && sees(edge, p, points[edge[corner]]);
	});
	// With no corner in view the edge stays unchanged, and this hole isn't cut out.
	if (seen == corners.end()) return;
	Round cut;
	// Goes once around the hole and back to its start, then to the corner again. Edge A B C D with
	// hole h0 h1 h2, cut from B to h1, becomes A B h1 h2 h0 h1 B C D.
	for (size_t i = 0; i <= hole.size(); ++i) cut.push_back(hole[(from + i) % hole.size()]);
	cut.push_back(edge[*seen]);
	edge.insert(edge.begin() + *seen + 1, cut.begin(), cut.end());
}

bool Outline::sees(const Round& round, const Point& from, const Point& to) const {
	for (size_t i = 0, k = round.size() - 1; i < round.size(); k = i++) {
		const Point &a = points[round[i]], &b = points[round[k]];
		double side = cross(from, to, a);
		// A corner exactly on the line blocks it only when it lies strictly between the two ends.
		if (side == 0 && glm::dot(a - from, a - to) < 0) return false;
		// Blocked when each line has its ends strictly on both sides of the other. Edges that end
		// in the corner looked at give 0 and don't block.
		if (side * cross(from, to, b) < 0 && cross(a, b, from) * cross(a, b, to) < 0) return false;
	}
	return true;
}

// Earlier cuts pass through some corners twice; only one of the two opens toward a hole.
bool Outline::opens_toward(const Round& round, size_t at, const Point& p) const {
	size_t count = round.size();
	const Point &a = points[round[(at + count - 1) % count]], &b = points[round[at]], &c = points[round[(at + 1) % count]];
	bool inside_in = cross(a, b, p) > 0, inside_out = cross(b, c, p) > 0;
	// At a corner that bulges outward, p must lie left of both edges; at one that bends inward,
	// left of either is enough.
	return cross(a, b, c) > 0 ? inside_in && inside_out : inside_in || inside_out;
}

bool Outline::is_ear(const Round& round, size_t at) const {
	size_t count = round.size();
	const Point &a = points[round[(at + count - 1) % count]], &b = points[round[at]], &c = points[round[(at + 1) % count]];
	// Corners that go straight on or bend inward would give a flat triangle or one outside the
	// area.
	if (cross(a, b, c) <= 0) return false;
	for (uint32_t index : round) {
		const Point& p = points[index];
		// Compared by place, not by index: cuts repeat corners, and different indices may share a
		// place.
		if (p == a || p == b || p == c) continue;
		if (cross(a, b, p) >= 0 && cross(b, c, p) >= 0 && cross(c, a, p) >= 0) return false;
	}
	return true;
}

std::vector<uint32_t> Outline::fill(const Area& area) const {
	Round round = area.edge;
	std::vector<Round> holes = area.holes;
	auto right = [&](const Round& hole) {
		double most = -1e300;
		for (uint32_t p : hole) most = std::max(most, points[p].x);
		return most;
	};
	// From right to left, so that a hole can be joined to one further right that is already part
	// of the edge.
	std::sort(holes.begin(), holes.end(), [&](const Round& a, const Round& b) { return right(a) > right(b); });
	for (const Round& hole : holes) join(round, hole);

	std::vector<uint32_t> triangles;
	size_t at = 0, missed = 0;
	while (round.size() >= 3) {
		size_t count = round.size();
		at %= count;
		size_t before = (at + count - 1) % count, after = (at + 1) % count;
		const Point &a = points[round[before]], &b = points[round[at]], &c = points[round[after]];
		// Cuts to holes end as lines there and back. Outlines that cross themselves run out of ears;
		// then any corner has to do.
		if (a == b || a == c || missed > count || is_ear(round, at)) {
			// The round runs counterclockwise, so the last two are swapped to make the triangle
			// clockwise.
			if (cross(a, b, c) > 0) triangles.insert(triangles.end(), {round[before], round[after], round[at]});
			round.erase(round.begin() + at);
			missed = 0;
			// Erasing has already moved the next corner to this place, so one more step skips it.
			// A regular hexagon loses 0, 2 and 4, and 1, 3, 5 remain as the last triangle.
			at += 1;  // every other corner: fewer thin triangles
		} else {
			++at, ++missed;
		}
	}
	return triangles;
}

}  // namespace

std::vector<uint32_t> Letters::fill(const Contours& contours) {
	Outline outline(contours);
	std::vector<uint32_t> all;
	for (const auto& area : outline.areas) {
		std::vector<uint32_t> triangles = outline.fill(area);
		all.insert(all.end(), triangles.begin(), triangles.end());
	}
	return all;
}

MeshRef Letters::extrude(const Contours& contours, double size, double depth) {
	Outline outline(merged(contours));
	auto mesh = std::make_shared<Mesh>();
	auto add = [&](const Point& p, double z, const Vec3& normal) {
		mesh->positions.push_back({p.x * size, p.y * size, z});
		mesh->normals.push_back(normal);
		return static_cast<uint32_t>(mesh->positions.size() - 1);
	};
	uint32_t count = static_cast<uint32_t>(outline.points.size());
	// All front points come first, then all back points. An index from fill thus fits the front as
	// it is, and the back once count is added.
	for (double side : {1.0, -1.0})
		for (const Point& p : outline.points) add(p, side * depth / 2, Vec3(0, 0, side));

	auto wall = [&](const Outline::Round& round) {
		size_t corners = round.size();
		auto outward = [&](size_t from) {
			Point along = outline.points[round[(from + 1) % corners]] - outline.points[round[from % corners]];
			// The right-hand side of the way along: outside for solid rounds, and into the opening
			// for holes, because they run the other way. An edge along (1, 0) looks toward (0,
			// -1).
			return normalized(Vec3(along.y, -along.x, 0));
		};
		for (size_t i = 0; i < corners; ++i) {
			// Curves are cut into short pieces and shall look round; real corners stay sharp.
			Vec3 here = outward(i), before = outward(i + corners - 1), after = outward(i + 1);
			// The cosine of about 37 degrees. Pieces that turn by 15 degrees (0.97) share a
			// normal, a square corner (0) does not.
			const double ROUND = 0.8;
			Vec3 first = glm::dot(here, before) > ROUND ? normalized(here + before) : here;
			Vec3 last = glm::dot(here, after) > ROUND ? normalized(here + after) : here;
			const Point &a = outline.points[round[i]], &b = outline.points[round[(i + 1) % corners]];
			// Each piece has four corners of its own, as front and back need other normals at the
			// same places.
			uint32_t at = add(a, depth / 2, first);
			add(b, depth / 2, last), add(b, -depth / 2, last), add(a, -depth / 2, first);
			for (uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh->indices.push_back(at + corner);
		}
	};
	for (const auto& area : outline.areas) {
		std::vector<uint32_t> front = outline.fill(area);
		for (size_t i = 0; i < front.size(); i += 3) {
			mesh->indices.insert(mesh->indices.end(), {front[i], front[i + 1], front[i + 2]});
			// Two corners swapped, so that the back is clockwise when seen from behind.
			mesh->indices.insert(mesh->indices.end(), {count + front[i], count + front[i + 2], count + front[i + 1]});
		}
		wall(area.edge);
		for (const auto& hole : area.holes) wall(hole);
	}
	return mesh;
}

namespace {

// Distance to the stretch between the two points, not to the endless line; when both are the same,
// distance to that point. The variable length holds the square.
double beside(const Vec2& point, const Vec2& from, const Vec2& to) {
	const Vec2 along = to - from;
	const double length = glm::dot(along, along);
	return glm::distance(point, from + along * (length > 0 ? clamped(glm::dot(point - from, along) / length, 0, 1) : 0));
}

// What is needed between two points that stay, in order.
void keep(const std::vector<Vec2>& round, size_t from, size_t to, double stray, std::vector<Vec2>& kept) {
	size_t worst = from;
	double most = stray;
	for (size_t i = from + 1; i < to; ++i) {
		// The end may be round.size(), which stands for the first point again.
		const double off = beside(round[i], round[from], round[to % round.size()]);
		if (off > most) most = off, worst = i;
	}
	// Nothing strays further than allowed, so all points between are dropped.
	if (worst == from) return;
	keep(round, from, worst, stray, kept);
	kept.push_back(round[worst]);
	keep(round, worst, to, stray, kept);
}

}  // namespace

Contours Letters::thinned(const Contours& contours, double stray) {
	Contours thin;
	for (const auto& round : contours) {
		std::vector<Vec2>& kept = thin.emplace_back();
		// A closed round has no ends to start from, so its first and its middle point always stay.
		// Of 8 points, 0 and 4 stay, and 1 to 3 and 5 to 7 are tested.
		const size_t half = round.size() / 2;
		// Rounds of fewer than two points come out empty but keep their place in the list.
		if (half == 0) continue;
		kept.push_back(round[0]);
		keep(round, 0, half, stray, kept);
		kept.push_back(round[half]);
		keep(round, half, round.size(), stray, kept);
	}
	return thin;
}
