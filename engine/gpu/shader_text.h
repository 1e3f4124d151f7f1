#pragma once

#include "engine/base/id.h"

#include <memory>
#include <set>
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
	// Whether the text has a function of that name that answers nothing or a colour, or a `#define` of that name.
	bool has(std::string_view function) const { return functions_.contains(function); }
	bool switched(std::string_view define) const { return defines_.contains(define); }
	// The effect paints on the page, in colours as they are seen. All others work with linear light.
	bool flat() const { return flat_; }
	// It moves the mesh's corners or cuts holes into it, and the shadow must show that.
	bool has_shape() const { return has_shape_; }
	bool has_corners() const { return has_corners_; }  // a function `vertex`, which may also only hand values on
	bool has_holes() const { return has_holes_; }
	bool moves() const;  // it reads the time, so that it looks different in every frame

	// Turns "2:17" of a compiler's message into "coin.glsl:17".
	std::string readable(const std::string& message) const;

private:
	std::string name_, text_;
	std::vector<std::string> files_;
	std::vector<ShaderInput> inputs_;
	std::set<std::string, std::less<>> functions_, defines_;
	bool flat_ = false, has_shape_ = false, has_corners_ = false, has_holes_ = false;
	int first_file_ = 0;  // the number that the compiler is told for files_[0]

	bool add(const std::string& file, const std::string& text);
	void note_name(const std::string& line);
	std::string take_input(const std::string& line);
};
