#pragma once

#include "src/dig/game/state/dig_news.h"

// What the yard sells and mends. It sees the player's record and nothing of the mine; what isn't allowed answers false or
// 0, and has changed nothing. Where it doesn't say so, nothing asks whether the rig is there: its page does.
class DigCounter {
public:
	// `rig`: what it does now.
	DigCounter(DigRecord& record, const DigNews& news, const DigTrip::State& rig) : record_(record), news_(news), rig_(rig) {}

	int64_t refuel();  // as far as the money goes; the price paid
	int64_t repair();
	bool take_handout();
	int64_t pay_survey_fee();  // on the player's own claim

	bool can_buy(DigData::Line line) const;
	bool buy(DigData::Line line);
	bool can_buy_item(DigRecord::Item item) const;
	bool buy_item(DigRecord::Item item);
	bool can_buy_gadget(DigRecord::Gadget gadget) const;
	bool buy_gadget(DigRecord::Gadget gadget);

	// While the rig is in the yard.
	bool can_buy_mark(int mark) const;
	bool buy_mark(int mark);
	bool can_buy_horn(int i) const;
	bool buy_horn(int i);

	bool set_look(const DigRecord::Look& wanted);  // all of it must be open

private:
	DigRecord& record_;
	const DigNews& news_;
	const DigTrip::State& rig_;

	int64_t top_up(double& level, double full, double price, int64_t cost);
};
