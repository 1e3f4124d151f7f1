#pragma once

#include "engine/ui/label.h"
#include "src/online/arcade_client.h"

namespace DigWidgets {
class LeaseSign;
}
class Unread;

// No money, no fuel, no favours left.
class WashedUp : public Control {
public:
	WashedUp();  // hidden at first
	Signal<> start_over;
};

// What a Survey lease took, and what the other players took on that day.
class SurveyCard : public Control {
public:
	explicit SurveyCard(ArcadeClient* client);  // hidden at first

	struct Result {
		std::string day, band;
		int64_t take = 0;
		int64_t stands = -1;  // the day's own take on record; -1: none
		bool counted = false; // this one is it
		int64_t fee = 0;      // paid for that
	};
	void tell(const Result& result);
	Signal<> back_to_claim;

protected:
	void frame(double delta) override;

private:
	Ref<ArcadeClient> client_;
	Result result_;
	Unread* unread_;
	std::string today_;  // as it was told: the card may be up at midnight, or come after it
	DigWidgets::LeaseSign* sign_;
	Label *take_, *note_, *fee_, *you_, *others_, *wait_;

	bool past() const { return result_.day != today_; }
	void tell_terms();
	void fill_board();
	std::string nobody_yet() const;
};
