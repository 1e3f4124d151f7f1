/*
 * Sets up the hall around the played machine and animates its two neon lamps. The colours and the
 * camera's view come from MachineLook::played(), so that must be the right machine before the
 * stage enters the tree. The camera, the flash and the dimmer are made in enter, and kick, flash
 * and set_dim must not be called earlier.
 */
#include "src/pusher/looks/stage.h"

#include "src/looks/scale_governor.h"
#include "src/pusher/looks/neighbours.h"

static constexpr double ACCENT = 1.3, DIMMED = 0.45;

void Stage::enter() {
	Spatial::enter();
	// Without a World above it the stage still builds, but leaves the air as it is.
	if (World* world = World::of(*this)) world->air = Room::air(room_sky());

	const Palette& colors = MachineLook::played().palette();
	Room::add_key(*this, -60, 26);
	Room::add_rim(*this, -42, 180);
	for (int i : {0, 1}) {
		accents_[i] = Room::add_lamp(*this, "Accent", {i ? 3.0 : -3.0, 2.4, -3.2}, i ? colors.accent_b : colors.accent_a, ACCENT, 8);
		accents_[i]->specular = 0.03;
	}
	flash_ = make<FlashLight>(Vec3(0, 1.6, Table::BED_FRONT_Z + 0.6), 9);

	const double reach = Neighbours::SPACING + TableLook::OUTER;
	Room::add_floor(*this, TableLook::FLOOR_Y, {-reach, -5.7}, {reach, TableLook::TRAY_FRONT_Z + 0.3});
	Neighbours::build(*this);
	Room::add_wall(*this, TableLook::FLOOR_Y, -14);

	camera = make<FittedCamera>(view());
	dimmer_ = make<Dimmer>(DIMMED);
	make<ScaleGovernor>();
}

MaterialRef Stage::room_sky() {
	const Palette& p = MachineLook::played().palette();
	return Room::sky({{"neon_left", p.accent_a}, {"neon_right", p.accent_b}, {"bulb", p.bulb}, {"sign_face", p.panel},
	                  {"body", p.body_dark}, {"gloom", 0.55}});
}

FittedCamera::View Stage::view() {
	return {.points = MachineLook::played().frame_points(), .looking = turned(Vec3(radians(-CAMERA_PITCH), 0, 0)),
	        .top = SAFE_TOP, .bottom = SAFE_BOTTOM, .side = SAFE_SIDE, .angle = CAMERA_FOV};
}

// In a frenzy the two neon lamps beat against each other.
void Stage::frame(double delta) {
	time_ += delta;
	// Swings between 1.4 and 3.0. The other lamp gets 5.2 minus this, from 3.8 down to 2.2, so one
	// brightens as the other fades and their sum stays the same.
	const double hot = frenzy_ ? 2.2 + 0.8 * std::sin(9 * time_) : 1;
	accents_[0]->set_energy(ACCENT * hot);
	accents_[1]->set_energy(ACCENT * (frenzy_ ? 5.2 - hot : 1));
}
