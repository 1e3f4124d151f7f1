#pragma once

#include "engine/base/maths.h"

// Lengths on the four sides of a rectangle.
struct Sides {
	double left = 0, top = 0, right = 0, bottom = 0;

	Sides() = default;
	Sides(double all) : left(all), top(all), right(all), bottom(all) {}
	Sides(double left, double top, double right, double bottom) : left(left), top(top), right(right), bottom(bottom) {}
	bool operator==(const Sides&) const = default;
	Rect inside(const Rect& r) const {
		return {r.position.x + left, r.position.y + top, std::max(0.0, r.size.x - left - right), std::max(0.0, r.size.y - top - bottom)};
	}
	Vec2 sum() const { return {left + right, top + bottom}; }
};

// The ground of a panel or button: a rounded box with a border inside its edge and a soft shadow.
// A plain value: copy it and change the copy.
struct BoxStyle {
	Color fill = CLEAR;
	double gloss = 0;        // lit from above: the fill is lighter at its top by this share, and darker at its foot
	Sides border;
	Color border_color = CLEAR;
	double radius = 0;
	Color shadow_color = CLEAR;
	double shadow_size = 0;  // how far it reaches beyond the box; 0: no shadow
	Vec2 shadow_offset{0, 0};
	double soft_edge = 1;    // width of the fade at the edges
	Sides margins;           // free room for what stands in it, border included

	bool operator==(const BoxStyle&) const = default;
};
