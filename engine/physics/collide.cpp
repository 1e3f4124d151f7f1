#include "engine/physics/collide.h"

#include "engine/physics/discs.h"

namespace {

// How far apart two solids are as seen from one of their faces.
struct FaceGap {
	float gap = -1e9f;
	Vec3 normal;        // from a to b
	Vec3 at;            // the point nearest to the face
	bool over = false;  // it lies over the face, and no deeper than the middle: then the gap is exact
	const Placed *of = nullptr, *other = nullptr;
};

struct Faces {
	FaceGap widest, level;
	bool any_level = false;
};

// Where two faces lie on each other, both see the same gap. The one under the other solid tells more.
constexpr float EVEN = 0.0001f;

// Looks from the faces of one solid at the other.
void look(const Placed& of, const Placed& other, float side, const Approach& approach, Faces& found) {
	const Shape::Solid& s = *of.solid;
	if (s.kind != Shape::CYLINDER && s.kind != Shape::BOX) return;
	Vec3 way = of.inside(other.at - of.at);
	for (int axis = 0; axis < 3; ++axis) {
		if (s.kind == Shape::CYLINDER && axis != 1) continue;
		float out = std::copysign(1.0f, way[axis]);
		FaceGap face;
		face.of = &of;
		face.other = &other;
		face.at = other.farthest(of.turn[axis] * -out);
		Vec3 seen = of.inside(face.at - of.at);
		face.gap = seen[axis] * out - s.half[axis];
		face.normal = of.turn[axis] * (out * side);
		seen[axis] = 0;
		bool beside = glm::dot(seen, seen) > s.radius * s.radius;
		if (s.kind == Shape::BOX) beside = glm::any(glm::greaterThan(glm::abs(seen), s.half));
		face.over = face.gap > -s.half[axis] && !beside;
		auto more = [](const FaceGap& face) { return face.over ? EVEN : 0; };
		if (face.gap + more(face) > found.widest.gap + more(found.widest)) found.widest = face;
		if (slides_over(face.gap, face.normal, approach) &&
		    (!found.any_level || face.gap - more(face) < found.level.gap - more(found.level))) {
			found.level = face;
			found.any_level = true;
		}
	}
}

// Keeps what lies on the inner side of a plane.
void cut(Facet& facet, const Vec3& on_plane, const Vec3& outwards, int edge) {
	float heights[Facet::MOST];
	bool any_out = false;
	for (int i = 0; i < facet.count; ++i) any_out |= (heights[i] = glm::dot(facet.points[i] - on_plane, outwards)) > 0;
	if (!any_out) return;
	Facet kept;
	kept.normal = facet.normal;
	int edges = facet.count == 2 ? 1 : facet.count;
	for (int i = 0; i < facet.count; ++i) {
		int next = (i + 1) % facet.count;
		if (heights[i] <= 0) kept.add(facet.points[i], facet.ids[i]);
		if (i >= edges || (heights[i] > 0) == (heights[next] > 0)) continue;
		float share = heights[i] / (heights[i] - heights[next]);
		kept.add(facet.points[i] + (facet.points[next] - facet.points[i]) * share, 100 + 2 * edge + (heights[i] > 0));
	}
	facet = kept;
}

// The lowest point and three others that span the most, low ones before high ones.
void choose_four(const Manifold::Point* from, int count, const Vec3& normal, Manifold& contact) {
	if (count <= 4) {
		for (int i = 0; i < count; ++i) contact.points[contact.count++] = from[i];
		return;
	}
	auto most = [&](auto&& worth) {
		int best = 0;
		float highest = -1e30f;
		for (int i = 0; i < count; ++i) {
			float w = worth(from[i]);
			if (w > highest + 1e-5f) {
				highest = w;
				best = i;
			}
		}
		return from[best];
	};
	Manifold::Point low = most([](const auto& p) { return -p.gap; });
	Manifold::Point far = most([&](const auto& p) { return glm::dot(p.at - low.at, p.at - low.at); });
	// Without a point on either side, a body would rock about the line between the other two.
	auto beside = [&](const Vec3& way) {
		auto out = [&](const Manifold::Point& p) { return glm::dot(p.at - low.at, way); };
		Manifold::Point found = most([&](const auto& p) { return out(p) - 20 * p.gap; });
		return found.at == low.at || found.at == far.at ? most(out) : found;
	};
	Vec3 aside = normalized(glm::cross(normal, far.at - low.at));
	for (const auto& p : {low, far, beside(aside), beside(-aside)}) {
		bool twice = false;
		for (int i = 0; i < contact.count; ++i) twice |= contact.points[i].at == p.at;
		if (!twice) contact.points[contact.count++] = p;
	}
}

// The area that the two facing facets share, seen along the normal, and the nearest points where
// it is known that they meet.
void share_area(const Placed& a, const Placed& b, const Nearest& line, bool met, float reach, Manifold& contact) {
	const Vec3& n = line.normal;
	Facet face = a.facing(n), other = b.facing(-n);
	auto squareness = [&n](const Facet& facet) { return facet.count >= 3 ? std::abs(glm::dot(facet.normal, n)) : 0; };
	bool swapped = squareness(other) > squareness(face) + 0.01f;
	if (swapped) std::swap(face, other);

	Manifold::Point found[Facet::MOST + 1];
	int count = 0;
	float lowest = 1e9f;
	if (face.count >= 3) {
		float slope = glm::dot(face.normal, n);
		Vec3 inner = face.points[0];
		for (int i = 1; i < face.count; ++i) inner += face.points[i];
		inner /= static_cast<float>(face.count);
		for (int i = 0; i < face.count && other.count > 0; ++i) {
			const Vec3& from = face.points[i];
			Vec3 outwards = glm::cross(face.points[(i + 1) % face.count] - from, n);
			if (glm::dot(inner - from, outwards) > 0) outwards = -outwards;
			cut(other, from, outwards, i);
		}
		for (int i = 0; i < other.count; ++i) {
			float height = glm::dot(other.points[i] - face.points[0], face.normal) / slope;  // along n
			float gap = swapped ? -height : height;
			if (gap > reach) continue;
			found[count++] = {other.points[i] - n * (height / 2), gap, other.ids[i]};
			lowest = std::min(lowest, gap);
		}
	}
	if (met && line.gap < lowest - 0.001f) found[count++] = {line.at, line.gap, -1};
	choose_four(found, count, n, contact);
}

}  // namespace

bool collide(const Placed& a, const Placed& b, const Approach& approach, Manifold& contact) {
	// Most pairs that were apart still are, and the direction that showed it then shows it now.
	contact.count = 0;
	if (contact.normal != Vec3(0) && gap_along(a, b, contact.normal) > approach.reach(contact.normal)) return false;
	if (a.solid->kind == Shape::CYLINDER && b.solid->kind == Shape::CYLINDER) {
		Lying lying = lying_discs(a, b, approach, contact);
		if (lying != Lying::NO) return lying == Lying::TOUCHING;
	}
	Faces faces;
	look(a, b, 1, approach, faces);
	look(b, a, -1, approach, faces);
	const FaceGap& face = faces.any_level ? faces.level : faces.widest;
	Nearest line{face.normal, face.gap, face.at};
	bool met = face.over;
	if (!faces.any_level && !met && face.gap <= approach.reach(face.normal)) {
		Nearest slanting = nearest(a, b, contact.normal, approach.swing + glm::length(approach.way));
		if (slanting.gap > face.gap) line = slanting;
		met = true;
	}
	contact.normal = line.normal;
	float reach = approach.reach(line.normal);
	if (line.gap > reach) return false;
	// Leaning coins whose faces don't meet touch at one point of their rims.
	auto rim = [&](const Placed& solid) {
		return solid.solid->kind == Shape::CYLINDER && std::abs(glm::dot(line.normal, solid.turn[1])) < 0.98f;
	};
	if (face.over && face.other->solid->kind == Shape::CYLINDER && disc_on_face(*face.other, *face.of, line, reach, contact))
		return contact.count > 0;
	if (rim(a) && rim(b)) contact.points[contact.count++] = {line.at, line.gap, -1};
	else share_area(a, b, line, met, reach, contact);
	return contact.count > 0;
}
