#pragma once

#include "engine/ui/picture_box.h"
#include "src/game/top_bar.h"
#include "src/ui/first_visit.h"
#include "src/ui/rolling_number.h"
#include "src/words/screen/words_card.h"
#include "src/words/screen/words_pages.h"

// What lies over the pantry: the bar, the figures below it, and at the foot what the pantry says, the scrapes and what
// longer words pay. It decides nothing.
class WordsHud : public Control {
public:
	static double top_share();     // of the page's height that it takes there
	static double bottom_share();

	explicit WordsHud(Visit& visit);

	TopBar* bar;
	Button *tin, *scrape;
	NewTinPage* new_tin;
	HeldPage* held;
	WordsCard* card;
	bool any_open() const { return new_tin->visible() || held->visible() || card->visible(); }

	void set_tin(const std::string& name);
	void set_coins(int64_t coins, bool bump = false) { coins_->set_value(coins, bump); }
	void settle_coins() { coins_->settle(); }
	void set_left(int count);
	void set_house(int64_t score, bool beaten);
	void set_scrapes(int count, bool armed);
	void say(const std::string& line);
	void light_ladder(int letters);  // 0: no word
	void float_pay(const Vec2& at, int coins, bool big);
	void banner(const std::string& text, const Color& color);
	FirstVisit& show_how_to();
	bool close_how_to();  // false when it wasn't there

private:
	RollingNumber* coins_;
	Label *left_, *house_, *house_caption_, *coach_;
	std::vector<Label*> ladder_;  // the shortest words first
	Control* praise_;  // pay and banners, while they are seen
	Ref<Control> banner_;
	Ref<FirstVisit> how_to_;
	std::shared_ptr<Tween> flash_;

	void build_strip();
	void build_foot();
	void build_ladder(const Rect& place);
};
