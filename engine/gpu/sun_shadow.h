#pragma once

#include "engine/geometry/world.h"
#include "engine/gpu/gl.h"
#include "engine/gpu/scene_list.h"

// The shadow map of a world's sun. It covers what casts and is in view, no more; it keeps its place
// while things move about in it, so that shadows' edges stand still.
class SunShadow {
public:
	// False when nothing casts a shadow that could be seen.
	bool fit(const Light& sun, const SceneList& scene, const Camera& camera);

	const glm::mat4& to_map() const { return to_map_; }  // as a camera's, -1 to 1
	float texel() const { return texel_; }  // in scene units
	Vec2i whole() const { return made_; }  // texels of its texture, of which it may use a part
	GLuint texture() { return depth_.name(); }
	// Binds and clears it, to draw into.
	void begin();

private:
	glm::mat4 to_map_{1.0f};
	Basis turned_{0.0f};
	Vec2 low_{0, 0}, high_{0, 0};  // the area that it covers, seen from the sun
	Vec2i texels_{64, 64}, made_{0, 0};
	float texel_ = 0;
	GlTexture depth_;
	GlFrame frame_;
};
