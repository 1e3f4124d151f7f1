#pragma once

#include "engine/geometry/drawn.h"
#include "engine/geometry/world.h"
#include "src/looks/surface.h"

// The hall that the cabinets of all 3D games stand in. A game's stage takes from here what it needs and adds its own
// lamps; everything handed out may be changed.
//
//	World& world = *World::of(*this);
//	world.air = Room::air(Room::sky({{"neon_left", TEAL}, {"neon_right", GOLD}}));
//	Room::add_key(*this, -60, 26);
//	Room::add_rim(*this, -42, 180);
//	Room::add_floor(*this, FLOOR_Y, {-OUTER, BACK}, {OUTER, FRONT});
//	Room::add_wall(*this, FLOOR_Y, -6);
//	flash_ = make<FlashLight>(Vec3(0, 2, 3), 9);
//	dimmer_ = make<Dimmer>(0.45);
//	make<ScaleGovernor>();                    // scale_governor.h
//	camera = make<FittedCamera>(View{...});   // fitted_camera.h
//
// The cabinet itself is made with Kit, Surface and Parts, its lamps are driven by LightShow.
namespace Room {

inline constexpr const char* CARPET = "assets/cabinet/carpet.webp";
inline constexpr const char* HALL = "assets/cabinet/hall.webp";

// What metal mirrors there, and the light from everywhere. The inputs are those of shaders/sky/room.glsl; equal ones
// give the same sky, since each is drawn and blurred once.
MaterialRef sky(const Surface::Inputs& inputs = {});
Air air(MaterialRef sky);

// Suns, turned by so many degrees: first down, then around. Only the key throws shadows.
Light& add_key(Node& room, double pitch, double yaw);
Light& add_rim(Node& room, double pitch, double yaw);
Light& add_lamp(Node& room, const std::string& name, const Vec3& at, const Color& color, double energy, double range);

// Carpet, dark between these corners (x and z), where the cabinets stand on it.
MeshNode& add_floor(Node& room, double y, const Vec2& foot_min, const Vec2& foot_max);
// The far side of the hall, out of focus.
MeshNode& add_wall(Node& room, double floor_y, double z);

}  // namespace Room

// Answers play with a burst of coloured light.
class FlashLight : public Light {
public:
	// `energy`: at a strength of 1, which is gone after 1 / `fades` seconds.
	FlashLight(const Vec3& at, double range, double energy = 5, double fades = 3.2);
	// The last colour counts, and the greatest strength; 1.6 at most.
	void flash(const Color& color, double strength);

protected:
	void frame(double delta) override;

private:
	const double full_, fades_;
	double strength_ = 0;
};

// Takes the light out of a whole world, as after a run, and gives it back.
class Dimmer : public Node {
public:
	// `darkest`: the exposure when it is dim. It takes 1 / `speed` seconds.
	explicit Dimmer(double darkest, double speed = 1.5) : Node("Dimmer"), darkest_(darkest), speed_(speed) {}
	void set_dim(bool dim) { target_ = dim ? 1 : 0; }

protected:
	void frame(double delta) override;

private:
	const double darkest_, speed_;
	double dim_ = 0, target_ = 0;
};
