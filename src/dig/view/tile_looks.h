#pragma once

#include "engine/canvas/item.h"

class DigView;

// Small things on tiles, drawn only while there are any.

// The tile that the drill is at.
class CrackLook : public CanvasItem {
public:
	explicit CrackLook(const DigView& view) : CanvasItem("CrackLook"), view_(view) {}

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
	bool drew_ = false;
};

// Rocks that tremble in their tile, and those that fall.
class RockLook : public CanvasItem {
public:
	explicit RockLook(const DigView& view) : CanvasItem("RockLook"), view_(view) {}

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
	double t_ = 0;
	bool drew_ = false;
};

// The beacon that the dock can ride down to.
class BeaconLook : public CanvasItem {
public:
	explicit BeaconLook(const DigView& view) : CanvasItem("BeaconLook"), view_(view) {}

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
	double t_ = 0;
};
