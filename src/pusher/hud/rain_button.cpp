#include "src/pusher/hud/rain_button.h"

#include "engine/base/text.h"
#include "src/ui/dots.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

void RainButton::set_charges(int charges, int coins) {
	coins_ = coins;
	refill(charges);
}

void RainButton::draw(Canvas& canvas) {
	const std::string note = charges() ? Text::filled("%d COINS", coins_) : "NEXT ROUND";
	const Vec2 cloud = draw_face(canvas, TEAL, charges() ? "RAIN" : "SPENT", note) - Vec2(0, 6);
	struct Puff {
		Vec2 at;
		double radius;
	};
	Dots dots;
	for (const Puff& puff : {Puff{{-9, 2}, 6.5}, {{0, -3}, 8.5}, {{9, 2}, 6.5}, {{-3, 4}, 6}, {{4, 4}, 6}})
		dots.circle(cloud + puff.at, puff.radius, charges() ? CREAM : WHITE.with_alpha(0.35));
	if (charges())
		for (const Vec2& coin : {Vec2(-8, 14), Vec2(0, 18), Vec2(8, 14)}) {
			dots.circle(cloud + coin + Vec2(0, 1), 3, GOLD.darkened(0.35));
			dots.circle(cloud + coin, 3, GOLD);
		}
	dots.draw(canvas);
}
