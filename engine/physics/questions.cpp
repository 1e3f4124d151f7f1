/*
 * Answers where a ray or a moved shape first meets the world, and which bodies a shape overlaps.
 * Each question runs over the pieces, drops those on other layers or with bounds outside the box
 * swept by the motion, and measures the rest with nearest(). Moving shapes go through stop_at,
 * whose result is a share of the way, 0 at its start and 1 at its end.
 */
#include "engine/physics/state.h"

namespace {

using Piece = PhysicsWorld::State::Piece;

// How near a moving shape comes before it counts as touching, and how many steps it may take.
constexpr float CLOSE = 0.0005f;
constexpr int MOST_STEPS = 64;

struct Stop {
	float share;
	Nearest line;
};

// Goes as far as the gap allows, again and again. Never past the first touch.
std::optional<Stop> stop_at(Placed moving, const Vec3& way, const Placed& standing) {
	Vec3 from = moving.at;
	float reach = moving.solid->reach + standing.solid->reach, length = glm::dot(way, way);
	float closest = length > 0 ? std::clamp(glm::dot(standing.at - from, way) / length, 0.0f, 1.0f) : 0;
	// Where the way comes closest to the other's origin, the balls around both solids must meet,
	// or no touch is possible.
	if (glm::length(standing.at - from - way * closest) > reach) return {};

	float share = 0;
	Vec3 guess = standing.at - from;
	for (int i = 0; i < MOST_STEPS; ++i) {
		moving.at = from + way * share;
		Nearest line = nearest(moving, standing, guess);
		if (line.gap <= CLOSE) return Stop{share, line};
		// What the whole way closes of the gap along the normal. A gap of 1 on a way of 4 straight
		// ahead allows a share of 0.25. Where nothing closes, the solids stay apart for good, as
		// both are convex.
		float speed = glm::dot(way, line.normal);
		if (speed <= 0) return {};
		share += line.gap / speed;
		if (share >= 1) return {};
		guess = line.normal;
	}
	// Out of steps, it counts as stopped here, though a gap may be left.
	return Stop{share, nearest(moving, standing, guess)};
}

bool meet(const Vec3& low_a, const Vec3& high_a, const Vec3& low_b, const Vec3& high_b) {
	return glm::all(glm::lessThanEqual(low_a, high_b)) && glm::all(glm::lessThanEqual(low_b, high_a));
}

// What stands between, for each shape on these layers near the way.
template <class F>
void each_on_way(const std::vector<Piece>& pieces, const Placed& moving, const Vec3& way, uint32_t layers, F&& look) {
	Vec3 low, high;
	moving.bounds(low, high);
	low = glm::min(low, low + way);
	high = glm::max(high, high + way);
	for (const Piece& piece : pieces)
		if ((piece.body->layer & layers) && meet(low, high, piece.low, piece.high)) look(piece);
}

}  // namespace

std::optional<PhysicsWorld::Hit> PhysicsWorld::cast_ray(const Vec3& from, const Vec3& to, uint32_t layers) {
	static const ShapeRef POINT = Shape::ball(0);
	Placed point{&POINT->solid(), from};
	std::optional<Hit> first;
	each_on_way(state_->pieces(), point, to - from, layers, [&](const Piece& piece) {
		auto stop = stop_at(point, to - from, piece.placed);
		if (stop && (!first || stop->share < first->share))
			first = Hit{piece.body->node, from + (to - from) * stop->share, -stop->line.normal, stop->share};
	});
	return first;
}

double PhysicsWorld::cast_shape(const Shape& shape, const Transform& from, const Vec3& way, uint32_t layers) {
	Placed moving{&shape.solid(), from.origin, orthonormal(from.basis)};
	float share = 1;
	each_on_way(state_->pieces(), moving, way, layers, [&](const Piece& piece) {
		if (auto stop = stop_at(moving, way, piece.placed)) share = std::min(share, stop->share);
	});
	return share;
}

std::vector<Ref<Body>> PhysicsWorld::bodies_at(const Shape& shape, const Transform& at, uint32_t layers) {
	Placed placed{&shape.solid(), at.origin, orthonormal(at.basis)};
	std::vector<Ref<Body>> found;
	each_on_way(state_->pieces(), placed, Vec3(0), layers, [&](const Piece& piece) {
		// A body of several pieces is named once, as long as its pieces stand together in the
		// list.
		if (!found.empty() && found.back() == &piece.body->node) return;
		if (nearest(placed, piece.placed, Vec3(0)).gap < 0) found.push_back(piece.body->node);
	});
	return found;
}
