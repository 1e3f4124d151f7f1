#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "src/dig/yard/yard.h"

class EndingCard;
class TradePanel;
class ClaimPicker;

// The way from one claim to the next: the card that a finished claim gets once, the trade of the rig for deeds, and the
// choice among three claims.
class ClaimsEnd : public Control {
public:
	// `top`: the highest that its cards may stand.
	ClaimsEnd(const Yard& yard, double top);

	void yard_opened();                // shows the card of a claim that was just finished
	void ask_claim(bool trade);        // the rig goes for deeds first
	void ask_trade();
	bool can_trade() const;
	std::string trade_words(std::string_view between) const;
	bool back();                       // closes the topmost; false when there was none
	void close() { while (back()) {} }

private:
	const Yard yard_;
	EndingCard* ending_;
	TradePanel* trade_;
	ClaimPicker* picker_;
	bool seen_ = false;  // the card of the present claim
	void pick(int twist, bool trade);
};

// The same two ways, on the page itself. Hidden while the claim isn't finished.
class ClaimRow : public Row {
public:
	ClaimRow(const Yard& yard, ClaimsEnd& claims);
	void refresh();

private:
	const Yard yard_;
	ClaimsEnd& claims_;
	Button *keep_, *trade_;
};
