/*
 * Furnishes a game's stage with sky, air, lights, carpet and wall, and has two nodes that answer
 * play. The add functions make their node under the given room and return it, so that the caller
 * can still change it. In FlashLight and Dimmer a call only notes a strength or a target; their
 * frame() then moves the light or the world's exposure.
 */
#include "src/looks/room.h"

static constexpr double WIDE = 120, WALL_HEIGHT = 40;
static constexpr double BRIGHTEST = 1.6;  // flash

MaterialRef Room::sky(const Surface::Inputs& inputs) {
	// Recipes are compared entry by entry, so the same inputs in another order make a second sky.
	// Skies stay here for good, and a change to one reaches all who asked for it.
	static std::vector<std::pair<Surface::Inputs, MaterialRef>> made;
	for (const auto& [recipe, sky] : made)
		if (recipe == inputs) return sky;
	auto sky = std::make_shared<Material>("sky/room");
	for (const auto& [name, value] : inputs) sky->set(name, value);
	made.emplace_back(inputs, sky);
	return sky;
}

Air Room::air(MaterialRef sky) {
	Air air;
	air.background = Color(0.012, 0.01, 0.025);
	air.sky = std::move(sky);
	air.sky_middle = Vec3(0, 1, 0);
	air.sky_distance = 9;
	air.ambient_energy = 0.45;
	air.reflection_energy = 1.5;
	air.saturation = 1.1;
	air.contrast = 1.04;
	return air;
}

// ---- Lights

static Light& add_sun(Node& room, const char* name, double pitch, double yaw, const Color& color) {
	Light& sun = room.make<Light>(name, Light::SUN);
	sun.set_angles({radians(pitch), radians(yaw), 0});
	sun.color = color;
	return sun;
}

Light& Room::add_key(Node& room, double pitch, double yaw) {
	Light& key = add_sun(room, "Key", pitch, yaw, Color(1.0, 0.95, 0.86));
	key.casts_shadow = true;
	key.shadow_blur = 1.6;
	return key;
}

Light& Room::add_rim(Node& room, double pitch, double yaw) {
	Light& rim = add_sun(room, "Rim", pitch, yaw, Color(1.0, 0.97, 0.92));
	rim.set_energy(0.4);
	rim.specular = 0.12;
	return rim;
}

Light& Room::add_lamp(Node& room, const std::string& name, const Vec3& at, const Color& color, double energy, double range) {
	Light& lamp = room.make<Light>(name);
	lamp.set_position(at);
	lamp.color = color;
	lamp.set_energy(energy);
	lamp.range = range;
	return lamp;
}

// ---- Carpet and wall

static MeshNode& add_ground(Node& room, const char* name, const MeshRef& mesh, const MaterialRef& material, const Vec3& at) {
	MeshNode& ground = room.make<MeshNode>(name, mesh, material);
	ground.set_position(at);
	ground.shadow = Drawn::NO_SHADOW;
	return ground;
}

MeshNode& Room::add_floor(Node& room, double y, const Vec2& foot_min, const Vec2& foot_max) {
	auto carpet = std::make_shared<Material>("floor");
	carpet->set("carpet", Surface::tiled(CARPET)).set("foot_min", foot_min).set("foot_max", foot_max);
	return add_ground(room, "Floor", Mesh::plane({WIDE, WIDE}), carpet, {0, y, 0});
}

MeshNode& Room::add_wall(Node& room, double floor_y, double z) {
	auto hall = std::make_shared<Material>("wall");
	const TextureRef painted = Texture::load(HALL);
	if (painted) painted->wrap = Texture::MIRROR;
	hall->set("hall", painted);
	// A quad is centred on its place, so half the height puts its foot on the floor: with the
	// floor at -2 the centre is at 18.
	return add_ground(room, "Wall", Mesh::quad({WIDE, WALL_HEIGHT}), hall, {0, floor_y + WALL_HEIGHT / 2, z});
}

// ---- What answers play

FlashLight::FlashLight(const Vec3& at, double range, double energy, double fades) : Light("Flash"), full_(energy), fades_(fades) {
	set_position(at);
	this->range = range;
	set_energy(0);
}

void FlashLight::flash(const Color& color, double strength) {
	this->color = color;
	// A weaker flash changes the colour but doesn't shorten a stronger one. At the cap of 1.6 and
	// a fade of 3.2 a second, it lasts half a second.
	strength_ = std::min(std::max(strength_, strength), BRIGHTEST);
}

void FlashLight::frame(double delta) {
	if (strength_ <= 0 && energy() <= 0) return;
	strength_ = std::max(0.0, strength_ - fades_ * delta);
	set_energy(full_ * strength_);
}

void Dimmer::frame(double delta) {
	// At rest the exposure isn't written, so a value set elsewhere stands until the next change of
	// target.
	if (dim_ == target_) return;
	dim_ = move_toward(dim_, target_, speed_ * delta);
	// Halfway down to a darkest of 0.45, the exposure is 0.725.
	if (World* world = World::of(*this)) world->air.exposure = lerp(1.0, darkest_, dim_);
}
