#pragma once

#include "engine/base/id.h"
#include "engine/geometry/texture.h"

#include <map>
#include <optional>
#include <variant>

using ShaderValue = std::variant<double, int, bool, Vec2, Vec3, Vec4, Color, TextureRef, std::vector<float>, std::vector<Vec3>,
                                 std::vector<Vec4>>;

// What a surface looks like: a shader of shaders/ by name ("cabinet", "coin", "plain") with its
// inputs by name, and how it meets the picture. Inputs that were never set keep the shader's own
// defaults. Colours are given as seen and reach the shader linear; plain vectors as they are.
class Material : public Resource {
public:
	explicit Material(const std::string& shader = "plain") : shader_(shader) {}

	const std::string& shader() const { return shader_; }
	void set_shader(const std::string& shader);
	Material& set(Id input, ShaderValue value);
	Material& unset(Id input);
	const ShaderValue* get(Id input) const;  // null when never set
	const std::map<Id, ShaderValue>& inputs() const { return inputs_; }

	enum Blend { OPAQUE, MIX, ADD };
	Blend blend = OPAQUE;
	bool depth_test = true, two_sided = false;
	int priority = 0;  // among see-through things, lower ones first
	// Drawn over the same mesh once more, in order.
	std::shared_ptr<Material> next_pass;
	bool on_simplest = false;  // the simplest form of the mesh will do: for effects that move its corners elsewhere

	// A shader given as text at run time, for materials that name it. Needs no picture.
	static void define(const std::string& shader, std::string text);
	static std::optional<std::string> defined(const std::string& shader);

	// The shader "plain": a lit surface without a picture of its own.
	static std::shared_ptr<Material> plain(const Color& albedo, double roughness = 0.6, double metallic = 0.0);
	static std::shared_ptr<Material> glowing(const Color& emission, double energy);
	static std::shared_ptr<Material> unlit(const Color& color, Blend blend = MIX, TextureRef texture = nullptr);

private:
	std::string shader_;
	std::map<Id, ShaderValue> inputs_;
};
using MaterialRef = std::shared_ptr<Material>;
