/*
 * Turns a few levels into light. Wins, losses and celebrations raise a level; frame() lets it
 * fall, moves the tubes that ride on something, then sets strips, wash and tubes from it and
 * repaints the bulbs at a slower beat. The energies at rest stay untouched in the strips and
 * tubes, so no frame builds on the last one's result.
 */
#include "src/looks/light_show.h"

namespace {

constexpr double CHASE = 2.2, FAST_CHASE = 9.0;  // bulbs a second
constexpr double DARK_BULB = 0.12;
constexpr double DIMMED = 0.25, DIMMED_BULBS = 0.15;

}  // namespace

void LightShow::enter() {
	Spatial::enter();
	if (wash) wash_energy_ = wash->energy();
	paint_bulbs();
	Surface::set_tubes(group, tubes);
}

// A strength of 0 still gives 0.45. The larger value stays, so a small win can't cut short a big
// one, which fades from 1 in 1 / 2.6 = 0.38 seconds.
void LightShow::win(double strength) { win_ = std::max(win_, 0.45 + 0.55 * strength); }

void LightShow::lose(double side) { lost_[side < 0 ? 0 : 1] = 1; }

Color LightShow::accent(double phase) const { return lerp(accent_a, accent_b, 0.5 + 0.5 * std::sin(phase)); }

// Its own glow, and what it throws on its surroundings.
void LightShow::shine(const Strip& strip, double share) {
	if (!strip.material) return;
	strip.material->set("energy", strip.energy * share);
	if (strip.near >= 0) now_[strip.near].energy = tubes[strip.near].energy * share;
}

void LightShow::frame(double delta) {
	time_ += delta;
	win_ = std::max(0.0, win_ - 2.6 * delta);
	burst_ = std::max(0.0, burst_ - 0.45 * delta);
	for (const Rider& rider : riders) {
		if (!rider.on) continue;
		Transform at = rider.on->shown_transform();
		tubes[rider.tube].from = at * rider.from;
		tubes[rider.tube].to = at * rider.to;
	}
	// Comes after the riders have moved and before the first shine(), which writes into this copy
	// by index.
	now_ = tubes;

	for (size_t side = 0; side < gutters.size() && side < 2; ++side) {
		lost_[side] = std::max(0.0, lost_[side] - 2.2 * delta);
		shine(gutters[side], 0.55 + 3.0 * lost_[side]);
	}
	double power = dim_ ? DIMMED : 1;
	double flicker = frenzy_ ? std::sin(14 * time_) : 0;
	shine(win_edge, power * (0.85 + 0.15 * std::sin(2.2 * time_) + 3.5 * win_));
	shine(chute, power * (frenzy_ ? 1.6 : 1));
	shine(board, power * (1 + 0.1 * flicker + 0.4 * burst_));
	shine(title, power * (1 + 0.35 * flicker + 1.2 * burst_));
	if (wash) {
		const double washed = power * (0.8 + 0.08 * std::sin(2.2 * time_ * TAU / 3) + 0.9 * win_ + 1.4 * burst_ + 0.25 * flicker);
		wash->set_energy(wash_energy_ * washed);
		shine(sheen, washed);
		wash->color = frenzy_ ? lerp(accent(6 * time_), bulb_color, 0.4) : bulb_color;
	}
	Surface::set_tubes(group, now_);

	until_bulbs_ -= delta;
	if (until_bulbs_ <= 0) {
		until_bulbs_ = BULB_STEP;
		paint_bulbs();
	}
}

// Every third bulb is lit, and the pattern runs around the sign.
void LightShow::paint_bulbs() {
	if (!bulbs) return;
	double head = time_ * (frenzy_ || burst_ > 0 ? FAST_CHASE : CHASE);
	// A celebration falls from 1 to 0.55 in one second, and flashes that long.
	bool flashes = burst_ > 0.55, flash = floor_mod(10 * time_, 1.0) < 0.6;
	for (int i = 0; i < bulbs->count(); ++i) {
		// With head at 0.5, bulbs 1, 4 and 7 are lit. The difference goes below 0, hence
		// floor_mod.
		double level = floor_mod(i - head, 3.0) < 1 ? 1 : DARK_BULB;
		if (frenzy_) level = std::max(level, 0.45);
		if (flashes) level = flash ? 1 : 0.2;
		level = std::max(level, 0.8 * win_) * (dim_ ? DIMMED_BULBS : 1);
		Color color = (frenzy_ ? accent(0.9 * i + 6 * time_) : bulb_color).with_alpha(level);
		bulbs->set_color(i, color);
		if (halos) halos->set_color(i, color);
	}
}
