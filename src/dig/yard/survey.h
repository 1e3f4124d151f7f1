#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "src/dig/hud/signs.h"
#include "src/dig/yard/overlay.h"

// What the post has chalked up: what it pays more for today and tomorrow, and the way to the day's Survey.
class Chalkboard : public Panel {
public:
	explicit Chalkboard(const Yard& yard);
	void refresh();
	Signal<> sign_pressed;

private:
	const Yard yard_;
	Label *left_, *headline_, *tomorrow_;
	Button* sign_;
};

// The Survey explained, and its start.
class SurveySign : public YardOverlay {
public:
	SurveySign(const Yard& yard, double top);
	void refresh();

private:
	DigWidgets::LeaseSign* sign_;
	Label *status_, *rules_;
	Button* go_;
};
