#pragma once

#include "engine/canvas/item.h"
#include "src/city/view/city_view.h"
#include "src/city/view/weather.h"

// All that moves over the town: smoke, fires, floods, weather, marks on lots that lack something, and what the screen
// points at. Drawn anew in every frame.
class EffectsSheet : public CanvasItem {
public:
	EffectsSheet(const CityView& view, const TownLooks& looks);

	void advance(double delta);
	void shine(const Color& light);          // on the water
	void surveyed();                         // what lacks something, and what smokes
	void pop(int x, int y, bool up);         // a ring: something grew or fell
	void flood();                            // it is here
	void show_reach(int x, int y, const CityView::Reach& reach);

	Weather weather;

protected:
	void draw(Canvas& canvas) override;

private:
	const CityView& view_;
	const TownLooks& looks_;
	const CityWorld& town_;
	const MaterialRef flame_, water_;
	const TextureRef soaked_;  // a texel for each tile: whether it is under water, and whether it is the river's bed

	bool drawn_ = false;
	double time_ = 0;
	std::vector<int> dark_, off_road_, unsafe_;  // zones without power, without a road, and where crime is worst
	struct Chimney {
		Vec2 at;  // its mouth
		double phase;
	};
	std::vector<Chimney> chimneys_;
	struct Ring {
		Vec2 at;
		bool up;
		double age = 0;
	};
	std::vector<Ring> rings_;
	struct {
		Vec2i tile{0, 0};
		CityView::Reach reach;
		double left = 0;  // seconds
	} shown_;

	// The ground that a flood reaches.
	bool wet_ = false;
	double wet_for_ = 0, soak_in_ = 0;

	void soak();
	double water_depth() const;

	void ready_shaders(Canvas& canvas) const;
	void draw_flood(Canvas& canvas);
	void draw_smoke(Canvas& canvas) const;
	void draw_fires(Canvas& canvas) const;
	void draw_marks(Canvas& canvas) const;
	void draw_rings(Canvas& canvas) const;
	void draw_reach(Canvas& canvas, const Vec2i& tile, const CityView::Reach& reach, double strength) const;
	void draw_sale(Canvas& canvas) const;
	void draw_area(Canvas& canvas, std::span<const Vec2> corners, double strength) const;
	void draw_preview(Canvas& canvas) const;

	void puff(Canvas& canvas, const Vec2& at, double radius, const Color& color) const;
};
