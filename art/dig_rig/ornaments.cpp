/*
 * Models eight small figures and paints one of them by number. Each figure has a function that
 * puts its solids into an empty scene; solids are either ready-made forms or distance fields,
 * which are negative inside, zero on the surface and positive outside. Rig::ornament picks the
 * function from a table, lets it fill a fresh scene and has Rig::shot light and frame it. The
 * figures share no state, but they do share the frame, so each is built upward from about y = 0
 * and stays near 2 units tall.
 */
#include "art/paint/noise.h"
#include "rig.h"

// What a whole set of the museum earns: it stands on the roof, on a spring.
namespace {

void duck(Diorama& scene) {
	const Stuff rubber{.color = {1, 0.8, 0.06}, .rough = 0.14f, .shine = 0.9f};
	scene.put(Form::make({-1, 0, -0.7}, {1.1, 2, 0.7}, [](const Vec3& p) {
		float d = Distance::join(Distance::egg(p - Vec3(-0.1f, 0.52f, 0), {0.84f, 0.5f, 0.6f}),
			Distance::rod(p, {-0.7f, 0.62f, 0}, {-0.96f, 0.95f, 0}, 0.26f, 0.06f), 0.15f);
		return Distance::join(d, Distance::ball(p - Vec3(0.36f, 1.28f, 0), 0.47f), 0.1f);
	}, 0.85f), rubber);
	scene.put(Form::make({-0.3, -0.15, -0.3}, {0.3, 0.15, 0.3}, [](const Vec3& p) { return Distance::egg(p, {0.28f, 0.1f, 0.24f}); }, 0.8f),
		Stuff::paint({1, 0.36, 0.02}, 0.15), Transform::at({0.86, 1.2, 0.08}));
	scene.put(Form::ball(0.09f), Stuff::paint({0.03, 0.02, 0.04}, 0.05), Transform::at({0.58, 1.4, 0.38}));
}

void ammonite(Diorama& scene) {
	scene.put(Form::make({-1, -1, -0.4}, {1, 1, 0.4}, [](const Vec3& p) {
		const float far = glm::length(Vec2(p.x, p.y)), turn = std::atan2(p.y, p.x) / float(TAU);
		// The groove is a logarithmic spiral. One turn changes atan2's share by 1, which floor_mod
		// swallows, so there is no seam; one turn further out the radius is e^(1/1.7), about 1.8
		// times as large. The max keeps the logarithm finite in the middle.
		const float coil = std::abs(float(floor_mod(std::log(std::max(far, 0.06f)) * 1.7f - turn, 1.0)) - 0.5f);
		// The 26 must stay a whole number, or the ribs would break where atan2 jumps from PI to
		// -PI. They fade out toward the middle, where they would crowd together.
		const float ribs = 0.02f * std::sin(std::atan2(p.y, p.x) * 26) * float(smoothstep(0.2, 0.5, far));
		// Whatever is added to the distance pulls the surface inward, so the groove is deepest at
		// coil = 0.5, by 0.25 * 0.36 = 0.09. The factor 0.7 flattens the steeper field without
		// moving its zero surface.
		return (Distance::egg(p, {0.94f, 0.94f, 0.34f}) + coil * coil * 0.36f * std::min(1.0f, far * 1.4f) + ribs) * 0.7f;
	}, 0.6f), Stuff::paint({0.86, 0.56, 0.3}, 0.22), Transform::at({0, 0.95, 0}), [](Stuff& stuff, const Vec3& p) {
		stuff.color = lerp(stuff.color, Color(0.45, 0.8, 0.72), 0.5 + 0.5 * std::sin(glm::length(p) * 9 + p.x * 4));  // mother of pearl
		stuff.shine = 1;
	});
}

void dice(Diorama& scene) {
	const auto pips = [](Stuff& stuff, const Vec3& p) {
		const Vec3 q = glm::abs(p);
		// The largest coordinate tells which face the point lies on, and the other two become its
		// place on that face. Because the signs are dropped for this choice, opposite faces get
		// the same pattern: all six show the five pips below.
		const Vec2 face = q.z > q.x && q.z > q.y ? Vec2(p.x, p.y) : q.x > q.y ? Vec2(p.y, p.z) : Vec2(p.x, p.z);
		for (const Vec2& pip : {Vec2(0, 0), Vec2(0.22, 0.22), Vec2(-0.22, -0.22), Vec2(0.22, -0.22), Vec2(-0.22, 0.22)})
			if (glm::length(face - pip) < 0.09f) stuff.color = {0.08, 0.06, 0.08};
	};
	scene.put(Form::box(Vec3(0.44), 0.12), Stuff::paint({0.9, 0.06, 0.08}, 0.12), {turned(Vec3(0.1, 0.5, 0)), {-0.42, 0.5, 0}}, pips);
	scene.put(Form::box(Vec3(0.44), 0.12), Stuff::paint({0.97, 0.95, 0.9}, 0.12), {turned(Vec3(0, -0.35, 0.35)), {0.36, 0.98, 0.1}}, pips);
}

void robot(Diorama& scene) {
	const Stuff red = Rig::lacquer({0.9, 0.14, 0.08}), blue = Rig::lacquer({0.2, 0.5, 0.85}),
		tin = Stuff::metal_of({0.85, 0.86, 0.9}, 0.15);
	const Basis turn = turned(Vec3(0, 0.4, 0));
	// Turns both the box and its place by the same basis, so the figure turns as one rigid body.
	// Whatever is put without this helper has to apply the turn itself.
	const auto part = [&](const Vec3& half, double edge, const Stuff& stuff,
		const Vec3& at) { scene.put(Form::box(half, float(edge)), stuff, {turn, turn * at}); };
	part({0.44, 0.42, 0.32}, 0.08, red, {0, 0.78, 0});
	part({0.36, 0.3, 0.3}, 0.1, blue, {0, 1.52, 0});
	for (double x : {-0.2, 0.2}) part({0.13, 0.2, 0.16}, 0.04, tin, {x, 0.2, 0});
	for (double x : {-0.56, 0.56}) part({0.08, 0.3, 0.1}, 0.05, tin, {x, 0.82, 0});
	for (double x : {-0.14, 0.14}) scene.put(Form::ball(0.09f), Stuff::neon({1, 0.85, 0.2}, 1.6), {turn, turn * Vec3(x, 1.56, 0.3)});
	// The tube gets no transform, so its end points are turned instead.
	scene.put(Form::tube({turn * Vec3(0, 1.8, 0), turn * Vec3(0, 2.02, 0)}, 0.03f), tin);
	scene.put(Form::ball(0.07f), red, {turn, turn * Vec3(0, 2.05, 0)});
	// The right-hand rotation acts first: it tips the can's axis from upright to forward, and only
	// then does the turn of the whole robot apply.
	scene.put(Form::can(0.16, 0.03, 0.01), tin, {turn * turned(Vec3(PI / 2, 0, 0)), turn * Vec3(0, 0.84, 0.33)});
}

void tooth(Diorama& scene) {
	scene.put(Form::make({-0.8, 0, -0.6}, {0.9, 2.1, 0.6}, [](const Vec3& p) {
		// The axis bends with the square of the height, from x = -0.25 at the foot to x = 0.25 at
		// the tip. The clamp also keeps 1 - up from going negative, for which pow would give no
		// number.
		const float up = std::clamp(p.y / 1.95f, 0.0f, 1.0f), bend = 0.5f * up * up;
		// The radius is 0.58 at the foot, about 0.34 at half height and 0 at y = 1.95.
		return (glm::length(Vec2(p.x + 0.25f - bend, p.z)) - 0.58f * std::pow(1 - up, 0.75f)) * 0.55f;
	}, 0.6f), Stuff::paint({0.97, 0.92, 0.78}, 0.14), {}, [](Stuff& stuff, const Vec3& p) {
		// The border of the brown root waves between y = 0.32 and 0.52.
		if (p.y < 0.42f + 0.1f * std::sin(p.x * 8)) stuff.color = {0.62, 0.42, 0.26}, stuff.rough = 0.6f;
	});
}

void crystal(Diorama& scene) {
	Stuff violet = Stuff::paint({0.66, 0.34, 1}, 0.05);
	violet.glow = 0.55f, violet.shine = 1;
	// Place, lean and height of each crystal. The place is scaled by 0.6 when it is put, and the
	// one shorter than 1 stands 0.3 further forward.
	for (const auto& [x, lean, tall] : {std::tuple(0.0, 0.06, 1.95), {-0.42, 0.42, 1.25}, {0.42, -0.5, 1.15}, {0.12, -0.2, 0.9}}) {
		const float h = float(tall), r = 0.15f * h + 0.05f;
		// The box is 1.2 r wide to each side because the corners of a hexagon with flat-side
		// distance r lie at about 1.155 r.
		scene.put(Form::make({-r * 1.2, 0, -r * 1.2}, {r * 1.2, h, r * 1.2}, [h, r](const Vec3& p) {
			float side = -1;
			// Three directions 60 degrees apart, each taken with both signs, give the six sides of
			// a prism.
			for (int i = 0; i < 3; ++i) side = std::max(side,
				std::abs(p.x * std::cos(float(PI) * i / 3 + 0.3f) + p.z * std::sin(float(PI) * i / 3 + 0.3f)));
			// The largest term wins, so this is the prism, cut by a pyramid with its tip at h and
			// by the ground. For h = 1.95, r is 0.3425 and the pyramid begins 0.3425 / 0.42, about
			// 0.82, below the tip.
			return std::max({side - r, (side + (p.y - h) * 0.42f) * 0.9f, -p.y});
		}, 0.9f), violet, {turned(Vec3(0, 0, lean)), {x * 0.6, 0.04, tall < 1 ? 0.3 : 0}});
	}
}

void miners_lamp(Diorama& scene) {
	const Stuff brass = Stuff::metal_of(Rig::BRASS, 0.16);
	scene.put(Form::can(0.5, 0.2, 0.06), brass, Transform::at({0, 0.22, 0}));
	scene.put(Form::can(0.42, 0.34, 0.04), Stuff::neon({1, 0.72, 0.25}, 1.5), Transform::at({0, 0.72, 0}));
	// Six bars stand at radius 0.45, just outside the glowing can of radius 0.42.
	for (int i = 0; i < 6; ++i) scene.put(Form::tube({{0.45 * std::cos(TAU * i / 6 + 0.3), 0.4, 0.45 * std::sin(TAU * i / 6 + 0.3)},
		{0.45 * std::cos(TAU * i / 6 + 0.3), 1.1, 0.45 * std::sin(TAU * i / 6 + 0.3)}}, 0.035f), brass);
	scene.put(Form::make({-0.6, 0, -0.6}, {0.6, 0.6, 0.6}, [](const Vec3& p) {
		// The cap keeps radius 0.5 up to y = 0.1, then narrows by 0.8 per unit of height to 0.22
		// at its flat top at y = 0.45.
		return std::max({glm::length(Vec2(p.x, p.z)) - 0.5f + std::max(p.y - 0.1f, 0.0f) * 0.8f, p.y - 0.45f, -p.y}) * 0.75f;
	}, 0.8f), brass, Transform::at({0, 1.08, 0}));
	// Swapping y and z stands the ring upright, in line with its box, which is thin in z.
	scene.put(Form::make({-0.4, -0.4, -0.1}, {0.4, 0.4, 0.1},
		[](const Vec3& p) { return Distance::ring(Vec3(p.x, p.z, p.y), 0.24f, 0.045f); }), brass, Transform::at({0, 1.72, 0}));
}

void rose(Diorama& scene) {
	const Stuff iron = Stuff::metal_of({0.34, 0.34, 0.38}, 0.3);
	scene.put(Form::tube({{0.05, 0, 0}, {-0.06, 0.5, 0}, {0.02, 1.1, 0}}, 0.07f), iron);
	for (double side : {-1.0, 1.0})
		scene.put(Form::make({-0.4, -0.1, -0.2}, {0.4, 0.1, 0.2},
			[](const Vec3& p) { return std::max(Distance::egg(p, {0.36f, 0.09f, 0.17f}), 0.0f)
			+ Distance::egg(p, {0.36f, 0.09f, 0.17f}) * 0.5f; }, 0.5f), iron,
			{turned(Vec3(0.3, 0, 0.5 * side)), {0.34 * side, 0.55 + 0.1 * side, 0.08}});
	const Stuff red = Stuff::metal_of({0.82, 0.12, 0.1}, 0.25);
	// Steps of 2.4 radians are close to the golden angle, so no petal comes to lie straight over
	// another. From first to last the petals move outward from 0.08 to 0.512, sink from 1.42 to
	// about 1.23 and tilt from 0.55 to -0.53.
	for (int i = 0; i < 13; ++i) {
		const double angle = i * 2.4, out = 0.08 + 0.036 * i;
		scene.put(Form::make({-0.36, -0.36, -0.16}, {0.36, 0.36, 0.16}, [](const Vec3& p) {
			// A petal is a shell 0.056 thick of a ball centred behind it, of which only the cap in
			// front of z = -0.1 is kept.
			return std::max(std::abs(Distance::ball(p + Vec3(0, 0, 0.28f), 0.36f)) - 0.028f, -p.z - 0.1f) * 0.8f;
		}, 0.8f), red, {turned(Vec3(0, angle, 0)) * turned(Vec3(0.55 - 0.09 * i, 0, 0)),
			Vec3(out * std::sin(angle), 1.42 - 0.016 * i, out * std::cos(angle))});
	}
}

}  // namespace

Picture Rig::ornament(int which) {
	// The order fixes the numbers in the file names: 0 is the duck and 7 the rose. The number
	// indexes the table directly, so it must be 0 to 7, and a new figure needs both a larger array
	// and a larger count in main.cpp.
	static constexpr std::array<void (*)(Diorama&), 8> ALL = {duck, ammonite, dice, robot, tooth, crystal, miners_lamp, rose};
	Diorama scene;
	ALL[which](scene);
	// These sizes make the frame 2.2 * 188 / 176 = 2.35 tall, from about y = -0.08 to 2.28.
	return shot(scene, {.width = 176, .height = 188, .wide = 2.2, .middle = {0, 1.1, 0}, .above = 3, .exposure = 1.2});
}
