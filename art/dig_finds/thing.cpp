/*
 * Describes bodies by distance functions, turns them into forms and takes pictures of what was put
 * together. A Solid carries a box, a function and a care value; moving or combining solids wraps
 * the old functions in a new one and works out a new box. Thing::put() makes a form of the result
 * and gives it to the scene under the current pose. photo() and shadow() both let fitting() find
 * the view first, so something visible must have been put by then. shadow() leaves the scene's
 * bounces at 0, so a photo is to be taken before it.
 */
#include "thing.h"

#include "art/paint/noise.h"
#include "art/paint/parallel.h"

// Moves the question instead of the body: a point is brought back into the old frame, where the
// old function still holds. The transpose undoes a pure rotation. The new box encloses the eight
// turned corners and may grow: a half width of 1 turned by 45 degrees becomes 1.41.
Solid Solid::at(const Vec3& place, const Vec3& angles) const {
	const Basis turn = turned(angles), back = glm::transpose(turn);
	Vec3 least(1e9f), most(-1e9f);
	for (int i = 0; i < 8; ++i) {
		const Vec3 corner = place + turn * Vec3(i & 1 ? low.x : high.x, i & 2 ? low.y : high.y, i & 4 ? low.z : high.z);
		least = glm::min(least, corner), most = glm::max(most, corner);
	}
	// `far` is copied by name, since a plain [=] would hold on to `this`, often a temporary such
	// as can(...) that is gone before the function is called.
	return {least, most, [=, far = far](const Vec3& p) { return far(back * (p - place)); }, care};
}

// Scales about the origin, so a body off the centre is moved as well: z = 0.5 by 0.95 lands at
// 0.475. The distance is multiplied by the smallest factor so that it never comes out too long.
// Factors must be above zero.
Solid Solid::stretched(const Vec3& by) const {
	const float least = std::min({by.x, by.y, by.z});
	return {low * by, high * by, [=, far = far](const Vec3& p) { return far(p / by) * least; }, care};
}

namespace Solids {

Solid ball(double radius, const Vec3& at) { return egg(Vec3(radius), at); }
Solid egg(const Vec3& radii, const Vec3& at) {
	return {at - radii, at + radii, [=](const Vec3& p) { return Distance::egg(p - at, radii); }, 0.9f};
}
Solid box(const Vec3& half, double edge, const Vec3& at) {
	return {at - half, at + half, [=, e = float(edge)](const Vec3& p) { return Distance::box(p - at, half, e); }};
}
Solid can(double radius, double half, double edge, const Vec3& at) {
	const Vec3 size(radius, half, radius);
	return {at - size, at + size, [=, e = float(edge)](const Vec3& p) { return Distance::can(p - at, size.x, size.y, e); }};
}
Solid ring(double radius, double thick, const Vec3& at) {
	const Vec3 size(radius + thick, thick, radius + thick);
	return {at - size, at + size, [=, r = float(radius), t = float(thick)](const Vec3& p) { return Distance::ring(p - at, r, t); }};
}
Solid rod(const Vec3& from, const Vec3& to, double radius, double end_radius) {
	// A negative end radius means the same as the start, while 0 gives a point. The box uses the
	// larger radius at both ends.
	const float a = float(radius), b = end_radius < 0 ? a : float(end_radius), most = std::max(a, b);
	return {glm::min(from, to) - most, glm::max(from, to) + most, [=](const Vec3& p) { return Distance::rod(p, from, to, a, b); }};
}
Solid tube(const std::vector<Vec3>& points, double radius, bool closed) {
	const FormRef form = Form::tube(points, float(radius), closed);
	return {form->low(), form->high(), [form](const Vec3& p) { return form->distance(p); }};
}

// How far a place is from an outline; negative inside.
static float away(const Vec2& p, const Outline& outline) {
	float least = 1e9f;
	bool inside = false;
	for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
		const Vec2 a = outline[i], b = outline[j], way = b - a, q = p - a;
		const float share = std::clamp(glm::dot(q, way) / std::max(glm::dot(way, way), 1e-9f), 0.0f, 1.0f);
		const Vec2 off = q - way * share;
		least = std::min(least, glm::dot(off, off));
		// The first test also rules out level edges, so way.y is not zero in the division.
		if ((a.y > p.y) != (b.y > p.y) && p.x < way.x * (p.y - a.y) / way.y + a.x) inside = !inside;
	}
	return inside ? -std::sqrt(least) : std::sqrt(least);
}

Solid spun(const Outline& profile, double edge) {
	float wide = 0, low = 1e9f, high = -1e9f;
	for (const Vec2& p : profile) wide = std::max(wide, p.x), low = std::min(low, p.y), high = std::max(high, p.y);
	Outline half = profile;
	// Radii are never negative, so the closing line at -0.5 is out of reach. On the axis itself it
	// would give a distance of 0 and so a false surface inside the body.
	half.insert(half.begin(), {-0.5f, profile.front().y});  // closed beyond the axis
	half.push_back({-0.5f, profile.back().y});
	const float e = float(edge);
	return {{-wide - e, low - e, -wide - e}, {wide + e, high + e, wide + e}, [=](const Vec3& p) {
		return away({std::sqrt(p.x * p.x + p.z * p.z), p.y}, half) - e;
	}, 0.9f};
}

Solid plate(const Outline& outline, double half, double edge) {
	Vec2 low(1e9f), high(-1e9f);
	for (const Vec2& p : outline) low = glm::min(low, p), high = glm::max(high, p);
	return {Vec3(low, -half), Vec3(high, half), [=, h = float(half), e = float(edge)](const Vec3& p) {
		// Both distances are first drawn in by the edge, and the rounding at the end gives it
		// back, so the size stays. On the flat face at z = h this gives e - e = 0.
		const Vec2 out(away(Vec2(p.x, p.y), outline) + e, std::abs(p.z) - h + e);
		return glm::length(glm::max(out, 0.0f)) + std::min(std::max(out.x, out.y), 0.0f) - e;
	}, 0.95f};
}

Outline star(int points, double tip, double valley, double turn) {
	Outline outline;
	for (int i = 0; i < points * 2; ++i) {
		// Starts with a tip at the top and goes on with valley and tip in turn, so 7 points make
		// 14 corners.
		const double angle = turn + PI / 2 + i * PI / points, far = i % 2 ? valley : tip;
		outline.push_back({far * std::cos(angle), far * std::sin(angle)});
	}
	return outline;
}
Outline round(int sides, double x_radius, double y_radius, double turn) {
	Outline outline;
	// `turn` only shifts where the corners sit on the ellipse; it does not tilt the ellipse.
	for (int i = 0; i < sides; ++i) outline.push_back({x_radius * std::cos(turn + i * TAU / sides), y_radius * std::sin(turn + i * TAU / sides)});
	return outline;
}

Solid join(const Solid& a, const Solid& b, double soft) {
	return {glm::min(a.low, b.low), glm::max(a.high, b.high), [=, f = a.far, g = b.far, k = float(soft)](const Vec3& p) {
		return k > 0 ? Distance::join(f(p), g(p), k) : Distance::join(f(p), g(p));
	}, std::min(a.care, b.care)};
}
Solid cut(const Solid& a, const Solid& b, double soft) {
	return {a.low, a.high, [f = a.far, g = b.far, k = float(soft)](const Vec3& p) {
		return k > 0 ? Distance::cut(f(p), g(p), k) : Distance::cut(f(p), g(p));
	}, std::min(a.care, b.care)};
}
Solid both(const Solid& a, const Solid& b) {
	// The larger distance counts, as a point must be inside both. The box shrinks to the shared
	// part, so the two boxes have to overlap: y from -0.22 to 1.22 and from 0.5 to 2.5 leave 0.5
	// to 1.22.
	return {glm::max(a.low, b.low), glm::min(a.high, b.high), [f = a.far, g = b.far](const Vec3& p) { return std::max(f(p), g(p)); },
		std::min(a.care, b.care)};
}

Solid rough(const Solid& solid, double high, double grain, double seed) {
	return {solid.low - float(high), solid.high + float(high), [f = solid.far, h = float(high), g = float(grain), s = float(seed)](const Vec3& p) {
		const float far = f(p);
		// Noise is costly and matters only near the surface. Farther out than three heights a
		// shortened distance is enough, with room left for bumps.
		return far > h * 3 ? far - h : far + h * 1.3f * Noise::clouds(p * g + s, 3);
	}, 0.7f};
}
Solid chipped(const Solid& solid, double deep, double grain, double seed) {
	return {solid.low, solid.high, [f = solid.far, d = float(deep), g = float(grain), s = float(seed)](const Vec3& p) {
		const float far = f(p);
		if (far > d * 3) return far;
		// Each cell is cut off flat, by a plane of its own.
		const Noise::Cell cell = Noise::cells(p * g + s);
		// Where cell.edge is 0.21 or more the two halves cancel and the cell's own dice sets the
		// depth; nearer to 0 the cut goes up to half of `deep` further in.
		return far + d * (cell.dice * 0.7f + 0.5f - std::min(cell.edge * 2.4f, 0.5f));
	}, 0.6f};
}

}  // namespace Solids

FormRef Solid::form() const {
	const Vec3 room(0.02f), size = high - low;
	// What is rough takes long to reckon, and has no edges that could blunt.
	if (care < 0.75f) return Form::cast(low - room, high + room, far, std::max({size.x, size.y, size.z}) / 100, care);
	return Form::make(low - room, high + room, far, care);
}

Thing& Thing::put(const Solid& solid, const Stuff& stuff, const Finish& finish) { return put(solid.form(), stuff, {}, finish); }
Thing& Thing::put(const FormRef& form, const Stuff& stuff, const Transform& place, const Finish& finish) {
	// `place` acts first and the pose after it. The pose is read now, so a later pose() does not
	// turn this piece.
	scene_.put(form, stuff, pose_ * place, finish);
	return *this;
}
Thing& Thing::shine(const Vec3& at, const Color& color, double light, double radius) {
	scene_.lamp_ball(pose_ * at, radius, color, light, Diorama::SOFT);
	return *this;
}

// A first look tells where it ends.
Viewpoint Thing::fitting(double margin) {
	Viewpoint view{.at = {0, 2.2, 12}, .toward = {0, 0, 0}, .field = 0, .tall = 6};
	const int ROUGH = 96;
	const Film rough = scene_.shoot(view, ROUGH, ROUGH, 1);
	Vec2 low(1e9f), high(-1e9f);
	for (int y = 0; y < rough.height; ++y)
		for (int x = 0; x < rough.width; ++x)
			if (rough.at(x, y).w > 0) low = glm::min(low, Vec2(x, y)), high = glm::max(high, Vec2(x + 1, y + 1));
	// From pixels to units off the centre: a middle at column 40 of 96 gives (0.417 - 0.5) * 6 =
	// -0.5. Rows count downward, hence the minus before `up` below.
	const Vec2 middle = ((low + high) / 2 / rough.height - 0.5f) * view.tall;
	const Vec3 look = normalized(view.toward - view.at), right = normalized(glm::cross(look, Vec3(0, 1, 0))), up = glm::cross(right, look);
	const Vec3 shift = right * middle.x - up * middle.y;
	view.at += shift, view.toward += shift;
	// The longer side decides, as the picture is square. 48 of 96 pixels with a margin of 0.1 give
	// 0.5 * 6 / 0.8 = 3.75. The margin must stay below 0.5.
	view.tall = std::max(high.x - low.x, high.y - low.y) / float(rough.height) * view.tall / (1 - 2 * margin);
	return view;
}

Picture Thing::photo(int side, double margin) {
	// The rig's lamp from the upper left, warm; the cool of the cave from behind on the right.
	scene_.lamp_panel({-3.4, 3.8, 4}, {0, 0, 0}, 2.2, 2.4, {1, 0.93, 0.8}, 9);
	scene_.lamp_panel({4, 0.6, -0.6}, {0, 0, 0}, 1.2, 4, {0.4, 0.75, 1}, 9);
	scene_.lamp_panel({2.4, -3.4, 3}, {0, 0, 0}, 2.4, 1, {1, 0.5, 0.3}, 2.4);
	// Brightness follows the height of the direction: 0.95 of the way to the light colour straight
	// up, 0.35 at the level, and fully dark from about -0.58 down.
	scene_.sky = [](const Vec3& way) {
		return glm::mix(Vec3(0.14f, 0.1f, 0.11f), Vec3(1.15f, 1.05f, 0.95f), glm::clamp(way.y * 0.6f + 0.35f, 0.0f, 1.0f));
	};
	return scene_.shoot(fitting(margin), side, side, 36).developed({.exposure = 1.08, .saturation = 1.2, .contrast = 1.1}, side, side);
}

Picture Thing::shadow(int side, double margin) {
	scene_.bounces = 0;
	Picture picture = scene_.shoot(fitting(margin), side, side, 8).developed({}, side, side);
	// Three bytes of four become white and the fourth, the coverage, is kept. That is why the
	// light did not matter here.
	for (size_t i = 0; i < picture.pixels.size(); ++i)
		if (i % 4 < 3) picture.pixels[i] = 255;
	return picture;
}

namespace Stuffs {

Stuff gloss(const Color& color, double glow) {
	Stuff stuff = Stuff::paint(color, 0.07);
	stuff.shine = 1, stuff.glow = float(glow);
	return stuff;
}
Finish worn(const Color& dirt, double much, double grain) {
	return [=](Stuff& stuff, const Vec3& p) {
		// Height shifts the threshold. Noise of 0.14 gives no dirt at y = 1, but at y = -1 it
		// counts as 0.24, halfway up the step, and with `much` at 0.6 mixes in 0.3 of the dirt.
		const double here = much * smoothstep(0.08, 0.4, Noise::clouds(p * grain, 4) - 0.1 * p.y);
		stuff.color = lerp(stuff.color, dirt, here);
		stuff.rough += float(here) * 0.5f, stuff.metal *= 1 - float(here);
	};
}
Finish mottled(double much, double grain) {
	return [=](Stuff& stuff, const Vec3& p) { stuff.color = stuff.color * (1 + much * Noise::clouds(p * grain, 4)); };
}
Finish striped(const Color& other, const Vec3& across, double count, double share) {
	return [=](Stuff& stuff, const Vec3& p) {
		// The length of `across` counts too: {0.7, 1, 0} is 1.22 long, so a count of 3.2 makes
		// about 3.9 stripes to a unit. floor_mod carries the pattern on below zero.
		if (floor_mod(double(glm::dot(p, across)) * count, 1.0) < share) stuff.color = other;
	};
}

}  // namespace Stuffs
