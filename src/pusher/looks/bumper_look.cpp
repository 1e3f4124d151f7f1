#include "src/pusher/looks/bumper_look.h"

#include "src/pusher/looks/table_look.h"
#include "src/pusher/rules/machines/machine_layout.h"

namespace {

using Look = TableLook;

const Color STRIP(1.0, 0.45, 0.55);
constexpr double STRIP_AT_REST = 0.7, STRIP_HIT = 4.0;

}  // namespace

BumperLook& BumperLook::attach(Picks& picks) {
	BumperLook& look = picks.make<BumperLook>("BumperLook");
	look.picks_ = picks;
	picks.bumpers_moved.connect(look, &BumperLook::build);
	picks.bumped.connect(look, [&look](int side, double, double strength) { look.flash(side, strength); });
	look.build();
	return look;
}

void BumperLook::build() {
	for (Rail& rail : rails_) {
		if (rail.flash) rail.flash->stop();
		if (rail.node) rail.node->free();
		rail = {};
	}
	if (picks_->bumpers.empty()) return;
	for (int side : {-1, 1}) rails_[side > 0] = build_rail(side);
}

// The node stands on the glass wall's inner face, so that the rubber is squashed toward it.
BumperLook::Rail BumperLook::build_rail(int side) {
	const double wide = Picks::BUMPER_WIDTH, high = Picks::BUMPER_HEIGHT, length = picks_->bumper_to - picks_->bumper_from;
	const Palette& colors = Look::palette();
	Spatial& node = make<Spatial>("Rail");
	node.set_position({side * picks_->table->layout->bed_half_width, 0, (picks_->bumper_from + picks_->bumper_to) / 2});
	auto at = [&](double y, double z) { return Vec3(-side * wide / 2, y, z); };

	MaterialRef rubber = Surface::paint(Look::GROUP, RUBBER, 0.34, {{"wear", 0.05}, {"grime", 0.3}});
	Parts::add_part(node, Kit::box_mesh(Vec3(wide, high, length - 0.12), 0.09), rubber, at(high / 2, 0));
	Parts::add_part(node, Kit::box_mesh(Vec3(wide + 0.02, 0.07, length - 0.3), 0.02), Look::cream(colors), at(0.55 * high, 0));
	MeshRef post = Kit::lathe_mesh({{0, 0}, {0.11, 0}, {0.11, high + 0.06}, {0.07, high + 0.12}, {0, high + 0.13}}, 16);
	for (int end : {-1, 1}) Parts::add_part(node, post, Look::chrome(colors), at(0, end * (length / 2 - 0.08)));
	MaterialRef strip = Parts::glow(STRIP, STRIP_AT_REST);
	Parts::add_part(node, Mesh::box(Vec3(0.05, 0.03, length - 0.34)), strip, at(high + 0.005, 0));
	return {node, strip, nullptr};
}

void BumperLook::squash(Rail& rail, double width) {
	if (rail.node) rail.node->set_basis(scaled(Basis(1), Vec3(width, 1, 1)));
}

void BumperLook::flash(int side, double strength) {
	Rail& rail = rails_[side > 0];
	if (!rail.node) return;
	if (rail.flash) rail.flash->stop();
	const double squashed = 0.75 - 0.2 * strength;
	squash(rail, squashed);
	rail.strip->set("energy", STRIP_HIT);
	rail.flash = rail.node->tween();
	rail.flash->run(0.45, [this, &rail, squashed](double share) { squash(rail, lerp(squashed, 1.0, share)); }, Ease::ELASTIC_OUT)
		.together()
		.run(0.5, [strip = rail.strip](double share) { strip->set("energy", lerp(STRIP_HIT, STRIP_AT_REST, share)); }, Ease::QUAD_OUT);
}
