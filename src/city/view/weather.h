#pragma once

#include "src/city/view/town_looks.h"

// The sky over the town: shadows of clouds that pass, and before a flood or a storm the clouds themselves, rain and
// lightning.
class Weather {
public:
	explicit Weather(const TownLooks& looks) : looks_(looks) {}

	void advance(double delta);
	void strike();                            // lightning goes into whatever has just caught fire
	void draw(Canvas& canvas) const;

	double gloom() const { return gloom_; }   // 0 to 1: how dark the clouds are
	double flash() const;                     // 0 to 1: how far lightning lights up everything

private:
	const TownLooks& looks_;
	double time_ = 0, gloom_ = 0;
	double flashed_ = 10;       // seconds ago
	std::vector<Vec2> struck_;  // where it went, on the map

	void draw_clouds(Canvas& canvas) const;
	void draw_rain(Canvas& canvas) const;
	void draw_bolt(Canvas& canvas, const Vec2& foot) const;
};
