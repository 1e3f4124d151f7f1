/*
 * Builds six waterside homes on a Plot, ground first and then walls, roof and fittings. Two
 * helpers are shared: deck lays both lawn and planks, so a home that calls it needs no ground call
 * of its own, and lifebuoy hangs a striped ring on a wall. The deck's planks are 0.03 thick, which
 * is why doors and barrels standing on them begin at that height. Homes::river returns the
 * functions in three pairs, the tallest last.
 */
#include "homes.h"

// By the water: white boards, blue roofs, decks and boats.
namespace {

using namespace Hue;
using P = Plot;

const P::Windows SMALL{.apart = 0.2, .storey = 0.28, .wide = 0.5, .tall = 0.46, .lit = 0.95, .skin = Skin::boards}, FLATS{.apart = 0.15, .storey = 0.235, .wide = 0.62, .tall = 0.55};

void lifebuoy(P& p, P::Side side, const Vec3& middle) {
	// The ring is shaped lying flat, so the right-hand transform first stands it up by a quarter
	// turn, and the wall's transform then carries it into place.
	const Transform place = P::wall(side, middle) * Transform(turned(Vec3(PI / 2, 0, 0)), {0, 0, 0});
	// Radius 0.033 and tube 0.012 reach 0.045 out and 0.012 up, inside the box of 0.05 and 0.015.
	// Four times the angle gives four pale bands, and cutting at 0.3 instead of 0 leaves them
	// narrower than the red.
	p.put(Form::make({-0.05, -0.015, -0.05}, {0.05, 0.015, 0.05}, [](const Vec3& q) { return Distance::ring(q, 0.033f, 0.012f); }, 1, 0), Stuff::paint(RED, 0.5), place,
		[](Stuff& stuff, const Vec3& q) { if (std::sin(std::atan2(q.z, q.x) * 4) > 0.3f) stuff.color = CHALK; });
}
// A deck on posts all over the tile, with a mooring cut into it.
void deck(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.06, 0, 0.28}, 0.86, 0.4, Skin::planks, 0.03);
	// The posts are 0.09 tall, so 0.06 shows above the planks, close to their front edge at z =
	// 0.48.
	for (double x : {-0.34, 0.02, 0.46}) p.can({x, 0, 0.47}, 0.018, 0.09, Stuff::paint(WOOD.darkened(0.3), 0.8));
}

void boat_house(P& p) {
	deck(p);
	p.house({-0.08, 0, -0.1}, {0.52, 0.3, 0.48}, CHALK, SMALL);
	p.gable({-0.08, 0.3, -0.1}, {0.52, 0.28, 0.48}, P::ALONG_Z, BLUE, CHALK, 0.05);
	// The ridge runs along z, so a gable end faces the front; 0.35 is above the 0.3 walls and puts
	// the window in that triangle.
	p.window(P::LEFT, {-0.08, 0.35, 0.145}, 0.1, 0.1);
	p.door(P::LEFT, {-0.08, 0.03, 0.145}, BLUE), lifebuoy(p, P::LEFT, {0.08, 0.17, 0.15});
	p.chimney({-0.22, 0.42, -0.2}, 0.2, STONE);
	p.boat({0.32, 0.05, 0.3}, RED, 0.5), p.barrel({-0.28, 0.03, 0.3}, TEAL), p.barrel({-0.34, 0.03, 0.24}, ORANGE);
	p.tree({0.36, 0, -0.32}, 0.38), p.flag({-0.42, 0, 0.36}, 0.34, RED);
}
void stilt_house(P& p) {
	deck(p);
	// The stilts reach 0.16, through the platform that ends at 0.15, so they meet the house with
	// no gap.
	for (double x : {-0.26, 0.2})
		for (double z : {-0.3, 0.1}) p.can({x, 0, z}, 0.022, 0.16, Stuff::paint(WOOD, 0.8));
	p.box({-0.03, 0.12, -0.06}, {0.64, 0.03, 0.6}, Stuff::paint(WOOD, 0.8));
	p.house({-0.03, 0.15, -0.12}, {0.52, 0.28, 0.44}, {0.66, 0.86, 0.88}, SMALL);
	p.hip({-0.03, 0.43, -0.12}, {0.52, 0.24, 0.44}, NAVY.lightened(0.15), 0.06);
	p.door(P::LEFT, {0.1, 0.15, 0.105}, YELLOW);
	// The steps start at the platform's front edge, z = 0.24, and the fence stops at x = 0.02 to
	// leave them open.
	p.fence({-0.34, 0.15, 0.23}, {0.02, 0.15, 0.23}, CHALK, 0.06), p.steps(P::LEFT, {0.14, 0.0, 0.24}, 0.13, 7, WOOD);
	lifebuoy(p, P::RIGHT, {0.235, 0.27, -0.28});
	p.boat({0.32, 0.05, 0.36}, YELLOW, 0, true), p.crate({-0.3, 0.03, 0.36}, 0.07, 0.4), p.bush({0.4, 0, -0.36}, 0.07);
	p.tree({-0.42, 0, 0.1}, 0.3, P::TALL);
}
// Three narrow merchants' houses, shoulder to shoulder.
void canal_houses(P& p) {
	p.ground(Skin::paving);
	int i = 0;
	for (const Color& color : {Color(0.86, 0.4, 0.32), Color(0.99, 0.88, 0.66), Color(0.36, 0.58, 0.72)}) {
		// Houses 0.28 wide stand 0.29 apart, leaving a hairline between them. The remainder runs
		// 0, 2, 1, so the heights are 0.74, 0.88 and 0.81 and no two neighbours match.
		const double x = -0.3 + 0.29 * i, high = 0.74 + 0.07 * (i * 2 % 3);
		p.house({x, 0, -0.08}, {0.28, high, 0.66}, color, {.apart = 0.13, .storey = 0.22, .wide = 0.6, .tall = 0.62, .frame = CHALK});
		// The gable climbs in steps and hides the roof.
		p.gable({x, high, -0.1}, {0.28, 0.2, 0.6}, P::ALONG_Z, SLATE, color, 0);
		// The steps narrow from 0.29 to 0.095. Each is 0.056 high but placed 0.055 above the last,
		// so they overlap slightly, and the top at 0.221 clears the 0.2 roof behind.
		for (int step = 0; step < 4; ++step) p.box({x, high + 0.055 * step, 0.24}, {0.29 - 0.065 * step, 0.056, 0.04}, Stuff::paint(step == 3 ? CHALK : color, 0.7));
		p.window(P::LEFT, {x, high + 0.04, 0.262}, 0.05, 0.07, CHALK);
		// The count goes up last, after the door has used it to choose its colour.
		p.door(P::LEFT, {x + 0.05, 0, 0.25}, i % 2 ? GREEN.darkened(0.3) : NAVY, 0.19), ++i;
	}
	p.lamp({0.38, 0, 0.42}, 0.26), p.tree({-0.32, 0, 0.4}, 0.28), p.bench({0.0, 0, 0.42}), p.bush({0.44, 0, 0.1}, 0.05, PINK);
}
void captains_villa(P& p) {
	deck(p);
	p.house({-0.1, 0, -0.1}, {0.6, 0.68, 0.56}, CHALK, {.apart = 0.15, .storey = 0.23, .wide = 0.56, .tall = 0.55, .frame = BLUE, .skin = Skin::boards});
	p.hip({-0.1, 0.68, -0.1}, {0.6, 0.22, 0.56}, BLUE, 0.05, 0.45);
	// The turret stands about the front right corner of the house, which is at (0.2, 0.18), and so
	// covers it.
	p.tower({0.2, 0, 0.16}, 0.15, 0.82, CHALK, {.apart = 0.14, .storey = 0.235, .wide = 0.6, .tall = 0.62, .frame = BLUE, .lit = 0.9});
	p.cone({0.2, 0.82, 0.16}, 0.19, 0.004, 0.26, Stuff::paint(BLUE, 0.5)), p.flag({0.2, 1.06, 0.16}, 0.16, RED);
	// These balconies end at x = 0.02, just short of the turret, whose side is at 0.05.
	for (double y : {0.23, 0.46}) p.balcony(P::LEFT, {-0.16, y, 0.18}, 0.36, SKY);
	p.door(P::LEFT, {-0.16, 0.03, 0.18}, RED, 0.19), p.parasol({-0.3, 0.03, 0.36}, BLUE), p.boat({0.1, 0.05, 0.42}, CHALK, 0);
	p.tree({0.38, 0, -0.3}, 0.4);
}
// A liner that went ashore: white, with long decks.
void liner(P& p) {
	p.ground(Skin::paving);
	p.patch({0, 0, 0.4}, 1.0, 0.18, Skin::planks, 0.012);
	p.house({-0.04, 0, -0.06}, {0.7, 1.34, 0.5}, CHALK, {.apart = 0.12, .storey = 0.223, .wide = 0.8, .tall = 0.5, .frame = SKY});
	p.tower({0.3, 0, -0.06}, 0.25, 1.34, CHALK, {.apart = 0.13, .storey = 0.223, .wide = 0.8, .tall = 0.5, .frame = SKY});
	// Six decks at the storey height of 0.223 run round house and tower alike: the box is 0.62
	// deep and the disc has radius 0.31, so their edges meet flush. The sixth is the red roof edge
	// and gets no blue stripe.
	for (int i = 1; i <= 6; ++i) {
		const double y = 0.223 * i - 0.01;
		p.box({-0.04, y, -0.06}, {0.72, 0.022, 0.62}, Stuff::paint(i == 6 ? RED : CHALK, 0.5));
		p.can({0.3, y, -0.06}, 0.31, 0.022, Stuff::paint(i == 6 ? RED : CHALK, 0.5));
		if (i < 6) p.box({-0.04, y + 0.02, 0.248}, {0.7, 0.035, 0.006}, Stuff::paint(BLUE, 0.4));
	}
	p.house({0.05, 1.34, -0.08}, {0.5, 0.17, 0.32}, CHALK, {.apart = 0.1, .storey = 0.17, .wide = 0.8, .tall = 0.5, .frame = BLUE});
	p.can({-0.08, 1.5, -0.08}, 0.08, 0.24, Stuff::paint(RED, 0.4), [](Stuff& stuff, const Vec3& q) { if (q.y > 0.07f) stuff.color = NAVY; });
	p.rod({{0.22, 1.5, -0.08}, {0.22, 1.84, -0.08}}, 0.009, Stuff::paint(CHALK, 0.4)), p.flag({0.22, 1.6, -0.08}, 0.24, BLUE);
	p.door(P::LEFT, {-0.1, 0, 0.19}, BLUE, 0.2), lifebuoy(p, P::LEFT, {0.08, 0.13, 0.2}), p.lamp({0.44, 0, 0.42}, 0.26);
	p.boat({-0.22, 0.03, 0.42}, TEAL, 0);
	p.tree({-0.42, 0, 0.2}, 0.3);
}
// Leans back floor by floor like a sail in the wind.
void sail(P& p) {
	p.ground(Skin::lawn);
	p.patch({0, 0, 0.36}, 1.0, 0.28, Skin::planks, 0.012);
	for (int i = 0; i < 7; ++i) {
		// Width shrinks along a curve, from 0.82 at the bottom to about 0.53 at i = 6. The root
		// stays real because part is at most 6/7, which leaves 0.41 under it.
		const float part = float(i) / 7, wide = 0.82f * std::sqrt(1 - part * part * 0.8f), y = 0.235f * float(i);
		// Half the width is added to a fixed -0.41, so the left wall stays upright and the right
		// one leans back.
		const double x = -0.41 + wide / 2;
		p.house({x, y, -0.08}, {wide, 0.235, 0.46}, {0.4, 0.66, 0.8}, {.apart = 0.12, .storey = 0.235, .wide = 0.86, .tall = 0.72, .frame = CHALK, .lit = 0.7, .glass = {0.2, 0.46, 0.66}});
		p.box({x + 0.02, y + 0.22, -0.06}, {wide + 0.05, 0.024, 0.54}, Stuff::paint(CHALK, 0.5));
		// The bush stands outside the right wall, on the slab of the floor below, which the ground
		// floor lacks.
		if (i) p.bush({x + wide / 2 + 0.02, y + 0.005, 0.1}, 0.03);
	}
	// Seven floors end at 1.645; this spine goes on to 1.86 and carries the flag.
	p.box({-0.41, 0, -0.08}, {0.05, 1.86, 0.56}, Stuff::paint(CHALK, 0.5)), p.flag({-0.41, 1.84, 0.1}, 0.2, ORANGE);
	p.door(P::LEFT, {-0.05, 0, 0.15}, ORANGE, 0.2), p.boat({0.16, 0.03, 0.42}, ORANGE, 0, true), p.parasol({-0.3, 0.01, 0.38}, SKY);
	p.tree({0.42, 0, -0.36}, 0.32), p.tree({0.42, 0, 0.12}, 0.26);
}

}  // namespace

Levels Homes::river() { return {{{boat_house, stilt_house}, {canal_houses, captains_villa}, {liner, sail}}}; }
