#include "engine/app/computer.h"

#include "engine/base/clock.h"

#include <SDL2/SDL.h>

static constexpr int64_t PUSH_MSEC = 50;

void Computer::knock(const Vec3& push) {
	push_ = push;
	push_ends_ = Clock::msec() + PUSH_MSEC;
}

Vec3 Computer::acceleration() const { return Clock::msec() < push_ends_ ? leaning_ + push_ : leaning_; }

bool Computer::open_address(const std::string& url) { return SDL_WasInit(SDL_INIT_VIDEO) && SDL_OpenURL(url.c_str()) == 0; }

void Computer::keep_screen_on(bool on) {
	if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
	if (on) SDL_DisableScreenSaver();
	else SDL_EnableScreenSaver();
}

void Computer::show_keyboard(bool shown) {
	if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
	if (shown) SDL_StartTextInput();
	else SDL_StopTextInput();
}
