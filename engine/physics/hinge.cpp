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
	joint_->bound = false;
	Spatial::leave();
}
