#pragma once

#include "engine/canvas/item.h"

class DigView;
class WorksGlow;

// What people left below: crates, and the rails and lamps of the old works. It draws the part of the claim that is
// seen, and again only when that moves by a tile or the world changed.
class WorksLook : public CanvasItem {
public:
	explicit WorksLook(DigView& view);

	bool dirty = true;  // the world changed
	void tick_view();  // on every frame of the view

protected:
	void enter() override;
	void draw(Canvas& canvas) override;

private:
	DigView& view_;
	Ref<WorksGlow> glow_;
	Vec2i from_{0, 0}, size_{0, 0};  // tiles

	void crate(Canvas& canvas, int c, int r) const;
	void works(Canvas& canvas, int c, int r, std::vector<Vec2>& lit) const;
};

// The lamps that still burn, over the darkness.
class WorksGlow : public CanvasItem {
public:
	WorksGlow() : CanvasItem("WorksGlow") { set_frames(false); }
	void show(std::vector<Vec2> lit);  // where they hang

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	std::vector<Vec2> lit_;
	double t_ = 0;
};
