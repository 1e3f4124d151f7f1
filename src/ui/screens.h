#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/picture_box.h"
#include "src/net/arcade_client.h"
#include "src/run/save_data.h"
#include "src/ui/service_pages.h"
#include "src/ui/touch_button.h"

#include <set>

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
	void close();
	void set_back(Action back) { back_ = std::move(back); }
	// Runs the page's back action, once. False when there is none: then the owner does what it does.
	bool go_back();
	bool asking_leave() const { return open_ && asking_leave_; }
	void set_asking_leave() { asking_leave_ = true; }

	Column& begin(bool with_home = true);
	void present(const std::vector<Control*>& pieces = {});
	Control* page() const { return page_.get(); }
	// What pages are made of lets touches through to the dim; only buttons take them.
	static Panel& panel(Node& parent, const Ground& ground);
	static Column& column(Node& parent, double spacing);

	// A tap that ends while another finger is still down, or too early, is meant for the game below.
	bool takes_taps() const;
	void ignore_taps(double seconds);

	// The coin pusher's progress, with the prizes as they were when it was given.
	void set_save(SaveData* save);
	SaveData* save() const { return save_; }
	const AlbumSets::Counts& prizes_before() const { return prizes_before_; }

	// The companion service's pages. Without a client all of this does nothing; a missing way back closes.
	void set_net(ArcadeClient* client);
	ArcadeClient* client() const { return client_.get(); }
	bool has_net() const { return service_ != nullptr; }
	void set_duel_machine(const std::string& id);
	void show_menu(Action back = {});
	void show_link(Action back = {});
	void show_guest_join(Action back = {});
	void show_board(Action back = {});
	void show_daily(Action back = {});
	void show_daily_result(const Map& run);
	void show_duel_invite(Action back = {});
	void show_duel_result(const Map& duel, Action back = {});
	void show_duel_leave(Action keep_playing, Action leave_now);

	// What its pages decide; the owner acts on it.
	Signal<Id> upgrade_chosen;
	Signal<> new_run;
	Signal<const std::string&, const Value&> daily_chosen;  // date, seed
	Signal<const std::string&> duel_started;                // its id

protected:
	void enter() override;
	bool early_touch(const Touch& touch) override;

private:
	Ref<ColorBox> dim_;
	Ref<Control> page_;
	Ref<TouchButton> home_button_;
	std::shared_ptr<Tween> fading_, entering_;
	Action back_;
	bool open_ = false, asking_leave_ = false;
	std::set<int> fingers_;
	int64_t taps_from_ = 0;  // msec
	SaveData* save_ = nullptr;
	AlbumSets::Counts prizes_before_;
	Ref<ArcadeClient> client_;
	std::unique_ptr<ServicePages> service_;

	void leave_page();
	void fade_dim(double to);
	void show_home(bool shown);
	Action or_close(Action back);
};
