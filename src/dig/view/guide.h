#pragma once

#include "engine/canvas/item.h"

class DigView;

// The way home: arrows that march along it from the rig, and a mark at its end. Over the darkness, in world pixels.
class Guide : public CanvasItem {
public:
	static constexpr double REACH = 26, GAP = 0.7;  // tiles

	explicit Guide(const DigView& view);

	double top = 0;  // the screen's y at which the readouts end: nothing shows above it

	// Points in tiles, the first one at the rig; fewer than two hide it. Walled: the way ends below the ground.
	void show_way(const std::vector<Vec2>& way, bool hurry, bool walled = false);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
	std::vector<Vec2> way_;
	bool hurry_ = false, walled_ = false;
	double phase_ = 0;  // 0 to 1

	bool under_hud(const Vec2& at) const;
	double walk(Canvas& canvas) const;
	void arrow(Canvas& canvas, const Vec2& at, const Vec2& way, double far) const;
	void end_mark(Canvas& canvas) const;
	Color color() const { return hurry_ ? Color(1, 0.36, 0.2) : Color(1, 0.8, 0.3); }
};
