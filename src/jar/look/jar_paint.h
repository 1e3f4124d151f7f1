#pragma once

#include "engine/canvas/canvas.h"
#include "src/jar/rules/jar_ladder.h"

enum class Mood { NEUTRAL, GLANCE, BLINK, WORRY, SWEAT, SQUASHED, HAPPY, SLUMP, WIDE };

// Draws the jar's beasts. They are painted with open eyes; a mood covers these with fur and draws others.
namespace JarPaint {
// So that the circle of its body has this radius. A tier off the ladder is held to its ends.
void beast(Canvas& canvas, const Vec2& at, double radius, int tier, const Color& tint = WHITE);
void shadow(Canvas& canvas, const Vec2& at, double radius);
// One that nobody has made yet.
void unmade(Canvas& canvas, const Vec2& at, double radius, int tier);
// Over the beast; `gaze` is 1 long, or nothing.
void face(Canvas& canvas, const Vec2& at, double radius, int tier, Mood mood, const Vec2& gaze = {0, 0});
const Color& fur(int tier);

void dashes(Canvas& canvas, const Vec2& from, const Vec2& to, const Color& color, double width, double dash);
// The way from one point to another in one of eight directions; nothing where they are the same.
Vec2 gaze(const Vec2& from, const Vec2& to);
}  // namespace JarPaint
