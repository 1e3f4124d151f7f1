#pragma once

#include "src/ui/screens.h"

class ArcadeClient;
class HouseScreens;

// The pages through which a phone meets its house: the menu, linking, the house board and the daily machine. Each is
// made from what the client knows at that moment, and again where news changes it.
class SharePages {
public:
	using Action = Screens::Action;

	SharePages(HouseScreens& host, ArcadeClient& net) : s_(host), net_(net) {}

	void menu(Action back);

	void link(Action back);
	static std::string fenk_link(const std::string& code);  // opens the companion app

	void board_page(Action back);

	// Asks for today's machine, then shows where the player stands with it.
	void daily_page(Action back);
	void daily_gone(Action back);
	// `local`: the run that isn't with the house yet. With `new_run` it is the end of that run.
	void daily_result(const Map& local, Action back, Action new_run = {});

	// Words that settings have in common with the menu.
	static std::string waiting_text(const ArcadeClient& net);  // "2 runs waiting for a signal."
	static std::string unlink_text(const ArcadeClient& net, bool armed);

private:
	HouseScreens& s_;
	ArcadeClient& net_;

	void no_daily(Action back);
	void start_page(Action back);
	void start_day();
	std::string date() const;
};
