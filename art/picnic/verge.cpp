/*
 * Scatters grass tufts along the edges of the trail and takes their picture. verge() throws 36000
 * random points over the lawn, keeps those whose from_trail() distance lies in a narrow band, and
 * stands one of six prepared tufts on each, turned and tinted at random.
 */
#include "picnic.h"

#include "engine/base/random.h"
#include "src/picnic/rules/picnic_game.h"

namespace {

double from_trail(const Vec2& at) {
	double nearest = 1e9;
	for (size_t i = 1; i < PicnicGame::TRAIL.size(); ++i) {
		// The trail runs through the middles of its cells. Neighbours in the list must differ, or
		// way is zero and the division below fails.
		Vec2 from = Vec2(PicnicGame::TRAIL[i - 1]) + 0.5f, way = Vec2(PicnicGame::TRAIL[i]) + 0.5f - from;
		float along = std::clamp(glm::dot(at - from, way) / glm::dot(way, way), 0.0f, 1.0f);
		nearest = std::min(nearest, double(glm::length(at - from - way * along)));
	}
	return nearest;
}

// A handful of blades that lean apart.
FormRef tuft(uint64_t seed) {
	Random random(seed);
	std::vector<std::pair<Vec3, Vec3>> blades;
	for (int i = 0; i < 6; ++i) {
		double angle = random.real(0, TAU), far = random.real(0.03, 0.09);
		blades.push_back({Vec3(random.real(-0.05, 0.05), 0, random.real(-0.05, 0.05)), Vec3(far * std::cos(angle), random.real(0.1, 0.2), far * std::sin(angle))});
	}
	return Form::make({-0.17, -0.03, -0.17}, {0.17, 0.23, 0.17}, [=](const Vec3& p) {
		float nearest = 1;
		for (const auto& [foot, tip] : blades) nearest = std::min(nearest, Distance::rod(p, foot, foot + tip, 0.022f, 0.006f));
		return nearest;
	}, 1, 10);
}

}  // namespace

// The grass that hangs over the trail's edges.
Picture Lawn::verge() {
	Diorama scene;
	const Vec2 CELLS(PicnicGame::COLS, PicnicGame::ROWS);
	std::vector<FormRef> tufts;
	for (uint64_t i = 0; i < 6; ++i) tufts.push_back(tuft(i));
	Random random(3);
	for (int i = 0; i < 36000; ++i) {
		Vec2 at(random.real(0, CELLS.x), random.real(-0.2, CELLS.y));
		// The jitter frays the band: a tuft may stand anywhere from 0.37 to 0.5 off the trail's
		// middle line.
		double far = from_trail(at) + random.real(-0.03, 0.03);
		if (far < 0.4 || far > 0.47) continue;
		Color green = lerp(Color(0.3, 0.58, 0.18), Color(0.6, 0.82, 0.32), random.real());
		scene.put(random.pick(tufts), Stuff::felt(green), {turned(Vec3(0, random.real(0, TAU), 0)), on_ground(at)});
	}
	return ground(scene, CELLS, 120, 24);
}
