#pragma once

#include "engine/geometry/world.h"
#include "engine/gpu/gpu.h"

#include <functional>

// Picture sheets: what a part of the app looks like, at a glance, as PNG files. One is a function in
// a file of this folder that puts things into a tree and takes pictures:
//
//	static Sheet coins("coins", [](Booth& booth) {
//		World& world = booth.fresh().make<World>();
//		...
//		booth.take("pile", {1080, 1400});
//	});
//
// CMakeLists.txt names it with the rooms it uses; `tools/sheet coins FOLDER` takes its pictures.
class Booth {
public:
	Booth(std::string folder, std::unique_ptr<Gpu> gpu) : folder_(std::move(folder)), gpu_(std::move(gpu)) {}

	Tree& tree() { return *tree_; }
	Gpu& gpu() { return *gpu_; }
	// Begins with an empty tree.
	Node& fresh();
	// Lets time pass for it.
	void wait(double seconds);
	// As FOLDER/NAME.png, that many pixels for a page of the same shape, 1080 wide unless told.
	void take(const std::string& name, const Vec2i& size, double page_width = 1080);
	// A picture that was put together.
	void keep(const std::string& name, const Picture& picture);

private:
	std::string folder_;
	std::unique_ptr<Gpu> gpu_;
	std::unique_ptr<Tree> tree_ = std::make_unique<Tree>();
};

class Sheet {
public:
	Sheet(const std::string& name, std::function<void(Booth&)> make);
};
