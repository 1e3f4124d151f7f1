// The far side of the hall, out of focus: dark panels, a line of neon, and the lamps of other machines as soft discs, all
// painted before. No light of the room reaches it.
#define UNLIT
#define STILL
PASS vec2 lies;  // on the picture

#ifdef VERTEX
const vec2 WHOLE = vec2(32.0, 26.0);  // what it shows, in units; beyond that it is mirrored

void vertex(inout Vertex v) {
	vec4 at = vec4(v.position, 1.0);
	lies = vec2(0.5, 1.0) + (vec2(dot(in_row_x, at), -dot(in_row_y, at)) - vec2(0.0, 7.0)) / WHOLE;
}
#else
uniform sampler2D hall = black;  // the root of its light; white stands for 0.25

void surface(Point p, inout Surface s) {
	vec3 root = texture(hall, lies).rgb;
	s.albedo = root * root * 0.25;
}
#endif
