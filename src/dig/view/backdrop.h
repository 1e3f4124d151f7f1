#pragma once

#include "engine/canvas/item.h"

class DigView;

// Above the ground: sky, hills that shift as one drives by, clouds, and the yard, which grows with the rig's worth.
class Backdrop : public CanvasItem {
public:
	explicit Backdrop(const DigView& view) : CanvasItem("Backdrop"), view_(view) {}

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
	double t_ = 0;

	Rect hills() const;
	void clouds(Canvas& canvas) const;
};

// Grass along the ground line, wherever nobody has dug it away.
class GrassLine : public CanvasItem {
public:
	explicit GrassLine(const DigView& view) : CanvasItem("GrassLine"), view_(view) {}

protected:
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
};
