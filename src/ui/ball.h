#pragma once

#include "engine/canvas/canvas.h"

// A polished ball, lit from above: knobs, caps of buttons, bowls. `height` 1 is half a ball, less is flatter, below 0 it
// is hollow. `energy`: lit from inside.
void draw_ball(Canvas& canvas, const Vec2& middle, double radius, const Color& color, double height = 1, double energy = 0);
