/*
 * Builds six homes of an industrial quarter on a Plot, in brick, iron and tin. Each function lays
 * its ground, stacks walls and roofs from fixed heights, and then adds yard or roof fittings. The
 * washing helper hangs a line between two points, on the ground for the brick cottage and on the
 * roof for the tenement. Homes::works returns the functions in three pairs, the last two being the
 * tallest.
 */
#include "homes.h"

// Beside the works: brick, washing lines, and roofs that know soot.
namespace {

using namespace Hue;
using P = Plot;

const Color SOOT(0.44, 0.42, 0.46), RUST(0.72, 0.4, 0.26);
const P::Windows SMALL{.apart = 0.2, .storey = 0.28, .wide = 0.5, .tall = 0.46, .lit = 0.95, .skin = Skin::bricks}, FLATS{.apart = 0.15, .storey = 0.235, .wide = 0.56, .tall = 0.55, .skin = Skin::bricks},
	LOFTS{.apart = 0.2, .storey = 0.28, .wide = 0.66, .tall = 0.6, .frame = IRON, .lit = 0.7, .skin = Skin::bricks, .glass = {0.3, 0.42, 0.5}};

void washing(P& p, const Vec3& from, const Vec3& to) {
	// Both ends are the feet of the posts. The line is tied 0.2 up and sags to 0.186 in the
	// middle, and it follows along if the feet stand on a roof.
	const Vec3 up(0, 0.2, 0);
	for (const Vec3& end : {from, to}) p.can(end, 0.008, 0.21, Stuff::paint(WOOD, 0.8));
	p.rod({from + up, (from + to) * 0.5f + up * 0.93f, to + up}, 0.003, Stuff::paint(CHALK, 0.8));
	// The cloths turn a quarter when the line runs mainly along z, as from (0.38, -0.36) to (0.38,
	// 0.16). A slight slant is ignored, and a perfect diagonal counts as z.
	const double turn = std::abs(to.x - from.x) > std::abs(to.z - from.z) ? 0 : PI / 2;
	int i = 0;
	for (const Color& color : {CHALK, RED, SKY, YELLOW}) {
		// The four cloths hang at 0.18, 0.39, 0.6 and 0.81 of the way, clear of both posts.
		const Vec3 at = glm::mix(from, to, 0.18f + 0.21f * float(i));
		// Odd cloths are 0.02 shorter and start 0.02 higher, so each top stays at 0.185, close to
		// the line.
		p.box(at + Vec3(0, 0.11 + 0.02 * (i % 2), 0), {0.055, 0.075 - 0.02 * (i % 2), 0.006}, Stuff::paint(color, 0.9), {}, 0.002, turn), ++i;
	}
}

void brick_cottage(P& p) {
	p.ground(Skin::earth);
	p.patch({0.1, 0, 0.36}, 0.8, 0.12, Skin::paving);
	p.house({-0.04, 0, -0.08}, {0.62, 0.3, 0.42}, BRICK, SMALL);
	p.gable({-0.04, 0.3, -0.08}, {0.62, 0.2, 0.42}, P::ALONG_X, SOOT, BRICK, 0.03);
	for (double x : {-0.28, 0.2}) p.chimney({x, 0.36, -0.08}, 0.24, BRICK.darkened(0.15));
	p.door(P::LEFT, {-0.04, 0, 0.135}, GREEN);
	washing(p, {0.38, 0, -0.36}, {0.38, 0, 0.16}), p.barrel({-0.4, 0, 0.2}, TEAL), p.crate({-0.36, 0, 0.36}, 0.07, 0.3);
	p.bush({0.42, 0, 0.42}, 0.05);
}
void railway_cottage(P& p) {
	p.ground(Skin::earth);
	p.house({-0.14, 0, -0.06}, {0.4, 0.34, 0.58}, {0.9, 0.62, 0.4}, SMALL);
	p.gable({-0.14, 0.34, -0.06}, {0.4, 0.2, 0.58}, P::ALONG_Z, SOOT, {0.9, 0.62, 0.4}, 0.03);
	// A tin shed beside the house: its roof juts out 0.025 on each side, and its door is a thin
	// box set half into the front face at z = -0.02.
	p.box({0.24, 0, -0.18}, {0.32, 0.2, 0.32}, Stuff::paint({0.5, 0.66, 0.66}, 0.5), Skin::tin);
	p.box({0.24, 0.2, -0.18}, {0.37, 0.018, 0.37}, Stuff::paint(RUST, 0.7), Skin::tin);
	p.box({0.24, 0.01, -0.02}, {0.2, 0.15, 0.015}, Stuff::paint(TEAL, 0.6), Skin::boards);
	p.chimney({-0.14, 0.46, -0.2}, 0.2, BRICK), p.door(P::LEFT, {-0.06, 0, 0.235}, BLUE), p.window(P::RIGHT, {0.065, 0.1, 0.12}, 0.1, 0.12);
	p.car({0.25, 0, 0.18}, ORANGE, 0.2, true), p.barrel({0.42, 0, -0.04}, RED), p.barrel({0.42, 0, 0.05}, SLATE);
	p.fence({-0.46, 0, 0.46}, {0.46, 0, 0.46}, WOOD, 0.09), p.bush({-0.4, 0, 0.34}, 0.05), p.lamp({0.44, 0, 0.38}, 0.26);
}
void tenement(P& p) {
	p.ground(Skin::paving);
	p.house({-0.04, 0, -0.08}, {0.74, 0.76, 0.64}, BRICK, FLATS);
	p.parapet({-0.04, 0.76, -0.08}, {0.76, 0.06, 0.66}, STONE, SOOT);
	// Iron stairs down the front.
	for (int i = 1; i < 4; ++i) {
		// The landings come at 0.22, 0.46 and 0.7, just below each storey line.
		const double y = 0.24 * i - 0.02;
		p.balcony(P::LEFT, {-0.04, y, 0.24}, 0.34, IRON, 0.09);
		// Each flight drops 0.24 to the landing below and changes direction by parity: i = 2 goes
		// from x = -0.17 down to 0.09, i = 3 from 0.09 down to -0.17. The first landing has none
		// beneath it, so no flight starts there.
		if (i > 1) p.rod({{-0.17 + 0.26 * (i % 2), y, 0.3}, {0.09 - 0.26 * (i % 2), y - 0.24, 0.3}}, 0.012, Stuff::paint(IRON, 0.5));
	}
	p.door(P::LEFT, {0.2, 0, 0.24}, GREEN, 0.2), p.tank({0.14, 0.78, -0.2}, 0.09, 0.08, WOOD);
	p.chimney({-0.3, 0.76, -0.28}, 0.16, BRICK.darkened(0.1));
	washing(p, {-0.32, 0.77, 0.02}, {0.14, 0.77, 0.08}), p.lamp({0.42, 0, 0.42}, 0.26), p.barrel({-0.4, 0, 0.36}, SLATE);
	p.barrel({-0.32, 0, 0.4}, SLATE), p.tree({0.43, 0, 0.02}, 0.3);
}
// One family a slice, all with a chimney.
void terrace(P& p) {
	p.ground(Skin::paving);
	for (int i = 0; i < 3; ++i) {
		// The spacing equals the depth of a house, 0.3, so the slices touch without overlapping.
		const double z = -0.32 + 0.3 * i;
		const Color color = i == 1 ? Color(0.9, 0.62, 0.4) : i ? BRICK : Color(0.66, 0.34, 0.28);
		p.house({-0.08, 0, z}, {0.66, 0.66, 0.3}, color, {.apart = 0.15, .storey = 0.22, .wide = 0.6, .tall = 0.55, .skin = Skin::bricks});
		p.gable({-0.08, 0.66, z}, {0.66, 0.17, 0.3}, P::ALONG_X, SOOT, color, 0.01), p.chimney({-0.2, 0.74, z}, 0.18, BRICK.darkened(0.2));
		// The doors face +x, where the wall is at -0.08 + 0.33 = 0.25, and the car is turned to
		// park along that side.
		p.door(P::RIGHT, {0.255, 0, z + 0.04}, i == 1 ? YELLOW : i ? BLUE : RED, 0.18), p.steps(P::RIGHT, {0.26, 0, z + 0.04}, 0.12, 2);
	}
	p.lamp({0.42, 0, 0.44}, 0.26), p.car({0.41, 0, -0.1}, MINT, PI / 2), p.bush({-0.36, 0, 0.46}, 0.035);
}
// A store house that somebody moved into.
void loft(P& p) {
	p.ground(Skin::tarmac);
	p.house({-0.03, 0, -0.04}, {0.8, 1.12, 0.72}, BRICK, LOFTS);
	// Bands lie at the first and third storey lines, 0.28 and 0.84, and the top one ends at 1.125
	// to cover the wall's edge at 1.12.
	for (double y : {0.28, 0.84, 1.1}) p.box({-0.03, y, -0.04}, {0.83, 0.025, 0.75}, Stuff::paint(STONE, 0.7));
	p.parapet({-0.03, 1.12, -0.04}, {0.8, 0.05, 0.72}, BRICK, SOOT);
	// The glass storeys start on the roof at 1.13 and are 2 x 0.21 high, so the orange slab
	// follows at 1.55.
	p.house({-0.12, 1.13, -0.1}, {0.46, 0.42, 0.44}, IRON.lightened(0.1), {.apart = 0.15, .storey = 0.21, .wide = 0.86, .tall = 0.78, .frame = IRON, .lit = 0.85, .glass = {0.36, 0.52, 0.62}});
	p.box({-0.12, 1.55, -0.1}, {0.52, 0.025, 0.5}, Stuff::paint(ORANGE, 0.5));
	p.tank({0.26, 1.13, -0.22}, 0.1, 0.16, RUST), p.tree({0.2, 1.13, 0.18}, 0.2), p.tree({-0.3, 1.13, 0.22}, 0.16), p.bush({0.02, 1.13, 0.24}, 0.04);
	for (int i = 1; i < 4; ++i) p.balcony(P::RIGHT, {0.37, 0.28 * i, -0.04}, 0.36, IRON, 0.07);
	p.door(P::LEFT, {-0.03, 0, 0.32}, YELLOW, 0.21), p.awning(P::LEFT, {-0.03, 0.26, 0.32}, 0.24, ORANGE, 0.09);
	p.car({0.2, 0, 0.42}, RED, 0), p.barrel({-0.4, 0, 0.42}, TEAL), p.lamp({0.46, 0, 0.44}, 0.26);
}
// Two chimneys of an old mill hold up the new flats.
void mill_tower(P& p) {
	p.ground(Skin::tarmac);
	p.house({-0.02, 0, -0.04}, {0.82, 0.5, 0.74}, BRICK, {.apart = 0.2, .storey = 0.25, .wide = 0.66, .tall = 0.64, .frame = STONE, .skin = Skin::bricks});
	// Three ridges side by side, each 0.247 deep, together span the mill's depth of 0.74.
	for (int i = 0; i < 3; ++i) p.gable({-0.02, 0.5, -0.29 + 0.247 * i}, {0.82, 0.12, 0.247}, P::ALONG_X, SOOT, BRICK, 0);
	p.house({-0.06, 0.5, -0.1}, {0.52, 1.08, 0.48}, {0.34, 0.48, 0.52}, {.apart = 0.13, .storey = 0.215, .wide = 0.8, .tall = 0.66, .frame = {0.9, 0.86, 0.78}, .lit = 0.66, .glass = {0.26, 0.42, 0.52}});
	p.parapet({-0.06, 1.58, -0.1}, {0.54, 0.05, 0.5}, ORANGE, SOOT);
	// The chimneys rise from the ground through the mill's roof. The stone ring starts at 1.48,
	// below the brick's end at 1.5, and is wider than it, so it caps the rim.
	for (const Vec3& at : {Vec3(0.28, 0, -0.3), Vec3(-0.34, 0, 0.16)})
		p.cone(at, 0.075, 0.052, 1.5, Stuff::paint(BRICK.lightened(0.05), 0.85), Skin::bricks), p.can(at + Vec3(0, 1.48, 0), 0.064, 0.045, Stuff::paint(STONE, 0.7));
	p.unit({0.04, 1.59, -0.16}, 0.12), p.tree({-0.18, 1.59, 0.0}, 0.16);
	p.rod({{-0.2, 1.59, -0.24}, {-0.2, 1.86, -0.24}}, 0.007, Stuff::paint(RED, 0.5));
	p.door(P::LEFT, {-0.02, 0, 0.33}, YELLOW, 0.2), p.car({0.26, 0, 0.42}, SKY, 0, true), p.lamp({-0.42, 0, 0.42}, 0.26);
	p.crate({-0.2, 0, 0.42}, 0.07, 0.2);
}

}  // namespace

Levels Homes::works() { return {{{brick_cottage, railway_cottage}, {tenement, terrace}, {loft, mill_tower}}}; }
