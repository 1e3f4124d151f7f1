/*
 * Paints what is seen outdoors: skies, hills, clouds and a beacon. A sky is computed per pixel
 * from one entry of a table of colours and strengths. The hills are a scene of four ridges, where
 * one height function serves both the land and the trees that stand on it, and a single random
 * sequence runs through all the rows. Clouds and beacon are separate scenes, the clouds laid side
 * by side in one sheet. Seeds are fixed, so a change in the number of random draws moves whatever
 * is drawn after it.
 */
#include "sights.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "engine/base/random.h"

namespace {

struct Hour {
	Color high, middle, low;  // high is what one sees when flying
	Color sun;
	Vec2 sun_at;              // in shares, from the lower left
	// Strengths from 0, which leaves them out, to 1.
	double stars, streaks;
};
const Hour HOURS[] = {
	{{0.1, 0.34, 0.56}, {0.4, 0.66, 0.74}, {1, 0.82, 0.58}, {1, 0.84, 0.5}, {0.3, 0.1}, 0, 0.5},
	{{0.02, 0.04, 0.14}, {0.08, 0.15, 0.36}, {0.28, 0.42, 0.66}, {0.8, 0.9, 1}, {0.66, 0.3}, 1, 0.2},
	{{0.15, 0.05, 0.22}, {0.55, 0.17, 0.32}, {1, 0.5, 0.26}, {1, 0.55, 0.25}, {0.56, 0.06}, 0.25, 0.8},
	{{0.02, 0.12, 0.16}, {0.1, 0.4, 0.38}, {0.72, 0.86, 0.6}, {0.95, 1, 0.75}, {0.4, 0.14}, 0.35, 0.3},
};

}  // namespace

// Its lower half is what one sees from the ground.
Picture Sights::sky(int look) {
	// Look must be 0 to 3, as it indexes the table directly. It also feeds the noise of the
	// streaks, so each sky gets its own.
	const Hour& hour = HOURS[look];
	const int SIDE = 1024;
	return Flat::drawn(SIDE, SIDE, [&](const Vec2& p) {
		const Vec2 at = p / float(SIDE) + 0.5f;
		const double up = at.y, wide = at.x;
		// The two blends overlap between 0.16 and 0.26, so no band of pure middle colour shows;
		// from 0.62 upward it is the high colour alone.
		Color color = lerp(hour.low, hour.middle, smoothstep(0.0, 0.26, up));
		color = lerp(color, hour.high, smoothstep(0.16, 0.62, up));
		const Vec2 from_sun = (at - hour.sun_at) * Vec2(1.08, 1);
		// A steep and a wide falloff, together 1 at the sun. At a distance of 0.25 each still
		// gives about 0.1, and beyond that the wide one carries the glow.
		const double far = glm::length(from_sun), halo = std::exp(-far * 8) * 0.75 + std::exp(-far * 3) * 0.25;
		color = lerp(color, hour.sun, halo * 0.8);
		// The disc itself: full within 0.017 of the side, about 17 pixels, and gone at 0.022.
		color = lerp(color, WHITE, 0.85 * smoothstep(0.022, 0.017, far));
		// Six times finer upward than across, which draws the noise out into flat streaks; the
		// inner noise bends them a little.
		const float veil = Noise::clouds(Vec3(wide * 5, up * 30 + Noise::soft({float(wide) * 6, float(up) * 9, 2}) * 0.8f, look), 4);
		color = lerp(color, hour.sun, hour.streaks * 0.45 * smoothstep(0.12, 0.5, veil) * smoothstep(0.6, 0.1, up));
		if (hour.stars > 0) {
			// One star at most per cell of a grid of 60 by 60. The same dice decides whether the
			// cell has a star, above 0.55, and how large it is; near the horizon stars fade out.
			const Noise::Cell star = Noise::cells(Vec3(at * 60.0f, 0.5f));
			color = color + Color(1, 0.97, 0.9) * (hour.stars * smoothstep(0.05 + 0.05 * star.dice, 0.0, star.middle) * smoothstep(0.1, 0.35, up) * (star.dice > 0.55f));
		}
		return color.with_alpha(1);
	});
}

// ---- Hills: four rows of them, one behind the other, with woods, a few lit windows and a road up to the arcade

namespace {

constexpr int HILLS_WIDE = 2048, HILLS_TALL = 640;
// What the view shows upward, and half of what it shows across: 6.4 * 2048 / 640 / 2 = 10.24. It
// follows the picture's shape, so land and trees keep reaching the edges.
constexpr double VIEW = 6.4, HALF = VIEW * HILLS_WIDE / HILLS_TALL / 2;

struct Row {
	double z, y, high, grain;
	Color grass, tree;
	float seed;

	// Height of the ridge at x. Land and woods both ask here, which keeps the trees on the ground.
	float crest(float x) const { return float(y + high * 1.3 * Noise::clouds({x * float(grain), seed, 0}, 2)); }
};

// From the farthest to the nearest, each lower than the one behind, so that all four crests show.
// The seeds differ so that no two rows have the same outline.
const Row ROWS[] = {
	{-9, 2.2, 1.3, 0.3, {0.42, 0.6, 0.7}, {0.3, 0.48, 0.58}, 7.3f},
	{-6, 1.1, 1.1, 0.36, {0.42, 0.64, 0.4}, {0.22, 0.44, 0.3}, 2 * 7.3f},
	{-3, 0.0, 0.8, 0.42, {0.54, 0.68, 0.24}, {0.2, 0.42, 0.14}, 3 * 7.3f},
	{0, -1.25, 0.5, 0.5, {0.5, 0.62, 0.16}, {0.16, 0.34, 0.1}, 4 * 7.3f},
};

void land(Diorama& scene, const Row& row) {
	const float seed = row.seed;
	auto form = Form::make({-HALF - 1, -5, row.z - 1.6}, {HALF + 1, row.y + row.high + 0.5, row.z + 1.6}, [=](const Vec3& p) {
		const float z = p.z - float(row.z);
		// The ground falls off from the crest with the square of the depth, by about 0.9 at the
		// box's front and back. The factor flattens the field but leaves its surface where it was.
		return (p.y - row.crest(p.x) + z * z * 0.35f + 0.03f * Noise::clouds(p * 2.0f, 3)) * 0.8f;
	}, 0.8f, 0);
	scene.put(form, Stuff::paint(row.grass, 0.95), {}, [=](Stuff& stuff, const Vec3& p) {
		const float patch = Noise::clouds(Vec3(p.x * 0.8f, p.y * 1.6f, seed), 4);
		stuff.color = lerp(row.grass.darkened(0.25), row.grass.lightened(0.22), std::clamp(0.5 + patch * 1.3, 0.0, 1.0));
		// Ripe stripes, only in the two nearest rows and only where the patch noise is high.
		if (row.z > -4 && patch > 0.2f && std::sin(p.x * 9 + p.y * 16) > 0.3f) stuff.color = lerp(stuff.color, Color(0.85, 0.7, 0.3), 0.6);
	});
}

void woods(Diorama& scene, const Row& row, Random& random) {
	for (int i = 0; i < 42; ++i) {
		const double x = random.real(-HALF, HALF);
		// Trees gather where the noise is high. The skip comes before the other draws, so changing
		// this limit also moves the later trees, in the following rows too.
		if (Noise::soft({float(x) * 0.6f, row.seed, 3}) < -0.05f) continue;
		const double size = random.real(0.16, 0.36) * (row.z > -1 ? 1.2 : 1), z = row.z + random.real(0, 0.6);
		// The same fall-off as in land: 0.6 before the crest the ground is 0.126 lower. Trees are
		// put 0.1 deeper still, which hides the gap that the ground's small bumps would leave.
		const double foot = row.crest(float(x)) - (z - row.z) * (z - row.z) * 0.35;
		const bool fir = random.real() < 0.35;
		const Color leaf = lerp(row.tree, row.grass, random.real(0, 0.4));
		auto crown = Form::make({-size, 0, -size}, {size, size * 2.9, size}, [=, s = float(size)](const Vec3& p) {
			// A cone that ends at 2.8 s, just below the box's top at 2.9 s. The sine swells and
			// narrows it between 0.85 and 1.15 times, which makes the tiers.
			if (fir) return (glm::length(Vec2(p.x, p.z)) - 0.62f * s * (1 - p.y / (2.8f * s)) * (0.85f + 0.3f * std::abs(std::sin(p.y / s * 4)))) * 0.6f;
			// The noise is scaled by s in both depth and spacing, so small and large crowns have
			// the same shape.
			return Distance::egg(p - Vec3(0, 1.25f * s, 0), Vec3(0.9f, 1.1f, 0.9f) * s) + 0.14f * s * Noise::soft(p * (3.5f / s));
		}, 0.8f, 12);
		scene.put(crown, Stuff::paint(leaf, 0.95), Transform::at({x, foot - 0.1, z}));
	}
}

void house(Diorama& scene, double x, double y, double z, double size, const Color& wall, const Color& roof, const Color& light) {
	scene.put(Form::box(Vec3(0.5, 0.36, 0.4) * size, 0.02f), Stuff::paint(wall, 0.8), Transform::at({x, y, z}));
	auto top = Form::make(Vec3(-0.62, 0, -0.5) * size, Vec3(0.62, 0.46, 0.5) * size, [s = float(size)](const Vec3& p) {
		// Two slopes that meet in a ridge at about 0.42 s and end at about 0.59 s to the side,
		// past the walls at 0.5 s. The ridge runs along z, so the gable faces the eye.
		return std::max(std::abs(p.x) * 0.58f + p.y * 0.81f - 0.34f * s, std::max(std::abs(p.z) - 0.47f * s, -p.y));
	});
	scene.put(top, Stuff::paint(roof, 0.7), Transform::at({x, y + 0.32 * size, z}));
	// The windows are centred on the front wall, so half of their depth stands out of it.
	for (double side : {-0.24, 0.2}) scene.put(Form::box(Vec3(0.1, 0.12, 0.03) * size), Stuff::neon(light, 2.2), Transform::at({x + side * size, y, z + 0.4 * size}));
}

}  // namespace

Picture Sights::hills() {
	Diorama scene;
	Random random(12);
	for (const Row& row : ROWS) {
		land(scene, row);
		woods(scene, row, random);
	}
	// The houses have fixed places and don't ask for the crest: if a row's heights or seed change,
	// they must be moved by hand.
	house(scene, -5.6, 0.42, -2.2, 0.75, {0.92, 0.86, 0.74}, {0.7, 0.26, 0.18}, {1, 0.85, 0.5});
	house(scene, 3.3, 0.5, -2.2, 0.6, {0.86, 0.72, 0.56}, {0.4, 0.3, 0.34}, {1, 0.8, 0.45});
	house(scene, 7.2, 1.7, -5.2, 0.62, {0.9, 0.84, 0.76}, {0.62, 0.3, 0.24}, {1, 0.85, 0.5});
	scene.haze = {.color = {0.95, 0.82, 0.66}, .half_way = 75, .most = 0.45};
	scene.lamp_panel({-26, 15, 14}, {0, 0, -3}, 9, 9, {1, 0.82, 0.55}, 52);
	scene.sky = [](const Vec3& way) { return glm::mix(Vec3(0.42f, 0.34f, 0.3f), Vec3(0.42f, 0.56f, 0.78f), glm::clamp(way.y + 0.3f, 0.0f, 1.0f)); };
	scene.bounces = 1;
	return scene.shoot({.at = {0, 0.2, 20}, .toward = {0, 0.2, 0}, .field = 0, .tall = VIEW}, HILLS_WIDE, HILLS_TALL, 14).developed({.exposure = 0.95}, HILLS_WIDE, HILLS_TALL);
}

Picture Sights::clouds() {
	const int SIDE = 512;
	Picture sheet(4 * SIDE, SIDE);
	for (int i = 0; i < 4; ++i) {
		Diorama scene;
		Random random(30 + i);
		struct Ball {
			Vec3 at;
			float radius;
		};
		std::vector<Ball> balls;
		for (int k = 0; k < 26; ++k) {
			// Toward the ends the balls get smaller, from 0.46 down to 0.22 before the random
			// factor, and the next line lowers their greatest height from 0.53 to -0.32, so the
			// heap is domed.
			const double x = random.real(-1, 1), size = (0.46 - 0.24 * std::abs(x)) * random.real(0.55, 1.15);
			balls.push_back({{x * 1.45, -0.42 + (0.95 - 0.85 * std::abs(x)) * random.real(0.05, 1.0), random.real(-0.25, 0.45)}, float(size)});
		}
		auto cloud = Form::cast({-2.1, -0.6, -1.1}, {2.1, 1.3, 1.1}, [balls](const Vec3& p) {
			// Starts farther away than anything in the box, so the first ball replaces it.
			float far = 9;
			for (const Ball& ball : balls) far = Distance::join(far, Distance::ball(p - ball.at, ball.radius), 0.07f);
			// The second term cuts the cloud off near y = -0.42, with a little noise, which gives
			// it a flat underside.
			return std::max(far + 0.07f * Noise::clouds(p * 4.5f, 4), -p.y - 0.42f + 0.08f * Noise::soft(p * 3.0f));
		}, 0.03f, 0.7f);
		Stuff cotton = Stuff::paint({0.98, 0.96, 0.95}, 1);
		cotton.shine = 0, cotton.glow = 0.1f;
		scene.put(cloud, cotton);
		scene.lamp_panel({-6, 5, 3}, {0, 0, 0}, 3, 3, {1, 0.84, 0.6}, 34);
		scene.sky = [](const Vec3& way) { return glm::mix(Vec3(0.5f, 0.38f, 0.42f), Vec3(0.42f, 0.55f, 0.72f), glm::clamp(way.y * 0.6f + 0.5f, 0.0f, 1.0f)); };
		// Each cloud is shot as a square and laid beside the one before it, so cloud i begins at
		// pixel column 512 * i.
		sheet.lay(scene.shoot({.at = {0, 0.2, 12}, .toward = {0, 0.2, 0}, .field = 0, .tall = 4.1}, SIDE, SIDE, 24).developed({.saturation = 1}, SIDE, SIDE), i * SIDE, 0);
	}
	return sheet;
}

Picture Sights::beacon() {
	Diorama scene;
	const Stuff steel = Stuff::metal_of({0.7, 0.73, 0.78}, 0.3);
	for (int i = 0; i < 3; ++i) {
		// Three legs, 120 degrees apart.
		const double turn = i * TAU / 3 + 0.5;
		scene.put(Form::tube({{0, -0.7, 0}, {0.55 * std::cos(turn), -1.5, 0.55 * std::sin(turn)}}, 0.07f), steel);
	}
	scene.put(Form::can(0.2f, 0.95f, 0.04f), Stuff::paint({0.97, 0.94, 0.86}, 0.25), Transform::at({0, -0.1, 0}), [](Stuff& stuff, const Vec3& p) {
		// Once around adds exactly 1, so the stripe winds up the can without a seam and climbs 1 /
		// 2.1, about 0.48, per turn.
		if (floor_mod(p.y * 2.1 + std::atan2(p.z, p.x) / TAU, 1.0) < 0.5) stuff.color = {0.9, 0.16, 0.1};
	});
	scene.put(Form::can(0.32f, 0.1f, 0.04f), steel, Transform::at({0, 0.9, 0}));
	auto dome = Form::make({-0.3, 0, -0.3}, {0.3, 0.5, 0.3}, [](const Vec3& p) { return std::max(Distance::egg(p, {0.27f, 0.42f, 0.27f}), -p.y); });
	Stuff glass = Stuff::paint({1, 0.12, 0.06}, 0.05);
	glass.shine = 1, glass.glow = 2.2f;
	scene.put(dome, glass, Transform::at({0, 0.98, 0}));
	// A hoop over the dome: its top at 1.55 clears the glass, which ends at 1.4.
	scene.put(Form::tube({{-0.34, 0.95, 0}, {-0.3, 1.55, 0}, {0.3, 1.55, 0}, {0.34, 0.95, 0}}, 0.035f), steel);
	scene.lamp_ball({0, 1.6, 0.6}, 0.1, {1, 0.25, 0.15}, 12, Diorama::SOFT);
	scene.lamp_panel({-3, 3.5, 4}, {0, 0, 0}, 2.2, 2.6, {1, 0.93, 0.82}, 10);
	scene.sky = [](const Vec3& way) { return Vec3(0.45f, 0.42f, 0.42f) * (way.y + 1.1f); };
	// Shows y from -1.59 to 1.71, which holds both the feet at -1.5 and the hoop.
	return scene.shoot({.at = {0, 0.06, 12}, .toward = {0, 0.06, 0}, .field = 0, .tall = 3.3}, 144, 288, 48).developed({.exposure = 1.1}, 144, 288);
}
