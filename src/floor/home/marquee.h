#pragma once

#include "src/ui/home_art/bulbs.h"

#include <functional>
#include <optional>

// A lit sign: a name between two rows of bulbs, and below it one line. Over the home screen's cabinets that is
// the line of the day until there is something to say; an update at hand takes its place and stays.
class Marquee : public Panel {
public:
	// The line of its own stands there while there is nothing to say.
	Marquee(const std::string& title, const std::string& line);
	void set_line(const std::string& line);
	void pose(double seconds);

	static std::string tagline(std::string_view day);

	// A message's time runs only while it can be read. What covers it before it has been read takes it back.
	struct Message {
		std::string text;
		std::function<void()> read;  // once
	};
	static constexpr double READ = 2, HOLD = 4;  // seconds until it counts as read, and until the next one comes
	// Asked whenever there is room for one; the last one stays.
	std::function<std::optional<Message>()> next;

	// An update stands in place of all that until it is withdrawn: a key for it, or what becomes of it.
	void offer_update(const std::string& version);
	void tell_of_update(const std::string& text);
	void withdraw_update();
	Signal<> install;

protected:
	void frame(double delta) override;
	void notice(Notice notice) override;
	void running_changed() override;

private:
	HomeArt::Bulbs *upper_, *lower_;
	MarginBox* place_;          // between the rows of bulbs
	Control* strip_ = nullptr;  // what stands there
	std::string line_, update_;
	std::optional<Message> message_;  // what is up
	double up_for_ = 0;               // seconds in which it could be read
	bool away_ = false;

	void put_up(std::unique_ptr<Control> strip);
	void go_on(double seconds);
	void take_back();
	bool in_sight() const;
};
