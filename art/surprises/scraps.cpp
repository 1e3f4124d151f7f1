#include "engine/base/random.h"
#include "surprises.h"

// The balloon, a moment later: shreds of its skin, and on one of them half a smile.
Picture Pieces::scraps() {
	Diorama scene;
	const Stuff rubber{.color = {1, 0.16, 0.26}, .rough = 0.12f, .shine = 1};
	Random random(5);
	for (int i = 0; i < 9; ++i) {
		const double turn = i * TAU / 8, far = i == 8 ? 0 : random.real(0.85, 1.3), size = i == 8 ? 0.62 : random.real(0.2, 0.4);
		const double twist = random.real(0, TAU);
		auto shred = Form::make({-0.7, -0.7, 0.6}, {0.7, 0.7, 1.1}, [=](const Vec3& p) {
			const float angle = std::atan2(p.y, p.x), ragged = float(size) * (0.8f + 0.2f * std::sin(angle * 5 + float(i)));
			return std::max(std::abs(glm::length(p) - 1.0f) - 0.03f, (glm::length(Vec2(p.x, p.y * 1.3f)) - ragged) * 0.6f);
		}, 0.7f);
		const Transform place{turned(i == 8 ? Vec3(0.1, 0.1, 0.2) : Vec3(0.5 * std::sin(turn * 3), 0.5, twist)), {far * std::cos(turn) * 1.25, far * std::sin(turn) * 0.8, -0.9}};
		if (i == 8) scene.put(shred, rubber, place, [](Stuff& stuff, const Vec3& at) { smile(stuff, at - Vec3(0, 0.25f, 0)); });
		else scene.put(shred, rubber, place);
	}
	scene.put(Form::tube({{0.3, -0.7, 0}, {0.5, -1.0, 0}, {0.3, -1.2, 0}, {0.6, -1.35, 0}}, 0.03f), Stuff::paint(WHITE, 0.6));
	return photo(scene, {.width = 380, .height = 320, .tall = 2.9, .above = 0});
}
