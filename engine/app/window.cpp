#include "engine/app/window.h"

#include "engine/base/log.h"

#include <SDL2/SDL.h>
#define Window XWindow  // X has one too
#include <SDL2/SDL_syswm.h>
#undef Window
#include <poll.h>

std::unique_ptr<Window> Window::open(Vec2i size) {
	SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
	SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
	SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // the drawing side asks EGL whether the context is still the same
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
	if (std::string driver = SDL_GetCurrentVideoDriver(); driver == "offscreen" || driver == "dummy") {  // nobody would see it
		SDL_QuitSubSystem(SDL_INIT_VIDEO);
		return nullptr;
	}

	if (size.x <= 0 || size.y <= 0) {
		SDL_Rect room{0, 0, 1080, 2400};
		SDL_GetDisplayUsableBounds(0, &room);
		size.y = room.h * 9 / 10;
		size.x = size.y * 9 / 20;
	}
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
	SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
	SDL_Window* window = SDL_CreateWindow("Quorvale", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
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
	return std::unique_ptr<Window>(new Window(window, context));
}

Window::~Window() {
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
		pollfd line{ConnectionNumber(system.info.x11.display), 0, 0};
		return poll(&line, 1, 0) > 0;
	}
#endif
	return false;
}
