#include "src/online/house_screens.h"

void HouseScreens::set_net(ArcadeClient* client) {
	client_ = client;
	service_ = client && ServicePages::make ? ServicePages::make(*this, *client) : nullptr;
}

void HouseScreens::set_duel_machine(const std::string& id) {
	if (service_) service_->duel_machine = id;
}

HouseScreens::Action HouseScreens::or_close(Action back) { return back ? std::move(back) : [this] { close(); }; }

void HouseScreens::show_menu(Action back) {
	if (service_) service_->menu(or_close(std::move(back)));
}
void HouseScreens::show_link(Action back) {
	if (service_) service_->link(or_close(std::move(back)));
}
void HouseScreens::show_guest_join(Action back) {
	if (service_) service_->guest_join(or_close(std::move(back)));
}
void HouseScreens::show_board(Action back) {
	if (service_) service_->board(or_close(std::move(back)));
}
void HouseScreens::show_daily(Action back) {
	if (service_) service_->daily(or_close(std::move(back)));
}
void HouseScreens::show_duel_invite(Action back) {
	if (service_) service_->duel_invite(or_close(std::move(back)));
}

// The menu opened from it leads back to it.
void HouseScreens::show_daily_result(const Map& run) {
	if (!service_) return;
	service_->daily_result(run, [this, run] { show_menu([this, run] { show_daily_result(run); }); }, [this] { new_run(); });
}

void HouseScreens::show_duel_result(const Map& duel, Action back) {
	if (service_) service_->duel_result(duel, back ? std::move(back) : [this] { new_run(); });
}

void HouseScreens::show_duel_leave(Action keep_playing, Action leave_now) {
	if (!service_) return;
	service_->duel_leave(or_close(std::move(keep_playing)), std::move(leave_now));
	set_asking_leave();
}
