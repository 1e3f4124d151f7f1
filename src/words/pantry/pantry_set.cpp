/*
 * On entering the tree the scenery is built once: lamps and air, the painted wall with its shades,
 * the boards and the posts. Measures come from the plan, so wood and biscuits agree on where a
 * shelf's top is. Boards and posts are built in turned coordinates under nodes that turn them
 * back. At the end the boxes of rails and posts are handed over under the group name that the wood
 * materials also carry.
 */
#include "src/words/pantry/pantry_set.h"

#include "src/looks/parts.h"
#include "src/looks/room.h"
#include "src/words/pantry/pantry_plan.h"

using namespace PantryPlan;

static constexpr Vec2 WALL_SIZE{25, 44.8f};  // it fills the widest and the tallest page
static constexpr double WALL_MIDDLE = 7;
static const Vec2 BOARDS{4.5f, 1.1f};
// The rail reaches a little below the board's top, so no gap shows between them.
static const Vec3 RAIL_FROM{LEFT - 0.1, -RAIL_SUNK, 0}, RAIL_TO{RAIL_END, RAIL_HEIGHT, RAIL_FRONT};

static MaterialRef wood(const Color& tint, const Vec2& board, double wear) {
	return Surface::wood(GROUP, tint, {{"board", board}, {"wear", wear}, {"ao_reach", 0.32}});
}
// Of one piece.
static MaterialRef dark_wood() { return wood({0.58, 0.55, 0.5}, {0, 0}, 0.22); }

void PantrySet::enter() {
	Spatial::enter();
	light();
	hang_wall();
	saw_planks();
	raise_posts();
}

void PantrySet::light() {
	// The lamps below are placed even where no world is found; only the air is left out.
	if (World* world = World::of(*this)) {
		auto sky = std::make_shared<Material>("sky/gradient");
		sky->set("top", Color(0.46, 0.4, 0.34)).set("horizon", Color(0.62, 0.5, 0.4)).set("ground", Color(0.3, 0.2, 0.14));
		world->air = {.background = {0.04, 0.03, 0.025}, .sky = sky, .ambient_energy = 0.7, .reflection_energy = 0.3, .white = 5, .glow = 0.22, .glow_strength = 0.85,
		              .glow_bloom = 0.02, .glow_threshold = 1.1, .saturation = 1.06, .contrast = 1.06};
	}
	Light& key = Room::add_key(*this, -40, -30);
	key.color = {1.0, 0.92, 0.8};
	key.set_energy(1.5);
	key.shadow_distance = 60;
	const auto sun = [this](double pitch, double yaw, const Color& color, double energy, double specular) {
		Light& light = Room::add_rim(*this, pitch, yaw);
		light.color = color;
		light.set_energy(energy);
		light.specular = specular;
	};
	sun(-12, 38, {1.0, 0.9, 0.78}, 0.35, 0.1);
	sun(-22, 160, {0.9, 0.9, 1.0}, 0.5, 0.05);
}

void PantrySet::hang_wall() {
	const MaterialRef wall = Material::unlit({0.86, 0.81, 0.76}, Material::OPAQUE, Texture::load(WALL_ART));
	Parts::decal(*this, wall, WALL_SIZE, Transform::at({0, WALL_MIDDLE, WALL}));

	// Each board keeps the light of the room off the wall below it.
	auto shade = std::make_shared<Material>("words/wall_shade");
	shade->blend = Material::MIX;
	// Row -1 stands for the ceiling board: its top less BOARD is exactly CEILING. The shades hang
	// 0.02 before the wall, so that the two surfaces don't fight for the same depth.
	for (int row = -1; row < ROWS; ++row)
		Parts::decal(*this, shade, {RIGHT - LEFT + 1, 1.7}, Transform::at({0, behind(shelf_top(row) - BOARD) - 0.8, WALL + 0.02}));
}

// Grain runs along a mesh's own z, so the boards are sawn that way and then turned.
void PantrySet::saw_planks() {
	Spatial& planks = make<Spatial>("Planks");
	planks.set_angles({0, PI / 2, 0});
	Kit kit = Kit::cached("words planks", 3);
	// Undoes the quarter turn of the node: a point (5, 0, 1) is stored as (-1, 0, 5), and the node
	// brings it back to (5, 0, 1). Everything in this kit must go through it, the lathe's places
	// too.
	const auto turned_in = [](const Vec3& p) { return Vec3(-p.z, p.y, p.x); };
	const auto board = [&](const Vec3& from, const Vec3& to, const MaterialRef& material, double radius) {
		kit.box(turned_in(from), turned_in(to), material, radius);
	};
	const MaterialRef oak = wood({1.0, 1.1, 0.95}, BOARDS, 0.3), dark = dark_wood(), knob = wood({0.6, 0.5, 0.44}, {1.2f, 0.5f}, 0);

	// Heights count from the foot of the post, which is sunk into the board like the rail: POST is
	// 0.05 + 0.26 = 0.31.
	constexpr double POST = RAIL_SUNK + RAIL_HEIGHT, BALL = 0.115, MIDDLE = POST + 0.025 + 0.7 * BALL;
	Kit::Profile stop = {{0, 0}, {0.14, 0}, {0.14, POST - 0.02}, {0.155, POST}, {0.155, POST + 0.025}};
	for (int i = 0; i <= 8; ++i) {
		// The ball starts where its sine is -0.7, which is the very height of the collar's upper
		// rim, so it sits on the collar. It ends at the top with radius zero.
		const double angle = lerp(std::asin(-0.7), PI / 2, i / 8.0);
		// Rounding could make the last cosine slightly negative, and a radius must not be.
		stop.emplace_back(BALL * std::max(std::cos(angle), 0.0), MIDDLE + BALL * std::sin(angle));
	}
	for (int row = 0; row < ROWS; ++row) {
		const Vec3 top(0, shelf_top(row), 0);
		board(top + Vec3(LEFT, -BOARD, -DEPTH / 2), top + Vec3(RIGHT, 0, DEPTH / 2), oak, 0.05);
		board(top + RAIL_FROM, top + RAIL_TO, dark, 0.06);
		kit.lathe(stop, 20, knob, Transform::at(turned_in(top + Vec3(RAIL_END, -RAIL_SUNK, RAIL_FRONT / 2))));
	}
	board({-5.85, CEILING, -1.2}, {5.85, CEILING + 0.4, 1.35}, dark, 0.08);
	board({-6.15, COUNTER - 0.4, -1.3}, {6.15, COUNTER, 3.3}, oak, 0.08);
	board({-6.05, COUNTER - 4, -1.1}, {6.05, COUNTER - 0.4, 3.1}, wood({0.58, 0.55, 0.5}, BOARDS, 0.22), 0.06);
	kit.commit(planks);
}

void PantrySet::raise_posts() {
	Spatial& posts = make<Spatial>("Posts");
	// The posts' height runs along the mesh's x axis, and this turn stands them up.
	posts.set_angles({0, 0, PI / 2});
	Kit kit = Kit::cached("words posts", 4);
	std::vector<Aabb> boxes;
	for (int row = 0; row < ROWS; ++row) {
		const Vec3 top(0, shelf_top(row), 0);
		// These boxes are in the set's own coordinates, not in the turned ones of the mesh. The
		// extra 0.14 takes in most of the knob at the rail's end.
		boxes.push_back(Parts::box_between(top + RAIL_FROM, top + RAIL_TO + Vec3(0.14, 0, 0)));
	}
	// The left post ends at LEFT and the right one begins at RIGHT, so both touch the ends of the
	// boards.
	for (double x : {LEFT - 0.32, RIGHT}) {
		const Vec3 from(x, COUNTER, -1.15), to(x + 0.32, CEILING + 0.35, 1.15);
		const auto turned_in = [](const Vec3& p) { return Vec3(p.y, -p.x, p.z); };
		kit.box(turned_in(from), turned_in(to), dark_wood(), 0.06);
		boxes.push_back(Parts::box_between(from, to));
	}
	kit.commit(posts);
	// The list is handed over whole, after both loops have added to it.
	Surface::set_occluders(GROUP, boxes);
	Surface::surround(*this, GROUP);
}
