/*
 * Plants the small scenery: groups of trees, things of the shore, and ducks. Each builder returns
 * a Site holding a name and a function that later fills a Plot. Chance comes from the plot's own
 * random source, so adding, removing or reordering a draw changes what follows it.
 */
#include "land.h"

#include "art/paint/felt.h"

namespace {

// As many trees as a tile holds, of these kinds; the tallest stand at the back.
Site wood(const char* name, std::vector<Plot::Leaf> leaves) {
	return {name, [=](Plot& plot) {
		plot.ground(Skin::lawn);
		// The middle number is the tree's height, not a position; at is built with y = 0.
		static constexpr Vec3 SPOTS[] = {{-0.3f, 0.62f, -0.3f}, {0.06f, 0.68f, -0.3f}, {0.36f, 0.52f, -0.26f}, {-0.32f, 0.54f, 0.06f}, {0.04f, 0.58f, 0.02f}, {0.34f, 0.46f, 0.12f}, {-0.24f, 0.42f, 0.36f}, {0.12f, 0.4f, 0.34f}};
		int i = 0;
		for (const Vec3& spot : SPOTS) {
			const Vec3 at(spot.x + plot.random.real(-0.05, 0.05), 0, spot.z + plot.random.real(-0.05, 0.05));
			// About seven of the eight spots get a tree. The counter also advances over skipped
			// ones, so a spot keeps its kind, and leaves must hold at least one entry.
			if (plot.random.real() < 0.88) plot.tree(at, spot.y * plot.random.real(0.85, 1.1), leaves[i % leaves.size()]);
			++i;
		}
		for (int bushes = 0; bushes < 4; ++bushes) plot.bush({plot.random.real(-0.42, 0.42), 0, plot.random.real(0.1, 0.44)}, plot.random.real(0.03, 0.055));
	}, false};
}

Site reeds(const char* name, int count, bool cattails) {
	return {name, [=](Plot& plot) {
		for (int i = 0; i < count; ++i) {
			const Vec3 foot(plot.random.real(-0.12, 0.12), -0.01, plot.random.real(-0.05, 0.05));
			const Vec3 top = foot + Vec3(plot.random.real(-0.04, 0.04), plot.random.real(0.12, 0.24), plot.random.real(-0.03, 0.03));
			plot.rod({foot, glm::mix(foot, top, 0.6f), top}, 0.005, Stuff::paint(Color(0.36, 0.58, 0.24).lightened(plot.random.real(0, 0.25)), 0.8));
			// Each third reed gets a head, so twelve reeds carry four. Without cattails, three
			// flat green discs are laid at the foot instead.
			if (cattails && i % 3 == 0) plot.egg(top, {0.012, 0.035, 0.012}, Stuff::paint({0.46, 0.28, 0.16}, 0.9));
		}
		if (!cattails)
			for (int i = 0; i < 3; ++i) plot.can({-0.1 + 0.09 * i, 0, 0.09 - 0.03 * i}, 0.03, 0.006, Stuff::paint({0.32, 0.62, 0.32}, 0.6));
	}, false};
}
void rocks(Plot& plot) {
	for (int i = 0; i < 5; ++i) {
		const double size = plot.random.real(0.03, 0.07);
		// The centre is just a fifth of the size above ground, so the stone is partly sunk.
		plot.egg({plot.random.real(-0.13, 0.13), size * 0.2, plot.random.real(-0.05, 0.05)}, Vec3(1.2, 0.8, 1) * float(size), Stuff::paint(Color(0.66, 0.64, 0.62).lightened(plot.random.real(0, 0.3)), 0.9));
	}
}

// It goes toward +x, in the game's own size before it is drawn larger.
Site duck(const char* name, const Color& down, double size, bool calls) {
	return {name, [=](Plot& plot) {
		// The duck is modelled facing +z, with its beak at 1.32, in units far larger than the
		// tile.
		Felt felt;
		felt.egg({0, 0.9, -0.1}, {0.72, 0.6, 1.0}, down).egg({0, 1.2, -0.95}, {0.3, 0.26, 0.4}, down).egg({0, 1.75, 0.72}, {0.52, 0.52, 0.52}, down, {0, 0, 0}, 0.2);
		felt.egg({0.66, 0.95, -0.2}, {0.16, 0.36, 0.62}, down.darkened(0.08)).egg({-0.66, 0.95, -0.2}, {0.16, 0.36, 0.62}, down.darkened(0.08));
		felt.eyes({0.6, 0.35, 1}, 0.09);
		// A calling duck has its upper beak raised by 0.1 and a second, lower one added, which
		// opens the mouth.
		felt.bead({0, calls ? 1.78 : 1.68, 1.32}, {0.24, 0.09, 0.3}, {1, 0.6, 0.1});
		if (calls) felt.bead({0, 1.52, 1.24}, {0.2, 0.07, 0.24}, {0.95, 0.5, 0.08});
		for (double side : {-0.3, 0.3}) felt.bead({side, 0.1, 0.15}, {0.2, 0.08, 0.34}, {1, 0.6, 0.1});
		// The quarter turn brings +z round to +x, and the scale shrinks the model: at 0.05 the
		// beak sits 0.066 ahead.
		felt.put(plot.scene(), {turned(Vec3(0, PI / 2, 0)) * float(size), {0, 0, 0}});
	}, false};
}

}  // namespace

std::vector<Site> Land::woods() {
	using P = Plot;
	// Repeating a kind makes it more common. In tree_e one of five entries is AUTUMN, which falls
	// on the second and seventh spots.
	return {wood("tree_a", {P::ROUND}), wood("tree_b", {P::PINE}), wood("tree_c", {P::ROUND, P::PINE, P::ROUND}), wood("tree_d", {P::ROUND, P::ROUND, P::TALL}),
		wood("tree_e", {P::ROUND, P::AUTUMN, P::ROUND, P::ROUND, P::ROUND}), wood("tree_f", {P::PINE, P::PINE, P::ROUND})};
}
std::vector<Site> Land::shore() { return {reeds("reeds_a", 12, true), reeds("reeds_b", 9, false), {"rocks_a", rocks, false}}; }
std::vector<Site> Land::ducks() {
	// The first two differ in the beak alone; the third is yellow and a little over half their
	// size.
	return {duck("duck_a", {1, 0.98, 0.92}, 0.05, false), duck("duck_b", {1, 0.98, 0.92}, 0.05, true), duck("duck_c", {1, 0.86, 0.3}, 0.028, false)};
}
