#pragma once

#include "src/claw/rules/butter_machine.h"
#include "src/looks/parts.h"

// What carries the claw: rails, a bridge and a trolley on it, and the cable down to the claw. While the player aims, a
// ring lies on whatever is under the claw, and a thin beam leads down to it.
class ButterGantry : public Spatial {
public:
	explicit ButterGantry(ButterMachine& machine);

protected:
	void frame(double delta) override;

private:
	ButterMachine& machine_;
	Spatial &bridge_, &trolley_;
	MeshNode &cable_, &ring_, &beam_;
	Vec3 shown_hub_{1e9f};
	double ring_age_ = 0;  // seconds since it was laid

	void hang(const Vec3& hub);
	void lay_ring(const Vec3& hub);
};
