#include "src/look/coin_covers.h"

#include "src/coin.h"

namespace {

constexpr double REACH = 0.35;  // how far a coin darkens what lies beside it

// Where a coin on another has its middle, how large it is and how far above the face, as the shader
// unpacks it: 24 bits, which a real holds exactly.
float packed(const Vec2& at, double radius, double gap) {
	auto level = [](double share, int levels) { return static_cast<int>(std::lround(clamped(share, 0, 1) * (levels - 1))); };
	int x = level(at.x / 4 + 0.5, 512), z = level(at.y / 4 + 0.5, 512), size = level(radius / 1.5, 8), high = level(gap / 0.4, 8);
	return static_cast<float>(((x * 512 + z) * 8 + size) * 8 + high);
}

}  // namespace

void CoinCovers::add(const Transform& at, const Vec3& scale, Instances& copies, int slot) {
	coins_.push_back({at, static_cast<float>(Coin::RADIUS * scale.x), static_cast<float>(Coin::THICKNESS / 2 * scale.y), &copies, slot});
}

void CoinCovers::tell() {
	for (const Lying& coin : coins_) coin.copies->set_data(coin.slot, Vec4(coin.copies->data(coin.slot).x, on(coin)));
}

// The three nearest that lie on the side that looks up.
Vec3 CoinCovers::on(const Lying& coin) const {
	Vec3 found(-1), distances(1e9f);
	float side = coin.at.basis[1].y < 0 ? -1 : 1;
	for (const Lying& other : coins_) {
		Vec3 way = other.at.origin - coin.at.origin;
		double reach = coin.radius + other.radius + REACH;
		if (glm::dot(way, way) > reach * reach || &other == &coin) continue;
		Vec3 at = way * coin.at.basis;  // seen from the coin
		double gap = at.y * side - coin.half_height - other.half_height;
		if (gap < -0.5 * other.half_height || gap > REACH) continue;
		float distance = std::hypot(at.x, at.z) - other.radius;
		int farthest = distances.x > distances.y ? (distances.x > distances.z ? 0 : 2) : distances.y > distances.z ? 1 : 2;
		if (distance >= distances[farthest]) continue;
		distances[farthest] = distance;
		found[farthest] = packed(Vec2(at.x, at.z) / coin.radius, other.radius / coin.radius, gap);
	}
	return found;
}
