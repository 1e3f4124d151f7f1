#pragma once

#include "engine/ui/control.h"

// What the player's cards count: the multiplier of the present spill, the drops up to the next lucky one, and
// the coins that the storm drain has caught. A field for each card owned, one below the other; nothing without any.
class PickGauges : public Control {
public:
	static constexpr double WIDTH = 128, FIELD = 116, PAD = 8;

	PickGauges();

	int combo() const { return combo_; }
	void set_combo(int multiplier, bool owned);
	void set_lucky(int count, int every);
	void set_catcher(int count, int size);

protected:
	void draw(Canvas& canvas) override;

private:
	int combo_ = 1, lucky_ = 0, lucky_every_ = 0, caught_ = 0, catch_size_ = 0;
	bool has_combo_ = false;
	double flare_ = 0;  // of a combo that climbs
	std::shared_ptr<Tween> flaring_;

	void update();
	void draw_combo(Canvas& canvas, double top);
	void draw_lucky(Canvas& canvas, double top);
	void draw_drain(Canvas& canvas, double top);
};
