#pragma once

#include "engine/ui/control.h"
#include "src/dig/game/state/dig_mine.h"
#include "src/ui/haste.h"

namespace DigWidgets {

// The items on board. Each is a disc of its own beside the pad; a finger that goes down anywhere else gets them as a
// wheel around itself. It spans the screen, but only the discs beside the pad take touches.
class ItemWheel : public Control {
public:
	static constexpr double DISC = 158, SPACING = 172, EDGE = 36;
	static constexpr double WHEEL_R = 210;
	static constexpr double PICK_FROM = 70;   // a finger moves so far before it picks from the wheel
	static constexpr double PICK_NEAR = 120;  // and comes so near

	ItemWheel();
	// The discs stand in rows from `row` upward, between the screen's edge and `inner`, which is the x of the pad's
	// near side. `left`: at the left edge.
	void setup(double row, double inner, bool left);
	void track(const DigMine& game);  // once a frame

	Signal<DigRecord::Item> chosen;  // also for what can't be used now: the rules refuse it
	Signal<> refused;                // another item was there a moment ago

	bool radial_begin(const Vec2& at);  // false when there is nothing on board
	void radial_move(const Vec2& at);
	std::optional<DigRecord::Item> radial_end();
	bool radial_on() const { return radial_.on; }

	int disc_at(const Vec2& at) const;  // -1: none
	bool hit(const Vec2& at) const override { return disc_at(at) >= 0; }
	const std::vector<Vec2>& discs() const { return discs_; }
	const std::vector<Vec2>& radial_discs() const { return radial_.discs; }

protected:
	void finger(const Finger& finger) override;
	void draw(Canvas& canvas) override;

private:
	struct Shown {
		DigRecord::Item item;
		int count;
		bool usable;
		bool waits = false;  // it has just taken another one's place, for a finger that still means that one
		bool operator==(const Shown&) const = default;
	};
	std::vector<Shown> shown_;
	std::vector<Vec2> discs_;  // their centres
	std::array<Haste, DigData::ITEMS.size()> moved_;  // by item
	double row_ = 2200, inner_ = 0;
	bool left_ = false;

	struct Radial {
		bool on = false;
		Vec2 center{0, 0};
		int picked = -1;
		std::vector<Vec2> discs;  // as it opened; what stands at them may change meanwhile
	} radial_;

	void lay_out();
	void hold_back(Shown& shown);
	void draw_disc(Canvas& canvas, const Vec2& at, const Shown& shown, bool live, bool picked = false) const;
	void draw_radial(Canvas& canvas) const;
};

}  // namespace DigWidgets
