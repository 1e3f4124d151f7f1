#pragma once

#include "engine/canvas/item.h"

#include <array>

class DigView;

// Clouds of gas by the game's numbers, and the haze of a quake; both over the darkness.
class GasLook : public CanvasItem {
public:
	static constexpr int SLOTS = 16, PUFFS = 7;

	explicit GasLook(const DigView& view) : CanvasItem("GasLook"), view_(view) { set_frames(false); }

	// Places are in tiles. Numbers beyond the slots are ignored.
	void released(int i, const Vec2& at);
	void moved(int i, const Vec2& at, double size);
	void faded(int i);
	void lit(int i);  // it is gone at once
	void dust(double amount);
	void clear();
	void at_once();  // no cloud is still on its way

	double alpha(int i) const { return clouds_[i].alpha; }

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	struct Cloud {
		Vec2 at{0, 0}, goal{0, 0};
		double size = 1, alpha = 0;  // there is none at alpha 0
		bool fading = false;
	};
	const DigView& view_;
	std::array<Cloud, SLOTS> clouds_;
	double dust_ = 0, haze_ = 0;  // in the air, and as it is seen by now
	double t_ = 0;

	static bool has(int i) { return i >= 0 && i < SLOTS; }
	void show(Canvas& canvas, const Cloud& cloud) const;
};
