#pragma once

#include "engine/ui/label.h"
#include "src/jar/look/jar_room.h"
#include "src/jar/rules/jar_keep.h"

// One beast inside a page.
class BeastView : public Control {
public:
	BeastView() : Control("BeastView") {}
	int tier() const { return tier_; }
	void set_tier(int tier);

protected:
	int tier_ = 0;
	void draw(Canvas& canvas) override;
};

// The beast that comes next. It sits on the jar's lid.
class NextView : public BeastView {
public:
	Vec2 lid() const;  // where its middle is

protected:
	void draw(Canvas& canvas) override;
};

// All eleven in a row; those that somebody here has made are in colour.
class LadderStrip : public Control {
public:
	LadderStrip() : Control("Ladder") {}
	void set_reached(int tier);

protected:
	void draw(Canvas& canvas) override;

private:
	int reached_ = -1;
};

// What stands around the jar: score and best, the next beast, the ladder.
class JarHud : public Control {
public:
	static constexpr double STATUS_HEIGHT = 170, LADDER_HEIGHT = 112;
	static double status_top();
	static double ladder_bottom();  // the lowest that it may stand

	explicit JarHud(double ladder_bottom);
	void show(const JarTable& table, const JarKeep& keep);
	Signal<> ladder_tapped;
	// The lid leaves its place, without its beast; and the next one is seen again.
	JarLid& take_lid();
	void lid_is_back() { next_->set_visible(true); }

private:
	Label *score_, *best_;
	NextView* next_;
	LadderStrip* ladder_;

	void build_plate(double width);
};
