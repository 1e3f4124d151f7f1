// How free a place is: boxes and coins near it keep light away.
uniform sampler2D pile_tex = black;  // how high the coins around a place lie, white is 3
uniform vec4 pile_at = 0.0;          // the picture's corner in x and z, and 1 / its size

// What lies deeper than the coins around it sees less: 1 on top of the pile, less in its gaps.
float piled(vec3 at) {
	float around = texture(pile_tex, (at.xz - pile_at.xy) * pile_at.zw).r * 3.0;
	return 1.0 - 0.62 * smoothstep(-0.02, 0.32, around - max(at.y, 0.0)) * step(-0.3, at.y);
}

// How far boxes are from two places before a surface: 1 in the open, about 0.5 in a corner, less in a gap. The first
// place is one of the room's, `ahead` a unit's way from there.
float openness(vec3 from, vec3 ahead) {
#ifdef IN_ROOM
	vec2 free = vec2(texture(free_map, from + 0.3 * ahead).r, texture(free_map, from + 1.3 * ahead).r) * 2.0 - 0.5;
	free = vec2(0.4, 0.45) + vec2(0.6, 0.55) * clamp(free * vec2(1.0 / 0.3, 1.0 / 1.3), 0.0, 1.0);
	return free.x * free.y;
#else
	return 1.0;
#endif
}

#ifdef VERTEX
// Seen upward.
float openness_at(vec3 world) { return openness((world - frame.near_low.xyz) * frame.near_scale.xyz, vec3(0.0, frame.near_scale.y, 0.0)); }
#else
float openness(Point p) {
	vec3 ahead = p.normal * frame.near_scale.xyz;
	return openness(at_near - 0.2 * ahead, ahead);  // at_near lies before the surface
}
#endif
