/*
 * Lays a unit square just above a node's origin as its child; one mesh and one blended material
 * serve all of them.
 */
#include "src/words/pantry/contact_shade.h"

MeshNode& ContactShade::under(Node& thing) {
	static const MeshRef square = Mesh::plane({1, 1});
	static const MaterialRef dark = [] {
		auto made = std::make_shared<Material>("words/contact_shade");
		made->blend = Material::MIX;
		made->priority = -1;
		return made;
	}();
	MeshNode& shade = thing.make<MeshNode>("Shade", square, dark);
	shade.set_position({0, 0.006, 0});
	shade.shadow = Drawn::NO_SHADOW;
	return shade;
}
