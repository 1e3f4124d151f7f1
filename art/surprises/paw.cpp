#include "art/paint/felt.h"
#include "surprises.h"

// An orange cat, as far as one gets to see of it. It comes from the left.
Picture Pieces::paw() {
	const Color FUR(1, 0.56, 0.14), STRIPE(0.82, 0.3, 0.04), SOCK(1, 0.97, 0.92);
	constexpr double TOES[] = {-0.46, 0.0, 0.46};
	Felt cat;
	cat.limb({-2.2, 0.75, -0.3}, {0.7, 0.08, 0}, 0.5, 0.4, FUR).egg({0.95, -0.05, 0.02}, {0.5, 0.36, 0.46}, SOCK);
	for (double z : TOES) cat.egg({1.42 - 0.3 * std::abs(z), -0.12, z}, {0.36, 0.27, 0.2}, SOCK, {0, 0, 0}, 0.02);
	for (double z : {-0.23, 0.23}) cat.patch({1.42, 0, z}, {0.3, 0.5, 0.035}, {0.5, 0.34, 0.3});
	for (double x : {-1.7, -1.15, -0.6, -0.05}) cat.patch({x, 0.62 - 0.2 * x - 0.2, 0.05}, {0.11, 0.5, 0.6}, STRIPE, {0, 0, -0.25});
	Diorama scene;
	cat.put(scene, {});
	for (double z : TOES)  // out, but only a little
		scene.put(Form::make({-0.1, -0.1, -0.1}, {0.25, 0.1, 0.1}, [](const Vec3& p) { return Distance::rod(p, {0, 0, 0}, {0.14f, -0.05f, 0}, 0.06f, 0.015f); }),
			Stuff::paint({0.4, 0.3, 0.28}, 0.15), Transform::at({1.7 - 0.3 * std::abs(z), -0.14, z}));
	// Nobody sees where the cat begins.
	Picture picture = photo(scene, {.width = 480, .height = 270, .tall = 2.1, .above = 38});
	for (int y = 0; y < picture.height; ++y)
		for (int x = 0; x < 80; ++x) picture.at(x, y)[3] = static_cast<uint8_t>(picture.at(x, y)[3] * smoothstep(0, 80, x));
	return picture;
}
