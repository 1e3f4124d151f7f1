#include "balloon.h"

#include "engine/base/random.h"

// The balloon, a moment later: shreds of its skin, and on the largest half a smile.
Picture Pieces::scraps() {
	Diorama scene;
	const Stuff rubber{.color = {1, 0.16, 0.26}, .rough = 0.12f, .shine = 1};
	Random random(5);
	for (int i = 0; i < 11; ++i) {
		const bool largest = i == 0;
		const float size = largest ? 0.72f : float(random.real(0.2, 0.36));
		const double turn = i * TAU / 10, far = largest ? 0 : random.real(0.95, 1.2);
		// Cut out of the balloon's front, which is 1 from the middle.
		auto shred = Form::make({-0.8, -0.8, 0.3}, {0.8, 0.8, 1.1}, [=](const Vec3& p) {
			const float angle = std::atan2(p.y, p.x), ragged = size * (0.8f + 0.14f * std::sin(angle * 3 + float(i) * 2) + 0.1f * std::sin(angle * 7 + float(i)));
			return std::max(std::abs(glm::length(p) - 1.0f) - 0.03f, (glm::length(Vec2(p.x, p.y * 1.2f)) - ragged) * 0.6f);
		}, 0.7f);
		const Vec3 lean(largest ? 0 : random.real(-0.7, 0.7), largest ? 0 : random.real(-0.7, 0.7), largest ? 0.25 : random.real(0, TAU));
		const Transform place = Transform::at({far * std::cos(turn) * 1.25, far * std::sin(turn) * 0.95, 0}) * Transform{turned(lean), {0, 0, 0}} * Transform::at({0, 0, -1});
		scene.put(shred, rubber, place, [largest](Stuff& stuff, const Vec3& at) {
			if (largest) smile(stuff, at - Vec3(0.12f, 0.16f, 0));
		});
	}
	return photo(scene, {.width = 400, .height = 320, .tall = 2.75, .above = 0});
}
