// A town without an empty lot that grows wherever it can. A step of its rules may take a tenth of the "table.tick_msec" of the
// coin table's bench on average. A frame is what it takes to show the town: the app's own work, without the graphics driver's.

#include "engine/gpu/gpu.h"
#include "src/city/view/city_view.h"
#include "tools/benches/msec.h"

using D = CityData;

static void build_up(CityWorld& town) {
	constexpr std::array<D::Kind, 8> LOTS = {D::RES, D::RES, D::COM, D::RES, D::IND, D::RES, D::PARK, D::RES};
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		town.kind[i] = at.y % 3 == 0 || at.x % 8 == 0 ? D::ROAD : at.x % 8 == 4 && at.y % 6 == 1 ? D::POWER : LOTS[at.x % 8];
		town.level[i] = D::is_zone(town.kind[i]) ? i % 3 : 0;
	}
	town.survey();
}

int main() {
	constexpr int STEPS = 10'000, FRAMES = 1200, REBUILT_EVERY = 400;
	const Vec2 PAGE(1080, 2400);
	CityWorld town;
	town.own_all();
	Msec frames;
	double sum = 0;
	for (int n = 0; n < STEPS; ++n) {
		if (n % REBUILT_EVERY == 0) build_up(town);
		const double start = Clock::real_seconds();
		town.step();
		sum += Clock::real_seconds() - start;
	}
	std::printf("city.step_msec: %.4f\n", sum * 1000 / STEPS);

	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	Tree tree;
	CityView& view = tree.root().make<CityView>();
	view.setup(town);
	for (int n = 0; n < FRAMES; ++n) {
		if (n % REBUILT_EVERY == 0) build_up(town), view.refresh();
		town.advance(tree.tick_length());
		const auto frame = [&] {
			tree.step(tree.tick_length());
			gpu->draw(tree, PAGE, Vec2i(PAGE));
		};
		if (n < 10) frame();
		else frames.time(frame);
	}
	frames.tell("city.full_frame_msec");
	std::printf("city.full_frame_msec_worst: %.4f\n", frames.at(1));
}
