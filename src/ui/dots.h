#pragma once

#include "engine/canvas/canvas.h"

// Any number of soft-edged discs as one drawing. Gather them with `circle`, then `draw` puts them on
// the canvas and begins anew.
class Dots {
public:
	static constexpr double FEATHER = 1;  // width of the soft edge

	void circle(const Vec2& center, double radius, const Color& color);
	void draw(Canvas& canvas);

	const std::vector<Vec2>& points() const { return points_; }
	const std::vector<uint32_t>& indices() const { return indices_; }

private:
	std::vector<Vec2> points_;
	std::vector<Color> colors_;
	std::vector<uint32_t> indices_;
};
