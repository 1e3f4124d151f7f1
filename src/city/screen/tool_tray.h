#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"

struct CityStage;

// The tools, in two rows at the screen's foot, and over them a line that tells what the chosen one does or costs.
class ToolTray : public Control {
public:
	static constexpr double SIDE = 36, GAP = 12, HELP = 64, KEY = 112, FOOT = 24;
	static constexpr int COLUMNS = 7;
	static constexpr double HEIGHT = HELP + 2 * KEY + GAP + FOOT;  // apart from the phone's own strip below

	explicit ToolTray(const CityStage& stage, double below);

	static const Color& paint_of(std::string_view tool);

	void show_tool(int chosen);
	void point_at(int tool);  // for who doesn't know the tools yet; below 0: at none
	void say(const std::string& text, const Color& color);
	Button& show_way_back();  // in place of the tools
	Signal<int> picked;

private:
	Label* help_;
	std::vector<Button*> keys_;  // by tool
	Control* beacon_;
	int chosen_ = 0, pointed_ = -1;

	static Vec2 place_of(int tool);
};
