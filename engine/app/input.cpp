#include "engine/app/input.h"

#include "engine/sound/sound.h"
#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"
#include "engine/ui/page.h"
#include "engine/ui/text_field.h"
#include "engine/ui/touches.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <memory>
#include <optional>

// Hard enough to count as a knock, not as a tilt.
static constexpr double KNOCK = 16;

void Input::take(const SDL_Event& event) {
	auto on_window = [this](int x, int y) { return Vec2(x, y) / window_; };
	switch (event.type) {
	case SDL_MOUSEBUTTONDOWN:
		if (event.button.button != SDL_BUTTON_LEFT || free_finger() != 0 || beside(on_window(event.button.x, event.button.y))) break;
		mouse_down_ = true;
		touch(Touch::PRESS, 0, on_window(event.button.x, event.button.y));
		break;
	case SDL_MOUSEMOTION:
		if (mouse_down_ || free_finger() == 0) touch(Touch::MOVE, 0, on_window(event.motion.x, event.motion.y));
		break;
	case SDL_MOUSEBUTTONUP:
		if (event.button.button != SDL_BUTTON_LEFT || !mouse_down_) break;
		mouse_down_ = false;
		touch(Touch::LIFT, 0, on_window(event.button.x, event.button.y));
		break;
	case SDL_FINGERDOWN:
	case SDL_FINGERMOTION:
	case SDL_FINGERUP: finger(event); break;
	case SDL_TEXTINPUT: Typing::text(event.text.text); break;
	case SDL_MOUSEWHEEL: wheel(event); break;
	case SDL_KEYDOWN: key(event.key.keysym.sym, event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI), event.key.repeat); break;

	case SDL_APP_WILLENTERBACKGROUND: notice(Notice::PAUSED); break;
	case SDL_APP_DIDENTERFOREGROUND: notice(Notice::RESUMED); break;
	case SDL_WINDOWEVENT:
		switch (event.window.event) {
		case SDL_WINDOWEVENT_MINIMIZED: notice(Notice::PAUSED); break;
		case SDL_WINDOWEVENT_MAXIMIZED:
		case SDL_WINDOWEVENT_RESTORED: notice(Notice::RESUMED); break;
		case SDL_WINDOWEVENT_EXPOSED: Redraw::ask(); break;
		case SDL_WINDOWEVENT_FOCUS_LOST: notice(Notice::FOCUS_OUT); break;
		case SDL_WINDOWEVENT_FOCUS_GAINED: notice(Notice::FOCUS_IN); break;
		case SDL_WINDOWEVENT_LEAVE:
			if (!mouse_down_ && free_finger() == 0) touch(Touch::MOVE, 0, {-1, -1});
			break;
		}
		break;
	case SDL_QUIT: close(); break;
	}
}

// `share`: of the window's width and height.
Vec2 Input::on_page(const Vec2& share) const { return ((share - 0.5f) / page_share_ + 0.5f) * Page::size(); }

void Input::touch(Touch::Phase phase, int finger, const Vec2& share) {
	Touches::deliver(tree_, {.phase = phase, .finger = finger, .position = on_page(share)});
}

void Input::wheel(const SDL_Event& event) {
	const SDL_MouseWheelEvent& wheel = event.wheel;
	Touches::wheel(tree_, on_page(Vec2(wheel.mouseX, wheel.mouseY) / window_), {wheel.preciseX, wheel.preciseY});
}

// A hand that rests there plays no part.
bool Input::beside(const Vec2& share) const {
	const Vec2 off = glm::abs(share - 0.5f) * 2.0f;
	return off.x > page_share_.x || off.y > page_share_.y;
}

int Input::free_finger() const {
	for (int number = mouse_down_ ? 1 : 0;; ++number)
		if (std::none_of(fingers_.begin(), fingers_.end(), [&](const auto& held) { return held.second == number; })) return number;
}

void Input::finger(const SDL_Event& event) {
	std::pair<int64_t, int64_t> id{event.tfinger.touchId, event.tfinger.fingerId};
	Vec2 at{event.tfinger.x, event.tfinger.y};
	if (event.type == SDL_FINGERDOWN && !beside(at)) fingers_.try_emplace(id, free_finger());
	auto held = fingers_.find(id);
	if (held == fingers_.end()) return;
	int number = held->second;
	if (event.type == SDL_FINGERUP) fingers_.erase(held);
	touch(event.type == SDL_FINGERDOWN ? Touch::PRESS : event.type == SDL_FINGERUP ? Touch::LIFT : Touch::MOVE, number, at);
}

// True when a text field took the keys.
bool Input::clipboard(int code) {
	if (!Typing::field()) return false;
	const std::string selected = Typing::selected();
	switch (code) {
	case SDLK_a: return Typing::key(Typing::SELECT_ALL);
	case SDLK_c:
	case SDLK_x:
		if (selected.empty()) return true;
		SDL_SetClipboardText(selected.c_str());
		return code == SDLK_c || Typing::key(Typing::DELETE);
	case SDLK_v: {
		const std::unique_ptr<char, decltype(&SDL_free)> held(SDL_GetClipboardText(), SDL_free);
		return Typing::text(held ? held.get() : "");
	}
	}
	return false;
}

void Input::key(int code, bool control, bool repeated) {
	static const std::map<int, Typing::Key> WRITING = {
		{SDLK_BACKSPACE, Typing::BACKSPACE}, {SDLK_DELETE, Typing::DELETE}, {SDLK_LEFT, Typing::LEFT},
		{SDLK_RIGHT, Typing::RIGHT}, {SDLK_HOME, Typing::HOME}, {SDLK_END, Typing::END},
		{SDLK_RETURN, Typing::ENTER}, {SDLK_KP_ENTER, Typing::ENTER},
	};
	if (code != SDLK_ESCAPE && code != SDLK_AC_BACK) notice(Notice::KEY);  // those are told as going back
	if (control && clipboard(code)) return;
	if (auto writes = WRITING.find(code); writes != WRITING.end() && Typing::key(writes->second)) return;
	switch (code) {
	case SDLK_ESCAPE:
	case SDLK_AC_BACK:
		if (repeated) break;  // held down it goes one page back, not all the way out
		if (TextField* field = Typing::field()) field->unfocus();
		else back();
		break;
	case SDLK_LEFT: computer_.knock({-KNOCK, 0, 0}); break;
	case SDLK_RIGHT: computer_.knock({KNOCK, 0, 0}); break;
	case SDLK_UP: computer_.knock({0, KNOCK, 0}); break;
	case SDLK_DOWN: computer_.knock({0, -KNOCK, 0}); break;
	}
}

void Input::notice(Notice notice) {
	if (notice == Notice::PAUSED || notice == Notice::RESUMED) {
		bool pause = notice == Notice::PAUSED;
		if (std::exchange(paused_, pause) == pause) return;
		Sound::set_asleep(pause);
	}
	if (notice == Notice::PAUSED || notice == Notice::FOCUS_OUT) {
		// Whether they lift elsewhere is never heard of.
		fingers_.clear();
		mouse_down_ = false;
	}
	tree_.notify(notice);
}

void Input::back() {
	bool leaves = tree_.back_quits;
	notice(Notice::BACK);
	if (leaves) close();
}

void Input::close() {
	notice(Notice::CLOSE);
	tree_.quit();
}
