#pragma once

#include "engine/ui/label.h"
#include "src/game/end_card.h"
#include "src/picnic/rules/picnic_game.h"

// Cards stand where the tray does, over the foot of the lawn.

// Before a run: what it is about, and the way in.
class PicnicMenu : public Panel {
public:
	PicnicMenu();
	void show_best(int64_t waves);
	Signal<> start;

private:
	Label* best_;
};

// What the hamper holds after every fifth wave. One of it may be taken. It waits until the wave's own praise was read.
class HamperCard : public Panel {
public:
	HamperCard();
	void offer(const std::vector<Id>& gifts);  // none: it is closed
	bool is_open() const { return !offered_.empty(); }
	Signal<int> taken;  // its place in the offer

private:
	class Choice;
	std::vector<Id> offered_;
	std::vector<Choice*> choices_;
	std::shared_ptr<Tween> coming_;

	void come_in();
};

// What a run came to.
class PicnicEnd : public EndCard {
public:
	explicit PicnicEnd(Node& scene);
	void tell(const PicnicGame& game);
	Signal<> again;

private:
	Label *waves_, *squashed_, *best_, *rating_, *note_;
};
