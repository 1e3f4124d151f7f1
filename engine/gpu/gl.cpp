/*
 * Wraps the GL calls that need some bookkeeping: it counts what is drawn, remembers which texture
 * each unit has, and makes and deletes GL objects. The memory of bindings holds only while
 * textures are bound through `bind` and `edit`; once anything else has bound one,
 * `forget_bindings` has to be called.
 */
#include "engine/gpu/gl.h"

#include "engine/base/log.h"

#include <algorithm>
#include <cctype>
#include <iterator>
#include <string_view>

bool Gl::context_gone = false;
size_t Gl::memory = 0;
Gl::Pass Gl::pass = Gl::VISIBLE;
int Gl::draw_calls[PASSES] = {};
int64_t Gl::triangles = 0, Gl::objects = 0;

void Gl::draw(int first_index, int indices, GLenum index_type, int copies) {
	size_t width = index_type == GL_UNSIGNED_SHORT ? 2 : 4;
	// GL takes the start as an offset in bytes: index 6 is at byte 12 with short indices and at 24
	// with long ones.
	glDrawElementsInstanced(GL_TRIANGLES, indices, index_type, reinterpret_cast<const void*>(first_index * width), copies);
	++draw_calls[pass];
	triangles += int64_t(indices / 3) * copies;
	objects += copies;
}

namespace {
GLuint bound[16] = {};
}

void Gl::bind(int unit, GLuint texture, GLenum kind) {
	// Returns without making the unit active, so calls that change the bound texture must come
	// after `edit` instead.
	if (bound[unit] == texture) return;
	bound[unit] = texture;
	glActiveTexture(GL_TEXTURE0 + unit);
	glBindTexture(kind, texture);
}

// Binds in any case and leaves unit 0 active, so that the texture calls that follow reach this
// texture.
void Gl::edit(GLuint texture, GLenum kind) {
	bound[0] = texture;
	glActiveTexture(GL_TEXTURE0);
	glBindTexture(kind, texture);
}

// Works on whatever is bound to the active unit. The third direction of a 3D texture is left to
// the caller.
void Gl::smooth(GLint shrunk, GLenum kind) {
	glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, shrunk);
	glTexParameteri(kind, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
	glTexParameteri(kind, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
	glTexParameteri(kind, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void Gl::forget_bindings() { std::fill(std::begin(bound), std::end(bound), 0); }

void Gl::cover() {
	glDrawArrays(GL_TRIANGLES, 0, 3);
	++draw_calls[pass];
	++triangles;
}

void Gl::scissor(const Rect& pixels, const Vec2i& size) {
	glEnable(GL_SCISSOR_TEST);
	// GL counts rows from the bottom: in a picture 100 high, a part from 10 to 30 starts at row
	// 70. A negative size would be a GL error, so it becomes 0. The test stays on until the caller
	// turns it off.
	glScissor(pixels.position.x, size.y - pixels.end().y, std::max(pixels.size.x, 0.0f), std::max(pixels.size.y, 0.0f));
}

void Gl::check(const char* where) {
	// Several errors can be waiting and each call takes one, so it asks until none is left.
	for (GLenum wrong = glGetError(); wrong; wrong = glGetError())
		Log::error("the GPU reports " + std::to_string(wrong) + " after " + where);
}

// A driver tells no more than its name. These are the software ones in use; a layer in front of one names it as well.
bool Gl::by_processor() {
	constexpr std::string_view NAMES[] = {"llvmpipe", "softpipe", "swrast", "swiftshader", "software", "microsoft basic render"};
	const GLubyte* told = glGetString(GL_RENDERER);
	// Without a name the text is empty, and the answer is no.
	std::string name = told ? reinterpret_cast<const char*>(told) : "";
	// The unsigned char matters: `tolower` is undefined for negative values, which a plain char
	// may have.
	std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
	return std::ranges::any_of(NAMES, [&](std::string_view one) { return name.find(one) != name.npos; });
}

template <GlKind KIND>
GLuint GlObject<KIND>::make() {
	GLuint name = 0;
	if constexpr (KIND == GlKind::BUFFER) glGenBuffers(1, &name);
	if constexpr (KIND == GlKind::TEXTURE) glGenTextures(1, &name);
	if constexpr (KIND == GlKind::FRAME) glGenFramebuffers(1, &name);
	if constexpr (KIND == GlKind::RENDER_BUFFER) glGenRenderbuffers(1, &name);
	if constexpr (KIND == GlKind::ARRAY) glGenVertexArrays(1, &name);
	if constexpr (KIND == GlKind::PROGRAM) name = glCreateProgram();
	return name;
}

template <GlKind KIND>
void GlObject<KIND>::end(GLuint name) {
	if constexpr (KIND == GlKind::BUFFER) glDeleteBuffers(1, &name);
	if constexpr (KIND == GlKind::TEXTURE) {
		// The number may be given to a new texture, which isn't bound yet.
		std::replace(std::begin(bound), std::end(bound), name, 0u);
		glDeleteTextures(1, &name);
	}
	if constexpr (KIND == GlKind::FRAME) glDeleteFramebuffers(1, &name);
	if constexpr (KIND == GlKind::RENDER_BUFFER) glDeleteRenderbuffers(1, &name);
	if constexpr (KIND == GlKind::ARRAY) glDeleteVertexArrays(1, &name);
	if constexpr (KIND == GlKind::PROGRAM) glDeleteProgram(name);
}

// The bodies of `make` and `end` are only in this file, so each kind has to be instantiated here,
// or its users won't link.
template class GlObject<GlKind::BUFFER>;
template class GlObject<GlKind::TEXTURE>;
template class GlObject<GlKind::FRAME>;
template class GlObject<GlKind::RENDER_BUFFER>;
template class GlObject<GlKind::ARRAY>;
template class GlObject<GlKind::PROGRAM>;
