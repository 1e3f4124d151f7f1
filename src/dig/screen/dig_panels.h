#pragma once

#include "src/dig/game/dig_game.h"
#include "src/game/end_card.h"
#include "src/game/question.h"
#include "src/online/arcade_client.h"

namespace DigWidgets {
class LeaseSign;
}

// The rig is broken or dry. It comes in once that has been seen. HOME stays free beside it.
class WreckPanel : public EndCard {
public:
	explicit WreckPanel(Node& scene);

	// `pick` chooses the verdict: count it up, and wrecks in a row don't repeat themselves.
	void tell(const DigGame& game, int pick);
	void set_house(const std::string& line);  // how the depth stands on the house's board; may be empty
	bool is_up() const { return up_; }        // also while it is still to come
	void close();
	// Only once it has been seen.
	bool answers() const { return tow_->enabled(); }
	Signal<> tow;

	static std::string verdict(DigTrip::Wreck cause, int metres, int64_t finds, int64_t worth, int pick);

private:
	bool up_ = false;
	Label *title_, *line_, *fee_, *verdict_, *house_;
	Button* tow_;
};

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

private:
	Ref<ArcadeClient> client_;
	Result result_;
	DigWidgets::LeaseSign* sign_;
	Label *take_, *note_, *fee_, *you_, *others_, *wait_;

	void fill_board();
	std::string nobody_yet() const;
};
