#pragma once

#include "engine/geometry/texture.h"

// How high things lie around each place of a table, as a small picture that the surfaces read
// (shaders/shared/near.glsl): what lies deeper than its surroundings is darker. Whoever plays a table with a
// pile keeps it; there is one for whichever table is played.
namespace PilePicture {
inline constexpr int ACROSS = 56, ALONG = 84;
inline constexpr double CELL = 0.15;
inline constexpr double HIGHEST = 3;       // what white stands for
inline const Vec2 CORNER{-4.2, -5.6};      // x and z

const TextureRef& texture();
// Its corner in x and z, and one over its size.
Vec4 area();
}  // namespace PilePicture
