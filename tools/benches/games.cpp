// The eight games as the phone's bench has them, each in the middle of play by its bot: the app's own work on a frame,
// all of it, rules and picture (the graphics driver's left out), and how many draw calls a picture takes.
//
//	build/benches/games [GAME ...]

#include "engine/base/random.h"
#include "engine/base/workers.h"
#include "engine/gpu/gpu.h"
#include "engine/tree/redraw.h"
#include "src/common/games.h"
#include "src/online/arcade.h"
#include "src/pusher/scene/opening.h"
#include "tests/support/user_folder.h"
#include "tools/benches/hand.h"
#include "tools/benches/msec.h"
#include "tools/given.h"

#include <filesystem>

namespace {

constexpr double FRAME = 1.0 / 60;
constexpr int OPENING = 15 * 60, MEASURED = 10 * 60;  // frames
const Vec2 PAGE(1080, 2400);

void measure(Gpu& gpu, const char* name, Id id) {
	const UserFolder folder;
	Seeds::fix(7);
	Arcade::pending_daily = {{"date", Opening::BENCH_DATE}, {"seed", 7}};
	Tree tree;
	Node& scene = tree.root().add(Scenes::make(id));
	tree.set_scene(&scene, id);
	const Hand play = hand_on(scene);
	Msec frames;
	double draw_calls = 0;
	for (int i = 0; i < OPENING + MEASURED; ++i) {
		Workers::settle(10);
		Clock::advance(FRAME);
		play();
		Redraw::ask();
		const auto frame = [&] {
			tree.step(FRAME);
			gpu.draw(tree, PAGE, Vec2i(PAGE));
		};
		if (i < OPENING) {
			tree.step(FRAME);
			continue;
		}
		frames.time(frame);
		draw_calls += gpu.counts().all();
	}
	frames.tell(std::string(name) + ".frame_msec");
	std::printf("%s.draw_calls: %.0f\n", name, draw_calls / MEASURED);
	std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
	std::vector<Id> names, wanted;
	for (const Games::Game& game : Games::ALL) names.emplace_back(game.id == "vuzaredadarod" ? "claw" : game.id);
	for (int place = 1; place < count; ++place) wanted.push_back(given(count, arguments, place, names));
	open_arcade(PAGE);
	const std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return 1;
	for (size_t i = 0; i < names.size(); ++i)
		if (wanted.empty() || std::ranges::count(wanted, names[i])) measure(*gpu, names[i].text().c_str(), Games::ALL[i].scene);
}
