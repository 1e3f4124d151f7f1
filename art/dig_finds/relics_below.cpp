/*
 * Builds the twenty relics numbered 44 to 63 in the same way: a builder poses its Thing, puts
 * solids on it and lets finishes paint cracks, veins, pictures and glow as a function of the
 * point. Besides joined and cut solids it uses distance functions written out by hand, with bounds
 * that must be kept in step, and gems that put themselves on the Thing. Some builders also call
 * shine with a place, a colour and a strength. Finds::lower_relics() gives out the table, and the
 * builders keep no state between calls.
 */
#include "finds.h"

#include "gem.h"

#include "art/paint/noise.h"
#include "engine/base/random.h"

// The relics that lie deep: big bones, the Glimmer's choir, the old crew's kit, and what should not be there.
using namespace Solids;
using namespace Stuffs;

namespace {

const Color INKY(0.07, 0.06, 0.09);

// Makes a finish that replaces the colour with a mottled bone tone. Where the noise is 0 the mix
// is 0.62, so bone leans to the pale end; noise above about 0.32 is clamped to fully pale, below
// about -0.52 to fully dark. A larger grain gives finer patches.
Finish old_bone(double grain = 2.4) {
	return [=](Stuff& s, const Vec3& p) {
		const float tone = Noise::clouds(p * grain, 4);
		s.color = lerp(Color(0.66, 0.5, 0.32), Color(0.98, 0.92, 0.78), std::clamp(0.62 + 1.2 * tone, 0.0, 1.0));
	};
}
// Where it is used here a finish sets the colour anew, so changing this colour alone does not
// show; the second value does carry through.
const Stuff BONES = Stuff::paint({0.93, 0.86, 0.7}, 0.35);

// ---- Big Bones

void tooth(Thing& thing) {
	thing.pose({0, -0.3, 0.25});
	const std::vector<Vec3> way = {{-0.1, 0.9, 0}, {-0.02, 0.2, 0}, {0.2, -0.6, 0}, {0.62, -1.4, 0}};
	// Each rod starts with the radius the last one ended on, 0.44 and then 0.28, so the crown
	// tapers to its 0.03 tip without a step.
	Solid crown = join(join(rod(way[0], way[1], 0.46, 0.44), rod(way[1], way[2], 0.44, 0.28), 0.1), rod(way[2], way[3], 0.28, 0.03), 0.1);
	thing.put(crown, gloss({0.97, 0.92, 0.8}), [](Stuff& s, const Vec3& p) {
		// The edges of smoothstep are given high to low, so the result is 0 above y = 0.75 and 1
		// below 0.2: brown by the root, pale towards the tip. The noise makes that border uneven.
		// Other finishes below turn the edges round in the same way.
		s.color = lerp(Color(0.6, 0.42, 0.26), Color(0.99, 0.95, 0.84), smoothstep(0.75, 0.2, p.y + 0.3 * Noise::clouds(p * 3.0f, 3)));
	});
	thing.put(rough(join(rod({-0.32, 0.9, 0}, {-0.4, 1.4, 0}, 0.28, 0.16), rod({0.12, 0.9, 0}, {0.22, 1.35, 0}, 0.28, 0.15), 0.16), 0.06, 3), Stuff::paint({0.55, 0.38, 0.24}, 0.8));
}

void claw(Thing& thing) {
	thing.pose({0, 0.3, -0.2});
	// A seed that gives the first join something to work on. It lies well inside the first rod, so
	// it never shows.
	Solid hook = ball(0.01, {-0.7, 0.4, 0});
	Vec3 last(-0.75, 0.15, 0);
	double thick = 0.46;
	for (int i = 1; i <= 12; ++i) {
		// The hook follows an arc, and last and thick start at the values this gives for i = 0. At
		// i = 12 the radius is 0.46 * 0.048^0.8, about 0.04. The 12.6 must stay above the last i,
		// since a negative base with a broken exponent gives NaN.
		const double turn = PI - i * 0.235, next = 0.46 * std::pow(1 - i / 12.6, 0.8);
		const Vec3 at(0.35 + 1.1 * std::cos(turn), 0.15 + 1.05 * std::sin(turn) * (i > 7 ? 1.0 : 1.0), 0);
		hook = join(hook, rod(last, at, thick, next), 0.04);
		// The next rod begins where this one ended, with the same radius, which keeps the hook in
		// one piece.
		last = at, thick = next;
	}
	thing.put(hook.stretched({1, 1, 0.7}), gloss({0.16, 0.12, 0.12}), [](Stuff& s, const Vec3& p) {
		s.color = lerp(Color(0.62, 0.46, 0.3), Color(0.1, 0.08, 0.1), smoothstep(-0.9, 0.3, p.x + 0.5 * Noise::clouds(Vec3(p.x * 2, p.y * 2, 1), 3)));
	});
	thing.put(rough(join(ball(0.36, {-0.85, -0.15, 0.12}), ball(0.36, {-0.7, -0.3, -0.15}), 0.1), 0.05, 3), BONES, old_bone());
}

void stone_egg(Thing& thing) {
	thing.pose({0, 0, 0.22});
	thing.put(Solid{Vec3(-1, -1.2, -1), Vec3(1, 1.35, 1), [](const Vec3& p) {
		// The egg is wider below than above: the factor is 1.08 at y = -1 and 0.76 at y = 1.
		// Dividing by it squeezes space, so the result is no true distance. Near the top it grows
		// up to 1 / 0.72 = 1.4 times too fast, and the 0.7 makes up for that.
		const float wide = 0.92f - 0.16f * p.y;
		return Distance::egg(p / Vec3(wide, 1, wide), {0.95f, 1.22f, 0.95f}) * 0.7f;
	}, 0.85f}, Stuff::paint({0.6, 0.66, 0.62}, 0.42), [](Stuff& s, const Vec3& p) {
		s.color = s.color * (1 + 0.3 * Noise::clouds(p * 2.0f, 4));
		const Noise::Cell spot = Noise::cells(p * 3.2f);
		// dice both picks the cells that get a spot and sets its size: at 0.6 the spot reaches
		// 0.164 from the middle, at 1 it reaches 0.26.
		if (spot.dice > 0.5f && spot.middle < 0.24f * spot.dice + 0.02f) s.color = {0.28, 0.36, 0.36};
		// One crack, and something warm behind it.
		const float line = std::abs(p.x - 0.25f - 0.16f * std::sin(p.y * 11) - 0.1f * std::sin(p.y * 23)) ;
		// The crack is colour and glow, not a cut. It comes after the spots and so runs over them,
		// on the front of the upper half.
		if (p.z > 0 && p.y > 0.05f && line < 0.03f) s.color = {1, 0.6, 0.2}, s.glow = 1.6f;
	});
}

void skull(Thing& thing) {
	thing.pose({0.05, -0.5, 0.05});
	Solid head = join(egg({0.62, 0.55, 0.46}, {0, 0, 0}), rod({0.3, -0.15, 0}, {1.15, -0.32, 0}, 0.36, 0.17), 0.2);
	head = cut(cut(head, ball(0.2, {0.25, 0.14, 0.44}), 0.05), ball(0.2, {0.25, 0.14, -0.44}), 0.05);
	// The egg is 0.5 deep each way, far more than the snout, so one cut opens the nostrils on both
	// sides.
	head = cut(head, egg({0.13, 0.07, 0.5}, {1.02, -0.2, 0}), 0.03);
	thing.put(rough(head, 0.03, 4), BONES, old_bone());
	thing.put(rough(tube({{-0.1, 0.4, 0}, {-0.5, 0.75, 0}, {-0.95, 0.95, 0}, {-1.2, 0.85, 0}}, 0.26), 0.04, 4), BONES, [](Stuff& s, const Vec3& p) {
		// Bands across the horn, one every 1 / 3.2 = 0.31 units of x. x is negative along the
		// horn, so this needs floor_mod and not fmod.
		s.color = floor_mod(p.x * 3.2, 1.0) < 0.45 ? Color(0.5, 0.34, 0.22) : Color(0.95, 0.86, 0.68);
	});
	thing.put(join(rod({0.0, -0.45, 0}, {1.02, -0.62, 0}, 0.14, 0.09), ball(0.16, {-0.05, -0.38, 0}), 0.1), BONES, old_bone());
	// z shrinks by 0.012 a tooth, from 0.2 to 0.128, so that the row follows the narrowing snout.
	for (int i = 0; i < 7; ++i) thing.put(rod({0.42 + 0.1 * i, -0.42, 0.2 - 0.012 * i}, {0.44 + 0.1 * i, -0.55, 0.19 - 0.012 * i}, 0.045, 0.012), gloss({1, 0.97, 0.88}));
	// Fills the floor of the socket on the positive z side with dark: that socket ends at z =
	// 0.24, and this ball reaches to 0.36.
	thing.put(ball(0.14, {0.25, 0.13, 0.22}), paint({0.08, 0.05, 0.04}, 0.9));
}

void footprint(Thing& thing) {
	thing.pose({-0.12, -0.15, 0.1});
	Solid slab = rough(box({1.15, 1.25, 0.2}, 0.12), 0.1, 1.6);
	// The sole reaches down to z = 0 and the slab to -0.2, so the print goes about halfway in and
	// does not break through.
	Solid foot = egg({0.42, 0.44, 0.26}, {0, -0.55, 0.26});
	for (int i = -1; i <= 1; ++i) foot = join(foot, rod({i * 0.2, -0.25, 0.26}, {i * 0.62, 0.62 - 0.16 * std::abs(i), 0.28}, 0.22, 0.1), 0.1);
	thing.put(cut(slab, foot, 0.06), Stuff::paint({0.78, 0.6, 0.42}, 0.9), [foot](Stuff& s, const Vec3& p) {
		s.color = s.color * (1 + 0.5 * Noise::clouds(p * 2.6f, 4));
		// The same solid that made the dent tells where to darken it. Points closer than 0.05
		// count too, which takes in the walls and a thin rim. The finish holds its own copy of
		// foot.
		if (foot.far(p) < 0.05f) s.color = s.color * 0.45;
	});
}

// ---- The Glimmer Choir

void tuning(Thing& thing) {
	thing.pose({0, 0.3, 0});
	// A fork of crystal.
	const Color tone(0.4, 0.95, 1);
	for (double side : {-1.0, 1.0}) Gem::crystal(0.2, 1.75).put(thing, tone, 0.4, {turned(Vec3(0, 0, -0.08 * side)), {0.42 * side, -0.35, 0}}, 0.6);
	Gem::crystal(0.22, 1.15).put(thing, {0.7, 0.6, 1}, 0.3, {turned(Vec3(PI, 0, 0)), {0, -0.3, 0}}, 0.6);
	thing.put(tube({{-0.44, -0.3, 0}, {-0.25, -0.56, 0}, {0.25, -0.56, 0}, {0.44, -0.3, 0}}, 0.2), gloss({0.6, 0.75, 1}, 0.3));
	for (int i = 1; i <= 2; ++i)
		for (double side : {-1.0, 1.0}) {
			std::vector<Vec3> wave;
			// Eleven points on a flat arc that bulges away from the fork. For i = 1 its middle is
			// at x = 0.92 and its ends at 0.83; i = 2 lies further out and is taller, so the pair
			// reads as a spreading sound.
			for (int k = -5; k <= 5; ++k) wave.push_back({side * (0.62 + 0.3 * i * std::cos(k * 0.16)), 0.85 + (0.35 + 0.2 * i) * std::sin(k * 0.24), 0});
			thing.put(tube(wave, 0.035), light({0.7, 1, 1}, 1.4));
		}
}

void moth(Thing& thing) {
	thing.pose({0, -0.25, 0.1});
	thing.put(rough(egg({1, 1.18, 0.55}), 0.05, 1.6), gloss({1, 0.55, 0.06}, 0.3), [](Stuff& s, const Vec3& p) {
		// With x folded, one set of wings is drawn and the other side follows.
		const Vec2 q(std::abs(p.x), p.y);
		s.color = lerp(Color(0.95, 0.38, 0.02), Color(1, 0.78, 0.2), std::clamp(0.5 + 0.5 * p.y + 0.5 * Noise::clouds(p * 2.0f, 3), 0.0, 1.0));
		// Each test divides by the half widths of an ellipse, so a length below 1 means inside.
		// The body is chosen before the eye and the eye before the wing where they overlap.
		const bool body = glm::length(q / Vec2(0.1, 0.42)) < 1, upper = glm::length((q - Vec2(0.4, 0.2)) / Vec2(0.38, 0.27)) < 1, lower = glm::length((q - Vec2(0.3, -0.28)) / Vec2(0.25, 0.23)) < 1;
		if (p.z > 0 && (body || upper || lower)) {
			const bool eye = glm::length(q - Vec2(0.45, 0.22)) < 0.1f;
			s.color = body ? Color(0.16, 0.06, 0.03) : eye ? Color(1, 0.9, 0.6) : Color(0.42, 0.16, 0.06), s.glow = 0.05f;
		}
	});
}

void bottle(Thing& thing) {
	thing.pose({0.05, 0, 0.18});
	Stuff glass = gloss({0.5, 1, 0.75}, 0.5);
	thing.put(spun({{0.66, -1.25}, {0.7, -0.2}, {0.56, 0.22}, {0.24, 0.5}, {0.22, 1.0}}, 0.05), glass, [](Stuff& s, const Vec3& p) {
		const double heart = smoothstep(1.0, 0.0, glm::length(Vec2(p.x, p.y + 0.55f)));
		// The square pulls the glow in towards the heart: 1.65 at the centre, but 0.53 where heart
		// is one half. The sparks of the next step are set afterwards, as their 2.2 has to win.
		s.color = lerp(Color(0.08, 0.5, 0.42), Color(0.9, 1, 0.66), heart), s.glow = float(0.15 + 1.5 * heart * heart);
		if (Noise::cells(p * 4.0f).middle < 0.12f && p.y < 0.2f) s.glow = 2.2f, s.color = WHITE;
	});
	thing.put(ring(0.25, 0.07, {0, 1.0, 0}), gloss({0.3, 0.75, 0.55}, 0.1)), thing.put(can(0.2, 0.2, 0.05, {0, 1.2, 0}), Stuff::paint({0.75, 0.52, 0.3}, 0.9), mottled(0.8, 8));
	thing.shine({0, -0.4, 1}, {0.6, 1, 0.6}, 6);
}

void pearl(Thing& thing) {
	thing.pose({0.25, 0, 0});
	thing.put(ball(0.86, {0, 0.28, 0}), gloss({0.95, 0.9, 0.95}), [](Stuff& s, const Vec3& p) {
		const float turn = p.x * 1.6f + p.y * 2.3f + Noise::soft(p * 1.4f);
		s.color = lerp(lerp(Color(1, 0.86, 0.9), Color(0.78, 0.95, 1), 0.5 + 0.5 * std::sin(turn * 2)), WHITE, 0.35), s.glow = 0.06f;
	});
	// A cup of dripstone holds it.
	thing.put(rough(cut(egg({1.15, 0.62, 1.0}, {0, -0.62, 0}), ball(0.92, {0, 0.2, 0}), 0.05), 0.07, 2.4), Stuff::paint({0.56, 0.44, 0.62}, 0.5), mottled(0.5));
}

void mirror(Thing& thing) {
	thing.pose({0, 0.3, 0.12});
	const Outline shard = {{-0.62, -1.1}, {0.25, -1.35}, {0.9, -0.3}, {0.55, 0.5}, {0.7, 1.3}, {-0.1, 1.05}, {-0.85, 0.45}};
	thing.put(plate(shard, 0.09, 0.02), gloss({0.7, 0.88, 0.98}, 0.25), [](Stuff& s, const Vec3& p) {
		// It shows a sky that isn't here.
		const float band = p.x * 0.8f + p.y;
		s.color = lerp(lerp(Color(0.22, 0.3, 0.66), Color(0.95, 0.6, 0.75), std::clamp(0.55 - 0.5 * p.y, 0.0, 1.0)), WHITE, (std::abs(band - 0.3f) < 0.16f || std::abs(band - 0.62f) < 0.05f) ? 0.8 : 0);
		s.glow = 0.3f;
		// The plate is 0.09 deep each way, so points with z under 0.07 belong to its broken edge.
		// This comes last and replaces the sky there.
		if (std::abs(p.z) < 0.07f) s.color = {0.35, 0.9, 0.85}, s.glow = 0.6f;
	});
	// The gold follows the left edge of the shard. Its points are copied by hand from the outline,
	// give or take 0.02, and must be moved with it.
	thing.put(tube({{-0.6, -1.12, 0}, {-0.86, 0.45, 0}, {-0.12, 1.06, 0}}, 0.09), metal(GOLD, 0.25));
}

// ---- The Old Crew

void miners_lamp(Thing& thing) {
	thing.pose({0.1, -0.2, 0});
	const Stuff brass = metal(BRASS, 0.25);
	thing.put(can(0.62, 0.3, 0.08, {0, -1.05, 0}), brass, worn({0.2, 0.4, 0.34}, 0.5)), thing.put(can(0.66, 0.06, 0.03, {0, -0.72, 0}), brass);
	thing.put(can(0.46, 0.5, 0.1, {0, -0.2, 0}), gloss({1, 0.78, 0.4}, 0.9), [](Stuff& s, const Vec3& p) {
		// x is scaled up, so the flame fades out at 0.8 / 1.7 = 0.47 to the side but at 0.8 up and
		// down. z is left out, which makes it look the same on the near and far side of the glass.
		const double flame = smoothstep(0.8, 0.1, glm::length(Vec2(p.x * 1.7f, p.y + 0.3f)));
		s.color = lerp(Color(0.8, 0.4, 0.12), Color(1, 0.95, 0.7), flame), s.glow = float(0.3 + 2.4 * flame);
	});
	for (int i = 0; i < 6; ++i) thing.put(rod({0.56 * std::cos(i * TAU / 6 + 0.5), -0.7, 0.56 * std::sin(i * TAU / 6 + 0.5)}, {0.56 * std::cos(i * TAU / 6 + 0.5), 0.35, 0.56 * std::sin(i * TAU / 6 + 0.5)}, 0.045), brass);
	thing.put(spun({{0.64, 0.33}, {0.6, 0.45}, {0.34, 0.62}, {0.32, 0.92}, {0.1, 1.0}}, 0.03), brass);
	thing.put(ring(0.42, 0.05).at({0, 1.3, 0}, {PI / 2, 0, 0}), metal(STEEL));
	thing.shine({0, -0.2, 1.1}, {1, 0.75, 0.4}, 8);
}

void lunch_tin(Thing& thing) {
	thing.pose({0.3, -0.5, 0});
	thing.put(box({1.15, 0.5, 0.62}, 0.16, {0, -0.45, 0}), paint({0.16, 0.42, 0.5}, 0.3), worn({0.5, 0.28, 0.16}, 0.7));
	thing.put(box({1.18, 0.06, 0.65}, 0.04, {0, 0.02, 0}), metal(STEEL, 0.3));
	// A can laid along x and kept only where y is above 0.75 - 0.7 = 0.05 makes the rounded lid.
	// Its top is at 0.05 + 0.62 = 0.67, which is where the handle's ends are set.
	thing.put(both(can(0.62, 1.12, 0.05).at({0, 0.05, 0}, {0, 0, PI / 2}), box({2, 0.7, 2}, 0, {0, 0.75, 0})), paint({0.2, 0.48, 0.56}, 0.3), worn({0.5, 0.28, 0.16}, 0.7));
	for (double x : {-0.55, 0.55}) thing.put(box({0.12, 0.17, 0.06}, 0.03, {x, -0.02, 0.66}), metal(BRASS));
	thing.put(tube({{-0.5, 0.68, 0}, {-0.42, 0.98, 0}, {0.42, 0.98, 0}, {0.5, 0.68, 0}}, 0.07), metal(STEEL));
	thing.put(box({0.4, 0.2, 0.02}, 0.02, {0, -0.5, 0.62}), paint(CREAM, 0.6));
}

void slip(Thing& thing) {
	thing.pose({-0.1, 0.25, 0.12});
	thing.put(Solid{Vec3(-0.95, -1.3, -0.2), Vec3(0.95, 1.3, 0.2), [](const Vec3& p) {
		// The two waves add up to 0.14 at most. With the sheet's own thickness that stays within
		// the z bounds of 0.2, but stronger waves would need wider bounds. The small sine in the
		// height frays the top and bottom edges.
		const float bend = 0.09f * std::sin(p.y * 2.3f) + 0.05f * std::sin(p.x * 3 + p.y);
		return Distance::box(p - Vec3(0, 0, bend), {0.86f, 1.2f - 0.03f * std::abs(std::sin(p.x * 14)), 0.025f}, 0.015f) * 0.8f;
	}, 0.8f}, Stuff::paint({0.96, 0.88, 0.68}, 0.9), [](Stuff& s, const Vec3& p) {
		s.color = s.color * (1 + 0.2 * Noise::clouds(p * 2.0f, 3));
		const double row = (p.y + 1.0) * 4.4;
		// The noise decides cell by cell whether there is print, which breaks the rows into words
		// of uneven length. int() cuts towards zero, and that equals floor here because row is at
		// least 0.66 and (p.x + 1) * 7 at least 2.5 inside the limits tested first.
		if (p.y < 0.62f && p.y > -0.85f && floor_mod(row, 1.0) < 0.36 && std::abs(p.x) < 0.64f && Noise::dot(int(row), int((p.x + 1) * 7), 2) > 0.25f) s.color = {0.24, 0.2, 0.28};
		if (p.y > 0.74f && p.y < 1.0f && std::abs(p.x) < 0.62f) s.color = {0.7, 0.16, 0.12};
		// A stamped ring from 0.205 to 0.295 round its centre. It is drawn after the print and so
		// lies over it.
		if (glm::length(Vec2(p.x - 0.34f, p.y + 0.62f)) < 0.3f && std::abs(glm::length(Vec2(p.x - 0.34f, p.y + 0.62f)) - 0.25f) < 0.045f) s.color = {0.2, 0.3, 0.75};
	});
}

void helmet(Thing& thing) {
	thing.pose({0.15, -0.5, 0.05});
	const Stuff bronze = metal({0.86, 0.52, 0.24}, 0.28);
	// Keeps the part of the egg above y = 0.85 - 1 = -0.15, the height at which the brim is set.
	thing.put(both(egg({0.98, 0.95, 1.08}, {0, -0.1, 0}), box({2, 1, 2}, 0, {0, 0.85, 0})), bronze, worn({0.18, 0.5, 0.42}, 0.75, 2.2));
	thing.put(can(1.3, 0.06, 0.05, {0, -0.15, 0.08}).stretched({0.92, 1, 1.08}), bronze, worn({0.18, 0.5, 0.42}, 0.6, 2.2));
	thing.put(box({0.09, 0.5, 1.0}, 0.05, {0, 0.42, 0}).stretched({1, 1, 0.92}), bronze);
	thing.put(can(0.3, 0.14, 0.05).at({0, 0.34, 1.02}, {PI / 2 - 0.2, 0, 0}), metal(STEEL)), thing.put(ball(0.24, {0, 0.36, 1.08}), light({1, 0.92, 0.7}, 2));
}

void spike(Thing& thing) {
	thing.pose({0, 0.4, -0.6});
	const Stuff gold = metal({1, 0.74, 0.22}, 0.16);
	thing.put(box({0.17, 1.0, 0.17}, 0.03, {0, 0.1, 0}), gold);
	thing.put(plate({{-0.17, 0}, {0.17, 0}, {0.04, -0.62}, {-0.04, -0.62}}, 0.17).at({0, -0.88, 0}), gold);
	thing.put(egg({0.46, 0.2, 0.36}, {0.1, 1.2, 0}), gold);
	thing.put(box({0.18, 0.3, 0.175}, 0.02, {0, 0.3, 0}), metal({0.95, 0.6, 0.15}, 0.3));
	Gem::cut(8, 0.1, 0.1, 1).put(thing, {0.95, 0.1, 0.2}, 0.5, Transform::at({0, 0.3, 0.2}));
}

// ---- Deep Strange

void meteorite(Thing& thing) {
	thing.pose({0.2, 0.4, 0});
	Solid body = rough(egg({1.1, 0.92, 0.9}), 0.16, 1.5, 4);
	// The fixed seed gives the same pits on every build. Another draw added before or inside the
	// loop would move those that follow.
	Random random(7);
	// z is drawn from -0.3 to 1, so most pits land on the side that faces forward.
	for (int i = 0; i < 16; ++i) body = cut(body, ball(random.real(0.14, 0.3), normalized(Vec3(random.real(-1, 1), random.real(-1, 1), random.real(-0.3, 1))) * 1.05), 0.08);
	// Set after the loop, because each cut puts a new Solid into body.
	body.care = 0.7f;
	thing.put(body, metal({0.55, 0.52, 0.58}, 0.4), [](Stuff& s, const Vec3& p) {
		const float crack = Noise::cells(p * 1.5f + 2.0f).edge;
		// Heat needs both a crack and a low place: it is nothing above y = 0.5 and full below
		// -0.6. Where it is 1 the glow is 2.4 and the metal is gone, so the hot parts do not shine
		// like ore.
		const double heat = smoothstep(0.05, 0.0, crack) * smoothstep(0.5, -0.6, p.y);
		s.color = lerp(s.color, Color(1, 0.5, 0.1), heat), s.glow = float(heat * 2.4), s.metal *= float(1 - heat);
	});
}

void iron_rose(Thing& thing) {
	thing.pose({0.35, 0, 0.2});
	const Stuff petal = metal({0.95, 0.42, 0.42}, 0.38), stem = metal({0.55, 0.66, 0.62}, 0.38);
	// Four whorls of 3, 4, 5 and 6 petals, opening from 0.1 to 0.88 radians on the way out. Inside
	// this loop ring is the counter and hides the function that makes a ring.
	for (int ring = 0; ring < 4; ++ring)
		for (int i = 0; i < 3 + ring; ++i) {
			const double turn = i * TAU / (3 + ring) + ring * 0.9, far = 0.12 + 0.17 * ring, open = 0.1 + 0.26 * ring;
			// Taking away nearly the same egg, moved back by 0.07, leaves a thin curved petal with
			// its hollow towards the middle of the rose.
			const Solid leaf = cut(egg({0.3 + 0.05 * ring, 0.42, 0.14}), egg({0.28 + 0.05 * ring, 0.44, 0.14}, {0, 0.05, -0.07}), 0.02);
			// The first at() tilts the petal and moves it out, the second turns it round the stem.
			// The other way about, all petals would end up on one side.
			thing.put(leaf.at({0, 0.1 - 0.06 * ring, far}, {open, 0, 0}).at({0, 0.75, 0}, {0, turn, 0}), petal, worn({0.5, 0.24, 0.12}, 0.5));
		}
	thing.put(tube({{0, 0.5, 0}, {0.06, -0.3, 0}, {-0.05, -1.5, 0}}, 0.075), stem);
	for (double side : {-1.0, 1.0}) thing.put(egg({0.36, 0.13, 0.04}).at({0.36 * side, -0.5 + 0.25 * side, 0}, {0, 0, 0.5 * side}), stem);
	for (int i = 0; i < 5; ++i) thing.put(rod({0, -0.1 - 0.26 * i, 0}, {(i % 2 ? 0.22 : -0.2), -0.02 - 0.26 * i, 0.05}, 0.05, 0.01), metal(STEEL));
}

void letter(Thing& thing) {
	thing.pose({0, 0.22, 0.12});
	thing.put(box({1.35, 0.9, 0.07}, 0.04), Stuff::paint({0.95, 0.88, 0.74}, 0.8), [](Stuff& s, const Vec3& p) {
		s.color = s.color * (1 + 0.16 * Noise::clouds(p * 2.0f, 4));
		// The flap's edges.
		const float edge = std::abs(p.y - (-0.12f + std::abs(p.x) * 0.72f));
		if (p.z > 0 && edge < 0.035f) s.color = s.color * 0.5;
		// Below the V the paper is darker, so the part above reads as a flap. The V dips to y =
		// -0.12 at the middle, and the wax seal at y = -0.1 covers its point.
		if (p.z > 0 && p.y < -0.12f + std::abs(p.x) * 0.72f) s.color = s.color * 0.88;
	});
	thing.put(rough(can(0.36, 0.07, 0.05).at({0, -0.1, 0.09}, {PI / 2, 0, 0}), 0.04, 3), gloss({0.75, 0.05, 0.12}));
	thing.put(plate(star(6, 0.2, 0.09), 0.03).at({0, -0.1, 0.18}), gloss({0.95, 0.25, 0.28}));
}

void warm_stone(Thing& thing) {
	thing.pose({0, 0.2, 0.12});
	Solid heart = join(join(egg({0.56, 0.56, 0.46}, {-0.4, 0.36, 0}), egg({0.56, 0.56, 0.46}, {0.4, 0.36, 0}), 0.1), rod({0, 0.1, 0}, {0, -0.95, 0}, 0.66, 0.1), 0.26);
	thing.put(rough(heart, 0.06, 2), Stuff::paint({0.4, 0.16, 0.16}, 0.45), [](Stuff& s, const Vec3& p) {
		// Soft noise shifts the place where the cells are looked up, which bends their straight
		// borders into veins. beat is full near the middle and gone 1.3 away, so a vein glows with
		// up to 2.92 there and 0.8 at the far edge.
		const double vein = smoothstep(0.08, 0.0, Noise::cells(p * 1.5f + Noise::soft(p * 2.0f) * 0.3f).edge), beat = smoothstep(1.3, 0.2, glm::length(p));
		s.color = lerp(s.color * (1 + 0.4 * Noise::clouds(p * 3.0f, 4)), Color(1, 0.42, 0.16), vein), s.glow = float(vein * (0.8 + 2 * beat) + 0.12 * beat);
	});
	thing.shine({0, 0, 1.2}, {1, 0.35, 0.15}, 5);
}

void postcard(Thing& thing) {
	thing.pose({0, -0.25, -0.12});
	thing.put(box({1.4, 0.98, 0.05}, 0.02), Stuff::paint({0.98, 0.96, 0.9}, 0.35), [](Stuff& s, const Vec3& p) {
		const Vec2 q(p.x, p.y);
		// The back and the border keep the plain card. The margin is the same all round: 1.4 -
		// 1.28 and 0.98 - 0.86 are both 0.12. What follows is painted from back to front, each
		// shape over the last, so the order matters.
		if (p.z < 0 || std::abs(q.x) > 1.28f || std::abs(q.y) > 0.86f) return;
		s.color = lerp(Color(1, 0.72, 0.45), Color(0.3, 0.62, 0.85), std::clamp(0.3 + 0.8 * q.y, 0.0, 1.0));
		if (glm::length(q - Vec2(-0.75, 0.42)) < 0.2f) s.color = {1, 0.95, 0.6};
		if (q.y < -0.3f + 0.14f * std::sin(q.x * 2.2f + 1)) s.color = {0.36, 0.62, 0.24};
		const Vec2 house = q - Vec2(0.35, -0.2);
		if (std::abs(house.x) < 0.36f && house.y > -0.26f && house.y < 0.18f) s.color = {0.98, 0.9, 0.76};
		// The slopes meet the walls' top at 0.38 / 0.8 = 0.475 from the middle, so the roof hangs
		// over the walls, which end at 0.36.
		if (house.y >= 0.18f && house.y < 0.56f - std::abs(house.x) * 0.8f) s.color = {0.8, 0.2, 0.14};
		// The double absolute value gives two windows, at 0.2 to either side. They begin 0.125
		// from the middle and so clear the door, which is 0.07 wide each way.
		if (std::abs(std::abs(house.x) - 0.2f) < 0.075f && std::abs(house.y + 0.0f) < 0.09f) s.color = {1, 0.8, 0.2}, s.glow = 0.5f;
		if (std::abs(house.x) < 0.07f && house.y < 0.02f && house.y > -0.26f) s.color = {0.3, 0.16, 0.1};
	});
}

}  // namespace

// The numbers carry on from Finds::upper_relics(), which ends at 43. Several texts differ from
// their functions, such as "heart" for warm_stone and "print" for footprint, so search for both
// when renaming.
std::vector<Finds::Icon> Finds::lower_relics() {
	return {{44, "tooth", tooth}, {45, "claw", claw}, {46, "egg", stone_egg}, {47, "skull", skull}, {48, "print", footprint},
		{49, "tuning", tuning}, {50, "moth", moth}, {51, "bottle", bottle}, {52, "pearl", pearl}, {53, "mirror", mirror},
		{54, "miners_lamp", miners_lamp}, {55, "tin", lunch_tin}, {56, "slip", slip}, {57, "helmet", helmet}, {58, "spike", spike},
		{59, "meteorite", meteorite}, {60, "rose", iron_rose}, {61, "letter", letter}, {62, "heart", warm_stone}, {63, "postcard", postcard}};
}
