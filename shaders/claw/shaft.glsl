// The shaft that plush fall down. Light from the case reaches into it: its ribs and corners tell how deep it goes, and its
// rim is rubbed bare by all that was won.
#define UNLIT
uniform vec3 color = seen(0.34, 0.35, 0.45);
uniform vec3 bare = seen(0.8, 0.76, 0.7);
uniform vec3 light = seen(1.0, 0.93, 0.82);
uniform vec3 strip = seen(0.5, 0.36, 0.08);  // by the strip along the rim
uniform vec4 walls = -2.4, -0.82, 0.12, 1.7;  // left, right, back, front
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	float down = -p.world.y, across = abs(p.normal.z);
	vec3 dirt = texture(grime_tex, vec2(p.world.x + p.world.z, p.world.y)).rgb;
	float corner = across > 0.5 ? min(p.world.x - walls.x, walls.y - p.world.x) : p.world.z - walls.z;
	float reaches = exp2(-5.0 * down) * (0.35 + 0.65 * smoothstep(0.0, 0.5, corner)) * (0.6 + 0.4 * across);
	float rib = fract(down * 3.0), lip = smoothstep(0.0, 0.02, rib) - smoothstep(0.05, 0.09, rib), gap = smoothstep(0.93, 0.98, rib);
	float worn = 1.0 - smoothstep(0.035, 0.055, down + 0.05 * dirt.b);
	vec3 wall = mix(color * (0.8 + 0.3 * dirt.b), bare, max(worn, 0.3 * lip)) * (1.0 - 0.7 * gap);
	s.albedo = wall * light * (1.6 * reaches) + strip * exp2(-16.0 * down) + color * 0.012;
}
