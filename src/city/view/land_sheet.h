#pragma once

#include "engine/canvas/item.h"
#include "src/city/view/town_looks.h"

// The dark blue behind the land.
class BackdropSheet : public CanvasItem {
public:
	BackdropSheet() : CanvasItem("Backdrop") {}

protected:
	void draw(Canvas& canvas) override;
};

// Ground, river and roads. shaders/city/land.glsl and river.glsl draw them from two small pictures, which are painted here
// when the town changes.
class LandSheet : public CanvasItem {
public:
	explicit LandSheet(const TownLooks& looks);

protected:
	void draw(Canvas& canvas) override;

private:
	const TownLooks& looks_;
	const MaterialRef material_;
	CanvasItem* river_;  // flows over it
	const TextureRef map_;  // a texel for each tile: what it is, and what lies around it
	const TextureRef sun_;  // 255 where it shines

	void paint_map();
	void paint_sun();
};
