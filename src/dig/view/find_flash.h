#pragma once

#include "engine/canvas/item.h"

#include <array>

// The flash of something found, over the darkness: a halo, a ring, and a star's rays for gems. Six at once; a seventh
// takes the oldest one's place.
class FindFlash : public CanvasItem {
public:
	static constexpr double LIFE = 0.5, LIFE_FLAWLESS = 0.8;

	FindFlash() : CanvasItem("FindFlash") { set_frames(false); }
	void go(const Vec2& at, const Color& color, double tiles, bool gem, bool flawless);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	struct Flash {
		Vec2 at{0, 0};
		Color color;
		double size = 0, life = 0, age = 0;
		bool gem = false, flawless = false;

		bool live() const { return age < life; }
	};
	std::array<Flash, 6> all_;
	int next_ = 0;

	static void show(Canvas& canvas, const Flash& flash, int i);
	static void rays(Canvas& canvas, const Flash& flash);
};
