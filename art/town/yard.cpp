/*
 * Builds plants, lamps, signs, vehicles and small furniture out of distance functions and simple
 * bodies, and puts them into the plot's scene. Most greenery takes its surface from leaves(), and
 * round crowns and bushes their shape from crown(). Light has two halves: lit() lets the stuff
 * itself shine by night, and glow() casts light on what is near. Trees and flowers draw from the
 * plot's shared `random`, so one draw more or less changes what is built after them. Day and night
 * are built separately and laid over each other, so no draw may depend on the time.
 */
#include "plot.h"

#include "art/paint/noise.h"
#include "engine/canvas/font.h"

// What stands around houses.

namespace {

const Color WOOD(0.58, 0.38, 0.22), IRON(0.2, 0.24, 0.28);

// A crown of leaves that light falls into.
FormRef crown(const Vec3& radii, float ragged) {
	// The box is 15 percent larger than the egg, to leave room for bulges.
	return Form::make(-radii * 1.15f, radii * 1.15f, [=](const Vec3& p) {
		// Noise is scaled by the radius and measured from the crown's own middle, so large and
		// small crowns of the same proportions have the same bulges.
		return Distance::egg(p, radii) + ragged * Noise::soft(p * (1.1f / radii.x)) + ragged * 0.6f * Noise::soft(p * (2.6f / radii.x) + 3.0f);
	}, 0.65f, 14);
}
Finish leaves(const Color& color) {
	// The colour is copied, since the finish is used after the caller's own may be gone.
	return [=](Stuff& stuff, const Vec3& at) {
		stuff.color = color * (1 + 0.5 * Noise::soft(at * 48.0f) + 0.25 * Noise::soft(at * 20.0f));
		stuff.normal += Vec3(Noise::soft(at * 60.0f), Noise::soft(at * 60.0f + 4.0f), Noise::soft(at * 60.0f + 8.0f)) * 0.5f;
	};
}

}  // namespace

void Plot::tree(const Vec3& at, double high, Leaf leaf) {
	// All other measures follow from this one height: 0.5 becomes 0.47 to 0.54. Each kind of tree
	// draws twice, for height and for shade, even where a fixed colour then replaces the shade.
	const float h = float(high * random.real(0.94, 1.08));
	can(at, h * 0.055, h * 0.5, Stuff::paint({0.45, 0.3, 0.19}, 0.9));
	// leaves() overwrites this colour; what remains of the felt is how it takes the light.
	Stuff green = Stuff::felt({0.3, 0.56, 0.22});
	if (leaf == PINE) {
		const Color color = Color(0.16, 0.42, 0.26).lightened(random.real(0, 0.1));
		for (int i = 0; i < 3; ++i) {
			// Three skirts start at 0.18, 0.42 and 0.66 of the height and are 0.38 tall, so each
			// begins 0.14 below the tip of the one beneath, and the top ends at 1.04.
			const float low = h * (0.18f + 0.24f * float(i)), wide = h * (0.27f - 0.065f * float(i)), tall = h * 0.38f;
			put(Form::make({-wide * 1.1f, -0.02f, -wide * 1.1f}, {wide * 1.1f, tall, wide * 1.1f}, [=](const Vec3& p) {
				// Nine ruffles go round. It must be a whole number, or they would not meet where
				// the angle jumps from PI to -PI. Adding `i` turns each skirt a little.
				const float ruffle = 1 + 0.09f * std::sin(std::atan2(p.z, p.x) * 9 + float(i));
				// The gap is measured sideways, which is too much beside a slanting side: on the
				// lowest skirt it grows about 1.23 times as fast as the true distance. The factor
				// 0.75 makes up for that.
				return std::max((std::sqrt(p.x * p.x + p.z * p.z) - wide * ruffle * (1 - p.y / tall)) * 0.75f, -p.y - 0.01f);
			}, 0.85f, 12), green, Transform::at(at + Vec3(0, low, 0)), leaves(color));
		}
		return;
	}
	Color color = Color(0.3, 0.56, 0.2).lightened(random.real(0, 0.12));
	if (leaf == TALL) color = {0.22, 0.5, 0.28};
	if (leaf == BLOSSOM) color = {0.98, 0.68, 0.76};
	if (leaf == AUTUMN) color = {0.94, 0.6, 0.2};
	if (leaf == TALL) {
		// With its middle at 0.58 and 0.42 to either end, the crown reaches from 0.16 of the
		// height to the top.
		put(crown({h * 0.17f, h * 0.42f, h * 0.17f}, h * 0.03f), green, Transform::at(at + Vec3(0, h * 0.58f, 0)), leaves(color));
		return;
	}
	const float r = h * 0.3f;
	put(crown(Vec3(r, r * 0.92f, r), r * 0.2f), green, Transform::at(at + Vec3(0, h * 0.68f, 0)), leaves(color));
	// A smaller crown toward +x and +z, the sides one looks at, breaks the round outline.
	put(crown(Vec3(r * 0.62f), r * 0.15f), green, Transform::at(at + Vec3(r * 0.6f, h * 0.53f, r * 0.4f)), leaves(color));
}
void Plot::bush(const Vec3& at, double radius, const Color& color) {
	const float r = float(radius);
	// The middle lies lower than the bush is high from there, so its underside sinks into the
	// ground and no gap shows.
	put(crown({r, r * 0.85f, r}, r * 0.25f), Stuff::felt(color), Transform::at(at + Vec3(0, r * 0.6f, 0)), leaves(color));
}
void Plot::hedge(const Vec3& from, const Vec3& to, double high) {
	// Either end may come first, thanks to abs(). The box isn't turned, so a hedge has to run
	// along x or z: a slanting one would fill the whole rectangle between its ends.
	const Vec3 half = glm::abs(to - from) * 0.5f + Vec3(0.028f, high / 2, 0.028f);
	put(Form::make(-half - 0.02f, half + 0.02f, [half](const Vec3& p) {
		return Distance::box(p, half, 0.02f) + 0.008f * Noise::soft(p * 30.0f);
	}, 0.7f, 24), Stuff::felt({0.24, 0.5, 0.2}), Transform::at((from + to) * 0.5f + Vec3(0, high / 2, 0)), leaves({0.26, 0.5, 0.2}));
}
void Plot::fence(const Vec3& from, const Vec3& to, const Color& color, double high) {
	const float length = glm::length(to - from), tall = float(high), step = 0.045f;
	const Vec3 way = (to - from) / length;
	// Rounds down, then stretches the gaps to fit: a length of 0.5 gives 11 gaps of 0.0455 and 12
	// pickets. The ends must be at least one step apart, as the next line divides by `count`.
	const int count = int(length / step);
	const float gap = length / float(count);
	// Pickets all in one: what is far from one is far from its neighbours.
	put(Form::make({-0.01, 0, -0.012}, {length + 0.01f, tall, 0.012}, [=](const Vec3& p) {
		// Folds each place onto its nearest picket. The clamp keeps places beyond the ends from
		// finding pickets that aren't there.
		const float x = p.x - std::clamp(std::round(p.x / gap), 0.0f, float(count)) * gap;
		const float picket = Distance::box({x, p.y - tall * 0.5f, p.z}, {0.011f, tall * 0.5f, 0.006f});
		const float rail = Distance::box(p - Vec3(length * 0.5f, tall * 0.6f, 0), {length * 0.5f, 0.007f, 0.01f});
		return std::min(picket, rail);
	}, 0.8f, 0), Stuff::paint(color, 0.6), {Basis(way, Vec3(0, 1, 0), glm::cross(way, Vec3(0, 1, 0))), from});
}
void Plot::flowers(const Vec3& at, double wide, double deep, int count, const std::vector<Color>& colors) {
	for (int i = 0; i < count; ++i) {
		const Vec3 spot = at + Vec3(random.real(-0.5, 0.5) * wide, 0, random.real(-0.5, 0.5) * deep);
		const double r = random.real(0.011, 0.017);
		ball(spot + Vec3(0, r * 0.6, 0), r * 1.1, Stuff::paint({0.26, 0.5, 0.2}, 0.9));
		// The blossom begins at 0.9 r and the green ends at 1.7 r, so that they overlap and
		// nothing floats.
		ball(spot + Vec3(0, r * 1.9, 0), r, Stuff::paint(random.pick(colors), 0.6));
	}
}

void Plot::bulb(const Vec3& at, double radius, const Color& color, double light) {
	Stuff glass = Stuff::paint(color.lightened(0.4), 0.3);
	glass.glow = lit(4);
	ball(at, radius, glass);
	glow(at, color, light);
}
void Plot::lamp(const Vec3& at, double high) {
	can(at, 0.009, high, Stuff::paint(IRON, 0.5));
	can(at, 0.018, 0.025, Stuff::paint(IRON, 0.5));
	bulb(at + Vec3(0, high + 0.012, 0), 0.02);
	// The cap is wider than the bulb and starts just below its top, at 0.026 against 0.032 above
	// the post, so the glass looks out beneath.
	cone(at + Vec3(0, high + 0.026, 0), 0.026, 0.004, 0.016, Stuff::paint(IRON, 0.5));
}
// The parameter is called `bright` here because one called `glow` would hide the method that the
// last line needs.
void Plot::neon(const FormRef& form, const Color& color, const Transform& place, double bright, const Color& light) {
	// A light without alpha means that none was given; then the paint's own colour shines.
	const Color shine = light.a > 0 ? light : dressed(color);
	Stuff stuff = Stuff::paint(time_ == NIGHT ? shine : color, 0.35);
	stuff.glow = lit(float(bright));
	put(form, stuff, place);
	// The light starts a little in front of the sign, along its own +z, so that it can fall on
	// what lies behind.
	glow(place.origin + place.basis * Vec3(0, 0, 0.07), shine, 0.5);
}
void Plot::letters(Side side, std::string_view text, const Vec3& at, double capital, const Color& color, double bright) {
	neon(Form::letters(text, Font::display(), float(capital), 0.02f, 0.002f), color, wall(side, at + Vec3(0, capital / 2, 0)), bright);
}

void Plot::awning(Side side, const Vec3& at, double wide, const Color& color, double out) {
	// Read from the right: the cloth is tipped by half a radian and moved out by half its depth,
	// and only then set on the wall.
	const Transform place = wall(side, at) * Transform(turned(Vec3(0.5, 0, 0)), {0, 0, out / 2});
	// Tipping shortens the cloth's reach, and the extra 0.01 makes up for it: with `out` at 0.12
	// the inner edge comes to 0.06 - 0.07 * cos(0.5), just behind the wall's face.
	put(Form::box(Vec3(wide / 2, 0.007, out / 2 + 0.01), 0.003f), Stuff::paint(color, 0.8), place, Skin::stripes({1, 0.97, 0.9}, 0.05));
	// Takes the wall's untipped frame, so that down and outward are not tilted with the cloth.
	glow(place.origin + wall(side, {}).basis * Vec3(0, -0.05, 0.03), {1, 0.8, 0.5}, 0.8);
}

void Plot::car(const Vec3& at, const Color& color, double turn, bool van) {
	const Basis frame = turned(Vec3(0, turn, 0));
	// The middle is turned along with the body; otherwise the parts would stay in line with the
	// tile while each one spun in place.
	auto part = [&](const Vec3& middle, const Vec3& size, const Stuff& stuff, double edge) { put(Form::box(size * 0.5f, float(edge)), stuff, {frame, at + frame * middle}); };
	Stuff paint = Stuff::paint(color, 0.18);
	paint.shine = 0.8f;
	const double roof = van ? 0.1 : 0.075;
	part({0, 0.042, 0}, {0.2, 0.045, 0.1}, paint, 0.016);
	part({van ? -0.015 : -0.008, roof - 0.01, 0}, {van ? 0.16 : 0.105, 0.05, 0.084}, Stuff::paint({0.13, 0.2, 0.32}, 0.1), 0.014);
	// Slightly wider than the dark glass, this covers it where they overlap. In a van the glass
	// goes on from 0.035 to 0.065, which leaves a windscreen toward +x; in a car this is just the
	// roof.
	part({van ? -0.03 : -0.008, roof + (van ? 0.002 : 0.012), 0}, {van ? 0.13 : 0.09, van ? 0.052 : 0.012, 0.088}, paint, 0.006);
	for (float x : {-0.06f, 0.06f})
		for (float z : {-0.046f, 0.046f})
			put(Form::can(0.021f, 0.009f, 0.003f), Stuff::paint({0.1, 0.1, 0.12}, 0.7), {frame * turned(Vec3(PI / 2, 0, 0)), at + frame * Vec3(x, 0.021f, z)});
}
void Plot::bench(const Vec3& at, double turn) {
	const Basis frame = turned(Vec3(0, turn, 0));
	for (const auto& [middle, size] : {std::pair{Vec3(0, 0.035, 0), Vec3(0.12, 0.01, 0.04)}, {Vec3(0, 0.06, -0.022), Vec3(0.12, 0.03, 0.008)}, {Vec3(0, 0.015, 0), Vec3(0.1, 0.03, 0.012)}})
		put(Form::box(size * 0.5f), Stuff::paint(WOOD, 0.7), {frame, at + frame * middle});
}
void Plot::crate(const Vec3& at, double size, double turn) {
	box(at, Vec3(size), Stuff::paint({0.78, 0.56, 0.34}, 0.8), [size](Stuff& stuff, const Vec3& p) {
		// Scaled so that the faces lie at 1. The least of the three maxima is the middle one of
		// the coordinates: (1, 0.5, 0.3) gives 0.5 and is dark panel, (1, 0.9, 0.3) gives 0.9 and
		// stays as frame.
		const Vec3 q = glm::abs(p) / float(size) * 2.0f;
		if (std::min({std::max(q.x, q.y), std::max(q.y, q.z), std::max(q.x, q.z)}) < 0.72f) stuff.color = stuff.color * 0.72;
	}, 0.003, turn);
}
void Plot::barrel(const Vec3& at, const Color& color) {
	can(at, 0.03, 0.08, Stuff::paint(color, 0.4), [](Stuff& stuff, const Vec3& p) {
		if (std::abs(std::abs(p.y) - 0.018f) < 0.004f) stuff.color = stuff.color * 0.6;
	});
}
void Plot::parasol(const Vec3& at, const Color& color, double high) {
	can(at, 0.006, high, Stuff::paint(WOOD, 0.6));
	cone(at + Vec3(0, high - 0.02, 0), 0.085, 0.004, 0.045, Stuff::paint(color, 0.8), [](Stuff& stuff, const Vec3& p) {
		// The sine is positive in four of eight equal wedges.
		if (std::sin(std::atan2(p.z, p.x) * 4) > 0) stuff.color = {1, 0.97, 0.9};
	});
	can(at, 0.04, 0.05, Stuff::paint({0.96, 0.93, 0.86}, 0.6));
}
void Plot::boat(const Vec3& at, const Color& color, double turn, bool sail) {
	const Basis frame = turned(Vec3(0, turn, 0));
	put(Form::make({-0.14, -0.02, -0.055}, {0.15, 0.05, 0.055}, [](const Vec3& p) {
		// Only the half toward +x narrows, down to nothing at the bow; the stern stays broad. The
		// sides lean outward with height.
		const float x = p.x / 0.14f, wide = 0.05f * (1 - std::max(x, 0.0f) * std::max(x, 0.0f)) * (1 + p.y * 4);
		const float hull = std::max({std::abs(p.z) - wide, std::abs(p.x) - 0.14f, std::abs(p.y - 0.01f) - 0.03f});
		// Hollows the hull from above, leaving sides 0.011 thick and a floor at 0.015.
		return Distance::cut(hull, std::max({std::abs(p.z) - wide + 0.011f, std::abs(p.x) - 0.12f, 0.015f - p.y}));
	}, 0.7f, 0), Stuff::paint(color, 0.4), {frame, at}, [](Stuff& stuff, const Vec3& p) {
		if (p.y > 0.028f) stuff.color = {1, 0.97, 0.9};
	});
	if (!sail) return;
	can(at, 0.006, 0.34, Stuff::paint(WOOD, 0.6));
	put(Form::make({-0.12, 0, -0.004}, {0.1, 0.27, 0.004}, [](const Vec3& p) {
		// The width shrinks by 0.37 for each unit of height, so 0.1 is used up at 0.27, the top of
		// the box. The factor 0.93 corrects for the slant.
		return std::max({std::abs(p.z) - 0.003f, -p.y, (std::abs(p.x + 0.01f) - 0.1f + p.y * 0.37f) * 0.93f});
	}, 1, 0), Stuff::paint({1, 0.97, 0.9}, 0.8), {frame, at + Vec3(0, 0.06, 0)}, [color](Stuff& stuff, const Vec3& p) {
		if (p.y > 0.1f && p.y < 0.13f) stuff.color = color;
	});
}
void Plot::flag(const Vec3& at, double high, const Color& color) {
	can(at, 0.007, high, Stuff::paint({0.96, 0.94, 0.9}, 0.4));
	put(Form::make({0, -0.035, -0.02}, {0.13, 0.035, 0.02}, [](const Vec3& p) {
		// Shifting the box sideways by a sine bends the cloth in about one full wave. At the pole
		// the shift is 0, so it stays attached.
		return Distance::box(p - Vec3(0.065f, 0, 0.009f * std::sin(p.x * 50)), {0.065f, 0.033f, 0.004f});
	}, 0.7f, 0), Stuff::paint(color, 0.7), {turned(Vec3(0, PI / 4, 0)), at + Vec3(0, high - 0.04, 0)});
}
void Plot::unit(const Vec3& at, double size) {
	box(at, {size, size * 0.6, size * 0.8}, Stuff::paint({0.8, 0.82, 0.84}, 0.5), {}, 0.006);
	can(at + Vec3(0, size * 0.6, 0), size * 0.28, size * 0.08, Stuff::paint({0.36, 0.4, 0.44}, 0.5));
}
void Plot::tank(const Vec3& at, double radius, double high, const Color& color) {
	// Legs stand at 0.7 of the radius both ways, about 0.99 from the middle, and lean in to 0.84,
	// so they end beneath the tank.
	for (float x : {-0.7f, 0.7f})
		for (float z : {-0.7f, 0.7f}) rod({at + Vec3(x, 0, z) * float(radius), at + Vec3(x, 0, z) * float(radius * 0.85) + Vec3(0, high, 0)}, 0.007, Stuff::paint(IRON, 0.5));
	can(at + Vec3(0, high, 0), radius, radius * 1.7, Stuff::paint(color, 0.7), [](Stuff& stuff, const Vec3& p) {
		// Above 0.8 the sine leaves 20 narrow dark seams, each about a fifth of its board.
		if (std::sin(std::atan2(p.z, p.x) * 20) > 0.8f) stuff.color = stuff.color * 0.8;
	});
	cone(at + Vec3(0, high + radius * 1.7, 0), radius * 1.12, 0.005, radius * 0.7, Stuff::paint(color.darkened(0.35), 0.6));
}
