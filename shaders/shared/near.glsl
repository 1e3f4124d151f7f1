// How free a place is (ambient occlusion): boxes and coins near it keep light away.
uniform sampler2D pile_tex = black;  // how high the coins around a place lie, white is 3: PilePicture
uniform vec4 pile_at = 0.0;          // the picture's corner in x and z, and 1 / its size

// What lies deeper than the coins around it sees less: 1 on top of the pile, less in its gaps.
float piled(vec3 at) {
	float around = texture(pile_tex, (at.xz - pile_at.xy) * pile_at.zw).r * 3.0;
	return 1.0 - 0.62 * smoothstep(-0.02, 0.32, around - max(at.y, 0.0)) * step(-0.3, at.y);
}

// How free a surface is by its boxes: 1 in the open, about 0.5 in a corner, less in a gap. `close` lies 0.3 units off the
// surface and `ahead` 1.3: in the open the next box is the surface itself, just as far away. Both are places in `free_map`,
// which holds (distance + 0.5) / 2, see room_light.cpp.
float openness(vec3 close, vec3 ahead) {
#ifdef IN_ROOM
	float near = clamp(texture(free_map, close).r * 6.667 - 1.667, 0.0, 1.0);
	float far = clamp(texture(free_map, ahead).r * 1.538 - 0.385, 0.0, 1.0);
	return (0.4 + 0.6 * near) * (0.45 + 0.55 * far);
#else
	return 1.0;
#endif
}

#ifdef VERTEX
// For one who looks up from a place in the scene.
float openness_at(vec3 world) {
	vec3 at = (world - frame.near_low.xyz) * frame.near_scale.xyz;
	return openness(at + vec3(0.0, 0.3 * frame.near_scale.y, 0.0), at + vec3(0.0, 1.3 * frame.near_scale.y, 0.0));
}
#elif defined(WITH_DIM)  // what stands farther back is dark enough already
float openness(Point p) { return 1.0; }
#else
float openness(Point p) { return openness(at_near, at_near + p.normal * frame.near_scale.xyz); }
#endif
