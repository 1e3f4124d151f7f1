/*
 * Each touch, key or return to the app renews the time of the last input, and a check every five
 * seconds compares it with the clock and tells the phone only when the answer changes.
 */
#include "src/common/idle_sleep.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/phone/phone.h"
#include "src/common/phone_bench.h"

IdleSleep::IdleSleep() : Node("IdleSleep") { set_in_pause(InPause::GOES_ON); }

bool IdleSleep::self_playing() { return PhoneBench::active || Flags::on(AUTOPLAY); }

void IdleSleep::enter() {
	last_input_ = Clock::msec();
	// Not through evaluate: holding_ starts out true, so that would see no change and never tell
	// the phone.
	hold(true);
}

void IdleSleep::hold(bool on) {
	if (on != holding_ && Phone::here().is_android()) Log::line(std::string("IDLE_SLEEP hold=") + (on ? "true" : "false"));
	holding_ = on;
	Phone::here().keep_screen_on(on);
}

void IdleSleep::touched(int64_t now) {
	last_input_ = now;
	if (!holding_) hold(true);
}

void IdleSleep::evaluate(int64_t now) {
	// At 119999 ms without input the screen is still held, at 120000 no longer.
	const bool on = self_playing() || now - last_input_ < IDLE_SECONDS * 1000;
	if (on != holding_) hold(on);
}

// By the real time: games slow theirs down at will.
void IdleSleep::frame(double) {
	const int64_t now = Clock::msec();
	if (now < next_check_) return;
	next_check_ = now + static_cast<int64_t>(CHECK_SECONDS * 1000);
	evaluate(now);
}

bool IdleSleep::early_touch(const Touch&) {
	touched(Clock::msec());
	return false;
}

void IdleSleep::notice(Notice notice) {
	if (notice == Notice::RESUMED || notice == Notice::FOCUS_IN || notice == Notice::BACK || notice == Notice::KEY) touched(Clock::msec());
}
