#pragma once

#include "engine/canvas/text3d.h"
#include "src/looks/surface.h"

// Pieces that cabinets of every game are put together from: glass, letters, lights, and small things that lie or
// stand on something.
namespace Parts {

// A new material of this shader, for what is driven alone.
MaterialRef effect(const char* shader, const Surface::Inputs& inputs = {});
MaterialRef glass();
// A pane of its own: dust gathers at its foot, and it is seen through along the axis.
MaterialRef pane(const Vec3& axis, double foot_y);
// One that stands before the player and mirrors the hall and the lamps behind it; see shaders/front_glass.glsl.
MaterialRef front_pane(const Surface::Inputs& inputs);
// Lit ones are new each time, so that each can be driven alone.
MaterialRef glow(const Color& color, double energy);
MaterialRef lit_letters(const Color& color, double energy, double height, double depth = 0.14);

Aabb box_between(const Vec3& a, const Vec3& b);
// How something lies that is read from above, the tops of its letters pointing there.
Basis lying(const Vec3& letters_up);
// A panel with lamps behind it.
MeshNode& lit_panel(Node& parent, const Vec3& size, const Vec3& at, const Color& color, double energy);

// Bulbs in sockets on a sign's face, and their light on it. Of both the colour's alpha is how bright each is: see
// LightShow, which makes them chase. Without a socket's material they sit in the face itself.
struct Bulbs {
	Instances &lamps, &halos;
};
Bulbs bulbs(Node& sign, const std::vector<Vec3>& spots, double radius, double before_face, const MaterialRef& socket, const Color& color);
// Such light alone, to be placed: it looks along z and is 1 in radius.
Instances& halos(Node& on);

// A small thing that casts no shadow.
MeshNode& add_part(Node& parent, const MeshRef& mesh, const MaterialRef& material, const Vec3& at);
// A picture lying flat on something; it looks along its own z.
MeshNode& decal(Node& parent, const MaterialRef& material, const Vec2& size, const Transform& at);
// Flat letters of this height.
std::unique_ptr<Text3D> label(const std::string& text, double height, const Color& color, const Transform& at);
// Raised ones; their back lies at `at`. Names of machines stand in the display face, small lines in `small_print()`.
MeshNode& letters(Node& parent, const std::string& text, double height, double depth, const MaterialRef& material, const Vec3& at,
                  const Font& font = Font::display());
inline const Font& small_print() { return Font::body(700); }

}  // namespace Parts
