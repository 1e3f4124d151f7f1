/*
 * Builds eight homes, each by a function that furnishes a whole plot: the ground first, then
 * paths, walls, roofs, doors and plants. Homes::park() at the end sorts them into levels. The
 * functions share only the colours and window patterns at the top and keep nothing between calls.
 * Positions stay within half a unit of the middle, and heights count from the ground, not from the
 * part below. So whoever changes the height of a wall must also move the roof, trim and plants
 * that stand on it.
 */
#include "homes.h"

// Beside a park: sugared almonds with gardens that somebody wins prizes for.
namespace {

using namespace Hue;
using P = Plot;

const Color ROSE(0.96, 0.6, 0.6), PLUM(0.56, 0.36, 0.6), COPPER(0.38, 0.68, 0.6);
const std::vector<Color> BLOOMS = {RED, PINK, YELLOW, WHITE, LILAC};
// Fields left out keep their defaults, as `lit` does in FLATS. The storey of 0.235 returns in
// several homes below, where wall heights and balconies are multiples of it.
const P::Windows SMALL{.apart = 0.2, .storey = 0.28, .wide = 0.48, .tall = 0.5, .frame = CHALK, .lit = 0.95}, FLATS{.apart = 0.15, .storey = 0.235, .wide = 0.54, .tall = 0.6, .frame = CHALK};

// Parts are stacked by their sums: the tower ends at 0.42, where the cone begins, and the cone's
// 0.27 brings the ball to 0.69. The front wall lies at -0.1 + 0.44 / 2 = 0.12, so the door at
// 0.125 stands just before it.
void turret_cottage(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.02, 0, 0.36}, 0.1, 0.28, Skin::gravel);
	p.house({-0.06, 0, -0.1}, {0.5, 0.3, 0.44}, ROSE, SMALL);
	p.gable({-0.06, 0.3, -0.1}, {0.5, 0.26, 0.44}, P::ALONG_X, PLUM, ROSE, 0.05);
	p.tower({0.2, 0, 0.08}, 0.125, 0.42, ROSE, {.apart = 0.15, .storey = 0.42, .wide = 0.5, .tall = 0.42, .frame = CHALK, .lit = 1});
	p.cone({0.2, 0.42, 0.08}, 0.165, 0.004, 0.27, Stuff::paint(PLUM, 0.6)), p.ball({0.2, 0.69, 0.08}, 0.018, Stuff::metal_of(GOLD, 0.3));
	p.door(P::LEFT, {-0.02, 0, 0.125}, COPPER);
	for (double x : {-0.28, 0.26}) p.flowers({x, 0, 0.36}, 0.34, 0.16, 26, BLOOMS);
	// The two front hedges stop at -0.08 and 0.12, which leaves the gravel path around 0.02 open.
	p.hedge({-0.47, 0, 0.47}, {-0.08, 0, 0.47}, 0.05), p.hedge({0.12, 0, 0.47}, {0.47, 0, 0.47}, 0.05), p.tree({0.38, 0, -0.32}, 0.42, P::BLOSSOM);
	p.tree({-0.4, 0, 0.06}, 0.34, P::TALL);
}
void thatched_cottage(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.24, 0, 0.34}, 0.1, 0.3, Skin::gravel);
	p.house({-0.04, 0, -0.08}, {0.6, 0.26, 0.44}, CHALK, SMALL);
	// Thatch comes down like a hat.
	p.put(Form::make({-0.42, -0.1, -0.34}, {0.42, 0.36, 0.34}, [](const Vec3& q) {
		// A rod of radius 0.19 makes the ridge and a flat box the skirt; joining them over 0.16
		// melts the two into one slope. The ridge reaches 0.12 + 0.19 = 0.31, within the 0.36
		// given to Form::make as the upper corner, so leave room there when raising it.
		const float ridge = Distance::rod({q.x, q.y, q.z}, {-0.2f, 0.12f, 0}, {0.2f, 0.12f, 0}, 0.19f), skirt = Distance::box(q, {0.37f, 0.05f, 0.29f}, 0.05f);
		return Distance::join(ridge, skirt, 0.16f);
	}, 0.8f), Stuff::paint({0.9, 0.72, 0.42}, 0.95), Transform::at({-0.04, 0.28, -0.08}), [](Stuff& stuff, const Vec3& q) {
		// The first factor runs from 0.74 to 1.06 and draws a straw about every 0.037 along x; the
		// inner sine makes the straws waver with height.
		stuff.color = stuff.color * (0.9 + 0.16 * std::sin(q.x * 170 + std::sin(q.y * 40))) * (q.y > 0.27f ? 0.74 : 1);
	});
	// The thatch tops out at 0.28 + 0.31 = 0.59, so a chimney that starts at 0.5 has its foot
	// hidden in it.
	p.chimney({-0.22, 0.5, -0.08}, 0.18), p.door(P::LEFT, {0.12, 0, 0.145}, PLUM, 0.18);
	for (int row = 0; row < 3; ++row)
		for (int i = 0; i < 6; ++i) p.bush({-0.4 + 0.09 * i, 0, 0.26 + 0.08 * row}, 0.034, row % 2 ? LILAC.darkened(0.1) : Color(0.66, 0.5, 0.86));
	p.flowers({0.4, 0, 0.34}, 0.12, 0.24, 12, BLOOMS), p.tree({0.4, 0, -0.28}, 0.44, P::BLOSSOM);
}
// Three sisters who never agreed on a colour.
void painted_ladies(P& p) {
	p.ground(Skin::lawn);
	p.patch({0, 0, 0.42}, 1.0, 0.14, Skin::paving);
	int i = 0;
	for (const Color& color : {ROSE, MINT.lightened(0.2), LILAC.lightened(0.15)}) {
		// The houses stand at -0.3, -0.01 and 0.28. Each is 0.28 wide, so a gap of 0.01 keeps
		// their walls apart.
		const double x = -0.3 + 0.29 * i;
		p.house({x, 0, -0.1}, {0.28, 0.66, 0.62}, color, FLATS);
		p.gable({x, 0.66, -0.1}, {0.28, 0.26, 0.62}, P::ALONG_Z, i == 1 ? PLUM : COPPER.darkened(0.2), color, 0.025);
		// The bay reaches from 0.195 to 0.265 in depth while the front wall is at 0.21, so it is
		// sunk a little into the house and leaves no gap behind it.
		p.house({x - 0.045, 0, 0.23}, {0.15, 0.5, 0.07}, color.lightened(0.3), {.apart = 0.15, .storey = 0.25, .wide = 0.7, .tall = 0.62, .frame = CHALK});
		p.hip({x - 0.045, 0.5, 0.23}, {0.15, 0.05, 0.08}, i == 1 ? PLUM : COPPER.darkened(0.2), 0.015);
		p.window(P::LEFT, {x, 0.72, 0.215}, 0.06, 0.09, CHALK), p.door(P::LEFT, {x + 0.085, 0, 0.215}, PLUM.darkened(0.1 * i), 0.17);
		p.steps(P::LEFT, {x + 0.085, 0, 0.22}, 0.08, 2, CHALK);
		// `i` moves on last, as the place, the roof's colour and the door's shade all depend on
		// it.
		p.flowers({x - 0.04, 0, 0.32}, 0.16, 0.05, 9, BLOOMS), ++i;
	}
	p.tree({0.43, 0, 0.1}, 0.36, P::BLOSSOM), p.lamp({0.45, 0, 0.4}, 0.27), p.tree({0.43, 0, -0.34}, 0.4, P::TALL);
}
// A glass house of oranges beside it.
void orangery(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.26, 0, 0.4}, 0.46, 0.16, Skin::gravel);
	p.house({-0.12, 0, -0.1}, {0.58, 0.64, 0.58}, {1, 0.9, 0.68}, FLATS), p.hip({-0.12, 0.64, -0.1}, {0.58, 0.24, 0.58}, COPPER, 0.04, 0.42);
	// The dome starts at 0.94, just under the box's top at 0.86 + 0.09 = 0.95, so no slit shows
	// between them.
	p.box({-0.12, 0.86, -0.1}, {0.26, 0.09, 0.26}, Stuff::paint(CHALK, 0.6)), p.dome({-0.12, 0.94, -0.1}, 0.13, 0.13, Stuff::paint(COPPER, 0.5));
	p.ball({-0.12, 1.08, -0.1}, 0.016, Stuff::metal_of(GOLD, 0.3));
	// One storey as high as the walls, with panes filling 0.84 by 0.9 of their share, leaves
	// hardly any wall, and so the wing looks like glass. Its own `glass` and `light` colour it
	// green and orange.
	p.house({0.3, 0, -0.12}, {0.26, 0.26, 0.5}, CHALK, {.apart = 0.075, .storey = 0.26, .wide = 0.84, .tall = 0.9, .frame = CHALK, .lit = 0.9, .glass = {0.44, 0.66, 0.5}, .light = {1, 0.62, 0.22}});
	p.gable({0.3, 0.26, -0.12}, {0.26, 0.12, 0.5}, P::ALONG_Z, {0.66, 0.86, 0.82}, CHALK, 0.015);
	p.columns(P::LEFT, {-0.12, 0, 0.29}, 0.28, 0.26, 4), p.box({-0.12, 0.26, 0.25}, {0.36, 0.03, 0.14}, Stuff::paint(CHALK, 0.6));
	p.door(P::LEFT, {-0.12, 0, 0.195}, PLUM, 0.19);
	for (double x : {-0.4, 0.1}) {
		p.can({x, 0, 0.34}, 0.03, 0.05, Stuff::paint(TERRACOTTA, 0.8)), p.ball({x, 0.12, 0.34}, 0.05, Stuff::felt({0.24, 0.5, 0.2}));
		p.ball({x, 0.2, 0.34}, 0.032, Stuff::felt({0.24, 0.5, 0.2}));
	}
	p.flowers({-0.15, 0, 0.43}, 0.5, 0.06, 16, BLOOMS), p.tree({0.42, 0, 0.3}, 0.3, P::BLOSSOM);
}
void green_dome(P& p) {
	p.ground(Skin::lawn);
	p.patch({0, 0, 0.4}, 0.3, 0.2, Skin::gravel);
	const P::Windows tall{.apart = 0.13, .storey = 0.235, .wide = 0.56, .tall = 0.66, .frame = CHALK};
	p.house({0, 0, -0.02}, {0.76, 0.48, 0.72}, SAND, tall), p.parapet({0, 0.48, -0.02}, {0.78, 0.05, 0.74}, CHALK, GREEN);
	p.house({0, 0.48, -0.06}, {0.56, 0.94, 0.54}, ROSE, tall), p.parapet({0, 1.42, -0.06}, {0.58, 0.05, 0.56}, CHALK, GREEN);
	// Taking off 0.235 puts the balconies at 0.715 and 0.945, about one and two storeys above the
	// upper block's foot at 0.48. They touch its faces, at -0.06 + 0.27 = 0.21 in front and 0.28
	// at the side.
	for (double y : {0.95, 1.18}) p.balcony(P::LEFT, {0, y - 0.235, 0.21}, 0.3, COPPER), p.balcony(P::RIGHT, {0.28, y - 0.235, -0.06}, 0.3, COPPER);
	p.tower({0, 1.42, -0.06}, 0.2, 0.18, CHALK, {.apart = 0.12, .storey = 0.18, .wide = 0.5, .tall = 0.62, .frame = CHALK, .lit = 1});
	// The sine passes 0.8 once in each of its twelve waves around the dome, which gives twelve
	// darker ribs of about 6 degrees each.
	p.dome({0, 1.6, -0.06}, 0.225, 0.24, Stuff::paint(COPPER, 0.4), [](Stuff& stuff, const Vec3& q) { if (std::sin(std::atan2(q.z, q.x) * 12) > 0.8f) stuff.color = stuff.color * 0.75; });
	p.cone({0, 1.83, -0.06}, 0.02, 0.002, 0.12, Stuff::metal_of(GOLD, 0.25));
	// These trees stand on the roof of the lower block, outside the walls of the upper one.
	for (const Vec3& at : {Vec3(-0.3, 0.49, 0.28), Vec3(0.32, 0.49, 0.28), Vec3(0.33, 0.49, -0.3)}) p.tree(at, 0.19, P::BLOSSOM);
	p.door(P::LEFT, {0, 0, 0.34}, PLUM, 0.21), p.flowers({-0.3, 0, 0.42}, 0.26, 0.08, 14, BLOOMS), p.flowers({0.3, 0, 0.42}, 0.26, 0.08, 14, BLOOMS);
	p.lamp({0.13, 0, 0.45}, 0.24);
}
// Gardens that climb to the sky.
void hanging_gardens(P& p) {
	p.ground(Skin::lawn);
	const P::Windows airy{.apart = 0.14, .storey = 0.235, .wide = 0.7, .tall = 0.62, .frame = CHALK};
	double wide = 0.86, y = 0;
	for (int step = 0; step < 4; ++step) {
		// The widths are 0.86, 0.69, 0.52 and 0.35. The shift pushes each block back, so from one
		// step to the next the two front edges retreat by 0.146, room for a terrace, but the back
		// edges by only 0.024.
		const double high = 0.235 * (step == 0 ? 1 : 2), shift = (0.86 - wide) * -0.36;
		// `y` rises only after the walls are placed, so from here on it is the height of this
		// block's roof, on which parapet and plants stand.
		p.house({shift, y, shift}, {wide, high, wide}, step % 2 ? LILAC : ROSE.lightened(0.25), airy), y += high;
		p.parapet({shift, y, shift}, {wide + 0.02, 0.035, wide + 0.02}, CHALK, GREEN);
		const double rim = shift + wide / 2 - 0.06;
		for (int i = 0; i < 7 - step; ++i) {
			const double along = shift - wide / 2 + wide * (i + 0.5) / (7 - step);
			p.bush({along, y, rim}, 0.045, i % 3 == 1 ? PINK : Color(0.3, 0.56, 0.22));
			p.bush({rim, y, along}, 0.045, i % 3 == 2 ? LILAC : Color(0.3, 0.56, 0.22));
		}
		if (step < 3) p.tree({shift - wide * 0.3, y, rim}, 0.2, P::BLOSSOM), p.tree({rim, y, shift - wide * 0.3}, 0.22);
		wide -= 0.17;
	}
	// After the loop `y` is the top roof, 0.235 + 3 * 0.47 = 1.645, and this tree stands there in
	// place of the two that the lower terraces get.
	p.tree({-0.2, y, -0.2}, 0.34, P::BLOSSOM), p.door(P::LEFT, {0, 0, 0.43}, PLUM, 0.19), p.bulb({0, 0.22, 0.47}, 0.015);
	p.lamp({0.47, 0, 0.47}, 0.24);
}

// A stair of gardens winds around it.
void spiral(P& p) {
	p.ground(Skin::lawn);
	const P::Windows tall{.apart = 0.12, .storey = 0.24, .wide = 0.56, .tall = 0.66, .frame = CHALK};
	p.can({0, 0, 0}, 0.44, 0.03, Stuff::paint(CHALK, 0.7)), p.tower({0, 0, 0}, 0.29, 1.44, {0.56, 0.76, 0.84}, tall);
	for (int i = 0; i < 30; ++i) {
		// Two and a half turns over 30 steps make 30 degrees a step, and each rises by 0.039. The
		// slabs are 0.045 thick and 0.2 long against an arc of 0.178, so they overlap and the
		// stair has no holes.
		const double turn = 0.5 + TAU * 2.5 * i / 30, y = 0.2 + 1.16 * i / 30;
		const Vec3 at(0.34 * std::cos(turn), y, 0.34 * std::sin(turn));
		// Turning by -turn points the slab's short side outward. It spans 0.27 to 0.41 from the
		// axis, so its inner end sits in the tower, whose radius is 0.29.
		p.on(Transform(turned(Vec3(0, -turn, 0)), at), {0, 0, 0}, {0.14, 0.045, 0.2}, Stuff::paint(CHALK, 0.6), 0.012);
		if (i % 4 == 1) p.tree(at + Vec3(0, 0.02, 0), 0.17, i % 8 == 1 ? P::BLOSSOM : P::ROUND);
		else p.bush(at + Vec3(0, 0.02, 0), 0.036, i % 4 == 3 ? PINK : Color(0.3, 0.56, 0.22));
	}
	// The lawn ends at 1.487, a little above the slab's 1.48, or it would be hidden; being
	// narrower, it leaves a pale rim.
	p.can({0, 1.44, 0}, 0.33, 0.04, Stuff::paint(CHALK, 0.6)), p.can({0, 1.475, 0}, 0.3, 0.012, Stuff::paint(WHITE), Skin::lawn);
	p.tower({0, 1.48, 0}, 0.12, 0.16, CHALK, tall), p.cone({0, 1.64, 0}, 0.17, 0.004, 0.24, Stuff::paint(PLUM, 0.5));
	p.ball({0, 1.89, 0}, 0.02, Stuff::metal_of(GOLD, 0.3));
	for (int i = 0; i < 6; ++i) p.bush({0.23 * std::cos(TAU * i / 6), 1.48, 0.23 * std::sin(TAU * i / 6)}, 0.045, i % 2 ? PINK : Color(0.3, 0.56, 0.22));
	p.door(P::LEFT, {0, 0.03, 0.292}, PLUM, 0.19), p.lamp({0.4, 0, 0.4}, 0.26), p.flowers({-0.4, 0, 0.36}, 0.12, 0.2, 12, BLOOMS);
	p.tree({0.43, 0, -0.4}, 0.34, P::TALL);
}
// Two sisters, and the bridge on which they meet for tea.
void bridge_towers(P& p) {
	p.ground(Skin::lawn);
	p.patch({0, 0, 0.38}, 0.9, 0.2, Skin::gravel);
	const P::Windows tall{.apart = 0.13, .storey = 0.235, .wide = 0.54, .tall = 0.62, .frame = CHALK};
	for (const auto& [x, high, wall, roof] : {std::tuple{-0.26, 1.46, Color(0.99, 0.74, 0.44), PLUM}, {0.24, 1.2, Color(0.96, 0.6, 0.6), COPPER}}) {
		p.house({x, 0, -0.08}, {0.36, high, 0.56}, wall, tall), p.box({x, high, -0.08}, {0.4, 0.03, 0.6}, Stuff::paint(CHALK, 0.6));
		p.hip({x, high + 0.03, -0.08}, {0.36, 0.3, 0.56}, roof, 0.03), p.ball({x, high + 0.34, -0.08}, 0.018, Stuff::metal_of(GOLD, 0.3));
		// Every second storey gets a balcony, and none comes within 0.3 of the roof: both towers
		// end up with two, at 0.235 and 0.705.
		for (double y = 0.235; y < high - 0.3; y += 0.47) {
			p.balcony(P::LEFT, {x, y, 0.2}, 0.22, roof, 0.06), p.bush({x - 0.05, y + 0.02, 0.24}, 0.025, PINK);
			p.bush({x + 0.05, y + 0.02, 0.24}, 0.025);
		}
	}
	// The towers leave a gap from -0.08 to 0.06. The bridge is 0.16 wide around -0.01, so it
	// enters each wall by 0.01; moving or narrowing a tower would open a slit.
	p.house({-0.01, 0.78, -0.02}, {0.16, 0.2, 0.26}, CHALK, {.apart = 0.065, .storey = 0.2, .wide = 0.7, .tall = 0.7, .frame = CHALK, .lit = 1, .glass = {0.5, 0.7, 0.74}});
	p.gable({-0.01, 0.98, -0.02}, {0.16, 0.09, 0.26}, P::ALONG_X, COPPER, CHALK, 0.01);
	p.box({-0.01, 0.75, -0.02}, {0.16, 0.03, 0.3}, Stuff::paint(CHALK, 0.6));
	for (double x : {-0.26, 0.24}) p.door(P::LEFT, {x, 0, 0.205}, TEAL, 0.19), p.flowers({x, 0, 0.46}, 0.3, 0.04, 10, BLOOMS);
	p.tree({-0.01, 0, 0.2}, 0.38, P::BLOSSOM), p.lamp({0.0, 0, 0.44}, 0.26), p.tree({0.45, 0, 0.36}, 0.28, P::TALL);
	p.tree({-0.44, 0, 0.36}, 0.26, P::BLOSSOM);
}

}  // namespace

// Three levels, with two, two and four homes to choose from. The functions are local to this file,
// so a new home is seen only once it is listed here.
Levels Homes::park() { return {{{turret_cottage, thatched_cottage}, {painted_ladies, orangery}, {green_dome, hanging_gardens, spiral, bridge_towers}}}; }
