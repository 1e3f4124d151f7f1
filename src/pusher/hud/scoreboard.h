#pragma once

#include "src/pusher/hud/message_window.h"
#include "src/ui/rolling_number.h"

// The lit sign above the cabinet: round, coins still to clear and pocket, how far the round is, and a window
// for messages. While none is up, the window tells what holds: the round's progress, a frenzy, a house rule.
//
// The round doesn't get ahead of what is seen: the worth of a collected coin is owed until it has flown here.
class Scoreboard : public Control {
public:
	static constexpr Vec2 SIZE{1000, 312};

	using Tier = MessageWindow::Tier;
	static constexpr Tier FLAVOUR = MessageWindow::FLAVOUR, ANNOUNCE = MessageWindow::ANNOUNCE, ALARM = MessageWindow::ALARM;

	Scoreboard();

	void set_round(int round, bool pop);
	void set_progress(int64_t collected, int64_t quota);
	void set_bank(int64_t bank, bool pop);
	void set_squeeze(bool active);
	void set_house_rule(const std::string& title);
	void set_frenzy(double seconds);
	void set_rush(double seconds);

	void owe_quota();
	void pay_quota();
	Vec2 left_center() const;  // of TO CLEAR, on the page
	void pulse_left(const Color& tint, double strength);

	void say(MessageWindow::Message message) { window_.say(std::move(message)); }
	void set_covered(bool covered) { window_.set_covered(covered); }

	void set_duel(const std::string& opponent);
	void set_duel_numbers(int64_t mine, int64_t theirs, int seconds_left, double elapsed, bool pop_mine);

protected:
	void draw(Canvas& canvas) override;
	void running_changed() override;

private:
	struct Figure {
		Label& caption;
		RollingNumber& number;
	};
	class Bulbs;
	class Bar;
	class Rings;
	class Warning;

	Bulbs& bulbs_;
	Warning& warning_;
	Rings& rings_;
	Figure round_, left_, pocket_;
	Bar& bar_;
	MessageWindow& window_;

	int64_t collected_ = 0, quota_ = 0;
	std::vector<int64_t> owed_;  // oldest first
	int64_t gain_ = 0;           // of the last report, and the frame it came in
	uint64_t gain_frame_ = 0;
	int frenzy_ = 0, rush_ = 0;  // whole seconds left
	std::string rule_, duel_line_;
	std::shared_ptr<Tween> pulse_;

	Figure make_figure(const char* name, const char* caption, const Color& color, Across across, double x, double width);
	bool in_duel() const { return !duel_line_.empty(); }
	int64_t landed() const;  // of what was collected
	void show_progress(bool pop);
	void fade_pocket(double share);
	void show_idle_line();
	void show_heat();
	uint64_t frame_number() const;
};
