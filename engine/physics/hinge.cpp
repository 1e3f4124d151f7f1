/*
 * Puts the joint of two bodies on the physics state's list while its node is in the tree.
 */
#include "engine/physics/state.h"

Hinge::Hinge(Body& a, Body& b, std::string name)
	: Spatial(std::move(name)), joint_(std::make_unique<Joint>(Joint{*this, a, b})) {}

Hinge::~Hinge() = default;

void Hinge::enter() {
	Spatial::enter();
	PhysicsWorld::of(*tree()).state().hinges.push_back(joint_.get());
}

void Hinge::leave() {
	std::erase(PhysicsWorld::of(*tree()).state().hinges, joint_.get());
	joint_->let_go();
	Spatial::leave();
}

void Hinge::Joint::bind() {
	const Body::Core &ca = a->core(), &cb = b->core();
	Transform here = node.global_transform();
	Basis frame = orthonormal(here.basis), in_a = glm::mat3_cast(ca.turn), in_b = glm::mat3_cast(cb.turn);
	// A vector times a matrix is the product with its transpose, so this turns world directions
	// into the body's own. Both ends remember the same place, each in its own frame.
	at_a = (here.origin - ca.at) * in_a;
	at_b = (here.origin - cb.at) * in_b;
	turn_a = glm::transpose(in_a) * frame;
	turn_b = glm::transpose(in_b) * frame;
	pushed = turned = Vec3(0);
	bound = true;
}

void Hinge::Joint::let_go() {
	if (!std::exchange(bound, false)) return;
	for (const Ref<Body>& end : {a, b})
		if (end) end->core().wake();
}
