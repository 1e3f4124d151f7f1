#pragma once

#include "engine/ui/control.h"

// Sizes flow up from the content and places flow down, where something changed. It happens by
// itself at the end of every frame and before every touch; who needs a final size earlier asks.
class Layout {
public:
	// Whatever it takes for this control to be right, in a tree or not. Its size.
	static const Vec2& settle(Control& control);
	static void settle();
	// The controls that stand on the page itself, each with everything below it.
	static std::vector<Ref<Control>> tops(const Tree& tree);

private:
	friend class Control;
	static void follow(Control& top);
	static void forget_gone();
	static void round(Control& top);
	static void lay(Control& control, int axis);
	static void collect(Control& control, std::vector<Ref<Control>>& seen);
};
