#pragma once

#include "src/prizes/things/kit/mesh_kit.h"

// A thing that is modelled about an origin of its own, then raised by `lift`, mesh and parts alike.
// Say what it is in `make` and `own_parts`.
class LiftedThing : public ThingDef {
public:
	LiftedThing(double lift, ThingData data) : ThingDef(std::move(data)), lift(lift) {}

	const double lift;

	std::vector<Part> parts() const final { return MeshKit::lift_parts(own_parts(), lift); }
	void build(B& b) const final {
		make(b);
		MeshKit::lift_mesh(b, lift);
	}

protected:
	virtual std::vector<Part> own_parts() const { return ThingDef::parts(); }
	virtual void make(B& b) const { ThingDef::build(b); }
};
