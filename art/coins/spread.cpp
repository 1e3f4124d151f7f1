/*
 * Paints animals as coin reliefs. Each function starts a Relief with a background colour, adds
 * forms to it piece by piece and returns it; they share no state. The order of the calls matters:
 * what lies behind comes first, and tints, grooves, scales and eyes follow the form they lie on.
 * Symmetrical parts are mostly given for x above 0 and passed through both or half, while the koi
 * swims aslant and has its points spelled out in full. Details are placed by number against their
 * outline, so whoever moves an outline must move them too.
 */
#include "animals.h"

using namespace Draw;

Relief Animals::octopus() {
	const Color SKIN(0.88, 0.28, 0.2), PALE(0.98, 0.72, 0.56);
	Relief r(Color(0.03, 0.26, 0.42));
	// Arms from the back to the front, each a pair.
	const std::vector<std::vector<Vec3>> ARMS = {
		{{0.2, 0.0, 0.1}, {0.5, 0.12, 0.07}, {0.68, 0.3, 0.05}, {0.6, 0.44, 0.032}, {0.5, 0.36, 0.016}},
		{{0.2, -0.1, 0.11}, {0.52, -0.12, 0.08}, {0.72, -0.02, 0.055}, {0.7, 0.12, 0.035}, {0.6, 0.09, 0.016}},
		{{0.14, -0.16, 0.11}, {0.4, -0.34, 0.085}, {0.64, -0.32, 0.055}, {0.64, -0.18, 0.035}, {0.54, -0.2, 0.016}},
		{{0.07, -0.16, 0.1}, {0.16, -0.44, 0.085}, {0.36, -0.62, 0.06}, {0.48, -0.52, 0.04}, {0.4, -0.44, 0.016}}};
	for (size_t i = 0; i < ARMS.size(); ++i) {
		// The step grows with i, 0.06, 0.1, 0.14, 0.18, so each pair stands above the one before
		// it, and the last still below the head with its 0.2. Reordering ARMS changes which arm
		// crosses which.
		r.form(both(stroke(ARMS[i])), SKIN, {.rise = 0.22, .round = 0.08, .step = 0.06 + 0.04 * i});
		// Suckers along the lower side.
		for (size_t k = 1; k + 1 < ARMS[i].size(); ++k)
			for (double share : {0.0, 0.33, 0.66}) {
				// The shares stop at 0.66 because a joint is share 0 of the next stretch; 1.0
				// would put two suckers on one spot. The width in z is blended too, so the suckers
				// shrink towards the tip.
				Vec3 at = lerp(ARMS[i][k], ARMS[i][k + 1], share);
				Vec2 along = normalized(Vec2(ARMS[i][k + 1] - ARMS[i][k]));
				// (along.y, -along.x) is the direction turned a quarter clockwise: an arm running
				// right, (1, 0), gives (0, -1), its lower side. Offset and radius add up to 0.75
				// of at.z.
				r.tint(both(egg(Vec2(at) + Vec2(along.y, -along.x) * (at.z * 0.45), Vec2(at.z * 0.3))), PALE, 0.006);
			}
	}
	r.form(half({{0, 0.72}, {0.26, 0.66}, {0.42, 0.42}, {0.38, 0.18}, {0.28, 0.04}, {0.3, -0.14}, {0.16, -0.24}, {0, -0.26}}), SKIN, {.rise = 0.46, .round = 0.28, .step = 0.2});
	for (int i = 0; i < 7; ++i) {
		// Fractions of multiples of 0.618 scatter the spots without a random source: i = 0, 1, 2,
		// 3 give x = 0.05, 0.198, 0.107, 0.255. The next line draws the higher ones inwards, as
		// the head narrows.
		double x = 0.05 + 0.24 * std::fmod(i * 0.618, 1), y = 0.36 + 0.045 * i;
		r.tint(both(egg({x * (1 - 0.4 * i / 7.0), y}, {0.028, 0.022})), PALE, 0.01, 0.6);
	}
	r.press(both(stroke({{0, -0.06, 0.008}, {0.07, -0.08, 0.008}, {0.13, -0.04, 0.004}})), 0.16);
	r.eyes({0.19, 0.1}, 0.075, Color(1.0, 0.8, 0.25));
	r.tint(both(egg({0.19, 0.1}, {0.055, 0.022})), COAL, 0.006);
	return r;
}

Relief Animals::axolotl() {
	const Color SKIN(0.98, 0.68, 0.68), GILLS(0.85, 0.14, 0.3);
	Relief r(Color(0.08, 0.4, 0.5));
	for (int i = 0; i < 3; ++i) {
		double a = radians(48 - 34 * i);
		Vec2 root(0.34, 0.14 - 0.12 * i), way(std::cos(a), std::sin(a));
		for (int k = 0; k < 7; ++k)
			for (double side : {-1.0, 1.0}) {
				// The filaments lean away from the stalk by atan(1.5), about 56 degrees, to either
				// side. Their length falls from 0.13 at k = 0 to 0.058 at k = 6 and would reach
				// zero near k = 11, so more of them need a gentler slope.
				Vec2 at = root + way * (0.08 + 0.05 * k), out = normalized(way + Vec2(-way.y, way.x) * side * 1.5) * (0.13 - 0.012 * k);
				r.form(both(stroke({Vec3(at, 0.026), Vec3(at + out, 0.012)})), GILLS, {.rise = 0.14, .round = 0.03, .step = 0.05, .wire = 0});
			}
		// Laid after its filaments and with a higher step, 0.14 against 0.05, the stalk covers
		// their roots.
		r.form(both(stroke({Vec3(root, 0.06), Vec3(root + way * 0.24, 0.04), Vec3(root + way * 0.44, 0.01)})), SKIN.darkened(0.1), {.rise = 0.16, .round = 0.05, .step = 0.14, .wire = 0.008});
	}
	r.form(half({{0, -0.1}, {0.26, -0.2}, {0.3, -0.5}, {0.26, -0.95}, {0, -0.95}}), SKIN.darkened(0.06), {.rise = 0.3, .round = 0.2, .step = 0.1});
	// Each leg is three strokes that share their first two points and part only at the last, at y
	// = -0.69, -0.62 and -0.55, which makes the toes.
	for (double side : {-1.0, 1.0})
		for (int k = -1; k <= 1; ++k) r.form(stroke({{0.28 * side, -0.56, 0.05}, {0.46 * side, -0.62, 0.035}, {(0.56 + 0.02 * k) * side, -0.62 + 0.07 * k, 0.016}}), SKIN, {.rise = 0.12, .round = 0.04, .step = 0.12, .wire = 0.008});
	Outline head = half({{0, 0.36}, {0.28, 0.33}, {0.48, 0.14}, {0.5, -0.08}, {0.34, -0.26}, {0.14, -0.33}, {0, -0.34}});
	r.form(head, SKIN, {.rise = 0.42, .round = 0.26, .step = 0.2});
	r.tint(both(egg({0.34, -0.1}, {0.09, 0.06})), ROSE, 0.04);
	for (int i = 0; i < 6; ++i) r.tint(both(egg({0.04 + 0.05 * i, 0.24 - 0.03 * (i % 3)}, {0.012, 0.012})), GILLS, 0.008, 0.6);
	r.press(both(stroke({{0, -0.15, 0.011}, {0.14, -0.13, 0.011}, {0.27, -0.03, 0.007}})), 0.2);
	r.eyes({0.3, 0.06}, 0.055);
	return r;
}

Relief Animals::honeybee() {
	const Color GOLDEN(1.0, 0.66, 0.08), WING(0.82, 0.9, 0.94);
	Relief r(Color(0.76, 0.42, 0.05));
	// The comb behind it.
	for (int row = -5; row <= 5; ++row)
		for (int i = -5; i <= 5; ++i) {
			// Odd rows shift by half a cell. row & 1 is 1 for negative odd rows as well, where row
			// % 2 would give -1. Neighbours are 0.22 apart along the row and, by 0.11 across and
			// 0.19 up, nearly the same between rows.
			Vec2 at((i + 0.5 * (row & 1)) * 0.22, row * 0.19);
			if (glm::length(at) > 0.95) continue;
			std::vector<Vec2> cell;
			for (int k = 0; k < 6; ++k) {
				Vec2 corner = at + Vec2(std::sin(TAU * k / 6), std::cos(TAU * k / 6)) * 0.105;
				// Each corner goes in twice, as do the tips of the moth's upper wings and the
				// koi's fins: a repeated point marks where the outline is meant to be sharp.
				cell.insert(cell.end(), {corner, corner});
			}
			// A cell is dark when i - row is a multiple of 4: in row 0 at i = -4, 0 and 4, in row
			// 1 at -3 and 1. Negative remainders do no harm, as only zero is told apart.
			r.form(blob(cell), (row * 3 + i * 5) % 4 ? Color(0.95, 0.6, 0.1) : Color(0.82, 0.42, 0.05), {.rise = -0.05, .round = 0.05, .step = 0.04, .wire = 0.01});
		}
	auto wing = [&](const std::vector<Vec2>& points, const std::vector<std::vector<Vec3>>& veins) {
		r.form(both(blob(points)), WING, {.rise = 0.1, .round = 0.08, .step = 0.16});
		for (const auto& vein : veins) r.wire(both(stroke(vein)));
	};
	wing({{0.1, 0.1}, {0.3, 0.0}, {0.56, -0.16}, {0.6, -0.3}, {0.44, -0.34}, {0.22, -0.18}}, {{{0.14, 0.02, 0.006}, {0.36, -0.16, 0.005}, {0.54, -0.26, 0.003}}});
	wing({{0.08, 0.14}, {0.3, 0.34}, {0.62, 0.42}, {0.73, 0.28}, {0.62, 0.1}, {0.34, 0.04}},
	     {{{0.12, 0.16, 0.007}, {0.4, 0.26, 0.005}, {0.68, 0.3, 0.003}}, {{0.12, 0.13, 0.007}, {0.4, 0.14, 0.005}, {0.64, 0.18, 0.003}}});
	// One formula bends all three pairs: the feet end at y = 0.264, 0.024 and -0.264 for y = 0.18,
	// 0.08 and -0.04, so the front legs reach forward and the hind legs back.
	for (double y : {0.18, 0.08, -0.04}) r.wire(both(stroke({{0.1, y, 0.014}, {0.26, y - 0.02 + 0.6 * (y - 0.06), 0.012}, {0.34, y - 0.14 + 1.4 * (y - 0.02), 0.006}})));
	Outline belly = half({{0, 0.06}, {0.18, -0.02}, {0.24, -0.24}, {0.17, -0.5}, {0, -0.68}});
	r.form(belly, GOLDEN, {.rise = 0.4, .round = 0.18, .step = 0.24});
	// The strokes run to x = 0.3, past the belly's widest 0.24, and common trims them to its
	// outline.
	for (double y : {-0.13, -0.28, -0.43}) r.tint(common(belly, stroke({{-0.3, y + 0.03, 0.04}, {0, y - 0.02, 0.045}, {0.3, y + 0.03, 0.04}})), COAL, 0.008);
	// The grooves lie between the stripes: -0.205 is halfway from -0.13 to -0.28. The outer two
	// stand 0.07 beyond the end stripes, so both lists change together.
	for (double y : {-0.06, -0.205, -0.355, -0.5}) r.press(common(belly, stroke({{-0.3, y + 0.03, 0.008}, {0, y - 0.02, 0.008}, {0.3, y + 0.03, 0.008}})), 0.12);
	Outline chest = egg({0, 0.14}, {0.19, 0.17});
	r.form(chest, Color(0.78, 0.46, 0.1), {.rise = 0.36, .round = 0.15, .step = 0.3});
	r.fur(chest, {0, 0.14}, 0.07, 0.16);
	for (double side : {-1.0, 1.0}) r.wire(stroke({{0.05 * side, 0.46, 0.012}, {0.12 * side, 0.6, 0.01}, {0.22 * side, 0.66, 0.014}}));
	r.form(half({{0, 0.5}, {0.12, 0.48}, {0.16, 0.38}, {0.1, 0.28}, {0, 0.26}}), COAL, {.rise = 0.3, .round = 0.1, .step = 0.3});
	r.eyes({0.12, 0.4}, 0.045, Color(0.32, 0.12, 0.05));
	return r;
}

Relief Animals::luna_moth() {
	const Color WING(0.66, 0.88, 0.5), EDGE(0.6, 0.2, 0.4);
	Relief r(Color(0.12, 0.1, 0.32));
	// The moon it is named after.
	r.form(egg({0, 0.3}, {0.4, 0.4}), Color(0.95, 0.92, 0.74), {.rise = 0.06, .round = 0.3, .step = 0.02});
	// Here and for the wing spots below, a Vec3 packs a circle: x and y are its centre, z its
	// radius.
	for (const Vec3& crater : {Vec3(-0.14, 0.52, 0.06), Vec3(0.12, 0.58, 0.04), Vec3(0.2, 0.4, 0.05)}) r.press(egg(Vec2(crater), Vec2(crater.z)), 0.06, 0.02);
	Outline low = both(blob({{0.04, 0.0}, {0.3, 0.02}, {0.46, -0.12}, {0.42, -0.28}, {0.28, -0.38}, {0.25, -0.54}, {0.31, -0.68}, {0.22, -0.75}, {0.13, -0.6}, {0.1, -0.36}}));
	r.form(low, WING.darkened(0.06), {.rise = 0.14, .round = 0.12, .step = 0.12});
	Outline high = both(blob({{0.05, 0.16}, {0.3, 0.4}, {0.56, 0.46}, {0.74, 0.38}, {0.74, 0.38}, {0.6, 0.16}, {0.52, -0.02}, {0.3, -0.08}, {0.06, -0.06}}));
	r.form(high, WING, {.rise = 0.16, .round = 0.12, .step = 0.22});
	// This band follows the first points of the upper wing's outline almost exactly and has to be
	// moved with them.
	r.form(both(stroke({{0.05, 0.17, 0.03}, {0.3, 0.4, 0.028}, {0.56, 0.46, 0.022}, {0.74, 0.39, 0.01}})), EDGE, {.rise = 0.1, .round = 0.03, .step = 0.3, .wire = 0.006});
	for (const Vec2& to : {Vec2(0.66, 0.3), Vec2(0.58, 0.1), Vec2(0.46, -0.02), Vec2(0.26, -0.04)}) r.press(both(stroke({{0.08, 0.06, 0.006}, Vec3(to, 0.005)})), 0.07);
	for (const Vec2& to : {Vec2(0.42, -0.14), Vec2(0.36, -0.28), Vec2(0.25, -0.6)}) r.press(both(stroke({{0.08, -0.08, 0.006}, Vec3(to, 0.005)})), 0.07);
	for (const Vec3& spot : {Vec3(0.4, 0.24, 0.055), Vec3(0.27, -0.2, 0.045)}) {
		r.form(both(egg(Vec2(spot), Vec2(spot.z))), Color(1.0, 0.85, 0.4), {.rise = 0.06, .round = 0.03, .step = 0.02, .keep = 1, .wire = 0.01});
		r.tint(both(egg(Vec2(spot), Vec2(spot.z * 0.5))), EDGE, 0.008);
	}
	Outline body = half({{0, 0.2}, {0.08, 0.14}, {0.09, -0.06}, {0.06, -0.28}, {0, -0.36}});
	r.form(body, SNOW, {.rise = 0.32, .round = 0.08, .step = 0.3});
	r.fur(body, {0, 0.1}, 0.05, 0.12);
	// The bristles of the feeler start close to the stem that the next line lays over them, from
	// (0.05, 0.22) up to (0.175, 0.32).
	for (int k = 0; k < 6; ++k) r.wire(both(stroke({{0.05 + 0.025 * k, 0.22 + 0.02 * k, 0.005}, {0.1 + 0.028 * k, 0.19 + 0.02 * k, 0.004}})));
	r.wire(both(stroke({{0.02, 0.18, 0.012}, {0.1, 0.27, 0.01}, {0.22, 0.33, 0.005}})));
	return r;
}

Relief Animals::sea_turtle() {
	const Color SKIN(0.36, 0.56, 0.3), SHELL(0.42, 0.24, 0.1), PLATE(0.72, 0.44, 0.14);
	Relief r(Color(0.05, 0.42, 0.56));
	auto limb = [&](const Outline& area) {
		r.form(both(area), SKIN, {.rise = 0.2, .round = 0.1});
		r.scales(both(area), 0.075, -60, 0.12);
	};
	limb(blob({{0.22, 0.26}, {0.44, 0.38}, {0.66, 0.26}, {0.74, 0.0}, {0.7, -0.12}, {0.7, -0.12}, {0.56, 0.06}, {0.34, 0.08}}));
	limb(blob({{0.16, -0.42}, {0.3, -0.44}, {0.46, -0.6}, {0.44, -0.7}, {0.28, -0.68}, {0.12, -0.56}}));
	r.form(leaf({0, -0.54}, {0, -0.74}, 0.05), SKIN, {.rise = 0.12, .round = 0.05});
	Outline head = half({{0, 0.74}, {0.1, 0.71}, {0.16, 0.58}, {0.12, 0.42}, {0.1, 0.3}, {0, 0.28}});
	r.form(head, SKIN, {.rise = 0.3, .round = 0.12, .step = 0.08});
	r.scales(head, 0.08, -90, 0.1);
	Outline shell = half({{0, 0.46}, {0.24, 0.41}, {0.42, 0.2}, {0.44, -0.06}, {0.32, -0.36}, {0.12, -0.58}, {0, -0.62}});
	r.form(shell, SHELL, {.rise = 0.46, .round = 0.3, .step = 0.16, .wire = 0.026});
	auto plate = [&](const Outline& area, double light) {
		r.form(area, lerp(SHELL, PLATE, light), {.rise = 0.09, .round = 0.07, .step = 0.02, .keep = 1, .wire = 0.01});
		r.fur(area, {0, 0.1}, 0.08, 0.05);
	};
	// Five borders make four plates down the middle, as each uses ROWS[i] and ROWS[i + 1]. One
	// more plate needs a border, a higher loop bound and a new index for the narrow last one.
	const double ROWS[] = {0.38, 0.2, -0.02, -0.24, -0.42};
	for (int i = 0; i < 4; ++i) {
		double top = ROWS[i], low = ROWS[i + 1], wide = i == 3 ? 0.09 : 0.13;
		// The inset of 0.01 leaves a seam of 0.02: the first plate ends at 0.21, the second starts
		// at 0.19. Being 0.078 wide at the ends and 0.13 at mid height, the mirrored half makes a
		// hexagon.
		plate(half({{0, top - 0.01}, {wide * 0.6, top - 0.01}, {wide * 0.6, top - 0.01}, {wide, (top + low) / 2}, {wide, (top + low) / 2}, {wide * 0.6, low + 0.01}, {wide * 0.6, low + 0.01}, {0, low + 0.01}}), 0.9);
	}
	plate(both(blob({{0.11, 0.36}, {0.24, 0.34}, {0.35, 0.2}, {0.33, 0.12}, {0.16, 0.1}, {0.1, 0.2}})), 0.6);
	plate(both(blob({{0.16, 0.08}, {0.36, 0.1}, {0.38, -0.08}, {0.33, -0.14}, {0.16, -0.12}, {0.1, -0.02}})), 0.75);
	plate(both(blob({{0.16, -0.14}, {0.32, -0.17}, {0.24, -0.34}, {0.12, -0.4}, {0.08, -0.28}})), 0.55);
	r.eyes({0.1, 0.6}, 0.03);
	return r;
}

Relief Animals::koi() {
	const Color FLAME(0.95, 0.24, 0.04);
	Relief r(Color(0.04, 0.22, 0.32));
	// Leaves on the pond.
	r.form(cut(egg({-0.52, -0.44}, {0.28, 0.26}), leaf({-0.52, -0.44}, {-0.2, -0.2}, 0.06, 0.9)), Color(0.16, 0.46, 0.2), {.rise = 0.08, .round = 0.08});
	r.form(cut(egg({0.56, 0.46}, {0.24, 0.22}), leaf({0.56, 0.46}, {0.3, 0.24}, 0.05, 0.9)), Color(0.2, 0.52, 0.24), {.rise = 0.08, .round = 0.08});
	auto fin = [&](const Outline& area, const Vec2& root) {
		r.form(area, Color(0.98, 0.8, 0.68), {.rise = 0.1, .round = 0.06, .step = 0.1});
		r.fur(area, root, 0.12, 0.14);
	};
	fin(blob({{0.06, -0.42}, {0.2, -0.47}, {0.4, -0.45}, {0.54, -0.54}, {0.54, -0.54}, {0.36, -0.62}, {0.2, -0.66}, {0.02, -0.76}, {0.02, -0.76}, {0.04, -0.56}}), {0.08, -0.44});
	fin(blob({{-0.34, 0.22}, {-0.58, 0.3}, {-0.68, 0.14}, {-0.68, 0.14}, {-0.52, 0.02}, {-0.36, 0.06}}), {-0.3, 0.18});
	fin(blob({{0.0, 0.3}, {0.16, 0.5}, {0.32, 0.42}, {0.32, 0.42}, {0.26, 0.22}, {0.06, 0.14}}), {0, 0.24});
	Outline body = stroke({{-0.3, 0.6, 0.09}, {-0.26, 0.42, 0.18}, {-0.16, 0.14, 0.23}, {-0.04, -0.12, 0.18}, {0.06, -0.34, 0.1}, {0.12, -0.52, 0.05}});
	r.form(body, SNOW, {.rise = 0.46, .round = 0.2, .step = 0.18});
	r.tint(common(body, blob({{-0.5, 0.6}, {-0.3, 0.5}, {-0.08, 0.5}, {-0.04, 0.36}, {-0.24, 0.3}, {-0.44, 0.36}})), FLAME, 0.012);
	r.tint(common(body, blob({{-0.4, 0.16}, {-0.2, 0.18}, {0.1, 0.16}, {0.14, -0.04}, {-0.06, -0.08}, {-0.14, 0.04}, {-0.36, 0.0}})), FLAME, 0.012);
	r.tint(common(body, blob({{-0.12, -0.2}, {0.06, -0.2}, {0.2, -0.36}, {0.04, -0.4}})), FLAME, 0.012);
	// The upper edge of this area runs along the gill line pressed next, so the head stays smooth
	// and the groove lies where the scales begin.
	r.scales(common(body, blob({{-0.6, 0.32}, {0.2, 0.44}, {0.5, -0.3}, {0.2, -0.6}, {-0.3, -0.4}})), 0.085, -66, 0.16);
	r.press(common(body, stroke({{-0.5, 0.3, 0.01}, {-0.26, 0.37, 0.01}, {0, 0.42, 0.01}})), 0.14);
	r.form(stroke({{-0.15, 0.12, 0.025}, {-0.07, -0.04, 0.03}, {0.01, -0.2, 0.01}}), Color(0.98, 0.74, 0.6), {.rise = 0.12, .round = 0.03, .step = 0.08, .keep = 1, .wire = 0.007});
	r.eye({-0.4, 0.5}, 0.03);
	r.eye({-0.17, 0.55}, 0.03);
	for (double side : {-1.0, 1.0}) r.wire(stroke({{-0.31 + 0.06 * side, 0.66, 0.01}, {-0.33 + 0.13 * side, 0.72, 0.007}, {-0.34 + 0.2 * side, 0.7, 0.004}}));
	return r;
}

Relief Animals::peacock() {
	const Color BLUE(0.03, 0.2, 0.72), TEAL(0.04, 0.5, 0.45), GREEN(0.2, 0.56, 0.16);
	Relief r(Color(0.22, 0.06, 0.3));
	// The fan: long feathers behind short ones, each with its eye.
	for (int row = 0; row < 3; ++row) {
		// The rows hold 13, 11 and 9 feathers. The counts stay odd so that one feather stands in
		// the middle, and above 1 because the angle divides by count - 1.
		int count = 13 - 2 * row;
		double length = 0.96 - 0.2 * row;
		for (int i = 0; i < count; ++i) {
			// For 13 feathers this visits 12, 0, 11, 1 and so on to 6, each once, so the one
			// nearer the middle lies over its neighbour.
			int at = i % 2 ? i / 2 : count - 1 - i / 2;  // from the sides to the middle
			double a = radians(-14 + 208.0 * at / (count - 1));
			Vec2 root(0, -0.24), way(std::cos(a), std::sin(a)), tip = root + way * length;
			r.form(leaf(root, tip, 0.115 - 0.01 * row, 0.78), lerp(GREEN, TEAL, row / 2.0), {.rise = 0.12, .round = 0.08, .step = 0.05 + 0.07 * row, .wire = 0.01});
			r.fur(leaf(root, tip, 0.1, 0.78), root, 0.14, 0.05);
			Vec2 eye = root + way * (length * 0.8);
			r.form(egg(eye, {0.075, 0.06}, degrees(a)), Color(0.95, 0.6, 0.12), {.rise = 0.03, .round = 0.03, .step = 0.01, .keep = 1, .wire = 0.008});
			r.tint(egg(eye, {0.045, 0.038}, degrees(a)), Color(0.05, 0.65, 0.7), 0.008);
			r.tint(egg(eye - way * 0.008, {0.026, 0.022}, degrees(a)), Color(0.05, 0.05, 0.35), 0.006);
		}
	}
	Outline body = half({{0, 0.34}, {0.08, 0.3}, {0.1, 0.16}, {0.085, 0.0}, {0.16, -0.2}, {0.2, -0.42}, {0.1, -0.62}, {0, -0.66}});
	r.form(body, BLUE, {.rise = 0.44, .round = 0.16, .step = 0.34});
	// The ellipse ends at y = 0.01, so the scales leave the neck plain.
	r.scales(common(body, egg({0, -0.35}, {0.4, 0.36})), 0.07, -90, 0.12);
	for (double side : {-1.0, 0.0, 1.0}) {
		r.wire(stroke({{0.02 * side, 0.32, 0.008}, {0.07 * side, 0.46, 0.007}}));
		r.form(egg({0.075 * side, 0.48}, {0.026, 0.03}), Color(0.1, 0.5, 0.85), {.rise = 0.1, .round = 0.02, .step = 0.4, .wire = 0.008});
	}
	r.tint(both(egg({0.055, 0.23}, {0.035, 0.045})), SNOW, 0.01);
	r.form(leaf({0, 0.22}, {0, 0.1}, 0.035, 0.35), HORN, {.rise = 0.16, .round = 0.03, .step = 0.06, .keep = 1, .wire = 0.008});
	r.eyes({0.055, 0.235}, 0.02);
	for (double side : {-1.0, 1.0}) r.wire(stroke({{0.06 * side, -0.62, 0.016}, {0.07 * side, -0.74, 0.014}}));
	return r;
}
