#include "engine/gpu/still_page.h"

#include <algorithm>

// In pictures: what changes twice within SOON counts as moving until it has rested for REST.
static constexpr uint64_t SOON = 30, REST = 90;

void StillPage::judge(std::vector<Item>& items) {
	++pictures_;
	stale_ = {};
	moving_.clear();
	const std::vector<uint64_t> before = std::move(kept_);
	kept_.clear();
	size_t last = 0;
	for (Item& item : items) {
		Known& known = known_[item.id];
		known.seen = pictures_;
		item.still = !update_motion(known, item);
		if (!item.still) {
			moving_.push_back(item.box);
			continue;
		}
		kept_.push_back(item.id);
		keep(known, item, kept_.size(), last);
	}
	for (const uint64_t id : before) {
		Known& known = known_[id];
		if (known.place && (known.seen != pictures_ || known.place > kept_.size() || kept_[known.place - 1] != id)) {
			grow_stale(known.shown_box);
			known.place = 0;
		}
	}
	if (pictures_ % REST == 0) std::erase_if(known_, [this](const auto& each) { return each.second.seen + REST < pictures_; });
}

bool StillPage::update_motion(Known& known, const Item& item) {
	if (known.look != item.look) {
		const bool again = known.changed && pictures_ - known.changed < SOON;
		known.look = item.look;
		known.changed = pictures_;
		if (again) known.rests_from = pictures_ + REST;
	}
	if (pictures_ < known.rests_from) return true;
	if (std::ranges::none_of(moving_, [&](const Rect& box) { return box.meets(item.box); })) return false;
	known.rests_from = pictures_ + REST;
	return true;
}

// `last`: the highest place that the items below this one had in the kept picture. If it lay beneath one of them, it is
// drawn anew.
void StillPage::keep(Known& known, const Item& item, size_t place, size_t& last) {
	if (!known.place || known.shown_look != item.look || known.place < last) grow_stale(item.box);
	if (known.place && known.shown_look != item.look) grow_stale(known.shown_box);
	last = std::max(last, known.place);
	known.place = place;
	known.shown_look = item.look;
	known.shown_box = item.box;
}

void StillPage::grow_stale(const Rect& by) {
	if (stale_ == Rect()) {
		stale_ = by;
		return;
	}
	const Vec2 from = glm::min(stale_.position, by.position);
	stale_ = {from, glm::max(stale_.end(), by.end()) - from};
}
