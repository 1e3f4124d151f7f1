#include "src/dig/yard/yard_list.h"

#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

namespace {

// Dark from the key's top on: a line that shows on both sides of it would look covered.
class FootFade : public Control {
public:
	FootFade() : Control("FootFade") {
		set_least({0, 120});
		set_fit(Fit::FILL, Fit::END);
	}

protected:
	void draw(Canvas& canvas) override {
		constexpr Color SHADE{0.02, 0.02, 0.06};
		const Canvas::Stop stops[] = {{0, SHADE.with_alpha(0)}, {0.4, SHADE.with_alpha(0.94)}, {1, SHADE.with_alpha(0.94)}};
		canvas.gradient(own_rect(), stops);
	}
};

}  // namespace

YardList::YardList() : MarginBox(0, "YardList") {
	set_least({0, LEAST});
	set_share(1);
	scroll_ = &make<Scroll>();
	scroll_->set_bar(BAR, BoxStyle{.fill = CREAM.with_alpha(0.12), .radius = BAR / 2}, BoxStyle{.fill = GOLD, .radius = BAR / 2});
	pages_ = &scroll_->make<MarginBox>(Sides(0, 0, BESIDE - BAR, 0)).make<Column>();

	fade_ = &make<MarginBox>(Sides(0, 0, BAR + 2, 0));
	fade_->make<FootFade>();
	more_ = &make<MarginBox>(Sides(0, 0, 0, 6), "More");
	TouchButton& more = UiFeel::add(more_->add(button("MORE  ▼", 64, NIGHT, 30)));
	squeeze(more, {240, 64});
	more.set_fit(Fit::CENTER, Fit::END);
	more.pressed.connect(*this, [this] { roll_on(); });

	scroll_->scrolled.connect(*this, [this] { show_more(); });
	scroll_->range_changed.connect(*this, [this] { show_more(); });
	scroll_->started.connect(*this, [this] {
		if (rolling_) rolling_->stop();
	});
	show_more();
}

void YardList::roll_on() {
	constexpr double SHARE = 0.8;  // of what is seen
	if (rolling_) rolling_->stop();
	rolling_ = tween();
	const double to = std::min(scroll_->offset() + SHARE * scroll_->size().y, scroll_->most_offset());
	rolling_->to(*scroll_, &Scroll::offset, &Scroll::set_offset, to, 0.25, Ease::SINE_IN_OUT);
}

void YardList::show_more() {
	const bool more = more_below() > HIDDEN;
	fade_->set_visible(more);
	more_->set_visible(more);
}
