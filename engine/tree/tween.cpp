/*
 * Plays a list of timed steps, group by group, and shapes their progress with easing curves. The
 * building calls append each step twice: to steps_, which is used up while playing, and to fresh_,
 * from which a further round is copied. at_ counts the time since the current group began and
 * done_ is the index of its first step. Shown functions are moved out of the list while they run,
 * since they may end the tween and so clear it.
 */
#include "engine/tree/tween.h"

namespace {

constexpr double OVERSHOOT = 1.70158;

// Four parabolas. N is D squared, so the first reaches 1 at t = 1 / D, and each later one starts
// and ends at 1 with a shallower dip: to 0.75, 0.9375 and 0.984375.
double bounce(double t) {
	constexpr double N = 7.5625, D = 2.75;
	if (t < 1 / D) return N * t * t;
	if (t < 2 / D) return N * (t - 1.5 / D) * (t - 1.5 / D) + 0.75;
	if (t < 2.5 / D) return N * (t - 2.25 / D) * (t - 2.25 / D) + 0.9375;
	return N * (t - 2.625 / D) * (t - 2.625 / D) + 0.984375;
}

// The second half mirrors the first, and both give 0.5 in the middle. With power 2, 0.25 gives
// 0.125 and 0.75 gives 0.875.
double in_out(double t, double power) {
	return t < 0.5 ? std::pow(2 * t, power) / 2 : 1 - std::pow(2 - 2 * t, power) / 2;
}

}  // namespace

double eased(Ease ease, double t) {
	t = clamped(t, 0, 1);
	switch (ease) {
	case Ease::LINEAR: return t;
	case Ease::QUAD_IN: return t * t;
	case Ease::QUAD_OUT: return 1 - (1 - t) * (1 - t);
	case Ease::QUAD_IN_OUT: return in_out(t, 2);
	case Ease::CUBIC_IN: return t * t * t;
	case Ease::CUBIC_OUT: return 1 - std::pow(1 - t, 3);
	case Ease::CUBIC_IN_OUT: return in_out(t, 3);
	case Ease::SINE_IN: return 1 - std::cos(t * PI / 2);
	case Ease::SINE_OUT: return std::sin(t * PI / 2);
	case Ease::SINE_IN_OUT: return 0.5 - 0.5 * std::cos(t * PI);
	// Goes below 0 before it rises: about -0.088 at t = 0.5.
	case Ease::BACK_IN: return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);
	case Ease::BACK_OUT: return 1 + (t - 1) * (t - 1) * ((OVERSHOOT + 1) * (t - 1) + OVERSHOOT);
	// The ends are returned as they are, because the formula would stop slightly above 1.
	case Ease::ELASTIC_OUT: return t <= 0 || t >= 1 ? t : std::pow(2, -10 * t) * std::sin((t * 10 - 0.75) * TAU / 3) + 1;
	case Ease::BOUNCE_OUT: return bounce(t);
	}
	return t;
}

Tween& Tween::add(Step step) {
	// The marks set by together() and delayed() hold for one step and are cleared here. A first
	// step has nothing to run beside.
	step.with_last = std::exchange(next_together_, false) && !steps_.empty();
	step.delay = std::exchange(next_delay_, 0.0);
	steps_.push_back(step);
	fresh_.push_back(std::move(step));
	return *this;
}

Tween& Tween::together() {
	next_together_ = true;
	return *this;
}

Tween& Tween::delayed(double seconds) {
	next_delay_ = seconds;
	return *this;
}

Tween& Tween::wait(double seconds) { return add({.seconds = seconds, .show = nullptr}); }

Tween& Tween::call(std::function<void()> what) {
	// With no length it is done as soon as its turn comes, so show calls it once, with 1.
	return add({.show = [what = std::move(what)](double) { what(); }});
}

Tween& Tween::run(double seconds, std::function<void(double)> show, Ease ease) {
	return add({.seconds = seconds, .ease = ease, .show = std::move(show)});
}

Tween& Tween::repeat(int times) {
	rounds_ = times;
	return *this;
}

void Tween::show_start() {
	if (at_ > 0 || done_ > 0) return;  // it only came back into the tree
	for (size_t i = 0; i < steps_.size() && (i == 0 || steps_[i].with_last) && !over(); ++i) {
		// Delayed steps have not begun yet, and steps without length are calls, which must not
		// fire before their turn.
		if (!steps_[i].show || steps_[i].delay > 0 || steps_[i].seconds <= 0) continue;
		auto show = std::move(steps_[i].show);
		show(0);
		if (!over()) steps_[i].show = std::move(show);
	}
}

// A step that is done lets go of what it shows. What it calls may stop the tween or free its node.
void Tween::show(size_t index) {
	auto show = std::move(steps_[index].show);
	// Negative while the delay lasts: at 0.3 s into the group, a delay of 0.5 s gives -0.2 and
	// nothing is shown.
	double at = at_ - steps_[index].delay, seconds = steps_[index].seconds;
	if (!show) return;
	bool done = at >= seconds - 1e-9;
	if (done || at > 1e-9) show(done ? 1.0 : eased(steps_[index].ease, at / seconds));
	if (!done && !over()) steps_[index].show = std::move(show);
}

// Steps that run together form a group; the next group begins when the slowest is done, with
// the time that was left over.
bool Tween::step(double delta) {
	at_ += delta;
	double begun_at = at_;
	while (true) {
		if (done_ >= steps_.size()) {
			if (steps_.empty() || rounds_ == 1) return false;
			// With 3 rounds the count goes 3, 2, 1 and then ends; 0 is never counted down and so
			// repeats for ever.
			if (rounds_ > 1) --rounds_;
			// The copies have never run, so a glide reads its starting value anew in each round.
			steps_ = fresh_;
			done_ = 0;
			// Without this return, a repeating tween made only of calls would loop here for ever.
			if (at_ == begun_at) return true;  // a round that takes no time comes once a frame
			begun_at = at_;
		}
		size_t end = done_ + 1;
		while (end < steps_.size() && steps_[end].with_last) ++end;
		double longest = 0;
		for (size_t i = done_; i < end; ++i) longest = std::max(longest, steps_[i].delay + steps_[i].seconds);
		for (size_t i = done_; i < end && !over(); ++i) show(i);
		if (over()) return false;
		if (at_ < longest - 1e-9) return true;
		// If the slowest step took 0.2 s and at_ is 0.25, the next group starts 0.05 s in.
		at_ = std::max(0.0, at_ - longest);
		done_ = end;
	}
}
