#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"

// A page over the pantry: the bar above it stays in use, and a touch beside it is its way out.
class PantryPage : public Control {
public:
	PantryPage(std::string name, const std::string& title);
	void open();  // over all others
	Signal<> left;

protected:
	Column* column_;
};

// Which tin next.
class NewTinPage : public PantryPage {
public:
	NewTinPage();
	Signal<> today, fresh;
	// `underway`: another tin would be lost. `best`: on today's; 0: none yet.
	void open(bool underway, int64_t best);

private:
	Label *warning_, *best_;
};

// The tin that was left is still there.
class HeldPage : public PantryPage {
public:
	HeldPage();
	void open(const std::string& tin);

private:
	Label* tin_;
};
