#include "engine/geometry/surroundings.h"
#include "tests/engine/gpu/booth.h"

#include <numeric>

namespace {

int brightness(const Picture& picture, double x) {
	const uint8_t* at = picture.at(static_cast<int>(x * picture.width), picture.height / 2);
	return std::accumulate(at, at + 3, 0);
}

}  // namespace

// What lamps and bars send is known for places all over a room, and looked up there.
TEST_F(GpuTest, InARoomBarsAndLampsLightWhatIsNearThem) {
	World& world = this->world();
	world.air.ambient_energy = world.air.reflection_energy = 0;
	const MaterialRef matt = Material::plain(WHITE, 1);
	world.make<MeshNode>("", Mesh::quad({2, 2}), matt);
	auto near = std::make_shared<Surroundings>();
	near->boxes = {{{0, 0, -1}, {1, 1, 0.5f}}};
	near->bars = {{{-0.9f, -1, 0.4f}, {-0.9f, 1, 0.4f}, {0.1f, 0.1f, 0.1f}}};
	Node& place = world.make<Surrounded>(near);
	const Picture by_bar = picture();
	EXPECT_GT(brightness(by_bar, 0.1), brightness(by_bar, 0.9) + 60);
	EXPECT_GT(brightness(by_bar, 0.9), 0);

	near->bars.clear();
	EXPECT_EQ(brightness(picture(), 0.1), 0);
	Light& lamp = world.make<Light>();
	lamp.set_position({0.8, 0, 0.7});
	lamp.set_energy(0.3);
	const Picture by_lamp = picture();
	EXPECT_GT(brightness(by_lamp, 0.9), brightness(by_lamp, 0.1) + 30);

	// Much the same as where each pixel asks the lamp itself.
	place.free_now();
	const Picture by_pixel = picture();
	for (double x : {0.2, 0.5, 0.8}) EXPECT_NEAR(brightness(by_lamp, x), brightness(by_pixel, x), 90) << x;
}
