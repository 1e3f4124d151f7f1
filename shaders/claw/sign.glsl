// The film behind the claw's name: rays that turn slowly, stars, and a darker band that the letters stand out from.
#define UNLIT
#include "noise"
#include "turn"
uniform vec2 size = 4.94, 1.13;
uniform float energy = 1.0;
uniform float spin = 0.0;
uniform vec3 night = seen(0.2, 0.02, 0.16);
uniform vec3 berry = seen(0.8, 0.1, 0.34);
uniform vec3 butter = seen(1.0, 0.72, 0.22);

float star(vec2 at, float radius) {
	if (dot(at, at) >= radius * radius) return 0.0;
	float away = abs(fract(turn(at) * 5.0) - 0.5) * 2.0;
	return smoothstep(0.0, -0.015, length(at) - radius * mix(0.45, 1.0, away * away));
}

void surface(Point p, inout Surface s) {
	vec2 at = (vec2(p.uv.x, 1.0 - p.uv.y) - 0.5) * size, from = at + vec2(0.0, size.y * 0.75);
	float ray = smoothstep(0.4, 0.6, abs(fract((turn(from) + spin * 0.1) * 26.0) - 0.5) * 2.0);
	float far = length(at / size) * 2.0;
	vec3 ink = mix(mix(berry, night, 0.55), berry, ray) * mix(1.1, 0.55, smoothstep(0.2, 1.3, far));
	float high = (at.y + size.y * 0.5) * 3.2;
	ink = mix(ink, butter * 0.8, 0.5 * exp(-high * high));
	// A dozen stars from left to right; only the nearest one can be here.
	float wide = size.x * 0.94, n = clamp(floor((at.x / wide + 0.5) * 11.0 + 0.5), 0.0, 11.0);
	vec2 place = vec2((n / 11.0 - 0.5) * wide, (hash(vec2(n, 2.0)) - 0.5) * size.y * 0.8);
	float twinkle = 0.5 + 0.5 * sin(spin * 25.0 + n * 1.7);
	ink = mix(ink, vec3(1.0, 0.9, 0.7) * (0.5 + twinkle), 0.7 * star(at - place, 0.05 + 0.04 * hash(vec2(n, 5.0))));
	vec2 edge = smoothstep(vec2(0.0), vec2(0.12), size * 0.5 - abs(at));
	s.albedo = ink * energy * mix(0.5, 1.0, edge.x * edge.y);
}
