// The print on the cabinet's sides: the tower as a staircase of blocks that climbs into stripes of light. It is as worn
// as the lacquer around it.
#include "noise"
#include "near"
uniform sampler2D grime_tex = grey;
uniform vec2 size = 2.4, 11.7;
uniform vec3 body = seen(0.09, 0.05, 0.2);
uniform vec3 low = seen(0.16, 0.86, 1.0);
uniform vec3 minor = seen(1.0, 0.3, 0.68);
uniform vec3 high = seen(1.0, 0.78, 0.28);

void surface(Point p, inout Surface s) {
	vec2 at = vec2(p.uv.x, 1.0 - p.uv.y) * size;
	float up = at.y / size.y;
	vec3 ramp = up < 0.5 ? mix(low, minor, up * 2.0) : mix(minor, high, up * 2.0 - 1.0);
	vec3 ink = body * mix(0.7, 1.6, up);

	// Stripes that rise and lean.
	float lean = at.x + at.y * 0.32;
	float stripe = smoothstep(0.02, 0.0, abs(fract(lean / 0.62) - 0.5) * 0.62 - 0.07 * up);
	ink = mix(ink, ramp * 0.35, stripe * up);

	vec2 cell = vec2(at.x / 0.4, at.y / 0.3);
	float steps = 5.0 - abs(floor(cell.y / 4.0) - 4.5) * 0.9 + 1.4 * hash(vec2(floor(cell.y), 3.0)) - 1.0;
	vec2 in_cell = abs(fract(cell) - 0.5);
	float inside = smoothstep(0.47, 0.43, max(in_cell.x, in_cell.y)) * step(floor(cell.x), steps);
	ink = mix(ink, ramp * (0.5 + 0.3 * hash(floor(cell))) * (1.0 - 0.5 * smoothstep(0.3, 0.43, max(in_cell.x, in_cell.y))), inside);
	float rim = min(min(at.x, size.x - at.x), min(at.y, size.y - at.y));
	ink = mix(ink, high * 0.6, smoothstep(0.03, 0.02, abs(rim - 0.09)));

	vec3 dirt = texture(grime_tex, at / 4.0).rgb;
	float open = openness(p);
	s.albedo = mix(ink, vec3(0.04, 0.03, 0.02), 0.35 * dirt.r * dirt.r) * mix(0.5, 1.0, open);
	s.albedo += 0.05 * dirt.g;
	s.roughness = 0.4 + 0.3 * dirt.r;
	s.coat = 0.25;
	s.coat_roughness = 0.12 + 0.2 * dirt.r;
	s.occlusion = open;
	s.emission = s.albedo * 0.25;  // printed in colours that glow in this light
}
