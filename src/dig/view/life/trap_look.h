#pragma once

#include "engine/canvas/item.h"
#include "src/dig/game/state/dig_state.h"

class DigView;

// Timber that gives way: it trembles, sags and cracks for a beat, then its two halves fly.
class TrapLook : public CanvasItem {
public:
	static constexpr int N = DigData::TRAPS, BITS = 8;

	explicit TrapLook(DigView& view);

	void armed(int c, int r);
	void sprung(int c, int r);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	DigView& view_;
	struct Trap {
		bool on = false;
		Vec2i tile{0, 0};
		double since = 0;
	};
	std::array<Trap, N> traps_;
	struct Bit {
		Vec2 at{0, 0}, v{0, 0};
		double angle = 0, spin = 0, life = 0;
		int half = 0;
	};
	std::array<Bit, BITS> bits_;
	int next_ = 0;
	double t_ = 0, sift_ = 0;

	bool held(const Vec2i& tile) const;
	void trickle(const Trap& trap);
	void timber(Canvas& canvas, int i) const;
};
