#include "src/pages/house_screens.h"

#include "src/pages/duels/duel_pages.h"
#include "src/pages/service/guest_join.h"
#include "src/pages/service/share_pages.h"

HouseScreens::HouseScreens() = default;
HouseScreens::~HouseScreens() = default;

void HouseScreens::set_net(ArcadeClient* client) {
	client_ = client;
	house_ = client ? std::make_unique<SharePages>(*this, *client) : nullptr;
	duels_ = client ? std::make_unique<DuelPages>(*this, *client) : nullptr;
}

HouseScreens::Action HouseScreens::or_close(Action back) { return back ? std::move(back) : [this] { close(); }; }

void HouseScreens::show_menu(Action back) {
	if (house_) house_->menu(or_close(std::move(back)));
}
void HouseScreens::show_link(Action back) {
	if (house_) house_->link(or_close(std::move(back)));
}
void HouseScreens::show_guest_join(Action back) {
	if (client_) GuestJoin::page(*this, *client_, or_close(std::move(back)));
}
void HouseScreens::show_board(Action back) {
	if (house_) house_->board_page(or_close(std::move(back)));
}
void HouseScreens::show_daily(Action back) {
	if (house_) house_->daily_page(or_close(std::move(back)));
}
void HouseScreens::show_duel_invite(Action back) {
	if (duels_) duels_->incoming(or_close(std::move(back)));
}

// The menu opened from it leads back to it.
void HouseScreens::show_daily_result(const Map& run) {
	if (!house_) return;
	house_->daily_result(run, [this, run] { show_menu([this, run] { show_daily_result(run); }); }, [this] { new_run(); });
}

void HouseScreens::show_duel_result(const Map& duel, Action back) {
	if (duels_) duels_->result(duel, back ? std::move(back) : [this] { new_run(); });
}

void HouseScreens::show_duel_leave(Action keep_playing, Action leave_now) {
	if (!duels_) return;
	duels_->leave(or_close(std::move(keep_playing)), std::move(leave_now));
	set_asking_leave();
}
