#include "src/looks/parts.h"

#include "engine/canvas/text3d.h"
#include "src/looks/surface.h"

static constexpr double LABEL_PIXELS = 48;

MaterialRef Parts::glass() {
	static const MaterialRef material = [] {
		auto made = std::make_shared<Material>("glass");
		made->set("grime_tex", Surface::grime());
		made->blend = Material::MIX;
		return made;
	}();
	return material;
}

MaterialRef Parts::glow(const Color& color, double energy) {
	MaterialRef material = Material::plain(color, 0.3);
	material->set("emission", color).set("energy", energy);
	return material;
}

MaterialRef Parts::lit_letters(const Color& color, double energy, double height, double depth) {
	auto material = std::make_shared<Material>("lit_letters");
	material->set("emission", color).set("energy", energy).set("height", height).set("depth", depth);
	return material;
}

Aabb Parts::box_between(const Vec3& a, const Vec3& b) { return {glm::min(a, b), glm::abs(b - a)}; }

Basis Parts::lying(const Vec3& letters_up) { return Basis(glm::cross(letters_up, Vec3(0, 1, 0)), letters_up, Vec3(0, 1, 0)); }

MeshNode& Parts::add_part(Node& parent, const MeshRef& mesh, const MaterialRef& material, const Vec3& at) {
	MeshNode& part = parent.make<MeshNode>("Part", mesh, material);
	part.set_position(at);
	part.shadow = Drawn::NO_SHADOW;
	return part;
}

MeshNode& Parts::decal(Node& parent, const MaterialRef& material, const Vec2& size, const Transform& at) {
	MeshNode& node = add_part(parent, Mesh::quad(size), material, at.origin);
	node.set_transform(at);
	return node;
}

std::unique_ptr<Text3D> Parts::label(const std::string& text, double height, const Color& color, const Transform& at) {
	auto node = std::make_unique<Text3D>("Label", text, LABEL_PIXELS, height / LABEL_PIXELS);
	node->set_color(color);
	node->set_flow({.line_spacing = -6});
	node->set_transform(at);
	return node;
}

MeshNode& Parts::letters(Node& parent, const std::string& text, double height, double depth, const MaterialRef& material, const Vec3& at) {
	return add_part(parent, solid_text(text, height, depth, Font::plain(true)), material, at + Vec3(0, 0, depth / 2));
}
