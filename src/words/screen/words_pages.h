#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"

// Of the key that names the tin, and of signs akin to it.
inline constexpr Color TIN_RED{0.56, 0.13, 0.17};

// A page over the pantry: the bar above it stays in use, and a touch beside it is its way out. The second tap of a double
// tap that opened or closed it reaches neither the page nor the pantry.
class PantryPage : public Control {
public:
	PantryPage(std::string name, std::unique_ptr<Panel> title);
	void open();  // over all others
	void close();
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
