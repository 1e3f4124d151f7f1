#include "src/prizes/plush/plush_kinds.h"

#include "engine/base/random.h"

namespace {

constexpr Color BLACK_FELT = PlushBuild::DARK, WHITE_FELT(0.97, 0.95, 0.9), CREAM(0.98, 0.9, 0.74), PINK(0.98, 0.62, 0.66);
constexpr auto BEAD = PlushBuild::BEAD;
const Vec3 UP(0, 1, 0), AHEAD(0, 0, 1);

void fox(PlushBuild& b) {
	const Color orange(0.93, 0.42, 0.12);
	b.body(orange);
	b.feet(BLACK_FELT);
	b.patch({0, -0.25, 1}, {0.62, 0.5}, WHITE_FELT);
	b.pointed_ears(orange, BLACK_FELT, 0.5, 0.95, 0.24);
	b.snout({0.98, 0.93, 0.86}, 0.2, 0, BLACK_FELT);
	b.eyes(0.36, 0.3);
	b.tail(orange, {0.2, 0.18, 0.34}, WHITE_FELT);
}

void owl(PlushBuild& b) {
	const Color brown(0.55, 0.36, 0.22);
	b.body(brown);
	b.feet({0.98, 0.65, 0.2});
	b.patch({0, -0.3, 1}, {0.6, 0.55}, {0.95, 0.85, 0.66});
	for (int s : {-1, 1}) {
		const Vec3 eye = b.on({0.38 * s, 0.32, 1}), n = b.normal(eye), tuft = b.on({0.5 * s, 1, 0.25});
		b.disc(eye, n, 0.15, {0.98, 0.93, 0.8});
		b.egg(eye + n * 0.02, Vec3(0.075), BLACK_FELT, Basis(1), BEAD);
		b.glint(eye + n * 0.07 + Vec3(-0.02, 0.025, 0), 0.02);
		b.cone(tuft, tuft + Vec3(0.08 * s, 0.17, 0), 0.07, brown);
		b.egg(b.on({s, 0, -0.1}), {0.08, 0.62 * b.r.y, 0.6 * b.r.z}, brown.darkened(0.25));
	}
	const Vec3 beak = b.on({0, 0.08, 1});
	b.cone(beak, beak + Vec3(0, -0.06, 0.1), 0.05, {0.98, 0.65, 0.2}, BEAD);
}

void otter(PlushBuild& b) {
	const Color brown(0.48, 0.3, 0.18);
	b.body(brown);
	b.feet(brown.darkened(0.25));
	b.patch({0, -0.1, 1}, {0.55, 0.55}, {0.83, 0.7, 0.52});
	b.round_ears(brown, {0.35, 0.2, 0.12}, 0.62, 0.72, 0.08);
	b.snout({0.86, 0.74, 0.58}, 0.16, 0.05, BLACK_FELT);
	b.eyes(0.4, 0.3);
	b.tail(brown, {0.14, 0.11, 0.42});
}

void octopus(PlushBuild& b) {
	const Color purple(0.5, 0.24, 0.62);
	b.body(purple);
	for (int k = 0; k < 8; ++k) {
		const double angle = TAU * (k + 0.5) / 8;
		const Vec3 out(std::cos(angle), 0, std::sin(angle));
		b.egg(b.on(out + Vec3(0, -0.55, 0)) + out * 0.1, {0.1, 0.08, 0.17}, purple.lightened(0.08), turned(UP, PI / 2 - angle));
	}
	b.eyes(0.42, 0.18, 0.105);
	for (int k = 0; k < 5; ++k) b.egg(b.on({-0.4 + 0.2 * k, 0.75, 0.6 - 0.15 * std::abs(k - 2)}), Vec3(0.045), {0.78, 0.55, 0.9});
}

void bison(PlushBuild& b) {
	b.body({0.3, 0.19, 0.12});
	b.feet({0.16, 0.1, 0.07});
	b.egg(b.on({0, 1, -0.3}) - Vec3(0, 0.06, 0), b.r * Vec3(0.8, 0.5, 0.7), {0.55, 0.38, 0.22});
	b.egg(b.on({0, 0.55, 0.85}), {0.3, 0.16, 0.14}, {0.48, 0.32, 0.18});
	for (int s : {-1, 1}) {
		const Vec3 horn = b.on({0.75 * s, 0.75, 0.45});
		b.cone(horn, horn + Vec3(0.2 * s, 0.14, 0.02), 0.06, CREAM);
	}
	b.snout({0.2, 0.13, 0.09}, 0.17, -0.05, BLACK_FELT);
	b.eyes(0.42, 0.28);
}

void cardinal(PlushBuild& b) {
	const Color red(0.86, 0.1, 0.1);
	b.body(red);
	b.feet({1.0, 0.55, 0.12});
	b.patch({0, 0.12, 1}, {0.5, 0.42}, BLACK_FELT);
	const Vec3 beak = b.on({0, 0.1, 1}), crest = b.on({0, 1, 0.2}), tail = b.on({0, -0.1, -1});
	b.cone(beak, beak + Vec3(0, -0.03, 0.17), 0.07, {1.0, 0.55, 0.12}, BEAD);
	b.cone(crest, crest + Vec3(0, 0.2, -0.16), 0.1, red);
	for (int s : {-1, 1}) b.egg(b.on({s, -0.05, -0.2}), {0.07, 0.6 * b.r.y, 0.62 * b.r.z}, red.darkened(0.3));
	b.cone(tail, tail + Vec3(0, 0.06, -0.24), 0.11, red.darkened(0.3));
	b.eyes(0.42, 0.38, 0.074);
}

void raccoon(PlushBuild& b) {
	const Color grey(0.55, 0.55, 0.57);
	b.body(grey);
	b.feet({0.15, 0.14, 0.15});
	b.patch({0, 0.32, 1}, {0.98, 0.42}, {0.12, 0.11, 0.12});
	b.patch({0, -0.3, 1}, {0.5, 0.42}, WHITE_FELT);
	b.round_ears(grey, BLACK_FELT, 0.55, 0.8, 0.1);
	b.snout(WHITE_FELT, 0.15, 0.05, BLACK_FELT);
	b.eyes(0.36, 0.33, 0.075, WHITE_FELT);
	b.ringed_tail(grey, {0.15, 0.14, 0.15});
}

void hedgehog(PlushBuild& b) {
	const Color tan(0.9, 0.76, 0.58), spines(0.36, 0.24, 0.16);
	b.body(tan);
	b.feet(tan.darkened(0.2));
	Random random(7);
	for (int i = 0; i < 60; ++i) {
		const double x = random.real(-1, 1), y = random.real(0, 1), z = random.real(-1, 0.25);
		if (x * x + y * y + z * z < 0.09) continue;
		const Vec3 at = b.on({x, y, z}), n = b.normal(at);
		b.cone(at - n * 0.03, at + n * 0.13, 0.05, spines.lightened(random.real() * 0.15));
	}
	b.snout(tan.darkened(0.05), 0.13, 0, BLACK_FELT);
	b.round_ears(tan, {0.8, 0.55, 0.5}, 0.55, 0.62, 0.06);
	b.eyes(0.34, 0.25, 0.074);
}

void red_panda(PlushBuild& b) {
	const Color rust(0.78, 0.3, 0.12);
	b.body(rust);
	b.feet({0.25, 0.1, 0.07});
	for (int s : {-1, 1}) b.patch({0.5 * s, 0.1, 1}, {0.22, 0.2}, WHITE_FELT);
	b.patch({0, -0.45, 1}, {0.5, 0.3}, {0.25, 0.1, 0.07});
	b.pointed_ears(rust, WHITE_FELT, 0.6, 0.82, 0.16);
	b.snout(WHITE_FELT, 0.14, 0, BLACK_FELT);
	b.eyes(0.34, 0.3);
	b.ringed_tail(rust, {0.4, 0.14, 0.06});
}

void axolotl(PlushBuild& b) {
	const Color pink(1.0, 0.68, 0.76);
	b.body(pink);
	b.feet(pink.darkened(0.08));
	for (int s : {-1, 1})
		for (int k = 0; k < 3; ++k) {
			const Vec3 gill = b.on({0.9 * s, 0.3 + 0.25 * k, 0.45});
			b.cone(gill, gill + Vec3(0.2 * s, 0.06 + 0.07 * k, -0.06), 0.05, {0.95, 0.3, 0.5});
		}
	b.eyes(0.62, 0.25, 0.068);
	b.patch({0, -0.05, 1}, {0.22, 0.03}, {0.6, 0.25, 0.35});
	b.egg(b.on({0, 0.3, -1}) - AHEAD * 0.08, {0.04, 0.15, 0.2}, pink.lightened(0.15));
}

void capybara(PlushBuild& b) {
	const Color brown(0.62, 0.43, 0.28);
	b.body(brown);
	b.feet(brown.darkened(0.35));
	b.egg(b.on({0, 0, 1}) - AHEAD * 0.06, {0.28, 0.24, 0.16}, brown.darkened(0.15));
	b.egg(b.on({0, 0.08, 1}) + AHEAD * 0.04, {0.11, 0.06, 0.05}, {0.25, 0.16, 0.12}, Basis(1), BEAD);
	b.round_ears(brown, brown.darkened(0.3), 0.45, 0.9, 0.06);
	b.eyes(0.48, 0.42, 0.062);
	const Vec3 head = b.on({0, 1, 0.1});  // an orange lies there
	b.egg(head + UP * 0.08, Vec3(0.1), {1.0, 0.65, 0.12});
	b.egg(head + Vec3(0.04, 0.2, 0), {0.05, 0.02, 0.03}, {0.3, 0.6, 0.2});
}

void corgi(PlushBuild& b) {
	const Color ginger(0.92, 0.6, 0.28);
	b.body(ginger);
	b.feet(WHITE_FELT);
	b.patch({0, -0.3, 1}, {0.58, 0.58}, WHITE_FELT);
	b.pointed_ears(ginger, PINK, 0.55, 0.9, 0.27);
	b.snout(WHITE_FELT, 0.17, 0, BLACK_FELT);
	b.egg(b.on({0, -0.25, 1}) + Vec3(0, -0.02, 0.02), {0.05, 0.06, 0.03}, {0.95, 0.4, 0.45});
	b.eyes(0.36, 0.32);
	b.egg(b.on({0, 0.1, -1}), {0.12, 0.1, 0.08}, ginger);
}

void tabby(PlushBuild& b) {
	const Color orange(0.95, 0.62, 0.3), stripe = orange.darkened(0.35), muzzle(1.0, 0.9, 0.78);
	b.body(orange);
	b.feet(muzzle);
	for (int k = 0; k < 3; ++k) b.patch({0, 1, -0.45 + 0.45 * k}, {0.7 - 0.15 * k, 0.15}, stripe);
	for (int s : {-1, 1})
		for (int k = 0; k < 2; ++k) b.patch({s, 0.25 - 0.35 * k, 0}, {0.7, 0.15}, stripe);
	b.patch({0, -0.3, 1}, {0.45, 0.4}, muzzle);
	b.pointed_ears(orange, PINK, 0.58, 0.85, 0.2);
	b.snout(muzzle, 0.12, 0.02, PINK);
	b.eyes(0.36, 0.28, 0.084, {0.3, 0.55, 0.2});
	b.tail(orange, {0.09, 0.09, 0.32}, stripe);
}

void honeybee(PlushBuild& b) {
	b.body({1.0, 0.78, 0.12});
	for (double z : {-0.15, -0.57}) {
		const double wide = std::sqrt(1 - z * z);
		b.egg({0, 0, z * b.r.z}, {1.05 * b.r.x * wide, 1.06 * b.r.y * wide, 0.07}, {0.13, 0.1, 0.08});
	}
	for (int s : {-1, 1}) {
		const Vec3 horn = b.on({0.25 * s, 1, 0.6});
		b.egg(b.on({0.4 * s, 1, -0.2}) + Vec3(0.14 * s, 0.1, 0), {0.18, 0.03, 0.12}, {0.92, 0.96, 1.0}, turned(AHEAD, -0.5 * s));
		b.cone(horn, horn + Vec3(0.06 * s, 0.2, 0.06), 0.022, BLACK_FELT);
		b.egg(horn + Vec3(0.06 * s, 0.21, 0.06), Vec3(0.04), BLACK_FELT);
	}
	b.eyes(0.42, 0.25, 0.1);
	const Vec3 sting = b.on({0, 0, -1});
	b.cone(sting, sting - AHEAD * 0.1, 0.04, BLACK_FELT);
}

void luna_moth(PlushBuild& b) {
	b.body({0.92, 0.95, 0.82});
	for (int s : {-1, 1}) {
		const Vec3 wing = b.on({s, 0.3, -0.2}), horn = b.on({0.25 * s, 1, 0.55});
		const Basis spread = turned(AHEAD, -0.35 * s);
		b.egg(wing + Vec3(0.2 * s, 0.08, 0), {0.3, 0.035, 0.25}, {0.62, 0.88, 0.6}, spread);
		b.egg(wing + Vec3(0.2 * s, 0.08, 0) + spread * Vec3(0.1 * s, 0.016, 0.05), {0.07, 0.03, 0.07}, {0.95, 0.75, 0.3}, spread);
		b.cone(horn, horn + Vec3(0.12 * s, 0.22, 0.04), 0.05, {0.85, 0.7, 0.4});
	}
	b.eyes(0.4, 0.25, 0.088);
}

void sea_turtle(PlushBuild& b) {
	const Color skin(0.58, 0.72, 0.48), shell(0.25, 0.48, 0.3), plate = shell.lightened(0.18);
	const Vec3& r = b.r;
	b.body(skin);
	b.egg({0, 0.25 * r.y, -0.04}, r * Vec3(0.98, 0.82, 0.9), shell);
	for (int k = 0; k < 5; ++k) {
		const double angle = TAU * k / 5;
		b.egg({0.48 * r.x * std::cos(angle), 0.98 * r.y, 0.4 * r.z * std::sin(angle) - 0.04}, {0.13, 0.04, 0.11}, plate);
	}
	b.egg({0, 1.03 * r.y, -0.04}, {0.14, 0.04, 0.12}, plate);
	const Vec3 head = b.on({0, -0.05, 1}) + AHEAD * 0.08;
	b.egg(head, {0.2, 0.17, 0.18}, {0.62, 0.78, 0.52});
	for (int s : {-1, 1}) {
		b.egg(head + Vec3(0.1 * s, 0.05, 0.13), Vec3(0.045), BLACK_FELT, Basis(1), BEAD);
		b.egg(b.on({s, -0.3, 0.6}) + Vec3(0.1 * s, 0, 0), {0.2, 0.05, 0.1}, skin, turned(UP, 0.5 * s));
		b.egg(b.on({s, -0.3, -0.6}) + Vec3(0.05 * s, 0, 0), {0.12, 0.05, 0.08}, skin);
	}
}

void hummingbird(PlushBuild& b) {
	const Color green(0.1, 0.62, 0.42);
	b.body(green);
	b.patch({0, -0.3, 1}, {0.5, 0.42}, {0.92, 0.2, 0.3});
	const Vec3 beak = b.on({0, 0.2, 1}), tail = b.on({0, 0, -1});
	b.cone(beak, beak + Vec3(0, -0.04, 0.36), 0.035, BLACK_FELT, BEAD);
	for (int s : {-1, 1})
		b.egg(b.on({s, 0.4, -0.3}) + Vec3(0.08 * s, 0.1, 0), {0.08, 0.26, 0.12}, green.darkened(0.2), turned(AHEAD, -0.5 * s));
	b.cone(tail, tail + Vec3(0, -0.05, -0.22), 0.1, green.darkened(0.3));
	b.eyes(0.42, 0.38, 0.074);
}

void koi(PlushBuild& b) {
	const Color fin(0.98, 0.5, 0.2);
	b.body(WHITE_FELT);
	b.patch({0.3, 0.7, 0.3}, {0.45, 0.3}, {0.98, 0.4, 0.1});
	b.patch({-0.5, 0.5, -0.5}, {0.4, 0.35}, {0.95, 0.25, 0.1});
	b.patch({0.6, -0.1, -0.7}, {0.3, 0.3}, {0.15, 0.13, 0.13});
	b.egg(b.on({0, 0, -1}) - AHEAD * 0.12, {0.04, 0.22, 0.16}, fin);
	for (int s : {-1, 1}) {
		const Vec3 barbel = b.on({0.25 * s, -0.2, 1});
		b.egg(b.on({s, -0.4, 0.4}) + Vec3(0.06 * s, 0, 0), {0.12, 0.03, 0.09}, WHITE_FELT.darkened(0.08), turned(AHEAD, 0.4 * s));
		b.cone(barbel, barbel + Vec3(0.1 * s, -0.12, 0.06), 0.018, {0.95, 0.75, 0.6});
	}
	b.egg(b.on(UP), {0.04, 0.1, 0.25}, fin);
	b.eyes(0.5, 0.18, 0.074);
}

void narwhal(PlushBuild& b) {
	const Color blue(0.45, 0.58, 0.72);
	b.body(blue);
	b.patch({0, -0.6, 0.5}, {0.7, 0.4}, {0.85, 0.9, 0.95});
	Random random(3);
	for (int i = 0; i < 9; ++i) {
		const double x = random.real(-1, 1), y = random.real(0.3, 1), z = random.real(-1, 0.3);
		b.egg(b.on({x, y, z}), Vec3(0.04), blue.darkened(0.3));
	}
	const Vec3 tusk = b.on({0, 0.6, 1});
	b.cone(tusk, tusk + Vec3(0, 0.32, 0.36), 0.06, CREAM);
	b.egg(b.on({0, 0.2, -1}) + Vec3(0, 0.06, -0.1), {0.3, 0.04, 0.12}, blue.darkened(0.15));
	b.eyes(0.45, 0.22, 0.074);
}

void opossum(PlushBuild& b) {
	b.body({0.68, 0.66, 0.66});
	b.feet(PINK);
	b.patch({0, 0.2, 1}, {0.85, 0.8}, WHITE_FELT);
	b.round_ears({0.15, 0.13, 0.14}, PINK, 0.6, 0.72, 0.1);
	const Vec3 muzzle = b.on({0, 0.05, 1}), nose = muzzle + Vec3(0, -0.03, 0.18), tail = b.on({0, -0.3, -1});
	b.cone(muzzle - AHEAD * 0.05, nose, 0.12, WHITE_FELT);
	b.egg(nose, Vec3(0.045), PINK, Basis(1), BEAD);
	b.eyes(0.36, 0.38, 0.068);
	b.cone(tail, tail + Vec3(0.15, -0.05, -0.32), 0.05, PINK);
}

void highland_cow(PlushBuild& b) {
	const Color ginger(0.8, 0.42, 0.18);
	b.body(ginger);
	b.feet({0.45, 0.22, 0.12});
	b.egg(b.on({0, 0.7, 0.75}) - UP * 0.04, {0.36, 0.18, 0.16}, ginger.lightened(0.12));
	for (int s : {-1, 1}) {
		const Vec3 horn = b.on({0.7 * s, 0.75, 0.35});
		b.cone(horn, horn + Vec3(0.3 * s, 0.12, 0.05), 0.06, CREAM);
		b.egg(b.on({s, 0.35, 0.35}) + Vec3(0.08 * s, 0, 0), {0.11, 0.05, 0.08}, ginger.darkened(0.2));
	}
	b.snout({0.95, 0.68, 0.62}, 0.2, -0.15, {0.45, 0.22, 0.22});
	for (int s : {-1, 1}) b.egg(b.on({0.35 * s, 0.28, 1}), {0.05, 0.02, 0.03}, BLACK_FELT, Basis(1), BEAD);
}

void peacock(PlushBuild& b) {
	const Color blue(0.1, 0.32, 0.72);
	b.body(blue);
	b.feet(CREAM);
	for (int k = 0; k < 7; ++k) {
		const double angle = -1.1 + 2.2 * k / 6;
		const Vec3 foot = b.on({0.9 * std::sin(angle), 0.6 + 0.4 * std::cos(angle), -1});
		const Basis fan = turned(AHEAD, -angle);
		b.egg(foot + fan * Vec3(0, 0.2, -0.04), {0.1, 0.26, 0.03}, {0.1, 0.55, 0.35}, fan);
		b.egg(foot + fan * Vec3(0, 0.32, -0.01), {0.06, 0.07, 0.03}, {0.1, 0.25, 0.7}, fan);
		b.egg(foot + fan * Vec3(0, 0.32, 0.01), {0.03, 0.035, 0.02}, {0.95, 0.75, 0.2}, fan);
	}
	for (int k = -1; k <= 1; ++k) {
		const Vec3 crest = b.on({0.2 * k, 1, 0.4});
		b.cone(crest, crest + Vec3(0.04 * k, 0.16, 0), 0.015, blue);
		b.egg(crest + Vec3(0.04 * k, 0.17, 0), Vec3(0.035), {0.15, 0.6, 0.6});
	}
	const Vec3 beak = b.on({0, 0.3, 1});
	b.cone(beak, beak + Vec3(0, -0.03, 0.13), 0.045, CREAM, BEAD);
	b.patch({0, 0.42, 1}, {0.5, 0.12}, WHITE_FELT);
	b.eyes(0.36, 0.42, 0.068);
}

}  // namespace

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
