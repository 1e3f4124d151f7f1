#pragma once

#include "src/ui/home_art.h"

namespace HomeArt {

// A row of marquee bulbs. Every other one is lit, and they change places by `pose`, which never
// draws anything anew. Two rows of lead 0 and 1 always show the opposite.
class Bulbs : public Control {
public:
	static constexpr double PITCH = 56;

	explicit Bulbs(int lead = 0);
	void pose(double seconds);
	static std::vector<Vec2> spots(const Vec2& size);

protected:
	void draw(Canvas& canvas) override;

private:
	class Half;
	int lead_;
	Half* halves_[2];
};

}  // namespace HomeArt
