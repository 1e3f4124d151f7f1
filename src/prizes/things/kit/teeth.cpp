/*
 * Lists the pieces of two gums with teeth, for a caller to melt into a skin. One loop builds both
 * jaws, with `s` as the sign of their height, and a block at the back joins them.
 */
#include "src/prizes/things/kit/teeth.h"

using namespace SkinKit;

Pieces teeth(double w, double open, int gap) {
	constexpr double DEEP = 0.19;
	const Look enamel = gloss({0.98, 0.97, 0.92}, 0.12);
	Pieces pieces;
	for (int s : {1, -1}) {
		const double y = s * (0.1 + 0.5 * open), gum_y = y + 0.06 * s;
		// A flat horseshoe, straight at the back: half an ellipse with a hollow for the palate.
		const Solid palate = sd_ellipsoid({0, gum_y + 0.085 * s, -0.06}, {0.62 * w, 0.07, 0.15});
		auto arch = [=](const Vec3& p) {
			double around = 0.2 * (std::hypot(p.x / (w + 0.005), (p.z + 0.15) / 0.365) - 1);
			return smax(0.9 * extrude(smax(around, -0.15 - p.z, 0.05), p.y - gum_y, 0.075, 0.05), -palate(p), 0.03);
		};
		auto gum = [=](const Vec3& p) { return palate(p) < 0.01 ? Color(0.72, 0.13, 0.25) : Color(0.95, 0.36, 0.45); };
		pieces.push_back({arch, gloss(gum, 0.25)});
		for (int i = 0; i < 9; ++i) {
			// Only the upper jaw can have a gap, and -1 matches no tooth.
			if (s > 0 && i == gap) continue;
			const double a = PI * (0.07 + 0.86 * i / 8), half = i >= 3 && i <= 5 ? 0.09 : 0.075;
			const Vec3 at(0.97 * w * std::cos(a), y - 0.015 * s, 0.02 + DEEP * std::sin(a));
			// A tooth faces along the normal of the ellipse, not away from its centre. The middle
			// one, with i = 4 and a = PI / 2, isn't turned at all.
			const Basis outward = turned(Vec3(0, 1, 0), std::atan2(std::cos(a) / w, std::sin(a) / DEEP));
			pieces.push_back({sd_box(at, {0.05 * w / 0.36, half, 0.036}, 0.022, outward), enamel, 0.003});
		}
	}
	pieces.push_back({sd_box({0, 0, -0.08}, {0.5 * w, 0.2, 0.05}, 0.03), vinyl({0.5, 0.06, 0.12}, 0.5)});  // where the jaws hang together
	return pieces;
}
