#pragma once

#include <memory>

// How a surface slides and bounces. Shared between bodies and compared by identity; bodies may
// swap it and its fields may change at any time, which acts on touching bodies from the next
// step on.
//
// Of two surfaces the lower friction counts, unless one is rough: then that one's, and the
// higher where both are. Bounces add up, an absorbent one's is taken off, all held to 0..1.
struct PhysicsMaterial {
	double friction = 1.0;
	double bounce = 0.0;
	bool rough = false;
	bool absorbent = false;

	bool operator==(const PhysicsMaterial&) const = default;
	static double friction_of(const PhysicsMaterial& a, const PhysicsMaterial& b);
	static double bounce_of(const PhysicsMaterial& a, const PhysicsMaterial& b);
};
using PhysicsMaterialRef = std::shared_ptr<const PhysicsMaterial>;  // (MaterialRef is what a surface looks like)

inline std::shared_ptr<PhysicsMaterial> physics_material(double friction, double bounce = 0.0, bool rough = false,
                                                         bool absorbent = false) {
	return std::make_shared<PhysicsMaterial>(PhysicsMaterial{friction, bounce, rough, absorbent});
}
