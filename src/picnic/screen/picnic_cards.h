#pragma once

#include "engine/ui/label.h"
#include "src/game/end_card.h"
#include "src/picnic/rules/picnic_game.h"
#include "src/ui/rolling_number.h"
#include "src/ui/unread.h"

// Cards stand where the tray does, over the foot of the lawn.

// What it is all about, on a card's upper edge: the cake with bugs on their way to it, or an empty plate and bugs that
// had their fill.
class Feast : public Control {
public:
	explicit Feast(int slices);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const int slices_;
	double clock_ = 0;

	void parade(Canvas& canvas, const Vec2& plate) const;
	void party(Canvas& canvas, const Vec2& plate) const;
};

// Before a run: what it is about, and the way in.
class PicnicMenu : public Panel {
public:
	PicnicMenu();
	void show_best(int64_t waves);
	Signal<> start;

private:
	Label* best_;
};

// What the hamper holds after every fifth wave. One of it may be taken.
class HamperCard : public Panel {
public:
	HamperCard();
	void offer(const std::vector<Id>& gifts);  // none: it is closed
	bool is_open() const { return !offered_.empty(); }
	Signal<int> taken;  // its place in the offer
	Signal<> refused;   // a touch on a gift that has just come: it was meant for the lawn

private:
	class Gift;
	struct Choice {
		Gift* key;
		Label* blurb;
	};
	std::vector<Id> offered_;
	std::vector<Choice> choices_;
	std::shared_ptr<Tween> coming_;
	Unread* unread_;

	void come_in();
};

// What a run came to.
class PicnicEnd : public EndCard {
public:
	explicit PicnicEnd(Node& scene);
	void tell(const PicnicGame& game);
	Signal<> again;

private:
	RollingNumber *waves_, *squashed_;
	Label *best_, *rating_, *note_;
};
