// A plush in the claw's case. Ears, horns and tails are softer than bodies: what would stick out through the glass, or
// through the fence around the chute, is pressed flat against it. Bodies give way to the claw's prongs.
#define STILL
#ifdef VERTEX
uniform vec2 glass = 1000.0;                  // from the middle to the panes, along x and z
uniform vec3 fence = vec3(-1000.0, 1000.0, 0.0);  // the chute lies left of x and before z, behind panes as high as this
uniform vec3 prongs[9] = 1000.0;              // of each one: where it hangs, its elbow and its tip

const float SOFT = 0.07;  // how near a pane it begins

// How far to step back from a pane that lies `ahead`.
vec2 back(vec2 ahead) {
	vec2 beyond = max(SOFT - ahead, 0.0);
	return beyond * beyond / (beyond + SOFT);
}

// Under a prong the cloth is pressed in towards the plush's middle, in a hollow with soft sides.
vec3 pressed(vec3 at, vec3 middle) {
	const float THICK = 0.07, NARROW = 0.1, WIDE = 0.3, LEAST = 0.15;
	float far = distance(at, middle), left = far;
	vec3 way = (at - middle) / max(far, 0.001);
	for (int i = 0; i < 8; ++i) {
		if (i % 3 == 2) continue;
		vec3 from = prongs[i] - middle, along = prongs[i + 1] - prongs[i];
		float slant = dot(way, along);
		float part = clamp((slant * dot(way, from) - dot(along, from)) / max(dot(along, along) - slant * slant, 0.0001), 0.0, 1.0);
		vec3 nearest = from + part * along;
		float out_ = dot(way, nearest), beside = distance(nearest, way * out_);
		if (out_ > 0.0) left = min(left, mix(far, max(out_ - THICK, LEAST * far), smoothstep(WIDE, NARROW, beside)));
	}
	return middle + way * left;
}

void vertex(inout Vertex v) {
	vec4 local = vec4(v.position, 1.0);
	vec3 at = vec3(dot(in_row_x, local), dot(in_row_y, local), dot(in_row_z, local)), middle = vec3(in_row_x.w, in_row_y.w, in_row_z.w);
	vec3 bent = distance(prongs[0], middle) < 2.0 ? pressed(at, middle) : at;
	vec2 place = bent.xz;
	vec2 way = -sign(place) * back(glass - abs(place));

	// Bodies stand on one side of the fence, unless they lie on its top.
	const vec2 INTO = vec2(-1.0, 1.0);  // the chute
	vec2 inside = (place - fence.xy) * INTO;
	vec2 stands = (middle.xz - fence.xy) * INTO;
	float low = smoothstep(0.05, -0.02, bent.y - fence.z) * smoothstep(0.15, 0.0, middle.y - fence.z);
	if (min(stands.x, stands.y) > 0.0) {
		way += low * INTO * back(inside);
	} else if (min(inside.x, inside.y) > -SOFT) {
		vec2 out_ = back(-inside);
		bool by_x = stands.y > 0.0 || (stands.x < 0.0 && out_.x < out_.y);
		way -= low * INTO * (by_x ? vec2(out_.x, 0.0) : vec2(0.0, out_.y));
	}
	bent.xz += way;
	v.position += mat3(in_row_x.xyz, in_row_y.xyz, in_row_z.xyz) * (bent - at) / dot(in_row_x.xyz, in_row_x.xyz);
}
#else
#include "plush"
#endif
