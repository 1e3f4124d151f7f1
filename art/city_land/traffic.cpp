/*
 * Draws two boats, four cars that each come in two directions, three lots waiting for a building,
 * and a puff of smoke. Apart from the puff, each picture is a site: a name with a function that
 * fills a Plot when it is called. Those functions run after the code that made them has returned,
 * so they hold copies of colours, outlines and goods. The lots share one frame of kerbs, stakes,
 * flags and board, and differ only in colours, outline and the goods drawn last.
 */
#include "land.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"

using namespace Hue;
using P = Plot;

namespace {

// Headlights in front, red ones behind.
Site car(const std::string& name, const Color& color, bool van, bool away) {
	return {name + (away ? "_away" : ""), [=](P& p) {
		const double turn = away ? PI : 0;
		// The lamps are given in the car's own axes, nose toward +x. Half a turn carries a
		// headlight from x 0.1 to -0.1, so the lamps follow the body that p.car turns by the same
		// angle.
		const Basis frame = turned(Vec3(0, turn, 0));
		p.car({0, 0, 0}, color, turn, van);
		for (double side : {-0.034, 0.034}) {
			p.bulb(frame * Vec3(0.1, 0.045, side), 0.011, {1, 0.9, 0.6}, 0.25), p.bulb(frame * Vec3(-0.1, 0.048, side), 0.009, RED, 0.12);
		}
	}};
}
// Two streaks start wide behind the stern and meet at the bow. For a length of 0.16 they run from
// x -0.144, z 0.075 on either side to x 0.16, z 0.
void foam(P& p, double length) {
	for (double side : {-0.05, 0.05}) p.rod({{-length * 0.9, 0, side * 1.5}, {length * 0.3, 0, side * 1.1}, {length, 0, 0}}, 0.008, Stuff::paint(CHALK, 0.9));
}
void sail_boat(P& p) { foam(p, 0.16), p.boat({0, 0, 0}, RED, 0, true), p.bulb({0, 0.36, 0}, 0.012, WARM, 0.5); }
void steamer(P& p) {
	foam(p, 0.24);
	// The hull is what remains inside several limits at once, which is what max does with
	// distances. Behind the middle x is held at 0, so the stern keeps its full width; at q.x 0.12
	// x is 0.5 and the half width shrinks to three quarters. The deck rises by 0.02 toward the
	// bow.
	p.put(Form::make({-0.24, -0.01, -0.075}, {0.25, 0.09, 0.075}, [](const Vec3& q) {
		const float x = std::max(q.x / 0.24f, 0.0f), wide = 0.066f * (1 - x * x) * (1 + q.y * 2);
		return std::max({std::abs(q.z) - wide, std::abs(q.x) - 0.23f, q.y - 0.065f - x * 0.02f, -q.y});
	}, 0.7f, 0), Stuff::paint(TEAL, 0.4), {}, [](Stuff& stuff, const Vec3& q) { if (q.y > 0.05f) stuff.color = CHALK; });
	// The decks stack by their heights: 0.065 + 0.07 puts the red roof at 0.135, and its 0.012
	// puts the upper cabin and the funnel at 0.147.
	p.house({-0.04, 0.065, 0}, {0.24, 0.07, 0.085}, CREAM, {.apart = 0.05, .storey = 0.07, .wide = 0.6, .tall = 0.5, .lit = 1});
	p.box({-0.04, 0.135, 0}, {0.27, 0.012, 0.1}, Stuff::paint(RED, 0.4));
	p.house({0.03, 0.147, 0}, {0.08, 0.055, 0.07}, CREAM, {.apart = 0.04, .storey = 0.055, .wide = 0.7, .tall = 0.5, .lit = 1});
	p.can({-0.07, 0.147, 0}, 0.024, 0.11, Stuff::paint(RED, 0.4)), p.can({-0.07, 0.235, 0}, 0.026, 0.025, Stuff::paint(IRON, 0.5));
}

// Stakes, a line of flags, and what the first cart brought. A kerb and a board in the zone's colour tell from afar what is
// to be built.
Site lot(const char* name, const Color& color, const Color& kerb, const std::vector<Vec2>& picture, std::function<void(P&)> goods) {
	return {name, [=](P& p) {
		// The tint multiplies the colour that the earth skin leaves, so the skin has to run first.
		p.ground([color](Stuff& stuff, const Vec3& at) { Skin::earth(stuff, at), stuff.color = stuff.color * lerp(WHITE, color, 0.45); });
		for (int i = 0; i < 4; ++i) {
			const Basis side = turned(Vec3(0, i * PI / 2, 0));
			p.on({side, side * Vec3(0, 0, 0.445)}, {0, 0.012, 0}, {0.97, 0.03, 0.085}, Stuff::paint(kerb, 0.7));
		}
		const std::array<Vec3, 4> CORNERS = {Vec3(-0.42, 0, -0.42), Vec3(0.42, 0, -0.42), Vec3(0.42, 0, 0.42), Vec3(-0.42, 0, 0.42)};
		for (int i = 0; i < 4; ++i) {
			const Vec3 from = CORNERS[i] + Vec3(0, 0.11, 0), to = CORNERS[(i + 1) % 4] + Vec3(0, 0.11, 0);
			p.can(CORNERS[i], 0.013, 0.13, Stuff::paint(WOOD.lightened(0.2), 0.8));
			p.rod({from, (from + to) * 0.5f - Vec3(0, 0.025, 0), to}, 0.004, Stuff::paint(CHALK, 0.8));
			for (int k = 1; k < 7; ++k) {
				const float part = float(k) / 7;
				// Follows the sag of the line: nothing at the stakes, 0.025 at the middle. For k 1
				// part is 1/7 and the flag hangs about 0.007 lower.
				const Vec3 at = glm::mix(from, to, part) - Vec3(0, 0.05 * (1 - std::abs(2 * part - 1)) * 0.5, 0);
				// Odd sides run along z, so their flags need a quarter turn to lie in the line.
				p.put(P::plate({{-0.026, 0}, {0.026, 0}, {0, -0.055}}, 0.006), Stuff::paint(k % 2 ? color : CHALK, 0.7), {turned(Vec3(0, i % 2 ? PI / 2 : 0, 0)), at});
			}
		}
		constexpr double LARGE = 1.9;
		// The captured picture is constant and serves again at the next drawing, so a copy is
		// enlarged.
		std::vector<Vec2> drawn = picture;
		for (Vec2& point : drawn) point *= LARGE;
		const Transform sign(turned(Vec3(0, PI / 4, 0)), {-0.14, 0.3, -0.14});
		for (double x : {-0.15, 0.15}) p.on(sign, {x, -0.15, -0.01}, {0.02, 0.32, 0.02}, Stuff::paint(WOOD, 0.8));
		p.on(sign, {0, 0, 0}, {0.26 * LARGE, 0.17 * LARGE, 0.016}, Stuff::paint(kerb, 0.6));
		// The board's front is 0.008 from its middle; 0.01 brings the picture out of it.
		p.put(P::plate(drawn, 0.02), Stuff::paint(CHALK, 0.5), sign * Transform::at({0, 0, 0.01}));
		goods(p);
	}, false};
}

}  // namespace

std::vector<Site> Land::building_sites() {
	// The outlines are centred on zero and share the scale of the unenlarged board, so they must
	// stay within 0.13 to each side and 0.085 up and down.
	const std::vector<Vec2> house = {{-0.05, -0.055}, {0.05, -0.055}, {0.05, 0.01}, {0.07, 0.01}, {0, 0.065}, {-0.07, 0.01}, {-0.05, 0.01}};
	const std::vector<Vec2> basket = {{-0.045, -0.055}, {0.045, -0.055}, {0.065, 0.015}, {0.03, 0.015}, {0.03, 0.055}, {-0.03, 0.055}, {-0.03, 0.015}, {-0.065, 0.015}};
	const std::vector<Vec2> chimneys = {{-0.07, -0.055}, {0.07, -0.055}, {0.07, 0.02}, {0.035, -0.01}, {0.035, 0.02}, {0.0, -0.01}, {-0.025, -0.01}, {-0.03, 0.06}, {-0.055, 0.06}, {-0.06, -0.01}, {-0.07, -0.01}};
	return {
		lot("site_res", {0.5, 0.8, 0.34}, {0.3, 0.66, 0.2}, house, [](P& p) {
			// Column is i % 4 and row i / 4, in whole numbers: brick 7 ends the second row, at x
			// 0.325 and y 0.036.
			for (int i = 0; i < 12; ++i) p.box({0.1 + 0.075 * (i % 4), 0.036 * (i / 4), -0.12}, {0.07, 0.034, 0.1}, Stuff::paint(BRICK.lightened(0.06 * (i % 3)), 0.8));
			p.cone({-0.14, 0, 0.18}, 0.11, 0.01, 0.08, Stuff::paint(SAND, 0.95));
			p.rod({{-0.09, 0.03, 0.16}, {-0.02, 0.16, 0.1}}, 0.007, Stuff::paint(WOOD, 0.7));
		}),
		lot("site_com", {0.36, 0.66, 0.92}, {0.16, 0.46, 0.92}, basket, [](P& p) {
			for (int i = 0; i < 3; ++i) p.crate({0.1 + 0.1 * (i % 2), i == 2 ? 0.09 : 0, -0.1 + 0.03 * i}, 0.09, 0.1 * i);
			for (int i = 0; i < 4; ++i) p.box({-0.08, 0.02 * i, 0.2}, {0.34, 0.016, 0.06 + 0.01 * i}, Stuff::paint(WOOD.lightened(0.3 + 0.04 * i), 0.8));
		}),
		lot("site_ind", {0.94, 0.74, 0.24}, {0.98, 0.66, 0.1}, chimneys, [](P& p) {
			// The first three pipes lie on the ground; 3 and 4 go 0.06 higher and 0.035 along,
			// above the first two.
			for (int i = 0; i < 5; ++i) p.rod({{0.06 + (i > 2 ? 0.035 : 0.0), 0.035 + (i > 2 ? 0.06 : 0.0), -0.2 + 0.07 * (i % 3)}, {0.34, 0.035 + (i > 2 ? 0.06 : 0.0), -0.2 + 0.07 * (i % 3)}}, 0.034, Stuff::paint(SLATE.lightened(0.3), 0.4));
			p.barrel({-0.16, 0, 0.2}, ORANGE), p.barrel({-0.08, 0, 0.23}, TEAL);
			p.cone({0.14, 0, 0.22}, 0.09, 0.01, 0.07, Stuff::paint({0.6, 0.58, 0.56}, 0.95));
		}),
	};
}
std::vector<Site> Land::traffic() {
	std::vector<Site> all = {{"boat_a", sail_boat}, {"boat_b", steamer}};
	for (bool away : {false, true})
		for (const auto& [name, color, van] : {std::tuple{"car_a", RED, false}, {"car_b", YELLOW, true}, {"car_c", TEAL, false}, {"car_d", CHALK, true}}) all.push_back(car(name, color, van, away));
	return all;
}
// Its rim fades; the sun is on its right.
Painting Land::puff() {
	return {"city/sprites/puff.webp", [] {
		return Flat::drawn(Frame::FOOT * 2, Frame::FOOT * 2, [](const Vec2& at) {
			const Vec2 p = at / float(Frame::FOOT);
			// One noise shapes and shades the puff: where lumps is high, out grows, so the rim
			// fades sooner and the smoke is lighter.
			const float lumps = 0.5f * Noise::clouds(Vec3(p * 2.2f, 3), 3), out = glm::length(p) + lumps * 0.5f;
			const double light = clamped(0.82 + 0.16 * (p.x * 0.7 + p.y * 0.7) + 0.25 * lumps, 0, 1);
			return Color(light, light * 0.98, light * 0.95 + 0.03, smoothstep(0.95, 0.35, out) * 0.95);
		});
	}};
}
