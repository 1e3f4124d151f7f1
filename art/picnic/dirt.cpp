#include "picnic.h"

#include "art/paint/noise.h"

namespace {

// Earth with pebbles and crumbs of itself, trodden smooth where most feet go.
struct Soil {
	float height, tone;
	bool stone;

	explicit Soil(const Vec3& at) {
		const Vec3 p(at.x, 0, at.z);
		const Noise::Cell pebble = Noise::cells(p * 6.0f), crumb = Noise::cells(p * 19.0f);
		stone = pebble.dice > 0.8f && pebble.middle < 0.34f;
		float hollow = Noise::clouds(p * 2.4f, 3), grain = crumb.dice > 0.45f ? std::max(0.0f, 0.42f - crumb.middle) : 0;
		height = 0.06f * hollow + 0.07f * grain * (0.6f + hollow) + (stone ? (0.34f - pebble.middle) * 0.3f : 0);
		tone = stone ? (pebble.dice - 0.8f) * 5 : 0.5f + 0.9f * hollow + (crumb.dice - 0.5f) * 0.35f + 0.3f * Noise::soft(p * 40.0f);
	}
};

}  // namespace

// A trail that many feet have trodden. It is laid over and over, mirrored at its edges, three cells at a time.
Picture Lawn::dirt() {
	Diorama scene;
	const Vec2 CELLS(3, 3);
	const Vec3 END = on_ground(CELLS);
	auto form = Form::cast({-0.3, -0.12, -0.3}, {END.x + 0.3f, 0.2, END.z + 0.3f}, [](const Vec3& p) { return p.y - Soil(p).height; }, 0.012f, 0.5f);
	scene.put(form, Stuff::paint({0.86, 0.73, 0.5}, 0.95), {}, [](Stuff& stuff, const Vec3& p) {
		const Soil soil(p);
		if (soil.stone) stuff.color = lerp(Color(0.66, 0.58, 0.5), Color(0.95, 0.9, 0.8), soil.tone);
		else stuff.color = lerp(Color(0.7, 0.52, 0.31), Color(0.95, 0.8, 0.55), clamped(soil.tone, 0, 1));
	});
	return ground(scene, CELLS, 128, 48);
}
