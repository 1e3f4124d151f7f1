#pragma once

#include "src/dig/yard/yard_card.h"
#include "src/dig/yard/yard_tab.h"

// The yard's tabs that are lists of cards: parts for the rig, gadgets, supplies, the jobs on the board, and Marks.
class CardTab : public YardTab {
public:
	using YardTab::YardTab;

protected:
	std::vector<YardCard*> cards_;  // by their row in DigData's table

	YardCard& add_card(std::string_view title, TextureRef picture = nullptr, std::string_view line = "");
	// What the rules answered to a purchase, in sound, hand and light.
	struct Feel {
		const char *sound, *buzz;
		double pitch = 1;
	};
	void answer(YardCard& card, bool bought, const Feel& feel);
};

class RigTab : public CardTab {
public:
	explicit RigTab(const Yard& yard);
	void refresh() override;

private:
	std::array<int, DigData::LINES> shown_;  // tiers; -1: not drawn yet
	void show_line(DigData::Line line);
	void buy(DigData::Line line);
};

class GadgetsTab : public CardTab {
public:
	explicit GadgetsTab(const Yard& yard);
	void refresh() override;
};

class SuppliesTab : public CardTab {
public:
	explicit SuppliesTab(const Yard& yard);
	void refresh() override;
};

class JobsTab : public CardTab {
public:
	explicit JobsTab(const Yard& yard);
	void refresh() override;
};

class MarksTab : public CardTab {
public:
	explicit MarksTab(const Yard& yard);
	void refresh() override;

private:
	Label* deeds_;
	std::vector<class GarageFace*> badges_;
};
