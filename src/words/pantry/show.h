#pragma once

#include <functional>
#include <vector>

// A short animation with moments at set times. However it ends, each moment comes once, in order, and `done` last.
class Show {
public:
	explicit Show(double length) : length_(length) {}

	std::function<void(double)> tick;  // poses everything for a time, in seconds, of at most the length
	std::function<void()> done;
	void beat(double at, std::function<void()> what);
	void afterwards(std::function<void()> what) { after_.push_back(std::move(what)); }

	// True when it is over; `end` is then the caller's to call.
	bool advance(double seconds);
	void finish();
	void end();

private:
	struct Beat {
		double at;
		std::function<void()> what;
	};
	const double length_;
	double time_ = 0;
	bool ended_ = false;
	std::vector<Beat> beats_;  // the earliest first
	std::vector<std::function<void()>> after_;

	bool run_beats();
};
