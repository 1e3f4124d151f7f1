#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/picture_box.h"

// A part's tier, as a row of lamps: one for each above the stock part.
class TierPips : public Control {
public:
	TierPips();
	void set_tier(int tier);
	void pop();  // the newest one

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	int tier_ = -1;
	double pop_ = 0;  // 1 to 0
};

// One thing of the catalogue: its picture, what is fitted now, what comes next, and the key that buys it.
class YardCard : public Panel {
public:
	static constexpr double HEIGHT = 196, PIC = 150;
	static constexpr Vec2 KEY{236, 104};

	YardCard(const std::string& title, const std::string& name);

	Label *title, *now, *next;
	TierPips* pips;  // hidden where nothing has tiers
	Button* buy;

	void set_picture(TextureRef picture) { picture_->set_texture(std::move(picture)); }
	Control& well() { return *well_; }  // for who draws something in the picture's place
	void set_key(const std::string& text, bool enabled);
	void set_badge(const std::string& text);  // in the key's place, where nothing is bought
	void flash();                             // it was just bought

private:
	Panel* well_;
	PictureBox* picture_;
	std::shared_ptr<Tween> flash_;
};
