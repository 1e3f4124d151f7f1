#pragma once

#include "src/game/top_bar.h"
#include "src/picnic/rules/picnic_save.h"
#include "src/picnic/screen/picnic_cards.h"
#include "src/picnic/screen/picnic_tray.h"
#include "src/picnic/screen/shopping.h"
#include "src/picnic/sound/picnic_sfx.h"

// The picnic's scene: the lawn with what stands around it. It turns touches into the player's moves, sounds into buzzes,
// and keeps the best run.
class Picnic : public Control, public Playable, public Leavable {
public:
	Picnic() : Control("Picnic") {}

	PicnicGame game;
	PicnicSave save;
	PicnicField* field = nullptr;
	Visit* visit = nullptr;

	bool in_play() const override { return game.playing(); }
	void hold(bool still) override;
	Value held_game() const override { return game.snapshot(); }
	bool take_back(const Value& held) override { return game.restore(held); }
	void cut_short() override;
	void walk_away() override;
	void records_replaced() override;
	void walk_out() override;  // for a duel: the run is kept

protected:
	void enter() override;
	void frame(double delta) override;

private:
	struct Strip {
		Label *crumbs, *wave, *cake;
	};
	PicnicSfx* sfx_ = nullptr;
	Button* pause_ = nullptr;
	Strip strip_{};
	PicnicTray* tray_ = nullptr;
	Control* sign_ = nullptr;
	PicnicMenu* menu_ = nullptr;
	PicnicEnd* end_ = nullptr;
	HamperCard* hamper_ = nullptr;
	std::optional<Shopping> shopping_;
	PicnicGame::State shown_ = PicnicGame::OVER;  // the state that the page was last set up for

	void build_page();
	void add_strip(double top);
	void add_lawn(double from, double to);
	void connect_tray();
	bool may_act();
	void hear(const std::string& sound);
	void feel(const std::string& sound);  // with its buzz
	void start();
	void take_gift(int place);
	void run_over();
	void finish(int64_t waves, const RunResult& result = {});
	void keep_best(int64_t waves);
	void follow_state();
	void tell_figures();
};
