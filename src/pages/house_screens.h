#pragma once

#include "src/online/arcade_client.h"
#include "src/ui/screens.h"

class DuelPages;
class SharePages;

// A page host with the companion service's pages. Without a client all of these do nothing; a missing way back closes.
class HouseScreens : public Screens {
public:
	HouseScreens();
	~HouseScreens() override;

	void set_net(ArcadeClient* client);
	ArcadeClient* client() const { return client_.get(); }
	bool has_net() const { return house_ != nullptr; }
	DuelPages* duels() const { return duels_.get(); }

	// Shows the prize album, which leads back as told. Without it the menu doesn't offer one.
	std::function<void(Action back)> album;
	// The day whose machine is played behind these pages; the way to it closes them.
	std::string day_in_play;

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
	Signal<> new_run;
	Signal<const std::string&, const Value&> daily_chosen;  // date, seed
	Signal<const std::string&> duel_started;                // its id

private:
	Ref<ArcadeClient> client_;
	std::unique_ptr<SharePages> house_;
	std::unique_ptr<DuelPages> duels_;

	Action or_close(Action back);
};
