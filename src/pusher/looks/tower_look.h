#pragma once

#include "src/pusher/looks/cabinet.h"

// The second machine: a skyscraper in navy, cream and copper. Two of its towers stand beside the upper
// stage, with lit windows, and a stepped crown carries its name.
class TowerLook : public MachineLook {
public:
	const Palette& palette() const override;
	MaterialRef material(Id part) override;
	PlainLook plain_look() const override;
	void build_neighbour(Spatial& root, Kit& kit, Id group) override;
	void draw_card(Canvas& canvas, const Rect& rect, bool playable) override;

protected:
	void dress_parts(Table& table) override;
	void build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) override;
	std::vector<Spatial*> warm_parts(Spatial& parent, const MachineLayout& machine) override;
};
