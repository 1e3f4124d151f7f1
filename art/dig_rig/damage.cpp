/*
 * Paints a transparent layer of wear from the back to the front: soot, scratches, then six holes.
 * Each step goes over the colour so far, so their order decides what stays visible.
 */
#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "rig.h"

// Laid over whatever hull there is, so it keeps to the middle that all of them share: scars down to the metal, holes,
// and soot around them.
Picture Rig::damage() {
	struct Hole {
		Vec2 at;
		double size;
	};
	static constexpr std::array<Hole, 6> HOLES = {{{{-210, -20}, 26}, {{-118, -72}, 17}, {{96, -86}, 24}, {{196, -46}, 15}, {{-60, 18}, 12},
		{{-250, -80}, 14}}};
	return Flat::drawn(576, 288, [](const Vec2& pixel) {
		// All sizes below are in a space 704 wide, not in pixels.
		const Vec2 at = pixel * (704.0 / 576);
		// 0 at the edge of the shared area, 1 from 40 inside it.
		const double inside = smoothstep(0, -40, Flat::rectangle(at + Vec2(0, 46), {316, 108}, 40));
		if (inside <= 0) return CLEAR;
		const Vec3 p(at.x / 60, at.y / 60, 3);
		Color color(0.05, 0.04, 0.04, 0.55 * smoothstep(0.0, 0.5, Noise::clouds(p * 0.9, 4)));
		const Vec2 slant(at.x * 0.6 + at.y * 0.8, at.x * 0.8 - at.y * 0.6);
		const double scratch = Noise::soft(Vec3(slant.x / 150, slant.y / 5, 1)), where = Noise::soft(Vec3(at.x / 70, at.y / 45, 9));
		if (scratch > 0.42 && where > 0.12) color = Flat::over(Color(0.72, 0.7, 0.68,
			smoothstep(0.42, 0.5, scratch) * smoothstep(0.12, 0.3, where)), color);
		for (const Hole& hole : HOLES) {
			const Vec2 away = at - hole.at;
			// Whole multiples of the angle let the ragged outline close on itself.
			const double angle = std::atan2(away.y, away.x),
				rough = 1 + 0.22 * std::sin(angle * 5 + hole.size) + 0.12 * std::sin(angle * 11);
			const double far = glm::length(away) / (hole.size * rough);
			// Soot, rim and hole go from wide to narrow, each covering the last. For size 26, soot
			// ends near 62.
			color = Flat::over(Color(0.03, 0.025, 0.03, 0.8 * smoothstep(2.4, 0.9, far)), color);
			if (far < 1.25) color = Flat::over(Color(0.55, 0.5, 0.46).lightened(away.y < 0 ? 0.35 : 0), color);  // bent inward
			if (far < 1) color = Flat::over(Color(0.02, 0.015, 0.02), color);
		}
		return color.with_alpha(color.a * inside);
	});
}
