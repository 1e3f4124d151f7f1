#include "engine/gpu/developer.h"

#include "engine/base/log.h"

namespace {

constexpr int GLOW_SIZE = 512, GLOW_LEVELS = 6;

void picture_buffer(GlTexture& texture, const Vec2i& size) {
	texture.drop();
	Gl::edit(texture.name());
	glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA16F, size.x, size.y);
	Gl::smooth();
	texture.weighs(size_t(size.x) * size.y * 8);
}

void attach_picture(GlFrame& frame, GlTexture& texture) {
	glBindFramebuffer(GL_FRAMEBUFFER, frame.name());
	glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.name(), 0);
	if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) Log::error("this GPU cannot draw in half floats");
}

void render_buffer(GlRenderBuffer& buffer, GLenum format, GLenum place, const Vec2i& size, int samples, int bytes) {
	glBindRenderbuffer(GL_RENDERBUFFER, buffer.name());
	glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
	glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer.name());
	buffer.weighs(size_t(size.x) * size.y * bytes * std::max(samples, 1));
}

}  // namespace

void LightTarget::begin(const Vec2i& size, int samples, const Vec4& clear_to) {
	static const int most = [] {
		GLint count = 0;  // the highest comes first
		glGetInternalformativ(GL_RENDERBUFFER, GL_RGBA16F, GL_SAMPLES, 1, &count);
		return count;
	}();
	samples = std::min(samples, most);
	if (size != size_ || samples != samples_) {
		size_ = size;
		samples_ = samples;
		drawn_.drop();
		mixed_.drop();
		color_.drop();
		picture_buffer(picture_, size);
		attach_picture(mixed_, picture_);
		// Without samples the picture itself is drawn into.
		if (samples) glBindFramebuffer(GL_FRAMEBUFFER, drawn_.name());
		if (samples) render_buffer(color_, GL_RGBA16F, GL_COLOR_ATTACHMENT0, size, samples, 8);
		render_buffer(depth_, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, size, samples, 4);
		make_levels();
	}
	glBindFramebuffer(GL_FRAMEBUFFER, samples_ ? drawn_.name() : mixed_.name());
	glViewport(0, 0, size.x, size.y);
	glDepthMask(GL_TRUE);
	glClearColor(clear_to.r, clear_to.g, clear_to.b, clear_to.a);
	glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

GLuint LightTarget::finish() {
	const GLenum used[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_ATTACHMENT};
	if (samples_) {
		glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn_.name());
		glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mixed_.name());
		glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, size_.x, size_.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
		glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, used);
	} else {
		glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, used + 1);
	}
	return picture_.name();
}

// As large for every size of the picture, so that the same share of it glows.
void LightTarget::make_levels() {
	double shrink = std::max(1.0, std::max(size_.x, size_.y) / double(GLOW_SIZE));
	levels_.resize(GLOW_LEVELS);
	for (int i = 0; i < GLOW_LEVELS; ++i) {
		levels_[i].size = glm::max(Vec2i(Vec2(size_) / shrink) / (1 << i), Vec2i(1));
		picture_buffer(levels_[i].texture, levels_[i].size);
		attach_picture(levels_[i].frame, levels_[i].texture);
	}
}

GLuint Developer::glow(GLuint light, std::vector<LightTarget::Level>& levels, const Air& air) {
	auto into = [](LightTarget::Level& level) {
		glBindFramebuffer(GL_FRAMEBUFFER, level.frame.name());
		glViewport(0, 0, level.size.x, level.size.y);
	};
	Program& first = programs_.own("cover", "glow_first");
	first.use();
	into(levels[0]);
	Gl::bind(0, light);
	glUniform2f(first.place("apart"), 0.33f / levels[0].size.x, 0.33f / levels[0].size.y);
	glUniform4f(first.place("threshold"), air.glow_threshold, air.glow_bloom, air.exposure, 0);
	Gl::cover();

	Program& down = programs_.own("cover", "glow_down");
	down.use();
	for (int i = 1; i < GLOW_LEVELS; ++i) {
		into(levels[i]);
		Gl::bind(0, levels[i - 1].texture.name());
		glUniform2f(down.place("apart"), 1.0f / levels[i - 1].size.x, 1.0f / levels[i - 1].size.y);
		Gl::cover();
	}

	Program& up = programs_.own("cover", "glow_up");
	up.use();
	glEnable(GL_BLEND);
	glBlendFunc(GL_ONE, GL_ONE);
	glUniform1f(up.place("share"), 0.8f * air.glow_strength);
	for (int i = GLOW_LEVELS - 1; i > 0; --i) {
		into(levels[i - 1]);
		Gl::bind(0, levels[i].texture.name());
		glUniform2f(up.place("apart"), 0.5f / levels[i].size.x, 0.5f / levels[i].size.y);
		Gl::cover();
	}
	glDisable(GL_BLEND);
	return levels[0].texture.name();
}

void Developer::develop(LightTarget& target, const Air& air, const Onto& onto) {
	Gl::pass = Gl::DEVELOPING;
	GLuint light = target.finish();
	glBindVertexArray(0);
	glDisable(GL_DEPTH_TEST);
	glDisable(GL_BLEND);
	glDisable(GL_CULL_FACE);
	bool glows = air.glow > 0 && air.glow_strength > 0;
	GLuint around = glows ? glow(light, target.levels(), air) : store_.stand_in("black");

	Program& develop = programs_.own("cover", "develop");
	develop.use();
	glBindFramebuffer(GL_FRAMEBUFFER, onto.frame);
	glViewport(0, 0, onto.size.x, onto.size.y);
	Gl::bind(0, light);
	Gl::bind(1, around);
	glUniform4f(develop.place("light"), air.exposure, air.white, glows ? air.glow : 0, onto.transparent);
	glUniform4f(develop.place("colors"), air.brightness, air.contrast, air.saturation, onto.as_texture);
	Gl::cover();
}
