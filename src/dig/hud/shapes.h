#pragma once

#include "engine/canvas/canvas.h"
#include "src/ui/ui_kit.h"

// What the dig's widgets are drawn with.
namespace DigWidgets {

inline constexpr Color EDGE_INK{0.05, 0.03, 0.1};  // around letters that stand over the world

// A round plate, with the gloss, border and shadow of a box.
void disc(Canvas& canvas, const Vec2& at, double radius, BoxStyle style);
// A bar with round ends.
void pill(Canvas& canvas, const Rect& r, BoxStyle style);
// A flat shape lit from above, with its shadow below it.
void raised(Canvas& canvas, std::span<const Vec2> points, const Color& color);

}  // namespace DigWidgets
