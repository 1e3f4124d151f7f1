#include "engine/base/random.h"
#include "surprises.h"

// It leans to the right, as if pulled along by somebody taller.
Picture Pieces::mop() {
	Diorama scene;
	scene.put(Form::tube({{0, -0.1, 0}, {0.7, 2.3, -0.2}}, 0.085f), Stuff::paint({0.86, 0.52, 0.2}, 0.35));
	scene.put(Form::box({0.42f, 0.15f, 0.2f}, 0.07f), Stuff::paint({0.92, 0.1, 0.16}, 0.2), {turned(Vec3(0, 0, -0.25)), {0, -0.12, 0}});
	Random random(3);
	for (int i = 0; i < 40; ++i) {
		// Each hangs down in a bow, trails on the floor and curls up at the end.
		const double x = (i % 20 - 9.5) / 9.5, front = i < 20 ? 0.16 : -0.08, far = random.real(0.9, 1.25), curl = random.real(-0.5, 0.2);
		std::vector<Vec3> yarn;
		for (int step = 0; step <= 9; ++step) {
			const double way = step / 9.0, down = std::min(1.0, way * 1.5), trail = std::max(0.0, way - 0.6) * 2.5;
			yarn.emplace_back(x * (0.34 + 0.7 * far * std::sqrt(down)) + curl * trail, -0.2 + 0.08 * x * (1 - down) - 1.08 * down + 0.12 * trail * trail,
				front * (1 + 2 * down) + 0.4 * trail);
		}
		const double light = random.real(0.55, 1);
		scene.put(Form::tube(yarn, 0.062f), Stuff::paint(Color(0.86, 0.95, 1) * light, 0.9));
	}
	return photo(scene, {.width = 420, .height = 540, .tall = 3.7, .above = 10});
}
