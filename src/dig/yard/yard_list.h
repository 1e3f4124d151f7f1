#pragma once

#include "engine/ui/scroll.h"

// The yard's list, one page at a time. Where it goes on below, its foot is dim and a key there leads on.
class YardList : public MarginBox {
public:
	static constexpr double BAR = 10, LEAST = 200;
	static constexpr double BESIDE = BAR + 8;  // the width that pages leave to it
	static constexpr double HIDDEN = 24;  // pixels below that aren't worth a key

	YardList();
	Column& pages() { return *pages_; }
	double more_below() const { return scroll_->most_offset() - scroll_->offset(); }
	void to_top() { scroll_->set_offset(0); }

private:
	Scroll* scroll_;
	Column* pages_;
	Control *fade_, *more_;
	std::shared_ptr<Tween> rolling_;

	void roll_on();
	void show_more();
};
