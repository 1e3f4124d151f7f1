// The light of an arcade, as metal on a table mirrors it: rows of warm lamps on a dark ceiling, neon to
// the left and right, far signs all around, and above the back the machine's own sign with its bulbs.
uniform vec3 neon_left = seen(0.2, 0.95, 1.0);
uniform vec3 neon_right = seen(1.0, 0.25, 0.75);
uniform vec3 bulb = seen(1.0, 0.8, 0.42);
uniform vec3 sign_face = seen(1.0, 0.93, 0.76);
uniform float cabinet = 1.0;  // how much of the machine is mirrored
uniform float gloom = 0.5;    // 1: only lamps

float box(vec2 at, vec2 middle, vec2 half_size, float soft) {
	vec2 aside = smoothstep(half_size + soft, half_size - soft, abs(at - middle));
	return aside.x * aside.y;
}

vec3 sky(vec3 to) {
	vec3 air = mix(vec3(0.10, 0.05, 0.13), vec3(0.22, 0.15, 0.2), clamp(to.y, 0.0, 1.0));
	air = mix(air, vec3(0.05, 0.025, 0.06), clamp(-to.y * 3.0, 0.0, 1.0)) * (2.0 - 2.0 * gloom);

	// Lamps over the aisles.
	if (to.y > 0.0) {
		vec2 ceiling = to.xz / max(to.y, 0.03);
		for (int i = -2; i <= 2; ++i)
			air += vec3(1.0, 0.9, 0.74) * 6.5 * box(ceiling, vec2(float(i) * 1.05, 0.55), vec2(0.13, 0.5), 0.05);
	}
	// Signs of other machines; they are what rims mirror.
	float around = atan(to.x, to.z) / 6.2831853 * 18.0;
	float number = floor(around);
	float chance = fract(sin(number * 12.9898) * 43758.5453);
	vec3 sign_light = mix(neon_left, neon_right, step(0.5, chance));
	sign_light = mix(sign_light, bulb, step(0.72, fract(chance * 7.0)));
	air += sign_light * 1.6 * box(vec2(fract(around), to.y), vec2(0.5, 0.12 + 0.2 * chance), vec2(0.3, 0.05 + 0.06 * chance), 0.04);

	// Neon on both sides.
	air += neon_left * 1.8 * smoothstep(0.16, 0.0, abs(to.y - 0.42)) * smoothstep(-0.55, -0.8, to.x);
	air += neon_right * 1.8 * smoothstep(0.16, 0.0, abs(to.y - 0.42)) * smoothstep(0.55, 0.8, to.x);

	// The machine's sign over its back, with bulbs around the edge.
	if (cabinet > 0.0 && to.z < 0.0) {
		vec2 at = to.xy / -to.z;
		float face = box(at, vec2(0.0, 1.5), vec2(0.95, 0.42), 0.04), rim = box(at, vec2(0.0, 1.5), vec2(1.1, 0.56), 0.03) - face;
		air = mix(air, sign_face * 1.5, face * cabinet);
		air += bulb * 3.2 * max(rim, 0.0) * cabinet * (0.5 + 0.5 * sin((at.x + at.y) * 26.0));
		air += bulb * 2.6 * box(at, vec2(0.0, 0.72), vec2(0.9, 0.045), 0.02) * cabinet;
	}
	return air;
}
