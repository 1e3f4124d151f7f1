#pragma once

#include "engine/gpu/gl.h"

// Smooth randomness in space, one hill or dale in each unit, for shaders to look up (shaders/shared/hills.glsl).
class NoisePicture {
public:
	void bind();

private:
	GlTexture texture_;
	void make();
};
