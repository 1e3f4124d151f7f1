#include "engine/physics/collide.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkEpa3.h>

// Distances are searched between the solids' cores, as seen from the first one's frame.

namespace {

// The core of the second solid, or of the first itself. Of a large box only the part around the
// other solid matters, and leaves the search more precise.
class Core {
public:
	Core(const Placed& solid, const Placed& other, const Placed& from)
		: solid_(*solid.solid), at_(from.inside(solid.at - from.at)), turn_(glm::transpose(from.turn) * solid.turn) {
		if (solid_.kind != Shape::BOX) return;
		Vec3 way = solid.inside(other.at - solid.at), room(2 * other.solid->reach + 0.1f);
		low_ = glm::min(way - room, solid_.half - solid_.inset);
		high_ = glm::max(way + room, solid_.inset - solid_.half);
	}
	Vec3 farthest(const Vec3& direction) const {
		Vec3 point = solid_.farthest_of_core(direction * turn_);
		return at_ + turn_ * (solid_.kind == Shape::BOX ? glm::clamp(point, low_, high_) : point);
	}
	Vec3 nearest(const Vec3& point) const { return at_ + turn_ * solid_.nearest_of_core((point - at_) * turn_); }

private:
	const Shape::Solid& solid_;
	Vec3 at_;
	Basis turn_;
	Vec3 low_{0, 0, 0}, high_{0, 0, 0};
};

// From a point of b to the nearest one of a, from there to the nearest one of b, and so on. That is a
// long and even way, so every other round guesses from the last two where it leads. Stops when the
// solids are surely apart. False when the cores overlap.
template <class Apart>
bool find_line(const Core& a, const Core& b, const Vec3& guess, const Apart& apart, Nearest& line) {
	constexpr int MOST_ROUNDS = 24;
	constexpr float EXACT = 1e-4f, OVERLAP = 1e-3f;
	Vec3 from = b.farthest(-guess), last_to(0), last_step(0);
	for (int i = 0; i < MOST_ROUNDS; ++i) {
		Vec3 on_a = a.nearest(from), to = b.nearest(on_a), way = to - on_a;
		float square = glm::dot(way, way);
		if (square < OVERLAP * OVERLAP) return false;
		line = {way, 0, (on_a + to) * 0.5f};
		// No two points can be nearer to each other than the cores are along any direction.
		float sure = glm::dot(way, b.farthest(-way) - a.farthest(way));
		if (sure >= (1 - EXACT) * square || (sure > 0 && apart(way, sure))) return true;
		Vec3 step = to - from, change = step - last_step;
		float bend = glm::dot(change, change);
		from = i % 2 && bend > 0 ? to - (to - last_to) * (glm::dot(step, change) / bend) : to;
		last_to = to;
		last_step = step;
	}
	return false;
}

// Hulls and deep overlaps are left to the library. It takes points closer than a hundredth for one,
// so it gets everything larger.
class Enlarged {
public:
	static constexpr float SCALE = 100;

	explicit Enlarged(const Core& core) : core_(core) {}
	btVector3 getLocalSupportWithMargin(const btVector3& d) const {
		Vec3 p = core_.farthest({d.x(), d.y(), d.z()}) * SCALE;
		return {p.x, p.y, p.z};
	}
	const btTransform& getWorldTransform() const { return btTransform::getIdentity(); }

private:
	const Core& core_;
};

bool search(const Core& core_a, const Core& core_b, const Vec3& guess, Nearest& line) {
	Enlarged a(core_a), b(core_b);
	btGjkEpaSolver3::sResults found;
	btVector3 start(guess.x, guess.y, guess.z);
	if (!btGjkEpaSolver3_Distance(a, b, -start, found) && !btGjkEpaSolver3_Penetration(a, b, start, found)) return false;
	btVector3 middle = (found.witnesses[0] + found.witnesses[1]) * (0.5f / Enlarged::SCALE);
	line.normal = -Vec3(found.normal.x(), found.normal.y(), found.normal.z());  // it has them backwards
	line.at = {middle.x(), middle.y(), middle.z()};
	return true;
}

}  // namespace

Nearest nearest(const Placed& a, const Placed& b, const Vec3& guess, float reach) {
	Core core_a(a, b, a), core_b(b, a, a);
	Vec3 start = guess != Vec3(0) ? guess : b.at != a.at ? b.at - a.at : Vec3(0, 1, 0), inside = a.inside(start);
	auto apart = [&](const Vec3& way, float along) {
		return along * along > reach * reach * glm::dot(way, way) && gap_along(a, b, a.turn * normalized(way)) > reach;
	};
	bool hulls = a.solid->kind == Shape::HULL || b.solid->kind == Shape::HULL;
	Nearest line;
	bool known = (!hulls && find_line(core_a, core_b, inside, apart, line)) || search(core_a, core_b, inside, line);
	line.normal = normalized(known ? a.turn * line.normal : start);
	line.at = a.at + a.turn * line.at;
	line.gap = gap_along(a, b, line.normal);
	if (line.gap > reach) return line;
	// It comes out a little askew, and of deep overlaps sometimes wrong. Whatever direction shows
	// a wider gap is nearer to the truth: that of a face, or the one given.
	auto offer = [&](const Vec3& normal) {
		float gap = gap_along(a, b, normal);
		if (gap <= line.gap) return;
		line.gap = gap;
		line.normal = normal;
	};
	Vec3 face_a = a.facing(line.normal).normal, face_b = -b.facing(-line.normal).normal;
	if (glm::dot(face_a, line.normal) > 0.99f) offer(face_a);
	if (glm::dot(face_b, line.normal) > 0.99f) offer(face_b);
	if (guess != Vec3(0)) offer(normalized(guess));
	return line;
}
