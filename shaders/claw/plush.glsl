// A plush in the claw's case. Ears, horns and tails are softer than bodies: what would stick out through the glass is
// pressed flat against it.
#define STILL
#ifdef VERTEX
uniform vec2 glass = 1000.0;  // from the middle to the panes, along x and z

void vertex(inout Vertex v) {
	const float SOFT = 0.07;  // how near a pane it begins
	vec4 at = vec4(v.position, 1.0);
	vec2 place = vec2(dot(in_row_x, at), dot(in_row_z, at));
	vec2 beyond = max(abs(place) - glass + SOFT, 0.0);
	vec2 back = sign(place) * beyond * beyond / (beyond + SOFT);
	v.position -= (in_row_x.xyz * back.x + in_row_z.xyz * back.y) / dot(in_row_x.xyz, in_row_x.xyz);
}
#else
#include "plush"
#endif
