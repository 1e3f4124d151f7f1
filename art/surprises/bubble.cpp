/*
 * Photographs a pink ball with a gathered knot below it, then thins the whole picture.
 */
#include "surprises.h"

// Chewing gum, blown tight: thin enough to let the coins behind it shine through.
Picture Pieces::bubble() {
	Diorama scene;
	scene.put(Form::ball(1), Stuff{.color = {1, 0.42, 0.7}, .rough = 0.05f, .shine = 1, .glow = 0.1f});
	scene.put(Form::make({-0.5, -0.3, -0.5}, {0.5, 0.3, 0.5}, [](const Vec3& p) {
		const float folds = 0.05f * std::sin(9 * std::atan2(p.z, p.x));
		return Distance::egg(p, {0.36f + folds, 0.2f, 0.36f + folds});
	}, 0.6f), Stuff{.color = {1, 0.34, 0.62}, .rough = 0.2f, .shine = 1}, Transform::at({0, -0.96, 0.15}));
	Picture picture = photo(scene, {.width = 300, .height = 330, .tall = 2.45, .above = 14});
	// Scales the fourth channel, the alpha, once the photo is taken: 255 becomes 224, so that what
	// lies behind shows through.
	for (int y = 0; y < picture.height; ++y)
		for (int x = 0; x < picture.width; ++x) picture.at(x, y)[3] = static_cast<uint8_t>(picture.at(x, y)[3] * 0.88);
	return picture;
}
