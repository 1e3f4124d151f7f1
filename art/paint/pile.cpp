/*
 * Keeps a map of heights seen from above and lays discs on it. Each drop tries some places near
 * by, lets a plane rest on the map at each, takes the lowest and raises the cells under the disc,
 * so that the next one finds it there. The order of drops therefore shapes the pile, and cells
 * never sink.
 */
#include "art/paint/pile.h"

Pile::Pile(const Vec2& low, const Vec2& high, const std::function<double(const Vec2&)>& ground, uint64_t seed)
	: low_(low), size_(high - low), heights_(size_t(CELLS) * CELLS), random_(seed) {
	for (int y = 0; y < CELLS; ++y)
		for (int x = 0; x < CELLS; ++x) cell(x, y) = float(ground(low + size_ * (Vec2(x, y) + 0.5f) / float(CELLS)));
}

float Pile::height(const Vec2& at) const {
	Vec2 place = (at - low_) / size_ * float(CELLS);
	// Places beyond the corners take the height of the nearest cell at the rim.
	int x = std::clamp(int(place.x), 0, CELLS - 1), y = std::clamp(int(place.y), 0, CELLS - 1);
	return heights_[size_t(y) * CELLS + x];
}

// The plane that fits what lies under the disc best (least squares), lifted until nothing pokes through.
Pile::Rest Pile::rest(const Vec2& at, float radius) const {
	const int RINGS = 3, AROUND = 12;
	const float MOST_LEAN = 0.55f;
	Vec2 spots[RINGS * AROUND];
	float heights[RINGS * AROUND], mean = 0, rise_x = 0, rise_z = 0, squares = 0;
	for (int i = 0; i < RINGS * AROUND; ++i) {
		float far = radius * (float(i / AROUND) + 0.9f) / RINGS,
			angle = float(i % AROUND + i / AROUND * 0.5f) * float(TAU) / AROUND;
		spots[i] = Vec2(std::cos(angle), std::sin(angle)) * far;
		heights[i] = height(at + spots[i]);
		mean += heights[i] / (RINGS * AROUND);
	}
	for (int i = 0; i < RINGS * AROUND; ++i) {
		rise_x += spots[i].x * (heights[i] - mean), rise_z += spots[i].y * (heights[i] - mean);
		// The rings are even all around, so x and z do not mix and their squares add up to the
		// same; one sum serves both slopes. The radius must be above 0, or this sum is 0.
		squares += spots[i].x * spots[i].x;
	}
	Rest rest{mean, rise_x / squares, rise_z / squares};
	float lean = std::hypot(rest.lean_x, rest.lean_z);
	if (lean > MOST_LEAN) rest.lean_x *= MOST_LEAN / lean, rest.lean_z *= MOST_LEAN / lean;
	// This has to follow the limit on the lean, since a flattened plane lets more poke through.
	float lift = -1e9f;
	for (int i = 0; i < RINGS * AROUND; ++i)
		lift = std::max(lift, heights[i] - mean - rest.lean_x * spots[i].x - rest.lean_z * spots[i].y);
	rest.height += lift;
	return rest;
}

Transform Pile::drop(const Vec2& at, double radius, double thickness, double wander) {
	const int TRIES = 10;
	float r = float(radius), thick = float(thickness);
	Vec2 best = at;
	Rest lowest{1e9f, 0, 0};
	for (int i = 0; i < TRIES; ++i) {
		// The root spreads the tries evenly over the circle instead of crowding its middle.
		double angle = random_.real(0, TAU), far = wander * std::sqrt(random_.real());
		Vec2 place = at + Vec2(std::cos(angle), std::sin(angle)) * far;
		Rest found = rest(place, r);
		if (found.height < lowest.height) lowest = found, best = place;
	}

	Vec3 up = normalized(Vec3(-lowest.lean_x, 1, -lowest.lean_z));
	Vec2 first = (best - low_ - r) / size_ * float(CELLS), last = (best - low_ + r) / size_ * float(CELLS);
	for (int y = std::max(0, int(first.y)); y <= std::min(CELLS - 1, int(last.y)); ++y)
		for (int x = std::max(0, int(first.x)); x <= std::min(CELLS - 1, int(last.x)); ++x) {
			Vec2 away = low_ + size_ * (Vec2(x, y) + 0.5f) / float(CELLS) - best;
			if (glm::length(away) > r) continue;
			// A leaning disc is thicker when measured straight up: at the steepest lean, 0.55,
			// up.y is 0.88 and a thickness of 0.1 counts as 0.114.
			cell(x, y) = std::max(cell(x, y), lowest.height + lowest.lean_x * away.x + lowest.lean_z * away.y + thick / up.y);
		}

	// The limited lean keeps `up` well away from z, so this product is never 0 long.
	Vec3 right = normalized(glm::cross(up, Vec3(0, 0, 1)));
	Basis frame(right, up, glm::cross(right, up));
	return {frame * turned(Vec3(0, random_.real(0, TAU), 0)), Vec3(best.x, lowest.height, best.y) + up * (thick * 0.5f)};
}
