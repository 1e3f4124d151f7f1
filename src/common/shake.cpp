/*
 * Turns accelerometer readings into knocks and tilts. `frame` feeds `judge`, which follows gravity
 * slowly, takes the rest as the push, and fires a signal for what it felt.
 */
#include "src/common/shake.h"

#include "engine/base/clock.h"
#include "engine/phone/phone.h"

void Shake::set_enabled(bool on) {
	if (std::exchange(enabled_, on) == on) return;
	sampled_ = false;
	if (on) return;
	meter_ = 0;
	locked_until_ = -100;
}

void Shake::frame(double) {
	if (enabled_) judge(Phone::here().acceleration(), static_cast<double>(Clock::msec()) / 1000);
}

Shake::Felt Shake::judge(const Vec3& reading, double now) {
	if (!std::exchange(sampled_, true)) {
		gravity_ = reading;
		last_time_ = now;
		return NOTHING;
	}
	// A clock that steps back counts as no time passed, so the meter never fills by itself.
	const double passed = std::max(now - std::exchange(last_time_, now), 0.0);
	meter_ = std::max(0.0, meter_ - DRAIN_PER_SECOND * passed);
	gravity_ = lerp(gravity_, reading, 1 - std::exp(-passed / GRAVITY_TAU));
	if (now < locked_until_) return NOTHING;

	const double push = glm::length(reading - gravity_);
	if (push < BUMP_THRESHOLD) return NOTHING;
	if (push >= VIOLENT) return tilt(now);
	if (now - last_bump_ < BUMP_GAP) return NOTHING;
	last_bump_ = now;
	// Three knocks half a second apart bring it to 0.42, 0.715 and 1.01, and the third tilts.
	meter_ += BUMP_FILL;
	if (meter_ >= TILT_AT) return tilt(now);
	bumped(clamped(push / VIOLENT, 0.0, 1.0));
	return BUMP;
}

Shake::Felt Shake::tilt(double now) {
	meter_ = 0;
	locked_until_ = now + TILT_LOCKOUT;
	last_bump_ = now;
	tilted();
	return TILT;
}
