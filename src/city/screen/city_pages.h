#pragma once

#include "engine/ui/picture_box.h"
#include "src/city/screen/city_card.h"
#include "src/city/screen/neighbours.h"
#include "src/city/screen/oddity_album.h"
#include "src/city/screen/plan_list.h"
#include "src/city/screen/town_hall.h"

// All that may lie over the town, with a shade that keeps fingers from it: one page at a time, and a card over that. The
// town runs on behind them. HOME stands among them, so that no page covers it.
class CityPages : public Control {
public:
	// The pages' room: below HOME, where they would like to begin, and the foot.
	struct Room {
		double least_top, top, foot;
	};
	CityPages(CityStage& stage, Node& scene, const Room& room);

	ColorBox& shade;
	TownHall& hall;
	PlanList &landmarks, &civics;
	OddityAlbum& oddities;
	NeighbourList& neighbours;
	Button& home;
	CityCard& card;

	static constexpr double ENTERS = 0.2;  // seconds

	// Not under a card, and from another page only where that leads on to it.
	void open(CityPage& page);
	void close();    // the page, not the card
	void go_back();  // to the page that led to this one, else to the town
	void tell(const CityCard::Words& words, std::function<void()> then = {});

	bool page_up() const { return open_ != nullptr; }
	bool up() const { return open_ || card.visible(); }
	void refresh();  // the open page
	Signal<> closed;

private:
	const Room room_;
	CityPage* open_ = nullptr;

	void bring(CityPage& page);
	void turned();
};
