// The pictures from which one chooses a machine: the machines themselves, as they are played.
#include "art/paint/easel.h"
#include "art/studio/studio.h"
#include "engine/gpu/gpu.h"

#include <cstdio>

namespace {

// The large card of the tallest phones shows all of it. Shorter ones and the small cards show its
// whole width and cut it from below, and a little from above: sign and pile stand high in it.
constexpr Vec2i SIZE{964, 1284};
constexpr int FINER = 2;  // edges and glints are smoothed down from this
constexpr double QUALITY = 0.88;

constexpr double PITCH = 27, DISTANCE = 34, HEIGHT = 18;  // from afar, so that the sign is as large as the pile
constexpr double EXPOSURE = 1.25;                         // brighter than in play: it is seen small

struct Shot {
	const char* machine;
	double middle;  // how high above the table the camera looks
	int coins;      // played before
};
constexpr Shot SHOTS[] = {{"pusher", 1.7, 44}, {"tower", 1.85, 24}, {"pegs", 2.7, 44}};

Picture photograph(Gpu& gpu, const Shot& shot) {
	Tree tree;
	Studio studio(tree, shot.machine, SIZE);
	studio.play(shot.coins);
	Air& air = World::of(studio.stage)->air;
	air.exposure = EXPOSURE;
	air.sky->set("signs", 0.0);  // from as low as this, upright boards and panes would mirror them as blurred squares
	const Vec3 middle(0, shot.middle, 0);
	studio.stage.camera->set_position(middle + turned(Vec3(radians(-PITCH), 0, 0)) * Vec3(0, 0, DISTANCE));
	studio.look_at(middle, HEIGHT);
	return gpu.picture(tree, SIZE, SIZE * FINER).scaled(SIZE.x, SIZE.y).with_channels(3);
}

}  // namespace

int main(int count, char** arguments) {
	Seeds::fix(1);
	std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) {
		std::fprintf(stderr, "Nothing here can photograph the machines.\n");
		return 1;
	}
	std::vector<Painting> paintings;
	for (const Shot& shot : SHOTS)
		paintings.push_back({std::string("chooser/") + shot.machine + ".webp", [&] { return photograph(*gpu, shot); }, QUALITY});
	return Easel::paint(count, arguments, paintings);
}
