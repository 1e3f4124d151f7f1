/*
 * Plays the clips of a shared set by name and makes those that are missing on a worker. `enter`
 * starts the task, `frame` looks for its end, and `take_over` moves the clips into the set and
 * plays what waited. Until then `play` queues what isn't made yet.
 */
#include "src/common/sound/clip_player.h"

#include "engine/base/clock.h"
#include "src/common/settings.h"

#include <charconv>

// ---- What waits

void WaitQueue::add(Ask ask) {
	// A repeated ask replaces the older one and moves to the end, so the oldest is dropped first.
	std::erase_if(asks_, [&](const Ask& old) { return old.clip == ask.clip; });
	asks_.push_back(std::move(ask));
	if (asks_.size() > MOST) asks_.erase(asks_.begin());
}

std::vector<WaitQueue::Ask> WaitQueue::take_fresh(int64_t now) {
	std::vector<Ask> fresh = std::exchange(asks_, {});
	std::erase_if(fresh, [&](const Ask& ask) { return now - ask.at > FRESH; });
	return fresh;
}

// ---- Rules for one clip

static std::string series_of(const std::string& clip) { return clip.substr(0, clip.find_last_not_of("0123456789") + 1); }

std::optional<int> ClipPlayer::number_in(std::string_view clip, std::string_view series) {
	if (!clip.starts_with(series)) return {};
	int number = 0;
	const char* end = clip.data() + clip.size();
	const auto read = std::from_chars(clip.data() + series.size(), end, number);
	// The digits must reach the end: for the series "pop", both "pop" and "pop3x" give nothing.
	return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

double ClipPlayer::Set::gap_of(const std::string& clip) const {
	for (const std::string& name : {clip, series_of(clip)})
		if (auto own = gaps.find(name); own != gaps.end()) return own->second;
	return gap;
}

// The clip's own name wins over its series: "pop3" in `ambient` stays AMBIENT even with "pop" in
// `moments`.
Voices::Prio ClipPlayer::Set::prio_of(const std::string& clip) const {
	for (const std::string& name : {clip, series_of(clip)}) {
		if (moments.contains(name)) return Voices::MOMENT;
		if (ambient.contains(name)) return Voices::AMBIENT;
	}
	return Voices::NORMAL;
}

// ---- Making the clips

void ClipPlayer::enter() {
	Settings::set_up_master_bus();
	voices_.make(*this, set_.voices);
	if (!set_.hum.empty()) hum_.make(*this, 2);
	std::vector<std::string> missing;
	std::ranges::copy_if(set_.names, std::back_inserter(missing), [&](const std::string& name) { return !set_.made.contains(name); });
	set_frames(!missing.empty());
	if (missing.empty()) return;
	fresh_ = std::make_shared<Clips>();
	// The task gets copies and a map of its own; `set_.made` stays with the main loop until
	// `take_over`.
	making_ = Workers::start(set_.label, [missing, render = set_.render, fresh = fresh_] {
		for (const std::string& name : missing) (*fresh)[name] = render(name);
	});
}

void ClipPlayer::frame(double) {
	if (making_.done()) take_over();
}

// The queue is emptied first so that nothing starts on the way out. Finished clips are still kept
// for the next opening, even if that means waiting for the task.
void ClipPlayer::leave() {
	waiting_.clear();
	if (fresh_) take_over();
}

void ClipPlayer::take_over() {
	making_.wait();
	// A name that the set already has keeps its clip, for instance one made through another node
	// with the same set.
	set_.made.merge(*fresh_);
	fresh_.reset();
	set_frames(false);
	for (const WaitQueue::Ask& ask : waiting_.take_fresh(Clock::msec()))
		if (enabled && set_.made.contains(ask.clip)) start(ask.clip, ask.volume, ask.pitch);
}

// ---- Playing

void ClipPlayer::play(const std::string& clip, Db volume, Pitch pitch) {
	if (!enabled || voices_.count() == 0) return;
	const int64_t now = Clock::msec();
	const auto last = last_.find(clip);
	if (last != last_.end() && static_cast<double>(now - last->second) < set_.gap_of(clip) * 1000) return;
	if (fresh_ && !set_.made.contains(clip)) waiting_.add({clip, volume, pitch, now});
	else if (!start(clip, volume, pitch)) return;  // it may be asked for again at once
	last_[clip] = now;
	played(clip, volume, pitch);
}

// What the game didn't have made when it opened is made now.
ClipRef ClipPlayer::clip(const std::string& name) {
	auto made = set_.made.find(name);
	return made != set_.made.end() ? made->second : set_.made[name] = set_.render(name);
}

// False when everything that plays matters more.
bool ClipPlayer::start(const std::string& name, Db volume, Pitch pitch) {
	const ClipRef made = clip(name);
	// A null clip counts as played, so its gap applies and `played` fires all the same.
	return !made || (name == set_.hum ? hum_ : voices_).play(made, set_.level + volume, pitch, set_.prio_of(name));
}
