/*
 * Builds the solids a skin is made of, each with a box around it, and melts a thing's listed
 * pieces into one mesh. make() has pieces() fill a list whose box grows with each piece, then
 * hands both to solid() with the mould's cell and blend. Clipping, carving and rippling wrap the
 * distance of a finished solid in another, so they can be nested.
 */
#include "src/prizes/things/kit/skin_thing.h"

using namespace SkinKit;

static SkinThing::Solid bound(const Vec3& c, const Vec3& reach, SkinKit::Solid d) { return {c - reach, c + reach, std::move(d)}; }

void SkinThing::Pieces::operator()(Solid solid, LookAt look, double k) {
	lo = glm::min(lo, solid.lo);
	hi = glm::max(hi, solid.hi);
	all.push_back({std::move(solid.d), std::move(look), k});
}

void SkinThing::make(B& b) const {
	constexpr float MARGIN = 0.03;
	Pieces add;
	pieces(add);
	solid(b, add.all, {add.lo - MARGIN, add.hi - add.lo + 2 * MARGIN}, mould.cell, mould.blend, 0.4);
}

auto SkinThing::ell(const Vec3& c, const Vec3& r, const Basis& turn) -> Solid {
	// A turned ellipsoid may point its longest radius anywhere, so its box takes that radius on
	// all axes.
	return bound(c, turn == UPRIGHT ? r : Vec3(std::max({r.x, r.y, r.z})), sd_ellipsoid(c, r, turn));
}

// Its radius runs evenly from one end to the other.
auto SkinThing::cap(const Vec3& a, const Vec3& b, double r0, double r1) -> Solid {
	if (r1 < 0) r1 = r0;
	const Vec3 margin(std::max(r0, r1)), ba = b - a;
	return {glm::min(a, b) - margin, glm::max(a, b) + margin, [=](const Vec3& p) {
				// Clamping gives the round ends. The two ends must differ, or this divides by
				// zero.
				double h = clamped(glm::dot(p - a, ba) / glm::dot(ba, ba), 0, 1);
				return glm::length(p - a - ba * h) - lerp(r0, r1, h);
			}};
}

auto SkinThing::slab(const Vec3& c, const Vec3& half, double round, const Basis& turn) -> Solid {
	return bound(c, turn == UPRIGHT ? half : Vec3(glm::length(half)), sd_box(c, half, round, turn));
}

auto SkinThing::cyl(const Vec3& c, double r, double half, double round, const Basis& turn) -> Solid {
	return bound(c, Vec3(std::hypot(r, half)), sd_cyl(c, r, half, round, turn));
}

auto SkinThing::tor(const Vec3& c, double ring, double tube, const Basis& turn) -> Solid {
	return bound(c, Vec3(ring + tube), sd_torus(c, ring, tube, turn));
}

auto SkinThing::spun(const Vec3& c, const MeshKit::Profile& profile, const Basis& turn) -> Solid {
	// The profile holds height in x and radius in y, runs from one end to the other and must not
	// be empty.
	double y0 = profile.front().x, y1 = profile.back().x, widest = 0;
	for (const Vec2& point : profile) widest = std::max<double>(widest, point.y);
	return bound(c, Vec3(std::hypot(widest, std::max(std::abs(y0), std::abs(y1)))),
	             [=, r_of = MeshKit::turned_by(profile), back = glm::inverse(turn)](const Vec3& p) {
					 return MeshKit::revolved(back * (p - c), r_of, y0, y1);
				 });
}

auto SkinThing::clip(Solid solid, const Vec3& at, const Vec3& normal) -> Solid {
	// The larger distance keeps what lies both in the solid and behind the plane. The box stays as
	// it was, so it may be larger than what is left.
	solid.d = [=, d = solid.d, out = normalized(normal)](const Vec3& p) { return std::max<double>(d(p), glm::dot(p - at, out)); };
	return solid;
}

auto SkinThing::carve(Solid solid, const Solid& inside) -> Solid {
	solid.d = [d = solid.d, cut = inside.d](const Vec3& p) { return std::max(d(p), -cut(p)); };
	return solid;
}

auto SkinThing::ripple(Solid solid, const Vec3& axis, double wavelength, double height) -> Solid {
	// A positive sine pushes the surface in and a negative one out, so the box grows by the height
	// of the wave.
	return {solid.lo - Vec3(height), solid.hi + Vec3(height),
	        [=, d = solid.d](const Vec3& p) { return d(p) + height * std::sin(TAU * glm::dot(p, axis) / wavelength); }};
}

Tint SkinThing::ramp(const Color& from, const Color& to, const Vec3& axis, double t0, double t1) {
	return [=](const Vec3& p) { return lerp(from, to, smoothstep(t0, t1, glm::dot(p, axis))); };
}

Tint SkinThing::grain(const Color& color, double amount, double frequency) {
	return [=](const Vec3& p) {
		double g = std::sin(frequency * (1.7 * p.x + 0.9 * p.y)) * std::sin(frequency * (1.3 * p.z - 0.7 * p.x));
		return g > 0 ? color.lightened(g * amount) : color.darkened(-g * amount);
	};
}
