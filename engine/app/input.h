#pragma once

#include "engine/app/computer.h"
#include "engine/tree/touch.h"

#include <map>
#include <utility>

class Tree;
union SDL_Event;

// What the window system tells, as touches, typing and notices for the tree. The left mouse button
// is finger 0; real fingers take the lowest number that is free. Escape is the back gesture, and
// the arrow keys knock the cabinet. Text fields know the clipboard's keys.
class Input {
public:
	Input(Tree& tree, Computer& computer) : tree_(tree), computer_(computer) {}

	// The window's size, in the units that mouse events count in, and how much of it the page takes each way.
	void set_window(const Vec2& size, const Vec2& page_share = {1, 1}) {
		window_ = size;
		page_share_ = page_share;
	}
	void take(const SDL_Event& event);

	void notice(Notice notice);
	// Leaves the app where the scene lets it, else the nodes decide.
	void back();
	// All save what they have, then the app ends.
	void close();
	// In the background: no time passes.
	bool paused() const { return paused_; }

private:
	Tree& tree_;
	Computer& computer_;
	Vec2 window_{1080, 2400};
	Vec2 page_share_{1, 1};
	std::map<std::pair<int64_t, int64_t>, int> fingers_;  // device and finger to our number
	bool mouse_down_ = false, paused_ = false;

	Vec2 on_page(const Vec2& share) const;
	void touch(Touch::Phase phase, int finger, const Vec2& share);
	void finger(const SDL_Event& event);
	void key(int code, bool control, bool repeated);
	bool clipboard(int code);
	void wheel(const SDL_Event& event);
	int free_finger() const;
	bool beside(const Vec2& share) const;  // the page
};
