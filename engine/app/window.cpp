/*
 * Puts an SDL window with an OpenGL ES 3 context on the desktop and answers questions about it.
 * `open` starts SDL's video part, makes window and context and takes everything back when a step
 * fails, so an object exists only with both. The destructor gives them back in reverse order,
 * except when `lost` finds that the X display has gone.
 */
#include "engine/app/window.h"

#include "engine/base/log.h"

#include <SDL2/SDL.h>
#define Window XWindow  // X has one too
#include <SDL2/SDL_syswm.h>
#undef Window
#include <poll.h>

static constexpr int ICON = 128;  // pixels each way

std::unique_ptr<Window> Window::open(const WindowWish& wish) {
	// With both off, a finger comes only as touch events and the mouse only as mouse events;
	// otherwise one press could count twice.
	SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
	SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
	SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window to the front counts too
	SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // the drawing side asks EGL whether the context is still the same
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
	if (std::string driver = SDL_GetCurrentVideoDriver(); driver == "offscreen" || driver == "dummy") {  // nobody would see it
		SDL_QuitSubSystem(SDL_INIT_VIDEO);
		return nullptr;
	}

	// These numbers stay where SDL can't tell the bounds of the display.
	SDL_Rect room{0, 0, 1080, 2400};
	SDL_GetDisplayUsableBounds(0, &room);
	Vec2i size = wish.size;
	if (size.x <= 0 || size.y <= 0) {
		// Of 2400 usable rows the window gets 2160, and 972 columns to go with them. One missing
		// side is enough for both to be worked out.
		size.y = room.h * 9 / 10;
		size.x = size.y * 9 / 20;
	}
	// SDL looks at these attributes when it makes the window and the context, so they come before
	// both.
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
	SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
	// In a room 1920 wide, 0.5 and a window of 972 give 960 - 486 = 474. The 0 keeps the left edge
	// inside the room; nothing here holds the right one.
	const int left = room.x + std::max(0, static_cast<int>(room.w * wish.across) - size.x / 2);
	SDL_Window* window = SDL_CreateWindow(wish.title.c_str(), left, SDL_WINDOWPOS_CENTERED, size.x, size.y,
	                                      SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
	SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
	if (!context) {
		Log::error(std::string("there is a display, but no OpenGL ES 3 on it: ") + SDL_GetError());
		if (window) SDL_DestroyWindow(window);
		SDL_QuitSubSystem(SDL_INIT_VIDEO);
		return nullptr;
	}
	SDL_GL_SetSwapInterval(1);
	SDL_SetWindowMinimumSize(window, 270, 400);
	std::unique_ptr<Window> made(new Window(window, context));
	if (wish.icon) made->wear(*wish.icon);
	return made;
}

void Window::wear(const Picture& icon) {
	Picture small = icon.with_channels(4).scaled(ICON, ICON);
	// The surface only borrows the pixels, so `small` must outlive it. SDL keeps its own copy of
	// the icon. A row is 128 * 4 = 512 bytes.
	SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(small.pixels.data(), ICON, ICON, 32, ICON * 4, SDL_PIXELFORMAT_RGBA32);
	SDL_SetWindowIcon(window_, surface);
	SDL_FreeSurface(surface);
}

Window::~Window() {
	// Giving things back would talk to the X server, and Xlib ends the process when that
	// connection is dead.
	if (lost()) return;
	SDL_GL_DeleteContext(context_);
	SDL_DestroyWindow(window_);
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Vec2i Window::size() const {
	Vec2i size;
	SDL_GetWindowSize(window_, &size.x, &size.y);
	return size;
}

Vec2i Window::pixels() const {
	Vec2i size;
	SDL_GL_GetDrawableSize(window_, &size.x, &size.y);
	return size;
}

double Window::frame_length() const {
	SDL_DisplayMode mode;
	// An index below 0 is SDL's sign of failure and becomes the first display. A rate of 0 means
	// unknown, and 60 pictures a second are assumed.
	bool known = SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window_)), &mode) == 0 && mode.refresh_rate > 0;
	return 1.0 / (known ? mode.refresh_rate : 60);
}

void Window::show() {
	if (!lost()) SDL_GL_SwapWindow(window_);
}

bool Window::lost() const {
#ifdef SDL_VIDEO_DRIVER_X11
	SDL_SysWMinfo system;
	SDL_VERSION(&system.version);
	if (SDL_GetWindowWMInfo(window_, &system) && system.subsystem == SDL_SYSWM_X11) {
		// No events are asked for, so poll answers only for an error, a hang-up or a bad handle;
		// waiting X events don't count. The timeout of 0 makes it return at once.
		pollfd line{ConnectionNumber(system.info.x11.display), 0, 0};
		return poll(&line, 1, 0) > 0;
	}
#endif
	return false;
}
