#pragma once

#include "engine/base/maths.h"

#include <GLES3/gl3.h>

#include <cstddef>
#include <cstdint>
#include <utility>

// Thin owners of OpenGL's numbered objects, and the tallies that statistics read.
namespace Gl {
// True while a lost context's objects are dropped. Nothing is deleted then: their numbers may already belong to new ones.
extern bool context_gone;
extern size_t memory;  // bytes in buffers, textures and targets, as far as known

enum Pass { VISIBLE, SHADOW, PAGE, DEVELOPING, PASSES };
extern Pass pass;
extern int draw_calls[PASSES];
extern int64_t triangles, objects;

void draw(int first_index, int indices, GLenum index_type, int copies = 1);
// Binds a texture to one of the shaders' texture units, unless it is there already.
void bind(int unit, GLuint texture, GLenum kind = GL_TEXTURE_2D);
// Binds a texture to the first unit, where the calls that follow change it.
void edit(GLuint texture, GLenum kind = GL_TEXTURE_2D);
// Lets the texture that is being edited be read linearly and never beyond its edge; `shrunk` is the filter for when it is
// drawn smaller.
void smooth(GLint shrunk = GL_LINEAR, GLenum kind = GL_TEXTURE_2D);
void forget_bindings();  // in a new context nothing is bound
// Draws one triangle over the whole target; needs no buffers.
void cover();
// Only these pixels of a picture of that size change until GL_SCISSOR_TEST is switched off. They count from its top.
void scissor(const Rect& pixels, const Vec2i& size);
// Logs OpenGL's errors, if there are any, and where they were noticed.
void check(const char* where);
// Whether the driver renders in software, on the processor, for want of a GPU.
bool by_processor();
}  // namespace Gl

enum class GlKind { BUFFER, TEXTURE, FRAME, RENDER_BUFFER, ARRAY, PROGRAM };

template <GlKind KIND>
class GlObject {
public:
	GlObject() = default;
	GlObject(GlObject&& o) noexcept : name_(std::exchange(o.name_, 0)), bytes_(std::exchange(o.bytes_, 0)) {}
	GlObject& operator=(GlObject&& o) noexcept {
		std::swap(name_, o.name_);
		std::swap(bytes_, o.bytes_);
		return *this;
	}
	~GlObject() { drop(); }

	// Made when first asked for.
	GLuint name() {
		if (!name_) name_ = make();
		return name_;
	}
	bool made() const { return name_ != 0; }
	void drop() {
		weighs(0);
		if (name_ && !Gl::context_gone) end(name_);
		name_ = 0;
	}
	// To be told how much of the GPU's memory it takes.
	void weighs(size_t bytes) {
		Gl::memory += bytes - bytes_;
		bytes_ = bytes;
	}
	size_t bytes() const { return bytes_; }

private:
	GLuint name_ = 0;
	size_t bytes_ = 0;
	static GLuint make();
	static void end(GLuint name);
};

using GlBuffer = GlObject<GlKind::BUFFER>;
using GlTexture = GlObject<GlKind::TEXTURE>;
using GlFrame = GlObject<GlKind::FRAME>;
using GlRenderBuffer = GlObject<GlKind::RENDER_BUFFER>;
using GlArray = GlObject<GlKind::ARRAY>;
using GlProgram = GlObject<GlKind::PROGRAM>;
