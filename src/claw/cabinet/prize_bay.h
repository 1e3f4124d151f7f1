#pragma once

#include "src/claw/cabinet/butter_heap_look.h"
#include "src/looks/parts.h"

#include <array>

// The chute, and the lit shelf behind a flap at its foot where the last plush of a run come to lie.
class PrizeBay : public Spatial {
public:
	static constexpr int PLACES = 3;

	PrizeBay(ButterMachine& machine, ButterHeapLook& heap);
	void lay_out(const std::vector<Id>& animals);  // won before, they lie there already

protected:
	void frame(double delta) override;

private:
	struct Prize {
		Id animal;
		MeshNode* look = nullptr;
		Transform from, rest;
		double age = 0;  // seconds since it was won
	};
	ButterHeapLook& heap_;
	std::array<Prize, PLACES> prizes_;  // the newest lies in front
	int moved_back_ = 0;
	Spatial& flap_;
	double flap_angle_ = 0, flap_speed_ = 0;

	void build_fence();
	void build_shaft();
	void build_flap();
	void take(Id animal);
	void clear();
	void lay(Prize& prize, const Transform& from);
	void drop(Prize& prize, double delta);
	void swing_flap(double delta);
};
