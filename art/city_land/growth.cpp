#include "land.h"

#include "art/paint/felt.h"

namespace {

// A few trees that keep to their tile.
Site wood(const char* name, std::vector<std::pair<Vec3, Plot::Leaf>> trees) {
	return {name, [=](Plot& plot) {
		plot.ground(Skin::lawn);
		for (const auto& [at, leaf] : trees) plot.tree({at.x, 0, at.z}, at.y, leaf);
		for (int i = 0; i < 4; ++i) plot.bush({plot.random.real(-0.4, 0.4), 0, plot.random.real(-0.4, 0.4)}, plot.random.real(0.03, 0.055));
	}, false};
}

Site reeds(const char* name, int count, bool cattails) {
	return {name, [=](Plot& plot) {
		for (int i = 0; i < count; ++i) {
			const Vec3 foot(plot.random.real(-0.12, 0.12), -0.01, plot.random.real(-0.05, 0.05));
			const Vec3 top = foot + Vec3(plot.random.real(-0.04, 0.04), plot.random.real(0.12, 0.24), plot.random.real(-0.03, 0.03));
			plot.rod({foot, glm::mix(foot, top, 0.6f), top}, 0.005, Stuff::paint(Color(0.36, 0.58, 0.24).lightened(plot.random.real(0, 0.25)), 0.8));
			if (cattails && i % 3 == 0) plot.egg(top, {0.012, 0.035, 0.012}, Stuff::paint({0.46, 0.28, 0.16}, 0.9));
		}
		if (!cattails)
			for (int i = 0; i < 3; ++i) plot.can({-0.1 + 0.09 * i, 0, 0.09 - 0.03 * i}, 0.03, 0.006, Stuff::paint({0.32, 0.62, 0.32}, 0.6));
	}, false};
}
void rocks(Plot& plot) {
	for (int i = 0; i < 5; ++i) {
		const double size = plot.random.real(0.03, 0.07);
		plot.egg({plot.random.real(-0.13, 0.13), size * 0.2, plot.random.real(-0.05, 0.05)}, Vec3(1.2, 0.8, 1) * float(size), Stuff::paint(Color(0.66, 0.64, 0.62).lightened(plot.random.real(0, 0.3)), 0.9));
	}
}

// It goes toward +x, in the game's own size before it is drawn larger.
Site duck(const char* name, const Color& down, double size, bool calls) {
	return {name, [=](Plot& plot) {
		Felt felt;
		felt.egg({0, 0.9, -0.1}, {0.72, 0.6, 1.0}, down).egg({0, 1.2, -0.95}, {0.3, 0.26, 0.4}, down).egg({0, 1.75, 0.72}, {0.52, 0.52, 0.52}, down, {0, 0, 0}, 0.2);
		felt.egg({0.66, 0.95, -0.2}, {0.16, 0.36, 0.62}, down.darkened(0.08)).egg({-0.66, 0.95, -0.2}, {0.16, 0.36, 0.62}, down.darkened(0.08));
		felt.eyes({0.6, 0.35, 1}, 0.09);
		felt.bead({0, calls ? 1.78 : 1.68, 1.32}, {0.24, 0.09, 0.3}, {1, 0.6, 0.1});
		if (calls) felt.bead({0, 1.52, 1.24}, {0.2, 0.07, 0.24}, {0.95, 0.5, 0.08});
		for (double side : {-0.3, 0.3}) felt.bead({side, 0.1, 0.15}, {0.2, 0.08, 0.34}, {1, 0.6, 0.1});
		felt.put(plot.scene(), {turned(Vec3(0, PI / 2, 0)) * float(size), {0, 0, 0}});
	}, false};
}

}  // namespace

std::vector<Site> Land::woods() {
	using P = Plot;
	return {
		wood("tree_a", {{{-0.2, 0.52, -0.16}, P::ROUND}, {{0.22, 0.44, 0.0}, P::ROUND}, {{-0.1, 0.4, 0.28}, P::ROUND}}),
		wood("tree_b", {{{-0.22, 0.6, -0.05}, P::PINE}, {{0.12, 0.7, -0.2}, P::PINE}, {{0.2, 0.5, 0.2}, P::PINE}}),
		wood("tree_c", {{{0.0, 0.62, -0.14}, P::ROUND}, {{-0.25, 0.5, 0.18}, P::PINE}, {{0.26, 0.36, 0.22}, P::ROUND}}),
		wood("tree_d", {{{-0.2, 0.5, 0.0}, P::TALL}, {{0.16, 0.58, -0.2}, P::TALL}, {{0.2, 0.42, 0.22}, P::ROUND}}),
		wood("tree_e", {{{-0.16, 0.54, -0.2}, P::AUTUMN}, {{0.24, 0.48, 0.04}, P::ROUND}, {{-0.16, 0.42, 0.26}, P::ROUND}}),
		wood("tree_f", {{{-0.24, 0.66, -0.1}, P::PINE}, {{0.2, 0.56, -0.1}, P::PINE}, {{0.0, 0.42, 0.26}, P::ROUND}}),
	};
}
std::vector<Site> Land::shore() { return {reeds("reeds_a", 12, true), reeds("reeds_b", 9, false), {"rocks_a", rocks, false}}; }
std::vector<Site> Land::ducks() {
	return {duck("duck_a", {1, 0.98, 0.92}, 0.05, false), duck("duck_b", {1, 0.98, 0.92}, 0.05, true), duck("duck_c", {1, 0.86, 0.3}, 0.028, false)};
}
