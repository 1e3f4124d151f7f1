/*
 * Gives a thing without a form of its own a plain rounded box, and models any thing through build
 * in a fresh builder.
 */
#include "src/prizes/things/thing_def.h"

#include "src/prizes/things/thing_builder.h"

std::vector<ThingDef::Part> ThingDef::parts() const { return {{Shape::box(Vec3(0.5, 0.3, 0.5)), {}}}; }

void ThingDef::build(ThingBuilder& b) const {
	b.mat(Color(0.6, 0.6, 0.62), 0.0, 0.5, ThingBuilder::VINYL);
	b.kit_box(Vec3(-0.25, -0.15, -0.25), Vec3(0.25, 0.15, 0.25), 0.04, 3);
}

MeshRef ThingDef::modelled() const {
	ThingBuilder builder(size);
	build(builder);
	return builder.commit();
}
