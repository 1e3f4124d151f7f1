/*
 * Gives the seconds between two directly consecutive frames that both had new redraws asked for.
 */
#include "src/common/picture_timer.h"

#include "engine/base/clock.h"
#include "engine/geometry/screen.h"
#include "engine/tree/redraw.h"

double PictureTimer::frame(const Tree& tree) {
	const uint64_t frame_before = std::exchange(frame_, tree.frame_number());
	if (frame_ != frame_before + 1) forget();
	if (!Screen::seen) return 0;
	const uint64_t asked_before = std::exchange(asked_, Redraw::asked());
	const bool moves = asked_ != asked_before;
	// A still frame leaves -1, so the next moving one only starts the measuring.
	const int64_t now = Clock::usec(), before = std::exchange(last_, moves ? now : -1);
	return moves && before >= 0 ? static_cast<double>(now - before) * 1e-6 : 0;
}
