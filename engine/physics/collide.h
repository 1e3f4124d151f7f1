#pragma once

#include "engine/physics/solid.h"

// Where two solids touch, or are about to: up to four points with the gap at each, below zero
// where they overlap. The normal goes from the first solid to the second.
struct Manifold {
	struct Point {
		Vec3 at;
		float gap;
		int id;  // to know it again in the next step
	};
	Vec3 normal{0, 0, 0};
	int count = 0;
	Point points[4];
	// Two coins that lie flat on each other touch everywhere; the corner points that stand for
	// the area start in this direction of the first one's frame. Kept from step to step, so that
	// they don't jump about: piles tremble from that.
	Vec3 lie{1, 0, 0};

	float lowest() const {
		float gap = 1e9f;
		for (int i = 0; i < count; ++i) gap = std::min(gap, points[i].gap);
		return gap;
	}
};

// How two solids may come towards each other within the step.
struct Approach {
	Vec3 way{0, 0, 0};  // of b against a
	float swing = 0;    // what turning adds, and a little more

	float reach(const Vec3& normal) const { return swing + std::max(0.0f, -glm::dot(way, normal)); }
};

// Fills in the points that may meet; false when there is none. The manifold of the last step helps,
// also one without points.
bool collide(const Placed& a, const Placed& b, const Approach& approach, Manifold& contact);

// Whether b slides along a face of a, or a along one of b: level with it, and so at the end of the
// step. Then it slides over whatever else stands in the way, by less than this. Coins would stop
// at every seam between two boxes.
inline bool slides_over(float gap, const Vec3& normal, const Approach& approach) {
	constexpr float LIP = 0.003f;
	return std::abs(gap) < LIP && gap + glm::dot(normal, approach.way) > -LIP;
}

// How wide the gap is as seen along a normal from a to b.
inline float gap_along(const Placed& a, const Placed& b, const Vec3& normal) {
	return glm::dot(normal, b.farthest(-normal) - a.farthest(normal));
}

// The line of shortest distance between two solids, or of least overlap. Where they are farther
// apart than asked for, any line that shows it.
struct Nearest {
	Vec3 normal;  // from a to b
	float gap;
	Vec3 at;
};
Nearest nearest(const Placed& a, const Placed& b, const Vec3& guess, float reach = 1e9f);
