// Three colours from above to below. With `lamps` there are tubes on the ceiling and bright signs all
// around, for metal to mirror.
uniform vec3 top = seen(0.95, 0.9, 0.8);
uniform vec3 horizon = seen(1.0, 0.82, 0.6);
uniform vec3 ground = seen(0.35, 0.22, 0.2);
uniform float energy = 1.0;
uniform float lamps = 0.0;
uniform vec3 left = seen(1.0, 0.45, 0.6);   // the signs' colours
uniform vec3 right = seen(0.4, 0.75, 1.0);

float box(vec2 at, vec2 middle, vec2 half_size) {
	vec2 aside = smoothstep(half_size + 0.05, half_size - 0.05, abs(at - middle));
	return aside.x * aside.y;
}

vec3 sky(vec3 to) {
	vec3 light = to.y > 0.0 ? mix(horizon, top, sqrt(to.y)) : mix(horizon, ground, pow(-to.y, 0.3));
	if (lamps <= 0.0) return light * energy;
	vec2 ceiling = to.xz / max(to.y, 0.02);
	if (to.y > 0.0)
		for (int i = -2; i <= 2; ++i)
			light += lamps * vec3(1.0, 0.93, 0.82) * box(ceiling, vec2(float(i) * 1.1, -0.2), vec2(0.1, 1.3));
	// Signs of different heights, a gap between each two.
	float around = atan(to.x, -to.z) / 6.2831853 * 14.0;
	float sign_number = floor(around);
	float high = 0.3 + 0.2 * fract(sin(sign_number * 12.9898) * 43758.5453);
	float lit = box(vec2(fract(around), to.y), vec2(0.5, high * 0.5), vec2(0.36, high * 0.5));
	light += lamps * 0.25 * lit * mix(left, right, 0.5 + 0.5 * sin(sign_number * 2.4));
	return light * energy;
}
