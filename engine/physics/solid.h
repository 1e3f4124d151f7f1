#pragma once

#include "engine/physics/four.h"
#include "engine/physics/shape.h"

// A flat piece of a solid's surface: a face, an edge or a single point.
struct Facet {
	static constexpr int MOST = 16;
	int count = 0;
	Vec3 points[MOST];
	int ids[MOST];
	Vec3 normal{0, 0, 0};  // of a face
	void add(const Vec3& p) { add(p, count); }
	void add(const Vec3& p, int id) {
		if (count == MOST) return;
		ids[count] = id;
		points[count++] = p;
	}
};

// What contacts, rays and masses need to know of a shape, in the shape's own frame.
struct Shape::Solid {
	Kind kind;
	Vec3 half{0, 0, 0};  // of a box; of a ball, capsule or cylinder the upright box around it
	float radius = 0, half_height = 0;

	// Distances are taken between cores: the same solid with all surfaces drawn in a little, so
	// that solids which merely touch are still apart.
	float inset = 0;

	struct Face {
		Vec3 normal;
		std::vector<Vec3> ring;
	};
	std::vector<Four3> corners, core_corners;  // of a hull; the last four are filled up with the first corner
	std::vector<Face> faces;

	float reach = 0;  // of the farthest point from the frame's origin
	float volume = 0;
	Vec3 middle{0, 0, 0};
	Basis inertia{0.0f};  // of the solid with mass 1, about its middle

	void make_box(const Vec3& size);
	void make_round(Kind kind, double radius, double height);
	void make_hull(const std::vector<Vec3>& points);

	Vec3 farthest(const Vec3& direction) const;
	Vec3 farthest_of_core(const Vec3& direction) const;
	Vec3 nearest_of_core(const Vec3& point) const;  // not of a hull
	// The face, edge or point that looks most into a direction of length 1.
	Facet facing(const Vec3& direction) const;
};

// A solid somewhere in the world.
struct Placed {
	const Shape::Solid* solid = nullptr;
	Vec3 at{0, 0, 0};
	Basis turn{1.0f};

	Vec3 inside(const Vec3& direction) const { return direction * turn; }  // by the transposed turn
	Vec3 farthest(const Vec3& direction) const { return at + turn * solid->farthest(inside(direction)); }
	Facet facing(const Vec3& direction) const {
		Facet facet = solid->facing(inside(direction));
		for (int i = 0; i < facet.count; ++i) facet.points[i] = at + turn * facet.points[i];
		facet.normal = turn * facet.normal;
		return facet;
	}
	// The corners of the upright box around it.
	void bounds(Vec3& low, Vec3& high) const;
};
