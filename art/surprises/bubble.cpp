#include "surprises.h"

// Chewing gum, blown tight: thin enough to let the coins behind it shine through.
Picture Pieces::bubble() {
	Diorama scene;
	scene.put(Form::ball(1), Stuff{.color = {1, 0.42, 0.7}, .rough = 0.05f, .glass = 0.3f, .shine = 1});
	scene.put(Form::make({-0.5, -0.3, -0.5}, {0.5, 0.3, 0.5}, [](const Vec3& p) {
		const float folds = 0.05f * std::sin(9 * std::atan2(p.z, p.x));
		return Distance::egg(p, {0.36f + folds, 0.2f, 0.36f + folds});
	}, 0.6f), Stuff{.color = {1, 0.34, 0.62}, .rough = 0.2f, .shine = 1}, Transform::at({0, -0.98, 0.1}));
	return photo(scene, {.width = 300, .height = 310, .tall = 2.2, .above = 14});
}
