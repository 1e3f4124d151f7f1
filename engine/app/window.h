#pragma once

#include "engine/geometry/picture.h"

#include <memory>

struct SDL_Window;

// What a new window is to be like.
struct WindowWish {
	std::string title = "Quorvale";
	std::optional<Picture> icon;
	Vec2i size{0, 0};     // {0, 0}: upright, as high as the display allows
	double across = 0.5;  // where its middle stands, in the display's width
};

// The window with its OpenGL ES context.
class Window {
public:
	// Null where there is no display.
	static std::unique_ptr<Window> open(const WindowWish& wish);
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
	void wear(const Picture& icon);
};
