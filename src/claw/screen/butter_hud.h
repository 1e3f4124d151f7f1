#pragma once

#include "engine/ui/page.h"
#include "src/claw/rules/butter_machine.h"
#include "src/claw/screen/controls.h"
#include "src/game/top_bar.h"
#include "src/ui/first_visit.h"

// What lies around the cabinet: tries, time and bests above, stick and button below, and what is called out between.
class ButterHud : public Control {
public:
	explicit ButterHud(Visit& visit);
	// The page's shares that it covers.
	static double top_share();
	static double bottom_share();
	// Cards over the cabinet's sign hide nothing of the play.
	static double card_top() { return top_share() * Page::size().y + 20; }

	TopBar* bar;
	Stick* stick;
	DropButton* drop;
	Signal<> swapped;  // the player wants them the other way round

	void show(const ButterMachine& machine, int64_t best);
	void set_swapped(bool on);
	void make_way(const Control& card);  // no key peeks out from under it
	void call(const std::string& text, const Color& color);
	FirstVisit& show_help();
	bool explains() const { return FirstVisit::is_up(help_); }

private:
	Pips* pips_;
	Label *clock_, *prizes_, *best_, *call_;
	Label *stick_hint_, *drop_hint_;
	Button* swap_;
	Ref<FirstVisit> help_;
	std::shared_ptr<Tween> calling_;

	void build_status();
	void build_deck(bool can_swap);
};
