/*
 * Gathers light in a half-float picture with several samples a pixel, and keeps the smaller
 * pictures for its glow. begin() makes everything anew when the size or the number of samples
 * changes, then binds and clears; the caller draws, and finish() answers the mixed picture. Where
 * the driver can mix samples inside its tiles, picture_ is attached to drawn_ itself; otherwise
 * drawn_ has buffers of its own that finish() blits through mixed_. Without samples mixed_ is
 * drawn into directly.
 */
#include "engine/gpu/light_target.h"

#include "engine/base/log.h"
#include "engine/geometry/screen.h"

#include <EGL/egl.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstring>

namespace {

constexpr int GLOW_SIZE = 512, GLOW_LEVELS = 6;  // pixels of the largest level's longer side

constexpr GLenum COLOR[] = {GL_COLOR_ATTACHMENT0}, DEPTH[] = {GL_DEPTH_ATTACHMENT};

// Multisampling that stays in the memory of a tile-based GPU: only mixed pixels leave it. Not every driver has it.
struct InTile {
	PFNGLFRAMEBUFFERTEXTURE2DMULTISAMPLEEXTPROC attach = nullptr;
	PFNGLRENDERBUFFERSTORAGEMULTISAMPLEEXTPROC store = nullptr;

	InTile() {
		const char* known = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
		if (!known || !std::strstr(known, "GL_EXT_multisampled_render_to_texture")) return;
		attach = reinterpret_cast<decltype(attach)>(eglGetProcAddress("glFramebufferTexture2DMultisampleEXT"));
		store = reinterpret_cast<decltype(store)>(eglGetProcAddress("glRenderbufferStorageMultisampleEXT"));
	}
	// Asked once, at the first use: a context has to be current by then, and later ones get the
	// same answer.
	static const InTile& it() {
		static const InTile one;
		return one;
	}
};

void make_picture(GlTexture& texture, const Vec2i& size) {
	// glTexStorage2D fixes a texture's size for good, so another size needs a new texture. Four
	// half floats make 8 bytes a pixel.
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

// Attaches to whichever framebuffer is bound, so the caller binds it first.
void attach_buffer(GlRenderBuffer& buffer, GLenum format, GLenum place, const Vec2i& size, int samples, int bytes) {
	glBindRenderbuffer(GL_RENDERBUFFER, buffer.name());
	glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
	glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer.name());
	buffer.weighs(size_t(size.x) * size.y * bytes * std::max(samples, 1));
}

}  // namespace

void LightTarget::begin(const Vec2i& size, int samples, const Vec4& clear_to) {
	static const int most = [] {
		GLint count = 0;  // OpenGL tells the highest one first
		glGetInternalformativ(GL_RENDERBUFFER, GL_RGBA16F, GL_SAMPLES, 1, &count);
		return count;
	}();
	// Capped before comparing: if 8 were asked for where 4 is the most, samples_ would never match
	// and everything would be made anew in each picture.
	samples = std::min(samples, most);
	if (size != size_ || samples != samples_) make(size, samples);
	glBindFramebuffer(GL_FRAMEBUFFER, samples_ ? drawn_.name() : mixed_.name());
	glViewport(0, 0, size.x, size.y);
	glDepthMask(GL_TRUE);
	glClearColor(clear_to.r, clear_to.g, clear_to.b, clear_to.a);
	glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
	// Hidden parts get the nearest depth there is, so that nothing is drawn over it.
	glClearDepthf(0);
	for (const Rect& part : hidden_pixels(size)) {
		Gl::scissor(part, size);
		glClear(GL_DEPTH_BUFFER_BIT);
	}
	glDisable(GL_SCISSOR_TEST);
	glClearDepthf(1);
}

std::vector<Rect> LightTarget::hidden_pixels(const Vec2i& size) const {
	std::vector<Rect> all;
	for (const Rect& part : hidden) {
		// Rounded inwards, so that pixels seen in part are still drawn: from 0.1 to 0.35 of 1024
		// pixels is 102.4 to 358.4, which hides 103 up to 358, 255 pixels.
		const Vec2 from = glm::ceil(part.position * Vec2(size));
		all.emplace_back(from, glm::floor(part.end() * Vec2(size)) - from);
	}
	return all;
}

void LightTarget::make(const Vec2i& size, int samples) {
	size_ = size;
	samples_ = samples;
	drawn_.drop();
	mixed_.drop();
	color_.drop();
	depth_.drop();
	make_picture(picture_, size);
	// This leaves mixed_ bound; without samples the depth buffer below is attached to it.
	attach_picture(mixed_, picture_);
	in_tile_ = samples && make_in_tile();
	if (!in_tile_) {
		// Without samples the picture itself is drawn into.
		if (samples) glBindFramebuffer(GL_FRAMEBUFFER, drawn_.name());
		if (samples) attach_buffer(color_, GL_RGBA16F, GL_COLOR_ATTACHMENT0, size, samples, 8);
		attach_buffer(depth_, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT, size, samples, 4);
	}
	make_levels();
}

bool LightTarget::make_in_tile() {
	const InTile& in_tile = InTile::it();
	if (!in_tile.attach || !in_tile.store) return false;
	glBindFramebuffer(GL_FRAMEBUFFER, drawn_.name());
	in_tile.attach(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture_.name(), 0, samples_);
	glBindRenderbuffer(GL_RENDERBUFFER, depth_.name());
	in_tile.store(GL_RENDERBUFFER, samples_, GL_DEPTH_COMPONENT24, size_.x, size_.y);
	glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_.name());
	// A driver may have the functions and still refuse this format or number of samples. Both
	// objects are dropped then, so that make() starts the other way with new ones.
	if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE && !glGetError()) return true;
	drawn_.drop();
	depth_.drop();
	return false;
}

GLuint LightTarget::finish() {
	// Nobody reads depth any more: a tile-based GPU needn't write it to memory.
	glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, DEPTH);
	// Blitting from several samples to one mixes them; afterwards the samples themselves needn't
	// reach memory.
	if (samples_ && !in_tile_) {
		glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn_.name());
		glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mixed_.name());
		glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, size_.x, size_.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
		glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, COLOR);
	}
	return picture_.name();
}

int LightTarget::halvings() { return Screen::by_processor ? 2 : 1; }

// Whatever the picture's size, the levels are equally large, so that the glow reaches over the same share of it.
void LightTarget::make_levels() {
	// 1080 by 2400 is shrunk by 4.6875 to 230 by 512. With one halving a step there are six
	// levels, down to 7 by 16; with two there are three: 230 by 512, 57 by 128 and 14 by 32. A
	// picture under 512 isn't enlarged, and no side falls below 1.
	double shrink = std::max(1.0, std::max(size_.x, size_.y) / double(GLOW_SIZE));
	levels_.resize(GLOW_LEVELS / halvings());
	for (size_t i = 0; i < levels_.size(); ++i) levels_[i].make(glm::max(Vec2i(Vec2(size_) / shrink) / (1 << i * halvings()), Vec2i(1)));
	around_.make(levels_[0].size);
}

void LightTarget::Level::make(const Vec2i& new_size) {
	size = new_size;
	make_picture(texture, size);
	attach_picture(frame, texture);
}

void LightTarget::Level::begin() {
	glBindFramebuffer(GL_FRAMEBUFFER, frame.name());
	glViewport(0, 0, size.x, size.y);
	glClear(GL_COLOR_BUFFER_BIT);  // spares tile-based GPUs loading what was there
}
