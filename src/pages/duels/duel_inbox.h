#pragma once

#include "src/online/over_page.h"
#include "src/pages/house_screens.h"

// Looks for duel invites as long as the app lives, and lays them over whatever the player is at, which stands still
// meanwhile. Once a duel begins it ends the game that was open and leads to the machine. Where the app died in one, it
// hands in what the service wasn't told, and tells the end. It also sends this phone's own invites, and tells of runs that
// the service didn't take. One page at a time.
class DuelInbox : public OverPage {
public:
	static constexpr double FIRST_LOOK = 2.5, LOOK_EVERY = 10, WATCH_EVERY = 3, REFUSED_AFTER = 0.4;  // seconds
	static constexpr int MISSED_LOOKS = 3;  // in a row, after which an invite is no longer believed in
	static constexpr int LAYER = 60;        // over the games and their pages, below the bug report

	DuelInbox();

	bool open() override;  // the page that sends an invite; false when it can't be now
	bool is_open() const override { return host_ && host_->is_open(); }

	static std::string refusal_text(const List& refused);  // the newest last

protected:
	void enter() override;
	void leave() override { held_.give_back(); }
	void notice(Notice notice) override;

private:
	Ref<ArcadeClient> client_;
	Ref<HouseScreens> host_;
	std::shared_ptr<Timer> timer_;
	HeldTree held_;

	std::string told_;     // the invite shown last: once is enough
	std::string showing_;  // the one whose card is up
	Ref<Control> card_;
	bool looking_ = false;
	int missed_ = 0;
	bool sending_ = false;            // the pages that send an invite are up, or a result that leads there
	std::function<void()> got_it_;    // ends the notice or the result that is up

	bool linked();
	void look();
	void look_again();
	Flow<> ask();
	void missed();
	bool is_awaited() const;
	bool left_table() const;
	Flow<> hand_in();
	void tell_end();
	bool tells_end() const { return got_it_ && sending_; }
	void read();
	void show_card(const std::string& id);
	void tell_refused();
	bool may_cover() const;

	bool card_up() const { return card_ && host_->page() == card_.get(); }
	HouseScreens& hold();
	void take_down();
	void scene_changed();
	void withdraw();
	void leave_sending();
	bool entered(const std::string& id) const;
	void enter_duel(std::string id);
};
