#include "stare.h"

// It has pushed all night, and yawns.
Picture Pieces::drowsy() {
	Diorama scene;
	stare(scene, 0, 0.22);
	scene.put(Form::make({-0.5, -0.5, -0.2}, {0.5, 0.5, 0.2}, [](const Vec3& p) { return Distance::egg(p, {0.3f, 0.24f, 0.12f}); }), Stuff::paint({0.4, 0.05, 0.1}, 0.4), Transform::at({0, -0.78, 0.5}));
	return photo(scene, {.width = 400, .height = 320, .tall = 2.4, .above = 6});
}
