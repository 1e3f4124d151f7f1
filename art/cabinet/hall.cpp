/*
 * Paints a blurred hall, 32 by 26 units, by adding up light at each pixel: wall panels, three
 * layers of lamp discs and a slanting neon line. Colours are made linear first so that they add as
 * light does; the root at the end leaves more of the 8-bit steps to the dark tones.
 */
#include "cabinet.h"

#include "engine/base/maths.h"

namespace {

constexpr float HEIGHT = 26, WIDTH = 32, PER_UNIT = 40;  // as in shaders/wall.glsl

Vec3 light_of(const Color& seen) {
	const Color light = seen.to_linear();
	return {light.r, light.g, light.b};
}

float part(float x) { return x - std::floor(x); }

float chance(Vec2 at) {
	Vec3 q(part(at.x * 0.1031f), part(at.y * 0.1031f), part(at.x * 0.1031f));
	q += glm::dot(q, Vec3(q.y, q.z, q.x) + 33.33f);
	return part((q.x + q.y) * q.z);
}

// The lamps of other machines: soft discs, some in each `size` by `size`.
Vec3 discs(const Vec2& at, float size, float share, float seed, const Vec3 (&inks)[3]) {
	const Vec2 cell = at / size, corner = glm::floor(cell);
	const float dice = chance(corner + seed);
	if (dice > share) return Vec3(0);
	// The middle stays between 0.35 and 0.65 of the cell, so a disc of radius 0.3 never crosses
	// the border and no neighbouring cell needs a look.
	const Vec2 middle = Vec2(0.35f) + 0.3f * Vec2(part(dice * 97.3f), part(dice * 413.7f));
	const float radius = 0.3f, far = glm::length(cell - corner - middle) / radius, ink = part(dice * 31);
	const float edge = std::max(0.12f, 2.5f / (size * radius * PER_UNIT));  // narrower, it would show the picture's steps
	// Lenses leave a brighter rim.
	return inks[ink < 0.33f ? 0 : ink < 0.66f ? 1 : 2] * float(smoothstep(1, 1 - edge, far)) * (0.5f + 0.5f * far * far) * (0.3f + 0.7f * part(dice * 251.9f));
}

}  // namespace

Picture Cabinet::hall() {
	const Vec3 panels = light_of(Color(0.075, 0.05, 0.13));
	const Vec3 neon[] = {light_of(Color(0.15, 0.75, 1.0)), light_of(Color(1.0, 0.2, 0.6)), light_of(Color(1.0, 0.7, 0.3))};
	return painted(int(WIDTH * PER_UNIT), int(HEIGHT * PER_UNIT), PER_UNIT, [=](float x, float y) {
		const Vec2 at(x - WIDTH / 2, HEIGHT - y);
		// `panel` is 0 in the middle of a board 2.4 wide and 1 at its joints, which are darkened
		// by half below.
		const float panel = std::abs(part(at.x / 2.4f) - 0.5f) * 2, line = at.y - 7.6f - 0.03f * at.x;
		Vec3 lights = discs(at, 1.5f, 0.4f, 1, neon) + discs(at + 0.9f, 0.9f, 0.3f, 2, neon) + discs(at + 0.3f, 2.3f, 0.25f, 3, neon) * 0.5f;
		lights += lerp(neon[0], neon[1], float(smoothstep(-9, 9, at.x))) * 0.35f / (1 + 14 * line * line);
		// The lights are full between heights 5 and 9 and fade to nothing at 1.5 and 26.
		const Vec3 light = panels * float(1 - 0.5 * smoothstep(0.86, 1, panel)) + lights * float(0.08 * smoothstep(1.5, 5, at.y) * smoothstep(26, 9, at.y));
		return glm::sqrt(light * 4.0f);
	});
}
