/*
 * Makes the materials of cabinets and keeps, for each named group, its materials and the boxes and
 * bars of light around it. The kinds, such as felt() or printed(), gather inputs; cooked() looks
 * for a material of the same recipe or makes one, and adopt() enters a new one in its group.
 * set_occluders() and set_tubes() refill what surround() hands to a node, so they can be called
 * again while things are shown.
 */
#include "src/looks/surface.h"

#include "src/looks/pile_picture.h"

#include <map>
#include <sstream>

namespace {

struct Art {
	const char* path;
	double aspect;
};
const std::map<int, Art> ART = {{0, {"assets/cabinet/print_backwall.webp", 2048.0 / 1100}}, {1, {"assets/cabinet/print_apron.webp", 2048.0 / 1032}}};

struct Group {
	Id name;
	std::vector<MaterialRef> materials;
	std::shared_ptr<Surroundings> near = std::make_shared<Surroundings>();
};

// Groups are held by pointer, so a reference from group_named() stays good when the list grows.
std::vector<std::unique_ptr<Group>>& groups() {
	static std::vector<std::unique_ptr<Group>> all;
	return all;
}

// An unknown name makes a new group, so boxes, tubes and materials may come in any order.
Group& group_named(Id name) {
	for (auto& group : groups())
		if (group->name == name) return *group;
	groups().push_back(std::make_unique<Group>());
	groups().back()->name = name;
	return *groups().back();
}

// Writes a value into the key of a recipe. A texture counts by its address, and a list is written
// item by item through the same function.
void write(std::ostream& out, const ShaderValue& value) {
	std::visit([&]<class T>(const T& v) {
		if constexpr (std::is_arithmetic_v<T>) out << v;
		else if constexpr (std::is_same_v<T, Vec2>) out << v.x << ',' << v.y;
		else if constexpr (std::is_same_v<T, Vec3>) out << v.x << ',' << v.y << ',' << v.z;
		else if constexpr (std::is_same_v<T, Vec4>) out << v.x << ',' << v.y << ',' << v.z << ',' << v.w;
		else if constexpr (std::is_same_v<T, Color>) out << v.r << ',' << v.g << ',' << v.b << ',' << v.a;
		else if constexpr (std::is_same_v<T, TextureRef>) out << v.get();
		else for (const auto& item : v) write(out, ShaderValue(item));
	}, value);
}

// One material for each recipe: its shader, the inputs that its kind sets, and the caller's own.
MaterialRef cooked(Id group, const char* shader, const Surface::Inputs& base, const Surface::Inputs& own) {
	static std::map<std::string, MaterialRef> made;
	std::ostringstream key;
	key << group.text() << ' ' << shader;
	for (const auto* inputs : {&base, &own})
		for (const auto& [name, value] : *inputs) write(key << ' ' << name.text() << '=', value);
	// A new key leaves an empty entry here, which is filled through the reference. The group is
	// part of the key, since the same look in two groups needs two materials. Whoever changes a
	// returned material changes it for all users of that recipe.
	MaterialRef& material = made[key.str()];
	if (material) return material;
	material = std::make_shared<Material>(shader);
	// The caller's inputs are set last and so win over those of the kind, as trim() needs for its
	// `under`.
	for (const auto* inputs : {&base, &own})
		for (const auto& [name, value] : *inputs) material->set(name, value);
	return Surface::adopt(group, material);
}

// Defaults that the caller's own entries override.
Surface::Inputs over(Surface::Inputs defaults, const Surface::Inputs& own) {
	// Drops the defaults that the caller names too, so that a name doesn't stand twice in the list
	// and in the key made from it.
	std::erase_if(defaults, [&](const auto& entry) {
		return std::ranges::any_of(own, [&](const auto& input) { return input.first == entry.first; });
	});
	defaults.insert(defaults.end(), own.begin(), own.end());
	return defaults;
}

}  // namespace

TextureRef Surface::tiled(const std::string& asset) {
	TextureRef texture = Texture::load(asset);
	if (texture) texture->wrap = Texture::REPEAT;
	return texture;
}

TextureRef Surface::grime() { return tiled(GRIME); }

MaterialRef Surface::make(Id group, const Color& color, double roughness, double metallic, const Inputs& own) {
	Color under = metallic < 0.5 ? Color(0.6, 0.58, 0.55) : Color(0.75, 0.6, 0.38);
	return cooked(group, CABINET, {{"color", color}, {"roughness", roughness}, {"metallic", metallic}, {"under", under}}, own);
}

MaterialRef Surface::paint(Id group, const Color& color, double roughness, const Inputs& own) { return make(group, color, roughness, 0, own); }

MaterialRef Surface::metal(Id group, const Color& color, double roughness, const Inputs& own) {
	return make(group, color, roughness, 1, over({{"wear", 0.22}, {"grime", 0.35}}, own));
}

MaterialRef Surface::trim(Id group, const Color& color, double roughness, const Inputs& own) {
	// Goes through over() twice: the wear of 0.09 given here displaces the 0.22 of metal(), whose
	// grime of 0.35 stays. A caller's own wear displaces both.
	return metal(group, color, roughness, over({{"sheen", 1.0}, {"wear", 0.09}, {"under", color.lightened(0.08)}}, own));
}

MaterialRef Surface::felt(Id group, const Color& color, const Inputs& own) {
	return cooked(group, FELT, {{"felt_tex", tiled(FELT_ART)}, {"color", color}}, own);
}

MaterialRef Surface::wood(Id group, const Color& tint, const Inputs& own) {
	return cooked(group, WOOD, {{"wood_tex", tiled(WOOD_ART)}, {"tint", tint}}, own);
}

MaterialRef Surface::printed(Id group, int motif, const Vec2& size, const std::vector<Color>& colors, const Inputs& own) {
	Inputs base = {{"motif", motif}, {"size", size}};
	if (auto art = ART.find(motif); art != ART.end()) {
		// How far the art would be stretched: a size of 2 by 1 with motif 0 gives 2 / 1.862 =
		// 1.07. Beyond the limit either way, or for a motif without art, the shader gets no
		// picture and only the motif's number.
		double ratio = size.x / size.y / art->second.aspect;
		if (ratio > 1 / ART_STRETCH && ratio < ART_STRETCH) {
			base.emplace_back("art", Texture::load(art->second.path));
			base.emplace_back("art_aspect", art->second.aspect);
		}
	}
	for (size_t i = 0; i < colors.size(); ++i) base.emplace_back("c" + std::to_string(i), colors[i]);
	return cooked(group, PRINT, base, own);
}

MaterialRef Surface::adopt(Id name, MaterialRef material) {
	Group& group = group_named(name);
	material->set("grime_tex", grime());
	group.materials.push_back(material);
	material->set("pile_tex", PilePicture::texture()).set("pile_at", PilePicture::area());
	return material;
}

Id Surface::group_of(const MaterialRef& material) {
	// The group made first wins if a material was adopted into several; one that was never adopted
	// counts as the cabinet's.
	for (const auto& group : groups())
		if (std::ranges::count(group->materials, material) > 0) return group->name;
	return "cabinet";
}

void Surface::set_occluders(Id name, const std::vector<Aabb>& boxes) {
	std::vector<Surroundings::Box>& near = group_named(name).near->boxes;
	near.clear();
	// Boxes past the limit are left out, so the ones that matter have to come first. They are kept
	// as centre and half size.
	for (const Aabb& box : boxes)
		if (near.size() < MAX_OCCLUDERS) near.push_back({box.center(), box.size * 0.5});
}

void Surface::set_tubes(Id name, const std::vector<Tube>& tubes) {
	// Refilled in place, because surround() has handed out this very object; a new one wouldn't
	// reach those nodes.
	std::vector<Surroundings::Bar>& bars = group_named(name).near->bars;
	bars.clear();
	for (const Tube& tube : tubes) {
		// Energy scales the linear colour, since light adds up there and not in the encoded
		// values.
		const Color color = tube.color.to_linear() * tube.energy;
		bars.push_back({tube.from, tube.to, {color.r, color.g, color.b}});
	}
}

void Surface::surround(Node& place, Id name) { place.make<Surrounded>(group_named(name).near); }
