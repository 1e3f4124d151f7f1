// What stands near a surface: boxes that keep light away from it, glowing bars that light it. All
// materials of a group are given the same ones.
uniform vec3 occ_c[16];  // middles
uniform vec3 occ_h[16];  // half sizes
uniform int occ_n = 0;
uniform vec3 tube_a[10];
uniform vec3 tube_b[10];
uniform vec3 tube_light[10];  // times the bar's width
uniform int tube_n = 0;
uniform sampler2D pile_tex = black;  // how high the coins around a place lie, white is 3
uniform vec4 pile_at = 0.0;          // the picture's corner in x and z, and 1 / its size

// What lies deeper than the coins around it sees less: 1 on top of the pile, less in its gaps.
float piled(vec3 at) {
	float around = texture(pile_tex, (at.xz - pile_at.xy) * pile_at.zw).r * 3.0;
	return 1.0 - 0.62 * smoothstep(-0.02, 0.32, around - max(at.y, 0.0)) * step(-0.3, at.y);
}

// How free the view is: 1 in the open, about 0.5 in a corner, less in a gap.
float openness(vec3 at, vec3 normal) {
	const float near = 0.3, far = 1.3;
	vec3 a = at + normal * near, b = at + normal * far;
	float free_a = near, free_b = far;
	for (int i = 0; i < occ_n; ++i) {
		vec3 q = abs(a - occ_c[i]) - occ_h[i];
		free_a = min(free_a, length(max(q, 0.0)) + min(max(q.x, max(q.y, q.z)), 0.0));
		q = abs(b - occ_c[i]) - occ_h[i];
		free_b = min(free_b, length(max(q, 0.0)) + min(max(q.x, max(q.y, q.z)), 0.0));
	}
	return piled(at) * mix(0.4, 1.0, clamp(free_a / near, 0.0, 1.0)) * mix(0.45, 1.0, clamp(free_b / far, 0.0, 1.0));
}

// The bars' light on a surface; `shine` is what a smooth one mirrors of them.
vec3 tube_glow(vec3 at, vec3 normal, vec3 eye, float roughness, out vec3 shine) {
	vec3 light = vec3(0.0), mirror = reflect(-eye, normal);
	float tight = max(roughness * roughness, 0.004);
	shine = vec3(0.0);
	for (int i = 0; i < tube_n; ++i) {
		vec3 way = tube_b[i] - tube_a[i], from = tube_a[i] - at;
		vec3 to = from + way * clamp(-dot(from, way) / dot(way, way), 0.0, 1.0);
		float far = length(to) + 0.03;
		float facing = clamp((dot(normal, to) / far + 0.2) / 1.2, 0.0, 1.0);
		light += tube_light[i] * 2.0 * facing / (far * (1.0 + far * far));

		// The point of the bar that the mirrored ray passes nearest.
		float along = dot(mirror, way);
		float share = clamp((dot(mirror, from) * along - dot(from, way)) / max(dot(way, way) - along * along, 1e-4), 0.0, 1.0);
		vec3 seen = normalize(from + way * share);
		float off = max(1.0 - dot(seen, mirror), 0.0);
		float wide = tight + 0.0006 / (far * far);
		shine += tube_light[i] * min(0.5 / far, 16.0) * exp(-off / wide) * smoothstep(0.0, 0.1, dot(seen, normal));
	}
	return light;
}
