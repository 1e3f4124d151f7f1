#pragma once

#include "src/game/pops.h"
#include "src/game/top_bar.h"
#include "src/tall_order/rules/tall_order_save.h"
#include "src/ui/first_visit.h"

// What lies over the cabinet while a tower grows: the score, the row and the best, words that pop up, and, until the
// first tap, what to do and what today asks for.
class TallOrderHud : public Control {
public:
	explicit TallOrderHud(Visit& visit);
	static double bottom();  // of what stands at the page's head

	Pops* pops;
	TopBar* bar;

	void show(const TallOrderGame& game, int64_t best);
	void invite(const TallOrderSave& save, const std::string& day);
	void tell_order(const TallOrderSave& save, const std::string& day);  // where it invites
	void invited();  // the player knows: never again in this visit
	FirstVisit& show_help();

private:
	const Visit& visit_;
	Label *score_, *row_, *best_;
	Button* help_;
	Ref<Control> invitation_;
	Ref<Label> order_;
	Ref<FirstVisit> help_card_;
};
