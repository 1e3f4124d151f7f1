/*
 * Puts the cabinet's solid body together from boxes and rods in one Kit: foot and deck, columns,
 * well, then rail, window floor and sign. build_body() commits the kit to the cabinet's node and
 * then passes on the boxes that were marked as occluders, so that the surfaces of GROUP can be
 * shaded by them. Upright parts use the cabinet's own axes, while deck and sign are built in their
 * tilted frames. Other builders lay prints, lamps and glass a few thousandths in front of these
 * faces, so a face that moves here takes their offsets with it.
 */
#include "src/tall_order/stage/cabinet.h"

using namespace CabinetPlan;

namespace {

// This and the next three are made at the first call and then shared by whatever part asks for
// them.
const MaterialRef& body() {
	static const MaterialRef made = Surface::paint(GROUP, BODY, 0.28, {{"wear", 0.25}, {"grime", 0.4}});
	return made;
}
const MaterialRef& dark() {
	static const MaterialRef made = Surface::paint(GROUP, BODY_DARK, 0.4, {{"wear", 0.1}, {"grime", 0.55}});
	return made;
}
const MaterialRef& gloss() {
	static const MaterialRef made = Surface::paint(GROUP, {0.012, 0.012, 0.022}, 0.08, {{"wear", 0.0}, {"grime", 0.25}});
	return made;
}
const MaterialRef& chrome() {
	static const MaterialRef made = Surface::trim(GROUP, CHROME, 0.1);
	return made;
}

void build_foot(Kit& kit) {
	const MaterialRef cream = Surface::paint(GROUP, CREAM, 0.3, {{"wear", 0.0}, {"grime", 0.0}, {"scratches", 0.3}, {"energy", 0.3}});
	const MaterialRef plate = Surface::metal(GROUP, {0.4, 0.41, 0.45}, 0.4, {{"brushed", 0.4}, {"grime", 0.9}});
	// The last argument marks a box as an occluder. The big masses have it; trim, rods and linings
	// do without.
	kit.box(Vec3(-OUTER, FLOOR_Y, BACK), Vec3(OUTER, DECK_Y, FRONT), body(), 0.07, {}, true);
	kit.box(Vec3(-OUTER - 0.05, FLOOR_Y, BACK - 0.05), Vec3(OUTER + 0.05, FLOOR_Y + 0.45, FRONT + 0.05), plate, 0.04);

	const Transform deck = deck_frame();
	const double half = OUTER + 0.04, front = DECK_DEPTH;
	// In the deck's frame y 0 is the upper face and z 0 the cabinet's front. The box starts at z
	// -0.1, inside the foot, so that the tilt opens no gap. Its front edge lies 1.25 * sin(16°),
	// about 0.34, lower than the back.
	kit.box(Vec3(-half, -0.9, -0.1), Vec3(half, 0, front), cream, 0.05, deck, true);
	kit.box(Vec3(-half - 0.02, -0.15, front - 0.06), Vec3(half + 0.02, 0.03, front + 0.07), chrome(), 0.05, deck);
	kit.box(Vec3(-half - 0.02, -0.06, -0.16), Vec3(half + 0.02, 0.04, -0.06), chrome(), 0.03, deck);
}

void build_well(Kit& kit) {
	const MaterialRef matt = Surface::paint(GROUP, {0.03, 0.03, 0.05}, 0.6, {{"wear", 0.0}, {"grime", 0.3}});
	// The pedestal under the tower. Row n has its upper edge at n * ROW_H, so it ends at -ROW_H,
	// right beneath row 0.
	kit.box(Vec3(-0.56, DECK_Y - 0.02, -0.38), Vec3(0.56, -Game::ROW_H, 0.38), chrome(), 0.05);
	// One back wall for the well and the prize window. The lamps' wall and the window's picture
	// hang 0.005 in front of it.
	kit.box(Vec3(-HALF, DECK_Y, BACK), Vec3(HALF, WIN_Y1, INNER_BACK - 0.04), dark(), 0.04, {}, true);
	for (int s : {-1, 1}) {
		// Multiplying by s swaps the two x for one of the sides, here and in the next box, so
		// kit.box() has to take its corners in either order.
		kit.box(Vec3(s * 0.62, DECK_Y - 0.09, INNER_BACK), Vec3(s * (HALF - 0.04), DECK_Y + 0.015, GLASS_Z - 0.02), matt);
		kit.box(Vec3(s * HALF, DECK_Y, INNER_BACK - 0.05), Vec3(s * (HALF - 0.012), WIN_Y1, FRONT - 0.02), gloss(), 0);
		for (const auto& [x, radius] : {std::pair(HALF + 0.03, 0.04), std::pair(OUTER - 0.02, 0.035)})
			kit.rod(Vec3(s * x, DECK_Y + 0.03, FRONT), Vec3(s * x, WIN_Y1 - 0.02, FRONT), radius, chrome());
	}
}

// The right one is open in front, where the prize comes down.
void build_columns(Kit& kit) {
	const double ahead = CHUTE_Z - 0.35, face = FRONT + 0.005;
	auto block = [&](double left, double right, double low, double high, double from, double to, bool occlude = false) {
		kit.box(Vec3(left, low, from), Vec3(right, high, to), body(), 0.08, {}, occlude);
	};
	auto lining = [&](double low, double high, double from, double to) {
		kit.box(Vec3(CHUTE_LEFT, low, from), Vec3(CHUTE_RIGHT, high, to), gloss(), 0);
	};
	block(-OUTER, -HALF, DECK_Y, WIN_Y1, BACK, FRONT, true);
	// Ends at z 0.08. The front pieces start at 0.03 and overlap it, so no seam is left.
	block(HALF, OUTER, DECK_Y, WIN_Y1, BACK, CHUTE_Z - 0.3, true);
	kit.box(Vec3(HALF, DECK_Y, ahead), Vec3(CHUTE_LEFT, WIN_Y1, FRONT), body(), 0.03);
	kit.box(Vec3(CHUTE_RIGHT, DECK_Y, ahead), Vec3(OUTER, WIN_Y1, FRONT), body(), 0.04);
	kit.box(Vec3(CHUTE_LEFT - 0.02, CHUTE_HIGH, ahead), Vec3(CHUTE_RIGHT + 0.02, WIN_Y1, FRONT), body(), 0.02);
	// The bar between the two openings: the flap's ends at DOOR_HIGH = 0.24 and the chute's begins
	// at CHUTE_LOW = 0.40.
	kit.box(Vec3(CHUTE_LEFT - 0.02, DOOR_HIGH, ahead), Vec3(CHUTE_RIGHT + 0.02, CHUTE_LOW, FRONT), body(), 0.02);
	lining(DOOR_LOW - 0.05, CHUTE_HIGH, CHUTE_Z - 0.3, CHUTE_Z - 0.26);
	// Its upper face is DOOR_LOW, the height that the fallen prize comes to rest on.
	lining(DOOR_LOW - 0.06, DOOR_LOW, CHUTE_Z - 0.3, FRONT - 0.04);

	for (double x : {CHUTE_LEFT, CHUTE_RIGHT}) {
		kit.rod(Vec3(x, CHUTE_LOW, face), Vec3(x, CHUTE_HIGH, face), 0.025, chrome());
		kit.rod(Vec3(x, DOOR_LOW, face), Vec3(x, DOOR_HIGH, face), 0.03, chrome());
	}
	for (double y : {DOOR_LOW, DOOR_HIGH, CHUTE_LOW, CHUTE_HIGH})
		kit.rod(Vec3(CHUTE_LEFT, y, face), Vec3(CHUTE_RIGHT, y, face), 0.025, chrome());
}

void build_head(Kit& kit) {
	auto strip = [&](double half, double y, double front, double high = 0.03) {
		kit.box(Vec3(-half, y - high, front - 0.03), Vec3(half, y + high, front + 0.035), chrome(), 0.02);
	};
	kit.box(Vec3(-HALF, RAIL_Y, INNER_BACK - 0.05), Vec3(HALF, WIN_Y0, FRONT + 0.1), body(), 0.03);
	strip(HALF, RAIL_Y, FRONT + 0.1);
	strip(HALF, WIN_Y0, FRONT + 0.1);
	// Its upper face, WIN_Y0 + 0.03, is where the turntable stands.
	kit.box(Vec3(-HALF, WIN_Y0 - 0.02, WIN_BACK), Vec3(HALF, WIN_Y0 + 0.03, FRONT - 0.04), dark(), 0.01);

	const double half = OUTER + 0.08;
	kit.box(Vec3(-half, WIN_Y1, BACK - 0.04), Vec3(half, MARQUEE_Y, FRONT + 0.16), body(), 0.09, {}, true);
	strip(half + 0.02, WIN_Y1 + 0.03, FRONT + 0.16);
	strip(half + 0.02, MARQUEE_Y - 0.03, FRONT + 0.16);

	const Transform sign = sign_frame();
	// The frame leans about its lower front edge, so the whole box tips forward with the face.
	kit.box(Vec3(-half, 0, BACK - FRONT), Vec3(half, MARQUEE_H, 0), body(), 0.1, sign, true);
	for (double y : {0.0, MARQUEE_H}) kit.box(Vec3(-half - 0.04, y - 0.05, -0.05), Vec3(half + 0.04, y + 0.05, 0.08), chrome(), 0.04, sign);
	for (int s : {-1, 1}) kit.box(Vec3(s * half - 0.04, 0, -0.05), Vec3(s * half + 0.04, MARQUEE_H, 0.08), chrome(), 0.035, sign);
}

}  // namespace

void TallOrderCabinet::build_body() {
	Kit kit = Kit::cached("tall_order/cabinet", 81);
	build_foot(kit);
	build_columns(kit);
	build_well(kit);
	build_head(kit);
	kit.commit(*this);
	// Needs the filled kit, so it follows the four builders.
	Surface::set_occluders(GROUP, kit.occluders);
	Surface::surround(*this, GROUP);
}
