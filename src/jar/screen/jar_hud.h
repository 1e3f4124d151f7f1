#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "src/jar/look/jar_room.h"
#include "src/jar/rules/jar_keep.h"
#include "src/ui/rolling_number.h"

// One beast inside a page.
class JarTokenView : public Control {
public:
	JarTokenView() : Control("JarTokenView") {}
	int tier() const { return tier_; }
	void set_tier(int tier);

protected:
	int tier_ = 0;
	void draw(Canvas& canvas) override;
};

// The beast that comes next. It sits on the jar's lid.
class NextView : public JarTokenView {
public:
	Vec2 lid() const;  // where its middle is

protected:
	void draw(Canvas& canvas) override;
};

// All eleven in a row; those that somebody here has made are in colour. Thumbs meet the
// jar's foot behind them.
class JarLadderStrip : public Control {
public:
	JarLadderStrip() : Control("Ladder") {}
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

	JarHud();
	void set_ladder_bottom(double y);
	void show(const JarTable& table, const JarKeep& keep);
	void settle() { score_->settle(); }
	bool tells_of_today() const { return todays_; }
	Signal<> book_asked;
	// For a while, at the foot: whoever is told of it is in need and must see where he aims.
	void explain_rattle();
	// The lid leaves its place, without its beast; and the next one is seen again.
	JarLid& take_lid();
	void lid_is_back() { next_->set_visible(true); }

private:
	RollingNumber* score_;
	Label* best_;
	CanvasItem* behind_;  // where the lid flies
	NextView* next_;
	JarLadderStrip* ladder_;
	Ref<Panel> hint_;
	bool todays_ = false;

	void build_plate(double width);
	void build_book_key(const Vec2& at);
};
