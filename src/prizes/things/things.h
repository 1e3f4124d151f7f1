#pragma once

#include "engine/base/workers.h"
#include "engine/geometry/material.h"
#include "engine/geometry/mesh.h"
#include "engine/physics/body.h"
#include "src/prizes/things/thing_def.h"

#include <limits>

// The catalogue of prize objects: found by index or id, with one material for all of them and
// surfaces and sized shapes that are made once and kept. Main loop only.
class Things {
public:
	// The first six, by which callers name them.
	enum Shape { DUCK, DIE, STAR, GEM, RING, KEY };
	static constexpr int NONE = -1;

	// Works out the catalogue beside the main loop: its hulls take a while. Who needs it sooner waits for it.
	static Workers::Task prepare();
	static const std::vector<std::unique_ptr<ThingDef>>& all();
	static int count() { return static_cast<int>(all().size()); }
	static const std::vector<int>& drawable();  // those that may drop
	static bool is_held(int index);
	static const ThingDef* def(int index);      // null outside the catalogue
	static int index_of(Id id);
	static bool has(Id id) { return index_of(id) != NONE; }
	static Id id_of(int index);
	static std::string title(int index);

	// For an index of the catalogue.
	static double size_of(int index) { return def(index)->size; }
	static double mass_of(int index) { return def(index)->mass; }
	static double size_on(int index, double cap) { return std::min(size_of(index), cap); }
	static double scale_on(int index, double size) { return size / size_of(index); }
	static PhysicsMaterialRef physics(int index);
	static void add_colliders(Body& body, int index, double size = 0);
	// How far it reaches along the axis, or its lowest height, from its origin when turned so.
	static double reach(int index, const Basis& turn, double size, const Vec3& axis = {0, 1, 0});
	static double bottom(int index, const Basis& turn, double size);

	static MaterialRef material();
	// Kept for as long as somebody shows it, and a while longer: until so many others were asked for.
	static constexpr int SPARE_MESHES = 24;
	static MeshRef mesh(int index);
	static MeshRef build_mesh(const ThingDef& def) { return def.modelled(); }
	static TextureRef portrait(Id id);  // null without a picture
};
