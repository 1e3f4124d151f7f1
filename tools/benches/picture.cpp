// A full scene of the coin pusher, without a window: 240 coins in nine batches that move in every
// frame, a cabinet of nine meshes between two neighbours, glass, bulbs, and a page of 120 items.

#include "engine/base/random.h"
#include "engine/canvas/item.h"
#include "engine/geometry/drawn.h"
#include "engine/geometry/world.h"
#include "engine/gpu/gpu.h"
#include "tools/given.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>

namespace {

class Plate : public CanvasItem {
	void draw(Canvas& canvas) override {
		canvas.box({.fill = Color(0.15, 0.1, 0.25, 0.8), .border = 2, .border_color = Color(1, 0.8, 0.3), .radius = 12},
				   {0, 0, 160, 44});
		canvas.text("8,960", {16, 33}, {.size = 30});
	}
};

std::vector<Instances*> fill(World& world) {
	world.air.sky = std::make_shared<Material>("sky/gradient");
	Camera& camera = world.make<Camera>();
	camera.set_position({0, 11, 13});
	camera.look_at({0, 1, 0});
	Light& sun = world.make<Light>("", Light::SUN);
	sun.casts_shadow = true;
	sun.set_angles({-1, 0.4, 0});
	for (int i = 0; i < 5; ++i) world.make<Light>().set_position({i * 2 - 4, 3, 1});

	world.make<MeshNode>("", Mesh::plane({40, 40}), Material::plain(Color(0.2, 0.12, 0.3), 0.9)).shadow = Drawn::NO_SHADOW;
	for (int cabinet = -1; cabinet <= 1; ++cabinet)
		for (int part = 0; part < 9; ++part) {
			MeshNode& node =
				world.make<MeshNode>("", Mesh::box({0.3 + part * 0.1, 2, 6}), Material::plain(Color(0.1 * part, 0.3, 0.5)));
			node.set_position({cabinet * 9 + (part % 2 ? 4 : -4), 1, part * 0.2 - 2});
			if (cabinet) node.shadow = Drawn::NO_SHADOW;
		}
	for (int side : {-1, 1}) {
		MaterialRef glass = Material::plain(Color(0.8, 0.9, 1, 0.1), 0.05);
		MeshNode& pane = world.make<MeshNode>("", Mesh::box({0.1, 4, 7}), glass);
		pane.set_position({side * 3.8, 2, 0});
	}
	MeshRef mesh = Mesh::cylinder(0.5, 0.5, 0.14, 32);
	std::vector<Instances*> batches;
	for (int kind = 0; kind < 9; ++kind) {
		Instances& coins = world.make<Instances>("", mesh, Material::plain(Color(1, 0.5 + kind * 0.05, 0.3), 0.3, 1));
		coins.set_count(kind ? 10 : 160);
		batches.push_back(&coins);
	}
	return batches;
}

}  // namespace

int main(int count, char** arguments) {
	Vec2i size(given(count, arguments, 1, 540), given(count, arguments, 2, 1200));
	constexpr int FRAMES = 12;
	auto gpu = Gpu::off_screen();
	if (!gpu) return 1;
	Tree tree;
	std::vector<Instances*> batches = fill(tree.root().make<World>());
	for (int i = 0; i < 120; ++i) tree.root().make<Plate>().set_position({i % 6 * 175 + 20, i / 6 * 60 + 20});
	Vec2 page(1080, 1080.0 * size.y / size.x);
	World::set_page(page);
	Random random(1);
	double given = 0, worked = 0;
	for (int frame = -5; frame < FRAMES; ++frame) {
		for (Instances* coins : batches)
			for (int i = 0; i < coins->count(); ++i)
				coins->set_placement(i, Transform::at(Vec3(random.real(-3.4, 3.4), random.real(0.1, 0.6), random.real(-3, 3))));
		std::clock_t began = std::clock();
		gpu->picture(tree, page, size);
		if (frame < 0) continue;
		worked += 1000.0 * (std::clock() - began) / CLOCKS_PER_SEC;
		given += gpu->counts().msec;
	}
	const DrawCounts& counts = gpu->counts();
	std::printf("draw calls: %d\n  seen: %d\n  shadows: %d\n  page: %d\n  developing: %d\n", counts.all(), counts.visible,
				counts.shadow, counts.page, counts.developing);
	std::printf("GPU memory, MB: %.1f\n", counts.memory / 1e6);
	std::printf("ms until all is given to the driver: %.2f\n", given / FRAMES);
	std::printf("ms of all processors together, a software driver's drawing included: %.0f\n", worked / FRAMES);
}
