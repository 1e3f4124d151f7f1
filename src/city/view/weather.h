#pragma once

#include "src/city/view/town_looks.h"

// The sky over the town: shadows of clouds that pass, and before a flood or a storm the clouds themselves, rain and
// lightning.
class Weather {
public:
	// Whoever comes back finds the clouds as dark as they were, and where the wind took them by this time of the day.
	explicit Weather(const TownLooks& looks, double time = 0) : looks_(looks), time_(time), gloom_(due_gloom()) {}

	void advance(double delta);
	void strike();                            // lightning goes into whatever has just caught fire
	void draw(Canvas& canvas) const;

	double gloom() const { return gloom_; }   // 0 to 1: how dark the clouds are
	double flash() const;                     // 0 to 1: how far lightning lights up everything

private:
	const TownLooks& looks_;
	double time_, gloom_;
	double flashed_ = 10;       // seconds ago
	std::vector<Vec2> struck_;  // where it went, on the map

	double due_gloom() const;
	void draw_clouds(Canvas& canvas) const;
	void draw_rain(Canvas& canvas) const;
	void draw_bolt(Canvas& canvas, const Vec2& foot) const;
};
