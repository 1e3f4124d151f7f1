#pragma once

#include "engine/base/maths.h"

#include <memory>

struct SDL_Window;

// The window with its OpenGL ES context.
class Window {
public:
	// Upright, as high as the display allows, unless told otherwise. Null where there is no display.
	static std::unique_ptr<Window> open(Vec2i size = {0, 0});
	~Window();
	Window(const Window&) = delete;

	Vec2i size() const;    // in the units that the mouse moves in
	Vec2i pixels() const;
	double frame_length() const;  // of its display, in seconds
	void show();           // what was drawn
	bool lost() const;     // its display ended, as when somebody logs out: the next question to it ends the process

private:
	SDL_Window* window_;
	void* context_;
	Window(SDL_Window* window, void* context) : window_(window), context_(context) {}
};
