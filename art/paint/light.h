#pragma once

#include "art/paint/diorama.h"

// The inner parts of a diorama: how skins answer to light, and the lamps it comes from.

// From a colour as seen to linear light; near enough to the exact curve, and many times faster.
inline Vec3 linear(const Color& c) {
	Vec3 v = glm::max(Vec3(c.r, c.g, c.b), 0.0f);
	return v * (v * (v * 0.305306011f + 0.682171111f) + 0.012522878f);
}

inline float brightness(const Vec3& light) { return light.x * 0.2126f + light.y * 0.7152f + light.z * 0.0722f; }

// Three directions at right angles to each other, the last of them n.
Basis around(const Vec3& n);
// Even chances all over a disc of radius 1.
Vec2 on_disc(const Vec2& dice);

// One place of a skin, seen from one side. Some of the light that falls on it spreads evenly, some
// goes on the way the gloss sends it; a path of light follows one or the other. Chances are probability
// densities: they count for one unit of solid angle.
struct Diorama::Skin {
	Vec3 normal, eye;
	Vec3 spread;    // the colour of the even part
	float bright;   // times that: felt is brighter toward its rim
	Vec3 gloss;     // how much it mirrors of what lies straight before it
	float alpha;    // roughness squared, as GGX has it
	float shining;  // how often a path follows the gloss

	Skin(const Stuff& stuff, const Vec3& normal, const Vec3& eye);

	struct Answer {
		float even = 0;  // times `spread`
		Vec3 mirrored{0.0f};
		float even_chance = 0, mirrored_chance = 0;
	};
	Answer to(const Vec3& way) const;
	Vec3 choose(bool shines, const Vec2& dice) const;

private:
	Vec3 reflected(float facing) const;
};

struct Diorama::Lamp {
	enum Kind { BALL, TUBE, PANEL } kind;
	Vec3 at;           // its middle
	Vec3 across, up;   // half the extents; a tube runs along `across`
	float radius;
	Vec3 light;
	float area;
	bool soft = false;

	// How much it matters at a place, about.
	float weight(const Vec3& from, const Vec3& normal) const;

	struct Aim {
		Vec3 way;
		float far, chance = 0;  // none: it can't be seen from there
	};
	Aim aim(const Vec3& from, const Vec2& dice) const;
	// The chance of aiming at this point of the lamp, where its skin faces `out`.
	float chance(const Vec3& from, const Vec3& point, const Vec3& out) const;
};
