#pragma once

#include "engine/ui/label.h"
#include "engine/ui/picture_box.h"
#include "src/online/public_board.h"

// Asks once whether the player's scores go on the public boards. It lies over its host, which gives it the back
// gesture, and is gone once it was answered.
class PublicBoardJoin : public ColorBox {
public:
	explicit PublicBoardJoin(PublicBoard& boards);

	void answer(bool yes);
	Signal<bool> answered;

protected:
	void enter() override;

private:
	PublicBoard& boards_;
	Label* name_ = nullptr;
	bool done_ = false;

	void show_name();
};
