/*
 * Sews 22 plush animals, one function for each, and lists them with ids and radii in PLUSH_KINDS,
 * the one name here that other files can reach. A sewer is handed a PlushBuild, which holds all
 * the state, and calls body() before it sews anything on; those that change taper do so ahead of
 * body(). Pieces are placed from points that on() returns, with x to the side, y up and z ahead.
 * Pairs come from a loop over s = -1 and 1 that mirrors them. Where chance plays a part its seed
 * is a constant, so an animal does not change between sewings.
 */
#include "src/prizes/plush/plush_kinds.h"

#include "engine/base/random.h"

namespace {

constexpr Color BLACK_FELT = PlushBuild::DARK, WHITE_FELT(0.97, 0.95, 0.9), CREAM(0.98, 0.9, 0.74), PINK(0.98, 0.62, 0.66), BEAK(1.0, 0.6, 0.14);
// Goes last into egg() and cone() for beaks, noses and bead eyes. In egg() the turn comes before
// it, so an unturned bead must pass Basis(1) too.
constexpr auto BEAD = PlushBuild::BEAD;
const Vec3 UP(0, 1, 0), AHEAD(0, 0, 1);

// A level unit circle: angle 0 is straight to the side, (1, 0, 0), and a quarter turn is AHEAD,
// (0, 0, 1).
Vec3 ring(double angle) { return {std::cos(angle), 0, std::sin(angle)}; }

// Out to the side, then up.
void horn(PlushBuild& b, const Vec3& foot, int side, double length, const Color& color) {
	std::vector<Vec3> points;
	// Starts one step before the foot: at i = -1 the point lies 0.19 of the length inwards and a
	// little below, so the root is sunk in the body instead of ending at its surface.
	for (int i = -1; i <= 8; ++i) {
		const double share = i / 8.0;
		// At the tip, share 1, this is 0.76 out, 0.85 up and 0.2 ahead, times the length. The sine
		// peaks at share 0.83, so the last stretch bends slightly back in while the square keeps
		// lifting it.
		points.push_back(foot + Vec3(side * std::sin(1.9 * share) * 0.8, 0.9 * share * share - 0.05, 0.2 * share) * float(length));
	}
	b.thread(points, 0.068, color, 0.18);
}

void fox(PlushBuild& b) {
	const Color orange(0.95, 0.42, 0.1);
	b.body(orange);
	b.feet(BLACK_FELT);
	// Each x and each lean carries the factor s, so one pass per side gives mirror images. A new
	// offset to the side needs the factor too, or both pieces shift the same way.
	for (int s : {-1, 1}) {
		b.patch({0.36 * s, -0.1, 1}, {0.4, 0.42}, WHITE_FELT, 0.35 * s);
		for (int k : {0, 1}) {  // fur stands out from the cheeks
			const Vec3 cheek = b.on({0.82 * s, -0.12 - 0.15 * k, 0.85});
			// The foot is set 0.06 inwards of the cheek point and the tip 0.085 outwards, so the
			// tuft grows out of the body. The lower one droops by 0.06, the upper by 0.03.
			b.cone(cheek - Vec3(0.06 * s, 0, 0.02), cheek + Vec3(0.085 * s, -0.03 - 0.03 * k, 0.01), 0.06, WHITE_FELT);
		}
	}
	b.pointed_ears(orange, BLACK_FELT, 0.5, 0.95, 0.26);
	b.snout(WHITE_FELT, 0.17, 0, BLACK_FELT);
	b.eyes(0.37, 0.26);
	b.tail(orange, {0.21, 0.19, 0.36}, WHITE_FELT);
}

void owl(PlushBuild& b) {
	const Color brown(0.66, 0.5, 0.37), dark(0.36, 0.24, 0.17);
	b.taper = 0.12;
	b.body(brown);
	b.feet(BEAK);
	b.patch({0, -0.32, 1}, {0.62, 0.6}, {0.96, 0.87, 0.7});
	// Two rows of three by whole-number division: k = 0 to 2 gives x of -0.5, 0 and 0.5 at height
	// 0.75, k = 3 to 5 gives -0.25, 0.25 and 0.75 at 0.2. The half step sets the rows off like
	// bricks.
	for (int k = 0; k < 6; ++k) b.spot({0.5 * (k % 3 - 1) + 0.25 * (k / 3), 0.75 - 0.55 * (k / 3), -0.75}, {0.1, 0.12}, dark);
	// Three above, at x -0.2, 0 and 0.2, and two below in the gaps, at -0.1 and 0.1.
	for (int k = 0; k < 5; ++k)  // down on its breast
		b.spot({0.2 * (k < 3 ? k - 1 : k - 3.5), k < 3 ? -0.3 : -0.46, 1}, {0.09, 0.07}, {0.8, 0.6, 0.38});
	for (int s : {-1, 1}) {
		const Vec3 eye = b.on({0.36 * s, 0.32, 1}), n = b.normal(eye), tuft = b.on({0.55 * s, 1, 0.3});
		// The pale disc is sunk 0.02 along the normal and the eye on the next line raised 0.025,
		// so the eye stays in front of it.
		b.egg(eye - n * 0.02, {0.165, 0.165, 0.04}, {0.98, 0.93, 0.8}, turned(UP, 0.36 * s));
		b.eye(eye + n * 0.025, n, 0.092);
		b.cone(tuft - Vec3(0.03 * s, 0.06, 0), tuft + Vec3(0.1 * s, 0.17, 0), 0.085, dark);
		const Vec3 wing = b.on({s, 0.02, -0.05});
		// Each feather sits lower, further back and smaller than the one before, and its colour
		// moves from dark towards brown by 0, 0.3 and 0.6.
		for (int k = 0; k < 3; ++k)
			b.egg(wing + Vec3(0.012 * s, -0.05 - 0.07 * k, -0.06 * k), {0.055, 0.2 - 0.03 * k, 0.19 - 0.03 * k}, lerp(dark, brown, 0.3 * k),
			      turned({0.25, 0, 0.12 * s}));
	}
	const Vec3 beak = b.on({0, 0.14, 1});
	b.cone(beak, beak + Vec3(0, -0.08, 0.1), 0.055, BEAK, BEAD);
}

void otter(PlushBuild& b) {
	const Color brown(0.4, 0.25, 0.16), light(0.87, 0.74, 0.57);
	b.body(brown);
	b.feet(brown.darkened(0.3));
	b.patch({0, -0.06, 1}, {0.66, 0.8}, light);
	b.round_ears(brown, {0.75, 0.5, 0.42}, 0.95, 0.62, 0.07);
	b.snout(light.lightened(0.4), 0.15, 0.02, BLACK_FELT);
	b.whiskers(WHITE_FELT, 0.2, -0.01);
	b.eyes(0.38, 0.22);
	b.cheeks(0.6, 0.02);
	b.paws(brown);
	b.tail(brown, {0.15, 0.09, 0.42});
}

void octopus(PlushBuild& b) {
	const Color purple(0.56, 0.27, 0.72), pale = purple.lightened(0.45);
	b.taper = -0.08;
	b.body(purple);
	// Eight arms stand in for feet(). The half step puts them at 22.5, 67.5, 112.5 degrees and so
	// on, so that two straddle the front and none points straight ahead under the face.
	for (int k = 0; k < 8; ++k) {
		const double angle = TAU * (k + 0.5) / 8;
		const Vec3 out = ring(angle), foot = b.on(out + Vec3(0, -0.55, 0)) + out * 0.07;
		// A turn by t about UP takes AHEAD to (sin t, 0, cos t). With t = PI / 2 - angle that is
		// exactly out, so the long z axis of each egg points away from the body.
		const Basis turn = turned(UP, PI / 2 - angle);
		b.egg(foot, {0.12, 0.1, 0.17}, purple, turn);
		b.egg(foot + out * 0.15 + Vec3(0, 0.03, 0), {0.085, 0.085, 0.1}, purple, turn);  // its end curls up
		b.egg(foot + out * 0.17 + Vec3(0, 0.09, 0), {0.05, 0.055, 0.05}, pale, turn);
	}
	b.eyes(0.4, 0.12, 0.11);
	b.cheeks(0.66, -0.1);
	b.smile(-0.08, 0.12);
	for (const auto& [x, y, size] : {std::tuple(-0.3, 0.9, 0.16), std::tuple(0.1, 1.0, 0.2), std::tuple(0.45, 0.8, 0.13), std::tuple(-0.62, 0.62, 0.11)})
		b.spot({x, y, 0.55}, {size, size}, pale);
}

void bison(PlushBuild& b) {
	const Color dark(0.27, 0.17, 0.11), wool(0.52, 0.34, 0.19);
	b.body(dark);
	b.feet({0.13, 0.09, 0.07});
	Random random(5);
	// Rows of 7, 6 and 7 curls arch from side to side over the top, each row 0.38 further back.
	// The middle row is shifted by half a step, so its curls fall between those of its neighbours.
	for (int row = 0; row < 3; ++row)  // a mane of curls
		for (int k = 0; k < 7 - row % 2; ++k) {
			const double angle = PI * (k + 0.5 + 0.5 * (row % 2)) / 7;
			const Vec3 at = b.on({std::cos(angle) * 0.95, 0.25 + std::sin(angle), 0.52 - 0.38 * row});
			// The factor 0.97 draws the centre in towards the middle of the body, which beds the
			// curl in the felt.
			b.egg(at * 0.97f, Vec3(0.15, 0.1, 0.119) * (0.9 + 0.1 * random.real()), wool.darkened(0.18 * random.real()), turned({0, random.real(0, TAU), 0}));
		}
	// k & 1 is 1 for -1 as well as for 1, where k % 2 would give -1 and break the symmetry. The
	// heights run 0.86, 0.80, 0.86, 0.80, 0.86.
	for (int k = -2; k <= 2; ++k) b.egg(b.on({0.16 * k, 0.86 - 0.06 * (k & 1), 0.85}), Vec3(0.095), wool.darkened(0.12 * (k & 1)));
	for (int s : {-1, 1}) horn(b, b.on({0.8 * s, 0.66, 0.5}), s, 0.22, CREAM);
	b.snout({0.42, 0.28, 0.2}, 0.17, -0.06, BLACK_FELT);
	const Vec3 beard = b.on({0, -0.3, 1});
	b.quill(beard - Vec3(0, 0.03, 0), beard + Vec3(0, -0.15, 0.05), 0.07, wool);
	b.eyes(0.4, 0.17, 0.085);
}

void cardinal(PlushBuild& b) {
	const Color red(0.9, 0.08, 0.1), dark = red.darkened(0.35);
	b.taper = 0.15;
	b.body(red);
	b.feet(BEAK);
	b.patch({0, 0.08, 1}, {0.62, 0.5}, BLACK_FELT);
	const Vec3 beak = b.on({0, 0.08, 1}), crest = b.on({0, 1, 0.1}), tail = b.on({0, 0, -1});
	b.cone(beak - AHEAD * 0.01, beak + Vec3(0, -0.02, 0.15), 0.085, BEAK, BEAD);
	// From front to back the three plumes get shorter and lean further back: tips 0.24, 0.18 and
	// 0.12 up, and 0.1, 0.17 and 0.24 behind the crest point. Their feet start 0.09 below it.
	for (int k = 0; k < 3; ++k) b.cone(crest - Vec3(0, 0.09, 0.06 * k - 0.04), crest + Vec3(0, 0.24 - 0.06 * k, -0.1 - 0.07 * k), 0.13,
	                                   k % 2 ? dark : red);
	for (int s : {-1, 1}) {
		const Vec3 wing = b.on({s, 0, -0.1});
		b.egg(wing + Vec3(0.01 * s, 0, 0), {0.06, 0.17, 0.22}, dark, turned({0.35, 0, 0.1 * s}));
		b.egg(wing + Vec3(0.03 * s, -0.06, -0.13), {0.04, 0.09, 0.2}, dark.darkened(0.25), turned({0.35, 0.1 * s, 0.1 * s}));
		// The turn about y is against s, which swings the rear ends apart and opens the tail into
		// a fork.
		b.egg(tail + Vec3(0.05 * s, 0.03, -0.1), {0.05, 0.03, 0.19}, dark, turned({0.35, -0.2 * s, 0}));
	}
	b.eyes(0.38, 0.4, 0.085);
	b.cheeks(0.72, 0.12);
}

void raccoon(PlushBuild& b) {
	const Color grey(0.48, 0.48, 0.54), mask(0.13, 0.12, 0.14);
	b.body(grey);
	b.feet(mask);
	for (int s : {-1, 1}) {
		b.spot({0.34 * s, 0.42, 1}, {0.36, 0.24}, WHITE_FELT, -0.35 * s);  // brows over the mask
		// Centred slightly outside the eyes, which are set at 0.36 and 0.2 below, so the mask has
		// to follow if they move.
		b.patch({0.42 * s, 0.18, 1}, {0.46, 0.36}, mask, -0.4 * s);
	}
	b.patch({0, -0.28, 1}, {0.55, 0.42}, WHITE_FELT);
	b.round_ears(grey, mask, 0.6, 0.85, 0.11);
	b.snout(WHITE_FELT, 0.155, 0.02, BLACK_FELT);
	b.eyes(0.36, 0.2, 0.085, WHITE_FELT);
	b.paws(mask);
	b.ringed_tail(grey, mask);
}

void hedgehog(PlushBuild& b) {
	const Color tan(0.93, 0.8, 0.63), spines(0.38, 0.25, 0.17);
	b.body(tan);
	b.feet(tan.darkened(0.25));
	b.band(-0.97, -0.08, spines);
	Random random(7);
	constexpr int MOST = 300;
	for (int i = 0; i < MOST; ++i) {  // evenly over its back, and a fringe over its brow
		// Equal steps in height cut a sphere into bands of equal area, which is what spreads the
		// points evenly. The half step keeps up within 0.9967 of the middle, so no point falls on
		// a pole, and wide is the radius of the circle at that height.
		const double up = 1 - 2 * (i + 0.5) / MOST, wide = std::sqrt(1 - up * up);
		// Each point is turned 2.39996323 radians, about 137.5 degrees, from the last, so they
		// wind down in a spiral without lining up in columns. Since wide and up belong to a unit
		// circle, way has length 1.
		const Vec3 way = ring(i * 2.39996323) * float(wide) + Vec3(0, up, 0);
		// Leaves the belly and face bare. The front limit moves forward with height, from z = 0.08
		// at the middle to 0.38 at the top, which makes the fringe. MOST therefore counts the
		// points tried, not the quills sewn, and skipped points draw no random numbers.
		if (way.y < -0.3 || way.z > 0.08 + 0.3 * way.y) continue;
		const Vec3 at = b.on(way), n = b.normal(at);
		// The fixed shift after the normal combs all the tips slightly up and backwards.
		b.quill(at - n * 0.02, at + n * (0.13 + 0.04 * random.real()) + Vec3(0, 0.02, -0.035), 0.036, spines.lightened(0.3 * random.real()));
	}
	b.snout(tan.lightened(0.3), 0.13, -0.02, BLACK_FELT);
	b.round_ears(tan, {0.95, 0.62, 0.58}, 0.62, 0.52, 0.065);
	b.eyes(0.34, 0.2, 0.085);
	b.cheeks(0.56, -0.02);
	b.paws(tan.darkened(0.1));
}

void red_panda(PlushBuild& b) {
	const Color rust(0.8, 0.28, 0.1), dark(0.24, 0.1, 0.07);
	b.body(rust);
	b.feet(dark);
	b.patch({0, -0.42, 1}, {0.66, 0.36}, dark);
	for (int s : {-1, 1}) {
		b.patch({0.52 * s, -0.02, 1}, {0.34, 0.32}, WHITE_FELT, 0.5 * s);
		b.spot({0.32 * s, 0.46, 1}, {0.17, 0.13}, WHITE_FELT, -0.4 * s);
		// Lies at the height of the white cheek patch but further in, at 0.4 against 0.52, so the
		// two belong together when the face is changed.
		b.spot({0.4 * s, -0.02, 1}, {0.08, 0.24}, rust.darkened(0.25), 0.25 * s);  // from the eye down
	}
	b.round_ears(rust, WHITE_FELT, 0.66, 0.8, 0.125);
	b.snout(WHITE_FELT, 0.14, 0, BLACK_FELT);
	b.eyes(0.34, 0.22);
	b.paws(dark);
	b.ringed_tail(rust, {0.98, 0.68, 0.4});
}

void axolotl(PlushBuild& b) {
	const Color pink(1.0, 0.7, 0.78), gills(0.95, 0.27, 0.47);
	b.body(pink);
	b.feet(pink.darkened(0.1));
	for (int s : {-1, 1})
		for (int k = 0; k < 3; ++k) {  // feathery: a stalk with a soft end and fringes
			// The stalks fan out: before scaling, out rises by 0.1, 0.52 and 0.94, or about 5, 27
			// and 42 degrees. Without normalize the top one would come out 1.4 times as long as
			// intended.
			const Vec3 gill = b.on({0.9 * s, 0.1 + 0.34 * k, 0.42}), out = glm::normalize(Vec3(s, 0.1 + 0.42 * k, -0.25));
			b.cone(gill - out * 0.04, gill + out * 0.25, 0.062, gills);
			// The fringes sit 0.07, 0.125 and 0.18 along a stalk of 0.25 and shrink towards its
			// tip.
			for (int j = 0; j < 3; ++j) b.egg(gill + out * (0.07 + 0.055 * j) + Vec3(0, 0.03, 0), Vec3(0.034 - 0.005 * j), gills.lightened(0.25));
		}
	b.eyes(0.66, 0.16, 0.075);
	b.smile(0.08, 0.3, {0.65, 0.2, 0.34});
	b.cheeks(0.9, -0.06, gills.lightened(0.25));
	for (const Vec2& at : {Vec2(-0.2, 0.75), Vec2(0.15, 0.85), Vec2(0.32, 0.62)}) b.spot({at, 0.9}, {0.05, 0.06}, gills.lightened(0.3));
	// A thin upright fin. Its centre is 0.1 behind the body but it reaches 0.24 either way, so its
	// front end stays buried.
	b.egg(b.on({0, 0.3, -1}) - AHEAD * 0.1, {0.045, 0.17, 0.24}, pink.lightened(0.25));
}

void capybara(PlushBuild& b) {
	const Color brown(0.68, 0.47, 0.29), dark = brown.darkened(0.35);
	b.body(brown);
	b.feet(dark);
	// Nose pad, nostrils and mouth are all placed from this point and move with it. It lies 0.05
	// inside, so the muzzle, 0.15 deep, stands out by 0.1.
	const Vec3 muzzle = b.on({0, -0.02, 1}) - AHEAD * 0.05;
	b.egg(muzzle, {0.19, 0.155, 0.15}, brown.darkened(0.12));
	b.egg(muzzle + Vec3(0, 0.07, 0.1), {0.115, 0.06, 0.055}, {0.3, 0.19, 0.14});
	for (int s : {-1, 1}) b.egg(muzzle + Vec3(0.045 * s, 0.075, 0.148), {0.014, 0.02, 0.012}, BLACK_FELT, Basis(1), BEAD);
	b.thread({muzzle + Vec3(-0.07, -0.06, 0.128), muzzle + Vec3(-0.03, -0.075, 0.132), muzzle + Vec3(0.03, -0.075, 0.132),
	          muzzle + Vec3(0.07, -0.06, 0.128)}, 0.009, dark * 0.5);
	b.round_ears(brown, dark, 0.5, 0.9, 0.075);
	b.eyes(0.46, 0.24, 0.075);
	// Takes the same three numbers as eyes() above; change them together or the lids miss the
	// eyes.
	b.lids(0.46, 0.24, 0.075, brown.darkened(0.06));
	b.cheeks(0.68, 0.02, {0.98, 0.52, 0.4});
	const Vec3 head = b.on({0, 1, 0.1});  // an orange lies there
	// Its centre is 0.08 up and its radius 0.105, so it sinks 0.025 into the head instead of
	// hovering. The top is then at 0.185, and the leaves below are put at 0.19.
	b.egg(head + UP * 0.08, {0.115, 0.105, 0.115}, {1.0, 0.58, 0.08});
	for (int s : {-1, 1}) b.egg(head + Vec3(0.045 * s, 0.19, 0), {0.055, 0.014, 0.03}, {0.28, 0.6, 0.2}, turned(AHEAD, 0.5 * s));
}

void corgi(PlushBuild& b) {
	const Color ginger(0.94, 0.58, 0.24);
	b.body(ginger);
	b.feet(WHITE_FELT);
	b.patch({0, -0.32, 1}, {0.74, 0.54}, WHITE_FELT);
	b.spot({0, 0.42, 1}, {0.13, 0.56}, WHITE_FELT);
	b.pointed_ears(ginger, PINK, 0.58, 0.9, 0.3);
	b.snout(WHITE_FELT, 0.17, -0.02, BLACK_FELT);
	b.egg(b.on({0, -0.2, 1}) + Vec3(0, 0.01, 0.065), {0.045, 0.062, 0.018}, {0.98, 0.42, 0.48});
	b.eyes(0.38, 0.24);
	b.cheeks(0.62, 0.04);
	// With z at -1 these two land on the back, unlike the chest patch above.
	for (int s : {-1, 1}) b.patch({0.34 * s, -0.15, -1}, {0.34, 0.46}, WHITE_FELT, 0.15 * s);  // its famous seat
	b.egg(b.on({0, 0.22, -1}), {0.1, 0.09, 0.09}, ginger.lightened(0.2));
}

void tabby(PlushBuild& b) {
	const Color orange(0.97, 0.65, 0.32), stripe = orange.darkened(0.4), muzzle(1.0, 0.93, 0.83);
	b.body(orange);
	b.feet(muzzle);
	// Bars across the back at z -0.5, -0.08 and 0.34, narrowing from 0.72 to 0.4 towards the brow.
	for (int k = 0; k < 3; ++k) b.spot({0, 1, -0.5 + 0.42 * k}, {0.72 - 0.16 * k, 0.13}, stripe);
	for (int s : {-1, 1}) {
		for (int k = 0; k < 2; ++k) b.spot({s, 0.25 - 0.35 * k, -0.1}, {0.7, 0.15}, stripe);
		// With the upright mark sewn after the loop this makes three stripes on the forehead, the
		// outer two leaning opposite ways.
		b.spot({0.2 * s, 0.66, 1}, {0.06, 0.2}, stripe, 0.2 * s);
	}
	b.spot({0, 0.7, 1}, {0.06, 0.24}, stripe);
	b.patch({0, -0.3, 1}, {0.55, 0.42}, muzzle);
	b.pointed_ears(orange, PINK, 0.58, 0.85, 0.21);
	b.snout(muzzle, 0.13, 0.02, PINK);
	b.whiskers(WHITE_FELT, 0.24, 0.02);
	b.eyes(0.38, 0.24, 0.098, {0.32, 0.62, 0.22});
	b.paws(muzzle);
	b.tail(orange, {0.1, 0.1, 0.34}, stripe);
}

void honeybee(PlushBuild& b) {
	const Color coal(0.13, 0.1, 0.08);
	b.body({1.0, 0.78, 0.12});
	b.band(-0.36, -0.04, coal);
	b.band(-0.78, -0.55, coal);
	for (int s : {-1, 1}) {
		const Vec3 horn = b.on({0.28 * s, 1, 0.7}), wing = b.on({0.3 * s, 1, -0.15});
		b.egg(wing + Vec3(0.13 * s, 0.13, 0), {0.2, 0.022, 0.12}, {0.9, 0.97, 1.0}, turned({0.3, 0, 0.75 * s}));
		b.egg(wing + Vec3(0.13 * s, 0.05, -0.13), {0.15, 0.02, 0.09}, {0.78, 0.9, 0.98}, turned({0.3, 0.3 * s, 0.45 * s}));
		b.thread({horn - UP * 0.02, horn + Vec3(0.015 * s, 0.09, 0.03), horn + Vec3(0.06 * s, 0.16, 0.08)}, 0.015, coal);
		// The thread ends less than 0.02 from the centre of this ball, whose radius is 0.042, so
		// the end is hidden inside.
		b.egg(horn + Vec3(0.065 * s, 0.175, 0.09), Vec3(0.042), coal);
	}
	b.eyes(0.4, 0.16, 0.105);
	b.cheeks(0.66, -0.08);
	b.smile(-0.02, 0.13);
	const Vec3 sting = b.on({0, 0, -1});
	b.cone(sting + AHEAD * 0.02, sting - AHEAD * 0.12, 0.045, coal);
}

void luna_moth(PlushBuild& b) {
	const Color pale(0.94, 0.97, 0.86), green(0.6, 0.9, 0.62), plum(0.62, 0.25, 0.42);
	b.taper = 0.1;
	b.body(pale);
	b.feet(plum.lightened(0.3));
	// Nine tufts from 10 to 170 degrees, an arch over the top from one side to the other, at one
	// depth of 0.35.
	for (int k = 0; k < 9; ++k) {  // a collar of down
		const double angle = PI * (k + 0.5) / 9;
		b.egg(b.on({std::cos(angle), 0.1 + std::sin(angle), 0.35}), Vec3(0.07), WHITE_FELT);
	}
	for (int s : {-1, 1}) {
		const Vec3 wing = b.on({s, 0.35, -0.25}), horn = b.on({0.26 * s, 1, 0.62});
		const Basis upper = turned({0.9, 0, 0.5 * s}), lower = turned({0.9, 0, -0.55 * s});
		b.egg(wing + Vec3(0.17 * s, 0.13, -0.02), {0.25, 0.03, 0.16}, green, upper);
		// The first offset is in the plush's own axes and places the wing; the second is turned by
		// upper, so the spot stays on the wing's face however the wing is tilted. The plum rim
		// below is placed the same way, and all three repeat the first offset.
		b.egg(wing + Vec3(0.17 * s, 0.13, -0.02) + upper * Vec3(0.02 * s, 0.025, 0), {0.055, 0.014, 0.055}, {1.0, 0.8, 0.35}, upper);
		b.egg(wing + Vec3(0.17 * s, 0.13, -0.02) + upper * Vec3(0, 0.01, -0.145), {0.21, 0.026, 0.03}, plum, upper);
		b.egg(wing + Vec3(0.12 * s, -0.14, -0.04), {0.22, 0.025, 0.1}, green.lightened(0.2), lower);
		// Four beads climb outwards in steps of 0.05 up and 0.035 aside, their widths falling from
		// 0.045 to 0.027, close enough to overlap into one feeler.
		for (int k = 0; k < 4; ++k) {
			const Vec3 at = horn + Vec3(0.035 * s * k, 0.05 * k, 0.012 * k);
			b.egg(at, {0.045 - 0.006 * k, 0.035, 0.02}, {0.88, 0.68, 0.36}, turned(AHEAD, -0.5 * s));
		}
	}
	b.eyes(0.4, 0.16, 0.095);
	b.cheeks(0.64, -0.08);
	b.smile(-0.03, 0.09, plum);
}

void sea_turtle(PlushBuild& b) {
	const Color skin(0.55, 0.78, 0.5), shell(0.2, 0.46, 0.34), plate(0.38, 0.66, 0.42);
	b.body(shell);
	b.spot({0, -1, 0.1}, {1.1, 1.3}, CREAM);
	b.patch({0, 1, 0}, {0.34, 0.4}, plate);
	// Six plates around the top one. The half step puts k = 1 at 90 degrees, straight ahead, and k
	// = 4 straight behind.
	for (int k = 0; k < 6; ++k) {
		const Vec3 way = ring(TAU * (k + 0.5) / 6);
		b.patch({0.95 * way.x, 0.62, 0.85 * way.z}, {0.3, 0.36}, plate);
	}
	const Vec3 head = b.on({0, -0.02, 1}) + Vec3(0, 0.02, 0.05);
	b.egg(head, {0.235, 0.2, 0.2}, skin);
	for (int s : {-1, 1}) {
		const Vec3 way = glm::normalize(Vec3(0.46 * s, 0.18, 0.9));
		// A unit vector times the head's three radii, part by part, is a point on the head's
		// surface. The numbers repeat those of the egg above and must change with it, or the eyes
		// sink in or float.
		b.eye(head + way * Vec3(0.235, 0.2, 0.2), way, 0.062);
		b.egg(head + Vec3(0.135 * s, -0.045, 0.15), {0.032, 0.022, 0.016}, PlushBuild::ROSE, turned(UP, 0.7 * s));
		b.egg(b.on({s, -0.35, 0.75}) + Vec3(0.14 * s, 0.01, 0.03), {0.24, 0.045, 0.11}, skin, turned({0, 0.55 * s, 0.2 * s}));
		b.egg(b.on({s, -0.35, -0.75}) + Vec3(0.06 * s, 0, -0.03), {0.14, 0.045, 0.09}, skin, turned({0, -0.6 * s, 0}));
	}
	b.thread({head + Vec3(-0.055, -0.045, 0.19), head + Vec3(-0.028, -0.065, 0.188), head + Vec3(0.028, -0.065, 0.188),
	          head + Vec3(0.055, -0.045, 0.19)}, 0.009, BLACK_FELT);
}

void hummingbird(PlushBuild& b) {
	const Color green(0.05, 0.66, 0.45), ruby(0.93, 0.1, 0.32);
	b.taper = 0.14;
	b.body(green);
	b.feet({0.3, 0.28, 0.3});
	b.spot({0, -0.44, 1}, {1.0, 0.6}, WHITE_FELT);
	b.patch({0, -0.2, 1}, {0.84, 0.58}, ruby);
	const Vec3 beak = b.on({0, 0.22, 1}), tail = b.on({0, -0.1, -1});
	b.cone(beak - AHEAD * 0.02, beak + Vec3(0, 0.01, 0.36), 0.04, {0.16, 0.14, 0.18}, BEAD);
	for (int s : {-1, 1}) {
		const Vec3 wing = b.on({s, 0.3, -0.1});
		// The feathers step down and back from the shoulder while their roll goes from 0.6 through
		// 0.3 to 0, so the lowest lies flat.
		for (int k = 0; k < 3; ++k)  // feathers, spread back and up
			b.egg(wing + Vec3((0.12 - 0.03 * k) * s, 0.08 - 0.07 * k, -0.09 - 0.04 * k), {0.2 - 0.03 * k, 0.024, 0.07},
			      lerp(green, Color(0.1, 0.4, 0.6), 0.3 * k),
			      turned({0.4, 0.7 * s, (0.6 - 0.3 * k) * s}));
	}
	// k is true for -1 and 1 alike, so only the middle feather keeps the plain green; the outer
	// two splay to their own sides.
	for (int k : {-1, 0, 1}) b.egg(tail + Vec3(0.07 * k, 0.03, -0.1), {0.045, 0.022, 0.16}, k ? green.darkened(0.35) : green,
	                               turned({0.3, -0.4 * k, 0}));
	b.eyes(0.44, 0.3, 0.09);
	b.cheeks(0.8, 0.1);
}

void koi(PlushBuild& b) {
	const Color fin(1.0, 0.62, 0.36), orange(0.98, 0.36, 0.08);
	b.body(WHITE_FELT);
	// The four spots are placed one by one, outside the mirrored loop, to keep the markings
	// uneven.
	b.spot({0.05, 0.85, 0.75}, {0.52, 0.42}, orange);
	b.spot({-0.75, 0.35, -0.35}, {0.5, 0.5}, orange.darkened(0.08));
	b.spot({0.6, 0.75, -0.6}, {0.42, 0.42}, orange);
	b.spot({0.85, 0.05, -0.15}, {0.26, 0.26}, {0.16, 0.14, 0.15});
	const Vec3 tail = b.on({0, 0.05, -1}), mouth = b.on({0, -0.14, 1});
	for (int s : {-1, 1}) {
		// Here s means up and down, not left and right: the two lobes sit above and below the
		// middle and tilt apart towards the rear.
		b.egg(tail + Vec3(0, 0.1 * s, -0.14), {0.035, 0.1, 0.2}, fin, turned({0.55 * s, 0, 0}));
		b.egg(b.on({s, -0.3, 0.35}) + Vec3(0.1 * s, -0.02, -0.03), {0.17, 0.026, 0.1}, fin, turned({0, 0.5 * s, -0.35 * s}));
		const Vec3 barbel = b.on({0.2 * s, -0.2, 1});
		b.thread({barbel, barbel + Vec3(0.05 * s, -0.03, 0.04), barbel + Vec3(0.1 * s, -0.09, 0.045)}, 0.014, fin);
	}
	b.egg(mouth, {0.085, 0.06, 0.045}, {1.0, 0.72, 0.66});
	b.egg(mouth + Vec3(0, 0, 0.035), {0.045, 0.028, 0.02}, {0.7, 0.25, 0.28});
	// Three thin blades along the back, 0.3 apart and lower towards the tail. The turn of -0.5
	// about x leans their tops backwards.
	for (int k = 0; k < 3; ++k) b.egg(b.on({0, 1, 0.25 - 0.3 * k}) + UP * 0.02, {0.026, 0.13 - 0.03 * k, 0.12}, fin, turned({-0.5, 0, 0}));
	b.eyes(0.52, 0.14, 0.09);
	b.cheeks(0.72, -0.1);
}

void narwhal(PlushBuild& b) {
	const Color blue(0.42, 0.6, 0.78), dark = blue.darkened(0.28);
	b.body(blue);
	b.patch({0, -0.5, 0.8}, {0.86, 0.62}, {0.9, 0.95, 0.98});
	Random random(3);
	for (int i = 0; i < 14; ++i) {
		// The variables are set from left to right, so the four draws have a fixed order; swapping
		// them would move the whole pattern. The ranges for y and z keep the spots high and away
		// from the front.
		const double x = random.real(-1, 1), y = random.real(0.45, 1), z = random.real(-1, 0.5), size = random.real(0.05, 0.1);
		b.spot({x, y, z}, {size, 1.3 * size}, dark);
	}
	const Vec3 tusk = b.on({0, 0.72, 0.9}), way = glm::normalize(Vec3(0, 0.8, 0.55));
	b.cone(tusk - way * 0.04, tusk + way * 0.44, 0.062, CREAM);
	std::vector<Vec3> twist;  // a golden thread winds up it
	for (int i = 0; i <= 24; ++i) {
		// Follows the taper of the tusk: at the foot it is 0.062, the radius given to the cone,
		// and at the end about 0.017.
		const double share = i / 24.0, wide = 0.056 * std::pow(1 - 0.9 * share, 0.7) + 0.006;
		// aside and way are at right angles and of length 1, so back is too, and the two span a
		// circle around the tusk. That holds only while way has no x part. Five turns in 24 steps
		// make 75 degrees a step.
		const Vec3 aside(1, 0, 0), back = glm::cross(aside, way);
		twist.push_back(tusk + way * (0.34 * share) + (aside * std::cos(share * 5 * TAU) + back * std::sin(share * 5 * TAU)) * wide);
	}
	b.thread(twist, 0.009, {0.95, 0.7, 0.28});
	const Vec3 tail = b.on({0, 0.15, -1});
	for (int s : {-1, 1}) {
		b.egg(tail + Vec3(0.13 * s, 0.05, -0.13), {0.18, 0.035, 0.09}, dark, turned({0.3, 0.5 * s, 0}));
		b.egg(b.on({s, -0.4, 0.3}) + Vec3(0.07 * s, -0.02, 0), {0.15, 0.035, 0.09}, dark, turned({0, 0.4 * s, -0.4 * s}));
	}
	b.eyes(0.5, 0.1, 0.088);
	b.cheeks(0.76, -0.1);
	b.smile(-0.06, 0.14);
}

void opossum(PlushBuild& b) {
	const Color grey(0.82, 0.8, 0.84), dark(0.2, 0.18, 0.2);
	b.body(grey);
	b.feet(PINK);
	b.patch({0, 0.12, 1}, {0.82, 0.88}, WHITE_FELT);
	for (int s : {-1, 1}) b.spot({0.36 * s, 0.27, 1}, {0.22, 0.27}, {0.5, 0.47, 0.5}, -0.4 * s);
	b.spot({0, 0.62, 1}, {0.07, 0.3}, grey.darkened(0.2));
	b.round_ears(dark, PINK, 0.66, 0.76, 0.12);
	const Vec3 muzzle = b.on({0, 0.02, 1}), nose = muzzle + Vec3(0, -0.03, 0.17);
	// Runs 0.03 past the centre of the nose, less than the nose's radius of 0.048, so the point of
	// the cone is hidden in it.
	b.cone(muzzle - AHEAD * 0.05, nose + AHEAD * 0.03, 0.13, WHITE_FELT);
	b.egg(nose, Vec3(0.048), PINK, Basis(1), BEAD);
	b.whiskers({0.3, 0.28, 0.3}, 0.2, -0.02);
	b.eyes(0.35, 0.24, 0.08);
	b.cheeks(0.58, 0.02);
	b.paws(PINK);
	const Vec3 tail = b.on({0.25, -0.25, -1});  // it curls
	std::vector<Vec3> curl;
	// Thirteen points through 5.4 radians, most of a full turn, starting exactly at tail. The
	// steady rise of 0.012 a step keeps the coil from closing on itself, and the backward steps
	// shrink along the way.
	for (int i = 0; i <= 12; ++i) curl.push_back(tail + Vec3(0.1 - 0.1 * std::cos(0.45 * i), 0.11 * std::sin(0.45 * i) + 0.012 * i,
	                                                         -0.035 * i * (1 - 0.03 * i)));
	b.thread(curl, 0.042, PINK);
}

void highland_cow(PlushBuild& b) {
	const Color ginger(0.84, 0.43, 0.16);
	b.body(ginger);
	b.feet({0.4, 0.2, 0.11});
	for (int s : {-1, 1}) {
		horn(b, b.on({0.8 * s, 0.72, 0.3}), s, 0.32, CREAM);
		b.egg(b.on({s, 0.3, 0.42}) + Vec3(0.08 * s, -0.01, 0), {0.14, 0.055, 0.08}, ginger.darkened(0.15), turned(AHEAD, -0.3 * s));
	}
	// Flat beads take the place of eyes() and sit 0.04 below the height given to lids(), at the
	// same 0.38 to the side.
	for (int s : {-1, 1}) b.egg(b.on({0.38 * s, 0.1, 1}), {0.09, 0.034, 0.04}, BLACK_FELT, turned({0, 0.4 * s, -0.12 * s}), BEAD);
	b.lids(0.38, 0.14, 0.085, ginger.darkened(0.06));  // all but shut
	b.snout({0.98, 0.74, 0.68}, 0.2, -0.16, {0.55, 0.27, 0.28});
	Random random(9);
	for (int k = -5; k <= 5; ++k) {  // a fringe that hangs into its eyes
		std::vector<Vec3> lock;
		// The square makes the middle locks hang lowest: before chance is added, low is 0.1 at k =
		// 0 and 0.6 at k = 5.
		const double low = 0.1 + 0.02 * k * k + 0.16 * random.real(), aside = 0.05 * random.real(-1, 1);
		for (int i = 0; i <= 5; ++i) {
			// Goes from the crown forward and down to low, while the locks spread to 1.8 times
			// their spacing: the outermost runs from 0.35 to 0.63 aside.
			const Vec3 at = b.on({0.07 * k * (1 + 0.16 * i) + aside * i / 5, lerp(1.0, low, i / 5.0), lerp(0.45, 1.0, i / 5.0)});
			// The stand-off grows from 0.03 at the root to 0.09 at the tip, so the hair hangs
			// clear of the face.
			lock.push_back(at + b.normal(at) * float(0.03 + 0.012 * i));
		}
		b.thread(lock, 0.05, ginger.lightened(0.05 + 0.33 * random.real()), 0.45);
	}
	b.cone(b.on({0, 0, -1}), b.on({0, 0, -1}) + Vec3(0.05, -0.12, -0.2), 0.06, ginger.lightened(0.2));
}

void peacock(PlushBuild& b) {
	const Color blue(0.06, 0.32, 0.78), green(0.06, 0.56, 0.36), gold(1.0, 0.76, 0.2);
	b.taper = 0.16;
	b.body(blue);
	b.feet(BEAK);
	for (int k = 0; k < 7; ++k) {
		// Seven feathers, 0.4 radians apart, from -1.2 to 1.2 with the middle one upright.
		const double angle = -1.2 + 2.4 * k / 6;
		const Vec3 foot = b.on({0.9 * std::sin(angle), 0.45 + 0.45 * std::cos(angle), -1}) + AHEAD * 0.06;
		// The right-hand turn acts first: it rolls the feather to its place in the fan, and then
		// the whole fan is tipped back by 0.25. Offsets multiplied by fan are thus along the
		// feather's own length and face.
		const Basis fan = turned({-0.25, 0, 0}) * turned(AHEAD, -angle);
		b.egg(foot + fan * Vec3(0, 0.2, -0.04 - 0.012 * (k % 2)), {0.095, 0.28, 0.025}, k % 2 ? green.darkened(0.2) : green, fan);
		// The three rings are stacked by depth: their fronts come to 0.010, 0.024 and 0.032, so
		// each smaller one shows in front of the larger.
		b.egg(foot + fan * Vec3(0, 0.35, -0.012), {0.062, 0.075, 0.022}, gold, fan);
		b.egg(foot + fan * Vec3(0, 0.35, 0.008), {0.042, 0.05, 0.016}, {0.08, 0.6, 0.65}, fan);
		b.egg(foot + fan * Vec3(0, 0.34, 0.022), {0.022, 0.026, 0.01}, {0.1, 0.12, 0.5}, fan);
	}
	for (int k = -1; k <= 1; ++k) {
		const Vec3 crest = b.on({0.16 * k, 1, 0.42}), end = crest + Vec3(0.06 * k, 0.14, 0.02);
		b.thread({crest - UP * 0.02, lerp(crest, end, 0.5), end}, 0.012, blue);
		b.egg(end, Vec3(0.036), {0.1, 0.75, 0.7});
	}
	for (int s : {-1, 1}) b.spot({0.37 * s, 0.24, 1}, {0.3, 0.34}, WHITE_FELT);
	b.patch({0, -0.4, 1}, {0.5, 0.36}, {0.1, 0.6, 0.62});
	const Vec3 beak = b.on({0, 0.12, 1});
	b.cone(beak - AHEAD * 0.01, beak + Vec3(0, -0.04, 0.12), 0.05, gold, BEAD);
	b.eyes(0.36, 0.24, 0.088);
	b.cheeks(0.74, 0.04);
}

}  // namespace

// The ids and their order match those of Prizes::ALL. A new animal needs a row in both, and its
// function must stand above this table.
const std::vector<PlushKind> PLUSH_KINDS = {
	{"fox", {0.5, 0.38, 0.44}, fox},
	{"owl", {0.44, 0.42, 0.42}, owl},
	{"otter", {0.58, 0.34, 0.4}, otter},
	{"octopus", {0.48, 0.42, 0.48}, octopus},
	{"bison", {0.58, 0.44, 0.48}, bison},
	{"cardinal", {0.4, 0.38, 0.38}, cardinal},
	{"raccoon", {0.5, 0.38, 0.44}, raccoon},
	{"hedgehog", {0.46, 0.34, 0.42}, hedgehog},
	{"red_panda", {0.48, 0.38, 0.44}, red_panda},
	{"axolotl", {0.54, 0.32, 0.4}, axolotl},
	{"capybara", {0.58, 0.42, 0.46}, capybara},
	{"corgi", {0.52, 0.38, 0.44}, corgi},
	{"tabby", {0.46, 0.4, 0.42}, tabby},
	{"honeybee", {0.44, 0.36, 0.4}, honeybee},
	{"luna_moth", {0.42, 0.34, 0.38}, luna_moth},
	{"sea_turtle", {0.56, 0.32, 0.5}, sea_turtle},
	{"hummingbird", {0.4, 0.36, 0.38}, hummingbird},
	{"koi", {0.58, 0.34, 0.38}, koi},
	{"narwhal", {0.58, 0.38, 0.44}, narwhal},
	{"opossum", {0.5, 0.36, 0.42}, opossum},
	{"highland_cow", {0.56, 0.44, 0.48}, highland_cow},
	{"peacock", {0.46, 0.4, 0.42}, peacock},
};
