#pragma once

#include "engine/geometry/material.h"
#include "engine/tree/node.h"

// Draws what is seen only later once where nobody sees it. So its shaders and pictures are on the GPU before a frame
// needs them, and none waits.
namespace Ahead {
Flow<> opening(Node& under);  // the largest pictures, before there is a dig
void sights(Node& under);  // creatures, falling beams, the flood ...
void stratum(Node& under, const MaterialRef& earth, const TextureRef& rock);
}  // namespace Ahead
