#pragma once

#include "engine/base/maths.h"
#include "engine/geometry/resource.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// A list of triangles as plain columns; front faces run clockwise seen from outside. Columns
// other than the positions may be empty. All of them reach the shaders as full floats: colours
// carry edge factors and lengths, texture coordinates carry roughness, and more.
class Mesh : public Resource {
public:
	std::vector<Vec3> positions;
	std::vector<Vec3> normals;
	std::vector<Vec4> tangents;  // along growing u; w: the sign of the third axis, which points up in the picture
	std::vector<Vec4> colors;
	std::vector<Vec2> uv, uv2;
	std::vector<uint32_t> indices;

	// The same thing in fewer triangles, ever simpler. Each tells how far it strays from the true form, in the mesh's own
	// units: whoever draws it knows from where nobody sees that.
	struct Simpler {
		double strays;
		std::shared_ptr<const Mesh> mesh;
	};
	std::vector<Simpler> simpler;
	const Mesh& within(double stray) const;  // the simplest that strays no further
	// Adds forms that stray so far, from the finest on. Triangles stay as they are where colours or texture coordinates change within them.
	void simplify(std::initializer_list<double> strays);
	std::shared_ptr<Mesh> part(const std::vector<uint32_t>& triangles) const;  // with the corners that these need

	// Smooth normals from the triangles, for meshes made without them.
	void find_normals();
	void find_tangents();
	// A flat face between corners that run around it, without the slivers that meet in a middle point.
	void fill_round(uint32_t first, uint32_t count, bool backwards = false);
	// Adds another mesh, placed; normals follow uneven scales rightly.
	void append(const Mesh& other, const Transform& at = {});
	void move(const Vec3& by);  // its simpler forms as well
	void bounds(Vec3& low, Vec3& high) const;
	// Nothing but its outer form, for shadows, in as few triangles as keep within so far of it.
	std::shared_ptr<Mesh> shape(double stray) const;

	static std::shared_ptr<Mesh> box(const Vec3& size);
	std::optional<Vec3> box_size() const;  // of a mesh that is a plain box and nothing else
	static std::shared_ptr<Mesh> sphere(double radius, int segments = 32, int rings = 16);
	static std::shared_ptr<Mesh> cylinder(double top_radius, double bottom_radius, double height, int sides = 32, int rings = 1,
	                                      bool top_cap = true, bool bottom_cap = true);
	// The height includes the round ends.
	static std::shared_ptr<Mesh> capsule(double radius, double height, int sides = 24, int rings = 8);
	// Lies flat; `rings` around, `segments` around the tube.
	static std::shared_ptr<Mesh> torus(double inner_radius, double outer_radius, int rings = 48, int segments = 16);
	static std::shared_ptr<Mesh> plane(const Vec2& size);  // lies flat, looks up
	static std::shared_ptr<Mesh> quad(const Vec2& size);   // stands, looks along +z
	static std::shared_ptr<Mesh> disc(double radius, int sides = 48);  // lies flat

	// Our own file form, about a quarter as large: each column is as fine as eyes need, within its own
	// range. Of simpler forms it holds those over the same corners. Null when the bytes are broken.
	std::string write() const;
	static std::shared_ptr<Mesh> read(std::string_view bytes);
};
using MeshRef = std::shared_ptr<Mesh>;
