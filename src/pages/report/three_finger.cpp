#include "src/pages/report/three_finger.h"

#include <algorithm>

void ThreeFinger::reset() { *this = {}; }

void ThreeFinger::land(const Touch& touch, int64_t now) {
	if (fingers_.empty()) {
		reset();
		began_ = now;
	}
	const bool one_has_left = std::ranges::any_of(fingers_, [](const auto& each) { return !each.second.down; });  // thumbs that drum
	fingers_[touch.finger] = {touch.position, now};
	++landings_;
	spoiled_ = spoiled_ || one_has_left || landings_ > 3 || now - began_ > LAND_MS;
}

bool ThreeFinger::feed(const Touch& touch, int64_t now) {
	if (touch.phase == Touch::PRESS) {
		land(touch, now);
		return false;
	}
	const auto known = fingers_.find(touch.finger);
	if (known == fingers_.end()) return false;
	Finger& finger = known->second;
	if (touch.phase == Touch::MOVE) {
		spoiled_ = spoiled_ || glm::distance(touch.position, finger.landed) > SLOP;
		return false;
	}
	finger.down = false;
	spoiled_ = spoiled_ || touch.phase == Touch::CANCEL || now - finger.since > HOLD_MS;
	if (std::ranges::any_of(fingers_, [](const auto& each) { return each.second.down; })) return false;
	const bool tap = !spoiled_ && fingers_.size() == 3 && landings_ == 3;
	reset();
	return tap;
}
