#include "surprises.h"

// It comes from above: a cuff, a fist, and one finger that knows what it wants.
Picture Pieces::finger() {
	Diorama scene;
	const Stuff skin{.color = {0.98, 0.68, 0.5}, .rough = 0.55f, .fuzz = 0.25f, .shine = 0.3f};
	auto hand = Form::make({-1.2, -1.5, -0.9}, {1.2, 1.2, 0.9}, [](const Vec3& p) {
		using namespace Distance;
		float d = box(p - Vec3(0.1f, 0.5f, -0.05f), {0.62f, 0.5f, 0.3f}, 0.26f);
		// The finger: three bones, a little thicker at each joint.
		float pointing = rod(p, {-0.3f, 0.2f, 0.1f}, {-0.36f, -0.45f, 0.16f}, 0.27f, 0.235f);
		pointing = join(pointing, rod(p, {-0.36f, -0.45f, 0.16f}, {-0.32f, -1.16f, 0.12f}, 0.245f, 0.2f), 0.06f);
		d = join(d, pointing, 0.08f);
		// The others are curled up.
		for (int i = 0; i < 3; ++i) {
			const float x = 0.1f + 0.3f * float(i), y = 0.02f + 0.06f * float(i);
			d = join(d, rod(p, {x, y + 0.2f, 0.28f}, {x, y - 0.08f, 0.2f}, 0.19f, 0.17f), 0.025f);
		}
		return join(d, rod(p, {-0.55f, 0.62f, 0.15f}, {-0.02f, 0.18f, 0.5f}, 0.2f, 0.16f), 0.05f);
	}, 0.8f);
	scene.put(hand, skin, {}, [](Stuff& stuff, const Vec3& p) {
		// Lines over the joints, and warmth at the tip.
		for (double y : {-0.4, -0.46, -0.84})
			if (std::abs(p.y - y) < 0.011 && p.x < -0.16f && p.x > -0.52f) stuff.color = {0.78, 0.42, 0.3};
		stuff.color = lerp(stuff.color, Color(1, 0.48, 0.36), 0.5 * smoothstep(-0.9, -1.3, p.y));
	});
	scene.put(Form::make({-0.2, -0.25, -0.1}, {0.2, 0.25, 0.1}, [](const Vec3& p) { return Distance::egg(p, {0.135f, 0.19f, 0.05f}); }),
		Stuff::paint({1, 0.86, 0.82}, 0.1), {turned(Vec3(0.2, 0, 0)), {-0.325, -1.14, 0.3}});
	// A white cuff with a gold link, a dark sleeve.
	scene.put(Form::can(0.62, 0.2, 0.07), Stuff::paint({0.97, 0.97, 1}, 0.7), Transform::at({0.08, 1.12, -0.05}));
	scene.put(Form::ball(0.1f), Stuff::metal_of({1, 0.78, 0.3}, 0.12), Transform::at({0.3, 1.12, 0.52}));
	scene.put(Form::can(0.7, 0.3, 0.06), Stuff::felt({0.12, 0.15, 0.36}), Transform::at({0.08, 1.55, -0.05}));
	// The sleeve runs into the one that goes on above the picture.
	constexpr int FADES = 45;
	Picture picture = photo(scene, {.width = 440, .height = 480, .tall = 3.2, .above = 6});
	for (int y = 0; y < FADES; ++y)
		for (int x = 0; x < picture.width; ++x) picture.at(x, y)[3] = static_cast<uint8_t>(picture.at(x, y)[3] * smoothstep(0, FADES, y));
	return picture;
}
