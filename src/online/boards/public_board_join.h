#pragma once

#include "engine/ui/label.h"
#include "src/online/boards/board_cover.h"
#include "src/online/boards/public_board.h"

// Asks once whether the player's scores go on the public boards, and is gone once it was answered. Going back
// means no. Over a game its keys are dull until it can have been read.
class PublicBoardJoin : public BoardCover {
public:
	explicit PublicBoardJoin(PublicBoard& boards, Gesture gesture = Gesture::OWN);

	void answer(bool yes);
	void go_back() override { answer(false); }
	Signal<bool> answered;

protected:
	void enter() override;

private:
	PublicBoard& boards_;
	Label* name_ = nullptr;
	bool done_ = false;

	void show_name();
};
