#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll.h"
#include "src/dig/yard/yard.h"

// What a trip brought to the yard.
struct YardSale {
	static constexpr int STREAK = -1;  // in place of a find
	struct Line {
		int find;  // a mineral's, the geode's, or STREAK
		int n = 0, flawless = 0;
		int64_t value = 0;  // geodes have none until they are cracked
		bool operator==(const Line&) const = default;
	};

	bool sold = false;
	bool towed = false;
	int64_t count = 0, value = 0;  // of finds, whether or not they took room in the bay
	std::vector<Line> take;
	std::string jobs;  // done by it, a line each
	std::string rush;  // the post's line for the day that pays it

	static YardSale of(const DigMine& game);  // what the bay is about to bring: ask before it is sold
};

// Counts up what was sold, find by find, until the till rings. Every sale rings once: who cuts the count short hears
// it at once.
class TakePanel : public Panel {
public:
	static constexpr double STEP = 0.16, TOTAL = 1.7;  // seconds: between two finds at most, and for all of them

	TakePanel(const Yard& yard, double width);
	// Hidden when there is nothing to tell.
	void show(const YardSale& sale, const std::string& shaves = "", const std::string& rush = "");
	// What no longer fits scrolls: it must give up so much room, and some more as long as a row is seen.
	void shorten(double must, double more);
	void cut_short();

private:
	const Yard yard_;
	const double width_;
	Label *total_, *jobs_, *shaves_, *rush_;
	Scroll* window_;
	Grid* chips_;
	std::shared_ptr<Tween> count_, shine_;
	bool owes_ring_ = false;

	void add_chip(const YardSale::Line& line);
	void show_rows(double most);
	void show_chip(int i, int64_t sum);
	void count_up(const YardSale& sale);
	void land(int64_t value);
	void ring();
};
