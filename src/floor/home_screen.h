#pragma once

#include "engine/tree/tree.h"
#include "src/floor/home/marquee.h"
#include "src/online/arcade_client.h"
#include "src/pages/house_screens.h"

#include <map>

class GameTile;
class Chooser;
class SettingsPage;
class Trophy;

// The home screen: an arcade floor with a cabinet for each game under a lit sign, the cup and a row of keys. It is the
// app's first scene and where every game leads back to. On the first start of a process it may go straight on
// into the game that was left open. Its pages open over it; it moves only while somebody looks.
class HomeScreen : public Control {
public:
	HomeScreen() : Control("Lobby") {}

	static std::string waiting_line(std::string_view game);

	Chooser& show_chooser();
	SettingsPage& show_settings();
	Screens& show_album();
	void show_past_weeks();
	// Pages of the companion service, for linked phones.
	void show_board() { show_service(&HouseScreens::show_board); }
	void show_daily() { show_service(&HouseScreens::show_daily); }
	void show_boards();

	// Where cabinets, their words and their figures don't stand as they should, a line each.
	std::vector<std::string> layout_problems() const;
	bool moving() const { return moving_ != nullptr; }

protected:
	void enter() override;
	void leave() override;
	void notice(Notice notice) override;
	bool early_touch(const Touch& touch) override;

private:
	// In the order in which the back gesture closes them.
	enum PageKind { ALBUM, SERVICE, SETTINGS, PAST_WEEKS, CHOOSER, BOARDS };
	struct OpenPage {
		Ref<Node> page;
		std::function<void()> back;
		bool leaving = false;
	};
	std::map<PageKind, OpenPage> pages_;

	Ref<ArcadeClient> client_;
	Marquee* marquee_ = nullptr;
	Column* column_ = nullptr;
	std::vector<GameTile*> tiles_;
	Trophy* trophy_ = nullptr;
	Row* keys_ = nullptr;

	std::shared_ptr<Timer> moving_;
	double posed_ = 0, quiet_ = 0;  // seconds
	bool opening_ = false;          // a game; the floor moves until that has what it needs
	bool stale_ = false;            // saves were replaced: all figures must be read anew
	std::string day_;               // that the lines are of
	int looks_ = 0;                 // that are left for the house's new day
	bool settled_ = false;          // the client is up to date already
	int64_t refreshed_ = 0;         // msec
	std::string updater_told_;

	bool linked() const { return client_ && client_->is_linked(); }
	void begin();
	void build();
	void add_tiles();
	void open(const std::string& game);
	void listen_to_client();
	void watch_updater();
	void updater_changed();
	std::optional<Marquee::Message> next_message();
	std::optional<Marquee::Message> rivals_news();

	void update_linked();
	void update_keys();
	void update_daily_key();
	bool holds_todays_machine() const;
	void update_today();
	void begin_day();
	void look_at_clock();
	void update_trophy();
	void post_bests();

	void pose();
	void move_on();
	void wake();
	void go_stale();

	// The one that is open; null when there is none. One that fades out already makes room.
	template <class T>
	T* opened(PageKind kind);
	template <class T>
	T& open_page(PageKind kind, T& page, std::function<void()> back);
	void close_page(PageKind kind);
	// Pages that fade out by themselves.
	HouseScreens& open_host(PageKind kind, const std::string& name);
	void close_host(PageKind kind);
	void show_service(void (HouseScreens::*show)(Screens::Action));
};
