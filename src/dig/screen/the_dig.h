#pragma once

#include "src/dig/game/dig_bot.h"
#include "src/dig/keep/dig_save.h"
#include "src/dig/screen/dig_touch.h"
#include "src/dig/screen/dig_watches.h"
#include "src/dig/yard/dig_shop.h"
#include "src/game/visit.h"

// The dig's scene. Its parts show the game, sound it, tell of it and drive it; what lies outside one trip's rules is
// decided here: which game is played, when it is kept, how a trip ends and what follows it in the yard, and the day's
// Survey lease, which is a visit of its own.
//
// A trip changes nothing in the save: it is held in the resume file beside it until it ends.
class TheDig : public Node, public Playable, public Leavable, public YardKeeper {
public:
	// A day: its Survey lease, of which nothing is kept but what it took. A game: played as it is, and never kept.
	explicit TheDig(std::string lease_day = "", std::unique_ptr<DigGame> prepared = nullptr);

	Ref<DigGame> game;
	DigSave save;
	DigView* view = nullptr;
	DigHud* hud = nullptr;
	DigShop* shop = nullptr;
	Visit* visit = nullptr;

	// Playable, for the visit
	bool in_play() const override { return game && game->trip_held(); }
	void hold(bool still) override;
	Value held_game() const override;
	bool take_back(const Value& held) override;
	std::string leave_note() const override { return DigHud::leave_words(*game); }
	bool back_first() override;
	void cut_short() override;
	void walk_away() override;
	void records_replaced() override;
	void walk_out() override;  // for a duel: the trip is kept
	void go_home() override;
	bool put_down() override { return owned_ && !in_play(); }

	// YardKeeper, for the yard's page
	std::string_view quip(std::string_view occasion) override { return messages_->quips.next(occasion); }
	void keep() override;
	void washed_up() override;
	void dig_again() override;
	void ride_down() override;
	void new_claim(int twist) override;
	void trade_in(int twist) override;
	void start_lease() override;
	void ask_start_over() override;

protected:
	void enter() override;
	void frame(double delta) override;
	void notice(Notice notice) override;

private:
	const std::string lease_day_;
	std::unique_ptr<DigGame> opening_;  // until it is a child
	Map sight_;                         // of a trip that was left, until it is shown again
	bool owned_ = true;                 // the game is the one in the save
	std::optional<DigStage> stage_;
	DigSfx* sfx_ = nullptr;
	DigTouch* touch_ = nullptr;
	DigMessages* messages_ = nullptr;
	DigWatches* watches_ = nullptr;

	std::optional<DigBot> bot_;
	double bot_waits_ = 0;  // seconds, before a page

	bool choose_game();
	void build(bool resumed);
	void listen();
	void connect_hud();
	void self_play(double delta);

	bool in_yard() const { return game->state == DigGame::TOPSIDE; }
	void bring_home();
	bool begin_day();
	void next_trip();
	void trip_over(bool ask);
	void came_up();
	void wrecked();
	void tow();
	void open_shop(const YardSale& sale = {});
	void finish_lease();
	int64_t charge_fee();
	void start_over();
	void reopen(const std::string& lease_day = "");
	void swap_sides();

	bool posted_ = false;  // the house has heard of this depth
	void post_depth(bool ask);
	void post(const Map& run, const std::function<void()>& write);
	void tell_house();
};
