#pragma once

#include "engine/canvas/item.h"
#include "engine/tree/touch.h"

// How a control stands in the room that a container gives it.
enum class Fit { FILL, START, CENTER, END };

// What becomes of a finger that goes down on a control.
enum class TouchManner {
	TAKES,         // it is the control's until it lifts
	PASSES,        // the control sees it, and what the control stands in gets it too
	LETS_THROUGH,  // it meets whatever lies behind
};

// One moment of a finger, for a control that has it. The control keeps it wherever it goes;
// `inside` tells whether it is on the control's touch area now. After a CANCEL it is somebody
// else's or gone: undo what was half done.
struct Finger {
	Touch::Phase phase = Touch::PRESS;
	int index = 0;
	Vec2 at{0, 0};       // in the control's own pixels
	Vec2 moved{0, 0};    // on the page, since its last moment
	bool inside = true;
	Vec2 on_page{0, 0};
};

// A rectangle of a screen. In a container it gets its place from there. Anywhere else it stands
// free: at a position, pinned to a point of its parent or stretched between its parent's edges
// (the page's, when its parent is no control). It is never smaller than its content.
//
// Sizes are settled at the end of the frame; Layout::settle gives them at once.
class Control : public CanvasItem {
public:
	using CanvasItem::CanvasItem;

	const Vec2& size() const { return size_; }
	Rect rect() const { return {position(), size_}; }  // in its parent's pixels
	Rect own_rect() const { return {{0, 0}, size_}; }
	Rect page_rect() const;                            // the upright box around it, as seen

	// Standing free. Setting one axis leaves the other alone.
	void set_position(const Vec2& to) override;
	void set_size(const Vec2& to);  // holds at once, but is never less than `least_size`
	void place(const Rect& r);
	// So far from the parent's edges.
	void fill(const Sides& margins = 0);
	void fill_x(double left = 0, double right = 0);
	void fill_y(double top = 0, double bottom = 0);
	// Its own point at this share of its size stands on the parent's: {1, 0} joins the top right
	// corners, {0.5, 0.5} the centres. With more content it grows away from there.
	void pin(const Vec2& share, const Vec2& offset = {0, 0});
	void pin_x(double share, double offset = 0);
	void pin_y(double share, double offset = 0);
	// As small as its content lets it be, at once.
	void shrink();

	// The least that was asked for, and what it comes to with the content.
	const Vec2& least() const { return least_; }
	void set_least(const Vec2& to);
	Vec2 least_size() const { return {least_size(0), least_size(1)}; }

	// Inside a container: how it stands in its room, and its share of what is left over along the
	// container's way (0: none).
	void set_fit(Fit x, Fit y);
	void set_share(double share);
	double share() const { return share_; }

	void set_visible(bool visible) override;
	// A disabled control still keeps touches from what lies behind it, but does nothing with them.
	bool enabled() const { return enabled_; }
	void set_enabled(bool enabled);

	// Panels, buttons, fields, lists and colour boxes take touches unless told otherwise; all else lets
	// them through.
	TouchManner touch_manner() const { return touch_manner_; }
	void set_touch_manner(TouchManner manner) { touch_manner_ = manner; }
	// Of it and everything below.
	void set_branch_touch_manner(TouchManner manner);
	// Whether a touch at this point of its own pixels is meant for it. May reach beyond the rectangle.
	virtual bool hit(const Vec2& at) const { return own_rect().holds(at); }
	// A mouse rests on it.
	bool hovered() const { return hovered_; }

	// Children are cut off at its edge, and take no touches beyond it.
	void set_clips(bool on);

	// What a person reads on it.
	virtual std::string shown_text() const { return ""; }

	Signal<> resized;              // from the layout, when all sizes are final
	Signal<> least_size_changed;   // likewise
	Signal<const Finger&> touched;

protected:
	// For those that hold or show something. Layout goes axis by axis (0: across, 1: down): when
	// heights are asked, all widths are final, so that a height may follow from `size().x`.
	virtual double content_least(int axis) const { (void)axis; return 0; }
	// Gives every child its place. Here: as the child itself wants to stand.
	virtual void arrange(int axis);
	// The layout went through it and all sizes are final; `resized` comes next.
	virtual void laid_out() {}
	// The content needs another size, or stands otherwise. Ask for a new drawing apart from that.
	void content_changed();

	virtual void finger(const Finger& finger) { (void)finger; }
	virtual void hover_changed() {}
	virtual void enabled_changed() {}
	// Asked at a PRESS on something below it, which then never hears of it (a list still rolling).
	virtual bool seizes(const Finger& press) { (void)press; return false; }
	// It sees fingers that go down on anything below it, whatever the manners there.
	virtual bool watches() const { return false; }
	// Makes a finger that it sees its own; all others that have it get a CANCEL.
	void claim(int finger);

	void enter() override;
	void children_changed() override { content_changed(); }

	// For containers: the visible controls, and a place for one of them in the room it is given.
	std::vector<Control*> shown_children() const;
	static void stand(Control& child, int axis, double from, double room);
	static double least_of(const Control& child, int axis) { return child.least_size(axis); }
	// Whether children stand as this control says.
	virtual bool places_children() const { return false; }

private:
	friend class Layout;
	friend class TouchDesk;

	// Where it stands free along one axis: two edges, each at a share of the parent's length and so
	// many pixels on. Where the content needs more, `grow` of that goes before the first edge.
	struct Span {
		double from = 0, to = 0, start = 0, end = 0, grow = 0;
	};
	Span span_[2];
	Vec2 size_{0, 0}, least_{0, 0};
	Fit fit_[2] = {Fit::FILL, Fit::FILL};
	double share_ = 0;
	TouchManner touch_manner_ = TouchManner::LETS_THROUGH;
	bool enabled_ = true, hovered_ = false, clips_ = false;

	// Layout's notes. Where a control is stale, everything that it stands in is too.
	bool stale_ = true, resized_ = false, followed_ = false;
	mutable double known_least_[2] = {-1, -1};  // -1: not known
	Vec2 told_least_{0, 0};

	double least_size(int axis) const;
	Control* container() const;
	double room(int axis) const;
	void pin_axis(int axis, double share, double offset);
	void restand(int axis, const Span& span);
	void stand_free(int axis);
	void set_length(int axis, double from, double length);
};
