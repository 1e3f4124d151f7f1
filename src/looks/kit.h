#pragma once

#include "engine/base/random.h"
#include "engine/geometry/drawn.h"

// An upright box in space.
struct Aabb {
	Vec3 corner{0, 0, 0}, size{0, 0, 0};
	Vec3 center() const { return corner + size * 0.5; }
};

// Collects rounded boxes, turned profiles and rods into one mesh for each material, so that a
// cabinet of hundreds of pieces draws as a handful. A kit with a key remembers what it built: the
// next one with that key replays it and does no work. Every vertex's colour tells how near an
// edge it is (red) and a number of its piece (green), for worn edges and small differences.
class Kit {
public:
	struct Batch {
		std::vector<Vec3> verts, normals;
		std::vector<Vec4> colors;
		std::vector<uint32_t> indices;
	};
	// (radius, height) points, from the bottom up for a surface that faces outward. A repeated
	// point makes a hard crease.
	using Profile = std::vector<Vec2>;

	explicit Kit(uint64_t seed = 1) : rng_(seed) {}
	static Kit cached(const std::string& key, uint64_t seed = 1);
	bool is_replay() const { return replay_; }

	std::vector<Aabb> occluders;  // boxes that darken what lies near them
	Vec3 offset{0, 0, 0};         // of the node that the kit is committed under

	void box(const Vec3& a, const Vec3& b, const MaterialRef& material, double radius = 0.04, const Transform& at = {},
	         bool occlude = false, int steps = 2);
	void lathe(const Profile& profile, int sides, const MaterialRef& material, const Transform& at = {});
	void rod(const Vec3& from, const Vec3& to, double radius, const MaterialRef& material, int sides = 10);
	// One mesh for each material, and one more that only casts the shadow of them all.
	void commit(Node& parent, bool cast_shadows = true);

	// What was collected for a material, for who makes one mesh of its own.
	const Batch& batch(const MaterialRef& material = nullptr);

	// Shared meshes for what stands in many places.
	static MeshRef box_mesh(const Vec3& size, double radius = 0.04);
	// `from_afar` is all that is left of it where a pixel covers its details.
	static MeshRef lathe_mesh(const Profile& profile, int sides, const Profile& from_afar = {});
	static MeshRef mesh_from(const Batch& batch);
	static void append_lathe(Batch& batch, const Profile& profile, int sides, const Transform& at, double piece);

private:
	Random rng_;
	std::string key_;
	bool replay_ = false;
	struct Forms {
		Batch whole, simple;  // simple: from afar, see Mesh::simpler
	};
	std::vector<std::pair<MaterialRef, Forms>> batches_;  // in order of first use

	Forms& forms_of(const MaterialRef& material);
	static MeshRef mesh_from(const Forms& forms);
};
