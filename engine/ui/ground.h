#pragma once

#include "engine/canvas/canvas.h"

#include <functional>

// What lies behind the content of a panel, button or label: a rounded box, or whatever `paint`
// draws in its place (painted frames). A plain value: copy it and change the copy. `margins` keep
// the content off its edges.
struct Ground : BoxStyle {
	std::function<void(Canvas&, const Rect&)> paint;

	Ground() = default;
	Ground(const BoxStyle& box) : BoxStyle(box) {}
	Ground(const Sides& margins, std::function<void(Canvas&, const Rect&)> paint) : paint(std::move(paint)) { this->margins = margins; }

	void draw(Canvas& canvas, const Rect& r) const {
		if (paint) paint(canvas, r);
		else canvas.box(*this, r);
	}
};
