#pragma once

#include "art/paint/diorama.h"
#include "art/paint/easel.h"

// The drilling rig in parts, seen from its side; it drives to the right. src/dig/view/rig puts them together, and
// DigArt tells where in a picture the joints lie.
namespace Rig {

inline const Color YELLOW(1, 0.66, 0.05), INK(0.07, 0.07, 0.085), STEEL(0.74, 0.77, 0.82), BRASS(0.95, 0.66, 0.26);

// As wide as it is told, its foot on the lower edge and its middle in the middle; the eye looks down by so many degrees.
struct Shot {
	int width, height;
	double wide;        // of the scene
	Vec3 middle{0, 0, 0};
	double above = 0;
	double exposure = 1.1;
	int samples = 40;  // the grain is smoothed out
};
Picture shot(Diorama& scene, const Shot& how);

// Lacquer as the yard sprays it, with the dirt of its work toward the ground and a little of the metal at its corners.
Stuff lacquer(const Color& color = YELLOW);
void used(Stuff& stuff, const Vec3& at);

Picture body(int look);
Picture damage();

Picture tread();
enum Wheel { ROAD, SPROCKET, IDLER };
Picture wheel(Wheel kind);

Picture drill(int tier);
Picture drive_head();
Picture ram();
Picture nozzle();
Picture cooler();
Picture dish();
Picture lamp();
Picture light_bar();
Picture bay(int stage);
Picture tank(int stage);
Picture ornament(int which);
Picture driver(bool eyes_shut);

}  // namespace Rig
