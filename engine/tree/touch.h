#pragma once

#include "engine/base/maths.h"

// One moment of one finger. A mouse is finger 0. Positions are in page pixels: the page is
// always 1080 wide.
struct Touch {
	enum Phase { PRESS, MOVE, LIFT, CANCEL } phase = PRESS;
	int finger = 0;
	Vec2 position{0, 0};
	Vec2 moved{0, 0};  // since this finger's last moment
};

// What the phone tells the whole app.
// KEY: any other key than the one for going back; what it writes or steers is told elsewhere.
enum class Notice { PAUSED, RESUMED, FOCUS_OUT, FOCUS_IN, CLOSE, BACK, KEY };
