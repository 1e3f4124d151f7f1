#pragma once

#include "src/looks/parts.h"

// Letters on the cabinet, in the display face: as high as told, or lower where they would be wider than that.
namespace CabinetText {
void print(Node& on, const std::string& text, double height, double width, const Color& color, const Transform& at);
MeshNode& raise(Node& on, const std::string& text, double height, double width, double depth, const MaterialRef& material, const Vec3& at);
}  // namespace CabinetText
