#include "src/pusher/looks/coin_covers.h"

#include "src/pusher/rules/coin.h"

namespace {

constexpr float REACH = 0.35f;  // how far a coin darkens what lies beside it

// Where a coin on another has its middle, how large it is and how far above the face, as the shader
// unpacks it: 24 bits, which a real holds exactly.
float packed(const Vec2& at, double radius, double gap) {
	auto level = [](double share, int levels) { return static_cast<int>(std::lround(clamped(share, 0, 1) * (levels - 1))); };
	int x = level(at.x / 4 + 0.5, 512), z = level(at.y / 4 + 0.5, 512), size = level(radius / 1.5, 8), high = level(gap / 0.4, 8);
	return static_cast<float>(((x * 512 + z) * 8 + size) * 8 + high);
}

}  // namespace

void CoinCovers::clear() {
	coins_.clear();
	places_.clear();
}

void CoinCovers::add(const Transform& at, const Vec3& scale, Instances& copies, int slot) {
	auto radius = static_cast<float>(Coin::RADIUS * scale.x);
	coins_.push_back({at.basis, radius, static_cast<float>(Coin::THICKNESS / 2 * scale.y), &copies, slot});
	places_.emplace_back(at.origin, radius + REACH);
}

void CoinCovers::tell() {
	for (size_t i = 0; i < coins_.size(); ++i) {
		const Lying& coin = coins_[i];
		coin.copies->set_data(coin.slot, Vec4(coin.copies->data(coin.slot).x, on(i)));
	}
}

// The three nearest that lie on the side that looks up.
Vec3 CoinCovers::on(size_t index) const {
	const Lying& coin = coins_[index];
	const Vec4 place = places_[index];
	Vec3 found(-1), distances(1e9f);
	float side = coin.basis[1].y < 0 ? -1 : 1;
	for (size_t i = 0; i < places_.size(); ++i) {
		const float x = places_[i].x - place.x, y = places_[i].y - place.y, z = places_[i].z - place.z, reach = coin.radius + places_[i].w;
		if (x * x + y * y + z * z > reach * reach || i == index) continue;
		const Lying& other = coins_[i];
		Vec3 at = Vec3(x, y, z) * coin.basis;  // seen from the coin
		float gap = at.y * side - coin.half_height - other.half_height;
		if (gap < -0.5f * other.half_height || gap > REACH) continue;
		float distance = std::hypot(at.x, at.z) - other.radius;
		int farthest = distances.x > distances.y ? (distances.x > distances.z ? 0 : 2) : distances.y > distances.z ? 1 : 2;
		if (distance >= distances[farthest]) continue;
		distances[farthest] = distance;
		found[farthest] = packed(Vec2(at.x, at.z) / coin.radius, other.radius / coin.radius, gap);
	}
	return found;
}
