/*
 * Builds a hall of cabinets and renders it into one tall picture. Hall holds the forms that repeat
 * and the methods that place a cabinet, an arch or a wall sign; Home::backdrop() calls them in
 * loops that step away along -z, then adds floor, walls, ceiling, the far star and the lamps.
 * Cabinets, arches and the star bring lamps of their own besides their glowing surfaces. The film
 * is brushed, then bloomed, then developed, in that order.
 */
#include "home.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"

// The arcade at night: an aisle between lit cabinets, under arches of neon, on a polished floor.
// Lengths are in metres; the aisle runs away from the player along -z.
namespace {

const Color PINK(1, 0.16, 0.55), CYAN(0.1, 0.8, 1), PURPLE(0.55, 0.2, 1), WARM(1, 0.66, 0.3);
constexpr double AISLE = 2.35, WALL = 3.7, CEILING = 6.2, END = -30;

// A cabinet as seen from the side: foot, deck, leaning screen, head. It faces +z.
float outline(float y, float z) {
	// The boxes are centred at x = 0 and 1 wide to each side, so x doesn't matter and the result
	// is a flat outline in y and z. The callers give it a thickness.
	float body = Distance::box(Vec3(0, y - 1.0f, z + 0.2f), Vec3(1, 1.0f, 0.36f), 0.06f);
	float deck = Distance::box(Vec3(0, y - 0.92f - (z - 0.2f) * 0.2f, z - 0.24f), Vec3(1, 0.11f, 0.3f), 0.05f);
	float head = Distance::box(Vec3(0, y - 1.92f, z + 0.06f), Vec3(1, 0.19f, 0.48f), 0.06f);
	return std::min({body, deck, head});
}

FormRef side_panel() {
	return Form::make({-0.03, 0, -0.62}, {0.03, 2.13, 0.62}, [](const Vec3& p) {
		// The outline is grown by 0.03, so the panels stand out around the body like a border.
		return std::max(outline(p.y, p.z) - 0.03f, std::abs(p.x) - 0.03f);
	}, 0.9f);
}
FormRef inside() {
	return Form::make({-0.42, 0, -0.6}, {0.42, 2.1, 0.6}, [](const Vec3& p) {
		// The body ends at 0.42, just where the panels start: they sit at 0.45 and are 0.03 thick
		// to each side.
		return std::max(outline(p.y, p.z), std::abs(p.x) - 0.42f);
	}, 0.9f);
}

// What runs on the machines far away: bands and blobs of colour.
Finish game(const Color& color, int seed) {
	// Colour and seed are captured by copy, so the finish stays valid after this call has
	// returned.
	return [=](Stuff& stuff, const Vec3& at) {
		Vec2 cell = glm::floor(Vec2(at) * 18.0f);
		// The screen is 0.28 high to each side of its middle, so sky runs from about 0.05 to 0.95:
		// nearly the whole way from dark to full colour.
		float dice = Noise::dot(int(cell.x), int(cell.y), seed), sky = at.y * 1.6f + 0.5f;
		Color ground = lerp(color * 0.25, color, clamped(sky, 0, 1));
		// The second kind of blob swaps the channels round, which gives each machine a contrasting
		// colour made from its own light.
		stuff.color = dice > 0.86f ? WHITE : dice > 0.7f ? Color(color.b, color.r, color.g) : ground;
		stuff.glow = dice > 0.7f ? 3.2f : 1.6f;
	};
}

// The floor: stone in two colours, with brass stars and lines let in.
void polished(Stuff& stuff, const Vec3& at) {
	const float TILE = 0.9f, LINE = 0.488f, STAR = 0.2f;
	// Adding a half before the floor centres each tile on its index: p = 1.0 falls in cell 1 with
	// in = 0.1. So in stays within 0.45 of the middle.
	Vec2 p(at.x, at.z), cell = glm::floor(p / TILE + 0.5f), in = p - cell * TILE;
	// 400 is even and leaves the chequer as it is, while it lifts the sum above zero for the whole
	// floor.
	bool dark = int(cell.x + cell.y + 400) & 1;
	stuff.color = dark ? Color(0.09, 0.05, 0.15) : Color(0.3, 0.1, 0.34);
	stuff.shine = 1;
	bool star = dark && Flat::star(in, STAR) < 0, line = std::max(std::abs(in.x), std::abs(in.y)) > TILE * LINE;
	// Brass replaces the entire material. The normal and the added roughness must come after this,
	// or the metal would lose its unevenness.
	if (star || line) stuff = Stuff::metal_of(star ? Color(0.9, 0.6, 0.25) : Color(0.8, 0.5, 0.25), star ? 0.22 : 0.3);
	// Nobody ever polished it quite even.
	stuff.normal = Vec3(Noise::soft(at * 2.2f) * 0.012f, 1, Noise::soft(at * 2.2f + 9.0f) * 0.012f);
	stuff.rough += Noise::clouds(at * 3.0f, 3) * 0.08f;
}

// Keeps only a reference, so the Diorama must outlive it. The forms are made once here and shared
// by all cabinets and arches.
struct Hall {
	Diorama& scene;
	FormRef panel = side_panel(), body = inside(), bulb = Form::ball(0.032f);

	void cabinet(const Vec3& at, double turn, const Color& paint, const Color& light, int seed) {
		Basis basis = turned(Vec3(0, turn, 0));
		// Takes places in the cabinet's own axes. The lean is applied first, about the part
		// itself, and then the turn of the whole cabinet.
		auto place = [&](const Vec3& p, double lean = 0) { return Transform{basis * turned(Vec3(lean, 0, 0)), at + basis * p}; };
		scene.put(body, Stuff::paint(paint * 0.3, 0.3), place({0, 0, 0}));
		for (double side : {-0.45, 0.45}) scene.put(panel, Stuff::paint(paint, 0.18), place({side, 0, 0}));
		scene.put(Form::box({0.35, 0.28, 0.02}, 0.02), Stuff::paint(light, 0.1), place({0, 1.4, 0.2}, -0.2), game(light, seed));
		scene.put(Form::box({0.41, 0.13, 0.02}, 0.02), Stuff::neon(light.lightened(0.3), 3.2), place({0, 1.93, 0.43}));
		scene.put(Form::box({0.14, 0.2, 0.01}, 0.02), Stuff::metal_of({0.5, 0.5, 0.55}, 0.3), place({0, 0.4, 0.17}));
		for (double x : {-0.05, 0.05})
			scene.put(Form::box({0.02, 0.035, 0.01}), Stuff::neon({1, 0.25, 0.1}, 5), place({x, 0.48, 0.185}));
		scene.put(Form::ball(0.045), Stuff::paint({0.9, 0.1, 0.15}, 0.1), place({-0.2, 1.17, 0.3}));
		for (int i = 0; i < 3; ++i)
			scene.put(Form::ball(0.035), Stuff::neon(i == 1 ? WARM : light, 2), place({0.05 + 0.11 * i, 1.05, 0.32}));
		// The lamp hangs in front of the screen and aims forward and a little down, so the
		// screen's colour falls on the floor.
		Vec3 front = at + basis * Vec3(0, 1.45, 0.35);
		scene.lamp_panel(front, front + basis * Vec3(0, -0.25, 1), 0.7, 0.6, light, 6, Diorama::SOFT);
	}

	// Neon from one wall over the ceiling to the other.
	void arch(double z, const Color& color, double glow) {
		std::vector<Vec3> way{{-WALL + 0.25, 2.6, z}};
		for (int i = 0; i <= 36; ++i) {
			// Runs from PI to 0, left to right, so the bow joins the two upright ends in order.
			// Its top is at 3.5 + 2.2 = 5.7, below the ceiling.
			double angle = PI * (1 - i / 36.0);
			way.push_back({(WALL - 0.25) * std::cos(angle), 3.5 + 2.2 * std::sin(angle), z});
		}
		way.push_back({WALL - 0.25, 2.6, z});
		scene.put(Form::tube(way, 0.035), Stuff::neon(color, glow));
		scene.lamp_ball({0, 4.6, z}, 0.5, color, 9, Diorama::SOFT);
		// Bulbs run along it.
		for (int i = 1; i < 28; ++i) {
			double angle = PI * i / 28;
			scene.put(bulb, Stuff::neon(WARM, 6), Transform::at({(WALL - 0.5) * std::cos(angle),
				3.4 + 2.05 * std::sin(angle), z - 0.3}));
		}
	}

	// Shapes of neon on the walls.
	void wall_sign(double side, double z, int corners, const Color& color) {
		std::vector<Vec3> way;
		// A star needs an outer and an inner point for each corner: 5 corners make 10 points, by
		// turns 0.5 and 0.24 out. Zero corners make a ring of 24.
		int points = corners ? corners * 2 : 24;
		for (int i = 0; i < points; ++i) {
			double angle = TAU * i / points, far = corners && i % 2 ? 0.24 : 0.5;
			// With x at zero the shape lies flat against a side wall.
			way.push_back({0, far * std::cos(angle), far * std::sin(angle)});
		}
		scene.put(Form::tube(way, 0.028, true), Stuff::neon(color, 6), Transform::at({side * (WALL - 0.16), 3.05, z}));
	}
};

}  // namespace

Picture Home::backdrop() {
	const int WIDTH = 1080, HEIGHT = 2640;
	Diorama scene;
	Hall hall{scene};

	const Color PAINTS[] = {{0.7, 0.06, 0.12}, {0.05, 0.4, 0.5}, {0.4, 0.1, 0.65}, {0.85, 0.35, 0.05}, {0.1, 0.2, 0.7},
		{0.75, 0.12, 0.42}};
	const Color LIGHTS[] = {WARM, CYAN, PINK, {1, 0.4, 0.15}, {0.3, 0.5, 1}, PURPLE, {0.25, 1, 0.6}};
	for (int i = 0; i < 17; ++i)
		for (double side : {-1.0, 1.0}) {
			// A number of its own for each cabinet, also used as the seed. Stepping by 5 through 6
			// paints and by 3 through 7 lights repeats a pair only after 42, so the 34 cabinets
			// all differ.
			int kind = i * 2 + (side > 0);
			// A quarter turn would face straight across the aisle; 0.42 less turns the screens
			// toward the player too.
			hall.cabinet({side * AISLE, 0, 0.6 - i * 1.35}, -side * (PI / 2 - 0.42), PAINTS[kind * 5 % 6],
				LIGHTS[kind * 3 % 7], kind);
		}
	const Color NEON[] = {PINK, PURPLE, CYAN};
	for (int i = 0; i < 10; ++i) hall.arch(1.2 - i * 2.7, NEON[i % 3], 5);

	for (int i = 0; i < 9; ++i)
		for (double side : {-1.0, 1.0}) hall.wall_sign(side, -0.2 - i * 2.7, i % 3 == 1 ? 0 : 5, LIGHTS[(i * 2 + (side > 0)) % 7]);

	// The slab is 0.1 thick to each side of its centre, which puts its upper face at y = 0, where
	// the cabinets stand.
	scene.put(Form::box({WALL, 0.1, 20}), Stuff::paint(BLACK, 0.1), Transform::at({0, -0.1, -12}), polished);

	for (double side : {-1.0, 1.0})
		scene.put(Form::box({0.1, 4, 20}), Stuff::paint({0.16, 0.06, 0.26}, 0.5), Transform::at({side * WALL, 4, -12}));
	scene.put(Form::box({WALL, 0.1, 20}), Stuff::paint({0.08, 0.04, 0.14}, 0.35), Transform::at({0, CEILING, -12}));

	// A star glows at the far end.
	scene.put(Form::box({WALL, 4, 0.1}), Stuff::paint({0.4, 0.1, 0.3}, 0.5), Transform::at({0, 4, END + 5}));
	auto star = Form::make({-1.5, -1.5, -0.05}, {1.5, 1.5, 0.05}, [](const Vec3& p) {
		return std::max(Flat::star(Vec2(p), 1.35f), std::abs(p.z) - 0.05f);
	}, 0.9f);
	scene.put(star, Stuff::neon({1, 0.76, 0.4}, 5), Transform::at({0, 3.1, END + 5.3}));
	scene.lamp_ball({0, 3.1, END + 7}, 0.8, WARM, 12, Diorama::SOFT);

	// What the hall behind the player throws on the floor and the first cabinets.
	scene.lamp_panel({0, 5.5, 5.5}, {0, 0, 1}, 4, 2, {1, 0.5, 0.75}, 3.5, Diorama::SOFT);
	scene.lamp_panel({0, 5, 1.5}, {0, 0, -4}, 4, 2, {0.6, 0.5, 1}, 2.5, Diorama::SOFT);

	scene.haze = {.color = {0.36, 0.12, 0.42}, .half_way = 26, .most = 0.85};
	scene.sky = [](const Vec3&) { return Vec3(0.09f, 0.05f, 0.15f); };

	// Eye and aim are at the same height, so the view is level and upright edges stay upright.
	Viewpoint view{{0, 1.75, 4.6}, {0, 1.75, 0}};
	view.field = 88;
	view.shift = {0, 0.08};
	// The shot's size comes from Quality and may differ from the picture's; developing is given
	// the final size.
	Film film = scene.shoot(view, Quality::side(WIDTH), Quality::side(HEIGHT), 16);
	film.brushed(1, 0.75);
	film.bloom(0.2, 0.06);
	return film.developed({}, WIDTH, HEIGHT);
}
