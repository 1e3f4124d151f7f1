#pragma once

#include "engine/canvas/item.h"

class DigView;

// Small things on tiles, drawn only while there are any.
class TileLook : public CanvasItem {
public:
	TileLook(const DigView& view, std::string name) : CanvasItem(std::move(name)), view_(view) { set_visible(false); }

protected:
	const DigView& view_;
	double t_ = 0;

	virtual bool any() const = 0;
	void frame(double delta) override;
};

// The tile that the drill is at.
class CrackLook : public TileLook {
public:
	explicit CrackLook(const DigView& view) : TileLook(view, "CrackLook") {}

protected:
	bool any() const override;
	void draw(Canvas& canvas) override;
};

// Rocks that tremble in their tile, and those that fall.
class RockLook : public TileLook {
public:
	explicit RockLook(const DigView& view) : TileLook(view, "RockLook") {}

protected:
	bool any() const override;
	void draw(Canvas& canvas) override;
};

// The beacon that the dock can ride down to.
class BeaconLook : public TileLook {
public:
	explicit BeaconLook(const DigView& view) : TileLook(view, "BeaconLook") {}

protected:
	bool any() const override;
	void draw(Canvas& canvas) override;
};
