#pragma once

#include "engine/canvas/text3d.h"
#include "src/looks/kit.h"

// Pieces that cabinets of every game are put together from: glass, letters, lights, and small things that lie or
// stand on something.
namespace Parts {

MaterialRef glass();
// Lit ones are new each time, so that each can be driven alone.
MaterialRef glow(const Color& color, double energy);
MaterialRef lit_letters(const Color& color, double energy, double height, double depth = 0.14);

Aabb box_between(const Vec3& a, const Vec3& b);
// How something lies that is read from above, the tops of its letters pointing there.
Basis lying(const Vec3& letters_up);
// A small thing that casts no shadow.
MeshNode& add_part(Node& parent, const MeshRef& mesh, const MaterialRef& material, const Vec3& at);
// A picture lying flat on something; it looks along its own z.
MeshNode& decal(Node& parent, const MaterialRef& material, const Vec2& size, const Transform& at);
// Flat letters of this height.
std::unique_ptr<Text3D> label(const std::string& text, double height, const Color& color, const Transform& at);
// Raised ones; their back lies at `at`.
MeshNode& letters(Node& parent, const std::string& text, double height, double depth, const MaterialRef& material, const Vec3& at);

}  // namespace Parts
