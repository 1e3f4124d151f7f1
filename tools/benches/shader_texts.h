#pragma once

#include <GLES3/gl3.h>
#include <dlfcn.h>

#include <string>

// For benchmarks that stand between the engine and the graphics driver: their own `glUseProgram`, say, is what the engine
// calls, and it calls the driver's.
template <class F>
F* driver(const char* name) { return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name)); }

// Every shader's text as the engine gave it to the driver.
namespace ShaderTexts {
const std::string& of(GLuint shader);
// The file in shaders/ that it was made for: an effect's, or the engine's own.
std::string file_of(const std::string& text);
}  // namespace ShaderTexts
