#pragma once

#include "engine/geometry/world.h"
#include "src/claw/rules/butter_bot.h"
#include "src/claw/screen/butter_card.h"
#include "src/claw/screen/butter_show.h"
#include "src/ui/haste.h"

// The claw machine's scene: it puts the rules, the cabinet and the display together, and gives the stick and the button
// to the player.
class Vuzaredadarod : public World, public Playable {
public:
	Vuzaredadarod() : World("Vuzaredadarod") {}

	ButterMachine* machine = nullptr;
	ButterLook* look = nullptr;
	std::unique_ptr<ButterKeep> keep;
	Visit* visit = nullptr;

	bool in_play() const override { return machine->in_run; }
	void hold(bool still) override;
	Value held_game() const override { return keep->spot(); }
	bool take_back(const Value& held) override;
	bool back_first() override;
	void walk_away() override;
	void records_replaced() override { keep->save.load_file(); }

protected:
	void enter() override;
	void frame(double delta) override;

private:
	ButterHud* hud_ = nullptr;
	WinCard* win_card_ = nullptr;
	ButterCard* card_ = nullptr;
	ButterFeel* feel_ = nullptr;
	ButterShow* show_ = nullptr;
	std::optional<ButterBot> bot_;
	double over_for_ = 0;  // seconds; while it plays itself
	Haste haste_;  // as long as it is on, DROP is dark and dead

	void build_display();
	void listen();
	void refresh();
	void attract();
	void start_run();
	void drop();
	void swap();
	ButterSave::Facts end_run();
	void post(const ButterSave::Facts& facts);
	void show_end(const ButterSave::Facts& facts);
};
