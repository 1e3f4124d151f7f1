#pragma once

#include "engine/gpu/gpu.h"
#include "tests/support/user_folder.h"
#include "tools/benches/hand.h"

#include <vector>

// A screen at a phone's size that a benchmark of pictures looks at.
struct Scene {
	std::string name;
	std::function<Node&(Tree&)> open;
	double seconds;  // of play before it is worth looking at
};

// Those that the start's arguments name, or all: the games, the home screen, and moments that cost more than a game's first.
// The coin pusher comes first.
std::vector<Scene> wanted_scenes();

// One of them, open and played until then. Every run plays the same game.
class OpenScene {
public:
	static const Vec2 PAGE;

	explicit OpenScene(const Scene& scene);
	void step();  // plays on for a frame, which wants to be drawn
	void draw(const Vec2i& size = Vec2i(PAGE)) { gpu_->draw(tree_, PAGE, size); }
	Picture picture(const Vec2i& size = Vec2i(PAGE)) { return gpu_->picture(tree_, PAGE, size); }
	const DrawCounts& counts() const { return gpu_->counts(); }

private:
	const UserFolder folder_;
	const std::unique_ptr<Gpu> gpu_ = Gpu::off_screen();
	Tree tree_;
	Hand play_;
};
