#include "src/claw/sound/butter_feel.h"

#include "engine/base/clock.h"
#include "src/common/haptics.h"

static constexpr double CREDIT_DELAY = 0.24, HUM_EVERY = 0.14;  // seconds
static constexpr double LEAST_HEARD = 0.8, LEAST_FELT = 1.6;    // speeds of a landing
static constexpr int64_t THUMP_GAP_MS = 350, TWO_THUMPS_MS = 1000;  // no more than two are felt within a second
static constexpr int LAST_SECONDS = 5;

ButterFeel::ButterFeel(ButterMachine& machine, bool played) : Node("ButterFeel"), machine_(machine), played_(played), hub_(machine.claw.hub()) { listen(); }

void ButterFeel::enter() { Haptics::warm(); }

void ButterFeel::listen() {
	machine_.motor.connect(*this, &ButterFeel::motor);
	machine_.landed.connect(*this, [this](ButterPlush&, double speed) { land(speed); });
	machine_.teeter.connect(*this, [this] { sfx.play("creak"); });
	machine_.won.connect(*this, [this] { sfx.play("chute"); });
	machine_.dropped.connect(*this, [this] {
		sfx.play("reel_down");
		Haptics::play("claw_drop");
	});
	machine_.closed.connect(*this, [this](int count) {
		sfx.play("reel_up", Db(-4));
		sfx.play(count > 0 ? "clunk" : "groan");
		Haptics::play(count > 0 ? "claw_close" : "claw_empty");
	});
	machine_.slipped.connect(*this, [this] {
		sfx.play("slip");
		Haptics::play("claw_slip");
	});
}

// Soft things land with another pitch each time.
void ButterFeel::land(double speed) {
	if (speed < LEAST_HEARD) return;
	const double loudness = clamped(speed / 3, 0.12, 1);
	sfx.play("cloth", Db(0.8 * 20 * std::log10(loudness)), Pitch(0.92 + 0.16 * floor_mod(speed * 7.13, 1.0)));
	const int64_t now = Clock::msec();
	if (!played_ || speed < LEAST_FELT || now - thumps_[1] < THUMP_GAP_MS || now - thumps_[0] < TWO_THUMPS_MS) return;
	thumps_ = {thumps_[1], now};
	Haptics::play("claw_thump");
}

// ---- The motor

void ButterFeel::motor(bool on) {
	if (std::exchange(hums_, on) == on) return;
	next_hum_ = 0;
	sfx.play(on ? "whine_up" : "whine_down", Db(-6));
}

void ButterFeel::tick(double delta) {
	constexpr double FASTEST = ButterMachine::DROP_SPEED, FOLLOW = 12;
	const Vec3 hub = machine_.claw.hub();
	const double now = std::min(1.0, glm::distance(hub, std::exchange(hub_, hub)) / delta / FASTEST);
	speed_ = lerp(speed_, now, 1 - std::exp(-FOLLOW * delta));
}

void ButterFeel::frame(double delta) {
	if (hums_ && (next_hum_ -= delta) <= 0) {
		next_hum_ += HUM_EVERY;
		sfx.play("whirr", Db(-11 + 6 * speed_), Pitch(0.8 + 0.55 * speed_));
	}
	const int left = machine_.state == ButterMachine::AIM ? static_cast<int>(std::ceil(machine_.aim_left)) : 0;
	if (left > 0 && left <= LAST_SECONDS && left != ticked_) sfx.play("tick");
	ticked_ = left;
}

// ---- What the screen tells

void ButterFeel::coin_in() {
	sfx.play("coin");
	after(CREDIT_DELAY, [this] { sfx.play("credit"); });
}

void ButterFeel::win(const ButterKeep::Win& win) {
	sfx.play(win.chase ? "chase" : win.rank() > 0 ? "new" : "win");
	Haptics::play(win.chase ? "claw_chase" : win.promoted ? "level_up" : "claw_win");
}

void ButterFeel::run_over(bool new_best) {
	sfx.play(new_best ? "best" : "over");
	Haptics::play("over");
}
