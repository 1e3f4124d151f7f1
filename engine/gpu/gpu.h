#pragma once

#include "engine/geometry/screen.h"
#include "engine/tree/tree.h"

#include <functional>
#include <memory>

// Draws the tree: views into their textures, the scene's world, then the page's items over it. It
// works in the OpenGL ES 3 context that is current when it is made, or in one of its own without a
// window. All that it keeps there is made from plain data when first needed, and again whenever the
// context turns out to be a new one.
class Gpu {
public:
	Gpu();
	~Gpu();
	// One with a context of its own, without a window. Null, and logged, where the machine has no such thing.
	static std::unique_ptr<Gpu> off_screen();

	// Draws a picture of `size` pixels that shows the whole page. False when nobody asked for a new one
	// since the last (see Redraw): then nothing is drawn, and there is nothing to swap. In a larger
	// window it stands `beside` pixels from the edges, which stay black. Before anything new is drawn into
	// the window `ready` is called.
	bool draw(Tree& tree, const Vec2& page, const Vec2i& size, const Vec2i& beside = {0, 0}, const std::function<void()>& ready = [] {});
	// Draws the same and answers its pixels. The window keeps what it shows.
	Picture picture(Tree& tree, const Vec2& page, const Vec2i& size);

	// Builds what the branch needs to be drawn (shaders, meshes, pictures), so that nothing is built
	// in play. Stops when the time is over; true when all is done.
	bool warm(Node& branch, double most_msec = 1e9);
	// Gets a large picture ready for the page, a little in each frame; true once it is.
	bool send(const Texture& picture, double most_msec);

	// Forgets all that was kept in the context, because the phone took it away or will.
	void context_lost();

	// What the last picture took.
	const DrawCounts& counts() const { return counts_; }

private:
	struct Context;
	struct Inside;
	std::unique_ptr<Context> own_;
	std::unique_ptr<Inside> inside_;
	DrawCounts counts_;
	const void* context_ = nullptr;
	const void* scene_ = nullptr;  // the one that was drawn last
	uint64_t asked_ = 0;  // Redraw's count at the last picture
	Vec2 page_{0, 0};
	Vec2i size_{0, 0};
	Vec2i beside_{0, 0};

	explicit Gpu(std::unique_ptr<Context> own);
	void prepare();
	void show(const Vec2i& beside);
	void draw_all(Tree& tree, const Vec2& page, unsigned frame, const Vec2i& size, const std::function<void()>& ready);
};
