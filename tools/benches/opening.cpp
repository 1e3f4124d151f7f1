// The longest frame while a game opens from the arcade floor, each in a process of its own, as after the app's start: all of
// the app's own work, rules and picture, the graphics driver's left out. It plays in real time, since much is made beside
// the main loop. The floor's own is that of the app's start; the coin pusher's other machines go by their ids.
//
//	build/benches/opening [GAME ...]

#include "engine/gpu/gpu.h"
#include "engine/ui/touches.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/floor/home_screen.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/ui/curtain.h"
#include "tests/support/user_folder.h"
#include "tools/benches/hand.h"
#include "tools/benches/msec.h"
#include "tools/given.h"

#include <sys/wait.h>
#include <unistd.h>

#include <thread>

namespace {

constexpr double LOOKS_ON = 2, OPENS = 5;  // seconds
const Vec2 PAGE(1080, 2400);

// Plays for so long at the display's pace; answers its frames.
Msec play(Tree& tree, Gpu& gpu, double seconds) {
	Msec frames;
	double before = Clock::real_seconds();
	for (const double until = before + seconds; before < until;) {
		std::this_thread::sleep_for(std::chrono::duration<double>(before + 1.0 / 60 - Clock::real_seconds()));
		const double now = Clock::real_seconds(), passed = std::min(now - std::exchange(before, now), 0.25);
		frames.time([&] {
			tree.step(passed);
			gpu.draw(tree, PAGE, Vec2i(PAGE));
		});
	}
	return frames;
}

void measure(const std::string& name) {
	open_arcade(PAGE);
	Clock::release();
	Scenes::add(Lobby::SCENE, [] { return std::make_unique<HomeScreen>(); });
	const UserFolder folder;
	const std::unique_ptr<Gpu> gpu = Gpu::off_screen();
	if (!gpu) return;
	Screen::warm_up = [&gpu](Node& branch, double most_msec) { return gpu->warm(branch, most_msec); };
	Tree tree;
	tree.root().make<Curtain>();
	Lobby::open_lobby(tree);
	Msec frames = play(tree, *gpu, LOOKS_ON);
	if (name != Lobby::SCENE.text()) {
		if (Machines::is_known(name)) {  // as the machine chooser does
			Machines::pending = name;
			Lobby::open_game(tree, "pusher");
		} else {
			Touches::tap(tree, "Cabinet_" + name);
		}
		frames = play(tree, *gpu, OPENS);
	}
	std::printf("%s.longest_msec: %.1f\n", name.c_str(), frames.at(1));
	std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
	std::vector<Id> names = {Lobby::SCENE}, wanted;
	for (const Games::Game& game : Games::ALL) names.emplace_back(game.id);
	for (Id machine : Machines::ids())
		if (machine != Machines::DEFAULT) names.push_back(machine);
	for (int place = 1; place < count; ++place) wanted.push_back(given(count, arguments, place, names));
	for (const Id name : wanted.empty() ? names : wanted) {
		if (const pid_t child = fork()) {
			waitpid(child, nullptr, 0);
			continue;
		}
		measure(name.text());
		std::_Exit(0);
	}
}
