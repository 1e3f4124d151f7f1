/*
 * Draws a row of bulbs in layers: the control paints all of them dim, and two children paint the
 * even and the odd ones lit. Blinking only switches which child is visible.
 */
#include "src/ui/home_art/bulbs.h"

using namespace HomeArt;

static void draw_bulbs(Canvas& canvas, const std::string& name, const Vec2& size, size_t from = 0, size_t step = 1) {
	TextureRef bulb = tex(name);
	if (!bulb) return;
	const Vec2 shown = bulb->size() / SCALE;
	std::vector<Vec2> spots = Bulbs::spots(size);
	for (size_t i = from; i < spots.size(); i += step) canvas.picture(bulb, {spots[i] - shown * 0.5, shown});
}

// Every other bulb, lit.
class Bulbs::Half : public Control {
public:
	explicit Half(size_t parity) : parity_(parity) { fill(); }

protected:
	void draw(Canvas& canvas) override { draw_bulbs(canvas, "bulb_lit", size(), parity_, 2); }

private:
	size_t parity_;
};

Bulbs::Bulbs(int lead) : Control("Bulbs"), lead_(lead), halves_{&make<Half>(0), &make<Half>(1)} { set_least({0, 26}); }

std::vector<Vec2> Bulbs::spots(const Vec2& size) {
	// At least 4, however narrow the row: a width of 600 gives 10 bulbs, 60 apart, the first at
	// 30.
	std::vector<Vec2> spots(std::max(4, static_cast<int>(size.x / PITCH)));
	for (size_t i = 0; i < spots.size(); ++i) spots[i] = {size.x * (static_cast<double>(i) + 0.5) / static_cast<double>(spots.size()), size.y / 2};
	return spots;
}

void Bulbs::draw(Canvas& canvas) { draw_bulbs(canvas, "bulb_dim", size()); }

void Bulbs::pose(double seconds) {
	// Changes every 0.8 seconds; a `lead_` of 1 swaps the halves.
	const int on = (static_cast<int>(seconds * 1.25) + lead_) % 2;
	for (int parity : {0, 1}) halves_[parity]->set_visible(parity == on);
}
