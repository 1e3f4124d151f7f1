#pragma once

#include "src/online/boards/public_board.h"
#include "src/pages/house_screens.h"
#include "src/ui/sign_page.h"

#include <set>

class AutoUpdater;
class CreditsPage;
class PublicBoardJoin;

// SETTINGS: the player's switches, the link to the companion service or the public boards, and what build this
// is. Every change builds the page anew from how things stand.
class SettingsPage : public Control {
public:
	// Either may be null.
	SettingsPage(ArcadeClient* net, AutoUpdater* updates);

	Signal<> closed, link_changed;
	void rebuild();
	// Closes what is open on it, and the page last.
	void go_back();

	void open_link();  // for who came for that: the settings aren't seen until it closes
	void open_credits();
	void open_join();

protected:
	void enter() override;
	bool early_touch(const Touch& touch) override;

private:
	Ref<ArcadeClient> net_;
	Ref<AutoUpdater> updates_;
	Ref<PublicBoard> boards_;
	Ref<SignPage> content_;     // built anew at every change
	Column* column_ = nullptr;  // its list
	Ref<HouseScreens> link_pages_;
	Ref<CreditsPage> credits_;
	Ref<PublicBoardJoin> join_;
	Button* home_ = nullptr;
	std::set<int> fingers_;  // that are down: what they hold stays until they lift
	bool stale_ = false;     // what changed meanwhile, or under a card, isn't shown yet
	bool unlink_armed_ = false, delete_armed_ = false;  // the first tap of two was made
	bool unread_ = false;  // what the second one does
	bool boards_busy_ = false;
	std::string boards_note_;

	void add_switch(const std::string& name, const std::string& title, bool on, const std::string& note, std::function<void()> flip);
	void add_tips();
	Column& add_card(const std::string& name, double spacing);
	void add_link();
	void add_linked(Column& card);
	void add_report();
	void add_boards();
	void add_board_player(Column& card);
	void add_build();

	void arm(bool& armed);
	void unlink();
	void open_pages(void (HouseScreens::*show)(Screens::Action));
	void close_pages();
	void close_credits();
	void ask_boards(Flow<PublicBoard::Answer> (PublicBoard::*question)());
	void delete_scores();
};
