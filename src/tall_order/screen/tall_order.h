#pragma once

#include "engine/geometry/world.h"
#include "src/game/visit.h"
#include "src/tall_order/rules/tall_order_bot.h"
#include "src/tall_order/screen/choice_card.h"
#include "src/tall_order/screen/tall_order_card.h"
#include "src/tall_order/screen/tall_order_feel.h"
#include "src/tall_order/screen/tall_order_hud.h"

#include <optional>

// The stacking game's scene: it puts the rules, the cabinet and the display together, turns taps into drops, and keeps
// what a tower wins.
class TallOrder : public World, public Playable {
public:
	TallOrder() : World("TallOrder") {}

	TallOrderGame* game = nullptr;
	TallOrderStage* stage = nullptr;
	TallOrderSave save;
	Visit* visit = nullptr;

	bool in_play() const override { return game->height > 0 && game->state != game->OVER; }
	void hold(bool still) override;
	Value held_game() const override;
	bool take_back(const Value& held) override;
	void walk_away() override;
	void make_up_for(const RunId& over) override { win_plush(over); }
	void records_replaced() override { save.load_file(); }

protected:
	void enter() override;
	void frame(double delta) override;
	bool touch(const Touch& touch) override;

private:
	TallOrderFeel* feel_ = nullptr;
	TallOrderHud* hud_ = nullptr;
	ChoiceCard* choice_ = nullptr;
	TallOrderCard* card_ = nullptr;
	std::optional<TallOrderBot> bot_;
	double over_for_ = 0;  // seconds; while it plays itself
	std::string day_;      // this game's, also past midnight
	WonPlush won_;
	TallOrderSave::Facts facts_;  // of the last game

	void build_display();
	void connect_rules();
	void refresh();
	void offer_choice();
	void tap(double lag);
	void follow_day();
	Id plush() const;
	void show_plush();
	void top_out();
	void win_plush(const RunId& run);
	void finish(const RunResult& result = {});
	void end(TallOrderGame::End how);
	void start_again();
};
