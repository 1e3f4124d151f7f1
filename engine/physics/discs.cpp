#include "engine/physics/discs.h"

#include <array>

namespace {

// Beyond this sine of the angle between two coins they touch at one point.
constexpr float FLAT = 0.2f;
// Below this one they lie on each other without a lowest side.
constexpr float LEVEL = 0.01f;
// A leaning coin is also held where its rim stands open by this share of its radius, on either side of the lowest point.
constexpr float OPEN = 0.001f;
// Sharing less than this in height or width, only their edges meet, and these push slantwise.
constexpr float CORNER = 0.04f;

// One disc seen from the other: axes a to b, all places relative to the first one's centre.
struct Pair {
	float ra, ha, rb, hb;
	Vec3 na, nb;  // axes, turned to look from a to b where that makes sense
	Vec3 way;     // to b's centre
};

Vec3 across(const Vec3& v, const Vec3& normal) { return v - normal * glm::dot(v, normal); }

// The part of two overlapping circles that lies farthest in a direction. All in one plane.
struct Lens {
	float ra, rb;
	Vec3 b;  // the second one's centre, seen from the first
	Vec3 corners[2];
	bool crossing;

	Lens(float ra, float rb, const Vec3& b, const Vec3& normal) : ra(ra), rb(rb), b(b) {
		float d = glm::length(b);
		crossing = d > std::abs(ra - rb) && d < ra + rb;
		if (!crossing) return;
		float along = (d * d + ra * ra - rb * rb) / (2 * d);
		float aside = std::sqrt(std::max(0.0f, ra * ra - along * along));
		Vec3 e = b / d, f = glm::cross(normal, e);
		corners[0] = e * along + f * aside;
		corners[1] = e * along - f * aside;
	}
	Vec3 farthest(const Vec3& u) const {
		Vec3 of_b = b + u * rb, of_a = u * ra;
		if (glm::dot(of_b, of_b) <= ra * ra) return of_b;
		if (glm::dot(of_a - b, of_a - b) <= rb * rb || !crossing) return of_a;
		return glm::dot(corners[0], u) > glm::dot(corners[1], u) ? corners[0] : corners[1];
	}
};

// Where a coin is held, the lowest side first. A leaning one rolls on its rim. With no other point close by it would sink
// in as it rolls, be lifted out again, and rock for ever on what that gives it.
std::array<Vec3, 4> sides(const Vec3& lie, const Vec3& aside, float tilt) {
	float along = tilt > LEVEL ? 1 - OPEN / tilt : 0;
	Vec3 forth = lie * along, off = aside * std::sqrt(1 - along * along);
	return {lie, forth + off, -lie, forth - off};
}

// Face on face: the area both share, by the corners it has towards four sides.
void lay(const Pair& p, const Placed& a, const Vec3& normal, float tilt, float reach, Manifold& contact) {
	Vec3 b = across(p.way, normal);
	Lens lens(p.ra, p.rb, b, normal);

	Vec3 lie;
	float distance = glm::length(b);
	if (tilt > LEVEL) lie = across(p.nb - p.na, normal);  // where b's face comes down most
	else if (distance > 0.1f * p.ra) lie = b;
	else lie = across(a.turn * contact.lie, normal);
	lie = normalized(lie);
	contact.lie = a.inside(lie);

	Vec3 aside = glm::cross(normal, lie);
	float slope_a = 1 / glm::dot(normal, p.na), slope_b = 1 / glm::dot(normal, p.nb);
	int id = 0;
	for (const Vec3& side : sides(lie, aside, tilt)) {
		++id;
		Vec3 at = lens.farthest(side);
		float top_of_a = (p.ha - glm::dot(p.na, at)) * slope_a;
		float foot_of_b = (glm::dot(p.nb, p.way - at) - p.hb) * slope_b;
		if (foot_of_b - top_of_a > reach) continue;
		Vec3 seen = a.at + at + normal * ((top_of_a + foot_of_b) / 2);
		bool twice = false;
		for (int i = 0; i < contact.count; ++i) {
			Vec3 apart = contact.points[i].at - seen;
			twice |= glm::dot(apart, apart) < 1e-4f;
		}
		if (!twice) contact.points[contact.count++] = {seen, foot_of_b - top_of_a, id};
	}
}

// Rim on rim: an upright line, by its two ends.
bool lean(const Pair& p, const Placed& a, const Vec3& normal, float reach, Manifold& contact) {
	Vec3 rim_a = normalized(across(normal, p.na)) * p.ra;
	Vec3 rim_b = p.way - normalized(across(normal, p.nb)) * p.rb;
	float up = glm::dot(p.na, p.nb), middle = glm::dot(p.na, rim_b), half = p.hb * std::abs(up);
	float low = std::max(-p.ha, middle - half), high = std::min(p.ha, middle + half);
	if (high - low < CORNER) return false;
	for (float height : {low, high}) {
		Vec3 of_a = rim_a + p.na * height;
		Vec3 of_b = rim_b + p.nb * static_cast<float>(clamped((height - middle) / up, -p.hb, p.hb));
		float gap = glm::dot(normal, of_b - of_a);
		if (gap <= reach) contact.points[contact.count++] = {a.at + (of_a + of_b) * 0.5f, gap, height == low ? 5 : 6};
	}
	return true;
}

}  // namespace

Lying lying_discs(const Placed& a, const Placed& b, const Approach& approach, Manifold& contact) {
	Pair p{a.solid->radius, a.solid->half_height, b.solid->radius, b.solid->half_height, a.turn[1], b.turn[1], b.at - a.at};
	float even = glm::dot(p.na, p.nb);
	float tilt = std::sqrt(std::max(0.0f, 1 - even * even));
	if (tilt > FLAT) return Lying::NO;

	float up_a = glm::dot(p.way, p.na), up_b = glm::dot(p.way, p.nb);
	float on_a = std::abs(up_a) - p.ha - p.hb * std::abs(even) - p.rb * tilt;
	float on_b = std::abs(up_b) - p.hb - p.ha * std::abs(even) - p.ra * tilt;
	if (up_a < 0) p.na = -p.na;
	if (glm::dot(p.na, p.nb) < 0) p.nb = -p.nb;
	float on = std::max(on_a, on_b);
	contact.normal = on_a >= on_b ? p.na : p.nb;
	if (on > approach.reach(contact.normal)) return Lying::APART;

	// The rims' gap, measured level with either coin: the wider one is nearer to the truth.
	auto beside = [&](const Vec3& normal) {
		float lean_a = glm::dot(normal, p.na), lean_b = glm::dot(normal, p.nb);
		return glm::dot(p.way, normal) - p.ra * std::sqrt(1 - lean_a * lean_a) - p.ha * std::abs(lean_a) -
		       p.rb * std::sqrt(1 - lean_b * lean_b) - p.hb * std::abs(lean_b);
	};
	Vec3 level_a = normalized(across(p.way, p.na)), level_b = normalized(across(p.way, p.nb));
	float rims_a = beside(level_a), rims_b = beside(level_b);
	float rims = std::max(rims_a, rims_b);
	bool over = slides_over(on, contact.normal, approach);
	if (rims > on && !over) contact.normal = rims_a >= rims_b ? level_a : level_b;
	float reach = approach.reach(contact.normal);
	if (rims > (over ? 0 : reach)) return Lying::APART;

	if (rims > on && !over) {
		if (!lean(p, a, contact.normal, reach, contact)) return Lying::NO;
	} else {
		if (rims > -CORNER && !over) return Lying::NO;
		lay(p, a, contact.normal, tilt, reach, contact);
	}
	return contact.count > 0 ? Lying::TOUCHING : Lying::APART;
}

bool disc_on_face(const Placed& disc, const Placed& below, const Nearest& line, float reach, Manifold& contact) {
	const Shape::Solid &coin = *disc.solid, &face = *below.solid;
	// What sticks out has to be cut off first.
	if (face.kind == Shape::BOX) {
		Vec3 seen = glm::abs(below.inside(disc.at - below.at)), n = below.inside(line.normal);
		for (int i = 0; i < 3; ++i)
			if (std::abs(n[i]) < 0.5f && seen[i] + coin.reach > face.half[i]) return false;
	}
	Vec3 down = glm::dot(line.normal, disc.at - below.at) > 0 ? -line.normal : line.normal, axis = disc.turn[1];
	float upright = glm::dot(axis, down);
	if (upright < 0) axis = -axis;
	Vec3 lie = across(down, axis);
	float tilt = glm::length(lie);
	lie = tilt > LEVEL ? lie / tilt : disc.turn[0];
	auto add = [&](const Vec3& at, int id) {
		float gap = line.gap + glm::dot(line.at - at, down);
		Vec3 seen = across(at - below.at, down);
		bool beside = face.kind == Shape::CYLINDER && glm::dot(seen, seen) > face.radius * face.radius;
		if (gap <= reach && !beside) contact.points[contact.count++] = {at + down * (gap / 2), gap, id};
	};
	if (std::abs(upright) < 0.5f) {  // it stands on its rim
		add(disc.at + lie * coin.radius + axis * coin.half_height, 5);
		add(disc.at + lie * coin.radius - axis * coin.half_height, 6);
		return contact.count > 0;
	}
	Vec3 foot = disc.at + axis * coin.half_height, aside = glm::cross(axis, lie);
	int id = 0;
	for (const Vec3& side : sides(lie, aside, tilt)) add(foot + side * coin.radius, ++id);
	return contact.count > 0;
}
