#pragma once

#include "engine/physics/body.h"

// Holds two bodies together at its own place, free to turn about its z axis. They keep the
// placement towards each other in which the first step finds them, and don't collide. It has
// no limits and no motor: drive it with torques.
class Hinge : public Spatial {
public:
	Hinge(Body& a, Body& b, std::string name = "");
	~Hinge() override;

	struct Joint;

protected:
	void enter() override;
	void leave() override;

private:
	std::unique_ptr<Joint> joint_;
};
