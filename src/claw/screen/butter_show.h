#pragma once

#include "src/claw/cabinet/butter_look.h"
#include "src/claw/screen/butter_hud.h"
#include "src/claw/screen/win_card.h"
#include "src/claw/sound/butter_feel.h"

// What the claw machine says and celebrates: words over the glass, and a show with a card for whatever comes down the
// chute. Plush that come together share one show.
class ButterShow : public Node {
public:
	ButterShow(ButterMachine& machine, ButterKeep& keep, ButterLook& look, ButterHud& hud, WinCard& card, ButterFeel& feel);

	// Seconds until all that was won has been seen.
	double left() const { return left_; }

protected:
	void frame(double delta) override;

private:
	ButterMachine& machine_;
	ButterLook& look_;
	ButterHud& hud_;
	WinCard& card_;
	ButterFeel& feel_;
	std::vector<ButterKeep::Win> wins_;  // that wait for their show
	double left_ = 0;  // seconds
	int64_t calls_ = 0;

	bool claw_works() const;
	void won(const ButterKeep::Win& win);
	void show_wins();
};
