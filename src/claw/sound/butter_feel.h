#pragma once

#include "src/claw/rules/butter_keep.h"
#include "src/claw/sound/butter_sfx.h"

// What the claw machine is heard and felt by: it listens to the machine, and hums while its motor runs. The screen tells
// it what the machine can't know.
class ButterFeel : public Node {
public:
	// Nobody holds the phone while the machine plays itself: then no landing is felt.
	explicit ButterFeel(ButterMachine& machine, bool played = true);

	ButterSfx& sfx = make<ButterSfx>();

	void coin_in();  // a run starts
	void win(const ButterKeep::Win& win);  // the best of those that came down the chute together
	void run_over(bool new_best);
	void tap() { sfx.play("tap"); }

protected:
	void enter() override;
	void tick(double delta) override;
	void frame(double delta) override;

private:
	ButterMachine& machine_;
	const bool played_;
	Vec3 hub_{0, 0, 0};             // a tick ago
	double speed_ = 0;              // of the claw, 0 to 1
	bool hums_ = false;
	double next_hum_ = 0;           // seconds
	int ticked_ = 0;                // at so many seconds left
	std::array<int64_t, 2> thumps_{-100000, -100000};  // ms; the last ones that were felt

	void listen();
	void motor(bool on);
	void land(double speed);
};
