#include "engine/base/random.h"
#include "surprises.h"

// It leans to the right, as if pulled along by somebody taller.
Picture Pieces::mop() {
	Diorama scene;
	scene.put(Form::tube({{0, -0.1, 0}, {0.75, 2.3, -0.2}}, 0.085f), Stuff::paint({0.86, 0.52, 0.2}, 0.35));
	scene.put(Form::box({0.42f, 0.15f, 0.2f}, 0.07f), Stuff::paint({0.92, 0.1, 0.16}, 0.2), {turned(Vec3(0, 0, -0.25)), {0, -0.12, 0}});
	Random random(3);
	for (int i = 0; i < 44; ++i) {
		const double x = (i % 22 - 10.5) / 10.5, front = i < 22 ? 0.14 : -0.1, far = random.real(0.85, 1.2);
		const double grey = random.real(0.72, 0.98);
		scene.put(Form::tube({{0.34 * x, -0.2 + 0.08 * x, front}, {0.7 * x - 0.1, -0.75, front * 2.4}, {1.1 * x * far - 0.25, -1.22 - 0.1 * far, front * 3 + random.real(-0.1, 0.1)}}, 0.075f),
			Stuff::paint({grey, grey, grey * 0.93}, 0.9));
	}
	return photo(scene, {.width = 400, .height = 560, .tall = 4.0, .above = 10});
}
