#pragma once

#include "engine/base/maths.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

class Font;
class Form;
using FormRef = std::shared_ptr<const Form>;

// How far a point is from the skin of a simple body around the origin; negative inside (a signed distance). Bodies are
// put together with `join` and `cut`; the soft ones round the seam over the width `k`.
namespace Distance {
inline float ball(const Vec3& p, float radius) { return glm::length(p) - radius; }
inline float egg(const Vec3& p, const Vec3& radii) {
	float k0 = glm::length(p / radii), k1 = glm::length(p / (radii * radii));
	return k1 > 0 ? k0 * (k0 - 1) / k1 : -std::min({radii.x, radii.y, radii.z});
}
// `edge` rounds the edges and takes nothing off the size.
inline float box(const Vec3& p, const Vec3& half, float edge = 0) {
	Vec3 q = glm::abs(p) - half + edge;
	return glm::length(glm::max(q, 0.0f)) + std::min(std::max({q.x, q.y, q.z}), 0.0f) - edge;
}
// A can standing on y.
inline float can(const Vec3& p, float radius, float half_height, float edge = 0) {
	float x = std::sqrt(p.x * p.x + p.z * p.z) - radius + edge, y = std::abs(p.y) - half_height + edge;
	float out = std::sqrt(std::max(x, 0.0f) * std::max(x, 0.0f) + std::max(y, 0.0f) * std::max(y, 0.0f));
	return out + std::min(std::max(x, y), 0.0f) - edge;
}
// A rod with round ends; it may grow thinner or thicker.
float rod(const Vec3& p, const Vec3& from, const Vec3& to, float radius, float end_radius);
inline float rod(const Vec3& p, const Vec3& from, const Vec3& to, float radius) {
	Vec3 way = to - from, q = p - from;
	float at = std::clamp(glm::dot(q, way) / glm::dot(way, way), 0.0f, 1.0f);
	return glm::length(q - way * at) - radius;
}
// Lies flat, around y.
inline float ring(const Vec3& p, float radius, float thickness) {
	float x = std::sqrt(p.x * p.x + p.z * p.z) - radius;
	return std::sqrt(x * x + p.y * p.y) - thickness;
}

inline float join(float a, float b) { return std::min(a, b); }
inline float cut(float a, float b) { return std::max(a, -b); }
inline float join(float a, float b, float k) {
	float h = std::max(k - std::abs(a - b), 0.0f) / k;
	return std::min(a, b) - h * h * k * 0.25f;
}
inline float cut(float a, float b, float k) { return -join(-a, b, k); }
}  // namespace Distance

// The shape of a thing: its distances, and the box that holds all of it. One form may stand in a
// scene many times.
class Form {
public:
	using Far = std::function<float(const Vec3&)>;

	// `care` below 1 is for distances that overstate (bumps, bent or squeezed space). Forms that take
	// long to reckon gain from more `cells` along their longest side, simple ones do best with none.
	Form(const Vec3& low, const Vec3& high, Far distance, float care = 1, int cells = 24);

	static FormRef make(const Vec3& low, const Vec3& high, Far distance, float care = 1, int cells = 24) {
		return std::make_shared<const Form>(low, high, std::move(distance), care, cells);
	}
	// Reckons a rough or rocky form once, at points this far apart, and rounds off what is finer.
	static FormRef cast(const Vec3& low, const Vec3& high, const Far& distance, float apart, float care = 1);

	static FormRef ball(float radius);
	static FormRef box(const Vec3& half, float edge = 0);
	static FormRef can(float radius, float half_height, float edge = 0);
	// A tube through these points; a closed one comes back to the first.
	static FormRef tube(const std::vector<Vec3>& points, float radius, bool closed = false);
	// Solid letters, centred, facing +z; `height` is that of a capital letter.
	static FormRef letters(std::string_view text, const Font& font, float height, float depth, float edge = 0);

	const Vec3& low() const { return low_; }
	const Vec3& high() const { return high_; }
	float distance(const Vec3& at) const { return distance_(at); }
	Vec3 normal(const Vec3& at) const;
	// Where a ray (its direction 1 long) meets the skin between `from` and `to`; negative: nowhere.
	// A ray that starts inside finds its way out.
	float meet(const Vec3& origin, const Vec3& way, float from, float to) const;

private:
	Vec3 low_, high_;
	Far distance_;
	float care_;
	float fine_;  // as near as this is there
	float step_;  // how far around a place its normal looks

	// What is surely free around any point of a cell, in steps: most of a ray's way needs no more.
	Vec3 per_length_{0, 0, 0};  // cells along each axis
	int count_[3] = {};
	float free_step_ = 0;
	std::vector<uint8_t> free_;
	float free_at(const Vec3& p) const {
		Vec3 at = (p - low_) * per_length_;
		int x = std::clamp(int(at.x), 0, count_[0] - 1), y = std::clamp(int(at.y), 0, count_[1] - 1),
			z = std::clamp(int(at.z), 0, count_[2] - 1);
		return float(free_[(z * count_[1] + y) * count_[0] + x]) * free_step_;
	}
};
