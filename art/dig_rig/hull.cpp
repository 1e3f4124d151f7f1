/*
 * Builds the body of the rig for a given look and renders it. body picks one of ten functions,
 * which fills a fresh Hull: it sets the window's outline, lays the shell with the window cut
 * through, and adds trim, frame, skirt and nose; body then takes the picture. The outline has to
 * be set before shell and frame, since both copy it when called. Shapes are distances, negative
 * inside, so min unites them and max keeps what they have in common.
 */
#include "art/paint/noise.h"
#include "rig.h"

// Ten hulls, one for each tier. All are 2 long, about 1 high, and stand on y = 0 with the same joints: a window to look
// out of, a flat roof and a deck behind it for what the yard screws on, and a nose that carries the drill. Each is a
// machine of its own, so that its tier is told by its outline alone.
namespace {

using Rig::INK, Rig::STEEL, Rig::YELLOW;
using Outline = std::function<float(const Vec2&)>;  // how far from the window's edge; negative inside

// The window's middle. Every outline is measured from it, but the cabs are placed by their own
// numbers and won't follow if it moves.
constexpr Vec2 WINDOW{0.18, 0.63};

struct Hull {
	Diorama scene;
	Outline window;
	double tall = 1;  // of the picture, for a length of 2
	Stuff paint = Rig::lacquer(), steel{.color = STEEL.darkened(0.12), .rough = 0.3f, .metal = 0.8f}, dark = Stuff::paint(INK, 0.35),
		copper{.color = {0.9, 0.42, 0.2}, .rough = 0.2f, .metal = 0.6f};

	static Outline round(double radius) {
		return [=](const Vec2& p) { return glm::length(p - WINDOW) - float(radius); };
	}
	static Outline square(const Vec2& half, double corner) {
		return [=](const Vec2& p) {
			// Measures to a box shrunk by the corner, then takes the corner off again, which
			// rounds it. With half 0.25 by 0.18 and corner 0.06, a point 0.25 to the right gives q
			// = (0.06, -0.12) and 0.06 + 0 - 0.06 = 0, on the edge. The corner must not exceed the
			// smaller half.
			const Vec2 q = glm::abs(p - WINDOW) - half + float(corner);
			return glm::length(glm::max(q, 0.0f)) + std::min(std::max(q.x, q.y), 0.0f) - float(corner);
		};
	}

	// A shell around everything that is said of it, with the window cut through.
	void shell(const Form::Far& far, const Stuff& stuff, float care = 0.8f, const Finish& finish = Rig::used) {
		// window = window copies the outline as it is now; setting Hull::window afterwards changes
		// neither this form nor its finish.
		scene.put(Form::make({-1.1, -0.05, -0.7}, {1.1, 1.6, 0.7}, [far, window = window](const Vec3& p) {
			// Sides that bulge a little take the light from above down to the ground.
			const Vec3 full(p.x, p.y, p.z * (1 + 0.34f * (p.y - 0.45f) * (p.y - 0.45f) + 0.03f * p.x * p.x));
			// Stretching z draws the sides in away from y = 0.45: at y = 1 the factor is 1 + 0.34
			// * 0.3025 = 1.10, so a wall given at 0.46 ends at about 0.42. The window is cut by x
			// and y alone and so goes through both sides.
			return Distance::cut(far(full), window(Vec2(p.x, p.y)), 0.015f);
		}, care, 32), stuff, {}, [finish, window = window](Stuff& skin, const Vec3& p) {
			if (finish) finish(skin, p);
			// Points close to the outline but away from the outer sides belong to the wall laid
			// open by the cut. They are painted last, which replaces whatever the finish did
			// there.
			const bool in_wall = window(Vec2(p.x, p.y)) < 0.03f && std::abs(p.z) < 0.4f;
			if (in_wall) skin = Stuff::paint({0.16, 0.1, 0.08}, 0.7);
		});
	}
	void box(const Vec3& at, const Vec3& half, double edge, const Stuff& stuff, const Vec3& turn = {0, 0, 0}, const Finish& finish = {}) {
		scene.put(Form::box(half, float(edge)), stuff, {turned(turn), at}, finish);
	}
	// Its axis points at the eye.
	void knob(const Vec3& at, double radius, double half, const Stuff& stuff, double edge = 0.01) {
		scene.put(Form::can(float(radius), float(half), float(edge)), stuff, {turned(Vec3(PI / 2, 0, 0)), at});
	}
	void bolts(const Vec3& from, const Vec3& to, int count, double radius, const Stuff& stuff) {
		// One ball of radius 1 serves every bolt of every hull; the Basis scales it to size.
		static const FormRef BALL = Form::ball(1);
		for (int i = 0; i < count; ++i)
			scene.put(BALL, stuff, {Basis(float(radius)), lerp(from, to, double(i) / std::max(1, count - 1))});
	}
	void bolts_around(const Vec3& middle, double reach, int count, double radius, const Stuff& stuff) {
		for (int i = 0; i < count; ++i) {
			// The half step keeps bolts off the horizontal: of 12, the first is at 15 degrees, not
			// 0.
			const double angle = TAU * (i + 0.5) / count;
			bolts(middle + Vec3(std::cos(angle), std::sin(angle), 0) * reach, {}, 1, radius, stuff);
		}
	}
	// Around the window.
	void frame(double z, double thick, const Stuff& stuff) {
		const float t = float(thick);
		// A band along the outline, from 0.6 t inside it to 1.4 t outside; for t = 0.03 that is
		// 0.018 and 0.042. In depth it runs from z - 0.19 to z + 0.05, so with z near the shell's
		// side most of it is sunk in the wall.
		const auto ring = [t, window = window](const Vec3& p) {
			const Vec2 q(std::abs(window(Vec2(p.x, p.y)) - t * 0.4f) - t + 0.012f, std::abs(p.z + 0.07f) - 0.12f + 0.012f);
			return glm::length(glm::max(q, 0.0f)) + std::min(std::max(q.x, q.y), 0.0f) - 0.012f;
		};
		scene.put(Form::make({-0.4, 0.1, -0.2}, {0.8, 1.2, 0.06}, ring, 0.9f), stuff, Transform::at({0, 0, z}));
	}
	// The bracket that carries the drive head, and the bumper that it hangs in.
	void nose(const Stuff& stuff) {
		box({0.93, 0.34, 0}, {0.07, 0.2, 0.4}, 0.03, stuff);
		box({0.97, 0.36, 0.2}, {0.05, 0.11, 0.2}, 0.03, dark);
		knob({0.8, 0.53, 0.5}, 0.05, 0.05, stuff);
	}
	// Over the tread.
	void skirt(const Stuff& stuff, double z = 0.56) {
		// z is the half depth and has to reach past the foot of the shell: the bunker's foot is at
		// 0.6, and it passes 0.63.
		box({0, 0.09, 0}, {0.98, 0.05, z}, 0.03, stuff);
		box({0, 0.155, z - 0.02}, {0.96, 0.012, 0.03}, 0.01, steel);
	}
	Picture taken() {
		const double above = 6;
		// The view is 2.06 wide and 1.03 * tall high, with its middle at half of that, so the
		// ground stays on the lower edge whatever tall is. The pressure hull's 1.06 gives 305 rows
		// and 1.09 units, enough for its hatch at 1.08.
		return Rig::shot(scene, {.width = 576, .height = int(std::lround(288 * tall)), .wide = 2.06, .middle = {0, 0.515 * tall, 0},
			.above = above});
	}
};

void striped(Stuff& stuff, const Vec3& p) {
	stuff.color = std::sin((p.x + p.y) * 30) > 0 ? INK : YELLOW;
	// The point counts from the part's own middle. The striped boxes sit at y 0.24 and 0.28, so
	// adding 0.25 gives used about the height they have on the hull.
	Rig::used(stuff, p + Vec3(0, 0.25, 0));
}

// A box given by two opposite corners, from being the lower in all three axes. {-0.34, 0.3, -0.46}
// to {0.62, 0.95, 0.46} becomes a middle of (0.14, 0.625, 0) and halves of (0.48, 0.325, 0.46).
float slab(const Vec3& p, const Vec3& from, const Vec3& to, float edge) {
	return Distance::box(p - (from + to) * 0.5f, (to - from) * 0.5f, edge);
}

// Two of beans, once. It leaks where the opener went.
void tin_can(Hull& hull) {
	hull.window = Hull::round(0.215);
	hull.shell([](const Vec3& p) {
		// Lying, with its ribs.
		const float ribs = 0.012f * std::cos(p.x * 52) * float(smoothstep(0.86, 0.7, std::abs(p.x + 0.03f)));
		// Squeezing z by 0.72 makes the can deeper than it is high, 0.37 / 0.72 = 0.51. The ribs,
		// 0.12 apart, have faded out before the ends at x = -0.93 and 0.87, where the tin rings
		// go.
		const float can = std::max(glm::length(Vec2(p.y - 0.42f, p.z * 0.72f)) - 0.37f - ribs, std::abs(p.x + 0.03f) - 0.9f);
		const float cab = Distance::can(p - Vec3(0.14f, 0.66f, 0), 0.46f, 0.26f, 0.03f);
		return Distance::join(can, cab, 0.05f) * 0.9f;
	}, hull.paint, 0.7f, [](Stuff& stuff, const Vec3& p) {
		Rig::used(stuff, p);
		if (p.z < 0.1f || p.x < -0.36f || p.x > -0.13f) return;
		if (p.y < 0.62f) stuff.color = {0.93, 0.88, 0.75}, stuff.rough = 0.5f;  // what is left of the label
		if (p.y < 0.62f && glm::length(Vec2(p.x + 0.245f, p.y - 0.43f) * Vec2(1.15, 0.9)) < 0.08f) stuff.color = {0.86, 0.12, 0.07};
	});
	const Stuff tin = Stuff::metal_of({0.86, 0.86, 0.84}, 0.24);
	for (double x : {-0.93, 0.87})
		hull.scene.put(Form::make({-0.42, -0.06, -0.6}, {0.42, 0.06, 0.6},
			[](const Vec3& p) { return Distance::ring(p * Vec3(1, 1, 0.72f), 0.37f, 0.03f); }, 0.7f), tin,
			{turned(Vec3(0, 0, PI / 2)), {x, 0.42, 0}});
	// Its lid is the roof, still hinged.
	hull.scene.put(Form::can(0.5, 0.03, 0.02), tin, {turned(Vec3(0, 0, 0.04)), {0.14, 0.93, 0}});
	hull.scene.put(Form::make({-0.5, -0.05, -0.5}, {0.5, 0.05, 0.5}, [](const Vec3& p) { return Distance::ring(p, 0.36f, 0.022f); }), tin,
		Transform::at({0.14, 0.955, 0}));
	hull.frame(0.43, 0.03, tin);
	// Mended with what was there.
	hull.box({-0.52, 0.5, 0.5}, {0.17, 0.13, 0.02}, 0.01, tin, {-0.25, 0, 0.12});
	for (double x : {-0.15, 0.15})
		for (double y : {-0.1, 0.1}) hull.bolts({-0.52 + x, 0.5 + y + 0.12 * x, 0.53 - 0.12 * y}, {}, 1, 0.02, hull.dark);
	hull.skirt(hull.dark);
	hull.nose(tin);
}

// Three boxes united by a plain min, which keeps their seams sharp. The straps and rivets are
// placed against the chassis side at z = 0.52, so they must move with it.
void riveted(Hull& hull) {
	hull.window = Hull::square({0.25, 0.18}, 0.06);
	hull.shell([](const Vec3& p) {
		const float low = slab(p, {-0.94f, 0.12f, -0.52f}, {0.9f, 0.5f, 0.52f}, 0.04f),
			deck = slab(p, {-0.9f, 0.3f, -0.45f}, {-0.2f, 0.8f, 0.45f}, 0.05f);
		return std::min({low, deck, slab(p, {-0.34f, 0.3f, -0.46f}, {0.62f, 0.95f, 0.46f}, 0.06f)});
	}, hull.paint);
	hull.box({0.14, 0.95, 0}, {0.54, 0.035, 0.52}, 0.025, hull.dark);
	for (double x : {-0.88, -0.36, 0.84}) hull.box({x, 0.31, 0.525}, {0.035, 0.19, 0.015}, 0.01, hull.steel);
	hull.box({-0.02, 0.475, 0.525}, {0.9, 0.028, 0.015}, 0.01, hull.steel);
	hull.bolts({-0.8, 0.475, 0.545}, {0.78, 0.475, 0.545}, 13, 0.019, hull.steel);
	for (double x : {-0.88, -0.36, 0.84}) hull.bolts({x, 0.19, 0.545}, {x, 0.4, 0.545}, 4, 0.019, hull.steel);
	hull.bolts({-0.82, 0.76, 0.455}, {-0.42, 0.76, 0.455}, 5, 0.019, hull.steel);
	hull.frame(0.485, 0.035, hull.steel);
	hull.skirt(hull.dark);
	hull.nose(hull.steel);
}

// A boiler with a cab.
void boilerplate(Hull& hull) {
	hull.window = Hull::square({0.22, 0.19}, 0.19);
	hull.shell([](const Vec3& p) {
		const float boiler = std::max(glm::length(Vec2(p.y - 0.5f, p.z * 0.85f)) - 0.36f, std::abs(p.x + 0.45f) - 0.5f);
		// Holding the height at 0 below y = 0.5 gives straight walls under a round top: half width
		// 0.42 / 0.82 = 0.51, crown at 0.92.
		const float arch = std::max(glm::length(Vec2((p.x - 0.17f) * 0.82f, std::max(p.y - 0.5f, 0.0f))) - 0.42f, std::abs(p.z) - 0.47f);
		return std::min({boiler, std::max(arch, 0.15f - p.y), slab(p, {-0.95f, 0.12f, -0.52f}, {0.92f, 0.42f, 0.52f}, 0.08f)}) * 0.9f;
	}, hull.paint, 0.75f);
	// The hoops share the boiler's squeeze of 0.85 on z and have a radius of 0.37 against its
	// 0.36, so they grip it all round.
	for (double x : {-0.92, -0.66, -0.4})
		hull.scene.put(Form::make({-0.45, -0.05, -0.55}, {0.45, 0.05, 0.55}, [](const Vec3& p) {
			return std::max(std::abs(glm::length(Vec2(p.x, p.z * 0.85f)) - 0.37f) - 0.018f, std::abs(p.y) - 0.03f);
		}, 0.8f), hull.copper, {turned(Vec3(0, 0, PI / 2)), {x, 0.5, 0}});
	hull.scene.put(Form::can(0.08, 0.12, 0.02), hull.dark, Transform::at({-0.8, 0.88, 0.1}));
	hull.scene.put(Form::can(0.11, 0.03, 0.015), hull.copper, Transform::at({-0.8, 0.97, 0.1}));
	hull.frame(0.47, 0.04, hull.copper);
	hull.bolts_around({WINDOW.x, WINDOW.y, 0.53}, 0.245, 10, 0.014, hull.steel);
	hull.bolts({-0.85, 0.22, 0.53}, {0.84, 0.22, 0.53}, 15, 0.018, hull.copper);
	hull.skirt(hull.dark);
	hull.nose(hull.copper);
}

void armoured(Hull& hull) {
	hull.window = [](const Vec2& p) {  // a wedge, narrow toward the nose
		const Vec2 q = p - WINDOW;
		// Each term is a slanted side or a pair of them, and the largest wins. Half the height is
		// 0.15 - 0.1 * q.x: 0.176 at the left, 0.125 at the right. The values away from the edge
		// matter too, since shell and frame use them as a distance.
		return std::max({std::abs(q.y) - 0.15f + q.x * 0.1f, -q.x - 0.26f + q.y * 0.5f, q.x - 0.25f + q.y * 0.5f}) * 0.9f;
	};
	const auto plates = [](const Vec3& p) {
		// Folding z makes both sides at once. They are upright up to y = 0.3 and then lean in, to
		// a half depth of 0.35 at roof height.
		const Vec3 q(p.x, p.y, std::abs(p.z));
		const float lean = q.z - 0.56f + std::max(q.y - 0.3f, 0.0f) * 0.32f;
		const float back = -q.x - 1.02f + std::abs(q.y - 0.35f) * 0.35f, front = q.x - 0.97f + std::max(q.y - 0.38f, 0.0f) * 0.85f;
		// Flat ahead of x = -0.3, then falling by 0.6 for each unit back: at x = -0.8 the roof is
		// at 0.65.
		const float roof = std::max(q.y - 0.95f, q.y - 0.95f + (-q.x - 0.3f) * 0.6f);
		return std::max({lean, back, front, roof, 0.1f - q.y}) * 0.8f;
	};
	hull.shell(plates, hull.paint, 0.85f);
	// Plates over plates.
	for (const auto& [x, wide] : {std::pair(-0.62, 0.29), {0.0, 0.29}, {0.6, 0.27}}) {
		hull.box({x, 0.31, 0.56}, {wide, 0.15, 0.025}, 0.02, hull.steel, {-0.04, 0, 0},
			[](Stuff& stuff, const Vec3& p) { stuff.rough += 0.25f * float(Noise::clouds(p * 9.0)); });
		for (double side : {-1.0, 1.0}) hull.bolts({x + side * (wide - 0.05), 0.22, 0.59}, {x + side * (wide - 0.05), 0.4, 0.585}, 2, 0.022,
			hull.dark);
	}
	hull.box({-0.66, 0.72, 0.4}, {0.2, 0.02, 0.03}, 0.01, hull.dark, {-0.3, 0, 0.0});
	hull.box({-0.66, 0.65, 0.42}, {0.2, 0.02, 0.03}, 0.01, hull.dark, {-0.3, 0, 0.0});
	hull.frame(0.5, 0.04, hull.steel);
	hull.skirt(hull.steel, 0.6);
	hull.nose(hull.steel);
}

// The same three-box plan as riveted, with rounder edges. The cage's two posts end exactly where
// its top rail begins and ends, so the three tubes have to be moved together.
void hardplate(Hull& hull) {
	hull.window = Hull::square({0.27, 0.19}, 0.05);
	hull.shell([](const Vec3& p) {
		const float low = slab(p, {-0.96f, 0.1f, -0.56f}, {0.94f, 0.52f, 0.56f}, 0.1f),
			deck = slab(p, {-0.96f, 0.3f, -0.48f}, {-0.26f, 0.84f, 0.48f}, 0.11f);
		return std::min({low, deck, slab(p, {-0.38f, 0.3f, -0.48f}, {0.68f, 0.98f, 0.48f}, 0.12f)});
	}, hull.paint);
	hull.box({0, 0.24, 0.565}, {0.93, 0.07, 0.02}, 0.015, Stuff::paint(YELLOW, 0.3), {0, 0, 0}, striped);
	// A cage that would hold a mountain.
	for (const auto& [a, b] : {std::pair(Vec3(-0.4, 0.45, 0.5), Vec3(-0.32, 1.0, 0.46)), {Vec3(0.74, 0.45, 0.5), Vec3(0.62, 1.0, 0.46)},
		{Vec3(-0.32, 1.0, 0.46), Vec3(0.62, 1.0, 0.46)}})
		hull.scene.put(Form::tube({a, b}, 0.042f), hull.dark);
	for (int i = 0; i < 4; ++i) hull.box({-0.67, 0.48 + 0.075 * i, 0.485}, {0.2, 0.018, 0.02}, 0.008, hull.dark);
	hull.frame(0.485, 0.035, hull.steel);
	hull.skirt(hull.dark, 0.6);
	hull.nose(hull.steel);
}

// Walls first, then somebody thought of a slit.
void bunker(Hull& hull) {
	hull.window = Hull::square({0.3, 0.12}, 0.05);
	hull.shell([](const Vec3& p) {
		const float low = slab(p, {-1.0f, 0.1f, -0.6f}, {0.96f, 0.46f, 0.6f}, 0.05f),
			middle = slab(p, {-0.92f, 0.3f, -0.54f}, {0.84f, 0.74f, 0.54f}, 0.06f);
		return std::min({low, middle, slab(p, {-0.42f, 0.5f, -0.46f}, {0.66f, 1.0f, 0.46f}, 0.08f)});
	}, hull.paint);
	const Stuff concrete = Stuff::paint({0.55, 0.55, 0.56}, 0.85);
	const Finish rough = [](Stuff& stuff, const Vec3& p) { stuff.color = stuff.color * (1 + 0.5 * Noise::clouds(p * 8.0, 4)); };
	hull.box({0.18, 0.8, 0.5}, {0.42, 0.05, 0.12}, 0.03, concrete, {0.2, 0, 0}, rough);  // a brow
	hull.box({0.18, 0.465, 0.56}, {0.4, 0.035, 0.06}, 0.02, concrete, {0, 0, 0}, rough);
	for (double x : {-0.86, 0.78}) hull.box({x, 0.4, 0.58}, {0.1, 0.26, 0.06}, 0.03, concrete, {0, 0, 0}, rough);
	hull.box({-0.45, 0.28, 0.61}, {0.26, 0.08, 0.015}, 0.01, Stuff::paint(YELLOW, 0.3), {0, 0, 0}, striped);
	hull.bolts({-0.12, 0.28, 0.61}, {0.62, 0.28, 0.61}, 6, 0.03, hull.steel);
	hull.frame(0.54, 0.03, hull.steel);
	hull.skirt(hull.steel, 0.63);
	hull.nose(hull.steel);
}

void deep_shell(Hull& hull) {
	hull.window = Hull::round(0.225);
	hull.shell([](const Vec3& p) {
		const float egg = Distance::egg(p - Vec3(0, 0.5f, 0), {0.98f, 0.43f, 0.6f}),
			tower = Distance::egg(p - Vec3(0.14f, 0.62f, 0), {0.5f, 0.39f, 0.5f});
		// Peaks at x = 0 and x = -0.6. Adding to a distance takes material away, so this cuts two
		// grooves 0.012 deep, across egg and tower alike.
		const float grooves = 0.012f * float(smoothstep(0.02, 0.0, std::abs(std::abs(p.x + 0.3f) - 0.3f)));
		return Distance::join(egg, tower, 0.12f) + grooves;
	}, hull.paint, 0.7f);
	// A fin, and fins to steer by that nobody asked for.
	hull.scene.put(Form::make({-0.5, -0.1, -0.05}, {0.4, 0.4, 0.05}, [](const Vec3& p) {
		// Four limits, of which the largest wins: thickness, top, a leading edge that leans back
		// from x = 0.15 at the foot to -0.075 at the top, and a trailing edge.
		return std::max({std::abs(p.z) - 0.025f, p.y - 0.3f, p.x * 0.8f + p.y * 0.6f - 0.12f, -p.x - 0.34f + p.y * 0.2f}) * 0.9f;
	}, 0.8f), hull.copper, Transform::at({-0.62, 0.72, 0}));
	hull.box({-0.78, 0.44, 0.42}, {0.16, 0.02, 0.12}, 0.015, hull.copper, {0, 0.2, 0.1});
	hull.frame(0.52, 0.05, hull.copper);
	hull.bolts_around({WINDOW.x, WINDOW.y, 0.585}, 0.25, 12, 0.016, hull.steel);
	for (double x : {-0.45, -0.2}) hull.knob({x, 0.5, 0.56}, 0.06, 0.04, hull.copper),
		hull.knob({x, 0.5, 0.6}, 0.038, 0.02, Stuff::neon({0.35, 0.95, 1}, 1.1));
	hull.skirt(hull.dark, 0.58);
	hull.nose(hull.copper);
}

void pressure_hull(Hull& hull) {
	hull.tall = 1.06;
	hull.window = Hull::round(0.28);
	hull.shell([](const Vec3& p) {
		const float ball = Distance::ball((p - Vec3(0.18f, 0.6f, 0)) * Vec3(1, 1, 0.85f), 0.45f);
		const float barrel = std::max(glm::length(Vec2(p.y - 0.46f, p.z * 0.8f)) - 0.36f, std::abs(p.x + 0.42f) - 0.5f);
		return Distance::join(std::min(ball, slab(p, {-0.9f, 0.1f, -0.54f}, {0.92f, 0.4f, 0.54f}, 0.1f)),
			Distance::join(barrel, Distance::egg(p - Vec3(-0.86f, 0.46f, 0), {0.16f, 0.34f, 0.4f}), 0.05f), 0.03f);
	}, hull.paint, 0.7f);
	for (double x : {-0.82, -0.6, -0.38})
		hull.scene.put(Form::make({-0.45, -0.08, -0.55}, {0.45, 0.08, 0.55}, [](const Vec3& p) {
			const Vec2 q(std::abs(glm::length(Vec2(p.x, p.z * 0.8f)) - 0.37f), std::abs(p.y));
			return (std::max(q.x - 0.04f, q.y - 0.035f)) * 0.9f;
		}, 0.8f), hull.steel, {turned(Vec3(0, 0, PI / 2)), {x, 0.46, 0}});
	hull.frame(0.44, 0.06, hull.steel);
	hull.bolts_around({WINDOW.x, WINDOW.y, 0.53}, 0.325, 12, 0.026, hull.copper);
	hull.scene.put(Form::can(0.2, 0.05, 0.03), hull.steel, Transform::at({0.16, 1.03, 0}));
	// The dial is stacked toward the eye, and each layer must clear the last: the rim ends at z =
	// 0.6, the face at 0.62, and the needle lies at 0.625.
	hull.knob({-0.6, 0.36, 0.56}, 0.09, 0.04, hull.copper);
	hull.knob({-0.6, 0.36, 0.6}, 0.065, 0.02, Stuff::paint({0.95, 0.93, 0.86}, 0.2));
	hull.box({-0.58, 0.375, 0.625}, {0.035, 0.006, 0.004}, 0.002, Stuff::paint({0.85, 0.1, 0.08}, 0.3), {0, 0, 0.7});
	hull.skirt(hull.steel, 0.58);
	hull.nose(hull.steel);
}

// Ribs of black iron, and something violet behind them that isn't a lamp.
void abyss_plate(Hull& hull) {
	hull.tall = 1.08;
	hull.window = [](const Vec2& p) {
		const Vec2 q = glm::abs(p - WINDOW);
		// A hexagon, flat at top and bottom. (0.866, 0.5) is the unit normal of one slanted side,
		// and the abs above yields the other three. It is 0.21 to each side and 0.21 / 0.866 =
		// 0.24 to the corners.
		return std::max(q.x * 0.866f + q.y * 0.5f, q.y) - 0.21f;
	};
	hull.shell([](const Vec3& p) {
		const Vec3 q(p.x, p.y, std::abs(p.z));
		const float low = Distance::egg(q - Vec3(0, 0.36f, 0), {1.0f, 0.34f, 0.62f}),
			back = Distance::egg(q - Vec3(-0.42f, 0.52f, 0), {0.56f, 0.4f, 0.52f});
		return Distance::join(std::min(low, slab(q, {-0.36f, 0.3f, -0.46f}, {0.66f, 1.0f, 0.46f}, 0.16f)), back, 0.04f);
	}, hull.paint, 0.7f);
	const Stuff iron = Stuff::metal_of({0.24, 0.23, 0.3}, 0.3), glow = Stuff::neon({0.72, 0.3, 1}, 2.6);
	for (int i = 0; i < 4; ++i) {
		const double x = -0.88 + 0.2 * i, top = 0.72 + 0.075 * i;
		hull.scene.put(Form::tube({{x + 0.03, 0.16, 0.6}, {x, 0.42, 0.63}, {x + 0.04, top - 0.05, 0.5}, {x + 0.1, top + 0.12, 0.28}},
			0.042f), iron);
		if (i < 3) hull.scene.put(Form::tube({{x + 0.13, 0.26, 0.585}, {x + 0.11, 0.44, 0.575}, {x + 0.13, 0.6 + 0.03 * i, 0.52}}, 0.018f),
			glow);
	}
	for (double x : {0.42, 0.62, 0.8}) hull.scene.put(Form::tube({{x, 0.16, 0.6}, {x + 0.02, 0.36, 0.58 - 0.15 * (x - 0.3)}}, 0.036f),
		iron);
	hull.frame(0.52, 0.055, iron);
	hull.scene.put(Form::tube({{-0.3, 1.04, 0.3}, {0.2, 1.06, 0.34}, {0.66, 1.0, 0.3}, {0.88, 0.72, 0.28}}, 0.04f), iron);
	hull.skirt(iron, 0.6);
	hull.nose(iron);
}

// Everything, twice, in gold.
void unreasonable(Hull& hull) {
	hull.tall = 1.14;
	hull.window = Hull::square({0.28, 0.21}, 0.14);
	hull.shell([](const Vec3& p) {
		const float low = slab(p, {-1.0f, 0.1f, -0.58f}, {0.96f, 0.54f, 0.58f}, 0.16f),
			deck = Distance::egg(p - Vec3(-0.55f, 0.55f, 0), {0.46f, 0.36f, 0.5f});
		return Distance::join(std::min(low, slab(p, {-0.4f, 0.3f, -0.5f}, {0.7f, 1.02f, 0.5f}, 0.18f)), deck, 0.08f);
	}, hull.paint, 0.8f);
	const Stuff gold{.color = {1, 0.7, 0.16}, .rough = 0.18f, .metal = 0.4f, .shine = 1}, chrome = Stuff::metal_of({0.92, 0.94, 1}, 0.08),
		glow = Stuff::neon({0.8, 0.4, 1}, 2.4);
	// Pipes like an organ's.
	for (int i = 0; i < 4; ++i) {
		const double x = -0.92 + 0.13 * i, top = 0.82 + 0.07 * i;
		hull.scene.put(Form::tube({{x + 0.06, 0.5, 0.5}, {x, top - 0.1, 0.42}, {x, top + 0.06, 0.4}}, 0.05f), chrome);
		hull.scene.put(Form::can(0.066, 0.025, 0.01), gold, Transform::at({x, top + 0.1, 0.4}));
	}
	hull.box({-0.02, 0.36, 0.575}, {0.94, 0.15, 0.02}, 0.015, Rig::lacquer({0.26, 0.06, 0.5}));
	for (double y : {0.21, 0.51}) hull.box({-0.02, y, 0.59}, {0.95, 0.022, 0.02}, 0.012, gold);
	for (double x : {-0.62, -0.2, 0.62}) {
		hull.knob({x, 0.36, 0.6}, 0.085, 0.03, gold);
		hull.knob({x, 0.36, 0.63}, 0.058, 0.03, glow, 0.02);
	}
	hull.frame(0.54, 0.055, gold);
	hull.box({0.15, 1.035, 0}, {0.56, 0.035, 0.5}, 0.02, gold);
	for (int i = 0; i < 5; ++i) {  // it crowned itself
		const double x = -0.34 + 0.25 * i;
		// The tooth's half width shrinks by 0.75 per unit of height, from 0.115 to almost nothing
		// at 0.15. Its foot at y = 1.04 is sunk in the gold roof, whose top is at 1.07.
		hull.scene.put(Form::make({-0.12, 0, -0.04}, {0.12, 0.15, 0.04},
			[](const Vec3& p) { return std::max(std::abs(p.x) - 0.115f + p.y * 0.75f, std::abs(p.z) - 0.03f) * 0.75f; }, 0.8f), gold,
			Transform::at({x, 1.04, 0.46}));
		hull.bolts({x, 1.18, 0.46}, {}, 1, 0.032, i % 2 ? hull.paint : glow);
	}
	hull.skirt(gold, 0.62);
	hull.nose(gold);
}

}  // namespace

// look is an index into HULLS and must be 0 to 9, as operator[] checks nothing; the order of the
// list is what gives each number its hull. Each call starts from a new Hull, so nothing that one
// function sets, such as tall, reaches the next.
Picture Rig::body(int look) {
	static constexpr std::array<void (*)(Hull&), 10> HULLS = {tin_can, riveted, boilerplate, armoured, hardplate, bunker, deep_shell,
		pressure_hull, abyss_plate, unreasonable};
	Hull hull;
	HULLS[look](hull);
	return hull.taken();
}
