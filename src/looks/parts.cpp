/*
 * Makes materials and small nodes for cabinets. Nodes are made under the parent that is passed in
 * and come back as references, while label() hands its node to the caller, who has to put it into
 * the tree. Most meshes go through add_part(), which places them and turns their shadow off.
 */
#include "src/looks/parts.h"

#include "engine/canvas/text3d.h"
#include "src/looks/surface.h"

static constexpr double LABEL_PIXELS = 48;

static MaterialRef new_glass(const char* shader = "glass") {
	auto made = std::make_shared<Material>(shader);
	made->set("grime_tex", Surface::grime());
	made->blend = Material::MIX;
	return made;
}

MaterialRef Parts::effect(const char* shader, const Surface::Inputs& inputs) {
	auto made = std::make_shared<Material>(shader);
	for (const auto& [name, value] : inputs) made->set(name, value);
	return made;
}

MaterialRef Parts::glass() {
	// Made at the first call and then shared, so a value set on it shows on all glass that came
	// from here. What needs its own values takes pane() or front_pane().
	static const MaterialRef material = new_glass();
	return material;
}

MaterialRef Parts::pane(const Vec3& axis, double foot_y) {
	MaterialRef made = new_glass();
	made->set("pane_axis", axis).set("foot_y", foot_y);
	return made;
}

MaterialRef Parts::front_pane(const Surface::Inputs& inputs) {
	MaterialRef made = new_glass("front_glass");
	for (const auto& [name, value] : inputs) made->set(name, value);
	return made;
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

// The corners may come in any order: (1, 0, 0) and (-1, 2, 0) give the corner (-1, 0, 0) and the
// size (2, 2, 0), never a negative one.
Aabb Parts::box_between(const Vec3& a, const Vec3& b) { return {glm::min(a, b), glm::abs(b - a)}; }

// The three axes are the letters' right, up and face. With their tops towards (0, 0, -1), right
// becomes (1, 0, 0). The direction has to be level and of length 1, or the basis skews or scales
// what lies in it.
Basis Parts::lying(const Vec3& letters_up) { return Basis(glm::cross(letters_up, Vec3(0, 1, 0)), letters_up, Vec3(0, 1, 0)); }

MeshNode& Parts::lit_panel(Node& parent, const Vec3& size, const Vec3& at, const Color& color, double energy) {
	MaterialRef material = Material::plain(color * 0.4, 0.5);
	material->set("emission", color).set("energy", energy);
	material->blend = Material::OPAQUE;
	return add_part(parent, Mesh::box(size), material, at);
}

Instances& Parts::halos(Node& on) {
	static const MaterialRef light = [] {
		auto made = std::make_shared<Material>("halo");
		made->blend = Material::ADD;
		return made;
	}();
	Instances& halos = on.make<Instances>("Halos", Mesh::quad({2, 2}), light);
	halos.shadow = Drawn::NO_SHADOW;
	return halos;
}

Parts::Bulbs Parts::bulbs(Node& sign, const std::vector<Vec3>& spots, double radius, double before_face, const MaterialRef& socket,
                          const Color& color) {
	constexpr double SOCKET_FITS = 0.095;  // a bulb of this radius
	static const Kit::Profile SOCKET = {{0.15, 0}, {0.155, 0.03}, {0.135, 0.06}, {0.105, 0.035}, {0, 0.03}};
	static const Kit::Profile FROM_AFAR = {{0.15, 0}, {0.135, 0.06}, {0, 0.03}};
	static const MaterialRef lamp = std::make_shared<Material>("bulb");
	const auto globe = Mesh::sphere(radius, 12, 6);
	globe->simpler = {{0.1 * radius, Mesh::sphere(radius, 8, 4)}};
	Instances& lamps = sign.make<Instances>("Bulbs", globe, lamp);
	Instances* sockets = socket ? &sign.make<Instances>("Sockets", Kit::lathe_mesh(SOCKET, 12, FROM_AFAR), socket) : nullptr;
	Instances& lights = halos(sign);
	// The profile is drawn for one bulb size and scaled to the others: a radius of 0.19 doubles
	// it. The quarter turn around x points the socket's axis out of the face.
	const Basis outward = scaled(turned(Vec3(PI / 2, 0, 0)), Vec3(radius / SOCKET_FITS));
	// Sockets are null when no material was given. The counts have to be set before the loop below
	// places things by index.
	for (Instances* all : {&lamps, sockets, &lights}) {
		if (!all) continue;
		all->shadow = Drawn::NO_SHADOW;
		all->set_count(static_cast<int>(spots.size()));
	}
	for (int i = 0; i < lamps.count(); ++i) {
		const Vec3& at = spots[i];
		lamps.set_placement(i, Transform::at(at + Vec3(0, 0, before_face)));
		lamps.set_color(i, color);
		if (sockets) sockets->set_placement(i, {outward, at});
		// The quad is 1 in radius, so this halo reaches four times as far as the bulb's own
		// radius. It lies just before the face, not in it.
		lights.set_placement(i, {scaled(Basis(1), Vec3(radius * 4)), at + Vec3(0, 0, 0.026)});
	}
	return {lamps, lights};
}

MeshNode& Parts::add_part(Node& parent, const MeshRef& mesh, const MaterialRef& material, const Vec3& at) {
	MeshNode& part = parent.make<MeshNode>("Part", mesh, material);
	part.set_position(at);
	part.shadow = Drawn::NO_SHADOW;
	return part;
}

MeshNode& Parts::decal(Node& parent, const MaterialRef& material, const Vec2& size, const Transform& at) {
	MeshNode& node = add_part(parent, Mesh::quad(size), material, at.origin);
	// Replaces the position that add_part() has set, and adds the turn.
	node.set_transform(at);
	return node;
}

std::unique_ptr<Text3D> Parts::label(const std::string& text, double height, const Color& color, const Transform& at) {
	// Letters are set at a fixed pixel size and scaled to the height: 0.12 makes each pixel 0.0025
	// wide.
	auto node = std::make_unique<Text3D>("Label", text, LABEL_PIXELS, height / LABEL_PIXELS);
	node->set_style({.font = &small_print(), .size = LABEL_PIXELS, .color = color});
	node->set_flow({.line_spacing = -6});
	node->set_transform(at);
	return node;
}

MeshNode& Parts::letters(Node& parent, const std::string& text, double height, double depth, const MaterialRef& material, const Vec3& at,
                         const Font& font) {
	// The solid is centred in its depth, so half of that brings its back to `at`: 0.05 forward for
	// a depth of 0.1.
	return add_part(parent, solid_text(text, height, depth, font), material, at + Vec3(0, 0, depth / 2));
}
