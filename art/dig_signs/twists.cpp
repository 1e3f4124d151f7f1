/*
 * Paints five round badges that share a build. Each function picks a tint, lets badge lay the rim
 * and enamel, sets its own relief on top through on_it, and ends with finished, which gives them
 * all the same view and size. GROUND ties these together: badge puts the enamel's surface at that
 * height, and on_it measures from it.
 */
#include "art/paint/noise.h"
#include "art/paint/portrait.h"
#include "signs.h"

// Badges: a rim in the twist's colour around dark enamel, and what the claim is like in relief on it.

static constexpr float GROUND = 0.1f;  // the enamel's skin

static void badge(Diorama& scene, const Color& tint) {
	// Cans stand along y, so this turns their flat side to the viewer.
	const Basis face = turned(Vec3(PI / 2, 0, 0));
	scene.put(Form::make({-1.25, -0.2, -1.25}, {1.25, 0.2, 1.25}, [](const Vec3& p) {
		// The cut starts at 0.2 - 0.12 = 0.08 and leaves a shallow tray whose rim rises to 0.16,
		// which is 0.06 above the enamel.
		return Distance::cut(Distance::can(p, 1.22f, 0.16f, 0.07f), Distance::can(p - Vec3(0, 0.2f, 0), 1.04f, 0.12f), 0.05f);
	}), Stuff::metal_of(tint.lightened(0.15), 0.2), {face, {0, 0, 0}});
	// At radius 1.05 the disc reaches slightly into the rim, whose opening is 1.04, so no gap
	// shows between them. Its centre lies its own half thickness below GROUND.
	scene.put(Form::can(1.05f, 0.04f), {.color = {0.05, 0.07, 0.2}, .rough = 0.16f, .shine = 1},
		{face, {0, 0, GROUND - 0.04}}, [tint](Stuff& stuff, const Vec3& at) {
		stuff.color = lerp(stuff.color, tint.darkened(0.5), 0.5 * smoothstep(1.1, 0.1, std::hypot(at.x, at.z)));
	});
}

static Picture finished(Diorama& scene) {
	return portrait(scene, {.width = 256, .height = 256, .view = {.at = {-0.6, 1.0, 9}, .toward = {0, 0, 0}, .field = 0, .tall = 2.6}, .samples = 112});
}

static Transform on_it(double x, double y, double up = 0.06) { return Transform::at({x, y, GROUND + up}); }

Picture Signs::drowned() {
	const Color tint(0.36, 0.78, 1.0);
	Diorama scene;
	badge(scene, tint);
	scene.put(Form::make({-0.42, -0.4, -0.22}, {0.42, 0.85, 0.22}, [](const Vec3& p) {
		// Stretching z makes the drop flatter, 0.35 / 1.9 = 0.18 deep, but also makes distances up
		// to 1.9 times too large. The factor 0.5 below, just under 1 / 1.9, brings them back to no
		// more than the true ones.
		const Vec3 q(p.x, p.y, p.z * 1.9f);
		return Distance::join(Distance::ball(q, 0.35f), Distance::rod(q, {0, 0.1f, 0}, {0, 0.78f, 0}, 0.28f, 0.01f), 0.06f) * 0.5f;
	}, 0.8f), {.color = tint.darkened(0.1), .rough = 0.05f, .shine = 1}, on_it(0, 0.08, 0.05));
	for (const double y : {-0.46, -0.72}) {
		std::vector<Vec3> wave;
		// Eight steps make one full wave, so 32 make four.
		for (int i = 0; i <= 32; ++i) wave.push_back({-0.62 + 1.24 * i / 32, 0.09 * std::sin(i * PI / 4), 0});
		scene.put(Form::tube(wave, 0.055f), {.color = tint, .rough = 0.1f, .shine = 1}, on_it(0, y));
	}
	return finished(scene);
}

static FormRef tongue(float wide, float tall, float bend) {
	return Form::make({-wide * 1.5, -wide * 1.2, -0.2}, {wide * 1.5, tall + 0.05, 0.2}, [=](const Vec3& p) {
		const float up = std::clamp(p.y / tall, 0.0f, 1.0f);
		// The bend grows with the square of the height: with 0.12, halfway up is shifted by 0.03
		// and the tip by the full 0.12, while the foot stays put.
		const Vec3 q(p.x - bend * up * up, p.y, p.z * 1.6f);
		return Distance::join(Distance::ball(q, wide), Distance::rod(q, {0, 0, 0}, {0, tall, 0}, wide * 0.95f, 0.01f), 0.05f) * 0.45f;
	}, 0.7f);
}

Picture Signs::furnace() {
	const Color tint(1.0, 0.42, 0.1);
	Diorama scene;
	badge(scene, {1.0, 0.5, 0.18});
	const Stuff fire{.color = tint, .rough = 0.3f, .glow = 0.6f};
	scene.put(tongue(0.4f, 1.05f, 0.12f), fire, on_it(0.03, -0.32, 0.02));
	scene.put(tongue(0.24f, 0.66f, -0.16f), fire, on_it(-0.26, -0.38, 0.03));
	scene.put(tongue(0.2f, 0.5f, 0.14f), fire, on_it(0.3, -0.42, 0.03));
	// The small bright core sits 0.2 above the enamel, the others 0.02 or 0.03, so that it shows
	// in front of them.
	scene.put(tongue(0.21f, 0.5f, 0.03f), {.color = {1, 0.86, 0.4}, .rough = 0.3f, .glow = 1.4f}, on_it(0.03, -0.46, 0.2));
	return finished(scene);
}

// Two walls of rock, and hardly any room between them.
Picture Signs::narrow() {
	const Color tint(0.95, 0.8, 0.4);
	Diorama scene;
	badge(scene, tint);
	for (const double side : {-1.0, 1.0})
		scene.put(Form::make({-0.4, -0.75, -0.2}, {0.4, 0.75, 0.25}, [side](const Vec3& p) {
			// The shift by side picks other noise for each wall, or both would be the same rock.
			// Below, cell borders are sunk into grooves and each cell is pushed out by its own
			// amount.
			const Noise::Cell rock = Noise::cells(p * 3.2f + Vec3(side * 7, 0, 0));
			return Distance::box(p, {0.2f, 0.64f, 0.12f}, 0.05f) + 0.1f * std::max(0.0f, 0.22f - rock.edge) - 0.05f * rock.dice;
		}, 0.6f), Stuff::paint(tint.darkened(0.15), 0.45), on_it(0.52 * side, 0, 0.08));
	for (const double x : {-0.14, 0.14})
		scene.put(Form::tube({{0, -0.36, 0}, {0, 0.36, 0}}, 0.022f), {.color = tint.darkened(0.4), .glow = 0.35f}, on_it(x, 0, 0.02));
	return finished(scene);
}

Picture Signs::old_works() {
	const Color tint(0.78, 0.52, 0.3);
	Diorama scene;
	badge(scene, tint);
	const Stuff wood = Stuff::paint({0.66, 0.4, 0.2}, 0.5), bolt = Stuff::metal_of({0.7, 0.7, 0.72}, 0.25);
	// lies tells which way the grain runs: the noise changes fast across the beam and slowly along
	// it, so a lying beam needs the 16 on y and a standing one on x.
	const auto beam = [&](const Vec3& half, const Transform& place, bool lies) {
		scene.put(Form::box(half, 0.03f), wood, place, [lies](Stuff& stuff, const Vec3& at) {
			stuff.color = stuff.color * (1 + 0.6 * Noise::clouds(lies ? at * Vec3(2, 16, 3) : at * Vec3(16, 2, 3), 3));
		});
	};
	for (const double side : {-1.0, 1.0}) {
		beam({0.12f, 0.56f, 0.1f}, on_it(0.5 * side, -0.22, 0.08), false);
		// on_it gives an unturned place, so only its origin is taken and paired with the brace's
		// own turn, mirrored by side.
		beam({0.3f, 0.07f, 0.06f}, {turned(Vec3(0, 0, -0.85 * side)), on_it(0.27 * side, 0.14, 0.08).origin}, true);
		scene.put(Form::ball(0.06f), bolt, on_it(0.5 * side, 0.46, 0.27));
	}
	beam({0.8f, 0.14f, 0.13f}, on_it(0, 0.46, 0.1), true);
	return finished(scene);
}

Picture Signs::quiet() {
	const Color tint(0.68, 0.62, 1.0);
	Diorama scene;
	badge(scene, tint);
	const Stuff light{.color = tint.lightened(0.25), .rough = 0.3f, .glow = 0.7f};
	scene.put(Form::make({-0.7, -0.7, -0.16}, {0.7, 0.7, 0.16}, [](const Vec3& p) {
		// Swapping y and z lays the can's axis towards the viewer. The smaller disc is moved right
		// and up by about 0.3, and as 0.56 + 0.3 exceeds 0.66 it breaks through the edge and
		// leaves a crescent.
		const Vec3 flat(p.x, p.z, p.y);
		return Distance::cut(Distance::can(flat, 0.66f, 0.1f, 0.06f), Distance::can(flat - Vec3(0.27f, 0, 0.12f), 0.56f, 0.4f), 0.05f);
	}), light, on_it(-0.1, 0, 0.06));
	// The third number is the star's radius, not a depth.
	for (const Vec3& star : {Vec3(0.55, 0.5, 0.1), Vec3(0.7, -0.24, 0.075)})
		scene.put(Form::ball(star.z), light, on_it(star.x, star.y, 0.04));
	return finished(scene);
}
