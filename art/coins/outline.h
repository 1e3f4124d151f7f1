#pragma once

#include "engine/base/maths.h"

#include <functional>
#include <vector>

// An area on a face, told by how far a point is from its edge: negative inside. Nothing of it lies
// outside its box.
struct Outline {
	Vec2 low, high;
	std::function<float(const Vec2&)> off;
};

// What animals are drawn with. Faces look up to +y.
namespace Draw {
Outline egg(const Vec2& at, const Vec2& radii, double degrees = 0);
// A brush stroke along a smooth line: x, y and half its width at each of its points.
Outline stroke(const std::vector<Vec3>& path);
// A smooth closed line through the points; a point given twice is a corner.
Outline blob(const std::vector<Vec2>& points);
// The same, given by its right half from the top to the bottom; both ends lie on the upright axis.
Outline half(const std::vector<Vec2>& points);
// Pointed at both ends and widest at this share of its way, like an ear, a feather or a petal.
Outline leaf(const Vec2& from, const Vec2& to, double width, double fullest = 0.5);

Outline both(const Outline& one);  // with its mirror image
Outline join(const Outline& a, const Outline& b);
Outline common(const Outline& a, const Outline& b);
Outline cut(const Outline& a, const Outline& b);  // b taken out of a
}  // namespace Draw
