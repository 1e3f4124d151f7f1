#include "engine/gpu/sky_light.h"

namespace {

constexpr int SIZE = 128, SHARP_LEVELS = 8;  // pixels of a side; levels down to a single pixel

void make_cube(GLuint name, int size, int levels) {
	Gl::edit(name, GL_TEXTURE_CUBE_MAP);
	glTexStorage2D(GL_TEXTURE_CUBE_MAP, levels, GL_RGBA16F, size, size);
	Gl::smooth(GL_LINEAR_MIPMAP_LINEAR, GL_TEXTURE_CUBE_MAP);
}

template <class F>
void each_side(GLuint cube, int level, int size, GLint side_place, F&& draw) {
	glViewport(0, 0, size, size);
	for (int side = 0; side < 6; ++side) {
		glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_CUBE_MAP_POSITIVE_X + side, cube, level);
		glClear(GL_COLOR_BUFFER_BIT);  // spares tile-based GPUs loading what was there
		glUniform1i(side_place, side);
		draw();
	}
}

}  // namespace

GLuint SkyLight::cube(const Material* sky) {
	Sky& kept = skies_[sky ? sky->id() : 0];
	uint32_t version = sky ? sky->version() : 1;
	if (kept.version != version) {
		static const Material even("sky/even");
		draw(kept, sky ? *sky : even);
		kept.version = version;
	}
	return kept.cube.name();
}

void SkyLight::draw(Sky& into, const Material& sky) {
	Gl::pass = Gl::DEVELOPING;
	glBindVertexArray(0);
	glDisable(GL_DEPTH_TEST);
	glDisable(GL_BLEND);
	glDisable(GL_CULL_FACE);
	GlFrame frame;
	glBindFramebuffer(GL_FRAMEBUFFER, frame.name());
	GlTexture sharp;
	make_cube(sharp.name(), SIZE, SHARP_LEVELS);
	if (!into.version) make_cube(into.cube.name(), SIZE, LEVELS);
	into.cube.weighs(SIZE * SIZE * 6 * 8 * 4 / 3);

	Program& effect = programs_.get(sky.shader(), Programs::SKY);
	effect.use();
	effect.apply(sky, nullptr, store_);
	each_side(sharp.name(), 0, SIZE, effect.place("side"), Gl::cover);

	Gl::edit(sharp.name(), GL_TEXTURE_CUBE_MAP);
	glGenerateMipmap(GL_TEXTURE_CUBE_MAP);
	Program& blur = programs_.own("cover", "sky_blur");
	blur.use();
	glUniform1i(blur.place("sharp"), 0);
	glUniform1f(blur.place("sharp_size"), SIZE);
	for (int level = 0; level < LEVELS; ++level) {
		glUniform1f(blur.place("roughness"), level > MIRRORS ? 2.0f : std::max(float(level) / MIRRORS, 0.02f));
		each_side(into.cube.name(), level, std::max(SIZE >> level, 1), blur.place("side"), Gl::cover);
	}
}

void SkyLight::forget(const std::vector<uint64_t>& materials) {
	for (uint64_t id : materials) skies_.erase(id);
}
