#pragma once

#include "src/online/arcade_client.h"
#include "src/online/service_pages.h"
#include "src/ui/screens.h"

// A page host with the companion service's pages. Without a client all of these do nothing; a missing way back closes.
class HouseScreens : public Screens {
public:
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
	Signal<> new_run;
	Signal<const std::string&, const Value&> daily_chosen;  // date, seed
	Signal<const std::string&> duel_started;                // its id

private:
	Ref<ArcadeClient> client_;
	std::unique_ptr<ServicePages> service_;

	Action or_close(Action back);
};
