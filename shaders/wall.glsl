// The far side of the hall, out of focus: dark panels, a line of neon, and the lamps of other machines as soft discs, all
// painted before. No light of the room reaches it.
#define UNLIT
uniform sampler2D hall = black;  // roots of its light, white is a quarter

const vec2 WHOLE = vec2(48.0, 26.0);  // what it shows, in units; beyond its sides it is mirrored

void surface(Point p, inout Surface s) {
	vec2 at = (p.world.xy + vec2(0.5 * WHOLE.x, 7.0)) / WHOLE;
	vec3 root = texture(hall, vec2(at.x, clamp(1.0 - at.y, 0.0, 1.0))).rgb;
	s.albedo = root * root * 0.25;
}
