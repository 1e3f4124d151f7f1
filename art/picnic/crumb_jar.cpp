/*
 * Fills a glass jar by scattering crumbs in a cylinder with a dome on top, then puts the pane,
 * rims and ribbon around them. The crumbs are placed by chance from a fixed seed and may overlap.
 */
#include "picnic.h"

#include "engine/base/random.h"

// Crumbs, saved up behind glass.
Picture Lawn::crumb_jar() {
	Diorama scene;
	constexpr double RADIUS = 1, TALL = 1.9, HEAP = 0.45;
	const FormRef crumb = Form::box(Vec3(1), 0.55f);
	Random random(12);
	for (int i = 0; i < 700; ++i) {
		// `heap` is 0 inside the jar and climbs to 1 at the top of the dome, where the root below
		// draws the radius in to nothing.
		const double up = random.real(0.1, TALL + HEAP), heap = std::max(0.0, up - TALL) / HEAP;
		// The power 0.3 crowds crumbs toward the glass, where they are seen: half of them lie
		// beyond 0.81 of the radius.
		const double most = (RADIUS - 0.16) * std::sqrt(1 - heap), far = most * std::pow(random.real(), 0.3), angle = random.real(0, TAU), size = random.real(0.08, 0.15);
		scene.put(crumb, Stuff::paint(i % 5 ? Color(0.95, 0.7, 0.36) : Color(1, 0.62, 0.74), 0.85),
			{turned(Vec3(random.real(0, 3), random.real(0, 3), 0)) * float(size), {far * std::cos(angle), up, far * std::sin(angle)}});
	}
	scene.put(Form::can(RADIUS, TALL / 2, 0.15f), Stuff::pane({0.95, 1, 1}, 0.98), Transform::at({0, TALL / 2, 0}));
	const auto hoop = [&](double y, float thick, const Stuff& stuff) {
		const Vec3 half(RADIUS + thick, thick, RADIUS + thick);
		scene.put(Form::make(-half, half, [=](const Vec3& p) { return Distance::ring(p, RADIUS, thick); }), stuff, Transform::at({0, y, 0}));
	};
	const Stuff glass = Stuff::paint({0.74, 0.92, 0.96}, 0.08), ribbon = Stuff::paint({0.86, 0.1, 0.18}, 0.4);
	hoop(0.08, 0.08f, glass);
	hoop(TALL, 0.1f, glass);
	hoop(TALL - 0.32, 0.07f, ribbon);
	for (const double side : {-1.0, 1.0})
		scene.put(Form::tube({{0, TALL - 0.32, 1.08}, {0.38 * side, TALL - 0.1, 1.12}, {0.42 * side, TALL - 0.42, 1.14}}, 0.07f, true), ribbon);
	return shot(scene, 0.8, {0, 1.05, 0}, 3.1);
}
