#pragma once

#include "engine/ui/button.h"
#include "src/dig/yard/take_panel.h"
#include "src/dig/yard/yard_tab.h"

namespace DigWidgets {
class Burst;
}
class Chalkboard;
class ClaimRow;
class ClaimsEnd;
class FindSheet;
class RollingNumber;
class ServiceKey;
class SurveySign;
class YardList;

// TOPSIDE SUPPLY, where every trip of the dig ends: what it brought in, fuel and repairs, and on seven tabs all that
// the yard sells, keeps and shows. It holds no state of the game: it reads the rules, asks them for one thing at a
// time, and leaves what goes beyond the yard to its keeper.
//
// It fills what it is added to, with its content between `top` and `bottom`, and is hidden until it is opened.
class DigShop : public Control {
public:
	enum Tab { RIG, GADGETS, SUPPLIES, JOBS, FINDS, MARKS, GARAGE, TABS };
	static constexpr double SIDE = 36;

	DigShop(const Yard& yard, double top, double bottom);

	void open(const YardSale& sale = {});
	void close();
	bool is_open() const { return visible(); }
	void refresh();  // whenever the game changed while it is open

	int tab() const { return tab_; }
	void select_tab(int tab);
	void show_survey();  // explained, over the page
	// One step of the back gesture: closes what lies over the page, then leads back to the first tab. False when there
	// was neither.
	bool back();
	// The house's board of depths, in a line; an empty one hides it.
	void set_house(const std::string& line);

private:
	const Yard yard_;
	int tab_ = RIG;
	int told_trip_ = yard_.game.trips;  // what it came to was told already

	double foot_;  // free below the page
	Column* page_;
	Control* wall_;  // of the museum
	Chalkboard* board_;
	Label *sale_, *house_, *claim_;
	RollingNumber* money_;
	TakePanel* take_;
	Control* geode_row_;
	Label* geodes_;
	ClaimRow* claim_row_;
	ServiceKey *fuel_, *hull_;
	Button* ride_;
	std::vector<Button*> keys_;  // of the tabs
	YardList* list_;
	std::vector<YardTab*> tabs_;

	// What lies over the page, the topmost last.
	DigWidgets::Burst* burst_;
	FindSheet* sheet_;
	ClaimsEnd* claims_;
	SurveySign* sign_;

	void build_head(Column& page);
	void build_counter(Column& page);
	void build_tabs(Column& page);
	void build_foot(Column& page);
	void show_tab(int tab);

	std::string headline(const YardSale& sale) const;
	void show_take(const YardSale& sale);
	void make_room();
	void serve(bool fuel);
	void settle();  // after whatever the rules were asked for
};
