/*
 * Draws the shops of the main street, from single-floor bakery to towers, most of them crowned by
 * a giant version of their goods. Each building function lays paving, stacks houses or round
 * towers, puts the emblem on top and finishes with doors, lamps and trees. Awnings, parasol tables
 * and the doughnut are split off as helpers drawing into the same Plot. Trade::plain_shop() hands
 * out the buildings by level. Irregular details come from sines of a loop index, so a shop looks
 * the same every time it is drawn.
 */
#include "trade.h"

// Main street: each shop carries what it sells on its roof, as large as its owner could afford.
namespace {

using namespace Hue;
using P = Plot;

// OFFICE names no frame, lit share or glass and so takes the struct's defaults for them.
const P::Windows DISPLAY{.apart = 0.3, .storey = 0.3, .wide = 0.8, .tall = 0.66, .frame = CHALK, .lit = 1, .glass = {0.3, 0.5, 0.62}}, OFFICE{.apart = 0.15, .storey = 0.235, .wide = 0.62, .tall = 0.58};

// Hangs one awning on each street face: LEFT is the face towards +z, RIGHT the one towards +x.
// Only x and z of house and size are read, which is why callers pass 0 for the height; y sets the
// level.
void awnings(P& p, const Vec3& house, const Vec3& size, double y, const Color& color) {
	p.awning(P::LEFT, {house.x, y, house.z + size.z / 2}, size.x * 0.96, color);
	p.awning(P::RIGHT, {house.x + size.x / 2, y, house.z}, size.z * 0.96, color);
}
void tables(P& p, const Color& color) {
	// The positions are fixed, near the front and right edges of the plot, whatever the size of
	// the shop.
	p.parasol({-0.3, 0, 0.41}, color, 0.18), p.parasol({0.41, 0, -0.3}, color, 0.18);
}
// A ring of dough lying on its side against a post, iced.
void doughnut(P& p, const Vec3& middle, float radius) {
	const Transform place(turned(Vec3(PI / 2 - 0.25, PI / 4, 0)), middle);
	// Builds a ring of any thickness around the same radius. Bounds of 1.6 * radius leave room for
	// the thicker of the two, which reaches 1.455 * radius.
	auto ring = [=](float thick) { return Form::make(Vec3(-radius * 1.6f), Vec3(radius * 1.6f), [=](const Vec3& q) { return Distance::ring(q, radius, thick); }, 1, 0); };
	p.put(ring(radius * 0.44f), Stuff::paint({0.94, 0.68, 0.36}, 0.6), place);
	// The icing is only a little thicker than the dough but lifted along the ring's axis. On top
	// it reaches 0.07 + 0.455 = 0.525 radii against 0.44 and covers the dough; below it ends at
	// 0.385 and the dough shows.
	p.neon(ring(radius * 0.455f), PINK, place * Transform::at({0, radius * 0.07f, 0}), 0.5);
	for (int i = 0; i < 16; ++i) {
		// Sprinkles go round in 16 even steps, while the sine scatters them up to 24% inside or
		// outside the ring's centre line.
		const double turn = TAU * i / 16, out = radius * (1 + 0.24 * std::sin(i * 2.4));
		// At half a radius up, the sprinkles are partly sunk into the icing. The modulus must
		// match the number of colours in the array.
		p.put(Form::ball(radius * 0.075f), Stuff::paint(std::array{YELLOW, SKY, CHALK, RED}[i % 4], 0.5), place * Transform::at({out * std::cos(turn), radius * 0.5f, out * std::sin(turn)}));
	}
}

void bakery(P& p) {
	p.ground(Skin::paving);
	p.house({-0.06, 0, -0.06}, {0.68, 0.34, 0.68}, CREAM, DISPLAY), p.parapet({-0.06, 0.34, -0.06}, {0.7, 0.05, 0.7}, PINK);
	awnings(p, {-0.06, 0, -0.06}, {0.68, 0, 0.68}, 0.28, PINK);
	p.door(P::LEFT, {-0.06, 0, 0.285}, RED, 0.2), doughnut(p, {-0.06, 0.6, -0.06}, 0.165f);
	tables(p, PINK), p.lamp({0.44, 0, 0.44}, 0.27), p.bush({0.4, 0, 0.16}, 0.04), p.bush({0.16, 0, 0.42}, 0.04);
}
void ice_cream(P& p) {
	p.ground(Skin::paving);
	p.tower({-0.04, 0, -0.04}, 0.33, 0.34, CHALK, {.apart = 0.26, .storey = 0.34, .wide = 0.8, .tall = 0.62, .frame = MINT, .lit = 1, .glass = {0.3, 0.5, 0.62}});
	// Twelve chalk and twelve mint wedges of 15 degrees each, from the sign of a sine taken around
	// the axis.
	p.cone({-0.04, 0.3, -0.04}, 0.46, 0.3, 0.09, Stuff::paint(MINT, 0.7), [](Stuff& stuff, const Vec3& q) { if (std::sin(std::atan2(q.z, q.x) * 12) > 0) stuff.color = CHALK; });
	p.glow({0.3, 0.2, 0.3}, WARM, 1.2);
	// The wafer stands on its narrow end: 0.04 at the foot, 0.125 at the top, which lies at 0.39 +
	// 0.27 = 0.66. The scoops are centred at 0.7 with radius 0.1, so the lower two sink into it.
	p.cone({-0.04, 0.39, -0.04}, 0.04, 0.125, 0.27, Stuff::paint({0.94, 0.68, 0.34}, 0.7), [](Stuff& stuff, const Vec3& q) {
		// The factor must be a whole number. Where atan2 jumps from PI to -PI the phase then
		// changes by three full turns, and the pattern closes without a seam.
		const double turn = std::atan2(q.z, q.x) * 3;
		// Two sets of lines wind in opposite directions, and their crossings make the waffle grid.
		if (std::sin((q.y * 60 + turn)) > 0.75 || std::sin((q.y * 60 - turn)) > 0.75) stuff.color = {0.74, 0.46, 0.2};
	});
	for (const auto& [at, color] : {std::pair{Vec3(-0.1, 0.7, -0.02), PINK}, {Vec3(0.03, 0.7, -0.07), Color(1, 0.95, 0.78)}, {Vec3(-0.04, 0.82, -0.04), MINT}}) p.neon(Form::ball(0.1f), color, Transform::at(at), 0.5);
	p.ball({-0.04, 0.935, -0.04}, 0.03, Stuff::paint(RED, 0.2));
	tables(p, MINT), p.bench({0.36, 0, 0.36}, PI / 4), p.lamp({0.46, 0, 0.2}, 0.27), p.flowers({0.2, 0, 0.45}, 0.16, 0.04, 6, {RED, YELLOW});
}
// Toys on three floors, a wrapped one on top.
void toy_shop(P& p) {
	p.ground(Skin::paving);
	const Vec3 at(-0.04, 0, -0.04);
	p.house(at, {0.76, 0.28, 0.76}, YELLOW, DISPLAY);
	p.house(at + Vec3(0, 0.28, 0), {0.72, 0.46, 0.72}, {1, 0.86, 0.5}, {.apart = 0.18, .storey = 0.23, .wide = 0.6, .tall = 0.6, .frame = RED, .lit = 0.8});
	p.parapet(at + Vec3(0, 0.74, 0), {0.76, 0.06, 0.76}, RED), awnings(p, at, {0.76, 0, 0.76}, 0.27, RED);
	// The smaller of the two distances is below 0.035 along both centre lines, which draws a cross
	// on the lid and carries the ribbon down all four sides.
	p.box(at + Vec3(0, 0.76, 0), {0.32, 0.28, 0.32}, Stuff::paint(TEAL, 0.35), [](Stuff& stuff, const Vec3& q) { if (std::min(std::abs(q.x), std::abs(q.z)) < 0.035f) stuff.color = YELLOW; }, 0.01);
	// The two loops of the bow are one path mirrored through the middle, starting just above the
	// lid at 0.76 + 0.28 = 1.04.
	for (double side : {-1.0, 1.0}) p.rod({at + Vec3(0, 1.05, 0), at + Vec3(0.12 * side, 1.16, -0.1 * side), at + Vec3(0.13 * side, 1.06, -0.12 * side)}, 0.024, Stuff::paint(YELLOW, 0.3), true);
	for (P::Side side : {P::LEFT, P::RIGHT}) {
		// The upper walls lie at 0.32 on both street sides, and each sign is anchored 0.01 ahead
		// of them.
		const Vec3 sign = side == P::LEFT ? Vec3(-0.04, 0.52, 0.33) : Vec3(0.33, 0.52, -0.04);
		p.on(P::wall(side, sign), {0, 0.07, 0.004}, {0.62, 0.19, 0.02}, Stuff::paint(RED, 0.4));
		// With an empty position P::wall gives the rotation alone, so the 0.02 pushes the letters
		// out from whichever wall this is, along z for LEFT and along x for RIGHT.
		p.letters(side, "TOYS", sign + P::wall(side, {}) * Vec3(0, 0, 0.02), 0.14, CHALK, 1);
	}
	p.door(P::LEFT, {-0.04, 0, 0.345}, RED, 0.19), p.lamp({0.45, 0, 0.45}, 0.27), p.tree({0.45, 0, -0.42}, 0.3), p.tree({-0.44, 0, 0.44}, 0.26);
}
void coffee_house(P& p) {
	p.ground(Skin::paving);
	const Vec3 at(-0.08, 0, -0.06);
	p.house(at, {0.68, 0.28, 0.72}, TEAL, DISPLAY), p.house(at + Vec3(0, 0.28, 0), {0.68, 0.46, 0.72}, CREAM, OFFICE);
	p.parapet(at + Vec3(0, 0.74, 0), {0.7, 0.05, 0.74}, TEAL), awnings(p, at, {0.68, 0, 0.72}, 0.28, TEAL);
	// A cup that steams over the street.
	p.cone(at + Vec3(0, 0.76, 0), 0.24, 0.26, 0.022, Stuff::paint(CHALK, 0.3));
	p.cone(at + Vec3(0, 0.78, 0), 0.1, 0.185, 0.2, Stuff::paint(ORANGE, 0.25));
	// The coffee ends at 0.982, a hair over the cup's rim at 0.98, so its dark surface can be
	// seen.
	p.can(at + Vec3(0, 0.96, 0), 0.165, 0.022, Stuff::paint({0.36, 0.2, 0.12}, 0.2));
	p.rod({at + Vec3(0.14, 0.94, 0.1), at + Vec3(0.24, 0.93, 0.17), at + Vec3(0.21, 0.84, 0.15), at + Vec3(0.12, 0.83, 0.08)}, 0.02, Stuff::paint(ORANGE, 0.25));
	for (double x : {-0.06, 0.05}) p.rod({at + Vec3(x, 1.0, 0), at + Vec3(x + 0.03, 1.06, 0), at + Vec3(x - 0.02, 1.13, 0), at + Vec3(x + 0.02, 1.2, 0)}, 0.016, Stuff::paint(CHALK, 0.9));
	p.balcony(P::LEFT, {-0.08, 0.51, 0.3}, 0.5, TEAL), p.door(P::LEFT, {-0.08, 0, 0.3}, ORANGE, 0.2);
	tables(p, ORANGE), p.parasol({0.41, 0, 0.08}, CREAM, 0.18), p.lamp({0.45, 0, 0.45}, 0.27), p.bush({0.2, 0, 0.44}, 0.04);
}
// A store with a round corner, bright to the last floor.
void emporium(P& p) {
	p.ground(Skin::paving);
	const P::Windows shine{.apart = 0.15, .storey = 0.25, .wide = 0.78, .tall = 0.62, .frame = CREAM, .lit = 0.85, .glass = {0.3, 0.5, 0.62}};
	p.house({-0.06, 0, -0.06}, {0.78, 1.24, 0.78}, PINK, shine), p.tower({0.16, 0, 0.16}, 0.23, 1.36, CREAM, shine);
	// Each ring is 0.03 thick and starts 0.015 under a multiple of 0.25, so it straddles the line
	// between two storeys of shine. The first, above the shop windows, is red.
	for (int i = 1; i < 5; ++i) p.can({0.16, 0.25 * i - 0.015, 0.16}, 0.245, 0.03, Stuff::paint(i == 1 ? RED : PINK, 0.4));
	p.parapet({-0.06, 1.24, -0.06}, {0.8, 0.06, 0.8}, CREAM), p.dome({0.16, 1.36, 0.16}, 0.25, 0.2, Stuff::paint(RED, 0.3));
	p.neon(Form::ball(0.055f), YELLOW, Transform::at({0.16, 1.6, 0.16}), 2.4), awnings(p, {-0.06, 0, -0.06}, {0.78, 0, 0.78}, 0.25, RED);
	for (double x : {-0.34, -0.14}) p.flag({x, 1.28, 0.28}, 0.2, RED);
	p.tree({-0.28, 1.25, -0.26}, 0.2), p.unit({-0.02, 1.25, -0.3}, 0.12), p.unit({-0.3, 1.25, 0.04}, 0.1);
	p.car({-0.1, 0, 0.44}, YELLOW, 0), p.lamp({0.46, 0, 0.46}, 0.27), p.tree({0.45, 0, -0.4}, 0.28), p.tree({-0.44, 0, 0.44}, 0.26);
}
void glass_tower(P& p) {
	p.ground(Skin::paving);
	const P::Windows glass{.apart = 0.1, .storey = 0.2, .wide = 0.86, .tall = 0.8, .frame = {0.86, 0.94, 0.96}, .lit = 0.72, .glass = {0.24, 0.56, 0.7}, .light = {1, 0.66, 0.3}};
	p.house({0, 0, 0}, {0.8, 0.3, 0.8}, CREAM, DISPLAY), p.parapet({0, 0.3, 0}, {0.82, 0.04, 0.82}, LILAC.darkened(0.2), GREEN);
	awnings(p, {0, 0, 0}, {0.8, 0, 0.8}, 0.29, LILAC.darkened(0.15));
	// Tiers end at 0.3 + 0.8 = 1.1, then 1.5, then 1.7. The ledges in the loop below repeat these
	// heights and are 0.04 wider than the tier they cover.
	p.house({-0.04, 0.3, -0.04}, {0.56, 0.8, 0.56}, SKY, glass), p.house({-0.04, 1.1, -0.04}, {0.44, 0.4, 0.44}, SKY, glass);
	p.house({-0.04, 1.5, -0.04}, {0.3, 0.2, 0.3}, SKY, glass);
	for (const auto& [y, wide] : {std::pair{1.1, 0.6}, {1.5, 0.48}, {1.7, 0.34}}) {
		// Form::box is given half the width and p.box the full one, so glowing strip and ledge
		// share an outline.
		p.neon(Form::box(Vec3(wide / 2, 0.014, wide / 2), 0.004f), LILAC, Transform::at({-0.04, y, -0.04}), 1.2);
		p.box({-0.04, y + 0.012, -0.04}, {wide, 0.014, wide}, Stuff::paint(LILAC.lightened(0.3), 0.5));
	}
	p.cone({-0.04, 1.71, -0.04}, 0.03, 0.004, 0.26, Stuff::metal_of({0.9, 0.92, 0.95}, 0.3)), p.bulb({-0.04, 1.97, -0.04}, 0.016, RED, 0.6);
	p.tree({0.32, 0.31, 0.3}, 0.18), p.tree({0.32, 0.31, -0.22}, 0.16), p.tree({-0.24, 0.31, 0.32}, 0.16), p.parasol({0.1, 0.31, 0.32}, LILAC, 0.14);
	p.lamp({0.46, 0, 0.46}, 0.27), p.car({0.46, 0, -0.2}, RED, PI / 2), p.door(P::LEFT, {0, 0, 0.4}, PINK, 0.2);
}

// Nine volumes, read from below.
void book_tower(P& p) {
	p.ground(Skin::paving);
	p.house({0, 0, 0}, {0.82, 0.28, 0.82}, GREEN, DISPLAY), p.parapet({0, 0.28, 0}, {0.84, 0.04, 0.84}, CREAM, GREEN);
	awnings(p, {0, 0, 0}, {0.82, 0, 0.82}, 0.27, GREEN);
	// The running height of the pile: each book starts where the last one ended, and after the
	// loop y is the top on which terrace, tree and bench are placed.
	double y = 0.3;
	int i = 0;
	for (const Color& cover : {RED, NAVY.lightened(0.15), ORANGE, TEAL, LILAC.darkened(0.25), YELLOW, BLUE, TERRACOTTA}) {
		// Books 1, 4 and 7 are thin, the others thick, which brings the pile to 0.3 + 3 * 0.12 + 5
		// * 0.17 = 1.51. The twist stays within 0.16 radians to either side, and each book is
		// 0.012 narrower than the one below.
		const double high = i % 3 == 1 ? 0.12 : 0.17, turn = 0.16 * std::sin(i * 2.3), wide = 0.56 - 0.012 * i;
		const Transform book(turned(Vec3(0, turn, 0)), {-0.04, y, -0.04});
		for (double side : {0.008, high - 0.008}) p.on(book, {0, side, 0}, {wide, 0.018, wide * 0.86}, Stuff::paint(cover, 0.5));
		// The spine goes on the -x side, away from both street faces, where the page edges with
		// their windows are.
		p.on(book, {-wide / 2 + 0.01, high / 2, 0}, {0.02, high, wide * 0.86}, Stuff::paint(cover, 0.5));
		// What one takes for pages are windows.
		p.on(book, {0, high / 2, 0}, {wide - 0.03, high - 0.03, wide * 0.82}, Stuff::paint(CREAM, 0.8), 0.002, [](Stuff& stuff, const Vec3& q) { if (std::sin(q.y * 260) > 0.5f) stuff.color = stuff.color * 0.86; });
		for (P::Side side : {P::LEFT, P::RIGHT}) {
			// Distance from the book's middle to the face of the page block: half its depth, 0.82
			// * wide / 2, for LEFT and half its width, (wide - 0.03) / 2, for RIGHT. It has to
			// follow the size of that block.
			const float out = float(side == P::LEFT ? wide * 0.41 : wide / 2 - 0.015);
			// The offset is first turned to the chosen wall and then moved with the book, so
			// windows share its twist. The four stand 0.11 apart around the centre; the last flag
			// is false whenever k + i divides by 3, on the first book for k = 0 and 3.
			for (int k = 0; k < 4; ++k) p.window(side, book * (P::wall(side, {}) * Vec3(-0.165 + 0.11 * k, 0.035, out)), 0.06, high - 0.075, CREAM, (k + i) % 3 != 0);
		}
		y += high, ++i;
	}
	p.box({-0.04, y, -0.04}, {0.2, 0.02, 0.2}, Stuff::paint(CREAM, 0.6)), p.tree({-0.12, y, -0.12}, 0.24), p.parasol({0.08, y, 0.06}, RED, 0.14);
	p.bench({-0.08, y, 0.1}, PI);
	p.door(P::LEFT, {0, 0, 0.41}, ORANGE, 0.2), p.lamp({0.46, 0, 0.46}, 0.27), p.tree({0.32, 0.3, 0.32}, 0.16), p.tree({0.33, 0.3, -0.3}, 0.16);
}
// The hatter's: brim, band and all.
void hat_tower(P& p) {
	p.ground(Skin::paving);
	const P::Windows tall{.apart = 0.14, .storey = 0.24, .wide = 0.6, .tall = 0.62, .frame = CHALK, .lit = 0.8};
	p.house({0, 0, 0}, {0.8, 0.28, 0.8}, YELLOW, DISPLAY), p.parapet({0, 0.28, 0}, {0.82, 0.04, 0.82}, YELLOW);
	awnings(p, {0, 0, 0}, {0.8, 0, 0.8}, 0.27, NAVY.lightened(0.2));
	p.house({-0.02, 0.3, -0.02}, {0.6, 0.9, 0.6}, {0.98, 0.72, 0.56}, tall), p.box({-0.02, 1.2, -0.02}, {0.66, 0.035, 0.66}, Stuff::paint(CHALK, 0.6));
	Stuff silk = Stuff::felt({0.5, 0.66, 0.7});
	p.can({-0.02, 1.23, -0.02}, 0.34, 0.03, silk);
	// The crown curves: its radius is 0.2 at half height and widens to 0.224 at foot and top,
	// staying inside the bounds of 0.26. The last two terms cut it flat at 0 and 0.4, and the
	// lowest 0.1 becomes the cream band.
	p.put(Form::make({-0.26, 0, -0.26}, {0.26, 0.42, 0.26}, [](const Vec3& q) {
		const float out = std::sqrt(q.x * q.x + q.z * q.z);
		return std::max({(out - 0.2f - 0.1f * (q.y - 0.2f) * (q.y - 0.2f) * 6) * 0.9f, -q.y, q.y - 0.4f});
	}, 0.9f), silk, Transform::at({-0.02, 1.25, -0.02}), [](Stuff& stuff, const Vec3& q) { if (q.y < 0.1f) stuff.color = CREAM; });
	// A feather: one bent tube that starts at the crown's side and rises to 1.66, just past its
	// top at 1.25 + 0.4 = 1.65.
	p.rod({{0.18, 1.3, 0.1}, {0.24, 1.5, 0.14}, {0.2, 1.66, 0.1}}, 0.022, Stuff::felt(ORANGE));
	for (int i = 0; i < 3; ++i) {
		p.balcony(P::LEFT, {-0.02, 0.53 + 0.225 * i, 0.28}, 0.3, RED, 0.06), p.balcony(P::RIGHT, {0.28, 0.53 + 0.225 * i, -0.02}, 0.3, RED, 0.06);
	}
	p.glow({0.4, 1.4, 0.4}, WARM, 1.2), p.door(P::LEFT, {0, 0, 0.4}, RED, 0.2), p.lamp({0.46, 0, 0.46}, 0.27), p.car({0.46, 0, -0.16}, TEAL, PI / 2);
	p.tree({0.34, 0.29, 0.33}, 0.16, P::TALL), p.tree({-0.32, 0.29, 0.34}, 0.16, P::TALL);
}

}  // namespace

// One inner list per level, and lists may differ in length: two buildings each for the first two
// levels, four for the third.
Levels Trade::plain_shop() { return {{{bakery, ice_cream}, {toy_shop, coffee_house}, {emporium, glass_tower, book_tower, hat_tower}}}; }
