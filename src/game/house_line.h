#pragma once

#include "engine/ui/label.h"
#include "src/game/visit.h"

// On an end card: how the player stands on the house's board with the score of the game that ended. It follows what the
// house answers, and is gone where there is nothing to tell.
class HouseLine : public Label {
public:
	// `alone` is said where nobody else has a score.
	HouseLine(Visit& visit, std::string board, std::string alone);
	// What the house gets for this score; nothing where the phone isn't linked.
	Map run_of(int64_t score);

private:
	Visit& visit_;
	const std::string board_, alone_;
	bool posted_ = false;

	void tell();
};
