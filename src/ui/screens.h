#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/picture_box.h"
#include "engine/ui/touches.h"
#include "src/ui/touch_button.h"
#include "src/ui/unread.h"

// Shows one full page at a time over a game or another screen: a dim that takes every touch, the page's column
// with its entrance, HOME at the bottom left, and a back action for the back gesture. What a page says is the
// builder's:
//
//	Column& page = screens.begin();
//	page.add(UiKit::page_title("THE BOARD"));
//	Panel& rows = page.make<Panel>(UiKit::glass());
//	screens.set_back([&] { screens.close(); });
//	screens.present({&rows});  // these come in one after another
//
// Who waits for an answer keeps a Ref to `page()` and does nothing once another one is shown.
class Screens : public CanvasLayer {
public:
	using Action = std::function<void()>;

	Screens() : CanvasLayer("Screens", 10) {}

	// Both are set before it enters the tree, or between pages.
	bool opaque = false;  // with the arcade floor behind its pages
	Action home;          // without one no page has a HOME button

	bool is_open() const { return open_; }
	bool is_dark() const { return open_ && dim_->alpha() == 1; }  // the page's dim has come in
	void close();
	void set_back(Action back) { back_ = std::move(back); }
	// Runs the page's back action, once. False when there is none: then the owner does what it does.
	bool go_back();
	bool asking_leave() const { return open_ && asking_leave_; }
	void set_asking_leave() { asking_leave_ = true; }

	Column& begin(bool with_home = true);
	// `arrived`: when all of them can be seen, unless the page is gone by then.
	void present(const std::vector<Control*>& pieces = {}, Action arrived = {});
	// What lay over the game before was dark, too: the page that was presented lets no light through in between.
	void stay_dark();
	Control* page() const { return page_.get(); }
	// It was answered: it can still be seen for a moment, but takes no more touches.
	void let_touches_through();
	// What pages are made of takes no touches; only buttons do.
	static Panel& panel(Node& parent, const Ground& ground);
	static Column& column(Node& parent, double spacing);

	// Nobody called for the page that was presented: its keys are dull until it can have been read.
	Unread& hold_unread(const UnreadTime& time = {});
	bool is_unread() const { return unread_ && unread_->on(); }
	// A tap that ends while another finger is still down is meant for the game below.
	bool takes_taps() const { return !Touches::any_down(*tree()); }

protected:
	void enter() override;

private:
	Ref<ColorBox> dim_;
	Ref<Control> page_;
	Ref<TouchButton> home_button_;
	std::shared_ptr<Tween> fading_, entering_;
	Action back_;
	bool open_ = false, asking_leave_ = false;
	Ref<Unread> unread_;

	void leave_page();
	void fade_dim(double to);
	void show_home(bool shown);
};
