// A plush in the claw's case. Ears, horns and tails are softer than bodies: what would stick out through the glass, or
// through the fence around the chute, is pressed flat against it.
#define STILL
#ifdef VERTEX
uniform vec2 glass = 1000.0;                  // from the middle to the panes, along x and z
uniform vec3 fence = vec3(-1000.0, 1000.0, 0.0);  // the chute lies left of x and before z, behind panes as high as this

const float SOFT = 0.07;  // how near a pane it begins

// How far to step back from a pane that lies `ahead`.
vec2 back(vec2 ahead) {
	vec2 beyond = max(SOFT - ahead, 0.0);
	return beyond * beyond / (beyond + SOFT);
}

void vertex(inout Vertex v) {
	vec4 at = vec4(v.position, 1.0);
	vec2 place = vec2(dot(in_row_x, at), dot(in_row_z, at)), middle = vec2(in_row_x.w, in_row_z.w);
	vec2 way = -sign(place) * back(glass - abs(place));

	// Bodies stand on one side of the fence, unless they lie on its top.
	const vec2 INTO = vec2(-1.0, 1.0);  // the chute
	vec2 inside = (place - fence.xy) * INTO;
	vec2 stands = (middle - fence.xy) * INTO;
	float low = smoothstep(0.05, -0.02, dot(in_row_y, at) - fence.z) * smoothstep(0.15, 0.0, in_row_y.w - fence.z);
	if (min(stands.x, stands.y) > 0.0) {
		way += low * INTO * back(inside);
	} else if (min(inside.x, inside.y) > -SOFT) {
		vec2 out_ = back(-inside);
		bool by_x = stands.y > 0.0 || (stands.x < 0.0 && out_.x < out_.y);
		way -= low * INTO * (by_x ? vec2(out_.x, 0.0) : vec2(0.0, out_.y));
	}
	v.position += (in_row_x.xyz * way.x + in_row_z.xyz * way.y) / dot(in_row_x.xyz, in_row_x.xyz);
}
#else
#include "plush"
#endif
