/*
 * Builds six woodland homes on a Plot, each beginning with moss and ending among pines. Walls,
 * roofs and platforms are stacked by height, most often with the sums written out as plain
 * numbers, though high_lodge carries a running height from tier to tier. The log_pile helper
 * serves the cabin and the chalet, and the two window patterns give the log or board cladding.
 * Homes::woods returns the functions in three pairs, from small to tall.
 */
#include "homes.h"

// Among trees: logs, steep green roofs, and a floor of needles.
namespace {

using namespace Hue;
using P = Plot;

const Color LOG(0.74, 0.5, 0.3), MOSSY(0.3, 0.52, 0.32);
const P::Windows SMALL{.apart = 0.2, .storey = 0.28, .wide = 0.46, .tall = 0.44, .frame = {0.95, 0.86, 0.66}, .lit = 0.95, .skin = Skin::logs},
	FLATS{.apart = 0.16, .storey = 0.235, .wide = 0.56, .tall = 0.55, .frame = {0.95, 0.86, 0.66}, .skin = Skin::boards};

void log_pile(P& p, const Vec3& at) {
	// Rows of three, two and one. Each row moves half a spacing, 0.025, and rises 0.042, less than
	// a log's 0.048 thickness, so the logs nest in the hollows below: the second row starts at
	// (0.025, 0.066). The first row's centres at 0.024 rest it on the ground.
	for (int row = 0; row < 3; ++row)
		for (int i = 0; i < 3 - row; ++i) {
			const Vec3 log = at + Vec3(0.05 * i + 0.025 * row, 0.024 + 0.042 * row, 0);
			p.rod({log - Vec3(0, 0, 0.06), log + Vec3(0, 0, 0.06)}, 0.024, Stuff::paint(LOG.lightened(0.1 * i), 0.8));
		}
}

void cabin(P& p) {
	p.ground(Skin::moss);
	p.patch({0.08, 0, 0.34}, 0.1, 0.3, Skin::earth, 0.004);
	p.house({-0.04, 0, -0.06}, {0.54, 0.26, 0.44}, LOG, SMALL);
	p.gable({-0.04, 0.26, -0.06}, {0.54, 0.34, 0.44}, P::ALONG_X, MOSSY, LOG, 0.06);
	// The stack overlaps the left wall, at x = -0.31, by 0.02, and at 0.72 it rises 0.12 above the
	// ridge at 0.26 + 0.34 = 0.6.
	p.box({-0.34, 0, -0.06}, {0.1, 0.72, 0.12}, Stuff::paint(STONE.darkened(0.15), 0.9), Skin::stone);
	p.door(P::LEFT, {0.08, 0, 0.165}, GREEN.darkened(0.3)), p.window(P::RIGHT, {0.235, 0.32, -0.06}, 0.08, 0.09, {0.95, 0.86, 0.66});
	log_pile(p, {-0.26, 0, 0.3}), p.tree({0.36, 0, -0.3}, 0.6, P::PINE), p.tree({0.38, 0, 0.24}, 0.42, P::PINE), p.bush({-0.4, 0, 0.4}, 0.05);
}
void a_frame(P& p) {
	p.ground(Skin::moss);
	p.patch({-0.02, 0, 0.34}, 0.44, 0.2, Skin::planks, 0.03);
	// There are no walls under this roof: it starts near the ground and its log-coloured ends
	// serve as front and back. The front lies at z = 0.19, so windows and door are set at 0.195.
	p.gable({-0.02, 0.02, -0.08}, {0.52, 0.66, 0.54}, P::ALONG_Z, TERRACOTTA.darkened(0.25), LOG, 0.05);
	p.window(P::LEFT, {-0.02, 0.26, 0.195}, 0.16, 0.13, {0.95, 0.86, 0.66}), p.window(P::LEFT, {-0.13, 0.07, 0.195}, 0.09, 0.13, {0.95, 0.86, 0.66});
	p.door(P::LEFT, {0.08, 0.03, 0.195}, YELLOW, 0.17);
	p.chimney({0.1, 0.42, -0.18}, 0.24, STONE.darkened(0.15));
	p.rod({{0.26, 0.2, 0.4}, {0.36, 0, 0.4}}, 0.006, Stuff::paint(WOOD, 0.7));
	p.can({0.34, 0, 0.34}, 0.05, 0.02, Stuff::paint(STONE.darkened(0.4), 0.9)), p.bulb({0.34, 0.03, 0.34}, 0.024, {1, 0.5, 0.14}, 1.4);
	p.tree({-0.38, 0, 0.12}, 0.56, P::PINE), p.tree({0.38, 0, -0.26}, 0.66, P::PINE), p.tree({0.42, 0, 0.08}, 0.36, P::PINE);
}
void chalet(P& p) {
	p.ground(Skin::moss);
	// Stone to 0.22, timber for 0.46 more, then the roof at 0.68. The base is a plain box, which
	// takes no window pattern, so its windows are placed one by one below.
	p.box({-0.02, 0, -0.06}, {0.68, 0.22, 0.6}, Stuff::paint(STONE, 0.9), Skin::stone);
	p.house({-0.02, 0.22, -0.06}, {0.68, 0.46, 0.6}, LOG, FLATS);
	p.gable({-0.02, 0.68, -0.06}, {0.68, 0.28, 0.6}, P::ALONG_Z, MOSSY, LOG, 0.12);
	for (double y : {0.24, 0.47}) {
		p.balcony(P::LEFT, {-0.02, y, 0.24}, 0.66, WOOD.lightened(0.1), 0.08);
		// Seven flowers from x = -0.29 to 0.25, centred on the house, at the outer edge of a
		// balcony that starts at z = 0.24 and is given 0.08.
		for (int i = 0; i < 7; ++i) p.ball({-0.29 + 0.09 * i, y + 0.06, 0.325}, 0.022, Stuff::paint(i % 2 ? RED : PINK, 0.7));
	}
	p.window(P::LEFT, {-0.02, 0.74, 0.245}, 0.1, 0.09, {0.95, 0.86, 0.66}), p.window(P::LEFT, {-0.2, 0.06, 0.245}, 0.1, 0.1);
	p.door(P::LEFT, {0.04, 0, 0.245}, GREEN.darkened(0.3), 0.18);
	for (double z : {-0.2, 0.08}) p.window(P::RIGHT, {0.325, 0.06, z}, 0.1, 0.1);
	p.chimney({0.14, 0.78, -0.16}, 0.26, STONE.darkened(0.15)), log_pile(p, {0.2, 0, 0.34});
	p.tree({-0.4, 0, 0.38}, 0.44, P::PINE), p.tree({0.42, 0, 0.4}, 0.36, P::PINE), p.tree({0.43, 0, -0.38}, 0.56, P::PINE);
}
// Three rooms in one old tree.
void tree_house(P& p) {
	p.ground(Skin::moss);
	p.cone({0, 0, -0.06}, 0.14, 0.08, 0.8, Stuff::paint({0.5, 0.35, 0.22}, 0.9), Skin::boards);
	// The roots start inside the trunk at height 0.12 and run down to the ground, so their upper
	// ends stay hidden.
	for (const Vec3& root : {Vec3(0.26, 0, 0.02), Vec3(-0.2, 0, 0.14), Vec3(0.06, 0, 0.22), Vec3(-0.1, 0, -0.3)}) p.rod({{0, 0.12, -0.06}, root}, 0.035, Stuff::paint({0.5, 0.35, 0.22}, 0.9));
	struct Room { Vec3 at; float wide; Color roof; };
	// Naming Room on the first entry gives the whole list its type.
	for (const auto& [at, wide, roof] : {Room{{-0.16, 0.3, 0.12}, 0.3f, TERRACOTTA}, {{0.18, 0.5, 0.06}, 0.28f, TEAL}, {{-0.04, 0.76, -0.02}, 0.32f, YELLOW}}) {
		// The platform's top is 0.002 above the room's foot, which closes the joint, and it juts
		// out 0.05 on each side.
		p.box(at - Vec3(0, 0.02, 0), {wide + 0.1, 0.022, wide + 0.1}, Stuff::paint(WOOD, 0.8));
		p.house(at, {wide, 0.2, wide}, LOG, {.apart = 0.13, .storey = 0.2, .wide = 0.56, .tall = 0.5, .frame = {0.95, 0.86, 0.66}, .lit = 0.95, .skin = Skin::boards});
		p.hip(at + Vec3(0, 0.2, 0), {wide, 0.17, wide}, roof, 0.04);
	}
	p.rod({{-0.2, 0, 0.4}, {-0.18, 0.3, 0.32}}, 0.01, Stuff::paint(WOOD, 0.7));
	p.rod({{-0.12, 0, 0.4}, {-0.1, 0.3, 0.32}}, 0.01, Stuff::paint(WOOD, 0.7));
	// The rungs follow the lean of the rails, which move 0.02 in x and -0.08 in z over a height of
	// 0.3, so about 0.003 and -0.013 for each 0.05. Change the rails and these must change too.
	for (int i = 1; i < 6; ++i) p.rod({{-0.2 + 0.003 * i, 0.05 * i, 0.4 - 0.013 * i}, {-0.12 + 0.003 * i, 0.05 * i, 0.4 - 0.013 * i}}, 0.007, Stuff::paint(WOOD, 0.7));
	for (const Vec3& leaf : {Vec3(0.26, 0.88, -0.14), Vec3(-0.32, 0.72, -0.1), Vec3(0.1, 1.0, -0.28), Vec3(-0.2, 1.0, -0.28), Vec3(0.34, 0.34, -0.14)}) p.bush(leaf - Vec3(0, 0.08, 0), 0.15, {0.32, 0.56, 0.22});
	p.lamp({0.3, 0, 0.36}, 0.2), p.bush({-0.4, 0, 0.3}, 0.06), p.tree({0.42, 0, 0.12}, 0.32, P::PINE);
}
// Pines grow on every floor.
void green_tower(P& p) {
	p.ground(Skin::moss);
	p.patch({0.02, 0, 0.42}, 0.2, 0.16, Skin::planks, 0.01);
	for (int i = 0; i < 7; ++i) {
		const double y = 0.235 * i, shift = i % 2 ? 0.05 : -0.03;
		p.house({shift, y, -0.04}, {0.6, 0.235, 0.6}, LOG, FLATS);
		// The slab hides the joint between two floors. Its top is at y + 0.018, so trees planted
		// at y + 0.015 are rooted in it.
		p.box({shift, y - 0.012, -0.02}, {0.74, 0.03, 0.74}, Stuff::paint({0.95, 0.86, 0.7}, 0.7));
		if (!i) continue;
		for (int k = 0; k < 2; ++k) {
			// The remainder picks one of three places, -0.24, -0.02 or 0.2. For i = 1 the two
			// passes give -0.02 and -0.24; they never coincide, since k adds 2 before the division
			// by 3.
			const double along = -0.24 + 0.22 * ((i + k * 2) % 3);
			p.tree({shift + along, y + 0.015, 0.3}, 0.15, k ? P::PINE : P::ROUND);
			p.tree({shift + 0.33, y + 0.015, along}, 0.15, k ? P::ROUND : P::PINE);
		}
	}
	p.gable({0, 1.645, -0.04}, {0.66, 0.2, 0.66}, P::ALONG_Z, MOSSY, LOG, 0.06), p.window(P::LEFT, {0, 1.67, 0.295}, 0.1, 0.08);
	p.door(P::LEFT, {0.0, 0, 0.265}, YELLOW, 0.19), p.tree({-0.42, 0, 0.42}, 0.42, P::PINE), p.tree({0.44, 0, 0.4}, 0.36, P::PINE);
}
// Lodge upon lodge, each under a roof of its own.
void high_lodge(P& p) {
	p.ground(Skin::moss);
	p.box({0, 0, -0.02}, {0.78, 0.2, 0.78}, Stuff::paint(STONE, 0.9), Skin::stone), p.steps(P::LEFT, {0, 0, 0.37}, 0.22, 3);
	p.door(P::LEFT, {0, 0.02, 0.375}, RED, 0.17);
	double y = 0.2;
	for (const auto& [wide, high] : {std::pair{0.72, 0.46}, {0.58, 0.46}, {0.42, 0.26}}) {
		// The walls are placed before y moves up to their top, where the roof then starts.
		p.house({0, y, -0.02}, {wide, high, wide}, LOG, FLATS), y += high;
		p.hip({0, y, -0.02}, {wide, 0.17, wide}, wide > 0.7 ? MOSSY : wide > 0.5 ? TERRACOTTA.darkened(0.2) : MOSSY, 0.1, wide > 0.5 ? 0.45 : 0);
		// The next lodge begins only 0.1 up a roof 0.17 high, so it grows out of it. The last adds
		// the full 0.17: y goes 0.2, 0.76, 1.32 and ends at 1.75, the peak, which the flag relies
		// on.
		y += wide > 0.5 ? 0.1 : 0.17;
	}
	for (double x : {-0.3, 0.3}) p.bulb({x, 0.6, 0.44}, 0.02, {1, 0.5, 0.2}, 0.6);
	p.flag({0, y - 0.03, -0.02}, 0.16, YELLOW), p.chimney({-0.2, 1.1, -0.1}, 0.26, STONE.darkened(0.15));
	p.tree({-0.43, 0, 0.42}, 0.5, P::PINE), p.tree({0.44, 0, 0.34}, 0.56, P::PINE), p.tree({0.45, 0, -0.42}, 0.6, P::PINE);
	p.tree({0.3, 0, 0.45}, 0.28, P::PINE);
}

}  // namespace

Levels Homes::woods() { return {{{cabin, a_frame}, {chalet, tree_house}, {green_tower, high_lodge}}}; }
