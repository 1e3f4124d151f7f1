/*
 * Builds a lit cabinet under a fitted camera, then turns short calls from play into movement and
 * light. Calls such as press, chase_up and flare_top just set a number; the frame that gets the
 * delta lets it run on and writes the result into materials and lights. enter() makes the parts
 * that these calls reach through pointers, so it must have run before them. The tower is a node of
 * its own, replaced by each follow.
 */
#include "src/tall_order/stage/tall_order_stage.h"

#include "src/common/days.h"
#include "src/looks/scale_governor.h"
#include "src/tall_order/rules/tall_order_daily.h"
#include "src/tall_order/stage/cabinet.h"
#include "src/tall_order/stage/prize_window.h"
#include "src/tall_order/stage/tower_view.h"

using namespace CabinetPlan;
using Blocks = TallOrderBlocks;

static constexpr double DIMMED = 0.62, WINDOW_LIGHT = 1.1, FALL_LIGHT = 1.6;
static constexpr Vec3 WINDOW_LIGHT_AT{0, WIN_Y1 - 0.2, 0.9}, FALL_LIGHT_OFF{0.05, 0.62, 0.16};
static constexpr double MOST_FOOT = 0.7;  // of the page; more would leave the cabinet no room
static constexpr double NO_CHASE = -10;              // its height for the lamps
static constexpr double PARTY_TIME[] = {1.6, 3.2, 5.0};  // seconds, by how much there is to celebrate

// ---- The room

void TallOrderStage::enter() {
	Spatial::enter();
	if (World* world = World::of(*this)) {
		Air& air = world->air = Room::air(Room::sky({{"neon_left", CYAN}, {"neon_right", PINK}, {"cabinet", 0.0}, {"gloom", 0.8}}));
		air.background = Color(0.008, 0.007, 0.018);
		air.ambient_energy = 0.28;
		air.reflection_energy = 0.7;
		air.glow = 0.32;
		air.glow_threshold = 1.2;
	}
	add_lights();
	Room::add_floor(*this, FLOOR_Y, {-OUTER, BACK}, {OUTER, FRONT + 0.3});
	Room::add_wall(*this, FLOOR_Y, -6);
	cabinet_ = &make<TallOrderCabinet>();
	window_ = &make<PrizeWindow>();
	// The window's lamps join the cabinet's list, so that tell_lamps reaches both sets in one
	// loop. Both nodes have to exist by now.
	cabinet_->lamps.insert(cabinet_->lamps.end(), window_->lamps.begin(), window_->lamps.end());

	camera = make<FittedCamera>(FittedCamera::View{.points = frame_points(), .looking = turned(Vec3(radians(-7), radians(15), 0)),
	                                               .top = SAFE_TOP, .bottom = SAFE_BOTTOM, .side = SAFE_SIDE, .angle = 38});
	camera->shake = {.aside = 0.12, .closer = 0, .roll = 0.01, .strongest = 1.2};
	dimmer_ = &make<Dimmer>(DIMMED, 1.2);
	make<ScaleGovernor>();
	// Needs window_ and also the window's light, which add_lights has made.
	show_prize(default_prize());
}

void TallOrderStage::add_lights() {
	Light& key = Room::add_key(*this, -40, -28);
	key.color = Color(1.0, 0.9, 0.78);
	key.set_energy(0.55);
	key.shadow_distance = 40;
	Light& rim = Room::add_rim(*this, -25, 150);
	rim.color = Color(0.7, 0.8, 1.0);
	rim.set_energy(0.3);
	Room::add_lamp(*this, "Left", {-OUTER - 2, 5, 2}, CYAN, 1.2, 7);
	Room::add_lamp(*this, "Right", {OUTER + 2.4, 7, 1}, PINK, 1.8, 7);
	Light& hood = Room::add_lamp(*this, "Hood", {0, RAIL_Y - 0.15, 0.25}, {1.0, 0.9, 0.76}, 1.0, 9);
	hood.attenuation = 1.4;
	hood.specular = 0.1;
	window_light_ = &Room::add_lamp(*this, "Window", WINDOW_LIGHT_AT, {1.0, 0.88, 0.7}, WINDOW_LIGHT, 3);
	window_light_->specular = 0;

	Light& overhead = make<Light>("Overhead", Light::SPOT);
	// lookAt gives the way from the world to the eye; its inverse turns the lamp itself towards
	// (0, 4.5, 0). The matrix keeps just the rotation, so the place is given again.
	overhead.set_transform({glm::mat3(glm::inverse(glm::lookAt(Vec3(1.5, 13.5, 8), Vec3(0, 4.5, 0), Vec3(0, 1, 0)))), {1.5, 13.5, 8}});
	overhead.color = Color(1.0, 0.86, 0.68);
	overhead.set_energy(3);
	overhead.range = 22;
	overhead.cone = 24;
	overhead.attenuation = 0.6;
	overhead.cone_attenuation = 1.6;
	flash_ = &make<FlashLight>(Vec3(0, MINOR_Y, 2.2), 10, 6, 2.6);
	flash_->specular = 0;  // it colours the air, and is no lamp to be seen in the polished blocks
}

// The sign's upper corners and the deck's lower ones; the foot may stand below the picture.
std::vector<Vec3> TallOrderStage::frame_points() {
	const Transform sign = sign_frame();
	std::vector<Vec3> points = {{OUTER + 0.1, MARQUEE_Y + MARQUEE_H, BACK}, {OUTER + 0.1, DECK_Y - 0.5, BACK}};
	for (int s : {-1, 1}) {
		points.push_back(sign * Vec3(s * (OUTER + 0.12), MARQUEE_H + 0.06, 0.08));
		points.push_back(deck_frame() * Vec3(s * (OUTER + 0.1), -0.6, DECK_DEPTH));
	}
	return points;
}

// Sets the camera at once, where make_way lets it glide. At the limits, 0.45 above and 0.3 below,
// a quarter of the page's height is left. The bottom share is remembered, because follow_card
// returns to it when a card goes.
void TallOrderStage::frame(double top, double bottom) {
	FittedCamera::View view = camera->view();
	view.top = clamped(top, 0, 0.45);
	view.bottom = bottom_ = clamped(bottom, 0, 0.3);
	camera->set_view(view);
}

// Notes the wish and no more; follow_card moves the camera in the frames that follow.
void TallOrderStage::make_way(double foot) { foot_ = std::min(foot, MOST_FOOT); }

void TallOrderStage::follow_card(double delta) {
	// The larger share wins, so a card lower than the lasting margin moves nothing.
	const double bottom = std::max(bottom_, foot_);
	if (camera->view().bottom == bottom) return;
	FittedCamera::View view = camera->view();
	// The exponential closes the same part of the gap in the same time at any frame rate: about 11
	// percent in a sixtieth of a second, so 0.044 of a gap of 0.4. Alone it would creep for ever;
	// the steady step of 0.05 a second finishes the way.
	view.bottom = move_toward(lerp(view.bottom, bottom, 1 - std::exp(-7 * delta)), bottom, 0.05 * delta);
	camera->set_view(view);
}

Vec2 TallOrderStage::on_screen(const Vec3& point) const { return camera->to_page(point); }

std::vector<Vec2> TallOrderStage::print() const {
	std::vector<Vec2> lines;
	auto line = [&](double from, double to, double y, double high) {
		// An empty range to begin with: x is the upper end and shrinks to the least value, y is
		// the lower end and grows.
		lines.emplace_back(1e9, 0);
		// The camera is turned, so a level line leans on the page. Its four corners give the full
		// extent.
		for (double x : {from, to})
			for (double up : {-0.5, 0.5}) {
				const float at = on_screen({x, y + up * high, FRONT}).y;
				lines.back() = {std::min(lines.back().x, at), std::max(lines.back().y, at)};
			}
	};
	line(-CHUTE_X, HALF - 0.25, (RAIL_Y + WIN_Y0) / 2, 0.2);
	for (int row : {5, 10, 15}) line(-CHUTE_X, -CHUTE_X, Game::row_y(row), 0.26);
	return lines;
}

// ---- The tower

void TallOrderStage::follow(TallOrderGame& game) {
	// The old tower goes first, or two would stand in the well. The new one writes to the
	// cabinet's board, which enter() has to have made.
	if (tower_) tower_->free();
	tower_ = make<TowerView>(game, cabinet_->board);
}

void TallOrderStage::flash_row(int row, double strength) {
	if (tower_) tower_->flash_row(row, strength);
}

// ---- Answers to play

void TallOrderStage::press() { press_ = 1; }
void TallOrderStage::kick(double strength) { camera->kick(strength); }
void TallOrderStage::flash(const Color& color, double strength) { flash_->flash(color, strength); }
// Share 0.5 makes 10.5 steps a second. The lamps get the share itself as well, as their heat.
void TallOrderStage::set_pace(double share) {
	share = clamped(share, 0, 1);
	pace_ = lerp(5.0, 16.0, share);
	tell_lamps("heat", share);
}

void TallOrderStage::set_minor_pulse(bool on) { minor_target_ = on; }
void TallOrderStage::flare_top() { top_ = 1; }
void TallOrderStage::set_dim(bool dim) { dimmer_->set_dim(dim); }
void TallOrderStage::attract(bool on) { attract_target_ = on; }
// Zero starts the climb, also in the middle of an earlier one; show_chase puts it below zero again
// at the end.
void TallOrderStage::chase_up() { chase_ = 0; }

void TallOrderStage::set_party(bool on) {
	// With no time left to count, show_lamps never ends this party by itself. It also cancels the
	// countdown of a celebration.
	party_left_ = 0;
	party(on, 0);
}

void TallOrderStage::party(bool on, double rainbow) {
	tell_lamps("party", on);
	tell_lamps("rainbow", rainbow);
	tell_lamps("flash", 0);
	if (on) pace_ = 7;
}

void TallOrderStage::celebrate(int level) {
	level = std::clamp(level, 0, 2);
	party_left_ = PARTY_TIME[level];
	// Has to come before the lamps' flash below, because party sets that input to 0.
	party(true, level == 2);
	if (level == 0) {
		flash(Blocks::MINOR, 1);
		tell_lamps("flash", 0.8);
		return;
	}
	chase_up();
	flare_top();
	flash(Blocks::HIGH, level == 1 ? 1.2 : 1.6);
	// Level 1 kicks with 0.5, level 2 with 0.65.
	kick(0.35 + 0.15 * level);
}

// ---- The prize

Id TallOrderStage::default_prize() { return TallOrderDaily::plush_for(Days::today()); }
void TallOrderStage::show_prize(Id animal) {
	window_->show(animal);
	// light_prize may have carried the lamp down the chute with the last plush, so it is put back
	// in the window.
	window_light_->set_position(WINDOW_LIGHT_AT);
	window_light_->set_energy(WINDOW_LIGHT);
}

void TallOrderStage::drop_prize() { window_->drop(); }
Id TallOrderStage::prize() const { return window_->prize(); }
bool TallOrderStage::prize_dropped() const { return window_->dropped(); }

// ---- A frame

void TallOrderStage::tell_lamps(Id input, double value) {
	for (const MaterialRef& lamp : cabinet_->lamps) lamp->set(input, value);
}

void TallOrderStage::frame(double delta) {
	clock_ += delta;
	// The order matters at the end: show_chase and light_prize both may set the window light's
	// energy, and the falling plush has the last word.
	follow_card(delta);
	show_button(delta);
	show_lines(delta);
	show_lamps(delta);
	show_chase(delta);
	light_prize();
}

void TallOrderStage::show_button(double delta) {
	// A press is over after a seventh of a second. Meanwhile the button rises from -0.07 to 0 and
	// its glow sinks from 3.05 to 0.55.
	press_ = std::max(0.0, press_ - 7 * delta);
	cabinet_->button->set_position({0, -0.07 * press_, 0});
	cabinet_->button_glow->set("energy", 0.55 + 2.5 * press_);
}

// The cash-out line throbs, the top line flickers as it fades.
void TallOrderStage::show_lines(double delta) {
	// The pulse takes a third of a second to come or go, the top line's flare two seconds to fade.
	minor_ = move_toward(minor_, minor_target_, 3 * delta);
	top_ = std::max(0.0, top_ - 0.5 * delta);
	// The waves stay above zero: the throb swings between 0.1 and 1 times minor_, the flare
	// between 0.2 and 1 times top_.
	const double throb = minor_ * (0.55 + 0.45 * std::sin(9 * clock_)), flare = top_ * (0.6 + 0.4 * std::sin(20 * clock_));
	cabinet_->board->set("minor_pulse", throb).set("top_pulse", flare);
	cabinet_->shine(throb, flare);
}

void TallOrderStage::show_lamps(double delta) {
	// The first test spares a party without an end, which has 0 here. The second counts down and
	// switches off in the frame where the time runs out.
	if (party_left_ > 0 && (party_left_ -= delta) <= 0) set_party(false);
	// Steps are added up instead of taken as clock times pace; otherwise a new pace would make the
	// bulbs jump.
	run_ += pace_ * delta;
	attract_ = move_toward(attract_, attract_target_, 2 * delta);
	tell_lamps("run", run_);
	tell_lamps("attract", attract_);
}

// From the plinth to above the window within a second; the window lights up as it passes.
void TallOrderStage::show_chase(double delta) {
	if (chase_ < 0) return;
	chase_ += delta;
	// The light gets from height 0 to WIN_Y1 + 1 in one second. `near` is its distance from the
	// window's lower edge, and the bell curve below adds the full 2 there, for an energy of 3.1.
	const double at = chase_ * (WIN_Y1 + 1), near = (at - WIN_Y0) * 1.2;
	// Ends the climb before the lamps are told, so that this same frame sends NO_CHASE and the
	// plain window light.
	if (chase_ >= 1) chase_ = -1;
	tell_lamps("chase_y", chase_ < 0 ? NO_CHASE : at);
	window_light_->set_energy(WINDOW_LIGHT + (chase_ < 0 ? 0 : 2 * std::exp(-near * near)));
}

// The window's lamp goes down the chute with the plush, which would be a dark speck there.
void TallOrderStage::light_prize() {
	if (!window_->dropped()) return;
	window_light_->set_position(window_->plush_at() + FALL_LIGHT_OFF);
	window_light_->set_energy(FALL_LIGHT);
}
