#include "src/ui/unread.h"

#include "engine/ui/touches.h"

Unread::Unread(std::vector<Button*> keys, const UnreadTime& time) : Node("Unread"), keys_(std::move(keys)), usual_(time) {}

void Unread::begin(const UnreadTime& time) {
	time_ = time;
	left_ = std::max({left_, time.least, time.after_taps - quiet_});
	seen_ = 0;
	for (Button* key : keys_) {
		if (!key->enabled()) continue;
		held_.push_back(key);
		key->set_enabled(false);
	}
}

void Unread::end() {
	left_ = 0;
	for (Button* key : std::exchange(held_, {})) key->set_enabled(true);
	over();
}

bool Unread::is_up() const { return std::ranges::any_of(keys_, &Control::visible_in_tree); }

// Another page may lie over the card, and the keys stand side by side.
bool Unread::in_sight() const {
	return std::ranges::any_of(keys_, [](const Button* key) { return Touches::reach(*key); });
}

void Unread::frame(double delta) {
	const double passed = std::min(delta / tree()->time_scale, Tree::LONGEST_SEEN);  // slow motion slows nobody who reads
	quiet_ += passed;
	if (!on()) return;
	if (!is_up()) return end();
	if (away_ || !in_sight()) {
		left_ = time_.least, seen_ = 0;
		return;
	}
	left_ -= passed, seen_ += passed;
	if (left_ <= 0 || seen_ >= time_.most) end();
}

bool Unread::early_touch(const Touch& touch) {
	if (touch.phase != Touch::PRESS) return false;
	quiet_ = 0;
	if (!on()) return false;
	away_ = false;  // the touch may come before the news
	left_ = std::max(left_, time_.after_taps);
	const Control* front = Touches::at(*tree(), touch.position);
	if (const auto key = std::ranges::find(held_, front); key != held_.end()) refused(**key);
	return false;
}

void Unread::notice(Notice notice) {
	const bool goes = notice == Notice::PAUSED || notice == Notice::FOCUS_OUT;
	if (!is_up() || !(goes || notice == Notice::RESUMED || notice == Notice::FOCUS_IN)) return;
	begin();
	away_ = goes;
}
