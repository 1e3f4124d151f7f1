#pragma once

#include "engine/canvas/item.h"

#include <vector>

// One half of the jar, as one looks at it: the back with its marks and the fill line, or the front with thickness,
// rim and gloss. In the table's own pixels.
class JarGlass : public CanvasItem {
public:
	static constexpr double WALL = 28, FOOT = 22;
	static constexpr double RIM_Y = -78;
	static constexpr Color BRASS{0.86, 0.68, 0.32};  // of the fill line, and of what is written around the jar

	enum Half { BACK, FRONT };
	JarGlass(Half half, double depth);
	void set_depth(double depth);

	// The fill line reddens with the danger, 0 to 1, and beats with `beat`.
	void warn(double danger, double beat);

protected:
	void draw(Canvas& canvas) override;

private:
	const Half half_;
	double depth_;
	double danger_ = 0, beat_ = 0;

	std::vector<Vec2> side(double growth) const;
	std::vector<Vec2> outline(double growth) const;
	void fill_back(Canvas& canvas) const;
	void draw_marks(Canvas& canvas) const;
	void draw_fill_line(Canvas& canvas) const;
	void draw_wall(Canvas& canvas) const;
	void draw_foot(Canvas& canvas) const;
	void draw_neck(Canvas& canvas) const;
	void draw_gloss(Canvas& canvas) const;
	void draw_smudge(Canvas& canvas, const Vec2& at, double size) const;
};
