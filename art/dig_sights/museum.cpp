/*
 * Paints three pieces of an interior: a glass case, a long shelf and a papered wall. Case and
 * shelf are lit scenes built from boxes, with a shared grain function that recolours the wooden
 * parts. The case gets a second pass, which reads the finished picture back and lays streaks of
 * light over its pane. The wall has no scene; each pixel is worked out from repeating cells, with
 * panels below and paper above.
 */
#include "sights.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"

namespace {

const Color BRASS(0.92, 0.68, 0.3);

void wood(Stuff& stuff, const Vec3& p) {
	// The noise is stretched along x, ten times for the broad grain and 44 times for the fine
	// lines, so the fibres run lengthwise in boards that lie along x.
	const float grain = Noise::clouds(Vec3(p.x * 0.7f, p.y * 7, p.z * 7), 4), line = Noise::soft(Vec3(p.x * 0.5f, p.y * 22, p.z * 22));
	stuff.color = stuff.color * (1 + grain * 0.6 + line * 0.18);
}
void room(Diorama& scene) {
	// A warm main light from the upper left in front, and a weaker cold one from the right.
	scene.lamp_panel({-3, 4, 5}, {0, 0, 0}, 2.4, 2.4, {1, 0.88, 0.68}, 10);
	scene.lamp_panel({4, 0, 2}, {0, 0, 0}, 0.8, 4, {0.5, 0.7, 1}, 3);
	scene.sky = [](const Vec3& way) { return Vec3(0.3f, 0.25f, 0.24f) * (way.y + 1.3f); };
}

}  // namespace

// A cabinet with a velvet cushion; what lies on it is drawn over it, and the glass over that once more, faintly.
Picture Sights::glass_case() {
	Diorama scene;
	const Stuff brass = Stuff::metal_of(BRASS, 0.22), oak = Stuff::paint({0.36, 0.17, 0.1}, 0.28);
	scene.put(Form::box({1.16, 0.2, 0.45}, 0.05f), oak, Transform::at({0, -0.97, 0}), wood);
	scene.put(Form::box({1.2, 0.035, 0.48}, 0.02f), brass, Transform::at({0, -0.77, 0}));
	scene.put(Form::box({1.2, 0.03, 0.48}, 0.02f), brass, Transform::at({0, -1.16, 0}));
	scene.put(Form::box({0.32, 0.07, 0.02}, 0.015f), brass, Transform::at({0, -0.97, 0.46}));
	// The back wall, lit from a lamp in the lid.
	scene.put(Form::box({1.04, 0.9, 0.02}, 0.01f), Stuff::felt({0.4, 0.6, 0.62}), Transform::at({0, 0.14, -0.4}));
	auto cushion = Form::make({-0.9, -0.2, -0.4}, {0.9, 0.2, 0.4}, [](const Vec3& p) { return Distance::egg(p, {0.84f, 0.13f, 0.36f}); });
	scene.put(cushion, Stuff::felt({0.5, 0.08, 0.16}), Transform::at({0, -0.7, 0}));
	for (double side : {-1.1, 1.1}) scene.put(Form::box({0.045, 0.92, 0.045}, 0.02f), brass, Transform::at({side, 0.14, 0.3}));
	scene.put(Form::box({1.18, 0.06, 0.46}, 0.03f), oak, Transform::at({0, 1.1, 0}), wood);
	scene.put(Form::box({1.2, 0.025, 0.48}, 0.015f), brass, Transform::at({0, 1.03, 0}));
	scene.lamp_tube({-0.7, 0.98, 0.1}, {0.7, 0.98, 0.1}, 0.025, {1, 0.86, 0.6}, 30, Diorama::SOFT);
	room(scene);
	// The view is 2.42 on each side, so it shows 1.21 to either side of the middle and just holds
	// the case, which ends at -1.19 and 1.16.
	Picture picture = scene.shoot({.at = {0, 0, 12}, .field = 0, .tall = 2.42}, 384, 384, 48).developed({}, 384, 384);
	// Light slides over the pane.
	return Flat::drawn(384, 384, [&](const Vec2& p) {
		// The drawing counts from the middle with y upward, the picture from its upper left corner
		// with y downward. The clamp keeps points on the rim inside 0 to 383.
		const Color under = picture.color(std::clamp(int(p.x + 192), 0, 383), std::clamp(int(192 - p.y), 0, 383));
		const Vec2 q = p / 192.0f;
		// One unit of q is 1.21 of the scene, so 0.86 is about 1.04 there, just inside the posts
		// at 1.1.
		const bool pane = std::abs(q.x) < 0.86f && q.y > -0.6f && q.y < 0.84f;
		const float across = q.x + q.y * 0.55f;
		// Lines of equal across are slanted, which makes two slanted streaks: a broad one from
		// -0.62 to -0.26 and a fainter, narrow one from -0.18 to -0.08. Outside the pane the sheen
		// is 0 and the picture stays as it was.
		const double sheen = pane ? 0.26 * smoothstep(-0.62, -0.6, across) * smoothstep(-0.26, -0.28, across) + 0.16 * smoothstep(-0.18, -0.16, across) * smoothstep(-0.08, -0.1, across) : 0;
		return Flat::over(Color(1, 0.98, 0.94, sheen), under);
	});
}

Picture Sights::shelf() {
	Diorama scene;
	const int WIDE = 1536, TALL = 96;
	// At 1536 by 96 pixels and 2 units of height the view is 32 wide, so boards of 16 to either
	// side run from edge to edge.
	scene.put(Form::box({16, 0.34, 0.5}, 0.08f), Stuff::paint({0.42, 0.21, 0.11}, 0.25), Transform::at({0, 0.28, 0}), wood);
	scene.put(Form::box({16, 0.05, 0.54}, 0.03f), Stuff::metal_of(BRASS, 0.25), Transform::at({0, -0.12, 0.03}));
	for (double x : {-12.5, -4.2, 4.2, 12.5}) {
		scene.put(Form::box({0.32, 0.4, 0.3}, 0.12f), Stuff::metal_of(BRASS, 0.25), Transform::at({x, -0.5, 0}));
		scene.put(Form::ball(0.12f), Stuff::metal_of({0.8, 0.8, 0.82}, 0.2), Transform::at({x, -0.45, 0.32}));
	}
	scene.lamp_panel({-6, 9, 9}, {0, 0, 0}, 16, 4, {1, 0.88, 0.7}, 9);
	scene.sky = [](const Vec3& way) { return Vec3(0.4f, 0.34f, 0.32f) * (way.y + 1.2f); };
	return scene.shoot({.at = {0, 1.5, 20}, .toward = {0, 0, 0}, .field = 0, .tall = 2}, WIDE, TALL, 24).developed({}, WIDE, TALL);
}

// Flowered paper above panels, as in houses that keep everything.
Picture Sights::wall() {
	const int WIDE = 720, TALL = 1440;
	return Flat::drawn(WIDE, TALL, [](const Vec2& p) {
		// Brightest, at 1.15, left of the middle and above it, at (-156, 450), and down to about
		// 0.33 in the lower right corner.
		const double light = 1.15 - 0.5 * glm::length(p / Vec2(520, 900) - Vec2(-0.3, 0.5));
		const double paper = 0.94 + 0.1 * Noise::clouds(Vec3(p * 0.02f, 1), 4);
		if (p.y < -380) {  // panels
			// Folds the wall into four panels of 180 pixels and measures from the middle of each,
			// so one frame is enough for all.
			const float x = std::abs(floor_mod(p.x + 360.0, 180.0) - 90.0), y = std::abs(p.y + 560);
			// Below zero inside the frame. Within 4 pixels of its line the wood is darkened inside
			// and brightened outside, which reads as a carved edge.
			const float frame = Flat::rectangle({x, y}, {68, 140}, 8);
			const double grain = 1 + 0.35 * Noise::clouds(Vec3(p.x * 0.12f, p.y * 0.012f, 2), 4);
			Color oak = Color(0.3, 0.15, 0.09) * grain;
			if (p.y > -396) oak = Color(0.74, 0.52, 0.24);
			else if (std::abs(frame) < 4) oak = oak * (frame < 0 ? 0.55 : 1.7);
			return (oak * light).with_alpha(1);
		}
		// A palmette in every diamond.
		const double row = std::floor(p.y / 90), x = floor_mod(p.x + 360.0 + (int64_t(row) & 1 ? 60 : 0), 120.0) - 60, y = floor_mod(double(p.y), 90.0) - 45;
		const double far = std::hypot(x, y * 1.1), turn = std::atan2(y + 18, x);
		// The sine gives seven lobes around a point 18 below the cell's middle, reaching between
		// 19 and 34 pixels; a disc of radius 7 is left free at that point.
		const bool leaf = far < 19 + 15 * std::abs(std::sin(turn * 3.5)) && std::hypot(x, y + 18) > 7;
		// Two lines that bow outward: 46 from the middle at half height and about 26 at the top
		// and bottom of the cell.
		const bool stem = std::abs(std::abs(x) - 46 + 0.01 * y * y) < 2.4;
		Color ground(0.2, 0.09, 0.16);
		if (leaf || stem) ground = Color(0.42, 0.2, 0.24);
		if (floor_mod(p.x + 360.0, 120.0) < 1.6) ground = ground * 0.85;
		return (ground * light * paper).with_alpha(1);
	});
}
