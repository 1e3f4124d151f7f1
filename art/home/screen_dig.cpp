/*
 * Carves a tunnel and a shaft out of a rock face, sets the rig in it and dresses the scene with
 * crystals, nuggets, sparks and lamps. The rock is one shape; its layers and glowing cracks come
 * from a finish that works out colour from position. Rig, tunnel, sparks and the lamp at the bit
 * are placed by separate numbers that have to agree.
 */
#include "art/paint/beasts.h"
#include "home.h"
#include "pieces.h"

#include "art/paint/noise.h"
#include "engine/base/random.h"

// The rig eats its way through the rock, with gems around it and lava below.
namespace {

const Color YELLOW(1, 0.68, 0.08), DARK(0.07, 0.07, 0.08), STEEL(0.8, 0.83, 0.88), CYAN(0.3, 0.95, 1.0);

struct Layer {
	float top;
	Color color;
};
// Must run from the highest top to the lowest, since rock_color keeps the last layer whose top is
// above the point. At a height of 0 the first three match and the third wins.
const Layer LAYERS[] = {{9, {0.5, 0.32, 0.18}}, {2.2, {0.74, 0.32, 0.17}}, {0.7, {0.42, 0.5, 0.62}},
	{-1.6, {0.26, 0.3, 0.36}}, {-2.9, {0.2, 0.13, 0.14}}};

Color rock_color(const Vec3& at) {
	// The noise leaves out y, so it bends the borders between layers without folding them over
	// each other.
	float y = at.y + Noise::clouds(Vec3(at.x * 0.6f, 0, at.z * 0.6f), 3) * 0.7f;
	Color color = LAYERS[0].color;
	for (const Layer& layer : LAYERS)
		if (y < layer.top) color = layer.color;
	return color;
}

float hollow(const Vec3& p) {
	// The way the rig came, and where it is now.
	float tunnel = Distance::rod(p, Vec3(-7, 0.25f, 0.6f), Vec3(1.15f, 0.1f, 0.6f), 1.42f);
	float shaft = Distance::rod(p, Vec3(-2.3f, 0.3f, 0.6f), Vec3(-1.6f, 7, 0.6f), 1.0f);
	return Distance::join(tunnel, shaft, 0.6f);
}

FormRef rock_form() {
	return Form::cast({-5.5, -5, -1.6}, {5.5, 5, 1.1}, [](const Vec3& p) {
		// The rock is solid behind the plane z = 0.35, and the tunnel is then cut out of it.
		float face = p.z - 0.35f;
		float rock = Distance::cut(face, hollow(p), 0.25f);
		// Far from the surface the costly noise is skipped. Taking off 0.4 leaves room for the
		// lumps that the full sum adds.
		if (std::abs(rock) > 0.8f) return rock - 0.4f;
		Noise::Cell cell = Noise::cells(p * 1.25f);
		// Stones bulge by up to 0.11 away from their seams. The dice raises or sinks a whole
		// stone, but fades out at the seam, so neighbours still meet there.
		return rock - 0.22f * std::min(cell.edge * 2.2f, 0.5f) - 0.2f * (cell.dice - 0.5f) * std::min(cell.edge * 5, 1.0f) +
			Noise::clouds(p * 3.0f, 3) * 0.1f;
	}, 0.035f, 0.7f);
}

void rig(Diorama& scene, const Vec3& at) {
	auto place = [&](double x, double y, double z) { return Transform::at(at + Vec3(x, y, z)); };
	Stuff paint = Stuff::paint(YELLOW, 0.2), steel = Stuff::metal_of(STEEL, 0.22), rubber = Stuff::paint(DARK, 0.55);
	auto worn = [](Stuff& stuff, const Vec3& p) {
		// Taking height off makes the lower parts of each piece dirtier.
		float dirt = Noise::clouds(p * 3.5f, 4) - p.y * 0.25f;
		stuff.color = lerp(stuff.color, Color(0.4, 0.24, 0.12), smoothstep(0.22, 0.5, dirt) * 0.75);
		stuff.rough += float(smoothstep(0.2, 0.5, dirt)) * 0.4f;
	};
	// The tread, with its wheels.
	auto tread = Form::make({-1.15, -0.4, -0.55}, {1.15, 0.4, 0.55}, [](const Vec3& p) {
		float belt = Distance::rod(Vec3(p.x, p.y, 0), Vec3(-0.72f, 0, 0), Vec3(0.72f, 0, 0), 0.36f);
		// Sixteen links around the belt. The belt reaches 1.08 along x and 0.36 along y; squeezing
		// x by 0.35 makes that nearly round, which spreads the links more evenly.
		float links = 0.03f * float(smoothstep(-0.2, 0.2, std::sin(std::atan2(p.y, p.x * 0.35f) * 16)));
		return std::max(belt - links, std::abs(p.z) - 0.52f);
	}, 0.7f);
	scene.put(tread, rubber, place(0, -0.62, 0));
	for (double x : {-0.72, -0.24, 0.24, 0.72})
		scene.put(Form::can(0.2, 0.06, 0.03), steel, {turned(Vec3(PI / 2, 0, 0)), at + Vec3(x, -0.62, 0.54)});
	// Body, cab and its lit window.
	scene.put(Form::box({1.0, 0.42, 0.55}, 0.16), paint, place(0, 0.02, 0), worn);
	scene.put(Form::box({0.55, 0.42, 0.48}, 0.16), paint, place(-0.22, 0.62, 0), worn);
	Stuff window = Stuff::paint(CYAN, 0.05);
	window.glow = 0.9f;
	// The lit pane is 0.06 smaller on each side and 0.03 further forward, which leaves this one as
	// a dark frame.
	scene.put(Form::box({0.4, 0.28, 0.05}, 0.08), Stuff::paint(DARK, 0.25), place(-0.16, 0.66, 0.45));
	scene.put(Form::box({0.34, 0.22, 0.05}, 0.05), window, place(-0.16, 0.66, 0.48));
	// Warning stripes along the side, and who drives.
	auto striped = [](Stuff& stuff, const Vec3& p) {
		if (std::sin((p.x + p.y) * 22) > 0) stuff.color = DARK;
	};
	scene.put(Form::box({0.98, 0.08, 0.03}, 0.02), Stuff::paint(YELLOW, 0.3), place(0, -0.03, 0.55), striped);
	Beasts::raccoon().put(scene, {turned(Vec3(0, 0.35, 0)) * 0.4f, at + Vec3(-0.24, 1.3, 0.05)});
	scene.put(Form::ball(0.43), Stuff::paint({0.95, 0.3, 0.1}, 0.15), place(-0.24, 1.4, -0.06));
	scene.put(Form::box({1.02, 0.06, 0.57}, 0.03), Stuff::paint(DARK, 0.3), place(0, -0.2, 0));
	for (int i = 0; i < 3; ++i) scene.put(Form::can(0.09, 0.28, 0.03), steel, place(-0.85 + 0.2 * i, 0.6, -0.2));
	scene.lamp_ball(at + Vec3(0.45, 0.78, 0.3), 0.12, {1, 0.93, 0.75}, 60, Diorama::SEEN);
	// The drill: a cone with a thread around it.
	auto drill = Form::make({0, -0.62, -0.62}, {1.5, 0.62, 0.62}, [](const Vec3& p) {
		float away = std::sqrt(p.y * p.y + p.z * p.z), cone = 0.56f * (1 - p.x / 1.45f);
		// Taking the angle off the phase winds the ridge into a screw with a pitch of about 0.37.
		// Where the cone is thinner than 0.25 the thread shrinks with it, so the tip stays
		// pointed.
		float thread = 0.06f * std::sin(p.x * 17 - std::atan2(p.z, p.y)) * std::min(1.0f, cone * 4);
		return std::max((away - cone - thread) * 0.85f, -p.x);
	}, 0.75f);
	// The collar reaches to 1.2 and the drill starts at 1.18, so the joint is hidden.
	scene.put(Form::can(0.46, 0.14, 0.05), Stuff::paint(DARK, 0.3), {turned(Vec3(0, 0, PI / 2)), at + Vec3(1.06, 0.02, 0)});
	scene.put(drill, steel, place(1.18, 0.02, 0));
}

}  // namespace

Picture Home::screen_dig() {
	Diorama scene;
	scene.put(rock_form(), Stuff::paint(WHITE, 0.75), {}, [](Stuff& stuff, const Vec3& at) {
		stuff.color = rock_color(at) * (1.05 + Noise::clouds(at * 4.0f, 4) * 0.5);
		if (at.y < -2.2f) {
			// Cracks that glow.
			float crack = Noise::cells(at * 1.25f).edge;
			// Heat needs both depth and a seam: in the middle of a crack at -2.8 it is 0.5, which
			// gives a glow of 2.5. The cells have the same scale as in rock_form, so the light
			// falls into the seams of the stones.
			float heat = float(smoothstep(-2.0, -3.6, at.y)) * float(smoothstep(0.09, 0.0, crack));
			if (heat > 0) stuff.color = lerp(stuff.color, Color(1, 0.36, 0.06), heat), stuff.glow = heat * 5;
		}
	});
	rig(scene, {-0.75, 0.15, 0.75});
	Pieces::crystals(scene, {1.75, -1.6, 0.6}, {-0.2, 0.7, 1}, 0.85, {0.25, 1, 0.75}, 3);
	Pieces::crystals(scene, {-2.3, -1.8, 0.5}, {0.1, 0.7, 1}, 0.8, {0.9, 0.35, 1}, 8);
	Pieces::crystals(scene, {-2.35, 1.75, 0.5}, {0.3, -0.4, 1}, 0.7, {0.3, 0.7, 1}, 9);
	Pieces::crystals(scene, {2.3, 1.3, 0.45}, {-0.4, -0.2, 1}, 0.6, {1, 0.3, 0.5}, 10);
	Random random(4);
	for (int i = 0; i < 16; ++i) {
		float size = float(random.real(0.08, 0.2));
		// Dividing by size makes the lumps grow with the nugget, and adding i gives each its own
		// shape.
		auto nugget = Form::make(Vec3(-size * 1.4f), Vec3(size * 1.4f), [size, i](const Vec3& p) {
			return Distance::ball(p, size) + Noise::soft(p * (1.3f / size) + float(i)) * size * 0.45f;
		}, 0.7f);
		// Odd nuggets land on the right, even ones on the left.
		scene.put(nugget, Stuff::metal_of({1, 0.76, 0.3}, 0.28),
			Transform::at({random.real(-0.9, 0.9) + (i % 2 ? 1.2 : -2.6), random.real(-2.5, -2.0), random.real(0.5, 0.75)}));
	}
	// Sparks and chips fly off the bit.
	for (int i = 0; i < 40; ++i) {
		Vec3 way = normalized(Vec3(random.real(-1, 0.2), random.real(-0.8, 1), random.real(0.1, 1)));
		// The drill's tip is at x = -0.75 + 1.18 + 1.45 = 1.88. If the rig moves, this point and
		// the lamp below have to follow.
		Vec3 at = Vec3(1.7, 0.2, 0.9) + way * random.real(0.3, 1.5);
		scene.put(Form::ball(float(random.real(0.012, 0.035))), Stuff::neon({1, 0.6, 0.2}, 9), Transform::at(at));
	}
	scene.lamp_ball({1.75, 0.6, 1.7}, 0.15, {1, 0.7, 0.35}, 26);

	scene.lamp_panel({-3, 5, 6}, {-0.5, 0, 0}, 3, 3, {1, 0.92, 0.8}, 17);
	// A wide orange light from below stands in for the lava's shine.
	scene.lamp_panel({0, -5, 2.5}, {0, 0, 0.5}, 8, 1.5, {1, 0.35, 0.08}, 7);
	scene.lamp_panel({6, 3, 3}, {0, 0, 0}, 2, 4, {0.35, 0.8, 1}, 4);
	scene.sky = [](const Vec3& way) { return Vec3(0.17f, 0.18f, 0.22f) * (way.y + 1.2f); };

	Viewpoint view{{0.2, 0.9, 13}, {0.05, -0.22, 0}};
	view.field = 27;
	return screen(scene, view);
}
