#pragma once

#include "art/paint/diorama.h"

// A simple body and the room it takes, to be put together with others. Angles are radians.
struct Solid {
	Vec3 low, high;
	Form::Far far;
	float care = 1;  // see Form

	Solid at(const Vec3& place, const Vec3& angles = {0, 0, 0}) const;
	Solid stretched(const Vec3& by) const;
	FormRef form() const;
};
using Outline = std::vector<Vec2>;

namespace Solids {
Solid ball(double radius, const Vec3& at = {0, 0, 0});
Solid egg(const Vec3& radii, const Vec3& at = {0, 0, 0});
Solid box(const Vec3& half, double edge = 0.04, const Vec3& at = {0, 0, 0});
Solid can(double radius, double half, double edge = 0.03, const Vec3& at = {0, 0, 0});  // stands on y
Solid ring(double radius, double thick, const Vec3& at = {0, 0, 0});                    // lies around y
Solid rod(const Vec3& from, const Vec3& to, double radius, double end_radius = -1);
Solid tube(const std::vector<Vec3>& points, double radius, bool closed = false);
// Turned about y: (radius, height) from one end to the other, straight in between.
Solid spun(const Outline& profile, double edge = 0.02);
// An outline in x and y, this thick to both sides; it may be hollow inside like a letter.
Solid plate(const Outline& outline, double half, double edge = 0.02);
Outline star(int points, double tip, double valley, double turn = 0);
Outline round(int sides, double x_radius, double y_radius, double turn = 0);

Solid join(const Solid& a, const Solid& b, double soft = 0);
Solid cut(const Solid& a, const Solid& b, double soft = 0.02);
Solid both(const Solid& a, const Solid& b);  // what they share
// Grown rather than made: `grain` bumps to a unit.
Solid rough(const Solid& solid, double high, double grain, double seed = 0);
// With flat chips knocked off.
Solid chipped(const Solid& solid, double deep, double grain, double seed = 0);
}  // namespace Solids

// What is dug up, bought or put on a shelf, on its own in one light. It is turned as a whole; the picture fits it.
class Thing {
public:
	// Turns what is put from now on.
	Thing& pose(const Vec3& angles) { return pose_.basis = turned(angles), *this; }
	Thing& put(const Solid& solid, const Stuff& stuff, const Finish& finish = {});
	Thing& put(const FormRef& form, const Stuff& stuff, const Transform& place, const Finish& finish = {});
	// Light of its own, for what glows.
	Thing& shine(const Vec3& at, const Color& color, double light, double radius = 0.15);
	// `margin` is a share of the side.
	Picture photo(int side, double margin);
	Picture shadow(int side, double margin);  // its outline, filled with white

private:
	Diorama scene_;
	Transform pose_;

	Viewpoint fitting(double margin);
};

// Stuffs that come again and again.
namespace Stuffs {
const Color GOLD(1, 0.74, 0.26), BRASS(0.9, 0.66, 0.3), STEEL(0.72, 0.76, 0.82), COPPER(0.95, 0.5, 0.3), INK(0.06, 0.06, 0.08),
	YELLOW(1, 0.68, 0.08), RED(0.86, 0.12, 0.1), CREAM(0.97, 0.91, 0.78), WOOD(0.62, 0.38, 0.2);
inline Stuff metal(const Color& color, double rough = 0.25) { return Stuff::metal_of(color, rough); }
inline Stuff paint(const Color& color, double rough = 0.3) { return Stuff::paint(color, rough); }
Stuff gloss(const Color& color, double glow = 0);  // lacquer, gems, wet things
inline Stuff light(const Color& color, double glow = 2.5) { return Stuff::neon(color, glow); }
// Dirt and wear in the given colour; more of it low down.
Finish worn(const Color& dirt = {0.34, 0.2, 0.12}, double much = 0.6, double grain = 3);
// Darker and lighter, as grown.
Finish mottled(double much = 0.4, double grain = 3);
Finish striped(const Color& other, const Vec3& across, double count, double share = 0.5);
}  // namespace Stuffs
