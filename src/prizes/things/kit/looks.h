#pragma once

#include "src/prizes/things/thing_builder.h"

// What a place on a prize object is made of: told once, or by a rule that knows the place.
using B = ThingBuilder;
using Look = ThingBuilder::Look;
using LookAt = std::function<Look(const Vec3&)>;
using Tint = std::function<Color(const Vec3&)>;

inline Look vinyl(const Color& color, double rough = 0.5, double glow = 0) { return {color, 0, rough, B::VINYL, glow}; }
inline Look gloss(const Color& color, double rough = 0.2, double glow = 0) { return {color, 0, rough, B::GLOSS, glow}; }
inline Look metal(const Color& color, double rough = 0.2, double metal = 1) { return {color, metal, rough, B::METAL}; }

// Polished gold or brass. It glows a little, or it would mirror the dark between the coins.
inline const Look OLD_GOLD{{1.0, 0.68, 0.2}, 0.8, 0.15, B::METAL, 0.13};

inline LookAt tinted(Tint tint, Look look) {
	return [=](const Vec3& p) mutable { return look.color = tint(p), look; };
}
inline LookAt vinyl(Tint tint, double rough = 0.5, double glow = 0) { return tinted(std::move(tint), vinyl(Color(), rough, glow)); }
inline LookAt gloss(Tint tint, double rough = 0.2, double glow = 0) { return tinted(std::move(tint), gloss(Color(), rough, glow)); }
inline LookAt metal(Tint tint, double rough = 0.2, double share = 1) { return tinted(std::move(tint), metal(Color(), rough, share)); }
