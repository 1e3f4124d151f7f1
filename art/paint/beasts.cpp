/*
 * Sews round figures out of felt. Each function starts with one body egg near the origin that
 * faces +z, adds the other parts, patches and beads to it, and hands the figure back for the
 * caller to place. The order of calls counts: a patch colours only the parts sewn on before it, a
 * later patch covers an earlier one, and eyes are set on the skin as it is at that moment, so they
 * come last. The helpers at the top change the figure they are given, mostly in mirrored pairs,
 * with `side` as the sign of x.
 */
#include "art/paint/beasts.h"

#include "engine/base/random.h"

namespace {

const Color WHITE_FUR(0.97, 0.93, 0.86), DARK(0.1, 0.07, 0.07), PINK(1, 0.55, 0.6);

// A pointed ear on each side, with its inside.
void ears(Felt& beast, const Color& fur, const Color& inside, double spread, double size, double up = 0.72) {
	for (double side : {-1.0, 1.0}) {
		// With spread 0.56 and size 0.5, the right ear runs from (0.56, 0.72, 0.05) to (0.71,
		// 1.22, 0.06): `size` is its height, and it leans outwards by 0.3 of that.
		Vec3 foot(spread * side, up, 0.05), tip = foot + Vec3(0.3 * side, 1, 0.02) * size;
		beast.limb(foot, tip, size * 0.62, size * 0.14, fur, 0.5);
		// The inside has to stand out in front of the fur to be seen. At size 0.5 its foot reaches
		// 0.12 + 0.18 * 0.4 = 0.192 forward, the ear only 0.31 * 0.5 = 0.155. Being narrower and
		// shorter, it leaves a rim of fur, and the small seam keeps that rim crisp.
		beast.limb(foot + Vec3(0.02 * side, 0.04, size * 0.24), foot + (tip - foot) * 0.78 + Vec3(0, 0, size * 0.17),
			size * 0.36, size * 0.08, inside, 0.4, 0.02);
	}
}

// Like `ears`, but flat discs. The inside ends 0.32 + 0.28 = 0.6 of the size in front of the
// middle, the ear at 0.5, so the inside shows.
void round_ears(Felt& beast, const Color& fur, const Color& inside, double spread, double up, double size) {
	for (double side : {-1.0, 1.0}) {
		Vec3 at(spread * side, up, 0.05);
		beast.egg(at, Vec3(size, size, size * 0.5), fur);
		beast.egg(at + Vec3(0, 0, size * 0.32), Vec3(size * 0.6, size * 0.6, size * 0.28), inside, {0, 0, 0}, 0.02);
	}
}

// They reach down to -0.86 - 0.17 = -1.03, a little lower than bodies that are 0.9 to 1 high.
void feet(Felt& beast, const Color& color) {
	for (double side : {-1.0, 1.0}) beast.egg({0.42 * side, -0.86, 0.5}, {0.24, 0.17, 0.3}, color);
}

// The muzzle with nose and a small smile.
void snout(Felt& beast, const Color& fur, const Color& nose, double y, double size) {
	// The two cheeks lie 0.5 of the size off the middle but are 0.8 wide, so they overlap there,
	// and the crease between them makes the mouth.
	for (double side : {-1.0, 1.0})
		beast.egg({size * 0.5 * side, y, 0.9}, {size * 0.8, size * 0.62, size * 0.6}, fur, {0, 0, 0}, 0.05);
	// A bead stays where it is put and does not look for the skin as an eye does, so its place is
	// reckoned from the same `y` and `size` as the cheeks.
	beast.bead({0, y + size * 0.42, 0.92 + size * 0.52}, {size * 0.36, size * 0.26, size * 0.24}, nose);
}

// The eggs are 0.4 deep around z = 0.85, so they cut through the skin wherever it lies near there.
// Call it before `snout` if the muzzle should keep its own colour.
void blush(Felt& beast, double x, double y, const Color& color = {1, 0.5, 0.45}) {
	for (double side : {-1.0, 1.0}) beast.patch({x * side, y, 0.85}, {0.14, 0.09, 0.4}, color);
}

}  // namespace

Felt Beasts::fox() {
	const Color FUR(0.98, 0.42, 0.1);
	Felt beast;
	beast.egg({0, 0, 0}, {1.04, 0.94, 0.94}, FUR);
	// The tail comes out behind the right side and gets thicker towards its end. Each call returns
	// the figure itself, so the white tip is sewn to the same one.
	beast.limb({0.75, -0.55, -0.5}, {1.35, 0.1, -0.5}, 0.26, 0.34, FUR)
		.egg({1.42, 0.3, -0.5}, {0.26, 0.32, 0.26}, WHITE_FUR, {0, 0, -0.4});
	ears(beast, FUR, DARK, 0.56, 0.5);
	feet(beast, DARK);
	for (double side : {-1.0, 1.0}) beast.patch({0.52 * side, -0.22, 0.75}, {0.46, 0.34, 0.5}, WHITE_FUR, {0, 0, 0.5 * side});
	beast.patch({0, -0.55, 0.8}, {0.45, 0.5, 0.6}, WHITE_FUR);
	snout(beast, WHITE_FUR, DARK, -0.1, 0.27);
	return beast.eyes({0.42, 0.2, 0.88}, 0.145);
}

Felt Beasts::cardinal() {
	const Color RED(0.9, 0.08, 0.08), BEAK(1, 0.6, 0.12);
	Felt beast;
	beast.egg({0, 0, 0}, {0.98, 0.98, 0.94}, RED);
	beast.limb({0, 0.8, 0.05}, {0.1, 1.45, -0.25}, 0.32, 0.06, RED);
	for (double side : {-1.0, 1.0})
		beast.egg({0.93 * side, -0.12, -0.05}, {0.2, 0.5, 0.42}, {0.6, 0.04, 0.05}, {0, 0, 0.25 * side});
	// Comes before the beak, which would otherwise be darkened as well.
	beast.patch({0, -0.04, 0.95}, {0.36, 0.28, 0.4}, DARK);
	beast.limb({0, 0.0, 0.85}, {0, -0.08, 1.3}, 0.19, 0.03, BEAK);
	feet(beast, BEAK);
	return beast.eyes({0.44, 0.26, 0.86}, 0.145);
}

Felt Beasts::hedgehog() {
	const Color FACE(0.96, 0.8, 0.6), SPINES(0.42, 0.26, 0.16);
	Felt beast;
	beast.egg({0, 0, 0}, {1, 0.92, 0.95}, FACE);
	// The coat is moved up and back: it ends at z = 0.68 where the face reaches 0.95, but behind
	// at -1.08 against -0.95. So the face stays bare while back and crown are covered.
	beast.egg({0, 0.16, -0.2}, {1.04, 0.9, 0.88}, SPINES, {0, 0, 0}, 0.03);
	Random random(7);
	for (int i = 0; i < 46; ++i) {
		// Directions go to both sides, hardly downwards, and more to the back than to the front,
		// which keeps spines off the face.
		Vec3 out = normalized(Vec3(random.real(-1, 1), random.real(-0.1, 1), random.real(-0.7, 0.45)));
		// The factors are 0.04 less than the coat's radii, so each spine is rooted a little below
		// its surface.
		Vec3 foot = Vec3(0, 0.16, -0.2) + out * Vec3(1.0, 0.86, 0.84);
		beast.limb(foot, foot + out * 0.26, 0.1, 0.015, SPINES.lightened(random.real() * 0.35), 1, 0.02);
	}
	round_ears(beast, FACE.darkened(0.12), PINK, 0.6, 0.55, 0.16);
	feet(beast, FACE.darkened(0.2));
	blush(beast, 0.55, -0.16);
	snout(beast, FACE, DARK, -0.1, 0.22);
	return beast.eyes({0.36, 0.14, 0.9}, 0.13);
}

Felt Beasts::tabby(const Color& fur, const Color& stripe) {
	Felt beast;
	beast.egg({0, 0, 0}, {1.04, 0.92, 0.92}, fur);
	ears(beast, fur, PINK, 0.58, 0.42);
	feet(beast, WHITE_FUR);
	// The stripes are 0.26 apart and 0.07 to each side, which leaves about 0.12 of fur between
	// them.
	for (double x : {-0.26, 0.0, 0.26}) beast.patch({x, 0.8, 0.5}, {0.07, 0.32, 0.6}, stripe);
	for (double side : {-1.0, 1.0})
		for (double y : {0.1, -0.2}) beast.patch({0.98 * side, y, 0.35}, {0.28, 0.06, 0.5}, stripe, {0, 0, 0.2 * side});
	beast.patch({0, -0.5, 0.8}, {0.5, 0.42, 0.5}, WHITE_FUR);
	snout(beast, WHITE_FUR, PINK, -0.12, 0.24);
	// This green is darker than the 0.5 from which an eye gets a pupil when it is placed.
	return beast.eyes({0.42, 0.16, 0.88}, 0.15, {0.1, 0.26, 0.08});
}

Felt Beasts::corgi(const Color& fur) {
	Felt beast;
	beast.egg({0, 0, 0}, {1.06, 0.92, 0.94}, fur);
	ears(beast, fur, PINK, 0.62, 0.52, 0.68);
	feet(beast, WHITE_FUR);
	beast.patch({0, 0.3, 0.95}, {0.13, 0.8, 0.5}, WHITE_FUR);
	beast.patch({0, -0.5, 0.8}, {0.72, 0.5, 0.6}, WHITE_FUR);
	// The tongue goes from -0.54 up to -0.18, and the muzzle's lower edge is at about -0.28, so
	// the upper end runs into the muzzle and the rest hangs out.
	beast.egg({0, -0.36, 1.05}, {0.12, 0.18, 0.07}, {0.98, 0.36, 0.42}, {0.3, 0, 0}, 0.02);
	snout(beast, WHITE_FUR, DARK, -0.1, 0.29);
	return beast.eyes({0.42, 0.2, 0.88}, 0.14);
}

Felt Beasts::capybara(const Color& fur) {
	Felt beast;
	beast.egg({0, 0, 0}, {1.05, 0.95, 0.95}, fur);
	round_ears(beast, fur, fur.darkened(0.4), 0.6, 0.8, 0.17);
	feet(beast, fur.darkened(0.35));
	beast.egg({0, -0.12, 0.86}, {0.5, 0.36, 0.34}, fur.darkened(0.12));
	// The muzzle's skin is at about z = 1.17 here, so the nose is sunk in by half.
	beast.bead({0, 0.02, 1.16}, {0.2, 0.1, 0.1}, {0.2, 0.11, 0.08});
	// Sinks 0.1 into the head, which is 0.95 high. The tiny seam keeps it a thing of its own
	// instead of a bump.
	beast.egg({0, 1.1, 0.1}, {0.26, 0.25, 0.26}, {1, 0.6, 0.08}, {0, 0, 0}, 0.01);
	beast.egg({0.12, 1.36, 0.1}, {0.15, 0.04, 0.09}, {0.25, 0.6, 0.15}, {0, 0, 0.4}, 0.01);
	return beast.eyes({0.55, 0.24, 0.8}, 0.11);
}

Felt Beasts::sea_turtle(const Color& skin, const Color& shell) {
	Felt beast;
	beast.egg({0, 0, 0}, {1, 0.9, 0.92}, skin);
	beast.egg({0, 0.3, -0.22}, {1.1, 0.84, 0.9}, shell, {0, 0, 0}, 0.03);
	for (int i = 0; i < 6; ++i) {
		double angle = TAU * i / 6;
		// Six spots in a ring, 60 degrees apart: the first at x = 0.62, the next at x = 0.31 and z
		// = 0.33. Being 0.5 high, they still meet the shell where it curves down.
		beast.patch({0.62 * std::cos(angle), 0.95, -0.1 + 0.5 * std::sin(angle)}, {0.24, 0.5, 0.2}, shell.lightened(0.3));
	}
	for (double side : {-1.0, 1.0}) beast.egg({1.02 * side, -0.4, 0.35}, {0.42, 0.14, 0.26}, skin, {0, 0.3 * side, -0.5 * side});
	blush(beast, 0.56, -0.2, {0.95, 0.6, 0.4});
	return beast.eyes({0.4, 0.02, 0.9}, 0.15);
}

Felt Beasts::narwhal(const Color& skin) {
	Felt beast;
	beast.egg({0, 0, 0}, {1.06, 0.94, 0.95}, skin);
	beast.patch({0, -0.7, 0.6}, {0.85, 0.55, 0.8}, {0.9, 0.94, 0.98});
	// Each piece begins where the last one ended, but thicker: the first ends at 0.11, the second
	// starts at 0.134. These steps make the ridges. The radii shrink with `i`, and a tenth piece
	// would end below zero.
	for (int i = 0; i < 8; ++i)
		beast.limb(Vec3(0, 0.78, 0.42) + Vec3(0, 0.1, 0.035) * i, Vec3(0, 0.88, 0.455) + Vec3(0, 0.1, 0.035) * i,
			0.15 - 0.016 * i, 0.11 - 0.013 * i, {1, 0.92, 0.72}, 1, 0.02);
	for (double side : {-1.0, 1.0})
		beast.egg({1.04 * side, -0.3, 0.2}, {0.36, 0.12, 0.22}, skin.darkened(0.15), {0, 0, -0.6 * side});
	blush(beast, 0.62, -0.12);
	return beast.eyes({0.46, 0.1, 0.88}, 0.14);
}

Felt Beasts::honeybee() {
	const Color YELLOW(1, 0.76, 0.1);
	Felt beast;
	beast.egg({0, 0, 0}, {1, 0.94, 0.98}, YELLOW);
	// Wider than the body but thin in z, these cut slices out of it: a band all around, about 0.12
	// to each side of its middle where it meets the skin. Wings and feelers come later and stay
	// free of it.
	for (double z : {-0.02, -0.62}) beast.patch({0, 0, z}, {1.4, 1.4, 0.17}, DARK);
	for (double side : {-1.0, 1.0}) {
		beast.egg({0.72 * side, 0.98, -0.3}, {0.55, 0.34, 0.08}, {0.88, 0.95, 1}, {0.2, 0, 0.6 * side}, 0.02);
		beast.limb({0.25 * side, 0.85, 0.4}, {0.42 * side, 1.35, 0.6}, 0.05, 0.05, DARK)
			.egg({0.43 * side, 1.4, 0.62}, Vec3(0.11), DARK);
	}
	blush(beast, 0.56, -0.1);
	return beast.eyes({0.38, 0.14, 0.9}, 0.16);
}

Felt Beasts::hummingbird() {
	const Color GREEN(0.06, 0.62, 0.42), WING(0.5, 0.9, 0.86);
	Felt beast;
	beast.egg({0, 0, 0}, {0.98, 0.96, 0.94}, GREEN);
	// Three feathers a side, each 0.26 lower, a little further out and shorter than the last.
	// Their turn goes from 0.7 over 0.28 to -0.14, which spreads them like a fan.
	for (double side : {-1.0, 1.0})
		for (int i = 0; i < 3; ++i)
			beast.egg({(1.0 + 0.1 * i) * side, 0.42 - 0.26 * i, -0.3}, {0.44 - 0.06 * i, 0.13, 0.1}, WING.darkened(0.1 * i),
				{0, 0, (0.7 - 0.42 * i) * side}, 0.02);
	beast.limb({0, 0.85, 0.1}, {0.04, 1.16, -0.1}, 0.16, 0.04, GREEN.lightened(0.15));
	beast.patch({0, -0.46, 0.85}, {0.66, 0.34, 0.6}, {0.95, 0.12, 0.42});
	beast.patch({0, -0.86, 0.6}, {0.7, 0.3, 0.7}, WHITE_FUR);
	beast.limb({0, -0.02, 0.85}, {0, -0.5, 1.85}, 0.12, 0.03, {0.16, 0.13, 0.16}, 1, 0.03);
	return beast.eyes({0.42, 0.2, 0.88}, 0.15);
}

Felt Beasts::bison() {
	const Color COAT(0.5, 0.33, 0.24), MANE(0.3, 0.19, 0.14), HORN(0.96, 0.88, 0.7);
	Felt beast;
	beast.egg({0, 0, 0}, {1.05, 0.95, 0.94}, COAT);
	// A shaggy cap between the horns, and a beard.
	Random random(5);
	for (int i = 0; i < 26; ++i) {
		// As y is at least 0.62 and x at most that, no tuft's middle gets further out than 0.71 *
		// 0.92 = 0.65, short of the horns at 0.78.
		Vec3 out = normalized(Vec3(random.real(-0.62, 0.62), random.real(0.62, 1), random.real(-0.3, 0.75)));
		beast.egg(out * 0.92f, Vec3(0.2, 0.17, 0.2), MANE.lightened(random.real() * 0.12), {0, 0, 0}, 0.03);
	}
	for (double x : {-0.2, 0.0, 0.2}) beast.limb({x, -0.62, 0.8}, {x * 0.5, -1.05, 0.86}, 0.15, 0.05, MANE);
	for (double side : {-1.0, 1.0}) {
		// The horn bends where its two limbs meet. Both have the same point and the radius 0.13
		// there, so no step shows.
		beast.limb({0.78 * side, 0.5, 0.1}, {1.16 * side, 0.62, 0.12}, 0.17, 0.13, HORN, 1, 0.02);
		beast.limb({1.16 * side, 0.62, 0.12}, {1.2 * side, 1.05, 0.14}, 0.13, 0.03, HORN, 1, 0.02);
		beast.egg({0.98 * side, 0.2, 0.1}, {0.24, 0.11, 0.1}, COAT.lightened(0.08), {0, 0, -0.35 * side});
	}
	feet(beast, MANE);
	beast.egg({0, -0.24, 0.86}, {0.46, 0.32, 0.3}, {0.74, 0.56, 0.44});
	for (double side : {-1.0, 1.0}) beast.bead({0.17 * side, -0.16, 1.14}, {0.07, 0.05, 0.05}, DARK);
	return beast.eyes({0.4, 0.16, 0.88}, 0.13);
}

Felt Beasts::owl() {
	const Color FUR(0.56, 0.34, 0.2), CREAM(1, 0.9, 0.68);
	Felt beast;
	beast.egg({0, 0, 0}, {1, 1, 0.92}, FUR);
	for (double side : {-1.0, 1.0}) {
		beast.limb({0.5 * side, 0.75, 0.2}, {0.72 * side, 1.25, 0.2}, 0.2, 0.03, FUR);
		// The pale discs are parts and not patches, so the eyes, which look for the skin, come to
		// sit on top of them.
		beast.egg({0.34 * side, 0.2, 0.74}, {0.36, 0.38, 0.2}, CREAM, {0, 0.3 * side, 0}, 0.03);
		beast.egg({0.96 * side, -0.1, -0.05}, {0.17, 0.58, 0.46}, FUR.darkened(0.3), {0, 0, 0.2 * side});
	}
	beast.patch({0, -0.6, 0.7}, {0.6, 0.5, 0.6}, CREAM.darkened(0.12));
	beast.limb({0, 0.08, 0.95}, {0, -0.12, 1.12}, 0.1, 0.02, {1, 0.6, 0.1}, 1, 0.02);
	feet(beast, {1, 0.6, 0.1});
	return beast.eyes({0.36, 0.22, 0.9}, 0.19);
}

Felt Beasts::octopus() {
	const Color SKIN(0.62, 0.28, 0.8);
	Felt beast;
	beast.egg({0, 0.08, 0}, {0.98, 0.96, 0.94}, SKIN);
	for (int i = 0; i < 8; ++i) {
		// The half step puts the arms at 22.5, 67.5, 112.5 degrees and so on. The front is at 90,
		// so the face looks out between two arms.
		double angle = TAU * (i + 0.5) / 8;
		Vec3 out(std::cos(angle), 0, std::sin(angle));
		beast.limb(out * 0.6 + Vec3(0, -0.6, 0), out * 1.05 + Vec3(0, -0.82, 0), 0.26, 0.17, SKIN.lightened(0.1));
	}
	for (double x : {-0.5, -0.2, 0.16, 0.48}) beast.patch({x, 0.86, 0.3 - x * 0.2}, {0.11, 0.3, 0.1}, {0.9, 0.66, 1});
	blush(beast, 0.6, -0.14, {1, 0.5, 0.7});
	return beast.eyes({0.4, 0.12, 0.9}, 0.17);
}

Felt Beasts::axolotl() {
	const Color SKIN(1, 0.66, 0.76), GILL(0.95, 0.24, 0.46);
	Felt beast;
	beast.egg({0, 0, 0}, {1.1, 0.9, 0.92}, SKIN);
	for (double side : {-1.0, 1.0})
		for (int i = 0; i < 3; ++i) {
			Vec3 foot(0.9 * side, 0.05 + 0.3 * i, 0.1);
			// The higher a gill starts, the more it rises: 0.1, 0.26, then 0.42, so that the three
			// spread apart.
			beast.limb(foot, foot + Vec3(0.42 * side, 0.1 + 0.16 * i, -0.05), 0.12, 0.05, GILL);
		}
	feet(beast, SKIN.darkened(0.08));
	beast.patch({0, -0.14, 0.95}, {0.3, 0.035, 0.4}, {0.7, 0.2, 0.35});
	blush(beast, 0.66, -0.1, {1, 0.42, 0.55});
	return beast.eyes({0.56, 0.14, 0.85}, 0.12);
}

Felt Beasts::raccoon() {
	const Color FUR(0.56, 0.57, 0.62);
	Felt beast;
	beast.egg({0, 0, 0}, {1.05, 0.93, 0.93}, FUR);
	round_ears(beast, FUR, DARK, 0.64, 0.74, 0.24);
	feet(beast, DARK);
	beast.patch({0, 0.42, 0.9}, {0.8, 0.2, 0.5}, WHITE_FUR);
	// The mask comes after the white brow and covers its lower edge, from y = 0.22 to about 0.32.
	for (double side : {-1.0, 1.0})
		beast.patch({0.46 * side, 0.12, 0.85}, {0.34, 0.2, 0.5}, {0.13, 0.12, 0.14}, {0, 0, -0.35 * side});
	beast.patch({0, -0.45, 0.8}, {0.6, 0.34, 0.5}, WHITE_FUR);
	snout(beast, WHITE_FUR, DARK, -0.14, 0.24);
	return beast.eyes({0.42, 0.15, 0.88}, 0.13);
}
