#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "engine/ui/picture_box.h"
#include "src/ui/ui_kit.h"

#include <deque>

namespace DigWidgets {

// Confetti around a point.
class Burst : public Control {
public:
	static constexpr double LIFE = 1.4;

	Burst();
	void go(const Vec2& at, const Color& color);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	struct Scrap {
		Vec2 at{0, 0}, speed{0, 0};
	};
	std::array<Scrap, 40> scraps_;
	double age_ = LIFE;
	Vec2 from_{0, 0};
	Color color_;
};

// What the dig tells in passing, in three queues that don't wait for each other: toasts, the names of strata met for
// the first time, and cards for great finds. It spans the screen and lets touches through.
class Moments : public Control {
public:
	static constexpr double TOAST = 2.6, BANNER = 3.0, CARD = 4.2;  // seconds
	static constexpr int TOAST_MAX = 5;                            // that wait
	static constexpr double SIDE = 36;

	explicit Moments(double toast_y);

	void say(const std::string& text, int find = 0, double seconds = TOAST);
	void alarm(const std::string& text, double seconds = TOAST);  // at once, for all of its time; the others wait
	void take_back(const std::string& text);  // it is no longer so
	void banner(int stratum);
	struct Card {
		TextureRef picture;
		std::string title, body, tag;
		Color color = UiKit::GOLD;
		bool burst = false;
	};
	void card(Card card);
	// Where the rig's middle is on the page: cards keep clear of it.
	void rig_at(double y) { rig_y_ = y; }

	void clear_queue();  // of toasts
	bool toast_up() const { return toast_left_ > 0; }
	Control& card_panel() { return *card_; }
	void advance(double delta);  // each frame does it

protected:
	void frame(double delta) override { advance(delta); }

private:
	struct Toast {
		std::string text;
		int find;
		double seconds;
	};
	std::deque<Toast> toasts_;
	std::deque<int> banners_;
	std::deque<Card> cards_;
	// Seconds left for what is up; 0: nothing is.
	double toast_left_ = 0, banner_left_ = 0, card_left_ = 0;
	double gap_ = 0;       // between two toasts
	double card_age_ = 0;
	double card_goal_ = 0;  // its y

	double under_toast_, banner_y_, rig_y_;
	class Strip;
	Strip* banner_;
	Panel* card_;
	Label *tag_, *title_, *body_;
	PictureBox* picture_;
	Burst* burst_;
	Panel* toast_;
	PictureBox* icon_;
	Label* words_;

	void build_card();
	void build_toast(double y);
	void next_toast();
	void next_banner();
	void next_card();
	double card_y() const;
	bool card_hides_rig(double y) const;
	void advance_toast(double delta);
	void advance_banner(double delta);
	void advance_card(double delta);
};

}  // namespace DigWidgets
