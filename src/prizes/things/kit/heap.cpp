/*
 * Sets a coin on an ellipsoid: finds the surface above `aside`, tilts the coin to lie flat there
 * and revolves its outline.
 */
#include "src/prizes/things/kit/heap.h"

void Heap::lay(B& b, const Vec2& aside, const Basis& turn, double radius) const {
	constexpr double HALF = 0.012, RAISED = 0.01;
	const Vec2 share = aside / Vec2(radii.x, radii.z);
	const Vec3 top(aside.x, radii.y * std::sqrt(std::max(0.0f, 1 - glm::dot(share, share))), aside.y);
	const Vec3 up = normalized(top / (radii * radii)), side = normalized(glm::cross(up, Vec3(0.3, 0.1, 0.9)));
	const std::vector<Vec2> coin = {{0, -HALF}, {radius, -HALF}, {radius, HALF * 0.6}, {radius * 0.95, HALF}, {radius * 0.88, HALF}, {0, HALF}};
	// Raised by 0.01 but half of 0.024 thick, the coin sinks 0.002 into the heap.
	b.revolve(coin, 18, {Basis(side, up, glm::cross(side, up)) * turn, middle + top + up * RAISED}, {1, 0.2, 0.4, 1, 1, 1});
}
