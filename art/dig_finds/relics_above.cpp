/*
 * Builds twenty small models out of solids and hands them out as a table of numbered, named
 * builder functions. Each builder in the table first sets the pose of the Thing it is given, then
 * puts solids on it, with a Stuff for the surface and in places a finish that recolours it point
 * by point. A finish sees the coordinates the solids were placed in, so its numbers must move
 * along with the solid it paints. The builders share constants but no changing state, and leave
 * the unnamed namespace through Finds::upper_relics().
 */
#include "finds.h"

#include "art/paint/noise.h"
#include "engine/canvas/font.h"

// The relics that lie less deep: lost property, the old sea, the junk drawer, the toy box.
using namespace Solids;
using namespace Stuffs;

namespace {

const Color INKY(0.07, 0.06, 0.09);

// ---- Lost Property

void key(Thing& thing) {
	thing.pose({0, -0.25, 0.75});
	// The ball takes a hole out of the head from y = 1.14 to 1.42. The brass ring at the end has
	// its lowest point at 1.5 - 0.27 = 1.23, inside that hole, so the two have to move together.
	thing.put(cut(box({0.5, 0.62, 0.13}, 0.12, {0, 0.85, 0}), ball(0.14, {0, 1.28, 0}), 0.03), paint(INKY, 0.3));
	thing.put(box({0.3, 0.34, 0.15}, 0.05, {0, 0.78, 0}), paint({0.3, 0.32, 0.36}, 0.3));
	for (double y : {0.92, 0.64}) thing.put(box({0.18, 0.08, 0.18}, 0.03, {0, y, 0}), y > 0.8 ? light(RED, 0.9) : paint(CREAM, 0.3));
	// The points run round the edge in order, each joined to the next. The two steps in to x =
	// -0.06 and -0.07 are the notches between the teeth; a point out of order would make the edge
	// cross itself.
	const Outline blade = {{-0.15, 0.3}, {0.15, 0.3}, {0.15, -1.2}, {0, -1.42}, {-0.15, -1.26}, {-0.15, -1.02}, {-0.06, -0.94}, {-0.16, -0.82}, {-0.16, -0.66}, {-0.07, -0.56}, {-0.15, -0.44}};
	thing.put(plate(blade, 0.06), metal(STEEL, 0.2));
	thing.put(box({0.03, 0.7, 0.075}, 0.01, {0.05, -0.5, 0}), metal({0.45, 0.48, 0.52}, 0.3));
	thing.put(ring(0.27, 0.05).at({0, 1.5, 0}, {PI / 2, 0.3, 0}), metal(BRASS));
}

void duck(Thing& thing) {
	thing.pose({0.1, -0.55, 0});
	const Stuff yellow = gloss({1, 0.8, 0.05});
	Solid body = join(egg({0.95, 0.62, 0.7}, {0, -0.5, 0}), ball(0.56, {0.5, 0.45, 0}), 0.22);
	body = join(body, rod({-0.7, -0.35, 0}, {-1.12, 0.12, 0}, 0.28, 0.06), 0.2);
	thing.put(body, yellow);
	// The duck looks along x, so its two sides mirror in z, while most other models here face z
	// and mirror in x.
	for (double side : {-1.0, 1.0}) {
		thing.put(egg({0.5, 0.3, 0.12}, {-0.12, -0.38, 0.64 * side}), yellow);
		// The glint's centre lies 0.06, 0.05 and 0.09 away from the eye's, about 0.119 in all.
		// That is just within the eye's radius of 0.12, so roughly half of the small ball stands
		// out of it.
		thing.put(ball(0.12, {0.78, 0.62, 0.36 * side}), gloss(INKY)), thing.put(ball(0.04, {0.84, 0.67, 0.45 * side}), light(WHITE, 1.5));
	}
	thing.put(join(egg({0.3, 0.09, 0.24}, {1.06, 0.42, 0}), egg({0.24, 0.06, 0.2}, {1.04, 0.3, 0}), 0.02), gloss({1, 0.38, 0.03}));
}

void sock(Thing& thing) {
	thing.pose({0, -0.3, -0.1});
	const Solid foot = join(rod({-0.3, 1.1, 0}, {-0.28, -0.4, 0}, 0.4, 0.38), rod({-0.25, -0.62, 0}, {0.75, -0.78, 0}, 0.42, 0.37), 0.25);
	thing.put(rough(foot.stretched({1, 1, 0.62}), 0.03, 5), Stuff::felt({0.95, 0.4, 0.25}), [](Stuff& s, const Vec3& p) {
		// Toe and heel are tested first, so the stripes leave them alone. A stripe repeats every 1
		// / 2.2 = 0.45 units. The leg goes below y = 0, and there a plain fmod would turn
		// negative, pass the test everywhere and lose the stripes.
		if (p.x > 0.6f || (p.y < -0.6f && p.x < -0.32f)) s.color = {0.2, 0.5, 0.56};
		else if (floor_mod(p.y * 2.2, 1.0) < 0.45) s.color = {0.98, 0.9, 0.74};
		// Painted on, not cut out. It comes last so that it wins over the toe colour, and p.z > 0
		// keeps it on one face of the sock.
		if (glm::length(Vec2(p.x - 0.75f, p.y + 0.6f)) < 0.11f && p.z > 0) s.color = {0.1, 0.05, 0.05};  // a hole
	});
	// The cuffs sit 0.16 apart and are 0.18 thick, so they overlap into one ribbed band. They are
	// flattened in z because the leg is too.
	for (int i = 0; i < 3; ++i) thing.put(ring(0.4, 0.09, {-0.3, 1.2 - 0.16 * i, 0}).stretched({1, 1, 0.7}), Stuff::felt({0.2, 0.5, 0.56}));
}

void specs(Thing& thing) {
	thing.pose({0.25, -0.3, 0.1});
	const Stuff frame = gloss({0.62, 0.16, 0.1});
	for (double side : {-1.0, 1.0}) {
		// A ring lies flat around the y axis as made; the quarter turn about x stands it up to
		// face z. The cans used as discs in this file are turned in the same way.
		thing.put(ring(0.56, 0.1).at({0.72 * side, 0, 0}, {PI / 2, 0, 0}), frame);
		thing.put(can(0.54, 0.03).at({0.72 * side, 0, 0}, {PI / 2, 0, 0}), gloss({0.66, 0.86, 0.95}, 0.15), [](Stuff& s, const Vec3& p) {
			if (std::abs(p.x + p.z * 0.5f + 0.12f) < 0.09f) s.color = WHITE, s.glow = 0.6f;
		});
		thing.put(tube({{1.3 * side, 0.1, 0}, {1.36 * side, 0.12, -0.3}, {1.1 * side, 0.16, -1.5}, {1.05 * side, -0.2, -1.8}}, 0.07), frame);
	}
	// The rims reach in to x = 0.72 - 0.56 = 0.16, so the ends of the bridge at 0.2 are sunk into
	// them and leave no gap.
	thing.put(tube({{-0.2, 0.1, 0}, {0, 0.22, 0.04}, {0.2, 0.1, 0}}, 0.08), metal(BRASS));
}

void remote(Thing& thing) {
	thing.pose({-0.15, -0.35, -0.42});
	thing.put(box({0.5, 1.4, 0.16}, 0.12), paint({0.13, 0.14, 0.17}, 0.35), worn({0.36, 0.26, 0.18}, 0.4));
	thing.put(box({0.12, 0.1, 0.2}, 0.05, {-0.25, 1.1, 0}), light({1, 0.15, 0.1}, 0.8));
	const Color KEYS[] = {{0.9, 0.88, 0.82}, {0.3, 0.75, 0.4}, {0.95, 0.78, 0.2}, {0.25, 0.5, 0.95}};
	// Five rows of three. The first four take KEYS[0]; in the last, x from -1 to 1 becomes index 1
	// to 3, one colour for each key. More columns would run past the end of KEYS.
	for (int y = 0; y < 5; ++y)
		for (int x = -1; x <= 1; ++x)
			thing.put(box({0.11, 0.1, 0.21}, 0.05, {x * 0.3, 0.72 - 0.32 * y, 0}), paint(y < 4 ? KEYS[0] : KEYS[x + 2], 0.3));
	thing.put(ring(0.2, 0.05).at({0, -1.02, 0.18}, {PI / 2, 0, 0}), paint(KEYS[0], 0.3));
}

// ---- The Old Sea

void ammonite(Thing& thing) {
	thing.pose({0, -0.3, 0});
	std::vector<std::pair<Vec3, double>> beads;
	// A spiral that grows by the same factor each turn: exp(TAU * 0.152), about 2.6. The last
	// bead, at 66 * 0.245 = 16.2 radians, lies 0.99 from the middle after some two and a half
	// turns. Thickness is a fixed share of that distance, so the tube widens as it winds out.
	for (int i = 0; i <= 66; ++i) {
		const double turn = i * 0.245, far = 0.085 * std::exp(turn * 0.152);
		beads.push_back({{far * std::cos(turn), far * std::sin(turn), 0}, far * 0.42});
	}
	// The bounds are set by hand and must hold the whole spiral. The last bead reaches 0.99 + 0.42
	// = 1.41, and a rib adds at most about 0.05, which fits in 1.6. Raise the growth or the count
	// of beads and these must grow too. The beads are captured by value, so the shape does not
	// lean on a local vector.
	Solid shell{Vec3(-1.6, -1.6, -0.6), Vec3(1.6, 1.6, 0.6), [beads](const Vec3& p) {
		float far = 9;
		// Every neighbouring pair of beads makes a tapered rod, and the nearest rod gives the
		// distance. That is why the count starts at 1.
		for (size_t i = 1; i < beads.size(); ++i) far = std::min(far, Distance::rod(p, beads[i - 1].first, beads[i].first, float(beads[i - 1].second), float(beads[i].second)));
		const float angle = std::atan2(p.y, p.x);
		// Taking a little off the distance pushes the surface out into ribs, 34 to a turn, and the
		// factor of length makes them grow with the shell. The 17 should stay whole: then the sine
		// is zero on both sides of the jump in atan2 and no seam shows.
		return far - 0.035f * glm::length(p) * std::abs(std::sin(angle * 17));
	}, 0.7f};
	thing.put(shell, gloss({0.9, 0.66, 0.36}), [](Stuff& s, const Vec3& p) {
		s.rough = 0.25f;
		const double mother = smoothstep(-0.1, 0.35, Noise::clouds(p * 1.6f, 3));
		s.color = lerp(s.color, lerp(Color(0.95, 0.5, 0.35), Color(0.4, 0.75, 0.7), 0.5 + 0.5 * std::sin(p.x * 5 + p.y * 3)), 0.5 * mother);
	});
}

void trilobite(Thing& thing) {
	thing.pose({-0.1, -0.2, 0.3});
	const Stuff hide = gloss({0.42, 0.3, 0.22});
	// The box covers y from -0.28 to 0.52 and so takes away the lower part of the egg, which
	// begins at y = 0. What is left is a head shield with a straight lower edge.
	thing.put(cut(egg({0.86, 0.62, 0.36}, {0, 0.62, 0}), box({2, 0.4, 2}, 0, {0, 0.12, 0})), hide);
	thing.put(egg({0.3, 0.42, 0.42}, {0, 0.7, 0.06}), hide);
	for (double side : {-1.0, 1.0}) {
		thing.put(egg({0.13, 0.17, 0.14}, {0.44 * side, 0.72, 0.28}), gloss(INKY));
		thing.put(tube({{0.72 * side, 0.42, 0}, {0.92 * side, 0.0, 0}, {0.86 * side, -0.5, 0}}, 0.06), hide);
	}
	for (int i = 0; i < 9; ++i) {
		// The body narrows along an ellipse, from 0.78 at i = 0 to about 0.51 at i = 8. The
		// divisor 10.5 must stay above the last i, or the root is taken of a negative number and
		// the widths become NaN.
		const double y = 0.42 - 0.19 * i, wide = 0.78 * std::sqrt(1 - std::pow(i / 10.5, 2));
		thing.put(egg({0.25 * wide + 0.06, 0.12, 0.34}, {0, y, 0.06}), gloss({0.62, 0.44, 0.28}));
		for (double side : {-1.0, 1.0}) thing.put(rod({0.2 * side, y, 0.14}, {wide * side, y - 0.12, -0.06}, 0.11, 0.05), hide);
	}
	thing.put(egg({0.36, 0.26, 0.2}, {0, -1.24, 0}), hide);
}

void fish(Thing& thing) {
	thing.pose({0, -0.15, 0.1});
	thing.put(rough(box({1.5, 1.15, 0.12}, 0.1), 0.08, 1.8), Stuff::paint({0.85, 0.74, 0.56}, 0.9), mottled(0.5));
	const Stuff bone = Stuff::paint({0.3, 0.17, 0.1}, 0.4);
	thing.put(tube({{-0.5, 0, 0.16}, {0.2, 0.04, 0.18}, {0.95, 0, 0.16}}, 0.05), bone);
	for (int i = 0; i < 9; ++i) {
		// The angle goes from 0.5 to 2.58 and passes close to a quarter turn at i = 4. So the ribs
		// start at 0.32, are longest in the middle at 0.66 and end at 0.35.
		const double x = -0.42 + 0.14 * i, tall = 0.66 * std::sin(0.5 + i * 0.26);
		for (double side : {-1.0, 1.0}) thing.put(rod({x, 0, 0.17}, {x + 0.16, tall * side, 0.14}, 0.035, 0.018), bone);
	}
	// The ball reaches back only to z = 0.16, while the front of the head lies near 0.24, so the
	// eye is a dent and not a hole.
	thing.put(cut(egg({0.46, 0.46, 0.1}, {-0.82, 0, 0.14}), ball(0.1, {-0.88, 0.08, 0.26}), 0.02), bone);
	for (double side : {-1.0, 1.0}) thing.put(rod({0.95, 0, 0.16}, {1.3, 0.4 * side, 0.14}, 0.05, 0.06), bone), thing.put(rod({0.95, 0, 0.16}, {1.34, 0.18 * side, 0.14}, 0.04, 0.04), bone);
	thing.put(rod({0.0, 0.42, 0.15}, {0.3, 0.72, 0.14}, 0.05, 0.02), bone);
}

void lily(Thing& thing) {
	thing.pose({0, -0.2, -0.22});
	const Stuff limb = gloss({0.9, 0.6, 0.52});
	// Discs 0.14 thick, stacked 0.14 apart, so each rests on the one below. i % 3 is zero for 0,
	// 3, 6 and 9, and those are the wide, pale ones.
	for (int i = 0; i < 10; ++i) thing.put(can(i % 3 ? 0.17 : 0.24, 0.07, 0.03, {0.16 * std::sin(i * 0.5), -1.25 + 0.14 * i, 0}), i % 3 ? limb : gloss({0.98, 0.82, 0.66}));
	thing.put(spun({{0.12, 0.05}, {0.36, 0.3}, {0.3, 0.46}}, 0.03), limb);
	for (int i = 0; i < 9; ++i) {
		const double turn = i * TAU / 9, x = std::cos(turn), z = std::sin(turn);
		thing.put(tube({{0.3 * x, 0.4, 0.3 * z}, {0.85 * x, 0.8, 0.85 * z}, {0.98 * x, 1.2, 0.98 * z}, {0.7 * x, 1.5, 0.7 * z}}, 0.11), i % 2 ? limb : gloss({0.8, 0.42, 0.42}));
	}
}

void shell(Thing& thing) {
	thing.pose({0.1, -0.3, -0.55});
	for (int i = 0; i < 7; ++i) {
		const double size = 0.66 * std::pow(0.74, i);
		double y = -0.7;
		// Adds up the sizes of the whorls below, so this formula must match the one for size. A
		// step is 0.88 of the lower whorl's size, close to the two half heights, 0.5 + 0.5 * 0.74
		// = 0.87, so the whorls sit on one another.
		for (int k = 0; k < i; ++k) y += 0.66 * std::pow(0.74, k) * 0.88;
		thing.put(ring(size * 0.62, size * 0.5).at({0, y, 0}, {0, 0, 0.12}), gloss({0.96, 0.72, 0.5}), [](Stuff& s, const Vec3& p) {
			// The stripes climb as they go round. Over a full turn the angle adds 1.6 * TAU =
			// 10.05, nearly a whole number, so they almost meet where atan2 jumps.
			if (floor_mod(std::atan2(p.z, p.x) * 1.6 + p.y * 1.2, 1.0) < 0.42) s.color = {0.62, 0.28, 0.16};
		});
	}
	thing.put(cut(egg({0.52, 0.6, 0.4}, {0.36, -0.95, 0.36}), egg({0.3, 0.42, 0.3}, {0.42, -0.98, 0.66}), 0.05), gloss({1, 0.78, 0.7}));
}

// ---- The Junk Drawer

void watch(Thing& thing) {
	thing.pose({0.1, -0.3, 0.15});
	thing.put(can(1, 0.2, 0.1).at({0, -0.2, 0}, {PI / 2, 0, 0}), metal(GOLD, 0.2));
	thing.put(can(0.84, 0.03, 0.01).at({0, -0.2, 0.2}, {PI / 2, 0, 0}), paint({0.98, 0.95, 0.86}, 0.2), [](Stuff& s, const Vec3& p) {
		// The dial is centred on y = -0.2, hence the shift. turn counts in twelfths of a circle,
		// from -6 to 6, and its distance to the nearest whole number tells how far p is from an
		// hour mark.
		const double far = std::hypot(p.x, p.y + 0.2), turn = std::atan2(p.y + 0.2, p.x) / TAU * 12;
		if (far > 0.6 && far < 0.76 && std::abs(turn - std::round(turn)) < 0.12) s.color = {0.1, 0.08, 0.1};
	});
	thing.put(rod({0, -0.2, 0.27}, {0.46, -0.02, 0.27}, 0.05, 0.03), paint(INKY)), thing.put(rod({0, -0.2, 0.27}, {0.28, -0.72, 0.27}, 0.045, 0.02), paint(INKY));
	thing.put(ball(0.07, {0, -0.2, 0.28}), metal(GOLD));
	thing.put(can(0.13, 0.12, 0.03, {0, 0.92, 0}), metal(GOLD)), thing.put(ring(0.24, 0.055).at({0, 1.24, 0}, {PI / 2, 0, 0}), metal(GOLD));
	// Every other link is turned upright so that the chain seems to interlock, and the squared
	// term lets it fall ever more steeply, from y = 1.24 to 0.16.
	for (int i = 0; i < 7; ++i) thing.put(ring(0.1, 0.035).at({0.24 + 0.15 * i, 1.24 - 0.03 * i * i, 0.05}, {i % 2 ? PI / 2 : 0.3, 0, 0}), metal(GOLD));
}

void compass(Thing& thing) {
	thing.pose({0.15, 0.25, -0.1});
	thing.put(can(1.1, 0.22, 0.1).at({0, 0, 0}, {PI / 2, 0, 0}), metal(BRASS, 0.25), worn({0.25, 0.4, 0.34}, 0.5));
	thing.put(can(0.9, 0.02, 0.01).at({0, 0, 0.23}, {PI / 2, 0, 0}), paint({0.08, 0.22, 0.3}, 0.2));
	// Each mark is first set at y = 0.76 and then turned about the origin, which carries it round
	// the dial. Turned before it was moved, it would stay at the top.
	for (int i = 0; i < 4; ++i) thing.put(box({0.04, 0.1, 0.02}, 0.01, {0, 0.76, 0}).at({0, 0, 0.26}, {0, 0, i * PI / 2}), paint(CREAM));
	// Two equal triangles, base to base and half a turn apart, make one straight needle. Both
	// angles hold the same 0.25 and must change together.
	thing.put(plate({{0, 0.7}, {0.2, 0}, {-0.2, 0}}, 0.035).at({0, 0, 0.31}, {0, 0, PI + 0.25}), gloss({0.95, 0.12, 0.08}, 0.3));
	thing.put(plate({{0, 0.7}, {0.2, 0}, {-0.2, 0}}, 0.035).at({0, 0, 0.31}, {0, 0, 0.25}), paint(CREAM, 0.2));
	thing.put(ball(0.1, {0, 0, 0.34}), metal(BRASS));
	thing.put(ring(0.2, 0.06).at({0, 1.26, 0}, {PI / 2, 0, 0}), metal(BRASS));
}

void token(Thing& thing) {
	thing.pose({0.1, 0.5, 0.1});
	const Stuff brass = metal({1, 0.72, 0.26}, 0.22);
	thing.put(cut(can(1.2, 0.14, 0.05), can(0.98, 0.06, 0.02, {0, 0.14, 0})).at({0, 0, 0}, {PI / 2, 0, 0}), brass, [](Stuff& s, const Vec3& p) {
		// Darkens sixty notches round the rim. The z test spares the sunk face, whose floor lies
		// at 0.14 - 0.06 = 0.08.
		if (std::abs(p.z) < 0.08f && std::sin(std::atan2(p.y, p.x) * 60) > 0) s.color = s.color * 0.5;
	});
	thing.put(Form::letters("Q", Font::display(), 1.15f, 0.16f, 0.03f), gloss({0.9, 0.1, 0.16}), Transform::at({0, 0, 0.12}));
	for (int i = 0; i < 10; ++i) thing.put(ball(0.06, {1.08 * std::cos(i * TAU / 10), 1.08 * std::sin(i * TAU / 10), 0.13}), brass);
}

// Puts one die on the Thing and paints its spots in the die's own frame, so they stay on the faces
// however it is turned. The finish captures by value because at and angles may refer to
// temporaries of the caller.
void die(Thing& thing, const Vec3& at, const Vec3& angles) {
	thing.put(box(Vec3(0.62), 0.16).at(at, angles), gloss({0.9, 0.08, 0.1}), [=](Stuff& s, const Vec3& p) {
		// Undoes the placement: first the shift, then the turn. The transpose of a rotation is its
		// inverse.
		const Vec3 q = glm::transpose(turned(angles)) * (p - at);
		// Folding by the absolute value makes all four quarters of a face, and opposite faces,
		// alike. The largest part then tells which face p is on. The spot at (0.26, 0.36) shows
		// four times and the one at (0.26, 0) twice, which makes six.
		const Vec3 a = glm::abs(q);
		// Six on every side one sees: they are that lucky.
		const Vec2 on = a.z > a.x && a.z > a.y ? Vec2(a.x, a.y) : a.y > a.x ? Vec2(a.x, a.z) : Vec2(a.z, a.y);
		if (std::min(glm::length(on - Vec2(0.26, 0.36)), glm::length(on - Vec2(0.26, 0))) < 0.115f) s.color = {1, 0.97, 0.9};
	});
}
void dice(Thing& thing) {
	thing.pose({0.35, 0.4, 0});
	die(thing, {-0.62, -0.3, 0}, {0, 0.2, 0}), die(thing, {0.72, 0.2, -0.3}, {0.1, -0.3, 0.35});
}

void tin_ring(Thing& thing) {
	thing.pose({0.5, 0.3, 0.1});
	thing.put(ring(0.86, 0.15, {0, -0.35, 0}).stretched({1, 1, 1}).at({0, 0, 0}, {PI / 2, 0, 0}), metal({0.78, 0.8, 0.84}, 0.22));
	thing.put(can(0.34, 0.14, 0.05, {0, 1.08, -0.02}), metal({0.78, 0.8, 0.84}));
	thing.put(egg({0.3, 0.26, 0.3}, {0, 1.24, 0}), gloss({0.2, 0.75, 1}, 0.35));
	// The prongs lean in, from 0.3 to 0.2 off the middle, and end at y = 1.42, a little below the
	// top of the stone at 1.5, so they seem to grip it.
	for (int i = 0; i < 4; ++i) thing.put(rod({0.3 * std::cos(i * PI / 2 + 0.8), 1.1, 0.3 * std::sin(i * PI / 2 + 0.8)}, {0.2 * std::cos(i * PI / 2 + 0.8), 1.42, 0.2 * std::sin(i * PI / 2 + 0.8)}, 0.05), metal({0.85, 0.87, 0.9}));
}

// ---- Toy Box

void robot(Thing& thing) {
	thing.pose({0.05, -0.35, 0});
	const Stuff tin = metal({0.42, 0.66, 0.74}, 0.3), red = paint(RED, 0.25);
	thing.put(box({0.62, 0.56, 0.42}, 0.08, {0, -0.25, 0}), tin), thing.put(box({0.46, 0.36, 0.36}, 0.08, {0, 0.78, 0}), tin);
	thing.put(box({0.36, 0.24, 0.04}, 0.03, {0, -0.2, 0.42}), paint(CREAM));
	for (int i = -1; i <= 1; ++i) thing.put(ball(0.07, {i * 0.2, -0.14, 0.46}), light(i == 0 ? YELLOW : i < 0 ? RED : Color(0.3, 0.9, 0.4), 1.2));
	thing.put(box({0.26, 0.045, 0.05}, 0.02, {0, -0.32, 0.44}), paint(INKY)), thing.put(box({0.24, 0.05, 0.05}, 0.02, {0, 0.6, 0.36}), paint(INKY));
	for (double side : {-1.0, 1.0}) {
		thing.put(ball(0.12, {0.19 * side, 0.88, 0.34}), light({1, 0.85, 0.3}, 1.4)), thing.put(ring(0.13, 0.035).at({0.19 * side, 0.88, 0.37}, {PI / 2, 0, 0}), red);
		thing.put(tube({{0.62 * side, 0.05, 0}, {0.92 * side, -0.1, 0}, {0.92 * side, -0.6, 0.1}}, 0.11), red);
		// The slot ends at y = -0.7 and the ball at -0.55, so a bridge is left on top that holds
		// the two fingers together.
		thing.put(cut(ball(0.19, {0.92 * side, -0.74, 0.12}), box({0.07, 0.2, 0.3}, 0, {0.92 * side, -0.9, 0.12})), tin);
		thing.put(box({0.19, 0.28, 0.2}, 0.04, {0.3 * side, -1.0, 0}), red), thing.put(box({0.24, 0.12, 0.34}, 0.06, {0.3 * side, -1.3, 0.08}), tin);
	}
	thing.put(rod({0, 1.1, 0}, {0, 1.36, 0}, 0.04), tin), thing.put(ball(0.09, {0, 1.42, 0}), red);
	thing.put(join(ring(0.16, 0.05).at({0.72, -0.2, -0.36}, {PI / 2, 0, 0}), rod({0.4, -0.25, -0.36}, {0.6, -0.2, -0.36}, 0.05)), metal(BRASS));
}

void marble(Thing& thing) {
	thing.pose({0.2, 0.2, 0.3});
	thing.put(ball(1), gloss({0.55, 0.85, 0.8}, 0.12), [](Stuff& s, const Vec3& p) {
		// An eye of coloured glass, twisted once.
		const float c = std::cos(p.y * 0.9f), n = std::sin(p.y * 0.9f), across = p.x * c + p.z * n;
		// across is x seen in a frame that turns with height, which twists the eye. Its half width
		// is 0.42 at the middle, 0.315 at y = 0.5 and nothing at the poles. Negative means inside,
		// and outside the value drives the fade to the paler glass.
		const float eye = std::abs(across) - 0.42f * (1 - p.y * p.y);
		if (eye < 0) s.color = std::abs(across) < 0.13f * (1 - p.y * p.y) ? Color(0.04, 0.05, 0.1) : floor_mod(across * 6.0, 1.0) < 0.5 ? Color(1, 0.72, 0.1) : Color(0.95, 0.36, 0.08), s.glow = 0.25f;
		else s.color = lerp(Color(0.2, 0.62, 0.6), Color(0.75, 0.96, 0.9), std::min(1.0f, eye * 1.8f));
	});
}

void frog(Thing& thing) {
	thing.pose({0.15, -0.4, 0});
	const Stuff green = gloss({0.16, 0.66, 0.2}), belly = gloss({0.95, 0.9, 0.4});
	thing.put(join(egg({0.8, 0.52, 0.8}, {0, -0.35, 0}), egg({0.66, 0.4, 0.52}, {0, 0.12, 0.4}), 0.2), green, [](Stuff& s, const Vec3& p) {
		if (p.y < -0.4f) s.color = {0.95, 0.9, 0.4};
		else if (Noise::cells(p * 2.6f).middle < 0.2f) s.color = {0.06, 0.4, 0.14};
	});
	thing.put(tube({{-0.45, 0.02, 0.82}, {0, -0.08, 0.98}, {0.45, 0.02, 0.82}}, 0.035), paint(INKY));
	for (double side : {-1.0, 1.0}) {
		thing.put(ball(0.25, {0.36 * side, 0.5, 0.46}), belly), thing.put(ball(0.13, {0.38 * side, 0.54, 0.62}), gloss(INKY));
		thing.put(tube({{0.66 * side, -0.5, -0.3}, {1.1 * side, -0.12, -0.2}, {0.95 * side, -0.76, 0.1}}, 0.17), green);
		thing.put(egg({0.3, 0.09, 0.34}, {1.0 * side, -0.84, 0.3}), gloss({1, 0.55, 0.08})), thing.put(rod({0.4 * side, -0.4, 0.6}, {0.46 * side, -0.85, 0.78}, 0.12), green);
	}
	thing.put(rod({0, 0.1, -0.7}, {0, 0.55, -0.95}, 0.05), metal(STEEL));
	for (double side : {-1.0, 1.0}) thing.put(ring(0.2, 0.06).at({0.2 * side, 0.74, -0.95}, {PI / 2, 0, 0}), metal(STEEL));
}

void soldier(Thing& thing) {
	thing.pose({0, -0.3, 0.08});
	const Stuff red = gloss({0.85, 0.1, 0.1}), blue = gloss({0.1, 0.16, 0.42}), skin = gloss({1, 0.74, 0.56}), white = gloss(CREAM);
	thing.put(can(0.62, 0.07, 0.03, {0, -1.5, 0}), gloss({0.2, 0.42, 0.2}));
	for (double side : {-1.0, 1.0}) thing.put(rod({0.16 * side, -0.5, 0}, {0.17 * side, -1.34, 0}, 0.16, 0.14), blue), thing.put(egg({0.15, 0.1, 0.22}, {0.17 * side, -1.38, 0.08}), gloss(INKY));
	thing.put(box({0.38, 0.48, 0.25}, 0.14, {0, -0.05, 0}), red), thing.put(ball(0.26, {0, 0.66, 0}), skin);
	// Sash and belt are 0.28 and 0.27 deep against 0.25 for the body. That small excess is what
	// makes them show.
	thing.put(box({0.07, 0.5, 0.28}, 0.03).at({0, -0.05, 0}, {0, 0, 0.6}), white), thing.put(box({0.4, 0.07, 0.27}, 0.03, {0, -0.36, 0}), white);
	thing.put(can(0.27, 0.34, 0.1, {0, 1.12, 0}), gloss(INKY)), thing.put(ball(0.08, {0, 1.1, 0.27}), metal(GOLD)), thing.put(rod({0, 1.4, 0.1}, {0, 1.66, 0.1}, 0.07, 0.09), red);
	thing.put(rod({-0.42, 0.25, 0}, {-0.46, -0.42, 0.1}, 0.13, 0.1), red), thing.put(tube({{0.42, 0.25, 0}, {0.54, -0.1, 0.1}, {0.44, -0.3, 0.34}}, 0.12), red);
	thing.put(rod({0.48, -0.5, 0.36}, {0.44, 1.2, 0.2}, 0.055), gloss(WOOD)), thing.put(rod({0.44, 1.1, 0.2}, {0.43, 1.55, 0.18}, 0.03, 0.01), metal(STEEL));
	for (double side : {-1.0, 1.0}) thing.put(ball(0.035, {0.09 * side, 0.7, 0.24}), paint(INKY));
	for (int i = 0; i < 3; ++i) thing.put(ball(0.045, {0.13, 0.2 - 0.17 * i, 0.25}), metal(GOLD));
}

void yoyo(Thing& thing) {
	thing.pose({0.1, 0.65, 0.1});
	for (double side : {-1.0, 1.0}) {
		// The halves sit at z = 0.32 and are 0.24 deep each way, which leaves a slot from -0.08 to
		// 0.08. The axle fills its middle, and the string, 0.05 in radius, fits between the
		// halves.
		thing.put(can(0.98, 0.24, 0.16).at({0, -0.3, 0.32 * side}, {PI / 2, 0, 0}), gloss({0.1, 0.42, 0.9}));
		thing.put(plate(star(5, 0.62, 0.27), 0.05).at({0, -0.3, 0.55 * side}), gloss({1, 0.82, 0.14}));
	}
	thing.put(can(0.3, 0.3).at({0, -0.3, 0}, {PI / 2, 0, 0}), paint(CREAM));
	thing.put(tube({{0.3, -0.2, 0}, {0.7, 0.8, 0}, {0.45, 1.2, 0}, {0.62, 1.5, 0}}, 0.05), Stuff::paint(CREAM, 0.8)), thing.put(ring(0.16, 0.05).at({0.66, 1.68, 0}, {PI / 2, 0, 0}), Stuff::paint(CREAM, 0.8));
}

}  // namespace

// The numbers run on without a gap into Finds::lower_relics(), which starts at 44. The text may
// differ from the function: tin_ring is listed as "ring", since a function of that name in the
// unnamed namespace would hide the ring() that makes solids.
std::vector<Finds::Icon> Finds::upper_relics() {
	return {{24, "key", key}, {25, "duck", duck}, {26, "sock", sock}, {27, "specs", specs}, {28, "remote", remote},
		{29, "ammonite", ammonite}, {30, "trilobite", trilobite}, {31, "fish", fish}, {32, "lily", lily}, {33, "shell", shell},
		{34, "watch", watch}, {35, "compass", compass}, {36, "token", token}, {37, "dice", dice}, {38, "ring", tin_ring},
		{39, "robot", robot}, {40, "marble", marble}, {41, "frog", frog}, {42, "soldier", soldier}, {43, "yoyo", yoyo}};
}
