#include "engine/ui/scroll.h"

#include "engine/ui/layout.h"
#include "engine/ui/touches.h"
#include "engine/ui/wheel.h"

namespace {

constexpr double FRICTION = 2.5;    // share of the speed lost in a second, continuously
constexpr double SPRING = 16;       // how fast a list pulled beyond its end comes back
constexpr double MOST_PULL = 0.3;   // beyond an end, in windows
constexpr double SPEED_MEMORY = 0.04;  // seconds of dragging that decide the speed of a flick
constexpr double STOPS_BELOW = 20;  // pixels a second
constexpr double NOTCH = 140;       // pixels, of a mouse's wheel
constexpr double BAR_REACH = 30;    // pixels from the edge in which a mouse takes the bar

}  // namespace

Scroll::Scroll(Way way, std::string name) : Container(std::move(name)), way_(way) {
	set_touch_manner(TouchManner::TAKES);
	set_clips(true);
	make<Wheel>([this](const Vec2&, const Vec2& notches) { return turn(notches); });
}

// ---- Where the content stands

Control* Scroll::content() const {
	for (Control* child : shown_children())
		if (child != grip_.get()) return child;
	return nullptr;
}

double Scroll::most_offset() const {
	const Control* content = this->content();
	return content ? std::max<double>(0, content->size()[way_] - size()[way_]) : 0;
}

void Scroll::set_offset(double to) {
	Layout::settle(*this);
	speed_ = 0;
	slide(clamped(to, 0, most_offset()), 0);
}

double Scroll::offset_of(const Control& inside) {
	Layout::settle(*this);
	Control* content = this->content();
	return content ? clamped(content->from_page(inside.to_page({0, 0}))[way_], 0, most_offset()) : 0;
}

void Scroll::slide(double offset, double pull) {
	pull_ = pull;
	bool told = offset != std::exchange(offset_, offset);
	if (Control* content = this->content()) {
		Vec2 at = content->position();
		at[way_] = static_cast<float>(-offset_ - pull_);
		content->set_position(at);
	}
	if (grip_) grip_->set_position(grip().position);
	if (told) scrolled.emit();
}

// ---- Layout

double Scroll::content_least(int axis) const {
	if (axis == way_) return 0;
	const Control* content = this->content();
	return (content ? least_of(*content, axis) : 0) + bar_width_;
}

void Scroll::arrange(int axis) {
	Control* content = this->content();
	if (content && axis == way_) stand(*content, axis, -offset_ - pull_, size()[axis]);
	else if (content) stand(*content, axis, 0, size()[axis] - bar_width_);
	if (!grip_) return;
	Rect grip = this->grip();
	stand(*grip_, axis, grip.position[axis], grip.size[axis]);
}

void Scroll::laid_out() {
	double range = most_offset(), window = size()[way_];
	if (offset_ > range) slide(range, 0);
	bool told = range != std::exchange(range_, range);
	told |= window != std::exchange(window_, window);
	if (!told) return;
	if (grip_) grip_->set_alpha(range > 0);
	redraw();
	range_changed.emit();
}

// ---- The bar

void Scroll::set_bar(double width, const Ground& rail, const Ground& grip) {
	bar_width_ = width;
	rail_ground_ = rail;
	if (!grip_) {
		grip_ = make<Panel>();
		grip_->set_touch_manner(TouchManner::LETS_THROUGH);
	}
	grip_->set_ground(grip);
	grip_->set_visible(width > 0);
	grip_->set_alpha(range_ > 0);
	content_changed();
	redraw();
}

Rect Scroll::rail() const {
	Rect r = own_rect();
	r.position[1 - way_] = static_cast<float>(size()[1 - way_] - bar_width_);
	r.size[1 - way_] = static_cast<float>(bar_width_);
	return r;
}

// As long beside the window as the window is beside the content.
Rect Scroll::grip() const {
	Rect r = rail();
	double window = size()[way_], whole = std::max(1.0, window + most_offset());
	r.position[way_] = static_cast<float>(offset_ / whole * window);
	r.size[way_] = static_cast<float>(window / whole * window);
	return r;
}

void Scroll::draw(Canvas& canvas) {
	if (bar_width_ > 0 && range_ > 0) rail_ground_.draw(canvas, rail());
}

bool Scroll::on_bar(const Finger& press) const {
	if (bar_width_ <= 0 || range_ <= 0 || !Touches::has_mouse(*tree())) return false;
	return press.at[1 - way_] >= size()[1 - way_] - std::max(bar_width_, BAR_REACH);
}

// Pressed beside the grip, it comes there.
void Scroll::take_bar(const Finger& finger) {
	const Rect grip = this->grip();
	const double length = grip.size[way_], from_start = finger.at[way_] - grip.position[way_];
	grip_held_ = from_start >= 0 && from_start <= length ? from_start : length / 2;
	claim(finger.index);
	started.emit();
	drag_bar(finger.at[way_]);
}

void Scroll::drag_bar(double to) { slide(clamped((to - *grip_held_) * (window_ + range_) / window_, 0, range_), 0); }

// ---- Moving

bool Scroll::turn(const Vec2& notches) {
	const double by = way_ == DOWN ? -notches.y : notches.x;
	if (by == 0 || most_offset() <= 0) return false;
	if (finger_ < 0) set_offset(offset_ + by * NOTCH);
	return true;
}

void Scroll::finger(const Finger& finger) {
	if (finger.phase == Touch::PRESS && finger_ < 0) {
		finger_ = finger.index;
		grip_held_.reset();
		dragging_ = rolling();
		gone_ = {0, 0};
		speed_ = dragged_ = 0;
		if (on_bar(finger)) take_bar(finger);
		return;
	}
	if (finger.index != finger_) return;
	if (finger.phase == Touch::MOVE) {
		if (grip_held_) return drag_bar(finger.at[way_]);
		if (dragging_) return drag(-finger.moved[way_]);
		gone_ += finger.moved;
		double along = gone_[way_], across = gone_[1 - way_];
		if (std::abs(along) <= DEAD_ZONE || std::abs(along) < std::abs(across) || most_offset() <= 0) return;
		dragging_ = true;
		claim(finger.index);
		started.emit();
		drag(-(along - std::copysign(DEAD_ZONE, along)));
		return;
	}
	finger_ = -1;
	if (!dragging_ || finger.phase == Touch::CANCEL || std::abs(speed_) < STOPS_BELOW) speed_ = 0;
	dragging_ = false;
}

// Beyond an end the content follows less and less.
void Scroll::drag(double by) {
	dragged_ += by;
	double pull = pull_;
	if (pull * by < 0) {
		double back = std::min(std::abs(pull), std::abs(by));
		pull -= std::copysign(back, pull);
		by -= std::copysign(back, by);
	}
	double offset = clamped(offset_ + by, 0, most_offset());
	double beyond = offset_ + by - offset, most = MOST_PULL * size()[way_];
	if (most > 0) pull += beyond * 0.5 * std::max(0.0, 1 - std::abs(pull) / most);
	slide(offset, pull);
}

void Scroll::frame(double delta) {
	if (delta <= 0) return;
	if (finger_ >= 0) {
		speed_ = lerp(std::exchange(dragged_, 0) / delta, speed_, std::exp(-delta / SPEED_MEMORY));
		return;
	}
	if (!rolling()) return;
	if (pull_ != 0) {
		double swing = speed_ + SPRING * pull_, left = std::exp(-SPRING * delta);
		double pull = (pull_ + swing * delta) * left;
		speed_ = (speed_ - SPRING * swing * delta) * left;
		if (std::abs(pull) < 0.5 && std::abs(speed_) < STOPS_BELOW) pull = speed_ = 0;
		return slide(offset_, pull);
	}
	double to = offset_ + speed_ * delta, held = clamped(to, 0, most_offset());
	speed_ *= std::exp(-FRICTION * delta);
	if (std::abs(speed_) < STOPS_BELOW) speed_ = 0;
	slide(held, to - held);
}
