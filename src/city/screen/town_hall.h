#pragma once

#include "engine/ui/text_field.h"
#include "src/city/screen/city_page.h"

// Where the town gets its name, and its money is seen to: taxes, pay, the bank.
class TownHall : public CityPage {
public:
	TownHall(CityStage& stage, Node& scene);

	void refresh() override;
	void closing() override { settle_name(); }
	// A half-typed name counts.
	void settle_name() { name_->unfocus(); }
	void rename(const std::string& text);

	Signal<> oddities, neighbours;  // these pages are wanted
	Signal<> booked;                // money has moved, or a rate

private:
	struct Dial {
		const char* budget;
		int step;
		Button* less;
		Label* value;
		Button* more;
	};
	TextField* name_;
	int rolls_ = 0;
	std::vector<Dial> dials_;
	Label *bank_, *books_;
	Button *borrow_, *repay_, *oddities_, *neighbours_;

	void add_name();
	void add_dial(const std::string& name, const char* budget, int step);
	void add_bank();
	void add_doors();
	void roll_name();
	void turn(const char* budget, int by);
	void bank_did(bool done, const std::string& refusal);
};
