#pragma once

#include "engine/ui/control.h"

// CREDITS: typefaces and art. What a game brings from elsewhere gets a section here.
class CreditsPage : public Control {
public:
	CreditsPage();
	Signal<> closed, home;

protected:
	void enter() override;
};
