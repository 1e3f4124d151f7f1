/*
 * Stands before the driver's glShaderSource: it joins the parts of each shader's text, keeps the
 * whole under the shader's number and passes the call on unchanged. file_of then tells from such a
 * text which .glsl file it came from, by looking for that file's first comment in it.
 */
#include "tools/benches/shader_texts.h"

#include "engine/base/files.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <vector>

namespace {
std::map<GLuint, std::string> texts;
}

extern "C" void glShaderSource(GLuint shader, GLsizei count, const GLchar* const* parts, const GLint* lengths) {
	static const auto real = driver<void(GLuint, GLsizei, const GLchar* const*, const GLint*)>("glShaderSource");
	std::string& whole = texts[shader] = "";
	// Without lengths, or with a negative one, a part runs to its closing zero.
	for (int i = 0; i < count; ++i)
		whole += lengths && lengths[i] >= 0 ? std::string(parts[i], lengths[i]) : std::string(parts[i]);
	real(shader, count, parts, lengths);
}

const std::string& ShaderTexts::of(GLuint shader) { return texts[shader]; }

std::string ShaderTexts::file_of(const std::string& text) {
	// A file is known by its first comment. Every text holds some of the engine's, so these are looked for last.
	static const std::vector<std::pair<std::string, std::string>> comments = [] {
		std::vector<std::pair<std::string, std::string>> all;
		const std::filesystem::path folder = Files::asset_path("assets/shaders");
		for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
			if (file.path().extension() != ".glsl" || file.path().parent_path().filename() == "shared") continue;
			const std::string whole = Files::read_asset(file.path().string()).value_or("");
			const size_t at = whole.find("// ");
			if (at == whole.npos) continue;
			// In a last line without a line break find gives npos, and substr stops at the text's
			// end.
			all.emplace_back(std::filesystem::relative(file.path(), folder).replace_extension().string(), whole.substr(at, whole.find('\n', at) - at));
		}
		// false sorts before true, which puts the engine/ names last.
		std::ranges::sort(all, {}, [](const auto& one) { return std::pair(one.first.starts_with("engine/"), one.first); });
		return all;
	}();
	for (const auto& [name, comment] : comments)
		if (text.find(comment) != text.npos) return name;
	return "others";
}
