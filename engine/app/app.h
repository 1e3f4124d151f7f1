#pragma once

#include "engine/app/computer.h"
#include "engine/app/input.h"
#include "engine/base/workers.h"
#include "engine/geometry/picture.h"
#include "engine/tree/tree.h"

class Gpu;
class Window;
struct WindowWish;
union SDL_Event;

// What a process may be started with, as "--fenk URL" or "--fenk=URL": see StartArguments::value.
struct StartWord {
	std::string name, value;  // as --help shows them; one without a value stands alone
	std::string help;
	bool (*fits)(std::string_view value) = nullptr;  // another one is refused
};

// The running app: its one tree, what it is seen, heard and touched through, and the loop that
// moves it.
//
//	int main(int count, char** arguments) {
//		App app(count, arguments);
//		Scenes::add("lobby", [] { return std::make_unique<LobbyScene>(); });
//		app.tree().root().make<Spot>();  // lives as long as the app
//		return app.run("lobby");
//	}
//
// With a display it opens a window. Without one it plays on and keeps its newest picture in a file.
// With --drive it obeys commands (see Drive), in simulated time.
class App {
public:
	// How the process ends when another one has the same user folder open.
	static constexpr int ALREADY_OPEN = 3;

	// Files, clock, seeds and whether anything is drawn are settled here, before any node is made. What the process was
	// started with must be known to the engine or among the games' words.
	App(int count, char** arguments, const std::vector<StartWord>& words = {});
	~App();
	App(const App&) = delete;

	// Until the app is left; the process's exit code.
	int run(Id start);

	Tree& tree() { return tree_; }
	Input& input() { return input_; }
	Computer& computer() { return *computer_; }

	// One frame of so many seconds, with its sound. In the background no time passes for the tree.
	void step(double delta);
	// What passed since the last picture, and what was done to the app meanwhile. However slow pictures are, play goes on
	// in frames of about a sixtieth of a second, with touches and knocks spread among them: no tap is lost, and nothing
	// falls slower.
	void catch_up(double passed, const std::vector<SDL_Event>& events);
	// The whole screen as it is now; nothing where nothing is drawn.
	std::optional<Picture> picture();

private:
	// Ends after all that gives workers something to do, and before what they read: that goes with the process.
	struct WorkersEnd {
		~WorkersEnd() { Workers::finish(); }
	} workers_end_;
	std::shared_ptr<Computer> computer_ = std::make_shared<Computer>();
	Tree tree_;
	Input input_{tree_, *computer_};
	std::unique_ptr<Window> window_;
	std::unique_ptr<Gpu> gpu_;
	bool driven_ = false, workers_hang_ = false;
	std::string passing_folder_;  // the user data of a driven app that was given none

	void open_window(const WindowWish& wish);
	void fit(const Vec2& window, const Vec2i& pixels);
	Vec2i beside_{0, 0};  // pixels of the window that the page leaves free at either side, and above and below
	// A picture of a processor that is late is shown when the next one begins: until then it goes on drawing, while the game
	// moves on.
	bool unseen_ = false;
	void show_unseen();
	void play();
};
