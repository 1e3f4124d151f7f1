#pragma once

#include "src/dig/hud/alarms.h"
#include "src/dig/hud/arrow_pad.h"
#include "src/dig/hud/flying.h"
#include "src/dig/hud/gauges.h"
#include "src/dig/hud/item_wheel.h"
#include "src/dig/hud/moments.h"
#include "src/dig/hud/tracker.h"
#include "src/dig/screen/dig_panels.h"
#include "src/dig/screen/lift_ride.h"
#include "src/dig/screen/wreck_panel.h"
#include "src/game/question.h"
#include "src/ui/haste.h"
#include "src/ui/rolling_number.h"

// Everything of the dig that lies over the world: readouts, what the thumbs use, the yard's page and the panels. It
// shows what the game is and tells what was pressed; what follows from that is its owner's to decide.
//
// Its parts are members in the order in which they lie over each other. What has no fixed place (pad, wheel, the keys
// for the shop and the other hand) is put there by whoever knows the player's hand.
class DigHud : public CanvasLayer {
public:
	static constexpr double BAR_H = 100, GAUGE_H = 112, TRACK_H = 56, GAP = 14, SIDE = 36;

	DigHud(Node& scene, ArcadeClient* client);

	const double top, bottom;              // free of the phone's notch and gesture strip
	const double gauges_y, tracker_y, toast_y;
	double yard_top() const { return top + BAR_H + GAP; }

	Control& page;
	Control& field;  // gets every finger that nothing above it took, by `touched`
	DigWidgets::Edge& edge;
	DigWidgets::ArrowPad& pad;
	RollingNumber& money;
	Label &depth, &stratum;
	DigWidgets::Gauges& gauges;
	DigWidgets::Tracker& tracker;
	DigWidgets::Moments& moments;
	DigWidgets::RoofRing& roof;
	DigWidgets::ItemWheel& wheel;
	Button& shop;
	Button& swap;
	Haste moved;  // SHOP has just come, or changed its side with the pad
	Label& hint;  // for the very first trip
	DigWidgets::Pops& pops;
	Control& yard;  // the place for its page, which fills it
	SurveyCard& survey;
	Button& home;
	WreckPanel& wreck;
	WashedUp& washed_up;
	Question& start_over;
	LiftRide& ride;

	// Whether one of its panels keeps the player from the game.
	bool blocked() const;

	void refresh(const DigMine& game);                // when the game says that something changed
	void follow(const DigMine& game, double delta);  // every frame

	static std::string leave_words(const DigMine& game);  // what going home in mid-trip costs

private:
	int metres_ = -1, layer_ = -2, claim_ = -1;

	void dress_readouts();
	void dress_keys();
	void show_stratum(int layer, int claim);
};
