// Printed film with lamps behind it. Four motifs: rays behind the prize, a night of towers on the sign, the height
// scale, and the arrows in the chute.
#define UNLIT
#include "tall_order/show"
#include "turn"
uniform int motif = 0;
uniform vec2 size = 1.0;
uniform float energy = 1.0;
uniform float spin = 0.0;     // how far the arrows have come
uniform vec3 deep = seen(0.04, 0.02, 0.12);
uniform vec3 mid = seen(0.22, 0.06, 0.38);
uniform vec3 low = seen(0.16, 0.86, 1.0);
uniform vec3 minor = seen(1.0, 0.3, 0.68);
uniform vec3 high = seen(1.0, 0.78, 0.28);
uniform float steps = 20.0;
uniform float minor_row = 12.0;

float box(vec2 at, vec2 half_size, float soft) {
	vec2 off = abs(at) - half_size;
	return smoothstep(soft, -soft, max(off.x, off.y));
}
vec3 ramp(float up) { return up < 0.6 ? mix(low, minor, up / 0.6) : mix(minor, high, (up - 0.6) / 0.4); }

// A five-pointed star, 1 in its middle.
float star(vec2 at, float radius) {
	if (dot(at, at) >= radius * radius) return 0.0;
	float away = abs(fract(turn(at) * 5.0) - 0.5) * 2.0;
	return smoothstep(0.0, -0.02, length(at) - radius * mix(0.45, 1.0, away * away));
}

vec3 prize(vec2 at) {
	vec2 from = at + vec2(0.0, 0.25);
	float far = length(from), ray = smoothstep(0.42, 0.58, abs(fract((turn(from) - frame.time * 0.012) * 16.0) - 0.5) * 2.0);
	vec3 sky = mix(high * 1.1, minor * 0.75, smoothstep(0.2, 1.4, far));
	sky = mix(sky, mid * 1.2, smoothstep(0.9, 2.3, far));
	vec3 ink = sky * mix(0.5, 1.0, ray);
	// Nine stars to both sides, by turns; only the nearest one can be here.
	float side = at.x > 0.0 ? 1.0 : 0.0, which = clamp(floor((abs(at.x) - 0.95 - 0.11 * side) / 0.22 + 0.5), 0.0, 4.0 - side);
	float n = 2.0 * which + side;
	vec2 place = vec2((side * 2.0 - 1.0) * (0.95 + 0.11 * n), 0.55 * sin(n * 2.4));
	float twinkle = 0.7 + 0.3 * sin(frame.time * 2.0 + n * 1.7);
	ink = mix(ink, vec3(1.0, 0.93, 0.75) * 1.3 * twinkle, star(at - place, 0.07 + 0.03 * sin(n)));
	return ink;
}

// A skyline, with lamps in some of its windows.
float town(vec2 at, float wide, float seed, out float lit) {
	float house = floor(at.x / wide), tall = 0.1 + 0.42 * hash(vec2(house, seed));
	vec2 window = vec2(at.x / wide * 3.0, at.y / 0.085);
	lit = box(fract(window) - 0.5, vec2(0.26, 0.24), 0.07) * step(0.62, hash(floor(window) + seed)) * step(at.y + 0.05, tall);
	return smoothstep(0.004, -0.004, at.y - tall);
}

vec3 night(vec2 at) {
	float up = at.y / size.y + 0.5, lit;
	vec3 ink = mix(mix(minor, high, 0.25) * 0.5, mid * 0.8, smoothstep(0.0, 0.55, up));
	ink = mix(ink, deep, smoothstep(0.45, 1.1, up));
	vec2 street = at + vec2(9.0, size.y * 0.5);
	float far = town(street, 0.31, 5.0, lit);
	ink = mix(ink, mid * 0.45 + minor * 0.12 * lit, far);
	float near = town(street * vec2(1.0, 1.5) + vec2(0.13, 0.0), 0.47, 2.0, lit);
	ink = mix(ink, deep * 0.6 + ramp(fract(floor(at.x * 3.0) * 0.37)) * 0.45 * lit * smoothstep(1.25, 1.9, abs(at.x)), near);
	float beat = party * (0.5 + 0.5 * sin(frame.time * 16.0 + at.x * 2.0));
	return ink * (1.0 + 0.8 * beat) + mix(minor, spectrum(at.x * 0.2 - frame.time), rainbow) * 0.35 * beat;
}

vec3 scale(vec2 at) {
	float row = (at.y / size.y + 0.5) * steps, number = floor(row) + 1.0, up = row / steps;
	vec3 color = ramp(up);
	float within = abs(fract(row) - 0.5);
	float wide = mod(number, 5.0) < 0.5 ? 0.36 : 0.26;
	float bar = box(vec2(at.x, within), vec2(size.x * wide, 0.36), 0.03);
	float special = step(abs(number - minor_row), 0.5) + step(steps - 0.5, number);
	// Beside the cash-out row stands what it pays.
	bar *= step(0.5, abs(abs(number - minor_row) - 1.0));
	float bright = mix(0.28, 0.9, special) + 1.6 * climbing(up * 9.0) + 0.5 * calling(up * 9.0);
	vec3 ink = deep * 0.5 + color * 0.05;
	return ink + color * bar * bright;
}

vec3 chute(vec2 at) {
	float up = at.y / size.y + 0.5, way = at.y + spin * 0.35 + abs(at.x) * -0.55;
	float arrow = smoothstep(0.5, 0.42, abs(fract(way / 0.62) - 0.5) * 2.0 + 0.06) * box(at, vec2(size.x * 0.34, 99.0), 0.02);
	vec3 color = ramp(up);
	return deep * 0.6 + color * 0.06 + color * arrow * 0.42 + color * climbing(up * 9.0);
}

void surface(Point p, inout Surface s) {
	vec2 at = (vec2(p.uv.x, 1.0 - p.uv.y) - 0.5) * size;
	vec3 ink = motif == 0 ? prize(at) : motif == 1 ? night(at) : motif == 2 ? scale(at) : chute(at);
	// Film is brighter before its lamps than toward its rim.
	vec2 edge = smoothstep(vec2(0.0), vec2(0.16), size * 0.5 - abs(at));
	s.albedo = ink * energy * mix(0.55, 1.0, edge.x * edge.y) * (1.0 + 0.6 * flash);
}
