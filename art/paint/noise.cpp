#include "art/paint/noise.h"

namespace {

// A hash of a whole place.
uint32_t mixed(int x, int y, int z) {
	uint32_t h = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u ^ uint32_t(z) * 0xcb1ab31fu;
	h = (h ^ (h >> 15)) * 0x2c1b3c6du;
	h = (h ^ (h >> 12)) * 0x297a2d39u;
	return h ^ (h >> 15);
}

// The next whole number below. std::floor is a slow call in a build that runs on old processors as well.
int below(float v) {
	int whole = int(v);
	return whole - (v < float(whole));
}

// How much the corner pulls at a point that lies `away` from it.
float pull(int x, int y, int z, const Vec3& away) {
	uint32_t h = mixed(x, y, z);
	Vec3 slope(float(h & 1023) - 511.5f, float((h >> 10) & 1023) - 511.5f, float((h >> 20) & 1023) - 511.5f);
	return glm::dot(slope, away) * (1 / 511.5f);
}

}  // namespace

float Noise::dot(int x, int y, int z) { return float(mixed(x, y, z) >> 8) * (1.0f / 16777216.0f); }

float Noise::soft(const Vec3& at) {
	int x = below(at.x), y = below(at.y), z = below(at.z);
	Vec3 f = at - Vec3(x, y, z);
	Vec3 ease = f * f * f * (f * (f * 6.0f - 15.0f) + 10.0f);
	float row[4];
	for (int i = 0; i < 4; ++i) {
		int dy = i & 1, dz = i >> 1;
		Vec3 away = f - Vec3(0, dy, dz);
		float left = pull(x, y + dy, z + dz, away), right = pull(x + 1, y + dy, z + dz, away - Vec3(1, 0, 0));
		row[i] = left + (right - left) * ease.x;
	}
	float front = row[0] + (row[1] - row[0]) * ease.y, back = row[2] + (row[3] - row[2]) * ease.y;
	return (front + (back - front) * ease.z) * 1.2f;
}

float Noise::clouds(const Vec3& at, int octaves) {
	float sum = 0, strength = 0.5f;
	Vec3 p = at;
	for (int i = 0; i < octaves; ++i, strength *= 0.5f) {
		sum += soft(p) * strength;
		// Turned a little each time, so that the grids don't line up.
		p = Vec3(1.6f * p.x + 1.2f * p.y, -1.2f * p.x + 1.6f * p.y, 2.0f * p.z) + Vec3(17.3f, 9.1f, 4.7f);
	}
	return sum;
}

Noise::Cell Noise::cells(const Vec3& at) {
	int x = below(at.x), y = below(at.y), z = below(at.z);
	Vec3 in = at - Vec3(x, y, z);
	float first = 1e9f, second = 1e9f, dice = 0;
	for (int dz = -1; dz <= 1; ++dz)
		for (int dy = -1; dy <= 1; ++dy)
			for (int dx = -1; dx <= 1; ++dx) {
				uint32_t h = mixed(x + dx, y + dy, z + dz);
				Vec3 seed(float(h & 1023), float((h >> 10) & 1023), float((h >> 20) & 1023));
				// Middles keep away from the borders of their boxes, so that the two nearest are always
				// among these.
				Vec3 away = Vec3(dx, dy, dz) + 0.15f + seed * (0.7f / 1024) - in;
				float far = glm::dot(away, away);
				if (far < first) {
					second = first;
					first = far;
					dice = Noise::dot(x + dx, y + dy, z + dz + 7919);
				} else {
					second = std::min(second, far);
				}
			}
	return {std::sqrt(first), (std::sqrt(second) - std::sqrt(first)) * 0.5f, dice};
}
