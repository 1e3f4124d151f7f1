#pragma once

#include "src/prizes/things/kit/pack_b_shapes.h"

// A thing that is modelled about an origin of its own, then raised by `lift`, mesh and parts alike.
// Say what it is in `make` and `own_parts`.
class PackBLifted : public ThingDef {
public:
	PackBLifted(double lift, ThingData data) : ThingDef(std::move(data)), lift(lift) {}

	const double lift;

	std::vector<Part> parts() const final { return PackBShapes::lift_parts(own_parts(), lift); }
	void build(B& b) const final {
		make(b);
		PackBShapes::lift_mesh(b, lift);
	}

protected:
	virtual std::vector<Part> own_parts() const { return ThingDef::parts(); }
	virtual void make(B& b) const { ThingDef::build(b); }
};
