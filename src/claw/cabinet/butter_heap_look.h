#pragma once

#include "engine/geometry/drawn.h"
#include "src/claw/rules/butter_machine.h"

// Dresses the plush in the machine as the animals that they are. Their shadows are plain eggs, all in one draw.
class ButterHeapLook : public Spatial {
public:
	explicit ButterHeapLook(ButterMachine& machine);

	// The newest of a kind that was won and is still seen; null when there is none. Whoever shows it elsewhere hides it.
	MeshNode* falling(Id animal) const;

protected:
	void frame(double delta) override;

private:
	ButterMachine& machine_;
	Instances& shadows_;
	std::vector<const ButterPlush*> asleep_;  // whose shadow lies in a slot for good

	void dress(ButterPlush& plush);
	static void grow(ButterPlush& plush);
	void shine(const ButterPlush& plush) const;
	void give_way() const;
};
