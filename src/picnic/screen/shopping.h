#pragma once

#include "src/picnic/lawn/picnic_field.h"

// The tower on its way from the shop to the lawn, over everything else.
class HeldTower : public Control {
public:
	HeldTower();
	// Faint where it can't be set down; without a kind there is nothing to see.
	void hold(Id kind, const Vec2& at = {0, 0}, bool fits = true);
	double cell = 120;

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	Id kind_;
	Vec2 at_{0, 0};
	bool fits_ = true;
	double clock_ = 0;
};

// Turns fingers on the shop and on the lawn into towers. There are three ways: drag one out of the shop onto the grass;
// tap the grass twice; or tap the grass, and then what is picked in the shop.
class Shopping {
public:
	static constexpr double SLOP = 28;  // pixels until a finger drags

	Shopping(PicnicGame& game, PicnicField& field, HeldTower& held) : game_(game), field_(field), held_(held) {}

	Id picked() const { return picked_; }
	void shop(Id kind, const Finger& finger);  // a finger on that kind's place in the shop
	void tap(const Vec2i& cell);
	void cancel();  // puts back what is dragged
	void select(const Vec2i& cell = PicnicField::NONE) { field_.selected = cell; }

	Signal<const std::string&> sound;

private:
	struct Press {
		Id kind;
		Vec2 at;
		bool was_picked;
		bool drags = false;
	};
	PicnicGame& game_;
	PicnicField& field_;
	HeldTower& held_;
	Id picked_ = PicnicGame::TOWER_ORDER.front();
	std::optional<Press> press_;

	void pick(Id kind);
	void drag(const Vec2& to);
	Vec2 lift() const;  // from what is held down to the finger
	Vec2i cell_for(const Vec2& finger) const;
	void let_go(const Vec2& at);
	void buy();
};
