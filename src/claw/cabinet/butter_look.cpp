#include "src/claw/cabinet/butter_look.h"

#include "src/claw/cabinet/butter_dress.h"
#include "src/claw/cabinet/butter_gantry.h"
#include "src/claw/cabinet/butter_ledge.h"
#include "src/claw/cabinet/prize_bay.h"
#include "src/looks/room.h"
#include "src/looks/scale_governor.h"

using namespace ButterPlan;

static constexpr double PARTY_TIME[] = {2.4, 3.2, 4.6};  // seconds, by how much there is to celebrate
static_assert(std::size(PARTY_TIME) == ButterLook::WINS);
static constexpr double PITCH = 21, ANGLE = 40, SIDE_FREE = 0.015;
static constexpr Color SPARE_BULB{1.0, 0.55, 0.65}, WARM_BULB{1.0, 0.9, 0.55}, FLASH{1.0, 0.85, 0.4};

static Color rainbow(double turn, double pale) {
	const auto part = [&](double shift) { return 1 - pale + pale * clamped(std::abs(floor_mod(turn + shift, 1.0) * 6 - 3) - 1, 0, 1); };
	return {part(0), part(2 / 3.0), part(1 / 3.0)};
}

ButterLook::ButterLook(Machine& machine) : Spatial("Look"), machine_(machine) {}

void ButterLook::enter() {
	Spatial::enter();
	if (World* world = World::of(*this)) {
		Air& air = world->air = Room::air(Room::sky({{"neon_left", Color(0.2, 0.95, 0.85)}, {"neon_right", Color(1.0, 0.7, 0.2)}, {"cabinet", 0.0},
		                                             {"gloom", 0.6}}));
		air.ambient_energy = 0.4;
		air.reflection_energy = 1.5;
		air.glow = 0.34;
		air.glow_threshold = 1.25;
	}
	add_lights();
	Room::add_floor(*this, FLOOR_Y, {-SIDE, -FRONT}, {SIDE, Z + 1.2});
	Room::add_wall(*this, FLOOR_Y, -9);
	ButterDress::dress(machine_.claw);
	cabinet_ = &make<ButterCabinet>();
	make<ButterGantry>(machine_);
	ledge_ = &make<ButterLedge>(machine_);
	bay_ = &make<PrizeBay>(machine_, make<ButterHeapLook>(machine_));
	camera = make<FittedCamera>(FittedCamera::View{.points = frame_points(), .looking = turned(Vec3(radians(-PITCH), 0, 0)), .side = SIDE_FREE,
	                                               .angle = ANGLE});
	make<ScaleGovernor>();
	show_lights();  // it may be held before its first frame
	paint_bulbs(0);
}

void ButterLook::add_lights() {
	Light& key = Room::add_key(*this, -76, 12);
	key.set_energy(1.15);
	key.specular = 0.06;  // or badges and prongs would blind the player
	key.shadow_distance = 34;
	key.shadow_blur = 1.4;
	Light& fill = Room::add_rim(*this, -25, -12);
	fill.color = Color(0.92, 0.92, 1.0);
	fill.set_energy(0.3);
	Light& lamp = make<Light>("Heap", Light::SPOT);
	lamp.set_transform({turned(Vec3(radians(-80), 0, 0)), {0, CEILING - 0.15, 0.7}});
	lamp.color = Color(1.0, 0.84, 0.6);
	lamp.set_energy(4.6);
	lamp.specular = key.specular;
	lamp.range = 9;
	lamp.cone = 48;
	lamp.cone_attenuation = 0.8;
	lamp.attenuation = 0.6;
	Room::add_lamp(*this, "Left", {-6, 3, -2}, {0.2, 0.95, 0.85}, 1.2, 7);
	Room::add_lamp(*this, "Right", {6, 3, -2}, {1.0, 0.45, 0.6}, 1.2, 7);
	Room::add_lamp(*this, "Bay", {DOOR_X, DOOR_HIGH - 0.1, FRONT - 0.1}, {1.0, 0.86, 0.66}, 0.9, 1.6);
	flash_ = &Room::add_lamp(*this, "Flash", {-1.6, 1.2, 3.2}, FLASH, 0, 8);
}

// ---- The camera

std::vector<Vec3> ButterLook::frame_points() {
	std::vector<Vec3> points;
	for (int s : {-1, 1}) {
		const double x = s * (SIDE + 0.1);
		points.push_back(sign_frame() * Vec3(x, MARQUEE_H + 0.12, 0));
		points.insert(points.end(), {{x, CEILING + ROOF_H, -FRONT}, {x, -1.4, FRONT + 0.75}, {x, DOOR_LOW - 0.12, FRONT + 0.05},
		                             {x, CEILING, FRONT + 0.05}});
	}
	return points;
}

void ButterLook::fit_camera(double top, double bottom) {
	FittedCamera::View view = camera->view();
	view.top = top;
	view.bottom = bottom;
	camera->set_view(view);
}

// ---- What it is told

void ButterLook::press() { ledge_->press(); }
void ButterLook::set_swapped(bool on) { ledge_->set_swapped(on); }

void ButterLook::lay_out(const std::vector<Id>& prizes) {
	bay_->lay_out(prizes);
}

void ButterLook::celebrate(Win level) {
	level_ = level;
	party_ = std::max(party_, PARTY_TIME[level]);
}

// ---- Lights

void ButterLook::frame(double delta) {
	time_ += delta;
	party_ = std::max(0.0, party_ - delta);
	const bool plain = party_ <= 0 && !attract_;
	if (!plain || !lit_) show_lights();
	lit_ = plain;

	bulb_run_ += delta * (party_ > 0 ? 14 + 4 * level_ : attract_ ? 9 : 5);
	if (const int step = static_cast<int>(bulb_run_); step != shown_step_) paint_bulbs(step);
}

void ButterLook::show_lights() {
	const bool party = party_ > 0;
	const double flare = std::min(1.0, party_), breath = attract_ && !party ? 0.5 + 0.5 * std::sin(1.8 * time_) : 0;
	const bool all_colours = party && level_ == CHASE;
	flash_->set_energy((3 + level_) * flare);
	flash_->color = all_colours ? rainbow(0.6 * time_, 0.45) : FLASH;

	const Color strip = all_colours ? rainbow(0.5 * time_, 0.6) : party && level_ == NEW ? lerp(LED, BODY, 0.5 + 0.5 * std::sin(10 * time_)) : LED;
	cabinet_->strips->set("color", strip).set("energy", 2.4 + 1.6 * flare - 0.8 * breath);
	cabinet_->strips->set("phase", (party ? 9 : 1.2) * time_).set("ripple", 0.25 + 0.35 * flare + 0.25 * breath);
	cabinet_->sign->set("energy", 1 + 0.45 * flare * (0.7 + 0.3 * std::sin(16 * time_)) - 0.12 * breath).set("spin", (party ? 0.6 : 0.08) * time_);
	cabinet_->back->set("energy", 0.7 + 0.35 * flare).set("spin", (party ? 0.25 : 0.02) * time_);
}

void ButterLook::paint_bulbs(int step) {
	shown_step_ = step;
	for (int i = 0; i < ButterCabinet::BULBS; ++i) {
		const Color color = bulb(i, step);
		cabinet_->bulbs.lamps.set_color(i, color);
		cabinet_->bulbs.halos.set_color(i, color);
	}
}

Color ButterLook::bulb(int i, int step) const {
	const Color own = i % 2 ? SPARE_BULB : WARM_BULB;
	if (party_ > 0) {
		if (level_ == CHASE) return rainbow(double(i) / ButterCabinet::BULBS + 0.04 * step, 0.5).with_alpha((i + step) % 2 ? 0.2 : 1);
		const bool together = level_ == NEW && step / 4 % 2 == 0;
		return own.with_alpha(together ? (step % 2 ? 0.15 : 1) : (i + step) % 2 ? 0.2 : 1);
	}
	if (attract_) return own.with_alpha(std::max(0.18, 1 - 0.2 * floor_mod(i - step, ButterCabinet::BULBS)));  // a comet
	return own.with_alpha((i + step) % 3 ? 0.12 : 1);
}
