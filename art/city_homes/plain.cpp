/*
 * Builds eight homes, from low cottages to towers of flats, with one function for each that fills
 * a Plot passed in by reference. Each lays the ground first and then adds walls, roof and garden
 * at fixed coordinates: y is up, walls and roofs are given by the middle of their foot and a size,
 * and the tile reaches about 0.5 either side of zero. The functions share no state beyond the
 * window patterns, but inside one the numbers lean on each other, so moving a wall means moving
 * its roof, door and balconies too. Homes::plain hands the functions out in three groups.
 */
#include "homes.h"

// Out on the grass: cream walls under tiles, a garden each.
namespace {

using namespace Hue;
using P = Plot;

// Fields left out keep their defaults, as lit does in FLATS. Cottage walls 0.28 high match one
// storey of SMALL; walls of 0.7 come close to three of FLATS, which make 0.705.
const P::Windows SMALL{.apart = 0.2, .storey = 0.28, .wide = 0.5, .tall = 0.46, .lit = 0.95}, FLATS{.apart = 0.15, .storey = 0.235, .wide = 0.56, .tall = 0.55};

void cottage(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.12, 0, 0.36}, 0.1, 0.28, Skin::paving);
	p.house({-0.02, 0, -0.06}, {0.56, 0.28, 0.46}, CREAM, SMALL);
	// The roof starts at 0.28, where the walls end, and repeats their middle and footprint. Change
	// one without the other and a gap or a ledge shows.
	p.gable({-0.02, 0.28, -0.06}, {0.56, 0.27, 0.46}, P::ALONG_X, TERRACOTTA, CREAM, 0.05);
	p.chimney({-0.16, 0.36, -0.14}, 0.24);
	// The front wall lies at z = -0.06 + 0.46 / 2 = 0.17, so 0.175 keeps the door just proud of
	// it.
	p.door(P::LEFT, {0.12, 0, 0.175}, TEAL);
	p.window(P::RIGHT, {0.262, 0.33, -0.06}, 0.08, 0.09);
	// The gap in the front fence, from x = 0.05 to 0.19, lets the path through, which is 0.1 wide
	// about the door's x of 0.12.
	p.fence({-0.46, 0, 0.46}, {0.05, 0, 0.46}), p.fence({0.19, 0, 0.46}, {0.46, 0, 0.46}), p.fence({0.46, 0, -0.46}, {0.46, 0, 0.46});
	p.flowers({-0.2, 0, 0.24}, 0.4, 0.05, 12, {RED, YELLOW, PINK});
	p.tree({0.36, 0, -0.34}, 0.42), p.bush({0.36, 0, 0.2}, 0.06);
}
void corner_cottage(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.3, 0, 0.3}, 0.4, 0.16, Skin::gravel);
	p.house({-0.12, 0, -0.08}, {0.4, 0.28, 0.62}, {0.98, 0.86, 0.66}, SMALL);
	p.gable({-0.12, 0.28, -0.08}, {0.4, 0.25, 0.62}, P::ALONG_Z, TEAL, {0.98, 0.86, 0.66}, 0.05);
	// The wing begins at x = 0.04, inside the main walls that end at 0.08, and its roof reaches
	// back to -0.02, so no slit opens between the two.
	p.house({0.18, 0, -0.2}, {0.28, 0.25, 0.3}, {0.98, 0.86, 0.66}, SMALL);
	p.gable({0.16, 0.25, -0.2}, {0.36, 0.18, 0.3}, P::ALONG_X, TEAL, {0.98, 0.86, 0.66}, 0.04);
	p.chimney({-0.12, 0.42, -0.26}, 0.2);
	p.door(P::RIGHT, {0.085, 0, 0.1}, RED), p.window(P::LEFT, {-0.12, 0.33, 0.235}, 0.09, 0.09);
	p.car({0.3, 0.008, 0.3}, RED, 0);
	p.hedge({-0.46, 0, 0.46}, {0.06, 0, 0.46}), p.tree({-0.38, 0, 0.32}, 0.36), p.flowers({-0.12, 0, 0.3}, 0.3, 0.05, 9, {WHITE, YELLOW});
	p.tree({0.4, 0, -0.4}, 0.4);
}
// Two families under one roof, with bays.
void town_house(P& p) {
	p.ground(Skin::lawn);
	p.patch({0, 0, 0.4}, 0.98, 0.18, Skin::paving);
	p.house({-0.02, 0, -0.08}, {0.78, 0.7, 0.6}, CREAM, FLATS);
	p.gable({-0.02, 0.7, -0.08}, {0.78, 0.28, 0.6}, P::ALONG_X, TERRACOTTA, CREAM, 0.04);
	// The bays sit 0.19 either side of the house's middle at -0.02. Their backs, at z = 0.205, are
	// sunk behind the front wall at 0.22, and their roofs run back to 0.06 to merge with the big
	// one.
	for (double x : {-0.21, 0.17}) {
		p.house({x, 0, 0.25}, {0.2, 0.72, 0.09}, {0.96, 0.7, 0.5}, {.apart = 0.2, .storey = 0.24, .wide = 0.66, .tall = 0.62});
		p.gable({x, 0.72, 0.18}, {0.2, 0.13, 0.24}, P::ALONG_Z, TERRACOTTA, {0.96, 0.7, 0.5}, 0.025);
	}
	p.door(P::LEFT, {-0.02, 0, 0.225}, RED, 0.2), p.door(P::LEFT, {0.32, 0, 0.225}, TEAL, 0.2);
	for (double x : {-0.26, 0.22}) p.chimney({x, 0.84, -0.12}, 0.2);
	p.hedge({-0.46, 0, 0.46}, {-0.1, 0, 0.46}), p.hedge({0.08, 0, 0.46}, {0.26, 0, 0.46});
	p.lamp({0.44, 0, 0.42}), p.tree({0.44, 0, -0.05}, 0.36, P::TALL), p.bush({0.43, 0, 0.2}, 0.05);
}
void villa(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.3, 0, 0.36}, 0.38, 0.26, Skin::paving);
	p.house({-0.08, 0, -0.08}, {0.64, 0.68, 0.64}, {0.99, 0.84, 0.62}, FLATS);
	p.hip({-0.08, 0.68, -0.08}, {0.64, 0.26, 0.64}, TEAL, 0.05, 0.3);
	// Dormers, 0.16 either side of the middle. The box ends at z = 0.25, where its window is set,
	// and its little roof starts at 0.7 + 0.15 = 0.85.
	for (double at : {-0.24, 0.08}) {
		p.box({at, 0.7, 0.18}, {0.13, 0.15, 0.14}, Stuff::paint(CREAM, 0.7)), p.window(P::LEFT, {at, 0.73, 0.25}, 0.07, 0.08);
		p.gable({at, 0.85, 0.17}, {0.13, 0.06, 0.16}, P::ALONG_Z, TEAL, CREAM, 0.02);
	}
	for (double y : {0.24, 0.47}) p.balcony(P::RIGHT, {0.24, y, -0.08}, 0.42, CHALK);
	p.door(P::LEFT, {-0.08, 0, 0.24}, NAVY, 0.2), p.steps(P::LEFT, {-0.08, 0, 0.245}, 0.2, 2);
	p.car({0.3, 0.008, 0.36}, SKY, 0.0), p.tree({0.4, 0, -0.36}, 0.44), p.tree({-0.38, 0, 0.38}, 0.34, P::BLOSSOM);
	p.hedge({-0.3, 0, 0.46}, {-0.04, 0, 0.46}), p.flowers({-0.22, 0, 0.31}, 0.16, 0.05, 7, {PINK, WHITE});
}
// Each flat has its balcony, and the house a garden on top.
void block(P& p) {
	p.ground(Skin::paving);
	p.house({0.02, 0, 0.0}, {0.8, 0.3, 0.8}, TERRACOTTA, {.apart = 0.16, .storey = 0.3, .wide = 0.74, .tall = 0.6});
	p.parapet({0.02, 0.3, 0.0}, {0.8, 0.05, 0.8}, CREAM, GREEN);
	p.house({-0.05, 0.3, -0.05}, {0.6, 1.22, 0.6}, CREAM, FLATS);
	// Five steps of 0.244 make up the tower's 1.22, and its front and right walls both lie at
	// 0.25. Odd floors are terracotta with a pink bush, even ones orange with a green one.
	for (int i = 0; i < 5; ++i) {
		const double y = 0.33 + 0.244 * i;
		p.balcony(P::LEFT, {-0.05, y, 0.25}, 0.3, i % 2 ? TERRACOTTA : ORANGE);
		p.balcony(P::RIGHT, {0.25, y, -0.05}, 0.3, i % 2 ? TERRACOTTA : ORANGE);
		p.bush({-0.14, y + 0.02, 0.3}, 0.022, i % 2 ? PINK : GREEN);
	}
	p.parapet({-0.05, 1.52, -0.05}, {0.62, 0.06, 0.62}, TERRACOTTA, GREEN);
	p.house({-0.2, 1.52, -0.18}, {0.22, 0.18, 0.26}, CREAM, {.apart = 0.12}), p.hip({-0.2, 1.7, -0.18}, {0.22, 0.08, 0.26}, TERRACOTTA, 0.02);
	p.tree({0.12, 1.53, -0.22}, 0.2), p.tree({-0.24, 1.53, 0.14}, 0.18), p.parasol({0.1, 1.53, 0.1}, RED, 0.13);
	p.door(P::LEFT, {0.02, 0, 0.4}, TEAL, 0.2), p.tree({0.34, 0.31, 0.33}, 0.18), p.tree({-0.32, 0.31, 0.34}, 0.16), p.bush({0.33, 0.31, -0.1}, 0.04);
	p.lamp({0.46, 0, 0.46}, 0.26);
}
// Two slabs, a round stair between them.
void twin_block(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.0, 0, 0.38}, 0.3, 0.24, Skin::paving);
	const P::Windows wide{.apart = 0.17, .storey = 0.235, .wide = 0.7, .tall = 0.5};
	p.house({-0.22, 0, -0.06}, {0.34, 1.4, 0.7}, {0.99, 0.86, 0.66}, wide), p.house({0.22, 0, -0.12}, {0.34, 1.68, 0.6}, CREAM, wide);
	// The slabs leave a gap from x = -0.05 to 0.05; a radius of 0.12 laps into both and closes it.
	p.tower({0.0, 0, 0.18}, 0.12, 1.56, TEAL, {.apart = 0.12, .storey = 0.235, .wide = 0.6, .tall = 0.6, .lit = 0.9});
	p.dome({0, 1.56, 0.18}, 0.13, 0.1, Stuff::paint(TEAL.lightened(0.2), 0.4));
	p.parapet({-0.22, 1.4, -0.06}, {0.35, 0.05, 0.71}, TEAL), p.parapet({0.22, 1.68, -0.12}, {0.35, 0.05, 0.61}, TEAL);
	// Counting from 1 leaves the ground floor without a balcony, and i = 6 gives 1.41, under the
	// roof at 1.68.
	for (int i = 1; i < 7; ++i) p.balcony(P::RIGHT, {0.39, 0.235 * i, -0.12}, 0.46, i % 2 ? MINT : TEAL, 0.06);
	p.tank({0.24, 1.69, -0.24}, 0.08, 0.09, WOOD), p.unit({-0.22, 1.41, 0.1}, 0.1), p.tree({-0.22, 1.41, -0.2}, 0.18);
	p.door(P::LEFT, {0, 0, 0.3}, RED, 0.2), p.tree({0.36, 0, 0.36}, 0.36), p.tree({-0.38, 0, 0.4}, 0.3), p.bush({0.2, 0, 0.4}, 0.05);
}

// Each floor turned a little, as a child would stack it.
void stacked(P& p) {
	p.ground(Skin::lawn);
	p.patch({0, 0, 0.4}, 0.24, 0.2, Skin::paving);
	int i = 0;
	for (const Color& color : {Color(0.98, 0.8, 0.46), Color(0.94, 0.52, 0.34), Color(0.3, 0.6, 0.62), CREAM}) {
		// A floor is 0.37 of wall and 0.03 of slab, hence 0.4. Nothing is rotated: shift moves a
		// floor along x and the opposite way along z, so the first stands at (-0.05, -0.01) and
		// the second at (0.05, -0.11).
		const double y = 0.4 * i, shift = i % 2 ? 0.05 : -0.05;
		p.house({shift, y, -0.06 - shift}, {0.68, 0.37, 0.62}, color, {.apart = 0.17, .storey = 0.185, .wide = 0.62, .tall = 0.56});
		p.box({shift, y + 0.37, -0.06 - shift}, {0.72, 0.03, 0.66}, Stuff::paint(CHALK, 0.6));
		// The lowest floor has no slab beneath it to plant on, so i = 0 is passed over.
		if (i) p.tree({-0.3, y, 0.2}, 0.15), p.bush({0.34, y, -0.2}, 0.03), p.bush({0.34, y, 0.1}, 0.03, PINK);
		++i;
	}
	p.patch({0.05, 1.6, -0.14}, 0.3, 0.22, Skin::water, 0.012), p.parasol({-0.12, 1.6, 0.04}, RED, 0.14), p.tree({-0.2, 1.6, -0.28}, 0.2, P::TALL);
	p.fence({-0.28, 1.6, 0.2}, {0.36, 1.6, 0.2}, CHALK, 0.05);
	p.door(P::LEFT, {-0.05, 0, 0.305}, TEAL, 0.18), p.tree({0.42, 0, 0.36}, 0.32), p.tree({-0.42, 0, 0.42}, 0.28), p.lamp({0.16, 0, 0.46}, 0.26);
	p.car({0.45, 0, 0.0}, SKY, PI / 2);
}
// Round, with a ring of balconies on every floor.
void round_tower(P& p) {
	p.ground(Skin::lawn);
	p.can({0, -0.002, 0}, 0.45, 0.01, Stuff::paint(WHITE), Skin::paving);
	p.tower({0, 0, 0}, 0.3, 1.44, {0.98, 0.84, 0.6}, {.apart = 0.13, .storey = 0.24, .wide = 0.62, .tall = 0.58});
	for (int i = 1; i < 6; ++i) {
		const double y = 0.24 * i;
		p.can({0, y - 0.012, 0}, 0.37, 0.02, Stuff::paint(CHALK, 0.6));
		// The railing is a signed distance, negative inside. The largest of three terms keeps what
		// is within 0.005 of radius 0.365 and from 0 to 0.05 high: at radius 0.365 and height
		// 0.025 it gives -0.005, inside; at radius 0.35 it gives 0.01, outside. The box given
		// first has to enclose the shape.
		p.put(Form::make({-0.38, 0, -0.38}, {0.38, 0.055, 0.38}, [](const Vec3& q) { return std::max({std::abs(std::sqrt(q.x * q.x + q.z * q.z) - 0.365f) - 0.005f, -q.y, q.y - 0.05f}); }, 1, 0), Stuff::paint(i % 2 ? TEAL : MINT, 0.5), Transform::at({0, y, 0}));
		// Radius 0.34 lies between the wall at 0.3 and the railing; adding i turns the three
		// bushes one radian further on each floor.
		for (int k = 0; k < 3; ++k) p.bush({0.34 * std::cos(0.1 + i + 0.9 * k), y, 0.34 * std::sin(0.1 + i + 0.9 * k)}, 0.03, k % 2 ? PINK : Color(0.3, 0.56, 0.22));
	}
	p.can({0, 1.44, 0}, 0.36, 0.035, Stuff::paint(TEAL, 0.5));
	p.tower({0, 1.47, 0}, 0.17, 0.14, CREAM, {.apart = 0.1, .storey = 0.14, .wide = 0.6, .tall = 0.6, .lit = 1});
	// The cone stands on 1.47 + 0.14 = 1.61 and ends at 1.81, so the flag's foot at 1.78 is sunk
	// in its tip.
	p.cone({0, 1.61, 0}, 0.24, 0.01, 0.2, Stuff::paint(TERRACOTTA, 0.6)), p.flag({0, 1.78, 0}, 0.16, TEAL);
	p.door(P::LEFT, {0, 0, 0.302}, RED, 0.19), p.tree({-0.42, 0, 0.36}, 0.3), p.tree({0.42, 0, -0.38}, 0.38), p.tree({0.4, 0, 0.38}, 0.28, P::TALL);
	p.lamp({0.1, 0, 0.46}, 0.26);
}

}  // namespace

// The homes grow taller from group to group. Their functions are named here, not called, so
// nothing is drawn yet.
Levels Homes::plain() { return {{{cottage, corner_cottage}, {town_house, villa}, {block, twin_block, stacked, round_tower}}}; }
