#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "src/ui/unread.h"

// The minor prize: take it and go, or climb on. It stands above the tower, which is what there is to judge. No tap
// meant for the row decides.
class ChoiceCard : public Panel {
public:
	explicit ChoiceCard(double foot);  // where on the page it ends
	Signal<> cashed, kept_going;
	void appear();

private:
	Button *cash_, *go_on_;
	Unread* unread_;
};
