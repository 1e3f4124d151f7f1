#pragma once

#include "src/dig/yard/yard_tab.h"

class Label;

// What was ever found: the relics in their sets, each under glass, the minerals on their shelves, and the records.
class MuseumTab : public YardTab {
public:
	MuseumTab(const Yard& yard, double width);
	void refresh() override;
	Signal<int> relic_tapped;  // its row in DigData's table

private:
	class Case;
	class Shelf;
	struct Set {
		Label* pay;
		std::vector<Case*> cases;
	};
	std::vector<Set> sets_;
	std::vector<Shelf*> shelves_;
	Label *records_, *flawless_;

	void add_set(int i, double width, double name_size);
	int show_set(int i);  // how many of it are there
};
