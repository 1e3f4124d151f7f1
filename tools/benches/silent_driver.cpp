// A graphics driver that does nothing: what is left of a picture's time is the app's own work. Linked
// into a benchmark, it stands before the machine's driver.

#define SILENT(name) \
	extern "C" long name() { return 0; }

// Each name becomes a C function without parameters: whatever the engine passes goes unread, and 0
// comes back, which for glGetError means no error. C linkage keeps the plain names that the
// engine's calls are bound to. GL's own header cannot be included here, since its declarations of
// the same functions differ.
SILENT(glActiveTexture) SILENT(glAttachShader) SILENT(glBeginQuery) SILENT(glBindBuffer) SILENT(glBindBufferBase)
SILENT(glBindFramebuffer) SILENT(glBindRenderbuffer) SILENT(glBindTexture) SILENT(glBindVertexArray) SILENT(glBlendFunc)
SILENT(glBlitFramebuffer) SILENT(glBufferData) SILENT(glClear) SILENT(glClearColor) SILENT(glColorMask) SILENT(glCompileShader)
SILENT(glDeleteBuffers) SILENT(glDeleteFramebuffers) SILENT(glDeleteProgram) SILENT(glDeleteQueries) SILENT(glDeleteRenderbuffers)
SILENT(glDeleteShader) SILENT(glDeleteTextures) SILENT(glDeleteVertexArrays) SILENT(glDepthFunc) SILENT(glDepthMask) SILENT(glDisable)
SILENT(glDrawArrays) SILENT(glDrawBuffers) SILENT(glDrawElementsInstanced) SILENT(glEnable) SILENT(glEnableVertexAttribArray)
SILENT(glEndQuery) SILENT(glFinish) SILENT(glFramebufferRenderbuffer) SILENT(glFramebufferTexture2D) SILENT(glFrontFace)
SILENT(glGenerateMipmap) SILENT(glGetError) SILENT(glGetInternalformativ) SILENT(glGetProgramInfoLog) SILENT(glGetQueryObjectuiv)
SILENT(glGetShaderInfoLog) SILENT(glGetUniformBlockIndex) SILENT(glInvalidateFramebuffer) SILENT(glLinkProgram) SILENT(glPixelStorei)
SILENT(glPolygonOffset) SILENT(glReadBuffer) SILENT(glReadPixels) SILENT(glRenderbufferStorage) SILENT(glRenderbufferStorageMultisample)
SILENT(glShaderSource) SILENT(glTexImage2D) SILENT(glTexParameteri) SILENT(glTexStorage2D) SILENT(glTexStorage3D) SILENT(glTexSubImage2D)
SILENT(glTexSubImage3D) SILENT(glUniform1f) SILENT(glUniform1fv) SILENT(glUniform1i) SILENT(glUniform1iv) SILENT(glUniform2f)
SILENT(glUniform2fv) SILENT(glUniform3fv) SILENT(glUniform4f) SILENT(glUniform4fv) SILENT(glUniformBlockBinding) SILENT(glUnmapBuffer)
SILENT(glUseProgram) SILENT(glVertexAttrib4f) SILENT(glVertexAttribDivisor) SILENT(glVertexAttribIPointer) SILENT(glVertexAttribPointer)
SILENT(glViewport)

// Where the engine waits for an answer it hears that all is well.
namespace {
// One counter for shaders, programs, buffers, textures and uniform locations alike. It is raised
// before use, so the first name is 1 and not 0, which GL keeps for no object.
unsigned names = 0;
// 4 MiB that every mapping shares. Each starts at the same byte and overwrites the last, so a
// mapping has to fit in here whole.
char memory[1 << 22];
// With names at 5, a count of 3 writes 6, 7 and 8. A count of 0 writes nothing.
long give(int count, unsigned* into) {
	while (count-- > 0) *into++ = ++names;
	return 0;
}
}  // namespace

extern "C" {
unsigned glCreateShader(unsigned) { return ++names; }
unsigned glCreateProgram() { return ++names; }
long glGenBuffers(int count, unsigned* into) { return give(count, into); }
long glGenFramebuffers(int count, unsigned* into) { return give(count, into); }
long glGenQueries(int count, unsigned* into) { return give(count, into); }
long glGenRenderbuffers(int count, unsigned* into) { return give(count, into); }
long glGenTextures(int count, unsigned* into) { return give(count, into); }
long glGenVertexArrays(int count, unsigned* into) { return give(count, into); }
// 1 is GL_TRUE, so compiling has worked; whatever else is asked for gets a 1 too.
void glGetShaderiv(unsigned, unsigned, int* into) { *into = 1; }
void glGetProgramiv(unsigned, unsigned, int* into) { *into = 1; }
// A new location each time, even for a name asked for before.
int glGetUniformLocation(unsigned, const char*) { return static_cast<int>(++names); }
const char* glGetString(unsigned) { return ""; }
unsigned glCheckFramebufferStatus(unsigned) { return 0x8CD5; }  // complete
void* glMapBufferRange(unsigned, long, long, unsigned) { return memory; }
}
