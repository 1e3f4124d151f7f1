#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "src/picnic/lawn/picnic_field.h"

// A tower of the shop on its key, with its price.
class TowerFace : public Control {
public:
	explicit TowerFace(Id kind, int level = 0);
	void show(Id kind, int level);
	void set_price(int crumbs, const Color& color);  // 0: none

protected:
	void draw(Canvas& canvas) override;

private:
	Id kind_;
	int level_, price_ = 0;
	Color color_;
};

// What stands under the lawn: the shop, or the keys for the tower that is selected, and below them the next wave.
class PicnicTray : public Control {
public:
	static constexpr double HEIGHT = 414;

	PicnicTray();
	// Once a frame: nothing is drawn anew unless something changed.
	void refresh(const PicnicGame& game, const PicnicField& field, Id picked);
	void rise();  // from below the screen, as a run begins
	void sold();  // the shop comes up under the finger
	void set_fast(bool fast) { speed_->set_text(fast ? "x2" : "x1"); }

	Signal<Id, const Finger&> shop;  // a finger on that kind's place
	Signal<> level_up, sell, send, speed;
	Signal<> go_on;  // a touch where "HELD: TAP GO" stands
	Signal<> refused;  // a touch on a key that has just come

protected:
	void finger(const Finger& finger) override;

private:
	struct Place {
		Id kind;
		Button* key;
		TowerFace* face;
	};
	struct Shown {
		PicnicGame::State state;
		int wave, to_go;
		bool held;
		int64_t crumbs;
		Vec2i selected;
		int tower, level;
		Id picked, dragged;
		bool operator==(const Shown&) const = default;
	};
	std::optional<Shown> shown_;
	std::vector<Place> places_;
	Column* column_;
	Label *info_, *gain_;
	Row *shop_, *care_;
	TowerFace* portrait_;
	Button *level_up_, *sell_, *send_, *speed_;
	std::shared_ptr<Tween> arming_;

	void arm_sale();
	void show_shop(const Shown& now);
	void show_tower(const PicnicGame& game, int tower);
	static std::string send_text(const Shown& now);
};
