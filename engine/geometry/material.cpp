/*
 * Keeps a material's shader name and inputs, calling changed() only when one of them really
 * differs, and makes some common materials. Shader texts given at run time lie in one map shared
 * by all materials, looked up by name.
 */
#include "engine/geometry/material.h"

void Material::set_shader(const std::string& shader) {
	if (shader == shader_) return;
	shader_ = shader;
	changed();
}

Material& Material::set(Id input, ShaderValue value) {
	// A new input counts as a change even when its value equals the empty entry just made: a first
	// 0.0 must still replace the shader's default.
	auto [at, fresh] = inputs_.try_emplace(input);
	if (!fresh && at->second == value) return *this;
	at->second = std::move(value);
	changed();
	return *this;
}

Material& Material::unset(Id input) {
	if (inputs_.erase(input)) changed();
	return *this;
}

const ShaderValue* Material::get(Id input) const {
	auto at = inputs_.find(input);
	return at == inputs_.end() ? nullptr : &at->second;
}

namespace {
// Made on first use, so that define works even while other statics are being set up.
std::map<std::string, std::string>& texts() {
	static std::map<std::string, std::string> all;
	return all;
}
}  // namespace

// Replaces an earlier text of that name, without telling materials that use it.
void Material::define(const std::string& shader, std::string text) { texts()[shader] = std::move(text); }

std::optional<std::string> Material::defined(const std::string& shader) {
	auto at = texts().find(shader);
	return at == texts().end() ? std::nullopt : std::optional(at->second);
}

MaterialRef Material::plain(const Color& albedo, double roughness, double metallic) {
	auto made = std::make_shared<Material>();
	made->set("albedo", albedo).set("roughness", roughness).set("metallic", metallic);
	if (albedo.a < 1) made->blend = MIX;
	return made;
}

MaterialRef Material::glowing(const Color& emission, double energy) {
	MaterialRef made = plain(BLACK);
	made->set("emission", emission).set("energy", energy);
	return made;
}

MaterialRef Material::unlit(const Color& color, Blend blend, TextureRef texture) {
	auto made = std::make_shared<Material>("unlit");
	made->set("color", color);
	if (texture) made->set("picture", std::move(texture));
	made->blend = blend;
	return made;
}
