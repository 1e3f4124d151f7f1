#pragma once

#include "src/pusher/looks/cabinet.h"

// The third machine: the first one's make in green, with a dark board full of brass pegs behind glass
// where the others have their hood, and a low sign on top.
class PegWorksLook : public MachineLook {
public:
	static inline const Color LIT{1.0, 0.62, 0.12};  // light of the pegs that pay

	const Palette& palette() const override;
	MaterialRef material(Id part) override;
	PlainLook plain_look() const override;
	std::vector<Vec3> frame_points() const override;
	void build_neighbour(Spatial& root, Kit& kit, Id group) override;
	void draw_card(Canvas& canvas, const Rect& rect, bool playable) override;

protected:
	void dress_parts(Table& table) override;
	void build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) override;
	std::vector<Spatial*> warm_parts(Spatial& parent, const MachineLayout& machine) override;
};
