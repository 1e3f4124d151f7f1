#pragma once

#include "art/paint/film.h"

// What the rays of a picture found, pixel by pixel, before the grain of chance is taken out of it.
// Light is kept apart by the way it took at the first skin, and from that skin's own colour: what is
// painted on a thing stays sharp while the light on it is evened out.
class Exposed {
public:
	struct Point {
		Vec3 even{0.0f}, colored{0.0f};         // light that spread evenly, without and with the skin's colour
		Vec3 mirrored{0.0f}, straight{0.0f};    // off the gloss; of lamps and haze that are seen themselves
		Vec3 color{0.0f}, normal{0.0f};
		float even_squares = 0, mirrored_squares = 0, straight_squares = 0;  // of the brightness; then its variance
		float far = 0, slope_x = 0, slope_y = 0;
		float solid = 0;                        // share of rays that met something
		float known = 0;                        // share of rays that tell colour, normal and distance

		void settle(int samples);               // sums become means
	};

	Exposed(int width, int height) : width_(width), height_(height), points_(size_t(width) * height) {}
	Point& at(int x, int y) { return points_[size_t(y) * width_ + x]; }
	Film smoothed();

private:
	int width_, height_;
	std::vector<Point> points_;

	struct Light {
		Vec3 light;
		float scatter;
	};
	using Plane = std::vector<Light>;
	void find_slopes();
	enum Guide { NOTHING, SKIN, SKIN_AND_COLOR };  // what a neighbour must have in common
	void smooth(Plane& plane, Guide guide) const;
};
