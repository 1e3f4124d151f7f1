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
		const double grey = random.real(0.72, 1), end = 1.1 * x * far - 0.3;
		// Each hangs down, trails on the floor and curls up at the end.
		scene.put(Form::tube({{0.34 * x, -0.2 + 0.08 * x, front}, {0.75 * x, -0.55, front * 2.6}, {0.8 * x - 0.1, -1.05, front * 3}, {end, -1.25, front * 4 + 0.2}, {end - 0.25, -1.2 + 0.15 * std::sin(i * 2.0), front * 4 + 0.45}},
			0.085f), Stuff::paint(Color(0.86, 0.95, 1) * grey, 0.9));
	}
	return photo(scene, {.width = 400, .height = 560, .tall = 4.0, .above = 10});
}
