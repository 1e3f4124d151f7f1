#pragma once

#include "engine/ui/control.h"

// Short texts that rise from a point of the page and fade: points, calls, praise. Costs nothing while there are none.
class Pops : public Control {
public:
	static constexpr double LIFE = 0.8, RISE = 90;  // seconds, pixels

	Pops();
	void say(const Vec2& at, const std::string& text, double size, const Color& color);
	void clear();
	bool apart = false;  // a new one that would cover others stands above or below them instead
	std::vector<Rect> places() const;  // of those that are seen

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	struct Pop {
		Vec2 at;
		std::string text;
		double size;
		Color color;
		double age = 0;

		Vec2 now() const { return at - Vec2(0, RISE * age / LIFE); }
		Rect place() const;
	};
	std::vector<Pop> pops_;

	double way_clear(const Rect& place) const;
};
