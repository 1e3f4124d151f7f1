// The light of an arcade, as metal on a table mirrors it: rows of warm lamps on a dark ceiling, neon to
// the left and right, far signs all around, and at the back what stands over the table: the lit chute,
// the hood, and the machine's sign with its bulbs.
uniform vec3 neon_left = seen(0.2, 0.95, 1.0);
uniform vec3 neon_right = seen(1.0, 0.25, 0.75);
uniform vec3 bulb = seen(1.0, 0.8, 0.42);
uniform vec3 sign_face = seen(1.0, 0.93, 0.76);
uniform vec3 body = seen(0.55, 0.03, 0.09);
uniform float cabinet = 1.0;  // how much of the machine is mirrored
uniform float gloom = 0.5;    // 1: only lamps
uniform float signs = 1.0;    // the far ones

float box(vec2 at, vec2 middle, vec2 half_size, float soft) {
	vec2 aside = smoothstep(half_size + soft, half_size - soft, abs(at - middle));
	return aside.x * aside.y;
}

// What stands over the table. `at`: how far aside and up, in units of the distance.
vec3 machine(vec2 at, vec3 behind) {
	vec3 light = mix(behind, body, box(at, vec2(0.0, 0.25), vec2(0.95, 0.4), 0.05));
	light += bulb * 5.0 * box(at, vec2(0.0, 0.6), vec2(0.85, 0.05), 0.02);
	light = mix(light, sign_face * 0.8, box(at, vec2(0.0, 0.8), vec2(0.95, 0.08), 0.02));
	float board = box(at, vec2(0.0, 1.3), vec2(1.2, 0.42), 0.02), face = box(at, vec2(0.0, 1.3), vec2(1.06, 0.31), 0.02);
	light = mix(light, body * 1.2, board);
	light = mix(light, sign_face * 1.9, face);
	// Letters, about.
	light = mix(light, vec3(1.0, 0.02, 0.08), face * box(vec2(fract(at.x * 4.0), at.y), vec2(0.5, 1.3), vec2(0.3, 0.17), 0.05));
	light += bulb * 5.0 * (board - face) * smoothstep(0.2, 0.8, sin(at.x * 32.0) * 0.5 + 0.5);
	return light;
}

vec3 sky(vec3 to) {
	vec3 air = mix(vec3(0.10, 0.05, 0.13), vec3(0.42, 0.31, 0.3), clamp(to.y, 0.0, 1.0));
	air = mix(air, vec3(0.05, 0.025, 0.06), clamp(-to.y * 3.0, 0.0, 1.0)) * (2.0 - 2.0 * gloom);

	if (to.y > 0.0) {
		vec2 ceiling = to.xz / max(to.y, 0.03);
		for (int i = -2; i <= 2; ++i)
			air += vec3(1.0, 0.9, 0.74) * 6.0 * box(ceiling, vec2(float(i) * 0.8, -0.35 + 0.25 * float(i * i)), vec2(0.05, 0.3), 0.02);
	}
	float around = atan(to.x, to.z) / 6.2831853 * 18.0;
	float number = floor(around);
	float chance = fract(sin(number * 12.9898) * 43758.5453);
	vec3 sign_light = mix(neon_left, neon_right, step(0.5, chance));
	sign_light = mix(sign_light, bulb, step(0.72, fract(chance * 7.0)));
	air += sign_light * (1.6 * signs) * box(vec2(fract(around), to.y), vec2(0.5, 0.12 + 0.2 * chance), vec2(0.3, 0.05 + 0.06 * chance), 0.04);

	air += neon_left * 1.8 * smoothstep(0.16, 0.0, abs(to.y - 0.42)) * smoothstep(-0.55, -0.8, to.x);
	air += neon_right * 1.8 * smoothstep(0.16, 0.0, abs(to.y - 0.42)) * smoothstep(0.55, 0.8, to.x);
	if (to.z < -0.2) air = mix(air, machine(to.xy / -to.z, air), cabinet);
	return air;
}
