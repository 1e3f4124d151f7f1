// All plush animals: together, and each from near by, from the front and from behind.
#include "src/looks/room.h"
#include "src/prizes/plush/butter_art.h"
#include "src/prizes/prizes.h"
#include "tools/sheets/sheet.h"

static World& lit_world(Booth& booth) {
	World& world = booth.fresh().make<World>();
	world.air = Room::air(Room::sky());
	Room::add_key(world, -48, 30);
	Room::add_rim(world, -35, 190).set_energy(0.6);
	return world;
}

static void show_all(Booth& booth, const std::string& name, double turn, size_t first, size_t count) {
	constexpr int ACROSS = 4;
	World& world = lit_world(booth);
	const auto& ids = Prizes::ids();
	// Places count from the start of the page, four to a row around the middle: the sixth has
	// column 1 and row 1, so x is -0.8 and y is 0. The last page ends with the list, even if that
	// leaves it short.
	for (size_t i = first; i < std::min(first + count, ids.size()); ++i) {
		const int at = static_cast<int>(i - first);
		MeshNode& plush = world.make<MeshNode>("Plush", ButterArt::plush_mesh(ids[i]), ButterArt::plush_material());
		plush.set_transform({turned(Vec3(0.12, turn, 0)), {(at % ACROSS - 1.5) * 1.6, (1 - at / ACROSS) * 1.45, 0}});
	}
	Camera& camera = world.make<Camera>();
	camera.set_position({0, 1.2, 14});
	camera.look_at({0, 0.06, 0});
	camera.angle = 18.5;
	booth.take(name, {1600, 1150}, 1600);
}

static Sheet sheet("plush", [](Booth& booth) {
	for (int page : {0, 1}) show_all(booth, "plush_" + std::to_string(page + 1), 0.35, page * 11, 11);
	// The turn is in radians: 2.6 is about 149 degrees, which shows the back at a slant, as 0.35
	// shows the front.
	for (int page : {0, 1}) show_all(booth, "behind_" + std::to_string(page + 1), 2.6, page * 11, 11);
});
