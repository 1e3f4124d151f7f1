/*
 * Paints a grass texture that repeats without a seam. turf() lets 14000 short blades grow over one
 * another in a Blades field of light values, then tints GROUND by how far each value is from the
 * field's mean. The mean is therefore taken after the last blade.
 */
#include "picnic.h"

#include "engine/base/random.h"

#include <numeric>

namespace {

constexpr int SIDE = 400;
const Color GROUND = Color::hex(0x2f6b2a);

// How light each place is, -1 to 1. What grows over one edge goes on at the other.
class Blades {
public:
	void grow(const Vec2& foot, const Vec2& tip, float width, float light) {
		const Vec2 way = tip - foot, low = glm::floor(glm::min(foot, tip) - width), high = glm::ceil(glm::max(foot, tip) + width);
		for (int y = int(low.y); y <= int(high.y); ++y)
			for (int x = int(low.x); x <= int(high.x); ++x) {
				const Vec2 off = Vec2(x, y) - foot;
				const float along = std::clamp(glm::dot(off, way) / glm::dot(way, way), 0.0f, 1.0f);
				// A blade narrows to 0.3 of its width at the tip; the 0.5 softens its edge over
				// one pixel.
				const float covers = std::clamp(width * (1 - 0.7f * along) - glm::length(off - way * along) + 0.5f, 0.0f, 1.0f);
				float& here = at(x, y);
				here += (light * (0.5f + 0.5f * along) - here) * covers;
			}
	}
	// Adding SIDE once is enough, since blades reach less than 20 beyond an edge; below -SIDE the
	// index would go wrong.
	float& at(int x, int y) { return light_[size_t((y + SIDE) % SIDE) * SIDE + (x + SIDE) % SIDE]; }
	float mean() const { return std::accumulate(light_.begin(), light_.end(), 0.0f) / float(light_.size()); }

private:
	std::vector<float> light_ = std::vector<float>(size_t(SIDE) * SIDE);
};

}  // namespace

// Mown grass around the lawn, laid over and over: from afar it is one colour.
Picture Lawn::turf() {
	constexpr float GRAIN = 0.12f;
	Blades blades;
	Random random(8);
	for (int i = 0; i < 14000; ++i) {
		const Vec2 foot(random.real(0, SIDE), random.real(0, SIDE));
		blades.grow(foot, foot + Vec2(random.real(-6, 6), -random.real(9, 17)), float(random.real(1, 1.7)), float(random.real(-1, 1)));
	}
	const float mean = blades.mean();
	Picture picture(SIDE, SIDE, 3);
	for (int y = 0; y < SIDE; ++y)
		for (int x = 0; x < SIDE; ++x) picture.set(x, y, GROUND * (1 + GRAIN * (blades.at(x, y) - mean)));
	return picture;
}
