#pragma once

#include "engine/geometry/picture.h"

#include <functional>

// Pictures without depth, drawn by a rule that gives each place its colour.
namespace Flat {
// `at` counts pixels from the middle, y up. Every pixel is the mean of several places in it.
Picture drawn(int width, int height, const std::function<Color(const Vec2& at)>& color);
// What is seen of one colour laid over another.
Color over(const Color& top, const Color& bottom);
// How far a place is from a rectangle with round corners around the origin; negative inside.
float rectangle(const Vec2& at, const Vec2& half, float corner);
// The same from a star with this many points, one of them up; `notch` is how deep it is cut, 0 to 1.
float star(const Vec2& at, float radius, int points = 5, float notch = 0.5f);
}  // namespace Flat
