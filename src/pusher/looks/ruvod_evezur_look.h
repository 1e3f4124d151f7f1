#pragma once

#include "src/pusher/looks/cabinet.h"

// The first machine: an old arcade cabinet in red and cream, with wooden counters, chrome, and a
// marquee with chasing bulbs.
class RuvodEvezurLook : public MachineLook {
public:
	const Palette& palette() const override { return TableLook::palette(); }
	MaterialRef material(Id part) override;
	PlainLook plain_look() const override;
	void build_neighbour(Spatial& root, Kit& kit, Id group) override;
	void draw_card(Canvas& canvas, const Rect& rect, bool playable) override;

protected:
	void dress_parts(Table& table) override;
	void build(Spatial& parent, const std::vector<Spatial*>& pushers, double wall_end) override;
	std::vector<Spatial*> warm_parts(Spatial& parent, const MachineLayout& machine) override;
};
