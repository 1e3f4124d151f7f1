/*
 * Builds three small parks and two burnt ruins on one-unit plots. The parks are plain functions
 * with fixed layouts, apart from whatever the Plot varies itself; the ruins come from one function
 * that returns a builder, with a flag to choose the arrangement and the plot's random source to
 * scatter the debris. The list at the end names all five for the caller to run later.
 */
#include "places.h"

#include "art/paint/noise.h"

namespace {

using namespace Hue;
using P = Plot;

const std::vector<Color> BLOOMS = {RED, PINK, YELLOW, WHITE, LILAC};

void pond(P& p) {
	p.ground(Skin::lawn);
	auto shape = [](float larger) {
		return Form::make({-0.34, -0.02, -0.26}, {0.34, 0.02, 0.26}, [=](const Vec3& q) {
			// An ellipse measured in units of its own half axes, with a sine that pushes the shore
			// in and out three times around. A larger value moves the whole shore outward.
			const float out = glm::length(Vec2(q.x / 0.28f, q.z / 0.2f)) - 1 - larger - 0.1f * std::sin(std::atan2(q.z, q.x) * 3);
			// Dividing by 0.2 makes the outline value grow up to about five times too fast; 0.16
			// brings it back under true distance.
			return std::max(out * 0.16f, std::abs(q.y) - 0.006f);
		}, 0.8f, 0);
	};
	// The sand is the same outline, 0.12 larger, so it shows as a beach around the water, which
	// lies 0.004 higher.
	p.put(shape(0.12f), Stuff::paint(SAND, 0.9), Transform::at({0.08, 0.0, 0.06}));
	p.put(shape(0), Stuff::paint(WHITE), Transform::at({0.08, 0.004, 0.06}), Skin::water);
	for (const Vec3& at : {Vec3(0.0, 0.02, 0.02), Vec3(0.2, 0.02, 0.12)}) {
		p.egg(at, {0.035, 0.022, 0.022}, Stuff::paint(CHALK, 0.7)), p.ball(at + Vec3(0.03, 0.035, 0), 0.015, Stuff::paint(CHALK, 0.7));
		p.ball(at + Vec3(0.047, 0.033, 0), 0.007, Stuff::paint(ORANGE, 0.5));
	}
	for (int i = 0; i < 5; ++i) p.can({0.1 + 0.05 * (i % 3), 0.01, -0.06 + 0.04 * (i / 2)}, 0.018, 0.004, Stuff::paint(GREEN.lightened(0.1), 0.6));
	p.tree({-0.32, 0, -0.26}, 0.52), p.tree({0.3, 0, -0.34}, 0.46), p.tree({-0.36, 0, 0.28}, 0.38, P::BLOSSOM), p.bench({-0.14, 0, 0.38}, PI);
	p.lamp({0.4, 0, 0.34}, 0.27), p.flowers({0.2, 0, 0.42}, 0.3, 0.05, 10, BLOOMS), p.bush({0.42, 0, -0.02}, 0.06);
}
void playground(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.04, 0, 0.06}, 0.68, 0.62, Skin::gravel);
	// A slide from a little house, a swing, and a see-saw.
	for (double x : {-0.24, -0.1})
		for (double z : {-0.2, -0.06}) p.can({x, 0, z}, 0.012, 0.24, Stuff::paint(BLUE, 0.4));
	p.box({-0.17, 0.22, -0.13}, {0.19, 0.02, 0.19}, Stuff::paint(YELLOW, 0.5)), p.hip({-0.17, 0.37, -0.13}, {0.18, 0.12, 0.18}, RED, 0.03);
	for (double x : {-0.25, -0.09})
		for (double z : {-0.21, -0.05}) p.can({x, 0.23, z}, 0.008, 0.15, Stuff::paint(BLUE, 0.4));
	p.rod({{-0.17, 0.24, -0.03}, {-0.17, 0.08, 0.2}, {-0.17, 0.03, 0.28}}, 0.035, Stuff::paint(ORANGE, 0.2));
	for (double z : {-0.22, 0.1}) p.rod({{0.12, 0, z}, {0.2, 0.27, z}, {0.28, 0, z}}, 0.011, Stuff::paint(RED, 0.4));
	p.rod({{0.2, 0.27, -0.22}, {0.2, 0.27, 0.1}}, 0.011, Stuff::paint(RED, 0.4));
	// The seats hang at x 0.24 and 0.17 while the bar is at 0.2, so one is caught swinging forward
	// and the other back.
	for (const auto& [z, x] : {std::pair{-0.13, 0.24}, {0.02, 0.17}}) {
		for (double side : {-0.03, 0.03}) p.rod({{0.2, 0.27, z + side}, {x, 0.07, z + side}}, 0.003, Stuff::paint(IRON, 0.5));
		p.box({x, 0.06, z}, {0.04, 0.01, 0.075}, Stuff::paint(YELLOW, 0.5));
	}
	// The plank's midpoint is (0.18, 0.07, 0.28), exactly the tip of the cone below. Moving one
	// end means moving the other or the cone.
	p.rod({{0.02, 0.1, 0.3}, {0.34, 0.04, 0.26}}, 0.014, Stuff::paint(GREEN, 0.4));
	p.cone({0.18, 0, 0.28}, 0.03, 0.01, 0.07, Stuff::paint(BLUE, 0.4));
	p.tree({-0.38, 0, -0.38}, 0.5), p.tree({0.4, 0, -0.36}, 0.42), p.tree({-0.4, 0, 0.3}, 0.34), p.bench({0.0, 0, 0.43}, PI);
	p.lamp({0.42, 0, 0.42}, 0.27);
}
void band_stand(P& p) {
	p.ground(Skin::lawn);
	p.can({0, -0.004, 0}, 0.4, 0.01, Stuff::paint(WHITE, 0.9), Skin::gravel), p.patch({0, 0, 0.4}, 0.1, 0.2, Skin::gravel);
	p.patch({0.4, 0, 0}, 0.2, 0.1, Skin::gravel);
	p.can({0, 0, 0}, 0.19, 0.07, Stuff::paint(STONE, 0.8));
	for (int i = 0; i < 8; ++i) p.can({0.16 * std::cos(TAU * (i + 0.5) / 8), 0.07, 0.16 * std::sin(TAU * (i + 0.5) / 8)}, 0.009, 0.2, Stuff::paint(CHALK, 0.5));
	p.cone({0, 0.27, 0}, 0.22, 0.02, 0.14, Stuff::paint(TEAL, 0.5), [](Stuff& stuff, const Vec3& q) { if (std::sin(std::atan2(q.z, q.x) * 8) > 0) stuff.color = CHALK; });
	p.ball({0, 0.42, 0}, 0.022, Stuff::metal_of(GOLD, 0.3)), p.bulb({0, 0.24, 0}, 0.024, WARM, 1.6);
	for (const Vec3& at : {Vec3(-0.3, 0, -0.3), Vec3(0.32, 0, -0.32), Vec3(-0.32, 0, 0.32), Vec3(0.32, 0, 0.32)}) {
		p.can(at, 0.1, 0.02, Stuff::paint({0.5, 0.36, 0.24}, 0.9));
		// Turning 2.4 radians a flower, near the golden angle, with a square root for the distance
		// spreads the flowers evenly over the bed. Beds at positive x start two colours later; the
		// 5 must match the length of BLOOMS.
		for (int i = 0; i < 14; ++i) p.ball(at + Vec3(0.075 * std::cos(i * 2.4) * std::sqrt(i / 14.0), 0.03, 0.075 * std::sin(i * 2.4) * std::sqrt(i / 14.0)), 0.018, Stuff::paint(BLOOMS[(i + int(at.x > 0) * 2) % 5], 0.6));
	}
	p.hedge({-0.46, 0, -0.46}, {0.46, 0, -0.46}, 0.08), p.hedge({-0.46, 0, -0.4}, {-0.46, 0, 0.46}, 0.08), p.tree({0.44, 0, -0.12}, 0.4, P::BLOSSOM);
	p.tree({-0.14, 0, 0.44}, 0.3, P::TALL), p.bench({0.16, 0, 0.4}, PI), p.lamp({0.45, 0, 0.45}, 0.26);
}

// Burnt beams over what is left of the walls.
std::function<void(P&)> rubble(bool second) {
	// The flag is captured by value because the builder is used after this call has returned.
	return [=](P& p) {
		const Color CHAR(0.2, 0.18, 0.18), ASH(0.5, 0.47, 0.45);
		// Clamping keeps the noise within 0 to 1, so the ground stays between the two ash shades.
		p.ground([=](Stuff& stuff, const Vec3& at) { stuff.color = lerp(ASH * 0.7, ASH, clamped(0.5 + Noise::clouds(at * 9.0f, 3) * 1.2, 0, 1)); });
		for (int i = 0; i < 5; ++i) {
			const double along = -0.3 + 0.13 * i, high = p.random.real(0.05, 0.24);
			// Five stretches of random height make one broken wall, along the back or, for the
			// second ruin, along the side. Each is 0.132 long at a spacing of 0.13, so neighbours
			// overlap slightly and leave no gaps.
			p.box(second ? Vec3(-0.32, 0, along) : Vec3(along, 0, -0.32), second ? Vec3(0.06, high, 0.132) : Vec3(0.132, high, 0.06), Stuff::paint(BRICK * 0.75, 0.9), Skin::bricks);
		}
		for (int i = 0; i < 26; ++i) {
			const double size = p.random.real(0.03, 0.08);
			// Every third block is ash and the others are brick.
			p.box({p.random.real(-0.34, 0.36), 0, p.random.real(-0.3, 0.36)}, {size * 1.5, size * 0.8, size}, Stuff::paint(i % 3 ? BRICK * 0.7 : ASH, 0.9), {}, 0.006, p.random.real(0, 3));
		}
		for (int i = 0; i < 7; ++i) {
			const Vec3 foot(p.random.real(-0.3, 0.3), 0.03, p.random.real(-0.26, 0.32));
			p.rod({foot, foot + Vec3(p.random.real(-0.26, 0.26), p.random.real(0.04, 0.26), p.random.real(-0.2, 0.2))}, 0.018, Stuff::paint(CHAR, 0.9));
		}
		p.box({second ? 0.24 : -0.1, 0, second ? -0.2 : 0.0}, {0.08, second ? 0.36 : 0.28, 0.08}, Stuff::paint(BRICK * 0.6, 0.9), Skin::bricks);  // the chimney stands
	};
}

}  // namespace

// Each call of rubble gives a separate builder. Only the ruins set the third value of a Site; the
// parks leave it at its default.
std::vector<Site> Places::parks() { return {{"park_a", pond}, {"park_b", playground}, {"park_c", band_stand}, {"rubble_a", rubble(false), false}, {"rubble_b", rubble(true), false}}; }
