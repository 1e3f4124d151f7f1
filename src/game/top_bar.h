#pragma once

#include "engine/ui/label.h"
#include "src/game/visit.h"
#include "src/ui/touch_button.h"

#include <functional>

// The bar over a game: HOME at the left, the sound's switch at the right, more keys before that, and a title or score
// in what is left between them.
//
//	TopBar& bar = make<TopBar>(*visit_);
//	bar.add_key("PAUSE", 250).pressed.connect(...);
//	bar.add_help([this]() -> FirstVisit& { return show_help(); });
//	bar.set_title("JAR OF BEASTS");
class TopBar : public Control {
public:
	static constexpr double HEIGHT = 100, SIDE = 36, GAP = 12;
	static double top();     // of the bar, on this page
	static double bottom();  // what a game's own controls keep free below

	explicit TopBar(Visit& visit, double home_width = 250, double sound_width = 200);

	// Keys stand from right to left as they are added. They act as the finger goes down.
	Button& add_key(const std::string& text, double width, const Color& color, double font_size = 42);
	Button& add_help(std::function<FirstVisit&()> show);
	double room() const { return free_to_ - free_from_; }  // for one more key, as wide as can be
	Label& set_title(const std::string& text, const Color& color, double size = 46);
	Button& sound() { return *sound_; }
	Signal<> sound_switched;

private:
	Visit& visit_;
	double free_from_, free_to_;  // across, between the keys
	Button* sound_;

	Button& stand(Button& key, double width);
};
