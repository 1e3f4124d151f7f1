/*
 * Shapes a popped kernel as a middle ball melted into seven around it, and colours it yellower
 * toward the middle.
 */
#include "surprises.h"

FormRef Pieces::popcorn(int which) {
	return Form::make({-0.8, -0.8, -0.8}, {0.8, 0.8, 0.8}, [which](const Vec3& p) {
		float d = Distance::ball(p, 0.3f);
		for (int i = 0; i < 7; ++i) {
			// Half steps keep the balls off the poles: up runs from 0.857 to -0.857, so the root
			// stays real.
			const double turn = i * 2.4 + which * 1.3, up = 1 - 2 * (i + 0.5) / 7, out = std::sqrt(1 - up * up);
			const Vec3 at = Vec3(std::cos(turn) * out, up, std::sin(turn) * out) * 0.36;
			d = Distance::join(d, Distance::ball(p - at, 0.26f + 0.06f * float(std::sin(i * 3.1 + which))), 0.045f);
		}
		return d;
	}, 0.85f);
}

void Pieces::butter(Stuff& stuff, const Vec3& at) {
	const double deep = smoothstep(0.6, 0.36, glm::length(at));
	stuff.color = lerp(Color(1, 0.96, 0.82), Color(1, 0.68, 0.14), deep);
}
