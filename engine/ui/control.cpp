/*
 * Keeps a control's place and size, either from its own spans when it stands free or from the
 * container above it. Free placement goes through `restand`, which stores a span and works out
 * position and length at once; containers use `stand` instead. Both end in `set_length`. Least
 * sizes are remembered until `content_changed` clears them here and in every control above, then
 * tells the layout about the topmost one.
 */
#include "engine/ui/control.h"

#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"

Rect Control::page_rect() const {
	// All four corners are needed, since a turned control may have any of them outermost.
	Transform2D at = page_placement();
	Vec2 corners[] = {at * Vec2(0, 0), at * Vec2(size_.x, 0), at * Vec2(0, size_.y), at * size_};
	Vec2 low = corners[0], high = corners[0];
	for (const Vec2& c : corners) {
		low = glm::min(low, c);
		high = glm::max(high, c);
	}
	return {low, high - low};
}

// ---- Standing free

Control* Control::container() const {
	Control* above = dynamic_cast<Control*>(parent());
	return above && above->places_children() ? above : nullptr;
}

double Control::room(int axis) const {
	const Control* above = dynamic_cast<const Control*>(parent());
	return above ? above->size_[axis] : Page::size()[axis];
}

void Control::stand_free(int axis) {
	// The least size wins over the span, and `grow` says how much of the excess goes before the
	// first edge. Pinned at 0.5 in a parent 200 wide, with no length asked and a least of 40, it
	// starts at 100 - 40 * 0.5 = 80.
	const Span& s = span_[axis];
	double first = s.from * room(axis) + s.start;
	double asked = s.to * room(axis) + s.end - first;
	double length = std::max(asked, least_size(axis));
	set_length(axis, first - (length - asked) * s.grow, length);
}

void Control::set_length(int axis, double from, double length) {
	Vec2 at = position();
	at[axis] = static_cast<float>(from);
	// The base version, because the control's own `set_position` would shift the spans as well.
	CanvasItem::set_position(at);
	if (size_[axis] == static_cast<float>(length)) return;
	size_[axis] = static_cast<float>(length);
	stale_ = resized_ = true;
	if (clips_) set_clip(own_rect());
	redraw();
}

void Control::restand(int axis, const Span& span) {
	span_[axis] = span;
	// In a container the span is merely stored, as the container decides the place.
	if (container()) return;
	float before = size_[axis];
	stand_free(axis);
	if (size_[axis] != before) content_changed();
}

void Control::set_position(const Vec2& to) {
	for (int axis : {0, 1}) {
		if (container()) break;
		// Both edges move by the same amount, so the asked length stays as it was.
		double by = to[axis] - position()[axis];
		span_[axis].start += by;
		span_[axis].end += by;
	}
	CanvasItem::set_position(to);
}

void Control::set_size(const Vec2& to) {
	for (int axis : {0, 1}) {
		Span s = span_[axis];
		// What is missing from the asked length is split by `grow`. Going from 40 to 100 with
		// `grow` 0.5 moves each edge out by 30.
		double more = to[axis] - ((s.to - s.from) * room(axis) + s.end - s.start);
		s.start -= more * s.grow;
		s.end += more * (1 - s.grow);
		restand(axis, s);
	}
}

void Control::place(const Rect& r) {
	for (int axis : {0, 1}) restand(axis, {.start = r.position[axis], .end = r.end()[axis]});
}

void Control::fill(const Sides& margins) {
	fill_x(margins.left, margins.right);
	fill_y(margins.top, margins.bottom);
}
void Control::fill_x(double left, double right) { restand(0, {.from = 0, .to = 1, .start = left, .end = -right}); }
void Control::fill_y(double top, double bottom) { restand(1, {.from = 0, .to = 1, .start = top, .end = -bottom}); }

void Control::pin(const Vec2& share, const Vec2& offset) {
	pin_x(share.x, offset.x);
	pin_y(share.y, offset.y);
}
void Control::pin_x(double share, double offset) { pin_axis(0, share, offset); }
void Control::pin_y(double share, double offset) { pin_axis(1, share, offset); }

// A size that was set before stays.
void Control::pin_axis(int axis, double share, double offset) {
	const Span& s = span_[axis];
	// Only a span with both edges at one share has a length of its own; a stretched one starts
	// again from 0. For share 1, offset -10 and length 50, the edges lie at -60 and -10 from the
	// parent's far edge.
	double length = s.from == s.to ? s.end - s.start : 0;
	restand(axis, {.from = share, .to = share, .start = offset - length * share, .end = offset + length * (1 - share), .grow = share});
}

void Control::shrink() {
	for (int axis : {0, 1}) {
		Span s = span_[axis];
		if (s.from != s.to) continue;
		// Both edges meet at the point from which it grows: 10 and 50 with `grow` 0.5 become 30.
		// The least size then spreads out from there. Stretched axes are left alone.
		s.start = s.end = lerp(s.start, s.end, s.grow);
		restand(axis, s);
	}
	Layout::settle(*this);
}

// ---- What it needs

double Control::least_size(int axis) const {
	// Any change to what `content_least` depends on must go through `content_changed`, or the old
	// value stays.
	if (known_least_[axis] < 0) known_least_[axis] = std::max<double>(least_[axis], content_least(axis));
	return known_least_[axis];
}

void Control::set_least(const Vec2& to) {
	if (to == least_) return;
	least_ = to;
	content_changed();
}

void Control::set_fit(Fit x, Fit y) {
	fit_[0] = x;
	fit_[1] = y;
	content_changed();
}

void Control::set_share(double share) {
	share_ = share;
	content_changed();
}

void Control::content_changed() {
	Control* top = this;
	for (Control* c = this; c; c = dynamic_cast<Control*>(c->parent())) {
		c->stale_ = true;
		c->known_least_[0] = c->known_least_[1] = -1;
		top = c;
	}
	// Outside the tree only the marks are set; `enter` reports them later.
	if (top->in_tree()) Layout::follow(*top);
}

void Control::enter() {
	// Only the topmost control reports, on behalf of all below it.
	if (dynamic_cast<Control*>(parent())) return;
	content_changed();
	later([tree = tree()] { Touches::begin(*tree); });
}

// ---- Children

std::vector<Control*> Control::shown_children() const {
	std::vector<Control*> shown;
	for (const auto& child : children())
		if (Control* control = dynamic_cast<Control*>(child.get()); control && control->visible()) shown.push_back(control);
	return shown;
}

void Control::arrange(int axis) {
	// Hidden children are placed too, so a free one needs no layout when it is shown again.
	for (const auto& child : children())
		if (Control* control = dynamic_cast<Control*>(child.get())) control->stand_free(axis);
}

void Control::stand(Control& child, int axis, double from, double room) {
	double least = child.least_size(axis);
	double length = child.fit_[axis] == Fit::FILL ? std::max(room, least) : least;
	// Negative when the child needs more than its room; CENTER then lets it stick out on both
	// sides. With `from` 10, room 100 and least 40, CENTER starts at 40 and END at 70.
	double left_over = room - length;
	switch (child.fit_[axis]) {
	case Fit::FILL:
	case Fit::START: break;
	case Fit::CENTER: from += left_over / 2; break;
	case Fit::END: from += left_over; break;
	}
	child.set_length(axis, from, length);
}

void Control::set_clips(bool on) {
	clips_ = on;
	// The clip is a rectangle of fixed size, which `set_length` renews whenever the size changes.
	set_clip(on ? std::optional(own_rect()) : std::nullopt);
}

void Control::set_visible(bool visible) {
	if (visible == this->visible()) return;
	CanvasItem::set_visible(visible);
	if (container()) content_changed();
}

// ---- Touches

void Control::set_enabled(bool enabled) {
	if (enabled == enabled_) return;
	enabled_ = enabled;
	enabled_changed();
}

void Control::set_branch_touch_manner(TouchManner manner) {
	each_in_branch([manner](Node& node) {
		if (Control* control = dynamic_cast<Control*>(&node)) control->set_touch_manner(manner);
	});
}
