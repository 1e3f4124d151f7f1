#pragma once

#include "src/city/screen/city_pages.h"
#include "src/city/screen/city_stage.h"
#include "src/city/screen/demand_bars.h"
#include "src/city/screen/tool_tray.h"
#include "src/city/screen/town_calls.h"
#include "src/game/pops.h"
#include "src/ui/rolling_number.h"

// How far the town has come from its rank to the next.
class RankBar : public Control {
public:
	RankBar() : Control("RankBar") {}
	void show(const CityWorld& town);
	double share() const { return share_; }

protected:
	void draw(Canvas& canvas) override;

private:
	double share_ = 0;
};

// Everything that lies over the map. It shows how the town stands and tells what was pressed; its parts are members in
// the order in which they lie over each other.
class CityHud : public CanvasLayer {
public:
	static constexpr double SIDE = 36, BAR = 100, GAP = 12, STRIP = 112;

	CityHud(CityStage& stage, Node& scene);

	// What the bars leave of the page for the map.
	static double map_top();
	static double map_end();
	static bool at_map(const Vec2& point);  // or so little beside it that a thumb still means it

	Control& page;
	Control& pad;  // gets every finger that nothing above it took
	Control& awning;  // the dark behind the readouts
	RollingNumber& money;
	Label& net;
	RollingNumber& people;
	Label& rank;
	RankBar& rank_bar;
	Button& strip;  // tells the goal, and shows where it is
	DemandBars& demand;
	Label& goal;
	Button& hall_key;
	Pops& pops;  // money that goes
	TownCalls& calls;
	ToolTray& tray;
	CityPages& pages;

	void refresh();         // five times a second, and whenever the player changed something
	void pulse_net();       // a day was closed
	void dress_as_visit();  // only looking on

private:
	CityStage& stage_;
	int place_ = -1;  // the goal's tile, if it has one

	void dress_readouts();
	void dress_strip();
	void show_money(const CityWorld& town);
	void show_goal(const CityWorld& town);
	void go_there();
};
