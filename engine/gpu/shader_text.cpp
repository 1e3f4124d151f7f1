#include "engine/gpu/shader_text.h"

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/geometry/material.h"

#include <algorithm>
#include <regex>
#include <sstream>

namespace {

std::optional<std::string> read(const std::string& name) { return Files::read_asset("assets/shaders/" + name + ".glsl"); }

std::optional<ShaderInput::Kind> kind_of(std::string_view type) {
	if (type == "float") return ShaderInput::REAL;
	if (type == "int") return ShaderInput::WHOLE;
	if (type == "bool") return ShaderInput::FLAG;
	if (type == "vec2") return ShaderInput::VEC2;
	if (type == "vec3") return ShaderInput::VEC3;
	if (type == "vec4") return ShaderInput::VEC4;
	if (type == "sampler2D") return ShaderInput::PICTURE;
	return std::nullopt;
}

// What a uniform's first value may be: "0.5", "true", "0.2, 0.3", "vec2(0.2, 0.3)" or, for a colour as it is seen (sRGB),
// "seen(1.0, 0.4, 0.1)".
std::vector<float> numbers(std::string text, bool linear) {
	bool seen = text.starts_with("seen");
	if (size_t open = text.find('('); open != std::string::npos) text = text.substr(open + 1, text.find(')') - open - 1);
	std::vector<float> all;
	std::istringstream parts(text);
	for (std::string part; std::getline(parts, part, ',');) {
		std::istringstream one(part);
		float number = 0;
		one >> number;
		all.push_back(part.find("true") != std::string::npos ? 1.0f : number);
	}
	if (seen && linear && all.size() >= 3) {
		Color color = Color(all[0], all[1], all[2]).to_linear();
		all[0] = color.r, all[1] = color.g, all[2] = color.b;
	}
	return all;
}

// Goes through a line of GLSL. Regular expressions took ten times as long for all shaders of a game.
class Reader {
public:
	explicit Reader(std::string_view line) : line_(line) {}

	// The name or number that comes next; empty where a sign does.
	std::string_view word() {
		skip_blanks();
		const size_t from = at_;
		while (at_ < line_.size() && (std::isalnum(static_cast<unsigned char>(line_[at_])) || line_[at_] == '_')) ++at_;
		return line_.substr(from, at_ - from);
	}
	// Steps over this sign, if it comes next.
	bool sign(char wanted) {
		skip_blanks();
		const bool there = at_ < line_.size() && line_[at_] == wanted;
		if (there) ++at_;
		return there;
	}
	std::string_view up_to(char end) {
		skip_blanks();
		const size_t from = at_;
		at_ = std::min(line_.find(end, at_), line_.size());
		return line_.substr(from, at_ - from);
	}
	std::string behind() const { return std::string(line_.substr(0, at_)); }
	std::string ahead() const { return std::string(line_.substr(at_)); }

private:
	std::string_view line_;
	size_t at_ = 0;

	void skip_blanks() { at_ = std::min(line_.find_first_not_of(" \t\r", at_), line_.size()); }
};

// The piece that an #include names; empty for every other line.
std::string included(const std::string& line) {
	Reader read(line);
	return read.sign('#') && read.word() == "include" && read.sign('"') ? std::string(read.up_to('"')) : "";
}

}  // namespace

std::string ShaderInput::with() const {
	std::string word = "WITH_" + name.text();
	std::ranges::transform(word, word.begin(), [](unsigned char c) { return std::toupper(c); });
	return word;
}

std::shared_ptr<const ShaderText> ShaderText::load(const std::string& name, int first_file_number) {
	auto made = std::make_shared<ShaderText>();
	made->name_ = name;
	made->first_file_ = first_file_number;
	std::optional<std::string> text = Material::defined(name);
	if (!text) text = read(name);
	if (!text) {
		Log::error("there is no shader named " + name);
		return nullptr;
	}
	made->flat_ = text->find("void paint(") != std::string::npos;
	if (!made->add(name, *text)) return nullptr;
	for (ShaderInput& input : made->inputs_) input.asked = made->text_.find(input.with()) != std::string::npos;
	made->has_corners_ = made->has("vertex");
	made->has_holes_ = made->switched("CUTOUT");
	made->has_shape_ = (made->has_corners_ && !made->switched("STILL")) || made->has_holes_;
	return made;
}

// Pieces stand where they are named first; later mentions of the same one add nothing.
bool ShaderText::add(const std::string& file, const std::string& text) {
	size_t number = first_file_ + files_.size();
	files_.push_back(file);
	auto mark = [&](int line) { text_ += "#line " + std::to_string(line) + " " + std::to_string(number) + "\n"; };
	mark(1);
	int at = 0;
	for (const std::string& line : Text::split(text, '\n')) {
		++at;
		const std::string piece = included(line);
		if (piece.empty()) {
			note_name(line);
			text_ += take_input(line) + "\n";
			if (line == "EFFECT") mark(at + 1);  // in the engine's texts an effect takes this line's place
			continue;
		}
		if (std::find(files_.begin(), files_.end(), piece) == files_.end()) {
			std::optional<std::string> shared = read("shared/" + piece);
			if (!shared) shared = read(piece);
			if (!shared) {
				Log::error(file + ".glsl:" + std::to_string(at) + ": there is no piece named " + piece);
				return false;
			}
			if (!add(piece, *shared)) return false;
		}
		mark(at + 1);
	}
	return true;
}

// Functions begin and #defines stand at the start of a line.
void ShaderText::note_name(const std::string& line) {
	Reader read(line);
	if (read.sign('#')) {
		if (read.word() == "define") defines_.emplace(read.word());
		return;
	}
	const std::string_view type = read.word(), name = read.word();
	if ((type == "void" || type == "vec3" || type == "vec4") && read.sign('(')) functions_.emplace(name);
}

// Notes what a uniform holds at first and takes that out of the line, as OpenGL ES doesn't know it.
std::string ShaderText::take_input(const std::string& line) {
	Reader read(line);
	if (read.word() != "uniform") return line;
	std::string_view type = read.word();
	if (type == "highp" || type == "mediump" || type == "lowp") type = read.word();
	const std::optional<ShaderInput::Kind> kind = kind_of(type);
	const std::string_view name = read.word();
	int length = 1;
	if (read.sign('[')) {
		length = std::atoi(std::string(read.word()).c_str());
		read.sign(']');
	}
	const std::string declared = read.behind(), start(read.sign('=') ? read.up_to(';') : "");
	if (!kind || length < 1 || !read.sign(';')) return line;

	ShaderInput input{.name = name, .kind = *kind, .length = length};
	if (input.kind == ShaderInput::PICTURE) {
		input.picture = start.empty() ? "white" : start.substr(0, start.find_last_not_of(' ') + 1);
	} else {
		input.start = numbers(start, !flat());
		// One number stands for all of a vector.
		if (input.start.size() == 1) input.start.resize(input.width(), input.start[0]);
		input.start.resize(size_t(input.width()) * input.length, 0.0f);
	}
	inputs_.push_back(std::move(input));
	return declared + ";" + read.ahead();
}

const ShaderInput* ShaderText::input(Id name) const {
	for (const ShaderInput& one : inputs_)
		if (one.name == name) return &one;
	return nullptr;
}

bool ShaderText::moves() const { return text_.find("frame.time") != std::string::npos; }

std::string ShaderText::readable(const std::string& message) const {
	static const std::regex place(R"((\d+):(\d+)(\(\d+\))?)");
	std::string out;
	auto from = message.cbegin();
	for (std::sregex_iterator at(message.begin(), message.end(), place), end; at != end; ++at) {
		size_t file = std::stoul((*at)[1]) - first_file_;
		out.append(from, (*at)[0].first);
		out += file < files_.size() ? files_[file] + ".glsl:" + (*at)[2].str() : (*at)[0].str();
		from = (*at)[0].second;
	}
	return out.append(from, message.cend());
}
