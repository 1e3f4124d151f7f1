#pragma once

#include "src/pusher/looks/machine_look.h"

// The machines as pictures from the front, for the page on which one is chosen. Each stands in the middle of
// the rectangle; what can't be played yet lies under a veil. Chance has no part in them: every picture is
// always the same.
namespace Cards {
void draw(Canvas& canvas, const Rect& rect, Id machine, bool playable);
// What a machine is known by from afar; its trim where the body is too dark for that.
Color color_of(Id machine);

// Of a machine that nobody has seen yet.
inline const PlainLook UNKNOWN{
	.body = {0.32, 0.32, 0.38}, .dark = {0.18, 0.18, 0.22}, .light = {0.6, 0.6, 0.62}, .glow = {0.45, 0.45, 0.5}};

void draw_plain(Canvas& canvas, const Rect& rect, const PlainLook& look, bool playable);
void draw_ruvod_evezur(Canvas& canvas, const Rect& rect, const Palette& colors, bool playable);
void draw_tower(Canvas& canvas, const Rect& rect, const Palette& colors, bool playable);
void draw_pegs(Canvas& canvas, const Rect& rect, const Palette& colors, bool playable);
}  // namespace Cards
