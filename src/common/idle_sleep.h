#pragma once

#include "engine/tree/node.h"

// Keeps the phone's screen on while somebody plays, or the app plays by itself, and lets it time out
// after two minutes without a touch. Lives as long as the app.
class IdleSleep : public Node {
public:
	static constexpr double IDLE_SECONDS = 120, CHECK_SECONDS = 5;
	static constexpr const char* AUTOPLAY = "quorvale_autoplay";

	IdleSleep();
	bool holding() const { return holding_; }
	static bool self_playing();
	// Both take the time in ms.
	void touched(int64_t now);
	void evaluate(int64_t now);

protected:
	void enter() override;
	void frame(double delta) override;
	bool early_touch(const Touch& touch) override;
	void notice(Notice notice) override;

private:
	bool holding_ = true;
	int64_t last_input_ = 0, next_check_ = 0;

	void hold(bool on);
};
