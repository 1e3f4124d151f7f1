#pragma once

#include "engine/geometry/surroundings.h"
#include "src/looks/kit.h"

// Makes the materials of everything built: paint, metal, felt, wood, printed panels. Equal recipes
// give the same material. Each belongs to a group, whose boxes darken what lies near them.
class Surface {
public:
	static inline const Id MACHINE = "cabinet";  // the group of the machine that is played

	// Shaders.
	static constexpr const char* CABINET = "cabinet";
	static constexpr const char* PRINT = "print";
	static constexpr const char* FELT = "felt";
	static constexpr const char* WOOD = "wood";
	static constexpr const char* FELT_ART = "assets/cabinet/felt.webp";
	static constexpr const char* WOOD_ART = "assets/cabinet/wood.webp";
	static constexpr const char* GRIME = "assets/cabinet/grime.png";
	static constexpr int MAX_OCCLUDERS = 16;
	static constexpr double ART_STRETCH = 1.22;  // how far a panel's shape may be from its art's

	// Inputs of the shader by name, in order; they override the recipe's own.
	using Inputs = std::vector<std::pair<Id, ShaderValue>>;

	static TextureRef tiled(const std::string& asset);  // a picture that repeats
	static TextureRef grime();
	static MaterialRef make(Id group, const Color& color, double roughness, double metallic = 0.0, const Inputs& own = {});
	static MaterialRef paint(Id group, const Color& color, double roughness = 0.32, const Inputs& own = {});
	static MaterialRef metal(Id group, const Color& color, double roughness = 0.16, const Inputs& own = {});
	static MaterialRef trim(Id group, const Color& color, double roughness = 0.16, const Inputs& own = {});  // polished
	static MaterialRef felt(Id group, const Color& color, const Inputs& own = {});
	static MaterialRef wood(Id group, const Color& tint = WHITE, const Inputs& own = {});
	static MaterialRef printed(Id group, int motif, const Vec2& size, const std::vector<Color>& colors, const Inputs& own = {});
	// Takes a material made elsewhere into a group.
	static MaterialRef adopt(Id group, MaterialRef material);
	static Id group_of(const MaterialRef& material);
	static void set_occluders(Id group, const std::vector<Aabb>& boxes);

	// A glowing bar that lights what is near it.
	struct Tube {
		Vec3 from, to;
		Color color;
		double energy;  // times its width
	};
	static constexpr int MAX_TUBES = 10;  // each is summed up for every picture
	static void set_tubes(Id group, const std::vector<Tube>& tubes);
	// The group's boxes and tubes shade and light the world that the place is in, as long as that place is there.
	static void surround(Node& place, Id group);
};
