#include "src/claw/cabinet/butter_ledge.h"

#include "src/claw/cabinet/butter_plan.h"
#include "src/looks/cabinet_text.h"

using namespace ButterPlan;

static constexpr double LEFT = 0.1, RIGHT = 1.75, MIDDLE = 0.42;
static constexpr double LEAN = 0.35, FOLLOWS = 16;  // radians, and how fast it does

ButterLedge::ButterLedge(Machine& machine)
	: Spatial("Ledge"), machine_(machine), stick_seat_(make<Spatial>("Stick")), button_seat_(make<Spatial>("Button")) {
	set_transform(ledge_frame());
	Kit ledge = Kit::cached("butter/ledge", 30);
	ledge.box(Vec3(-0.72, -0.35, -0.05), Vec3(2.57, 0, 0.85), Surface::paint(GROUP, BODY_DARK, 0.35, {{"wear", 0.2}, {"grime", 0.5}}), 0.07);
	ledge.box(Vec3(-0.77, -0.02, -0.08), Vec3(2.62, 0.06, 0.9), Surface::paint(GROUP, CREAM, 0.34, {{"wear", 0.25}, {"grime", 0.3}}), 0.04);
	ledge.box(Vec3(-0.79, -0.01, 0.84), Vec3(2.64, 0.085, 0.93), chrome(), 0.03);
	ledge.commit(*this, false);

	stick_ = &stick_seat_.make<Spatial>("Lever");
	Kit socket = Kit::cached("butter/socket", 32);
	socket.lathe({{0.27, 0}, {0.27, 0.03}, {0.23, 0.05}}, 28, chrome());
	socket.lathe({{0.24, 0}, {0.22, 0.06}, {0.12, 0.12}, {0.05, 0.13}, {0, 0.13}}, 28, Surface::paint(GROUP, {0.05, 0.045, 0.05}, 0.6, {{"wear", 0.0}}));
	socket.commit(stick_seat_, false);
	Kit stick = Kit::cached("butter/stick", 31);
	stick.rod({0, 0, 0}, {0, 0.36, 0}, 0.045, chrome(), 14);
	stick.lathe({{0, 0.27}, {0.08, 0.285}, {0.14, 0.335}, {0.172, 0.41}, {0.172, 0.46}, {0.14, 0.535}, {0.08, 0.585}, {0, 0.6}}, 26,
	            Surface::paint(GROUP, BERRY, 0.15, {{"wear", 0.0}, {"grime", 0.05}}));
	stick.commit(*stick_, false);

	button_ = &button_seat_.make<Spatial>("Cap");
	Kit ring = Kit::cached("butter/button_ring", 33);
	ring.lathe({{0.34, 0}, {0.34, 0.05}, {0.31, 0.085}, {0.27, 0.085}, {0.265, 0.02}}, 32, chrome());
	ring.commit(button_seat_, false);
	const MaterialRef cap = Material::plain(BERRY, 0.15);
	cap->set("emission", BERRY).set("energy", 0.45).set("coat", 1.0).set("coat_roughness", 0.05);
	Parts::add_part(*button_, Kit::lathe_mesh({{0.25, 0.03}, {0.255, 0.11}, {0.22, 0.155}, {0.12, 0.175}, {0, 0.18}}, 32), cap, {0, 0, 0});
	CabinetText::print(*button_, "DROP", 0.12, 0.34, CREAM, {Parts::lying(Vec3(0, 0, -1)), {0, 0.2, 0.01}});
	set_swapped(false);
}

void ButterLedge::set_swapped(bool on) {
	stick_seat_.set_position({on ? RIGHT : LEFT, 0.06, MIDDLE});
	button_seat_.set_position({on ? LEFT : RIGHT, 0.06, MIDDLE});
}

void ButterLedge::frame(double delta) {
	if (lean_ != machine_.stick) {
		lean_ = lerp(lean_, machine_.stick, 1 - std::exp(-FOLLOWS * delta));
		if (glm::length(lean_ - machine_.stick) < 0.002f) lean_ = machine_.stick;
		stick_->set_angles({-LEAN * lean_.y, 0, -LEAN * lean_.x});  // its top goes where it is pushed
	}
	if (press_ <= 0) return;
	press_ = std::max(0.0, press_ - 4 * delta);
	button_->set_position({0, -0.05 * std::min(1.0, 2 * press_), 0});
}
