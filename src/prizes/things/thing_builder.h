#pragma once

#include "engine/geometry/mesh.h"

#include <functional>
#include <array>

// Models one prize object: vertices with a current material, joined by faces, strips, turned
// profiles, rods, balls, rounded boxes and surfaces of solids. Given in the object's unit space
// and stored at its `size`. What `mat`, `gem` and `cav` set stays until it is set again; some
// objects rely on that, so the order of calls matters.
//
// The mesh's columns: colour with metal in its alpha; uv (roughness, glow); uv2 (kind, how open the
// surface is). A cut stone has its colour with its radius, and its centre and axis instead.
class ThingBuilder {
public:
	static constexpr double VINYL = 0, METAL = 1, GEM = 2, GLOSS = 3, DIE = 4, PAINTED = 5;

	// Negative inside, and near the surface close to the true distance.
	using Solid = std::function<double(const Vec3&)>;
	using Paint = std::function<void(const Vec3& at, const Vec3& normal)>;
	using Row = std::vector<uint32_t>;
	struct Region {
		Vec3 corner, size;
	};
	// What a place is made of. Where it is the same all over, it also serves as a rule that tells it by the place.
	struct Look {
		Color color;
		double metal = 0, rough = 0.5, kind = VINYL, glow = 0;
		const Look& operator()(const Vec3&) const { return *this; }
	};

	explicit ThingBuilder(double size = 1.0) : size(size) {}

	double size;
	std::vector<Vec3> verts, normals;
	std::vector<Vec4> colors, tangents;
	std::vector<Vec2> uvs, uv2s;
	std::vector<uint32_t> indices;
	Vec3 centre{0, 0, 0};  // flat triangles face away from it
	double cav = 1.0;      // lower in creases and hollows

	void mat(const Color& color, double metal, double rough, double kind, double glow = 0.0);
	void mat(const Look& look) { mat(look.color, look.metal, look.rough, look.kind, look.glow); }
	void gem(const Color& stone, const Vec3& centre, const Vec3& axis, double radius);

	uint32_t v(const Vec3& point, const Vec3& normal);
	void triangle(uint32_t a, uint32_t b, uint32_t c);  // clockwise seen from outside
	void face(uint32_t a, uint32_t b, uint32_t c);      // in any order: the normals tell where outside is
	void flat_tri(const Vec3& a, const Vec3& b, const Vec3& c);
	// Rows of equal length, joined to each other; wrapping joins each row's ends, closing the last
	// row to the first.
	void strip_rows(const std::vector<Row>& rows, bool wrap, bool close = false);
	// (radius, height) points about the placement's y axis, each with its own `cav`.
	void revolve(const std::vector<Vec2>& profile, int sides, const Transform& at, const std::vector<double>& cavities, bool closed = false);
	void rod(const Vec3& from, const Vec3& to, double radius, int sides);
	void sphere(const Transform& at, int segments);
	void kit_box(const Vec3& a, const Vec3& b, double radius, int steps);
	void arrays(const Mesh& primitive, const Transform& at);
	// The surface of a solid inside the region, closed wherever the solid ends.
	void surface(const Solid& solid, const Region& region, double cell, const Paint& paint);
	MeshRef commit() const;

private:
	void turn_outward(size_t first_index);

	Vec4 color_{1, 1, 1, 1};
	Vec2 uv_{0, 0};
	double kind_ = 0;
	bool gem_mode_ = false;
	Vec3 gem_centre_{0, 0, 0}, gem_axis_{0, 1, 0};
};

// Pieces that solids are made of, and the round brilliant cut.
namespace ThingShapes {
double ellipsoid(const Vec3& p, const Vec3& radii);
double smin(double a, double b, double k);  // a soft union
Vec3 outward(const ThingBuilder::Solid& solid, const Vec3& p);  // where the distance grows
Basis upright_on(const Vec3& way);                              // its y axis runs that way
void brilliant(ThingBuilder& b, const Transform& at, double scale, const Color& stone);
std::vector<Vec3> gem_points(const Transform& at = {}, double scale = 1.0);
}  // namespace ThingShapes
