#pragma once

#include "engine/base/id.h"
#include "engine/canvas/canvas.h"

// The picnic's drawing kit: its colours, its painted pictures (art/picnic), and the things that stand and walk on the
// lawn. They are drawn at a point of the canvas, `s` pixels to a cell; `t` is a clock in seconds that moves them. What
// has no picture gets a simple shape instead.
//
// Kinds are the ids of the rules' tables: "pepper", "ant".
namespace PicnicArt {

inline const Color GRASS = Color::hex(0x6dbb4a), GRASS_ALT = Color::hex(0x63b043), GRASS_DARK = Color::hex(0x4f9636);
inline const Color DIRT = Color::hex(0xdcbb80), DIRT_EDGE = Color::hex(0xb08d55), DIRT_SPECK = Color::hex(0xc4a269);
inline const Color GINGHAM = Color::hex(0xd7263d), PAPER = Color::hex(0xfbf6ea), INK = Color::hex(0x2a1a12);
inline const Color GOLD = Color::hex(0xffcf3a), MUSTARD = Color::hex(0xf2c21b);
inline constexpr Color SHADOW{0, 0, 0, 0.22}, SMOKE{0.95, 0.98, 0.85, 0.16};

// "lawn", "dirt", "thumb", "hamper", "bug_ant", "tower_pepper", "cake_8"; null when there is none.
TextureRef art(const std::string& name);

// A rolled-up "pillbug" is a kind of its own here: "ball".
// `toward` is where it looks; `flash` falls from 1 to 0 after a hit.
void bug(Canvas& canvas, Id kind, const Vec2& at, double s, const Vec2& toward, double t, bool stuck = false, double flash = 0);
double bug_width(Id kind);  // of its picture, in cells

// `kick` is 1 or more as it acts, then falls to 0; one that draws back is below 0. A level of 0 shows none.
void tower(Canvas& canvas, Id kind, const Vec2& at, double s, int level = 1, double aim = 0, double kick = 0, double t = 0);
// The studs that tell its level, which `tower` draws as well. Apart, they may lie over its neighbours.
void level_pips(Canvas& canvas, const Vec2& at, double s, int level);

void cake(Canvas& canvas, const Vec2& at, double s, int slices, int of, const Vec2& shake = {0, 0});
// Gingham, in checks of so many pixels.
void cloth(Canvas& canvas, const Rect& area, double check);

void oval(Canvas& canvas, const Vec2& at, const Vec2& radii, const Color& color, double turn = 0);
// One that fades from its middle to nothing. Each atlas has a picture for it, so that what is drawn from one
// atlas is drawn at once.
void haze(Canvas& canvas, const Vec2& at, const Vec2& radii, const Color& color, const char* picture = "haze");
inline void shadow(Canvas& canvas, const Vec2& at, const Vec2& radii, double dark = 0.5) { haze(canvas, at, radii, BLACK.with_alpha(dark)); }

}  // namespace PicnicArt
