#pragma once

#include "engine/canvas/item.h"
#include "src/city/view/town_looks.h"

// Whatever stands on the land, from the back to the front.
class TopsSheet : public CanvasItem {
public:
	explicit TopsSheet(const TownLooks& looks) : CanvasItem("Tops"), looks_(looks) {}

protected:
	void draw(Canvas& canvas) override;

private:
	const TownLooks& looks_;
};

// The same by night, laid over it: lamps, and lights in the windows of all who have power.
class DuskSheet : public CanvasItem {
public:
	static constexpr Color NIGHT{0.36, 0.42, 0.68};  // what has no light of its own is tinted so

	explicit DuskSheet(const TownLooks& looks) : CanvasItem("Dusk"), looks_(looks) {}
	int lights = 0;  // lit buildings, as last drawn

protected:
	void draw(Canvas& canvas) override;

private:
	const TownLooks& looks_;

	void draw_lamps(Canvas& canvas) const;
	bool lit(int i) const { return looks_.town.powered[i] && !looks_.town.fire[i]; }
};
