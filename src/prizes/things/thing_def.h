#pragma once

#include "engine/base/id.h"
#include "engine/physics/shape.h"

#include <memory>
#include <string>
#include <vector>

class Mesh;
class ThingBuilder;

// What a prize object is, apart from its form. The album set fills in `set_id`.
struct ThingData {
	struct Box {
		Vec3 corner{0, 0, 0}, size{0, 0, 0};
		bool has_volume() const { return size.x > 0 && size.y > 0 && size.z > 0; }
	};

	Id id = {};
	std::string name = {}, blurb = {};
	Id set_id = {};
	double size = 1.8, mass = 0.9, friction = 0.3, bounce = 0.12;
	double low = 0.0;  // height of the centre of mass in the box, as a share; 0: where the parts have it
	Box box = {};      // at nominal size; worked out from the parts when it has no volume
	bool oversized = false;
	double front = 0;  // where its face looks, from +z toward +x; for showing it
};

// One prize object: its data, its solid parts and how its mesh is modelled. It is modelled about
// one unit across around the origin, y up; the catalogue scales all of it by `size`.
class ThingDef : public ThingData {
public:
	struct Part {
		ShapeRef shape;
		Transform at;
	};

	explicit ThingDef(ThingData data = {}) : ThingData(std::move(data)) {}
	virtual ~ThingDef() = default;

	// New shapes at each call, but the same ones; parts may share a shape.
	virtual std::vector<Part> parts() const;
	virtual void build(ThingBuilder& b) const;
	Basis facing() const { return turned(Vec3(0, -front, 0)); }  // brings its front to +z
	std::shared_ptr<Mesh> modelled() const;  // anew, at its own size
};
