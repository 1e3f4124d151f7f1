#pragma once

#include "engine/geometry/texture.h"
#include "engine/ui/control.h"

namespace DigWidgets {

// Figures that rise from where something happened, clear of each other, and pictures of finds that fly into the bay.
// The oldest makes room for the thirteenth.
class Pops : public Control {
public:
	static constexpr double LIFE = 0.85, FLY = 0.55;  // seconds
	static constexpr double RISE = 110;

	Pops();
	void add(const Vec2& at, const std::string& text, double size, const Color& color);
	void fly(const Vec2& from, const Vec2& to, TextureRef picture);
	Ref<Control> cover;  // while it is seen, no figure is drawn over it

	struct Figure {
		Vec2 at{0, 0};
		std::string text;
		double size = 0, width = 0, age = LIFE;
		Color color;
		Vec2 now() const { return at - Vec2(0, RISE * age / LIFE); }
	};
	const std::array<Figure, 12>& figures() const { return figures_; }

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	struct Flight {
		TextureRef picture;
		Vec2 from{0, 0}, to{0, 0};
		double age = FLY;
	};
	std::array<Figure, 12> figures_;
	std::array<Flight, 12> flights_;
	size_t next_figure_ = 0, next_flight_ = 0;

	Vec2 clear_of_others(Vec2 at, const Figure& figure) const;
	bool covered(const Figure& figure) const;
	void draw_flight(Canvas& canvas, const Flight& flight) const;
	void draw_figure(Canvas& canvas, const Figure& figure) const;
};

}  // namespace DigWidgets
