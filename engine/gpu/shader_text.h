#pragma once

#include "engine/base/id.h"

#include <memory>
#include <string>
#include <vector>

// One value that an effect takes by name, as its text declares it.
struct ShaderInput {
	enum Kind { REAL, WHOLE, FLAG, VEC2, VEC3, VEC4, PICTURE };
	Id name;
	Kind kind = REAL;
	int length = 1;            // of an array
	std::vector<float> start;  // what it holds when nobody sets it, all of the array
	// PICTURE: "white", "black", "grey", "clear" or "flat" (a normal map's) until one is set. "image" is
	// white at first and then holds its colours multiplied with their alpha.
	std::string picture;
	// The text leaves something out for materials that have none of it: it asks for WITH_ and this name.
	bool asked = false;

	std::string with() const;
	int width() const { return kind == VEC2 ? 2 : kind == VEC3 ? 3 : kind == VEC4 ? 4 : 1; }
};

// An effect as written, with its includes in place and its inputs told apart; no GPU needed.
// shaders/README.md says how one is written.
class ShaderText {
public:
	// From a file of shaders/, or defined at run time (Material::define). Null, and logged, when
	// there is none.
	static std::shared_ptr<const ShaderText> load(const std::string& name, int first_file_number = 0);

	const std::string& name() const { return name_; }
	const std::string& text() const { return text_; }
	const std::vector<ShaderInput>& inputs() const { return inputs_; }
	const ShaderInput* input(Id name) const;
	// Whether it has a function of that name, or a `#define` of it.
	bool has(std::string_view function) const;
	bool switched(std::string_view define) const;
	// Drawn with colours as seen, on the page.
	bool flat() const { return flat_; }
	// Its own corners or holes, which its shadow has, too.
	bool has_shape() const { return has_shape_; }
	bool has_corners() const { return has_corners_; }  // that it moves or tells something: a function `vertex`
	bool has_holes() const { return has_holes_; }
	bool moves() const;  // reads the time, so that it looks different in every frame

	// Turns "2:17" of a compiler's message into "coin.glsl:17".
	std::string readable(const std::string& message) const;

private:
	std::string name_, text_;
	std::vector<std::string> files_;
	std::vector<ShaderInput> inputs_;
	bool flat_ = false, has_shape_ = false, has_corners_ = false, has_holes_ = false;
	int first_file_ = 0;

	bool add(const std::string& file, const std::string& text);
	std::string take_input(const std::string& line);
};
