// The ready-made meshes.
#include "engine/geometry/mesh.h"


namespace {

const Vec3 X(1, 0, 0), Y(0, 1, 0), Z(0, 0, 1);

void add_vertex(Mesh& mesh, const Vec3& position, const Vec3& normal, const Vec3& right, const Vec2& uv) {
	mesh.positions.push_back(position);
	mesh.normals.push_back(normal);
	mesh.tangents.push_back(Vec4(right, 1));
	mesh.uv.push_back(uv);
}

// The side of a box of these half lengths that looks along `normal`, with `right` to the right.
void add_side(Mesh& mesh, const Vec3& half, const Vec3& normal, const Vec3& right) {
	uint32_t first = static_cast<uint32_t>(mesh.positions.size());
	// The products go axis by axis. With a half of (1, 2, 3), the side along Z with X to the right
	// has its middle at (0, 0, 3), aside (1, 0, 0) and up (0, 2, 0).
	Vec3 middle = normal * half, aside = right * half, up = glm::cross(normal, right) * half;
	add_vertex(mesh, middle - aside + up, normal, right, {0, 0});
	add_vertex(mesh, middle + aside + up, normal, right, {1, 0});
	add_vertex(mesh, middle + aside - up, normal, right, {1, 1});
	add_vertex(mesh, middle - aside - up, normal, right, {0, 1});
	// Both triangles run clockwise as seen from where the normal points, like those of the turned
	// shapes and discs.
	for (uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + corner);
}

// Exactly the same point for the first and the last of a round.
Vec2 on_circle(int step, int steps) {
	// Without the modulo the sine of a full turn would be a tiny number instead of 0. Step 0 is
	// (0, 1), a quarter round is (1, 0).
	double angle = TAU * (step % steps) / steps;
	return {std::sin(angle), std::cos(angle)};
}

// One height of something turned around the y axis, from top to bottom.
struct Ring {
	double radius, y;
	Vec2 normal;  // outward, upward
	double v;
};

// Each ring gets sides + 1 vertices: the last lies on the first but has u = 1 instead of 0, so
// that a picture wraps around just once.
void add_turned(Mesh& mesh, const std::vector<Ring>& profile, int sides) {
	uint32_t first = static_cast<uint32_t>(mesh.positions.size()), row = sides + 1;
	for (const Ring& ring : profile)
		for (int i = 0; i <= sides; ++i) {
			Vec2 at = on_circle(i, sides);
			Vec3 normal = normalized(Vec3(at.x * ring.normal.x, ring.normal.y, at.y * ring.normal.x));
			add_vertex(mesh, {at.x * ring.radius, ring.y, at.y * ring.radius}, normal, {at.y, 0, -at.x}, {double(i) / sides, ring.v});
		}
	for (uint32_t r = 0; r + 1 < profile.size(); ++r) {
		const Ring &upper = profile[r], &lower = profile[r + 1];
		// A capsule without a straight part has its equator twice, and the band between the two
		// has no area.
		if (upper.radius == lower.radius && upper.y == lower.y) continue;
		for (int i = 0; i < sides; ++i) {
			uint32_t a = first + r * row + i, b = a + 1, c = a + row, d = c + 1;
			// At a radius of 0 the corners a and b coincide, so a band at a tip gets one triangle
			// a side. A sphere of 8 segments and 4 rings has 8 + 16 + 16 + 8 = 48.
			if (upper.radius > 0) mesh.indices.insert(mesh.indices.end(), {a, b, d});
			if (lower.radius > 0) mesh.indices.insert(mesh.indices.end(), {a, d, c});
		}
	}
}

void add_disc(Mesh& mesh, double radius, double y, bool looks_up, int sides) {
	uint32_t middle = static_cast<uint32_t>(mesh.positions.size());
	Vec3 normal(0, looks_up ? 1 : -1, 0);
	add_vertex(mesh, {0, y, 0}, normal, {1, 0, 0}, {0.5, 0.5});
	for (int i = 0; i < sides; ++i) {
		Vec2 at = on_circle(i, sides);
		// Seen from below, z runs the other way, so v is flipped there to keep the picture from
		// being mirrored.
		Vec2 uv = Vec2(0.5) + Vec2(at.x, at.y * normal.y) * 0.5;
		add_vertex(mesh, {at.x * radius, y, at.y * radius}, normal, {1, 0, 0}, uv);
	}
	for (int i = 0; i < sides; ++i) {
		uint32_t here = middle + 1 + i, next = middle + 1 + (i + 1) % sides;
		mesh.indices.insert(mesh.indices.end(), {middle, looks_up ? next : here, looks_up ? here : next});
	}
}

// A half or whole round from the angle `from` above the equator down to `to`.
void add_arc(std::vector<Ring>& profile, double radius, double middle, double from, double to, int steps, double v_from,
             double v_to) {
	for (int i = 0; i <= steps; ++i) {
		double angle = lerp(from, to, double(i) / steps);
		// The cosine of PI / 2 isn't quite 0 in floating point, but `add_turned` leaves out a
		// tip's empty triangles only at a radius of exactly 0.
		bool pole = std::abs(std::abs(angle) - PI / 2) < 1e-9;
		Vec2 out(pole ? 0 : std::cos(angle), std::sin(angle));
		profile.push_back({out.x * radius, middle + out.y * radius, out, lerp(v_from, v_to, double(i) / steps)});
	}
}

}  // namespace

MeshRef Mesh::box(const Vec3& size) {
	auto mesh = std::make_shared<Mesh>();
	// Corners can't be shared, as each side has its own normal: that makes 24 vertices and 36
	// indices, which `box_size` looks for.
	for (auto [normal, right] : {std::pair(Z, X), {-Z, -X}, {X, -Z}, {-X, Z}, {Y, X}, {-Y, X}})
		add_side(*mesh, size * 0.5, normal, right);
	return mesh;
}

MeshRef Mesh::sphere(double radius, int segments, int rings) {
	auto mesh = std::make_shared<Mesh>();
	std::vector<Ring> profile;
	add_arc(profile, radius, 0, PI / 2, -PI / 2, rings, 0, 1);
	add_turned(*mesh, profile, segments);
	return mesh;
}

MeshRef Mesh::cylinder(double top_radius, double bottom_radius, double height, int sides, int rings, bool top_cap,
                       bool bottom_cap) {
	auto mesh = std::make_shared<Mesh>();
	std::vector<Ring> profile;
	for (int i = 0; i <= rings; ++i) {
		double share = double(i) / rings;
		double radius = lerp(top_radius, bottom_radius, share);
		// The normal is at right angles to the slope: from a top radius of 0 to a bottom one of 1
		// over a height of 2 the wall runs along (1, -2), and the normal is (2, 1).
		profile.push_back({radius, height * (0.5 - share), Vec2(height, bottom_radius - top_radius), share});
	}
	add_turned(*mesh, profile, sides);
	if (top_cap && top_radius > 0) add_disc(*mesh, top_radius, height / 2, true, sides);
	if (bottom_cap && bottom_radius > 0) add_disc(*mesh, bottom_radius, -height / 2, false, sides);
	return mesh;
}

MeshRef Mesh::capsule(double radius, double height, int sides, int rings) {
	auto mesh = std::make_shared<Mesh>();
	std::vector<Ring> profile;
	// The height includes the round ends, and `bend` is the share of v that each of them gets.
	// Radius 1 and height 4 give 1 and 0.25; radius 1 and height 1 give 0 and 0.5, which is a
	// sphere.
	double straight = std::max(height / 2 - radius, 0.0), bend = radius / std::max(height, 2 * radius);
	add_arc(profile, radius, straight, PI / 2, 0, rings, 0, bend);
	// The straight wall needs no rings of its own: it is the band between the last ring above and
	// the first one here.
	add_arc(profile, radius, -straight, 0, -PI / 2, rings, 1 - bend, 1);
	add_turned(*mesh, profile, sides);
	return mesh;
}

MeshRef Mesh::torus(double inner_radius, double outer_radius, int rings, int segments) {
	auto mesh = std::make_shared<Mesh>();
	double middle = (inner_radius + outer_radius) / 2, tube = (outer_radius - inner_radius) / 2;
	std::vector<Ring> profile;
	for (int i = 0; i <= segments; ++i) {
		Vec2 out = on_circle(i, segments);  // from the top over the outer side
		profile.push_back({middle + out.x * tube, out.y * tube, out, double(i) / segments});
	}
	add_turned(*mesh, profile, rings);
	return mesh;
}

MeshRef Mesh::plane(const Vec2& size) {
	auto mesh = std::make_shared<Mesh>();
	add_side(*mesh, {size.x / 2, 0, size.y / 2}, Y, X);
	return mesh;
}

MeshRef Mesh::quad(const Vec2& size) {
	auto mesh = std::make_shared<Mesh>();
	add_side(*mesh, {size.x / 2, size.y / 2, 0}, Z, X);
	return mesh;
}

MeshRef Mesh::disc(double radius, int sides) {
	auto mesh = std::make_shared<Mesh>();
	add_disc(*mesh, radius, 0, true, sides);
	return mesh;
}

std::optional<Vec3> Mesh::box_size() const {
	if (positions.size() != 24 || indices.size() != 36 || normals.size() != 24) return {};
	Vec3 half = glm::abs(positions[0]);
	// The first corner gives the only size that is possible. A box moved off the origin differs
	// from the fresh one made here, so it gets no answer.
	if (positions != box(half * 2.0)->positions) return {};
	return half * 2.0;
}
