#include "src/jar/rules/jar_token.h"

#include "src/jar/rules/jar_ladder.h"

JarToken::JarToken(World2D& world, int tier, const Vec2& at)
	: Body2D(world, FREE, at), tier(tier), radius(JarLadder::radius(tier)) {
	add_circle(radius);
	set_surface(0.35, 0.12);
	set_mass(radius / 40 * (radius / 40));
	set_gravity_scale(GRAVITY_SCALE);
	set_damping(0.15, 1.2);
}
