/*
 * Runs timed callbacks as the clock moves and ends the show once, whether it is played through or
 * cut short by `finish`.
 */
#include "src/words/pantry/show.h"

#include <algorithm>
#include <utility>

void Show::beat(double at, std::function<void()> what) {
	// Behind those of the same time, so equal moments come in the order they were added.
	const auto later = std::ranges::upper_bound(beats_, at, {}, &Beat::at);
	beats_.insert(later, {at, std::move(what)});
}

// A moment may end the whole show, by way of a new move.
bool Show::run_beats() {
	while (!ended_ && !beats_.empty() && beats_.front().at <= time_) {
		// Taken out before the call, since the moment itself may add others or end the show.
		const std::function<void()> what = std::move(beats_.front().what);
		beats_.erase(beats_.begin());
		what();
	}
	return !ended_;
}

bool Show::advance(double seconds) {
	time_ += seconds;
	if (!run_beats()) return false;
	if (tick) tick(std::min(time_, length_));
	return time_ >= length_ && beats_.empty();
}

void Show::finish() {
	time_ = std::max(length_, beats_.empty() ? 0 : beats_.back().at);
	if (!run_beats()) return;
	if (tick) tick(length_);
	end();
}

void Show::end() {
	if (std::exchange(ended_, true)) return;
	if (done) done();
	for (const std::function<void()>& what : after_) what();
}
