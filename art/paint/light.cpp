/*
 * Reckons how a skin answers to light and how lamps are sampled. A skin sets up its shares of even
 * and mirrored light once; then one method picks a direction and another gives the light and the
 * chances for any direction. Lamps offer a rough weight, a random aim and the chance of that aim.
 * Each chance has to match the way its direction is picked, or the picture's brightness would be
 * wrong.
 */
#include "art/paint/light.h"

// Without branches, as by Duff and others (2017).
Basis around(const Vec3& n) {
	// n must have length 1. Taking the sign of n.z keeps the divisor at least 1 in size, even for
	// a normal straight down.
	float sign = std::copysign(1.0f, n.z), a = -1 / (sign + n.z), b = n.x * n.y * a;
	return {Vec3(1 + sign * n.x * n.x * a, sign * b, -sign * n.x), Vec3(b, sign + n.y * n.y * a, -n.y), n};
}

Vec2 on_disc(const Vec2& dice) {
	// The root makes it even by area: dice.x of 0.25 gives radius 0.5, which holds a quarter of
	// the disc.
	float radius = std::sqrt(dice.x), angle = dice.y * float(TAU);
	return {radius * std::cos(angle), radius * std::sin(angle)};
}

Diorama::Skin::Skin(const Stuff& stuff, const Vec3& normal, const Vec3& eye) : normal(normal), eye(eye) {
	const float FELT_RIM = 1.8f, SMOOTHEST = 0.0015f;
	Vec3 color = linear(stuff.color);
	float facing = std::max(glm::dot(normal, eye), 0.01f), away = 1 - facing;
	gloss = glm::mix(Vec3(0.08f * stuff.shine), color, stuff.metal);
	spread = color * (1 - stuff.metal);
	bright = 1 + stuff.fuzz * FELT_RIM * away * away * away;
	alpha = std::max(stuff.rough * stuff.rough, SMOOTHEST);
	// reflected reads gloss and alpha, so both must be set by now.
	float mirrored = brightness(reflected(facing)), even = brightness(spread);
	// A skin with hardly any even part always follows the gloss, one that hardly mirrors never
	// does; others do at least one time in ten, so that the chance never gets tiny.
	shining = even < 1e-4f ? 1 : mirrored < 1e-6f ? 0 : std::clamp(mirrored / (mirrored + even), 0.1f, 1.0f);
}

// Schlick's approximation of Fresnel: all things mirror more when light only grazes them. Rough ones do so less.
Vec3 Diorama::Skin::reflected(float facing) const {
	float k = 1 - facing, k2 = k * k;
	// Full at a gloss of 0.04 and less below that, so a skin without gloss doesn't start to mirror
	// at the rim.
	float grazing = std::min(1.0f, brightness(gloss) * 25);
	return gloss + (grazing - gloss) * (k2 * k2 * k) * (1 - 0.7f * std::min(alpha * 2, 1.0f));
}

Diorama::Skin::Answer Diorama::Skin::to(const Vec3& way) const {
	Answer answer;
	float facing = glm::dot(normal, way), seen = std::max(glm::dot(normal, eye), 0.01f);
	if (facing <= 0) return answer;
	// The cosine is already included, here and in the mirrored part; `spread` is not.
	answer.even = facing * float(1 / PI) * bright;
	answer.even_chance = (1 - shining) * facing * float(1 / PI);
	if (shining <= 0) return answer;

	// The gloss is made of tiny mirrors: GGX microfacets, with Smith's shadowing where they hide each other.
	Vec3 half = glm::normalize(way + eye);
	float up = std::clamp(glm::dot(normal, half), 0.0f, 1.0f), a2 = alpha * alpha, wide = up * up * (a2 - 1) + 1;
	float mirrors = a2 / (float(PI) * wide * wide);
	auto hidden = [a2](float c) { return std::sqrt(a2 + (1 - a2) * c * c); };
	float eye_part = hidden(seen), way_part = hidden(facing);
	float mirrored = mirrors * 0.5f * facing / (seen * way_part + facing * eye_part);
	answer.mirrored = reflected(std::max(glm::dot(half, eye), 0.0f)) * mirrored;
	// The density of the mirrors that choose picks, turned into one for the reflected way; change
	// the two together.
	answer.mirrored_chance = shining * mirrors * 0.5f / (seen + eye_part);
	return answer;
}

Vec3 Diorama::Skin::choose(bool shines, const Vec2& dice) const {
	Basis frame = around(normal);
	Vec2 disc = on_disc(dice);
	// Lifting an even disc onto the half ball gives chances that go with the cosine, as
	// even_chance expects.
	if (!shines) return frame * Vec3(disc, std::sqrt(std::max(1 - disc.x * disc.x - disc.y * disc.y, 0.0f)));

	// One of the tiny mirrors that the eye can see, found on a ball that is stretched by the roughness (Heitz 2018).
	Vec3 view = eye * frame;
	Vec3 ahead = glm::normalize(Vec3(alpha * view.x, alpha * view.y, std::max(view.z, 0.01f)));
	Vec3 toward = Vec3(0, 0, 1) - ahead * ahead.z;
	float lean = glm::length(toward);
	Vec3 up = lean > 1e-4f ? toward / lean : Vec3(0, 1, 0), side = glm::cross(up, ahead);
	float share = 0.5f * (1 + ahead.z);
	float high = (1 - share) * std::sqrt(std::max(1 - disc.x * disc.x, 0.0f)) + share * disc.y;
	Vec3 mirror = side * disc.x + up * high + ahead * std::sqrt(std::max(1 - disc.x * disc.x - high * high, 0.0f));
	Vec3 half = frame * glm::normalize(Vec3(alpha * mirror.x, alpha * mirror.y, std::max(mirror.z, 1e-6f)));
	// This may point below the skin; `to` then answers with nothing.
	return half * (2 * glm::dot(eye, half)) - eye;
}

float Diorama::Lamp::weight(const Vec3& from, const Vec3& normal) const {
	Vec3 way = at - from;
	float reach = kind == BALL ? radius : glm::length(across) + (kind == PANEL ? glm::length(up) : radius);
	// No part of the lamp can rise above the plane of the skin.
	if (glm::dot(way, normal) < -reach) return 0;
	float power = brightness(light) * area;
	if (kind == PANEL) {
		float beside = -glm::dot(way, glm::normalize(glm::cross(across, up)));
		if (beside <= 0) return 0;
		// The lower bound on the squared distance keeps the weight finite close to the panel.
		return power * std::max(beside / glm::length(way), 0.1f) / std::max(glm::dot(way, way), area * 0.25f);
	}
	power *= 0.25f;
	if (kind == BALL) return power / std::max(glm::dot(way, way), area * 0.0625f);
	// The nearest place of a tube matters most.
	way += across * std::clamp(-glm::dot(way, across) / glm::dot(across, across), -1.0f, 1.0f);
	float far = glm::length(way);
	return power / (far * std::max(far, reach) + radius * radius);
}

Diorama::Lamp::Aim Diorama::Lamp::aim(const Vec3& from, const Vec2& dice) const {
	if (kind == BALL) {
		Vec3 to = at - from;
		float far = glm::length(to);
		// From within the ball there is no cone to aim into, so the chance stays 0.
		if (far <= radius * 1.001f) return {};
		float chance = this->chance(from, at, {}), wide = 1 / (float(TAU) * chance);
		// Even over the cone that the ball fills: from two radii away, wide is about 0.134 and c
		// runs from 1 down to 0.866.
		float c = 1 - dice.x * wide, s = std::sqrt(std::max(1 - c * c, 0.0f)), angle = dice.y * float(TAU);
		return {around(to / far) * Vec3(s * std::cos(angle), s * std::sin(angle), c), far - radius, chance};
	}
	Vec3 point = at + across * (dice.x * 2 - 1), out;
	if (kind == PANEL) {
		point += up * (dice.y * 2 - 1);
		out = glm::normalize(glm::cross(across, up));
	} else {
		Basis frame = around(glm::normalize(across));
		float angle = dice.y * float(TAU);
		out = frame[0] * std::cos(angle) + frame[1] * std::sin(angle);
		point += out * radius;
	}
	Vec3 to = point - from;
	float far = glm::length(to);
	return {to / far, far, chance(from, point, out)};
}

float Diorama::Lamp::chance(const Vec3& from, const Vec3& point, const Vec3& out) const {
	if (kind == BALL) {
		Vec3 middle = at - from;
		float wide = 1 - std::sqrt(std::max(1 - radius * radius / glm::dot(middle, middle), 0.0f));
		return 1 / (float(TAU) * std::max(wide, 1e-7f));
	}
	Vec3 to = point - from;
	float far2 = glm::dot(to, to), facing = -glm::dot(to, out) / std::sqrt(far2);
	// Turns an even chance over the area into one over solid angle: 2 away, facing straight, with
	// an area of 0.5, gives 4 / 0.5 = 8.
	return facing <= 0.001f ? 0 : far2 / (facing * area);
}
