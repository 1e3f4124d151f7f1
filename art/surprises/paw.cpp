#include "art/paint/felt.h"
#include "surprises.h"

// An orange cat, as far as one gets to see of it. It comes from the left.
Picture Pieces::paw() {
	const Color FUR(1, 0.56, 0.14), STRIPE(0.82, 0.3, 0.04), SOCK(1, 0.97, 0.92);
	Felt cat;
	cat.limb({-2.2, 0.75, -0.3}, {0.7, 0.08, 0}, 0.5, 0.4, FUR).egg({1.0, -0.05, 0.02}, {0.56, 0.4, 0.5}, SOCK);
	for (double z : {-0.34, 0.0, 0.34}) cat.egg({1.42 - 0.35 * std::abs(z), -0.16, z}, {0.3, 0.25, 0.19}, SOCK, {0, 0, 0}, 0.03);
	for (double x : {-1.7, -1.15, -0.6, -0.05}) cat.patch({x, 0.62 - 0.2 * x - 0.2, 0.05}, {0.11, 0.5, 0.6}, STRIPE, {0, 0, -0.25});
	Diorama scene;
	cat.put(scene, {});
	for (double z : {-0.34, 0.0, 0.34})  // out, but only a little
		scene.put(Form::make({-0.1, -0.1, -0.1}, {0.25, 0.1, 0.1}, [](const Vec3& p) { return Distance::rod(p, {0, 0, 0}, {0.14f, -0.05f, 0}, 0.045f, 0.012f); }),
			Stuff::paint({0.4, 0.3, 0.28}, 0.15), Transform::at({1.68 - 0.35 * std::abs(z), -0.22, z}));
	// Nobody sees where the cat begins.
	Picture picture = photo(scene, {.width = 480, .height = 270, .tall = 2.1, .above = 38});
	for (int y = 0; y < picture.height; ++y)
		for (int x = 0; x < 80; ++x) picture.at(x, y)[3] = static_cast<uint8_t>(picture.at(x, y)[3] * smoothstep(0, 80, x));
	return picture;
}
