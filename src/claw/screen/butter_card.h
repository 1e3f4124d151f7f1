#pragma once

#include "src/claw/rules/butter_keep.h"
#include "src/game/end_card.h"
#include "src/game/house_line.h"

// What a run at the claw came to: the plush on a shelf, the records, and what the machine thinks of it.
class ButterCard : public EndCard {
public:
	explicit ButterCard(Visit& visit);

	Signal<> again;
	void tell(const ButterKeep& keep, const ButterSave::Facts& facts, Id chase);
	HouseLine& house() { return *house_; }

private:
	Label *count_, *won_, *best_, *verdict_;
	FlowRow* shelf_;
	HouseLine* house_;
};
