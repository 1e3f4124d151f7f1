#include "src/pusher/looks/outline.h"

#include "src/prizes/things/things.h"

#include <map>

namespace {

// Evenly over the upper half of a ball; each serves for its opposite, too.
std::vector<Vec3> upper_ways() {
	constexpr int COUNT = 32;
	const double golden = PI * (3 - std::sqrt(5.0));
	std::vector<Vec3> ways;
	for (int i = 0; i < COUNT; ++i) {
		const double y = (i + 0.5) / COUNT, flat = std::sqrt(1 - y * y);
		ways.emplace_back(flat * std::cos(golden * i), y, flat * std::sin(golden * i));
	}
	return ways;
}

// The outermost corners of its mesh. Found when it first leaves the bed, in the midst of play: quickly.
const std::vector<Vec3>& corners_of(int thing) {
	static const std::vector<Vec3> WAYS = upper_ways();
	static std::map<int, std::vector<Vec3>> found;
	auto [at, fresh] = found.try_emplace(thing);
	if (!fresh) return at->second;
	const MeshRef mesh = Things::mesh(thing);
	for (const Vec3& way : WAYS) {
		const Vec3 *lowest = &mesh->positions.front(), *highest = lowest;
		float low = glm::dot(*lowest, way), high = low;
		for (const Vec3& corner : mesh->positions) {
			const float height = glm::dot(corner, way);
			if (height < low) low = height, lowest = &corner;
			if (height > high) high = height, highest = &corner;
		}
		at->second.insert(at->second.end(), {*lowest, *highest});
	}
	return at->second;
}

}  // namespace

Outline::Outline(Coin::Kind kind, int thing, double size) : half_(Coin::scale_of(kind) * Vec3(Coin::RADIUS, Coin::THICKNESS / 2, Coin::RADIUS)) {
	if (thing == Things::NONE) return;
	corners_ = &corners_of(thing);
	scale_ = Things::scale_on(thing, size);
}

double Outline::reach(const Basis& turn, const Vec3& way) const {
	const Vec3 own = way * turn;  // as it sees that way
	if (!corners_) return half_.x * std::hypot(own.x, own.z) + half_.y * std::abs(own.y);
	float most = glm::dot(corners_->front(), own);
	for (const Vec3& corner : *corners_) most = std::max(most, glm::dot(corner, own));
	return most * scale_;
}
