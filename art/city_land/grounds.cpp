/*
 * Makes seven ground pictures that repeat without a seam. A skin colours single points; endless
 * wraps it so that opposite edges agree, and ground lays the result on a Plot, views it from above
 * and turns it into an image. That work sits in a function inside each Painting, so Land::grounds
 * merely lists names and skins.
 */
#include "land.h"

#include "art/paint/noise.h"

namespace {

constexpr double TILES = 2;
constexpr int SIDE = 512;

// Toward the far edges it passes into what lies beyond the near ones.
Finish endless(const Finish& skin) {
	// The skin is captured by value because this function outlives the call that made it.
	return [=](Stuff& stuff, const Vec3& at) {
		const Vec3 from(at.x + TILES / 2, 0, at.z + TILES / 2);
		// The blend is 0 up to 1.7 and reaches 1 at 2. There the picture shows the sample taken 2
		// further back, at 0, which is what the near edge shows.
		const float OVER = 0.3f, x = float(smoothstep(TILES - OVER, TILES, from.x)), z = float(smoothstep(TILES - OVER, TILES, from.z));
		auto one = [&](float back_x, float back_z) {
			Stuff there = stuff;
			skin(there, from - Vec3(back_x, 0, back_z) * float(TILES));
			return there;
		};
		const Stuff a = one(0, 0), b = one(1, 0), c = one(0, 1), d = one(1, 1);
		// Color and normal are blended; other properties come from the first sample.
		stuff = a;
		stuff.color = lerp(lerp(a.color, b.color, x), lerp(c.color, d.color, x), z);
		stuff.normal = glm::mix(glm::mix(a.normal, b.normal, x), glm::mix(c.normal, d.normal, x), z);
	};
}
Painting ground(const char* name, const Finish& skin) {
	return {std::string("city/sprites/ground_") + name + ".webp", [=] {
		Plot plot(name, Plot::DAY);
		// A tenth larger than the view, so the border stays out of the picture.
		plot.ground(endless(skin), TILES * 1.1);
		return plot.from_above(SIDE, TILES, 64).developed({}, SIDE, SIDE).with_channels(3);
	}};
}

// Slow swells, and a few crests where waves gather the light.
void swell(Stuff& stuff, const Vec3& at, const Color& deep, const Color& light) {
	const Vec3 bent = at * 2.2f + Vec3(Noise::soft(at * 1.6f), 0, Noise::soft(at * 1.6f + 5.0f)) * 0.9f;
	// The first limits run backwards: full strength at a cell's edge, none from 0.07 on. The
	// second factor lets crests fade out in places.
	const float crest = float(smoothstep(0.07, 0.0, Noise::cells(bent).edge)) * float(smoothstep(-0.1, 0.45, Noise::soft(at * 1.9f + 9.0f)));
	stuff.color = lerp(deep, light, clamped(0.3 + 0.3 * Noise::clouds(at * 1.4f, 3) + 0.34 * crest, 0, 1));
}
void river(Stuff& stuff, const Vec3& at) { swell(stuff, at, {0.16, 0.5, 0.66}, {0.44, 0.74, 0.8}); }
void flood(Stuff& stuff, const Vec3& at) { swell(stuff, at, {0.42, 0.52, 0.5}, {0.76, 0.8, 0.74}); }
void sand(Stuff& stuff, const Vec3& at) {
	stuff.color = Color(0.9, 0.8, 0.58) * (1 + 0.16 * Noise::clouds(at * 12.0f, 3));
	// Pebbles replace the sand colour, in cells whose dice exceeds 0.72 and near their middle.
	const Noise::Cell pebble = Noise::cells(at * 13.0f);
	if (pebble.dice > 0.72f && pebble.middle < 0.3f) stuff.color = Color(0.72, 0.7, 0.66) * (0.9 + 0.3 * pebble.dice);
}

}  // namespace

std::vector<Painting> Land::grounds() {
	return {ground("grass", Skin::lawn), ground("water", river), ground("asphalt", Skin::tarmac), ground("paving", Skin::paving),
		ground("dirt", Skin::earth), ground("bank", sand), ground("flood", flood)};
}
