#pragma once

#include "engine/ui/boxes.h"

class Unread;

// Lies over the coin pusher while it stands still after the app was left. A touch anywhere carries on; HOME leaves.
class PauseCard : public CanvasLayer {
public:
	PauseCard() : CanvasLayer("PauseCard", 50) { set_visible(false); }

	void show(bool shown);
	Signal<> tapped, home_pressed;

protected:
	void enter() override;

private:
	class Cover;
	Unread* unread_ = nullptr;
};
