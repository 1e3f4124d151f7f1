#pragma once

#include "engine/ui/boxes.h"
#include "src/dig/yard/yard.h"

// One page of the yard's list. It is built once; later only what changed is shown anew, and only while it is seen.
class YardTab : public Column {
public:
	YardTab(const Yard& yard, std::string name) : Column(12, std::move(name)), yard_(yard) {}

	virtual void refresh() = 0;
	Signal<> acted;                 // it asked the rules for something: show the page anew, and save
	Signal<const Control&> bought;  // with the key that did it

protected:
	const Yard yard_;
};
