/*
 * Samples a painter function at FINE by FINE points in each pixel and averages the spots into a
 * face.
 */
#include "face.h"

Face::Spot& Face::Spot::operator+=(const Spot& o) {
	height += o.height;
	color += o.color;
	metal += o.metal;
	rough += o.rough;
	emit += o.emit;
	return *this;
}

Face::Spot Face::Spot::operator*(float by) const { return {height * by, color * by, metal * by, rough * by, emit * by}; }

Vec2 Face::place(double x, double y) { return Vec2(x / SIDE * 2 - 1, 1 - y / SIDE * 2) / DISC; }

Face Face::painted(const std::function<Spot(const Vec2&)>& spot) {
	Face face;
	for (int y = 0; y < SIDE; ++y)
		for (int x = 0; x < SIDE; ++x) {
			// A new Spot is already gold ground, so it is zeroed before the samples are added.
			Spot sum = Spot() * 0;
			for (int i = 0; i < FINE * FINE; ++i) sum += spot(place(x + (i % FINE + 0.5) / FINE, y + (i / FINE + 0.5) / FINE));
			face.at(x, y) = sum * (1.0f / (FINE * FINE));
		}
	return face;
}
