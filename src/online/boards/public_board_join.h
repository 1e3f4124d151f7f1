#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "src/online/boards/board_cover.h"
#include "src/online/boards/public_board.h"

// Asks once whether the player's scores go on the public boards, and is gone once it was answered. Going back
// means no. Over a game, where nobody called for it, its keys are dull until it can have been read, and as long as somebody
// still hammers on the game. Whoever goes back by then is asked another time.
class PublicBoardJoin : public BoardCover {
public:
	explicit PublicBoardJoin(PublicBoard& boards, Gesture gesture = Gesture::OWN);

	void answer(bool yes);
	void go_back() override;
	Signal<bool> answered;

protected:
	void enter() override;
	bool early_touch(const Touch& touch) override;
	void frame(double delta) override;

private:
	PublicBoard& boards_;
	Label* name_ = nullptr;
	std::vector<Button*> keys_;
	double unread_ = 0;  // for so many seconds
	bool done_ = false;

	void show_name();
};
