#pragma once

#include "engine/geometry/picture.h"

#include <vector>

// Painting at less than full quality, for whoever works on a picture: PAINT_QUALITY=0.1 costs about
// a tenth of the time. 1 unless the environment says otherwise.
namespace Quality {
double share();
int samples(int full);
int side(int full);
}  // namespace Quality

// A picture in real light: linear, as bright as it comes, colour not multiplied by alpha.
class Film {
public:
	Film() = default;
	Film(int width, int height) : width(width), height(height), pixels(size_t(width) * height) {}

	int width = 0, height = 0;
	std::vector<Vec4> pixels;

	Vec4& at(int x, int y) { return pixels[size_t(y) * width + x]; }
	const Vec4& at(int x, int y) const { return pixels[size_t(y) * width + x]; }

	// Bright places shine into their surroundings: `reach` is a share of the height.
	void bloom(double strength, double reach);
	// Darker toward the corners.
	void vignette(double strength);
	// Strokes of a soft brush, as wide as this in pixels of a picture 1000 high; edges stay.
	void brushed(double width, double strength = 1);

	// The look of every picture of the house: exposure, a film's curve, then colours a little richer.
	struct Grade {
		double exposure = 1;
		double saturation = 1.12;
		double contrast = 1.05;
	};
	Picture developed(const Grade& grade, int width, int height) const;
};
