/*
 * Sets up a small town on a painted slab and shoots it from above one corner. Town puts up the
 * buildings, notes where they stand and owns the random numbers for their colours and for the
 * trees. Streets and river are not shapes: the ground's finish paints them by distance. Buildings
 * have to come before the trees, which look up the noted places to keep clear of them.
 */
#include "home.h"

#include "art/paint/noise.h"
#include "engine/base/random.h"

// A corner of the town at dusk, seen the way the game shows it: from above, without vanishing lines.
namespace {

const Color WALLS[] = {{0.98, 0.9, 0.76}, {0.98, 0.74, 0.6}, {0.7, 0.88, 0.82}, {0.8, 0.76, 0.96}};
const Color ROOFS[] = {{0.86, 0.2, 0.18}, {0.08, 0.52, 0.58}, {0.62, 0.34, 0.18}, {0.3, 0.34, 0.5}};
const Color SHOPS[] = {{1.0, 0.32, 0.58}, {1.0, 0.66, 0.16}, {0.2, 0.74, 0.86}, {0.55, 0.4, 0.95}};
const Color LIT(1.0, 0.78, 0.38);

// Rows of windows on the four walls; most of them are lit.
Finish windows(double wide, double high, uint32_t seed) {
	return [=](Stuff& stuff, const Vec3& at) {
		// Roofs, undersides and the upper part of rounded edges get no windows.
		if (std::abs(stuff.normal.y) > 0.4f) return;
		float along = std::abs(stuff.normal.x) > 0.5f ? at.z : at.x;
		// Cells are counted from the wall's middle, and the 100 keeps their numbers positive. With
		// cells 0.2 wide, a point at 0.05 gives u = 100.25, column 100 and x = -0.25, which is
		// inside a window; a point at 0.02 gives x = -0.4, which is wall.
		float u = along / float(wide) + 100, v = at.y / float(high) + 100;
		int column = int(std::floor(u)), row = int(std::floor(v));
		float x = u - float(column) - 0.5f, y = v - float(row) - 0.5f;
		if (std::abs(x) > 0.3f || std::abs(y) > 0.32f) return;
		// The 900 gives walls that face x other windows than those that face z. Opposite walls
		// share a pattern.
		float dice = Noise::dot(column + (std::abs(stuff.normal.x) > 0.5f ? 900 : 0), row, int(seed));
		stuff.rough = 0.08f;
		// One number decides whether a window is lit, how bright and how pale: 0.25 gives a glow
		// of 0.9 and a colour a quarter of the way to the paler yellow.
		if (dice < 0.55f) {
			stuff.color = lerp(LIT, Color(1, 0.92, 0.7), dice);
			stuff.glow = 0.5f + dice * 1.6f;
		} else {
			stuff.color = {0.1, 0.14, 0.3};
		}
	};
}

struct Town {
	Diorama& scene;
	// Houses, shops and trees draw from this in turn, so adding, dropping or moving a call changes
	// what comes after it.
	Random random{21};
	std::vector<Vec3> built;  // x, z and half the width of what stands

	void build(double x, double z, double half) { built.push_back(Vec3(x, z, half)); }

	void house(double x, double z, double size = 0.3) {
		build(x, z, size);
		float half = float(size), high = float(random.real(0.2, 0.28));
		Color wall = random.pick(std::vector<Color>(WALLS, WALLS + 4)), top = random.pick(std::vector<Color>(ROOFS, ROOFS + 4));
		// The box is centred at its half height, so the walls end at high * 2. The 500 keeps the
		// seed positive, since converting a negative double to unsigned is undefined; the lowest
		// here, at (-1.7, -3.3), is 193.
		scene.put(Form::box({half, high, half}, 0.02), Stuff::paint(wall, 0.7), Transform::at({x, high, z}),
			windows(0.2, 0.24, uint32_t(x * 31 + z * 77 + 500)));
		auto roof = Form::make({-half - 0.06f, 0, -half - 0.06f}, {half + 0.06f, half * 0.9f, half + 0.06f}, [half](const Vec3& p) {
			// Half the roof's width at this height: for a house of 0.3 it is 0.36 at the eaves and
			// 0.24 at a height of 0.1. The 0.64 below is 1 / sqrt(1 + 1.2 * 1.2), which turns the
			// sideways gap into the true distance to the slope.
			float edge = half + 0.06f - p.y * 1.2f;
			return std::max((std::max(std::abs(p.x), std::abs(p.z)) - edge) * 0.64f, -p.y);
		});
		scene.put(roof, Stuff::paint(top, 0.45), Transform::at({x, high * 2, z}));
		scene.put(Form::box({0.04, 0.14, 0.04}), Stuff::paint({0.7, 0.4, 0.3}, 0.7),
			Transform::at({x + half * 0.5, high * 2 + 0.2, z}));
	}
	// high is half the height of the walls, and everything on the roof is placed from high * 2
	// upwards. The colour comes from the caller, so a tower draws no random number.
	void tower(double x, double z, double half, double high, const Color& color) {
		build(x, z, half);
		Stuff stuff = Stuff::paint(color, 0.3);
		scene.put(Form::box({half, high, half}, 0.03), stuff, Transform::at({x, high, z}),
			windows(0.15, 0.19, uint32_t(x * 13 + z * 7 + 900)));
		scene.put(Form::box({half * 1.06, 0.04, half * 1.06}, 0.02), Stuff::paint(color.lightened(0.4), 0.4),
			Transform::at({x, high * 2 + 0.03, z}));
		scene.put(Form::box({half * 0.4, 0.1, half * 0.4}, 0.02), Stuff::paint(color.darkened(0.3), 0.5),
			Transform::at({x, high * 2 + 0.15, z}));
		scene.lamp_ball({x, high * 2 + 0.5, z}, 0.035, {1, 0.2, 0.15}, 40, Diorama::SEEN);
		scene.put(Form::can(0.012, 0.12), Stuff::metal_of({0.8, 0.8, 0.85}, 0.3), Transform::at({x, high * 2 + 0.36, z}));
	}
	void shop(double x, double z) {
		build(x, z, 0.34);
		Color color = random.pick(std::vector<Color>(SHOPS, SHOPS + 4));
		scene.put(Form::box({0.34, 0.24, 0.34}, 0.03), Stuff::paint(color, 0.4), Transform::at({x, 0.24, z}),
			windows(0.28, 0.3, uint32_t(x * 3 + z * 17 + 300)));
		// The walls end at 0.48 and the sign starts at 0.49, so it stands on the roof near the
		// front edge.
		scene.put(Form::box({0.28, 0.07, 0.03}, 0.02), Stuff::neon(color.lightened(0.35), 3), Transform::at({x, 0.56, z + 0.3}));
	}
	// Gives up if the crown would reach over a building's square: beside a house of 0.3, a tree of
	// size 1 must be 0.47 away along x or z. In a noted place y holds the z coordinate and z the
	// half width. A refused tree draws no colour, so moving one building can change all later
	// trees.
	void tree(double x, double z, double size) {
		for (const Vec3& b : built)
			if (std::max(std::abs(x - b.x), std::abs(z - b.y)) < b.z + 0.17 * size) return;
		Color leaf = Color(0.14, 0.48, 0.26).lightened(random.real(0, 0.16));
		scene.put(Form::can(0.035, 0.1), Stuff::paint({0.4, 0.26, 0.15}, 0.8), Transform::at({x, 0.1, z}));
		float r = float(0.17 * size);
		auto crown = Form::make(Vec3(-r * 1.3f), Vec3(r * 1.3f), [r](const Vec3& p) {
			return Distance::ball(p, r) + Noise::soft(p * 14.0f) * 0.03f;
		}, 0.7f);
		scene.put(crown, Stuff::felt(leaf), Transform::at({x, 0.2 + r, z}));
	}
	void car(double x, double z, bool along_x, const Color& color) {
		Basis turn = turned(Vec3(0, along_x ? PI / 2 : 0, 0));
		// Turns a part's offset along with the part, so the car stays whole in either direction.
		// It is modelled along z, with white lights at the positive end and red ones at the other.
		auto at = [&](const Vec3& p) { return Transform{turn, Vec3(x, 0, z) + turn * p}; };
		scene.put(Form::box({0.07, 0.045, 0.14}, 0.03), Stuff::paint(color, 0.15), at({0, 0.08, 0}));
		scene.put(Form::box({0.055, 0.035, 0.075}, 0.025), Stuff::paint({0.1, 0.13, 0.25}, 0.08), at({0, 0.14, -0.01}));
		for (double side : {-0.045, 0.045}) {
			scene.put(Form::ball(0.018), Stuff::neon({1, 0.95, 0.75}, 14), at({side, 0.08, 0.14}));
			scene.put(Form::ball(0.015), Stuff::neon({1, 0.1, 0.05}, 9), at({side, 0.08, -0.14}));
		}
	}
	// The hall in the middle: steps, a clock and a gilded dome.
	void hall(double x, double z) {
		build(x, z, 0.62);
		Stuff stone = Stuff::paint({0.96, 0.9, 0.78}, 0.5), gilt = Stuff::metal_of({1, 0.74, 0.3}, 0.2);
		// The parts share one upright axis, and each starts slightly inside the one below, so no
		// gap shows: the steps end at 0.1 and the walls start at 0.08.
		auto at = [&](double y) { return Transform::at({x, y, z}); };
		scene.put(Form::box({0.62, 0.05, 0.62}, 0.02), stone, at(0.05));
		scene.put(Form::box({0.5, 0.34, 0.5}, 0.03), stone, at(0.42), windows(0.25, 0.36, 77));
		scene.put(Form::box({0.55, 0.04, 0.55}, 0.02), gilt, at(0.79));
		scene.put(Form::box({0.24, 0.5, 0.24}, 0.03), stone, at(1.3));
		// Two dials a quarter turn apart are enough, as the view shows no more than two sides of
		// the clock tower. The dial's middle is 0.25 out, just past the wall at 0.24, and the
		// hands at 0.28 lie in front of it.
		for (double angle : {0.0, PI / 2}) {
			Basis turn = turned(Vec3(0, angle, 0));
			scene.put(Form::can(0.17, 0.02, 0.01), Stuff::neon({1, 0.93, 0.7}, 2),
				{turn * turned(Vec3(PI / 2, 0, 0)), Vec3(x, 1.5, z) + turn * Vec3(0, 0, 0.25)});
			for (const Vec3& hand : {Vec3(0, 0.055, 0), Vec3(0.04, -0.02, 0)})
				scene.put(Form::tube({Vec3(0, 0, 0), hand * 2.0f}, 0.012), Stuff::paint(BLACK, 0.5),
					{turn, Vec3(x, 1.5, z) + turn * Vec3(0, 0, 0.28)});
		}
		scene.put(Form::ball(0.27), gilt, at(1.84));
		scene.put(Form::can(0.016, 0.2), gilt, at(2.25));
	}
	void balloon(const Vec3& at, double size) {
		// Scales the offset as well as the part, so the balloon keeps its proportions at any size.
		auto place = [&](double y) { return Transform{Basis(float(size)), at + Vec3(0, y * size, 0)}; };
		auto envelope = Form::make({-0.55, -0.72, -0.55}, {0.55, 0.55, 0.55}, [](const Vec3& p) {
			return Distance::join(Distance::ball(p, 0.52f),
				Distance::rod(p, Vec3(0, -0.2f, 0), Vec3(0, -0.6f, 0), 0.4f, 0.1f), 0.12f);
		});
		scene.put(envelope, Stuff::paint(WHITE, 0.45), place(0), [](Stuff& stuff, const Vec3& p) {
			// The sine changes sign 16 times around, which makes eight red and eight cream
			// stripes.
			bool red = std::sin(std::atan2(p.z, p.x) * 8) > 0;
			stuff.color = red ? Color(0.92, 0.14, 0.16) : Color(1, 0.92, 0.72);
			stuff.glow = 0.35f * float(smoothstep(0.5, -0.6, p.y));
		});
		scene.put(Form::box({0.1, 0.07, 0.1}, 0.02), Stuff::paint({0.5, 0.3, 0.15}, 0.7), place(-0.92));
		for (float x : {-0.08f, 0.08f})
			for (float z : {-0.08f, 0.08f})
				scene.put(Form::tube({Vec3(x, 0, z), Vec3(x, 0.24, z)}, 0.008), Stuff::paint({0.3, 0.2, 0.1}, 0.7), place(-0.87));
		// The flame sits between the mouth of the envelope and the basket. It does not go through
		// place, so it scales its own height and radius.
		scene.lamp_ball(at - Vec3(0, 0.74 * size, 0), 0.03 * size, {1, 0.7, 0.3}, 60, Diorama::SEEN);
	}
	void lamp(double x, double z) {
		scene.put(Form::can(0.012, 0.19), Stuff::paint({0.15, 0.16, 0.22}, 0.4), Transform::at({x, 0.19, z}));
		scene.lamp_ball({x, 0.41, z}, 0.03, {1, 0.74, 0.4}, 55, Diorama::SEEN);
	}
};

}  // namespace

Picture Home::screen_city() {
	Diorama scene;
	Town town{scene};
	// Streets run where a coordinate is near these; a river crosses behind.
	const float STREETS[] = {-2.5f, 0.0f, 2.5f};
	// Distance to the middle of the nearest street. The same three positions serve both axes.
	auto off_street = [&](float v) {
		float near = 1e9f;
		for (float street : STREETS) near = std::min(near, std::abs(v - street));
		return near;
	};
	// The copied off_street still refers to the local STREETS, so this finish must not be used
	// after the function returns. The scene is shot before that.
	auto ground = [=](Stuff& stuff, const Vec3& at) {
		float x = off_street(at.x), z = off_street(at.z), near = std::min(x, z);
		float river = std::abs(at.x + at.z * 0.25f + 4.0f + Noise::soft(Vec3(at.z * 0.6f, 0, 0)) * 0.3f);
		// Tested first, so water wins over streets. Apart from its wobble, the river at z = 0 runs
		// from x = -4.62 to -3.38.
		if (river < 0.62f) {
			stuff.color = {0.1, 0.34, 0.6}, stuff.rough = 0.05f, stuff.shine = 1;
			stuff.normal += Vec3(Noise::soft(at * 9.0f), 0, Noise::soft(at * 9.0f + 5.0f)) * 0.08f;
			return;
		}
		if (near < 0.27f) {
			stuff.color = {0.2, 0.2, 0.28}, stuff.rough = 0.3f;
			// The nearer street decides which way its middle line runs. The sine breaks the line
			// into dashes that repeat about every 0.35.
			float along = x < z ? at.z : at.x;
			if (near < 0.018f && std::sin(along * 18) > 0) stuff.color = {0.95, 0.86, 0.6};
			return;
		}
		// Paving lies between 0.27 and 0.36 from the middle of a street, and grass beyond that.
		if (near < 0.36f) stuff.color = {0.72, 0.68, 0.64};
		else stuff.color = stuff.color * (1 + Noise::clouds(at * 3.0f, 3) * 0.35);
	};
	scene.put(Form::box({9, 0.2, 9}, 0.05), Stuff::paint({0.36, 0.66, 0.34}, 0.9), Transform::at({0, -0.2, 0}), ground);


	town.tower(-1.75, -1.75, 0.42, 1.2, {0.2, 0.36, 0.72});
	town.tower(-0.8, -1.85, 0.32, 0.85, {0.72, 0.36, 0.3});
	town.hall(-0.95, 0.95);
	town.balloon({1.1, 2.75, -1.2}, 0.85);
	town.tower(1.7, -1.65, 0.46, 1.05, {0.14, 0.5, 0.56});
	town.tower(0.8, -0.95, 0.3, 0.7, {0.85, 0.7, 0.5});
	town.shop(-0.75, -0.75), town.shop(-1.6, -0.8), town.shop(1.75, -0.7), town.shop(0.75, 0.75);
	town.house(-1.95, 0.7, 0.24), town.house(-1.95, 1.75, 0.24), town.house(1.7, 0.8), town.house(0.75, 1.75),
		town.house(1.75, 1.75);
	for (double x : {-3.3, 3.2})
		for (double z : {-1.7, -0.8, 0.8, 1.7}) town.house(x, z);
	for (double z : {-3.3, 3.2})
		for (double x : {-1.7, -0.8, 0.8, 1.7}) town.house(x, z);
	town.tower(0.85, -3.3, 0.4, 1.2, {0.8, 0.3, 0.45});
	town.tower(3.3, -3.2, 0.45, 0.9, {0.3, 0.4, 0.75});
	// These are tries, not trees: a spot too near a street or a building stays empty. The limit of
	// 0.46 keeps trunks 0.1 clear of the paving.
	for (int i = 0; i < 420; ++i) {
		double x = town.random.real(-4.6, 4.6), z = town.random.real(-4.6, 4.6);
		double near = std::min(off_street(float(x)), off_street(float(z)));
		if (near > 0.46) town.tree(x, z, town.random.real(0.6, 1.1));
	}
	// At 0.34 from the middle of the street the posts stand on the paving.
	for (double a : {-1.9, -0.6, 0.6, 1.9}) {
		town.lamp(a, 0.34), town.lamp(0.34, a);
	}
	// Cars keep 0.13 from the middle of their street, so each fills 0.06 to 0.20 of a side that is
	// 0.27 wide.
	town.car(0.13, 1.2, false, {0.95, 0.2, 0.2}), town.car(-0.13, -1.3, false, {1, 0.8, 0.2}),
		town.car(1.2, 0.13, true, {0.2, 0.7, 0.95});
	town.car(-1.5, -0.13, true, {0.95, 0.95, 0.95}), town.car(2.63, -0.9, false, {0.4, 0.9, 0.5});

	scene.lamp_panel({-5, 6, 11}, {0, 0, 0}, 4, 3, {1, 0.56, 0.3}, 34);
	scene.lamp_panel({4, 9, -6}, {0, 0, 0}, 8, 8, {0.35, 0.45, 1}, 3);
	scene.sky = [](const Vec3& way) {
		return glm::mix(Vec3(0.35f, 0.16f, 0.24f), Vec3(0.1f, 0.16f, 0.42f), glm::clamp(way.y * 1.4f, 0.0f, 1.0f));
	};

	// The eye is 9.9 from its target along both x and z, so both sets of streets slant alike and
	// the walls towards +x and +z show.
	Viewpoint view{{10, 8.8, 10}, {0.1, 0.75, 0.1}};
	view.tall = 4.9;
	return screen(scene, view);
}
