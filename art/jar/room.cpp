#include "art/paint/diorama.h"
#include "art/paint/noise.h"
#include "art/paint/portrait.h"
#include "jar.h"

namespace {

constexpr int WIDTH = 1200, HEIGHT = 2480;
// Rows of the picture: the shelf's top runs between the last two, and the app puts the jar there.
constexpr double HORIZON = 900, SHELF = 2120, FRONT = 2205;
// The lens looks straight ahead from over the shelf; the jar stands 15 away, where a pixel is a 200th.
constexpr double LENS = 3000, JAR = 15, EYE = (SHELF - HORIZON) * JAR / LENS, EDGE = EYE * LENS / (FRONT - HORIZON), WALL = 23;

// Boards with grain along x.
void oak(Stuff& stuff, const Vec3& at) {
	const float ring = Noise::clouds(Vec3(at.x * 0.22f, at.y * 2.4f, at.z * 2.4f) + 4.0f, 2);
	const float grain = Noise::soft(Vec3(at.x * 1.2f, at.y * 36, at.z * 36));
	const float tone = 1 + 0.1f * std::sin(ring * 34) + 0.14f * grain;
	stuff.color = (stuff.color * tone).with_alpha(1);
	stuff.rough = 0.34f + 0.1f * grain;
}

// A painted wall with sunk panels.
FormRef wall() {
	return Form::make({-8, -6, -0.3}, {8, 15, 0.2}, [](const Vec3& p) {
		const float wide = 2.3f, x = p.x - wide * std::floor(p.x / wide + 0.5f);
		const float panel = Distance::box(Vec3(x, p.y - 5.2f, p.z - 0.2f), {0.86f, 6, 0.12f}, 0.05f);
		return Distance::cut(Distance::box(p, {8, 15, 0.2f}), panel);
	});
}

void bulbs(Diorama& scene, double from, double sag, double shift) {
	for (int i = 0; i < 9; ++i) {
		const double x = -4.6 + 1.15 * i + shift;
		scene.lamp_ball({x, from - sag + sag * x * x / 20, -WALL + 0.8}, 0.1, {1, 0.72, 0.36}, 30, Diorama::SEEN);
	}
}

}  // namespace

// A shelf in the back room of the arcade, at night. The jar hides its middle, so that holds nothing but light.
Picture Jar::room() {
	Diorama scene;
	const double middle = -(EDGE + JAR) / 2, deep = (JAR - EDGE) / 2;
	scene.put(Form::box({7, 0.32, deep}, 0.02), Stuff::paint({0.62, 0.36, 0.17}, 0.3), Transform::at({0, -0.32, middle}), oak);
	scene.put(wall(), Stuff::paint({0.06, 0.44, 0.48}, 0.55), Transform::at({0, 0, -WALL}));
	bulbs(scene, 12.2, 1.1, 0);
	bulbs(scene, 10.6, 0.7, 0.5);

	scene.lamp_panel({-4, 13, -9}, {0, 2, -16}, 3, 3, {1, 0.86, 0.64}, 20);
	scene.lamp_panel({7, 4, -14}, {0, 2, -WALL}, 2, 6, {1, 0.3, 0.55}, 9);
	scene.lamp_ball({0, 2.6, -WALL + 3}, 1.2, {0.62, 1, 0.86}, 13, Diorama::SOFT);
	scene.sky = [](const Vec3& way) { return Vec3(0.16f, 0.2f, 0.25f) * (way.y + 1.3f); };

	Viewpoint view{.at = {0, EYE, 0}, .toward = {0, EYE, -1}, .field = glm::degrees(2 * std::atan(HEIGHT / 2 / LENS))};
	view.lens = 0.2;
	view.focus = JAR;
	view.shift = {0, (HEIGHT / 2 - HORIZON) / HEIGHT};
	Film film = scene.shoot(view, Quality::side(WIDTH), Quality::side(HEIGHT), 40);
	film.bloom(0.25, 0.02);
	return film.developed({.exposure = 1.05}, WIDTH, HEIGHT);
}
