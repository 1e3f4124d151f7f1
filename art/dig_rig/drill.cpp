/*
 * Models a drill from one row of a table and renders it from the side. The thread, the cone with
 * its teeth and the collars that cover the joints all read the same Drill, so their radii and
 * lengths fit together. Thread and cone both turn an angle around x into a shift of their pattern,
 * which is what makes them spirals.
 */
#include "art/paint/noise.h"
#include "rig.h"

// Ten drills along x; 1 is a hundred pixels. The thread repeats every PITCH. The head is a cone on which each turn is
// STEP_IN smaller than the last, so that growing it turns it: shaders/dig/spin.glsl does both.
namespace {

// APEX stops just short of the picture's right edge, at about 3.78 of 3.84.
constexpr double LONG = 3.84, PITCH = 0.53, X0 = 1.0, APEX = 0.985 * LONG, STEP_IN = 0.6;

// The table fills these by position, so a field that moves or is added in between shifts every
// row.
struct Drill {
	double end, head;         // of the thread; where the head begins
	double core, thread;      // radii
	double base;              // the head's
	Stuff bar, edge, cone, tooth;
	double tooth_size = 0.2;  // against the cone's radius there
	int rows = 3;             // of teeth around
	double notch = 0.05;      // how deep its turns are cut
	int starts = 1;           // threads side by side
};

Stuff metal(const Color& color, double rough = 0.22) { return Stuff::metal_of(color, rough); }
Stuff gem(const Color& color) { return {.color = color, .rough = 0.04f, .shine = 1, .glow = 0.45f}; }

const Drill& drill_of(int tier) {
	const Stuff steel = metal({0.72, 0.74, 0.78}), dull = metal({0.5, 0.51, 0.54}, 0.4), dark = metal({0.24, 0.25, 0.29}, 0.3),
		chrome = metal({0.93, 0.95, 1}, 0.08),
		brass = metal({1, 0.7, 0.26}, 0.16), gold = metal({1, 0.76, 0.25}, 0.12), blue = metal({0.42, 0.56, 0.82}, 0.2),
			carbide = metal({0.9, 0.84, 0.7}, 0.14);
	const Stuff red = Stuff::paint({0.86, 0.1, 0.06}, 0.22), violet = Stuff::neon({0.62, 0.16, 1}, 1.0),
		hot = Stuff::neon({1, 0.3, 0.03}, 1.1), plasma = Stuff::neon({0.08, 0.75, 0.95}, 0.9);
	// Built on the first call and kept for the whole run. The reference returned stays good, also
	// for the lambdas that capture the drill by reference. `tier` is the plain index, 0 to 9.
	static const std::array<Drill, 10> ALL = {{
		{2.62, 2.92, 0.3, 0.58, 0.6, dull, dull, dull, dull, 0},
		{2.62, 2.92, 0.32, 0.62, 0.66, dark, blue, blue, steel, 0, 0, 0.07},
		{2.35, 2.55, 0.36, 0.64, 0.76, dull, steel, dark, carbide, 0.17, 3, 0.02},
		{2.62, 2.92, 0.38, 0.72, 0.76, dark, red, steel, steel, 0.24, 2, 0.03},
		{2.05, 2.22, 0.4, 0.68, 0.86, dark, steel, steel, gem({0.45, 0.95, 1}), 0.17, 4, 0.02},
		{2.62, 2.92, 0.42, 0.78, 0.84, dark, brass, brass, chrome, 0.2, 3, 0.04},
		{2.4, 2.56, 0.44, 0.76, 0.92, hot, dark, dark, hot, 0.15, 3, 0.05},
		{2.62, 2.92, 0.46, 0.84, 0.9, red, chrome, chrome, red, 0.2, 3, 0.05, 2},
		{2.62, 2.92, 0.48, 0.88, 0.96, violet, dark, dark, violet, 0.16, 3, 0.06, 2},
		{2.62, 2.92, 0.5, 0.94, 1.02, plasma, gold, gold, gem({0.3, 0.95, 1}), 0.18, 3, 0.05, 2},
	}};
	return ALL[tier];
}

// Share of a turn, from -0.5 to 0.5, with 0 at +y. The jump at the back is one whole turn, which
// floor_mod hides as long as the result is multiplied by a whole number.
double turn_at(const Vec3& p) { return std::atan2(p.z, p.y) / TAU; }

void thread(Diorama& scene, const Drill& drill) {
	const float from = X0 - 0.2f, to = float(drill.end) + 0.16f;
	// A can stands along y; the quarter turn lays it along x.
	scene.put(Form::can(float(drill.core), (to - from) / 2, 0.02f), drill.bar, {turned(Vec3(0, 0, PI / 2)), {(from + to) / 2, 0, 0}});
	const float r = float(drill.thread);
	scene.put(Form::make({from, -r, -r}, {to, r, r}, [=, &drill](const Vec3& p) {
		const float away = glm::length(Vec2(p.y, p.z));
		// One pitch along x and one turn around cancel out, which gives the helix. With two starts
		// the ridges are half a pitch apart, but each still climbs a full pitch per turn.
		const double at = floor_mod(drill.starts * (p.x / PITCH - turn_at(p)), 1.0) - 0.5;  // 0 on the ridge
		// Back to a length along x. The ridge thins from 0.2 at the axis to 0.075 at the rim, and
		// by nearly half again when two threads share the room.
		const float along = float(std::abs(at) * PITCH / drill.starts), thin = lerp(0.2f, 0.075f, away / r) / (drill.starts > 1 ? 1.9f : 1);
		return std::max({(along - thin) * 0.72f, away - r, from - p.x, p.x - to});
	}, 0.6f, 48), drill.edge);
}

void head(Diorama& scene, const Drill& drill) {
	const float length = float(APEX - drill.head), slope = float(drill.base) / length, r = float(drill.base) * 1.12f;
	// Counts how often `left` has shrunk to STEP_IN of itself: 1 gives 0, 0.6 gives 1, 0.36 gives
	// 2.
	const auto turn = [](double left) { return std::log(left) / std::log(STEP_IN); };
	scene.put(Form::make({float(drill.head), -r, -r}, {APEX, r, r}, [=, &drill](const Vec3& p) {
		// `left` is the distance to the apex; the floor of 0.01 keeps the logarithm finite at the
		// tip.
		const float left = std::max(float(APEX) - p.x, 0.01f), away = glm::length(Vec2(p.y, p.z));
		// The factor 2 makes two spiral arms, so half a turn moves the pattern by one step.
		const double at = floor_mod(turn(left) + 2 * turn_at(p), 1.0);
		// Goes from minus to plus half of `notch` and back within a step, and is equal at both
		// ends, so no seam shows.
		const float groove = float(drill.notch) * float(smoothstep(0.0, 0.25,
			at) * (1 - smoothstep(0.72, 0.95, at))) - float(drill.notch) * 0.5f;
		return std::max((away - slope * left * (1 + 1.6f * groove)) * 0.7f, float(drill.head) - p.x);
	}, 0.6f, 40), drill.cone);
	// Also keeps a drill with no rows away from the divisions by `rows` below.
	if (drill.tooth_size <= 0) return;
	// One for each share of a turn, so that a step inward is a turn by a row.
	static const FormRef BALL = Form::ball(1);
	for (int i = -1; i < 10 * drill.rows; ++i) {
		// With three rows, each tooth sits 120 degrees on and at 0.84 of the distance to the apex;
		// after three the distance is 0.6.
		const double left = length * std::pow(STEP_IN, double(i) / drill.rows), angle = TAU * i / drill.rows;
		for (int k = 0; k < 2; ++k) {
			// Teeth shrink with the cone's radius, and k puts a second one opposite.
			const double a = angle + PI * k + 0.4, size = slope * left * drill.tooth_size;
			// Leaves out teeth that would stick out behind the cone's base.
			if (left + size > length * 1.02) continue;
			scene.put(BALL, drill.tooth, {Basis(float(size)), {APEX - left, slope * left * std::cos(a), slope * left * std::sin(a)}});
		}
	}
}

void collars(Diorama& scene, const Drill& drill) {
	const auto can = [&](double from, double to, double radius, const Stuff& stuff) {
		scene.put(Form::can(float(radius), float(to - from) / 2, 0.03f), stuff, {turned(Vec3(0, 0, PI / 2)), {(from + to) / 2, 0, 0}});
	};
	// A bell that carries it, as wide as the thread.
	const float wide = float(drill.thread);
	scene.put(Form::make({0, -wide, -wide}, {X0, wide, wide}, [wide](const Vec3& p) {
		// The bell widens from 0.62 to 0.94 of the thread's radius and is straight from x 0.62,
		// where the stripes start.
		const float r = wide * lerp(0.62f, 0.94f, float(smoothstep(0.1, 0.62, p.x)));
		return std::max(glm::length(Vec2(p.y, p.z)) - r, std::abs(p.x - 0.49f) - 0.47f) * 0.85f;
	}, 0.8f), Rig::lacquer(), {}, [](Stuff& stuff, const Vec3& p) {
		// Five pairs of slanted stripes. The 5 has to be whole, or they would break where the
		// angle wraps.
		if (p.x > 0.62f && p.x < 0.86f) stuff.color = std::sin(std::atan2(p.z, p.y) * 5 + p.x * 9) > 0 ? Rig::INK : Rig::YELLOW;
	});
	can(0.9, X0, drill.thread * 0.98, drill.edge);
	can(0.02, 0.12, drill.thread * 0.66, metal({0.5, 0.51, 0.55}, 0.3));
	// Reaches 0.03 into the cone, which closes the joint.
	can(drill.end, drill.head + 0.03, drill.thread * 0.8, drill.edge);
}

}  // namespace

Picture Rig::drill(int tier) {
	const Drill& drill = drill_of(tier);
	Diorama scene;
	thread(scene, drill);
	head(scene, drill);
	collars(scene, drill);
	// 100 pixels to a unit with a tenth to spare, rounded up per half so the height is even: a
	// radius of 1.02 gives 113, so 226.
	const int high = 2 * int(std::ceil(100 * 1.1 * std::max(drill.thread, drill.base)));
	return shot(scene, {.width = 384, .height = high, .wide = LONG, .middle = {LONG / 2, 0, 0}, .exposure = 1.2});
}
