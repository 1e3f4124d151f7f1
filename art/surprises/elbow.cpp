/*
 * Models a sleeve and a hand as two solids, since cloth and skin need different materials, and
 * renders them together. The rendered picture is then changed in place: its upper rows are faded
 * out, which has to come after photo() because it works on finished pixels.
 */
#include "surprises.h"

// A heavy arm in a checked shirt, put down for good: the elbow to the left, the hand hanging over.
Picture Pieces::elbow() {
	Diorama scene;
	const auto checks = [](Stuff& stuff, const Vec3& p) {
		// floor_mod keeps the pattern regular across zero, where p turns negative. A stripe
		// repeats every 1 / 1.9, about 0.53, and is dark for 42 percent of that.
		const double across = floor_mod((p.x + 0.25 * p.y) * 1.9, 1.0), up = floor_mod((p.y - 0.15 * p.x) * 1.9, 1.0);
		// Counts the dark stripes that meet here: 0 is light, 1 medium, 2 the darkest, as in woven
		// checks.
		const int dark = (across < 0.42) + (up < 0.42);
		stuff.color = dark == 2 ? Color(0.03, 0.08, 0.3) : dark == 1 ? Color(0.08, 0.26, 0.72) : Color(0.5, 0.8, 1);
	};
	scene.put(Form::make({-2.1, -1.4, -1.1}, {1.0, 2.0, 1.1}, [](const Vec3& p) {
		using namespace Distance;
		const float upper = rod(p, {-1.15f, -0.6f, 0}, {-1.35f, 1.6f, -0.35f}, 0.52f, 0.66f), lower = rod(p, {-1.1f, -0.62f, 0.05f}, {0.55f, -0.5f, 0.3f}, 0.5f, 0.36f);
		return join(upper, lower, 0.12f) + 0.02f * std::sin(p.x * 6 + p.y * 9);
	}, 0.75f), Stuff::felt(WHITE), {}, checks);
	scene.put(Form::make({0.3, -1.4, -0.5}, {2.2, 0.4, 1.2}, [](const Vec3& p) {
		using namespace Distance;
		float hand = join(rod(p, {0.5f, -0.5f, 0.3f}, {0.95f, -0.45f, 0.33f}, 0.27f, 0.3f), egg(p - Vec3(1.1f, -0.5f, 0.35f), {0.4f, 0.32f, 0.36f}), 0.1f);
		for (int i = 0; i < 4; ++i) {
			const float z = 0.05f + 0.2f * float(i), reach = i == 0 || i == 3 ? 1.58f : 1.68f;
			// Two bones share the point at reach, so the finger lies flat and then bends down over
			// the edge.
			const float bone = join(rod(p, {1.25f, -0.42f, z}, {reach, -0.5f, z}, 0.14f, 0.135f), rod(p, {reach, -0.5f, z}, {reach + 0.06f, -0.98f, z}, 0.135f, 0.115f), 0.04f);
			hand = join(hand, bone, 0.04f);
		}
		return join(hand, rod(p, {0.95f, -0.4f, 0.6f}, {1.4f, -0.66f, 0.86f}, 0.16f, 0.13f), 0.06f);
	}, 0.8f), Stuff{.color = {0.98, 0.66, 0.5}, .rough = 0.55f, .fuzz = 0.25f, .shine = 0.3f});
	// Nobody sees where the arm ends.
	Picture picture = photo(scene, {.width = 560, .height = 460, .tall = 3.3, .above = 14});
	// Scales the alpha that is there, so the empty background stays empty. Row 10 and those above
	// vanish, row 90 keeps half.
	for (int y = 0; y < 170; ++y)
		for (int x = 0; x < picture.width; ++x) picture.at(x, y)[3] = static_cast<uint8_t>(picture.at(x, y)[3] * smoothstep(10, 170, y));
	return picture;
}
