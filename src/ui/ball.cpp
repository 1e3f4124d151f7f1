/*
 * Draws a ball as a square filled by a shader material, one kept for each pair of height and
 * energy.
 */
#include "src/ui/ball.h"

#include <map>

void draw_ball(Canvas& canvas, const Vec2& middle, double radius, const Color& color, double height, double energy) {
	static std::map<std::pair<double, double>, MaterialRef> made;
	MaterialRef& polish = made[{height, energy}];
	if (!polish) {
		polish = std::make_shared<Material>("canvas/ball");
		polish->set("height", height).set("energy", energy);
	}
	// The material is taken off again below, or later drawing would get it too.
	canvas.set_material(polish);
	canvas.rect({middle - Vec2(radius), Vec2(2 * radius)}, color);
	canvas.set_material(nullptr);
}
