/*
 * Paints the tread and the three kinds of wheel. For the tread, each point is first turned into a
 * distance along the closed loop and a distance outward from it; the link pattern and its colours
 * are then written in those two coordinates and repeat by a modulo. Wheels are stacked from round
 * discs, with holes cut by folding the circle into one sector. The tread is lit by the common
 * Rig::shot, while the wheels go through their own frontal lighting.
 */
#include "rig.h"

// What it drives on. The tread is 2 wide here; its links lie along a way that shaders/dig/spin.glsl runs them on, a
// whole number of them around.
namespace {

// These three belong together: the loop is 4 * HALF + 2 * PI * WAY, about 4.4133 long, which is 41
// times PITCH. Changing one without the others leaves a broken link where the loop closes.
constexpr float HALF = 0.6858f;  // of the straight part
constexpr float WAY = 0.2658f;   // of the links, around the end wheels
constexpr float PITCH = 0.10764f;

// Along the way, and outward from its middle.
Vec2 on_way(const Vec3& p) {
	// The way runs clockwise from the upper left: along the top, around the right end, back along
	// the bottom, around the left end. The bottom starts at 2 * HALF + PI * WAY when x is HALF,
	// just where the right end stops.
	if (std::abs(p.x) <= HALF) return p.y > 0 ? Vec2(p.x + HALF, p.y) : Vec2(3 * HALF + float(PI) * WAY - p.x, -p.y);
	// Multiplying by side lets one formula serve both ends: the angle grows from 0 to PI, from top
	// to bottom on the right and from bottom to top on the left.
	const float side = p.x > 0 ? 1.0f : -1.0f, angle = std::atan2(side * (p.x - side * HALF), side * p.y);
	return {(side > 0 ? 2 * HALF : 4 * HALF + float(PI) * WAY) + WAY * angle, glm::length(Vec2(p.x - side * HALF, p.y))};
}

float links(const Vec3& p) {
	const Vec2 way = on_way(p);
	// Folded about the link's middle, so it runs from 0 to half a pitch, about 0.054. A shoe
	// reaches 0.049, which leaves a gap of about 0.01 between neighbours on the straight parts.
	const float at = std::abs(float(floor_mod(way.x / PITCH, 1.0)) - 0.5f) * PITCH;  // from a link's middle
	// A rounded rectangle that spans low to high outward and half to either side along the way.
	// The 0.008 is taken off before and given back after, so rounding the corners leaves the size
	// as it was.
	const auto bar = [&](float low, float high, float half) {
		const Vec2 q(std::abs(way.y - (low + high) / 2) - (high - low) / 2 + 0.008f, at - half + 0.008f);
		return glm::length(glm::max(q, 0.0f)) + std::min(std::max(q.x, q.y), 0.0f) - 0.008f;
	};
	const float shoe = bar(0.248f, 0.288f, 0.049f), grouser = bar(0.27f, 0.335f, 0.02f), chain = bar(0.207f, 0.252f, 0.034f);
	const float belt = std::max(std::abs(way.y - 0.236f) - 0.022f, std::abs(p.z) - 0.2f);  // so that nothing shows between them
	// The shoes and grousers run the full width of 0.42 to either side, the chain only 0.36 and
	// the belt 0.2.
	return std::max(std::min({shoe, grouser, belt, std::max(chain, std::abs(p.z) - 0.36f)}), std::abs(p.z) - 0.42f);
}

// Wheels turn with the light that is painted on them, so it comes straight from the eye.
Picture turning(Diorama& scene, double wide) {
	// The lamp is centred on the eye's axis and the sky depends on z alone, so the light favours
	// no side of the wheel.
	scene.lamp_panel({0, 0, 9}, {0, 0, 0}, 5, 5, {1, 0.97, 0.92}, 2.6);
	scene.sky = [](const Vec3& way) { return Vec3(0.16f + 0.5f * std::max(way.z, 0.0f)); };
	return scene.shoot({.at = {0, 0, 9}, .field = 0, .tall = wide}, 192, 192, 48).developed({.exposure = 1}, 192, 192);
}

FormRef disc(float radius, float half, float hole, int holes, float reach) {
	return Form::make({-1.2, -1.2, -half}, {1.2, 1.2, half}, [=](const Vec3& p) {
		const Vec2 q(glm::length(Vec2(p.x, p.y)) - radius + 0.03f, std::abs(p.z) - half + 0.03f);
		float far = glm::length(glm::max(q, 0.0f)) + std::min(std::max(q.x, q.y), 0.0f) - 0.03f;
		// The max avoids a division by zero for a disc without holes. The angle is folded into one
		// sector around its middle, so cutting a single hole at reach cuts all of them; with 5
		// holes they sit at 36, 108, 180 degrees and so on.
		const double turn = TAU / std::max(holes, 1), angle = (floor_mod(std::atan2(p.y, p.x) / turn, 1.0) - 0.5) * turn;
		const float away = glm::length(Vec2(p.x, p.y));
		if (holes) far = Distance::cut(far, glm::length(Vec2(away * std::cos(angle) - reach, away * std::sin(angle))) - hole, 0.03f);
		return far;
	}, 0.85f);
}

}  // namespace

Picture Rig::tread() {
	Diorama scene;
	scene.put(Form::make({-1.05, -0.36, -0.42}, {1.05, 0.36, 0.42}, links, 0.6f, 64),
		Stuff{.color = {0.62, 0.6, 0.64}, .rough = 0.4f, .metal = 0.1f, .shine = 0.8f}, {}, [](Stuff& stuff, const Vec3& p) {
		// Coloured by the outward distance: the grousers end up light, the chain and belt mostly
		// dark, and the shoes between them keep the base colour.
		const Vec2 way = on_way(p);
		if (way.y > 0.3f) stuff.color = {0.8, 0.78, 0.76};  // bare where it grips
		if (way.y < 0.25f) stuff.color = {0.22, 0.2, 0.21};
	});
	// The frame that carries the wheels.
	const Stuff frame = Stuff::paint({0.36, 0.33, 0.35}, 0.5), beam = Stuff::paint({0.64, 0.6, 0.62}, 0.35);
	scene.put(Form::make({-0.95, -0.22, -0.3}, {0.95, 0.22, 0.1}, [](const Vec3& p) {
		// With z set to 0 the rod becomes a flat outline, which the second term gives a depth from
		// z = -0.2 to 0. Its radius of 0.205 stays just inside the chain, which begins at 0.207.
		return std::max(Distance::rod({p.x, p.y, 0}, {-HALF, 0, 0}, {HALF, 0, 0}, 0.205f), std::abs(p.z + 0.1f) - 0.1f);
	}), frame);
	scene.put(Form::box({0.6, 0.035, 0.04}, 0.02), beam, Transform::at({0, 0.04, 0.04}));
	for (double x : {-0.4114, -0.1372, 0.1372, 0.4114}) scene.put(Form::box({0.03, 0.075, 0.03}, 0.015), beam,
		Transform::at({x, -0.03, 0.06}));
	return shot(scene, {.width = 640, .height = 222, .wide = 2, .exposure = 1.25});
}

Picture Rig::wheel(Wheel kind) {
	Diorama scene;
	const Stuff tire = Stuff::paint({0.17, 0.17, 0.19}, 0.6), steel{.color = {0.5, 0.52, 0.57}, .rough = 0.4f, .metal = 0.5f};
	const auto bolts = [&](int count, double reach, double size, const Stuff& stuff, double z) {
		for (int i = 0; i < count; ++i) scene.put(Form::ball(float(size)), stuff,
			Transform::at({reach * std::cos(TAU * i / count), reach * std::sin(TAU * i / count), z}));
	};
	if (kind == ROAD) {
		// Going inward, the discs get thicker, so each stands out before the one around it. The
		// holes span 0.34 to 0.6 and so clear both the hub and the rim.
		scene.put(disc(1, 0.3f, 0, 0, 0), tire);
		scene.put(disc(0.74f, 0.36f, 0.13f, 5, 0.47f), lacquer());
		scene.put(disc(0.24f, 0.46f, 0, 0, 0), steel);
		return turning(scene, 2.5);
	}
	if (kind == IDLER) {
		scene.put(disc(1, 0.22f, 0.17f, 6, 0.62f), steel);
		scene.put(disc(0.34f, 0.36f, 0, 0, 0), lacquer());
		bolts(3, 0.17, 0.055, steel, 0.36);
		// The wheel has radius 1, so it fills 0.86 of the picture's width.
		return turning(scene, 2 / 0.86);
	}
	scene.put(Form::make({-1.1, -1.1, -0.24}, {1.1, 1.1, 0.24}, [](const Vec3& p) {
		// Fourteen waves, a whole number so that they close around the wheel; tanh squares them
		// into teeth. The radius swings between about 0.86 and 1.
		const float teeth = 0.07f * std::tanh(3 * std::cos(std::atan2(p.y, p.x) * 14));
		return std::max(glm::length(Vec2(p.x, p.y)) - 0.93f - teeth, std::abs(p.z) - 0.2f) * 0.8f;
	}, 0.8f), steel);
	scene.put(disc(0.74f, 0.3f, 0.15f, 5, 0.48f), lacquer());
	scene.put(disc(0.22f, 0.42f, 0, 0, 0), steel);
	bolts(5, 0.26, 0.05, steel, 0.33);
	return turning(scene, 2 / 0.86);
}
